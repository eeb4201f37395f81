/// <summary>The plate on the ground of a gate. It shows what opens the gate, and whether it is open: its "On" pictures are those of a shut one.</summary>
public abstract class AbstractGateBase : Behaviour
{
    private eGateOpeningMode mOpeningMode;

    public bool IsOpen { get; private set; }

    protected SpriteRenderer BaseSpriteRenderer => FindBelow<SpriteRenderer>()!;

    public void ConfigGateOpeningMode(eGateOpeningMode openingMode)
    {
        mOpeningMode = openingMode;
        UpdateSprite();
    }

    public void UpdateSprite() => InternalUpdateSprite(mOpeningMode);

    public void OnOpenOrCloseGate(bool isOpen, bool instantly)
    {
        IsOpen = isOpen;
        InternalOnOpenOrCloseGate(isOpen, instantly);
    }

    protected abstract void InternalUpdateSprite(eGateOpeningMode openingMode);

    protected virtual void InternalOnOpenOrCloseGate(bool isOpen, bool instantly) => UpdateSprite();
}

public class GateBase_Default : AbstractGateBase
{
    [Content] private Sprite _baseOn = null!, _baseOff = null!;
    [Content("for rusty levers")] private Sprite _rustOn = null!, _rustOff = null!;
    [Content("for enemies and fights")] private Sprite _challengeOn = null!, _challengeOff = null!;

    protected (Sprite On, Sprite Off)? PairOf(eGateOpeningMode openingMode) => openingMode switch
    {
        eGateOpeningMode.EnemyKill or eGateOpeningMode.ChallengeRoom => (_challengeOn, _challengeOff),
        eGateOpeningMode.LeverRust => (_rustOn, _rustOff),
        eGateOpeningMode.TimedSwitch => null,
        _ => (_baseOn, _baseOff),
    };

    protected override void InternalUpdateSprite(eGateOpeningMode openingMode)
    {
        if (PairOf(openingMode) is var (on, off)) BaseSpriteRenderer.Sprite = IsOpen ? off : on;
    }
}

/// <summary>The shut picture lies on the open one, and fades while the bars move.</summary>
public sealed class GateBase_New : GateBase_Default
{
    private const int CLIPS_A_FADE = 4;

    [Content] private SpriteRenderer _openedSpriteRenderer = null!, _closedSpriteRenderer = null!;
    [Content("any bar of the gate")] private Animator _barAnimator = null!;

    protected override void InternalUpdateSprite(eGateOpeningMode openingMode)
    {
        if (PairOf(openingMode) is var (on, off)) (_closedSpriteRenderer.Sprite, _openedSpriteRenderer.Sprite) = (on, off);
    }

    protected override void InternalOnOpenOrCloseGate(bool isOpen, bool instantly)
    {
        float alpha = isOpen ? 0 : 1;
        World.Tweens.Cancel(_closedSpriteRenderer.Object);
        if (instantly) _closedSpriteRenderer.Color = _closedSpriteRenderer.Color.WithAlpha(alpha);
        else World.Tweens.Fade(_closedSpriteRenderer, alpha, CLIPS_A_FADE * _barAnimator.ClipLength(isOpen ? "GateOpen" : "GateClose")).Unscaled();
    }
}

public sealed class GateBase_Firewall : AbstractGateBase
{
    [Content] private Sprite _baseFireGateOn = null!, _baseFireGateOff = null!;

    protected override void InternalUpdateSprite(eGateOpeningMode openingMode) => BaseSpriteRenderer.Sprite = IsOpen ? _baseFireGateOff : _baseFireGateOn;
}
