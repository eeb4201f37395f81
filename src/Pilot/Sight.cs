using System.Globalization;

namespace Corvane.Pilot;

/// <summary>What the pilot knows of the world. Nothing here changes it.</summary>
internal static class Sight
{
    // Every tactic looks for its own things in every frame, among the thousands that a scene has.
    private static readonly List<Component> sActive = [];
    private static readonly Dictionary<Type, List<int>> sPlaces = [];        // in sActive, by class
    private static readonly Dictionary<Type, object> sSeen = [];
    private static int sSeenIn;                                  // frame

    static Sight() => ProcessState.OnReset(LookAgain);

    public static MainCharacter Hero => MainCharacter.Instance.Alive() ?? throw new PlayFailure("there is no hero in this scene");

    public static bool IsHeroDead => MainCharacter.Instance.Alive() is { IsDead: true };
    public static bool IsInChallenge => SubAreaManager.Instance.Alive() is { IsAChallengeArea: true };
    public static bool IsChallengeLost =>
        Puzzle_ChallengePortalManager.Instance.Alive() is { IsResultFound: true } && LayerManager.Instance.IsLayerAdded(ConfirmationView.Instance.Object);

    public static bool IsMenuOpen => MenuView.Instance.Alive() is { IsOpen: true };
    public static bool IsShowingSomething => !LoadingManager.IsBusy && (LayerManager.Instance.LayerCount > 0 || DialogManager.IsDialogHappening || QuestSystemManager.IsShowing);

    /// <summary>The game shows or tells something, and the player can only wait or read.</summary>
    public static bool IsInterrupted => LoadingManager.IsBusy || !MainCharacter.Instance || IsShowingSomething || !OnScreenController.IsShowing;

    public static bool IsHeroIdle => !IsInterrupted && Hero.Alive() is { CanUpdateInternally: true, StateMachine.CurrentState: VudOverState_Idle };

    /// <summary>From the state tree, as a script would read it.</summary>
    public static string? Fact(string path) => World.Current.State.Find(path)?.ToString();

    public static Vector3 WayTo(Vector3 place) => (place - Hero.Position) with { Y = 0 };
    public static float DistanceTo(Vector3 place) => WayTo(place).Length();
    public static bool CanWalkTo(Vector3 place) => World.Current.Navigation.Status(Hero.Position, place) == PathStatus.Complete;

    /// <summary>Where whoever hooks the ring comes to stand.</summary>
    public static Vector3 LandingOf(HatchRegular ring) => (ring is Puzzle_Hatch_Teleport teleport ? teleport.HatchDestiny : ring).CenterPosition;

    /// <summary>The same list until the next frame, or until <see cref="LookAgain"/>.</summary>
    public static List<T> All<T>() where T : class
    {
        if (sSeenIn != Clock.Frame) LookAgain();
        if (sSeen.TryGetValue(typeof(T), out object? seen)) return (List<T>)seen;
        if (sActive.Count == 0) LookAround();
        var places = sPlaces.Where(entry => typeof(T).IsAssignableFrom(entry.Key)).SelectMany(entry => entry.Value).Order();
        var found = places.Select(place => (T)(object)sActive[place]).ToList();
        sSeen[typeof(T)] = found;
        return found;
    }

    private static void LookAround()
    {
        World.Current.FindAll(sActive);
        for (int i = 0; i < sActive.Count; i++)
        {
            if (!sPlaces.TryGetValue(sActive[i].GetType(), out var places)) sPlaces[sActive[i].GetType()] = places = [];
            places.Add(i);
        }
    }

    /// <summary>A script may have changed the world since, all in one frame.</summary>
    public static void LookAgain()
    {
        sActive.Clear();
        foreach (var places in sPlaces.Values) places.Clear();
        sSeen.Clear();
        sSeenIn = Clock.Frame;
    }

    public static IEnumerable<T> InRoom<T>() where T : Component =>
        All<T>().Where(thing => thing.Object.ActiveInHierarchy && SubAreaManager.Instance!.CurrentSubArea!.Bounds.IntersectsXAndZOnly(Bounds.Around(thing.Object.Position, Vector3.One)));

    /// <summary>Nearest first.</summary>
    public static IEnumerable<AbstractEnemy> Enemies =>
        InRoom<AbstractEnemy>().Where(enemy => !enemy.IsDead && enemy.LifetimeController.CurrentState == ObjectLifetimeState.Activated).OrderBy(enemy => DistanceTo(enemy.Position));

    /// <summary>Who would answer a press of TALK: the one that is outlined, if any can be.</summary>
    public static SceneObject? NearestInteractable =>
        InRoom<InteractableGameObject>().Where(thing => thing.IsInsideInteractableRange)
            .MinBy(thing => thing.InteractableHighlighter.Alive() is { IsApplied: true } ? 0 : DistanceTo(thing.Position)).Alive()?.Object;

    /// <summary>"ROOM/OBJECT", or "OBJECT" of the hero's room; if that has none, of the nearest that has: a fight may have driven him over a border.</summary>
    public static SceneObject Find(string name) => PlayDeeds.FindObject(name.Contains('/') ? name : $"{RoomWith(name) ?? Fact("hero.room")}/{name}");

    private static string? RoomWith(string name) =>
        All<RoomPlan>().Where(room => room.Object.Descendant(name)).OrderBy(room => room.Name != Fact("hero.room"))
            .ThenBy(room => DistanceTo(room.Object.Descendant(name)!.Position)).FirstOrDefault().Alive()?.Name;

    /// <summary>The name of an object, and perhaps so many units EAST and NORTH of it.</summary>
    public static Vector3 FindPlace(string text) =>
        text.Split(' ') is [.. var name, var east, var north] && IsNumber(east, out float x) && IsNumber(north, out float z)
            ? Find(string.Join(' ', name)).Position + new Vector3(x, 0, z) : Find(text).Position;

    private static bool IsNumber(string text, out float number) => float.TryParse(text, CultureInfo.InvariantCulture, out number);

    /// <summary>For the message of a step that fails. Tiles count as in the scene's file.</summary>
    public static string Describe()
    {
        string control = $"control: {Fact("control")}{Held()}";
        if (!MainCharacter.Instance) return $"scene {World.Current.SceneName}, {control}";
        var enemies = Enemies.Select(enemy => $"{enemy.Name} at {TileOf(enemy.Position)}, life {enemy.CurrentLife}, {enemy.StateMachine.CurrentStateType?.Name}");
        return $"the hero is in {World.Current.SceneName}, \"{Fact("hero.room")}\", at {TileOf(Hero.Position)}; {control}; "
            + $"screen: {Fact("layers[0].name") ?? "none"}; enemies: {string.Join("; ", enemies.DefaultIfEmpty("none"))}";
    }

    private static string Held() => string.Concat(World.Current.State.Find("held")!.AsObject().Where(entry => $"{entry.Value}" != "").Select(entry => $", {entry.Key} held by {entry.Value}"));

    private static string TileOf(Vector3 place)
    {
        var room = SubAreaManager.Instance!.CurrentSubArea!.Bounds;
        return FormattableString.Invariant($"[{(place.X - room.Min.X) / LevelGrid.TILE_WIDTH:0.#}, {(room.Max.Z - place.Z) / LevelGrid.TILE_DEPTH:0.#}]");
    }
}
