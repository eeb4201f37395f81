using vorel.Corvane.Characters;
using vorel.Corvane.Companion;

namespace vorel.Corvane;

/// <summary>
/// The hero's companion. It drifts above him, hovers over highlight points with a balloon that shows what to do there, grows restless in
/// secret areas, and turns the energy that his hits release into that of his special attack.
/// </summary>
public sealed class TinyFlyingFish : PausableBehaviour
{
    public enum eBalloonIconTypes { Alert, Sword, Polearm, Hammer, Hook, Chest, BoxPush, Roll, Charged, LureSaw, LureBomb, HitOrFish }

    private const string HEY_LISTEN_ANIM = "HeyListen", IDLE_ANIM = "Idle", CRAZED_ANIM = "Moving", TURN_ANIM = "Turn";
    private const float FOLLOW_HIGHLIGHT_SMOOTH_TIME = 0.5f, FOLLOW_HIGHLIGHT_COMPLETELY_STOPPED_SMOOTH_TIME = 0.05f;      // seconds
    private const float DISTANCE_TO_HEY_LISTEN = 20, DISTANCE_TO_COMPLETELY_STOP = 10;                                     // units

    private const float HEIGHT = 175;                            // units above whom it follows
    private const float LEAST_BELOW_EDGE = 70;                   // canvas units from the picture's upper edge to its middle

    /// <summary>How it drifts round its place above the hero: between which offsets, a new one after how many seconds, and how slowly.</summary>
    private sealed record Drift(Vector3 MinOffset, Vector3 MaxOffset, float MinTime, float MaxTime, float SmoothTime);

    private static readonly Drift sCalm = new(new(-100, 0, 0), new(100, 100, 0), 2, 5, SmoothTime: 0.8f);
    private static readonly Drift sRestless = new(new(-80, -40, -250), new(80, 60, -20), 0.5f, 1, SmoothTime: 0.5f);

    [Content] private Animator _fishAnim = null!;
    [Content("is mirrored; drawn looking east")] private SceneObject _companionBody = null!;
    [Content] private SceneObject _balloonObj = null!;
    [Content] private SpriteRenderer _balloonIcon = null!;
    [Content("one for each kind of icon, in their order")] private Sprite[] _balloonSprites = [];

    private readonly HashSet<SecretAreaTrigger> mSecretAreas = [];
    private readonly Dictionary<Type, AbstractTinyFlyingFishAbilities> mTinyFishes = [];
    private AbstractTinyFlyingFishAbilities? mCurrentTinyFlyingFish;
    private AbstractTinyFishHighlightable? mHighlightable;
    private bool mIsStoppedOverHighlightable, mIsCompletelyStoppedOverHighlightable;
    private Vector3 mCurrentOffset, mVelocity;
    private float mTimeToReshuffle;                              // seconds
    private ParticleEmitter? mReceivingEnergyParticle;
    private SoundHandle mAudioLoop;

    public SceneObject? ToFollowGameObj { get; set; }

    /// <summary>Locked while it absorbs energy.</summary>
    public Semaphore Semaphore { get; private set; } = null!;

    /// <summary>What its balloon shows; null while there is none to be seen.</summary>
    public eBalloonIconTypes? BalloonIcon => _balloonObj.Active ? (eBalloonIconTypes)Array.IndexOf(_balloonSprites, _balloonIcon.Sprite) : null;

    /// <summary>What it points at, with that balloon.</summary>
    public Vector3? PointsAt => mHighlightable.Alive() is { } point ? point.Object.Position : null;

    private bool IsInSecretArea => mSecretAreas.Count > 0;
    private Drift CurrentDrift => IsInSecretArea ? sRestless : sCalm;

    protected override void OnAuthored(Action<string> complain)
    {
        var icons = Enum.GetNames<eBalloonIconTypes>();
        if (_balloonSprites.Length != icons.Length) complain($"balloonSprites needs one picture for each of {string.Join(", ", icons)}");
    }

    protected override void OnCreated()
    {
        _balloonObj.Active = false;
        Semaphore = new(IsAbsorbingEnergySemaphoreChanged);
        var abilities = new List<AbstractTinyFlyingFishAbilities>();
        Object.FindAllBelow(abilities);
        foreach (var ability in abilities) mTinyFishes.Add(ability.GetType(), ability);
    }

