using System.Globalization;
using vorel.Corvane.Characters;

/// <summary>The short cuts of play scripts, "do place the gallery/lever 0 -90": they spare a script the way to what it is about.</summary>
public static class PlayDeeds
{
    private static SchedulePayload? sAiming;

    public static void AddTo(StateTree state)
    {
        state.AddDeed("place", Place);
        state.AddDeed("aim", Aim);
        state.AddDeed("give", Give);
        state.AddDeed("receive", Receive);
        state.AddDeed("quest", Quest);
        state.AddDeed("clock", time => WallClock.Set(DateTime.Parse(time, CultureInfo.InvariantCulture)));
        state.AddDeed("peace", _ => RemoveEnemies());
        state.AddDeed("equip", Equip);
        state.AddDeed("language", code => Localization.CurrentLanguage = Localization.Parse(code));
        state.AddDeed("strike", path => Strike(path, Interactors.LeverInteractor));
        state.AddDeed("fall", _ => MainCharacter.Instance!.OnHitTook(Vector3.UnitX, new AttackInfo_Trap(AbstractAttackInfo.DazeTypes.None) { BaseDamage = 9999 }, hitFeedback: false, forceDamage: true));
        state.AddDeed("achievements", _ => AchievementManager.Initialize());         // as the title does for a slot
        state.AddDeed("weaken", Weaken);
        state.AddDeed("win", _ => DefeatEnemies());
        state.Add("gates", DescribeGates);
        state.Add("fights", DescribeFights);
    }

    /// <summary>fights[ROOM/NAME].wave, .solved</summary>
    private static object DescribeFights()
    {
        var fights = new List<AbstractPuzzleSummon>();
        World.Current.FindAll(fights);
        return fights.ConvertAll(fight => new { Name = PathOf(fight.Object), Wave = fight.CurrentWave, Solved = fight.IsSolved });
    }

    private static string PathOf(SceneObject thing) => $"{thing.FindAbove<RoomPlan>()?.Name}/{thing.Name}";

    /// <summary>All that stand in the hero's room die, as if he had beaten them.</summary>
    public static void DefeatEnemies()
    {
        foreach (var thing in SubAreaManager.Instance!.CurrentSubArea!.SubAreaObjects)
            if (thing && thing.Object.ActiveInHierarchy && thing.Find<AbstractEnemy>() is { IsDead: false } enemy) enemy.Kill();
        foreach (var enemy in SpawnerManager.SpawnedEnemies.ToArray())
            if (!enemy.IsDead) enemy.Kill();
    }

    /// <summary>"ROOM/ENEMY LIFE": it has so much left.</summary>
    private static void Weaken(string text)
    {
        string[] words = text.Split(' ');
        if (words.Length < 2 || FindObject(string.Join(' ', words[..^1])).Find<AbstractEnemy>() is not { } enemy) throw new PlayFailure("write: do weaken ROOM/ENEMY LIFE");
        enemy.CurrentLife = (int)Number(words[^1]);
    }

    /// <summary>gates[ROOM/NAME].open</summary>
    private static object DescribeGates()
    {
        var gates = new List<IGate>();
        World.Current.FindAll(gates);
        return gates.ConvertAll(gate => new { Name = PathOf(gate.Object), Open = gate.IsOpened() });
    }

    /// <summary>"ROOM/OBJECT EAST NORTH": the hero stands so many units from that object, and its room is his.</summary>
    private static void Place(string text)
    {
        string[] words = text.Split(' ');
        if (words.Length < 3) throw new PlayFailure("write: do place ROOM/OBJECT EAST NORTH");
        Place(FindObject(string.Join(' ', words[..^2])).Position + new Vector3(Number(words[^2]), 0, Number(words[^1])));
    }

    public static void Place(Vector3 place)
    {
        var hero = MainCharacter.Instance!;
        hero.Parent = null;
        hero.Position = place;
        var rooms = SubAreaManager.Instance!;
        if (rooms.GetSubAreaOfRespectivePosition(hero.Object) is { } room && room != rooms.CurrentSubArea)
        {
            rooms.CurrentSubArea?.SleepObjects(room);
            rooms.SetCurrentSubArea(room.Identification, true);
        }
        hero.AttachToCamera(attachInstantly: true);
        var interactables = new List<InteractableGameObject>();
        World.Current.FindAll(interactables);
        foreach (var interactable in interactables) interactable.RefreshDistanceCheck();
    }

