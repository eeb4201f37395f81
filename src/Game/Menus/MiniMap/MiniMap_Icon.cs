using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using vorel.Corvane.Traps;
using static CheckpointSerializable;
using View = MiniMapCamera.View;

/// <summary>A mark on the minimap that follows an object of the level. Its kinds say when it is shown, and with which picture.</summary>
public class MiniMap_Icon
{
    protected static readonly Color sChosen = new(0, 252 / 255f, 252 / 255f);

    public MiniMap_Icon(MiniMapImage image, SceneObject target, string sprite, string template = "minimap icon", SceneObject? layer = null)
    {
        Target = target;
        Picture = Make<UiImage>(template, layer.Alive() ?? image.Icons);
        Picture.Sprite = Mark(sprite);
    }

    public SceneObject Target { get; }
    public UiImage Picture { get; }
    public virtual Vector3 Place => Target.Position;

    public virtual bool IsShown => Target && Target.ActiveInHierarchy;

    /// <summary>Null for icons that follow the size of the view.</summary>
    protected virtual float? FixedSize => null;

    protected static Sprite Mark(string name) => World.Current.Content.Sprite("ui-marks/" + name);

    /// <summary>Hidden until it is first placed.</summary>
    protected static T Make<T>(string template, SceneObject parent) where T : Component
    {
        var made = World.Current.Content.Template(template).Copy();
        made.SetParent(parent);
        made.LocalPosition = default;
        made.LocalScale = Vector3.One;
        made.LocalEulerAngles = default;
        made.Layer = parent.Layer;
        made.Active = false;
        return made.Find<T>()!;
    }

    public virtual void Show(in View view, MapViewsMode mode)
    {
        Picture.Object.Active = IsShown;
        if (!Picture.Object.Active) return;
        Picture.Rect!.AnchoredPosition = view.ToWindow(Place);
        Picture.Object.LocalScale = new(FixedSize ?? view.IconSize);
        RefreshSprite();
    }

    protected virtual void RefreshSprite() { }

    /// <summary>Twenty times a second, also while the map is put away.</summary>
    public virtual void Reveal(MiniMapMesh mesh) { }

    protected virtual void BringToFront() => BringToFront(Picture);
    protected static void BringToFront(UiImage picture) => picture.Object.SiblingIndex = picture.Object.Parent!.ChildCount - 1;

    public virtual void Remove() => Picture.Object.Destroy();
}

/// <summary>Not even the name of an exit covers it.</summary>
public sealed class MiniMap_Icon_Hero(MiniMapImage image, MainCharacter hero) : MiniMap_Icon(image, hero.Object, "hero", layer: image.Labels)
{
    protected override void RefreshSprite() => Picture.Object.LocalEulerAngles = new(0, 0, float.RadiansToDegrees(hero.LookingAngleInRadians));
}

public sealed class MiniMap_Icon_Hatch(MiniMapImage image, HatchRegular hatch) : MiniMap_Icon(image, hatch.Object, "hatch")
{
    private bool mIsUncovered;

    public override bool IsShown => mIsUncovered && base.IsShown;
    protected override float? FixedSize => MiniMapCamera.ICON_RETRACTED_SIZE;

    public override void Reveal(MiniMapMesh mesh) => mIsUncovered = mIsUncovered || Target && mesh.IsUncovered(Target.Position);
}

public sealed class MiniMap_Icon_Checkpoint(MiniMapImage image, CheckpointInteractable checkpoint) : MiniMap_Icon(image, checkpoint.Object, "checkpoint")
{
    private readonly Sprite mWhole = Mark("checkpoint"), mBroken = Mark("checkpoint-broken");
    private CheckpointSerializable? mRecord;

    public override bool IsShown => mRecord is not null && Target;

    public void HandleCheckpointStateRefreshed() => mRecord = checkpoint.CheckpointInformation;

    protected override void RefreshSprite()
    {
        Picture.Sprite = mRecord!.State == States.Broken ? mBroken : mWhole;
        Picture.Color = mRecord.State == States.Active_Chosen ? sChosen : Color.White;
    }
}

public sealed class MiniMap_Icon_Waypoint(MiniMapImage image, WaypointInteractable waypoint) : MiniMap_Icon(image, waypoint.Object, "waypoint")
{
    private static readonly Color sDestroyed = new(1, 1, 252 / 255f, 124 / 255f);

    private CheckpointSerializable? mRecord;