    protected override void OnDestroyed() => mAudioLoop.Stop(AudioManager.STOP_FADE_OUT_LENGHT);

    // ---- flying

    protected override void UpdateWhenNotPaused()
    {
        if (!mHighlightable) ReleaseFromAnyHighlightable();      // it has gone with its object
        if (mHighlightable) FlyTo(mHighlightable);
        else if (ToFollowGameObj) Follow();
    }

    private void FlyTo(AbstractTinyFishHighlightable point)
    {
        var target = PlaceOver(point);
        Approach(target, mIsCompletelyStoppedOverHighlightable ? FOLLOW_HIGHLIGHT_COMPLETELY_STOPPED_SMOOTH_TIME : FOLLOW_HIGHLIGHT_SMOOTH_TIME);
        if (ToFollowGameObj) FixFacing(ToFollowGameObj.Position);
        float distance = Vector3.Distance(Object.Position, target);
        if (mIsStoppedOverHighlightable) mIsCompletelyStoppedOverHighlightable |= distance < DISTANCE_TO_COMPLETELY_STOP;
        else if (distance < DISTANCE_TO_HEY_LISTEN) StopOver(point);
    }

    /// <summary>Lower over what stands at the picture's upper edge, or nobody would see the balloon.</summary>
    private static Vector3 PlaceOver(AbstractTinyFishHighlightable point)
    {
        var place = point.Object.Position + point.GetFishPositioningOffset();
        if (GameCamera.Instance.Alive() is not { } camera) return place;
        var height = new Vector3(0, point.GetFishPositioningOffset().Y, 0);
        float seen = camera.WorldToScreenPoint(place).Y, foot = camera.WorldToScreenPoint(place - height).Y, highest = Camera.CANVAS_HEIGHT - LEAST_BELOW_EDGE;
        return seen > highest && foot < highest ? place - height * ((seen - highest) / (seen - foot)) : place;
    }

    private void StopOver(AbstractTinyFishHighlightable point)
    {
        mIsStoppedOverHighlightable = true;
        mAudioLoop = AudioManager.Play(AudioID.Interface_Companion_Balloon_Loop);
        _fishAnim.Play(HEY_LISTEN_ANIM);
        point.OnTinyFishActivatedHeyListen();
        _balloonObj.Active = true;
    }

    private void Follow()
    {
        mTimeToReshuffle -= Clock.Delta;
        if (mTimeToReshuffle <= 0) ReshuffleOffsetAndTime();
        var target = GetToFollowTargetPosition();
        Approach(target, CurrentDrift.SmoothTime);
        FixFacing(target);
    }

    private void Approach(Vector3 target, float smoothTime) => Object.Position = Object.Position.SmoothDamp(target, ref mVelocity, smoothTime, Clock.Delta);

    public void ReshuffleOffsetAndTime()
    {
        var (min, max, minTime, maxTime, _) = CurrentDrift;
        mCurrentOffset = new(RandomSource.Range(min.X, max.X), RandomSource.Range(min.Y, max.Y), RandomSource.Range(min.Z, max.Z));
        mTimeToReshuffle = RandomSource.Range(minTime, maxTime);
    }

    public Vector3 GetToFollowTargetPosition() => ToFollowGameObj!.ShownPosition + Vector3.UnitY * HEIGHT + mCurrentOffset;

    /// <summary>Its clips go on while the game's time stands still, and it hovers in its place.</summary>
    public bool FlapsInStoppedTime { set => _fishAnim.Unscaled = value; }

    public void TeleportToToFollowPosition() => (Object.Position, mVelocity) = (GetToFollowTargetPosition(), default);

    public void FixFacing(Vector3 targetPosition)
    {
        const float LEAST_WAY = 2;                               // units; right above its target it would flutter from side to side
        float way = targetPosition.X - Object.Position.X;
        if (way * _companionBody.LocalScale.X > -LEAST_WAY) return;
        _companionBody.LocalScale *= new Vector3(-1, 1, 1);
        if (_fishAnim.CurrentState == IDLE_ANIM) _fishAnim.Play(TURN_ANIM);
    }