    /// <summary>"ROOM/OBJECT": the pointer stays on it for a second, however it and the camera move.</summary>
    private static void Aim(string path)
    {
        var target = FindObject(path);
        double until = Clock.Now + 1;
        sAiming?.Stop();
        sAiming = target.Every(Clock.FIXED_DELTA / 2, () =>
        {
            var point = Hands.PlaceOf(GameCamera.Instance!.WorldToScreenPoint(target.Find<Collider>()?.Bounds.Center ?? target.Position));
            ((Hands)World.Current.Input.Source!).Point(point.X, point.Y);
            if (Clock.Now > until) sAiming!.Stop();
        });
    }

    /// <summary>"ITEM AMOUNT": the hero has exactly so many.</summary>
    private static void Give(string text)
    {
        if (text.Split(' ') is not [var item, var amount]) throw new PlayFailure("write: do give ITEM AMOUNT");
        InventoryManager.SetItemOnInventory(new(World.Current.Content.Asset<AbstractItem>(item), (int)Number(amount)));
        GameStateManager.ActiveGameState!.HasChanged = true;
    }

    /// <summary>"ITEM": the hero wears or holds it, and gets one first if need be.</summary>
    private static void Equip(string name)
    {
        var item = World.Current.Content.Asset<AbstractItem_Equipable>(name);
        if (InventoryManager.AmountOfItem(item) == 0) InventoryManager.SetItemOnInventory(new(item, 1));
        InventoryManager.EquipItem(item);
    }

    /// <summary>"ROOM/OBJECT": a harmless blow of the hero lands there, wherever he is.</summary>
    public static void Strike(string path, params Interactors[] interactors)
    {
        var info = new AttackInfo_MainCharWeapons(AbstractAttackInfo.DazeTypes.None, interactors) { AttackDuration = 0.05f };
        var hero = MainCharacter.Instance!.Object;
        AbstractAttack.Create<Attack_ImmovableInvisible>(
            new AttackDataPack(info, FindObject(path).Position - hero.Position, Vector3.Zero, hero, NewConstants.LayerNumbers.PLAYER_ATTACK));
    }

    /// <summary>The scene's enemies are gone, unbeaten, and its fights count as won: for scripts that are about something else.</summary>
    private static void RemoveEnemies()
    {
        var enemies = new List<AbstractEnemy>();
        World.Current.FindAll(enemies);
        foreach (var enemy in enemies) enemy.Remove();
        var fights = new List<Puzzle_ChallengeRoom>();
        World.Current.FindAll(fights);
        foreach (var fight in fights)
        {
            fight.ActivateGateCameraAnimation(null);
            fight.OnPuzzleSummonSolved();
        }
    }

    /// <summary>"ITEM AMOUNT": as if the hero had found them, so quests count them.</summary>
    private static void Receive(string text)
    {
        if (text.Split(' ') is not [var item, var amount]) throw new PlayFailure("write: do receive ITEM AMOUNT");
        InventoryManager.ReceiveItem(World.Current.Content.Asset<AbstractItem>(item), (int)Number(amount));
    }

    /// <summary>"NAME running" or "NAME completed": the story has come so far, with all that lies before. Nothing is shown or given.</summary>
    private static void Quest(string text)
    {
        if (text.Split(' ') is not [var quest, ("running" or "completed") and var state]) throw new PlayFailure("write: do quest NAME running, or do quest NAME completed");
        QuestSystemManager.SkipTo(World.Current.Content.Asset<QuestData>(quest), isCompleted: state == "completed");
    }

    /// <summary>By "ROOM/OBJECT", however deep it hangs in its room.</summary>
    public static SceneObject FindObject(string path)
    {
        var rooms = new List<RoomPlan>();
        World.Current.FindAll(rooms);
        if (path.Split('/', 2) is not [var room, var name] || rooms.Find(plan => plan.Name == room) is not { } plan)
            throw new PlayFailure($"write ROOM/OBJECT, not \"{path}\"; the rooms here are {string.Join(", ", rooms.Select(plan => plan.Name))}");
        return FindIn(plan, name).Alive() ?? throw new PlayFailure($"\"{room}\" has no object \"{name}\"");
    }

    /// <summary>The things of the scene's file go before parts of drawings that are called alike.</summary>
    private static SceneObject? FindIn(RoomPlan room, string name)
    {
        var things = new List<AreaObjectLifetimeController>();
        room.Object.FindAllBelow(things, inactiveToo: true);
        return things.Find(thing => thing.Name == name)?.Object ?? room.Object.Descendant(name);
    }

    private static float Number(string text) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out float number) ? number : throw new PlayFailure($"\"{text}\" is no number");
}
