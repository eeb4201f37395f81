/// <summary>A game that is far advanced, so that every page of the menu has something to show. Play scripts may "do language pt" and "do open waypoints".</summary>
public sealed class MenuGallery : Behaviour
{
    private static readonly string[] sQuests = ["B1_LowWater", "B2a_Pointed", "B12a_Boot", "B10_Bamboo", "C3a_Letters", "D3_ThreeFishers", "E1_DryFeet"];
    private static readonly string[] sWaypoints = ["1_2", "1_3", "1_4", "2_1", "3_1", "4_1"];

    protected override void OnCreated()
    {
        GameStateManager.BeginUnsavedGame();
        Furnish(GameStateManager.ActiveGameState!);
        World.State.AddDeed("language", code => Localization.CurrentLanguage = Localization.Parse(code));
        World.State.AddDeed("open", _ => ControllerHUD.Instance.OpenWaypointMenu(null));
    }

    /// <summary>Something of everything in the bag, quests and waypoints in all regions, and the lessons that settings wait for.</summary>
    private static void Furnish(GameState game)
    {
        var content = World.Current.Content;
        foreach (var item in GameConfigurations.Instance.AllItems)
            if (item is AbstractItem_Equipable or Item_Material or Item_Quest) InventoryManager.SetItemOnInventory(new(item, Math.Min(7, item.MaxAmount)));
        QuestSystemManager.StartAutomaticQuestsBlocked = true;               // no card covers the pages
        foreach (string quest in sQuests) game.AddQuest(new(content.Asset<QuestData>(quest)));
        foreach (string area in sWaypoints) game.AddWaypoint(content.Asset<AreaData>(area));
        game.VisitedAreas = [.. game.VisitedAreas.Union(game.KnownWaypoints)];
        game.MarkTutorialAsSeen(GameState.TutorialIDs.Waypoint);
        game.MarkTutorialAsSeen(GameState.TutorialIDs.Quest);
        game.MarkTutorialAsSeen(GameState.TutorialIDs.Roll2);
    }
}