    // ---- highlight points

    public void OnActivatedHighlitghtable(AbstractTinyFishHighlightable highlightable)
    {
        if (!highlightable.Object.Active) return;
        AudioManager.Play(AudioID.Interface_Companion_Balloon_Start);
        StopListening();
        mHighlightable = highlightable;
        highlightable.HighlightableObjectiveCompleted += HandleHighlightableObjectiveCompleted;
        UpdateBalloon();
    }

    private void HandleHighlightableObjectiveCompleted(object? sender, EventArgs args) => ReleaseFromAnyHighlightable();

    private void StopListening()
    {
        if (mHighlightable) mHighlightable.HighlightableObjectiveCompleted -= HandleHighlightableObjectiveCompleted;
    }

    public void ReleaseFromAnyHighlightable()
    {
        if (ReferenceEquals(mHighlightable, null)) return;
        mAudioLoop.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
        AudioManager.Play(AudioID.Interface_Companion_Balloon_End);
        StopListening();
        (mHighlightable, mIsStoppedOverHighlightable, mIsCompletelyStoppedOverHighlightable) = (null, false, false);
        RefreshFishAndBalloonState();
    }

    public void UpdateBalloon()
    {
        if (mHighlightable) ShowIcon(mHighlightable.GetBalloonIconType());
    }

    private void ShowIcon(eBalloonIconTypes icon) => _balloonIcon.Sprite = _balloonSprites[(int)icon];

    // ---- secret areas

    public void AddSecretAreaTrigger(SecretAreaTrigger trigger)
    {
        if (mSecretAreas.Add(trigger)) RefreshFishAndBalloonState();
    }

    public void RemoveSecretAreaTrigger(SecretAreaTrigger trigger)
    {
        if (mSecretAreas.Remove(trigger)) RefreshFishAndBalloonState();
    }

    public void RefreshFishAndBalloonState()
    {
        if (mHighlightable) return;
        _fishAnim.Play(IsInSecretArea ? CRAZED_ANIM : IDLE_ANIM);
        ShowIcon(eBalloonIconTypes.Chest);
        _balloonObj.Active = IsInSecretArea;
    }

    // ---- energy

    /// <summary>Any number of times; it counts once.</summary>
    public void RegisterEnergyDrop(IEnergyDrop source)
    {
        source.EnergyDropped -= HandleEnergyDropped;
        source.EnergyDropped += HandleEnergyDropped;
    }

    private void HandleEnergyDropped(IEnergyDrop owner) => ToFollowGameObj.Alive()?.Find<MainCharacter>()?.EnergyBarController.FillSpecialAttackBar();

    private void IsAbsorbingEnergySemaphoreChanged(Semaphore semaphore)
    {
        mReceivingEnergyParticle.Alive()?.SetLoopParticle(false);
        mReceivingEnergyParticle = semaphore.IsLocked && this ? ParticleRetriever.Emit(ParticleAlias.ReceivingEnergy, Object.Position) : null;
        if (!mReceivingEnergyParticle) return;
        mReceivingEnergyParticle.SetLoopParticle(true);
        mReceivingEnergyParticle.Find<FollowCompanion>()?.SetOwnerFollowed(this);
    }

    public void SetCurrentTinyFlyingFish(Type type)
    {
        if (mCurrentTinyFlyingFish) mCurrentTinyFlyingFish.Object.Active = false;
        mCurrentTinyFlyingFish = mTinyFishes[type];
        mCurrentTinyFlyingFish.Object.Active = true;
    }
}

/// <summary>Keeps the glow of absorbed energy on the companion.</summary>
public sealed class FollowCompanion : Behaviour
{
    private TinyFlyingFish? mTinyFlyingFish;

    public void SetOwnerFollowed(TinyFlyingFish fish) => mTinyFlyingFish = fish;

    protected override void OnLateFrame()
    {
        if (mTinyFlyingFish) Object.Position = mTinyFlyingFish.Object.Position;
    }

    protected override void OnDisabled() => mTinyFlyingFish = null;
}