    public override bool IsShown => mRecord is not null && Target;

    public void HandleWaypointStateRefreshed() => mRecord = waypoint.CheckpointInformation;

    protected override void RefreshSprite() => Picture.Color = !Target.Active ? sDestroyed : mRecord!.State == States.Active_Chosen ? sChosen : Color.White;
}

/// <summary>Every spot has one: a shoal may come, change its kind and end during a visit.</summary>
public sealed class MiniMap_Icon_Shoal(MiniMapImage image, Puzzle_Shoal shoal) : MiniMap_Icon(image, shoal.Object, "shoal")
{
    // By ShoalType.
    private readonly Sprite[] mKinds = [Mark("shoal"), Mark("shoal-special"), Mark("shoal"), Mark("shoal-cup"), Mark("shoal-cup-special")];

    public override bool IsShown => shoal && shoal.IsAlive;

    protected override void RefreshSprite() => Picture.Sprite = mKinds[(int)shoal.ShoalData!.shoalType];
}

/// <summary>Tells a raft from all others in saved games.</summary>
public sealed class MiniMapId : UniqueIdentifier
{
    public string Id => Guid.ToString();
}

/// <summary>A raft with its route, once the player has seen a part of either.</summary>
public sealed class MiniMap_Icon_MovingPlatform : MiniMap_Icon
{
    private readonly GameState mGame;
    private readonly string? mId;
    private readonly SubArea? mSubArea;
    private readonly UiImage? mHatchIcon;
    private readonly List<MiniMap_Icon_MovingPlatform_LineRenderer> mPathes = [];
    private readonly Sprite mActive = Mark("platform"), mDeactive = Mark("platform-off");

    public MiniMap_Icon_MovingPlatform(MiniMapImage image, MovingPlatform platform, GameState game) : base(image, platform.Object, "platform")
    {
        mGame = game;
        FixedSize = game._currentMapViewMode == MapViewsMode.Expanded ? MiniMapCamera.ICON_EXPANDED_SIZE : MiniMapCamera.ICON_RETRACTED_SIZE;
        mId = platform.MiniMapID.Alive()?.Id;
        mSubArea = SubAreaManager.Instance!.GetSubAreaOfRespectivePosition(Target);
        IsRevealed = mId is not null && game.MovingPlatformsRevealed.Contains(mId);
        foreach (var (from, to) in Segments(platform.TargetPositions, platform.WrapMode)) mPathes.Add(new(from, to, Make<UiImage>("minimap route", image.Icons)));
        BringToFront();
        if (!platform.FindBelow<HatchRegular>()) return;
        mHatchIcon = Make<UiImage>("minimap icon", Picture.Object);
        mHatchIcon.Sprite = Mark("hatch");
        mHatchIcon.Object.LocalScale = new(0.6f);
        mHatchIcon.Object.Active = true;
    }

    public bool IsRevealed { get; private set; }
    public override bool IsShown => IsRevealed && base.IsShown;

    /// <summary>That of the view in which the hero entered the level.</summary>
    protected override float? FixedSize { get; }

    /// <summary>The second half of a route there and back runs over the first.</summary>
    internal static IEnumerable<(Vector3 From, Vector3 To)> Segments(IReadOnlyList<Vector3> points, AbstractMovingElement.eWrapModes mode)
    {
        bool loops = mode == AbstractMovingElement.eWrapModes.Loop;
        int count = loops ? points.Count : points.Count / 2;
        for (int i = 1; i < count; i++) yield return (points[i - 1], points[i]);
        if (loops && count >= 3 && Vector3.Distance(points[0], points[^1]) > 1) yield return (points[^1], points[0]);
    }

    public override void Reveal(MiniMapMesh mesh)
    {
        if (IsRevealed || mId is null || !Target || GameCamera.Instance.Alive() is not { } camera) return;
        bool isSeen = Sees(camera, Target.Position, Target.Position);
        foreach (var path in mPathes) isSeen |= Sees(camera, path.From, path.To);
        if (isSeen) HandleIconBecameVisible(mId);
    }

    private void HandleIconBecameVisible(string id)
    {
        IsRevealed = true;
        mGame.AddPlatformRevealed(id);
    }

