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

    private const string HEY_LISTEN_ANIM = "HeyListen", IDLE_ANIM = "Idle", CRAZED_ANIM = "Moving";

    // Seconds; the smaller, the faster it flies.
    private const float FOLLOW_HIGHLIGHT_SMOOTH_TIME = 0.5f, FOLLOW_HIGHLIGHT_COMPLETELY_STOPPED_SMOOTH_TIME = 0.05f;
    private const float FOLLOW_PLAYER_SMOOTH_TIME = 0.8f, FOLLOW_PLAYER_CRAZED_SMOOTH_TIME = 0.5f;

    // Squared units from its place over a point.
    private const float HIGHLIGHTABLE_DISTANCE_TO_HEY_LISTEN = 20 * 20, HIGHLIGHTABLE_DISTANCE_TO_COMPLETELY_STOP = 10 * 10;

    // How it drifts round its place above the hero, and after how many seconds elsewhere; crazed and alert in secret areas.
    private const float MIN_RESHUFFLE_TIME = 2, MAX_RESHUFFLE_TIME = 5, MIN_CRAZED_RESHUFFLE_TIME = 0.5f, MAX_CRAZED_RESHUFFLE_TIME = 1;
    private static Vector3 FIXED_OFFSET => new(0, 175, 0);
    private static Vector3 MIN_OFFSET => new(-100, 0, 0);
    private static Vector3 MAX_OFFSET => new(100, 100, 0);
    private static Vector3 MIN_OFFSET_ALERT_MODE => new(-80, -40, -20);
    private static Vector3 MAX_OFFSET_ALERT_MODE => new(80, 60, -250);

    private static Vector3 TO_LEFT_SCALE => Vector3.One;
    private static Vector3 TO_RIGHT_SCALE => new(-1, 1, 1);

    [Content] private Animator _fishAnim = null!;
    [Content("looks west, and is mirrored to look east")] private SceneObject _companionBody = null!;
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
        if (mHighlightable.Alive() is not { Object.Active: true }) ReleaseFromAnyHighlightable();        // it has gone with its object, as with an enemy that is dead
        if (mHighlightable) FlyTo(mHighlightable);
        else if (ToFollowGameObj) Follow();
    }

    private void FlyTo(AbstractTinyFishHighlightable point)
    {
        var target = point.Object.Position + point.GetFishPositioningOffset();
        Approach(target, mIsCompletelyStoppedOverHighlightable ? FOLLOW_HIGHLIGHT_COMPLETELY_STOPPED_SMOOTH_TIME : FOLLOW_HIGHLIGHT_SMOOTH_TIME);
        if (ToFollowGameObj) FixFacing(ToFollowGameObj.Position);
        float squaredDistance = Vector3.DistanceSquared(Object.Position, target);
        if (mIsStoppedOverHighlightable) mIsCompletelyStoppedOverHighlightable |= squaredDistance < HIGHLIGHTABLE_DISTANCE_TO_COMPLETELY_STOP;
        else if (squaredDistance < HIGHLIGHTABLE_DISTANCE_TO_HEY_LISTEN) StopOver(point);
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
        Approach(target, IsInSecretArea ? FOLLOW_PLAYER_CRAZED_SMOOTH_TIME : FOLLOW_PLAYER_SMOOTH_TIME);
        FixFacing(target);
    }

    private void Approach(Vector3 target, float smoothTime) => Object.Position = Object.Position.SmoothDamp(target, ref mVelocity, smoothTime, Clock.Delta);

    public void ReshuffleOffsetAndTime()
    {
        var (min, max) = IsInSecretArea ? (MIN_OFFSET_ALERT_MODE, MAX_OFFSET_ALERT_MODE) : (MIN_OFFSET, MAX_OFFSET);
        mCurrentOffset = new(RandomSource.Range(min.X, max.X), RandomSource.Range(min.Y, max.Y), RandomSource.Range(min.Z, max.Z));
        mTimeToReshuffle = IsInSecretArea ? RandomSource.Range(MIN_CRAZED_RESHUFFLE_TIME, MAX_CRAZED_RESHUFFLE_TIME) : RandomSource.Range(MIN_RESHUFFLE_TIME, MAX_RESHUFFLE_TIME);
    }

    public Vector3 GetToFollowTargetPosition() => ToFollowGameObj!.ShownPosition + FIXED_OFFSET + mCurrentOffset;

    public void TeleportToToFollowPosition()
    {
        (Object.Position, mVelocity) = (GetToFollowTargetPosition(), default);
        FixFacing(Object.Position);
    }

    public void FixFacing(Vector3 targetPosition) => _companionBody.LocalScale = Object.Position.X < targetPosition.X ? TO_RIGHT_SCALE : TO_LEFT_SCALE;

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
