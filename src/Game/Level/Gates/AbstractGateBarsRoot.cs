using static vorel.Utils.GameTimeScheduler;

/// <summary>Holds what stands in the way of a gate. It moves in unscaled time, since a showcase stops the game's.</summary>
public abstract class AbstractGateBarsRoot : Behaviour
{
    /// <summary>Of those that tell their gate when they have come to rest.</summary>
    public virtual int BarCount => 0;

    /// <summary>Seconds.</summary>
    public abstract float GetBarOpeningTime();

    public virtual void ConfigBarAppearance(eGateOpeningMode openingMode) { }

    public abstract void SetBarsOpen(bool isOpened, bool instantly);
}

/// <summary>Bars that sink and rise one after the other.</summary>
public sealed class GateBarsRoot_Default : AbstractGateBarsRoot
{
    private const float DELAY_BETWEEN_BARS = 0.1f;               // seconds

    private static readonly string[] sPartsWithLooks = ["upper", "lower"];

    [Content] private string _openClip = "GateOpen";
    [Content] private string _closeClip = "GateClose";

    private readonly List<SchedulePayload> mBarOpenDelaySchedule = [];

    private List<Animator> Bars => field ??= FindBars();

    public override int BarCount => Bars.Count;

    private List<Animator> FindBars()
    {
        var bars = new List<Animator>();
        Object.FindAllBelow(bars);
        return bars;
    }

    protected override void OnCreated() => FindAbove<PausableBehaviour>()?.PauseStateChanged += pausable =>
    {
        foreach (var start in mBarOpenDelaySchedule) start.Paused = pausable.IsPaused;
    };

    public override float GetBarOpeningTime() => Bars is [var first, ..] ? first.ClipLength(_openClip) + Bars.Count * DELAY_BETWEEN_BARS : 0;

    /// <summary>The drawing of a bar has each of its parts as "upper", "upper-rust" and "upper-monster".</summary>
    public override void ConfigBarAppearance(eGateOpeningMode openingMode)
    {
        string look = openingMode switch
        {
            eGateOpeningMode.EnemyKill or eGateOpeningMode.ChallengeRoom => "-monster",
            eGateOpeningMode.LeverRust => "-rust",
            _ => "",
        };
        foreach (var bar in Bars)
        {
            var drawing = bar.Find<FigureTree>()!;
            foreach (string part in sPartsWithLooks) drawing.Part(part)?.Find<SpriteRenderer>()?.Sprite = drawing.Figure.FindSprite(part + look);
        }
    }

    public override void SetBarsOpen(bool isOpened, bool instantly)
    {
        foreach (var start in mBarOpenDelaySchedule) start.Stop();
        mBarOpenDelaySchedule.Clear();
        string clip = isOpened ? _openClip : _closeClip;
        for (int i = 0; i < Bars.Count; i++)
        {
            var bar = Bars[i];
            if (instantly) bar.Play(clip, normalizedTime: 1);
            else mBarOpenDelaySchedule.Add(this.After((i + 1) * DELAY_BETWEEN_BARS, () => bar.Play(clip), ScheduleType.TimeScaleIndependent));
        }
    }

    protected override void OnAuthored(Action<string> complain)
    {
        var bars = FindBars();
        if (bars.Count == 0) complain("a gate needs at least one bar, or a showcase never ends");
        foreach (var bar in bars)
        {
            if (!bar.Unscaled || bar.Find<GateAnimationBridge>() is null) complain($"\"{bar.Name}\" needs an unscaled Animator and a GateAnimationBridge, or a showcase never ends");
            foreach (string clip in new[] { _openClip, _closeClip })
                if (bar.FindClip(clip) is not { Events.Length: > 0 }) complain($"\"{bar.Name}\" needs a clip \"{clip}\" that calls OnGateBarOpened or OnGateBarClosed at its end");
        }
    }
}

/// <summary>A row of flames.</summary>
public sealed class GateBarsRoot_Firewall : AbstractGateBarsRoot
{
    public override float GetBarOpeningTime() => FindBelow<Flame>()!.Lifetime;

    public override void SetBarsOpen(bool isOpened, bool instantly)
    {
        foreach (var child in Object.Children) child.Find<Flame>()?.SetBurning(!isOpened, instantly);
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (FindBelow<Flame>() is null) complain("a wall of fire needs at least one Flame below it");
    }
}

/// <summary>A drawn fire that flares up and dies down, also while the game's time stands still.</summary>
public sealed class Flame : Behaviour
{
    private const string CLIP = "Burn";

    private Vector3? mFullScale;

    [Content("seconds to flare up or die down")] public float Lifetime { get; private set; } = 0.5f;

    protected override void OnCreated() => Find<Animator>()!.Play(CLIP, RandomSource.Value);       // out of step with its neighbours

    public void SetBurning(bool burns, bool instantly)
    {
        mFullScale ??= Object.LocalScale;
        var scale = burns ? mFullScale.Value : Vector3.Zero;
        World.Tweens.Cancel(Object);
        if (instantly) Object.LocalScale = scale;
        else World.Tweens.Scale(Object, scale, Lifetime).Eased(burns ? Ease.OutBack : Ease.InQuad).Unscaled();
    }
}