    // Routes run along the axes, so a segment is its own box.
    private static bool Sees(GameCamera camera, Vector3 start, Vector3 end)
    {
        Vector2 a = camera.WorldToScreenPoint(start), b = camera.WorldToScreenPoint(end);
        return Vector2.Max(a, b) is { X: > 0, Y: > 0 } && Vector2.Min(a, b) is var low && low.X < Screen.Size.X && low.Y < Screen.Size.Y;
    }

    protected override void RefreshSprite() => Picture.Sprite = SubAreaManager.Instance!.CurrentSubArea == mSubArea ? mActive : mDeactive;

    public override void Show(in View view, MapViewsMode mode)
    {
        base.Show(view, mode);
        foreach (var path in mPathes)
        {
            path.Line.Object.Active = IsShown;
            if (IsShown) path.DrawLine(view);
        }
    }

    public override void Remove()
    {
        base.Remove();
        foreach (var path in mPathes) path.Line.Object.Destroy();
    }
}

/// <summary>One straight piece of a raft's route.</summary>
public sealed record MiniMap_Icon_MovingPlatform_LineRenderer(Vector3 From, Vector3 To, UiImage Line)
{
    public void DrawLine(in View view)
    {
        Vector2 start = view.ToWindow(From), way = view.ToWindow(To) - start;
        (Line.Rect!.AnchoredPosition, Line.Rect.Width) = (start + way / 2, way.Length());
        Line.Object.LocalEulerAngles = new(0, 0, float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)));
    }
}

/// <summary>The arrow of an exit. In the large view it says where it leads, or that the hero has never been there.</summary>
public sealed class MiniMap_Icon_SceneTransition : MiniMap_Icon
{
    private const string UNKNOWN = "???????";
    private const float LABEL_ABOVE = 50, LABEL_BESIDE = 42;      // canvas units, from the middle of the arrow, past the counts of a quest marker
    private const float FRAME = 34;                              // canvas units, both sides together

    private readonly UiText mLabel;
    private readonly bool mHasLabel, mIsVisited;
    private readonly bool mIsUpright;
    private LanguageCode? mLanguage;

    public MiniMap_Icon_SceneTransition(MiniMapImage image, TriggerSceneTransition exit, GameState game) : base(image, exit.Object, "exit")
    {
        (Area, HasQuestIcon, mHasLabel) = (exit.Area, !exit.DontUseQuestIcon, !exit.DontUseTextIcon);
        mLabel = Make<UiText>("MiniMap_TextIcon", image.Labels);
        mIsVisited = game.VisitedAreas.Contains(Area);
        var side = SideOf(exit);
        Picture.Object.LocalEulerAngles = new(0, 0, AngleOf(side));
        mIsUpright = side is Direction.North or Direction.South;
    }

    public AreaData Area { get; }

    /// <summary>Quests beyond it are marked here.</summary>
    public bool HasQuestIcon { get; }

    /// <summary>Of the level.</summary>
    private static Direction SideOf(TriggerSceneTransition exit) => exit.Find<SpawnPlace>()?.Side ?? Direction.North;

    private static float AngleOf(Direction side) => side switch { Direction.North => 90, Direction.West => 180, Direction.South => 270, _ => 0 };

    public override void Show(in View view, MapViewsMode mode)
    {
        base.Show(view, mode);
        mLabel.Object.Active = mHasLabel && IsShown && mode == MapViewsMode.Expanded;
        if (!mLabel.Object.Active) return;
        if (mLanguage != GameTexts.Language) (mLanguage, mLabel.Text) = (GameTexts.Language, mIsVisited ? Area.Name : UNKNOWN);
        // Whoever arrives here must not cover it: it stands above an arrow to the east or west, and beside the others, where the level has more room.
        var arrow = Picture.Rect!.AnchoredPosition;
        var away = !mIsUpright ? new Vector2(0, LABEL_ABOVE) : new Vector2(LABEL_BESIDE + mLabel.TextSize.X / 2, 0) * (arrow.X < -1 ? 1 : -1);
        var room = Vector2.Max(default, (view.Window - mLabel.TextSize - new Vector2(FRAME)) / 2);
        mLabel.Rect!.AnchoredPosition = Vector2.Clamp(arrow + away, -room, room);
    }

    public override void Remove()
    {
        base.Remove();
        mLabel.Object.Destroy();
    }
}

/// <summary>Where quests can go on. One that lies outside of the small view is shown on its frame.</summary>
public sealed class MiniMap_Icon_Quest(MiniMapImage image, SceneObject target) : MiniMap_Icon(image, target, "quest-main", "minimap quest")
{
    private const float RADIUS = 5;                      // times the size of icons

    private readonly UiImage mEdgeMarker = Make<UiImage>("MiniMap_Icon_UI", image.EdgeMarkers);
    private readonly SummonedEnemy? mSummonedEnemy = target.Find<SummonedEnemy>();
    private readonly Sprite[] mTokens = [TokenOf(false, false), TokenOf(false, true), TokenOf(true, false), TokenOf(true, true)];
    private int mMainQuestAmount, mSideQuestAmount;

    public HashSet<QuestData> CurrentQuestsData { get; } = [];

    /// <summary>On the tracker; null while the player does without that.</summary>
    public static QuestData? FollowedQuest => GameStateManager.ActiveGameStateConfig!.SettingsTrackerVisibility ? GameStateManager.ActiveGameState!.TrackedQuest : null;

    private static Sprite TokenOf(bool isMain, bool isFollowed) => Mark($"quest-{(isMain ? "main" : "side")}{(isFollowed ? "-on" : "")}");

    /// <summary>It is one of the nearest markers of one of its quests.</summary>
    public bool IsNearest { get; set; }

    /// <summary>Enemies of later waves hide only when their room wakes, and after a victory they never come.</summary>
    public bool IsPresent => base.IsShown && mSummonedEnemy.Alive() is not { IsSummoned: false };

    public override bool IsShown => IsNearest && IsPresent;

    /// <summary>One more reason to stand here. Counts show when there are several.</summary>
    public void Refresh(QuestData quest)
    {
        CurrentQuestsData.Add(quest);
        if (!quest.SideQuest) mMainQuestAmount++;
        RefreshCountNumber("main", mMainQuestAmount, others: mSideQuestAmount);
        if (quest.SideQuest) mSideQuestAmount++;
        RefreshCountNumber("side", mSideQuestAmount, others: mMainQuestAmount);
    }

    private void RefreshCountNumber(string name, int amount, int others)
    {
        var count = Picture.Object.Child(name)!;
        count.Active = amount >= 2 || amount == 1 && others > 0;
        count.Child("number")!.Find<UiText>()!.Write(amount);
    }

    protected override void RefreshSprite()
    {
        bool isFollowed = FollowedQuest is { } followed && CurrentQuestsData.Contains(followed);
        var token = mTokens[(mMainQuestAmount > 0 ? 2 : 0) + (isFollowed ? 1 : 0)];
        if (isFollowed && Picture.Sprite != token) BringToFront();       // the ways to others often begin at the same place
        Picture.Sprite = token;
    }

    // ---- its place

    public override void Show(in View view, MapViewsMode mode)
    {
        base.Show(view, mode);
        RefreshPosition(view, mode);
        if (mode != MapViewsMode.Expanded) return;
        var room = Vector2.Max(default, view.Window / 2 - new Vector2(RADIUS * view.IconSize));             // or the frame would cut it
        Picture.Rect!.AnchoredPosition = Vector2.Clamp(Picture.Rect.AnchoredPosition, -room, room);
    }

    /// <summary>Of the marker on the frame: where the way from the middle to the place leaves the window.</summary>
    private void RefreshPosition(in View view, MapViewsMode mode)
    {
        var place = Picture.Rect!.AnchoredPosition;
        var outside = Vector2.Abs(place) - view.Window / 2 - new Vector2(RADIUS * view.IconSize);
        mEdgeMarker.Object.Active = IsShown && mode == MapViewsMode.Rectracted && MathF.Max(outside.X, outside.Y) > 0;
        if (!mEdgeMarker.Object.Active) return;
        var share = Vector2.Abs(place) / (view.Window / 2);
        (mEdgeMarker.Rect!.AnchoredPosition, mEdgeMarker.Sprite) = (place / MathF.Max(share.X, share.Y), Picture.Sprite);
    }

    protected override void BringToFront()
    {
        base.BringToFront();
        BringToFront(mEdgeMarker);
    }

    public override void Remove()
    {
        base.Remove();
        mEdgeMarker.Object.Destroy();
    }
}

/// <summary>The room where the hunt waits.</summary>
public sealed class MiniMap_Icon_Bounty(MiniMapImage image, Puzzle_ChallengeRoom room, BountyController hunt) : MiniMap_Icon(image, room.Object, "bounty")
{
    public override bool IsShown => room && hunt && hunt.IsMarked(room);
}
