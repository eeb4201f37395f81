/// <summary>Shows what every character can take: blows, pushes against a wall, stun, poison, death, and the sleep of his room.</summary>
public sealed class CharacterGallery : Behaviour
{
    private const string BLOW = "gallery blow";
    private const float REACH = 45;                              // units west of whom it hits
    private const float POISON = 3, WINDING_UP = 0.8f;           // seconds

    [Content("so many more stroll about")] private int _crowd;
    [Content("who they are")] private Template? _crowdTemplate;
    [Content("where they begin; units around this object")] private Vector3 _crowdArea = new(800, 0, 600);
    [Content("tells how everybody is")] private UiText? _report;

    private readonly List<TrainingPartner> mPartners = [];
    private readonly AttackInfo_MainCharWeapons mLight = new(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = 20, AttackDuration = 0.15f, AttackReceiverTranslation = 60 };
    private readonly AttackInfo_MainCharWeapons mHeavy = new(AbstractAttackInfo.DazeTypes.Knockdown)
    {
        BaseDamage = 60, AttackDuration = 0.15f, AttackInitialSize = 1.5f, AttackReceiverTranslation = 220, PosTranslationStunningDuration = 1.2f,
    };

    protected override void OnFirstFrame()
    {
        PoolManager.Instance.CreatePool(BLOW, 6, false);
        for (int i = 0; i < _crowd; i++) _crowdTemplate!.Copy(Object.Position + _crowdArea * new Vector3(RandomSource.Range(-1f, 1), 0, RandomSource.Range(-1f, 1)));
        World.FindAll(mPartners);
        World.State.Add("partners", () => mPartners.ConvertAll(Describe));
    }

    private static object Describe(TrainingPartner partner) => new
    {
        partner.Name, partner.Position, Life = partner.CurrentLife, State = partner.StateMachine.CurrentStateType?.Name, Clip = partner.CharacterAnimator!.CurrentClip,
        partner.IsPoisoned, partner.IsDead, partner.CanUpdateInternally,
    };

    protected override void OnFrame()
    {
        var input = World.Input;
        if (input.IsActionPressed(InputDeviceActions.Attack)) StrikeAll(mLight);
        if (input.IsActionPressed(InputDeviceActions.Aim)) WindUp();
        if (input.IsActionPressed(InputDeviceActions.Roll)) PoisonAll();
        if (input.IsActionPressed(InputDeviceActions.Talk)) WakeAnew();
        if (_report) Report(_report);
    }

    /// <summary>Heavy blows are announced: over heads and on the ground.</summary>
    private void WindUp()
    {
        foreach (var partner in mPartners)
        {
            if (PoolManager.Instance.PopWithoutPoolElement<AttackAim>() is not { } aim || PoolManager.Instance.PopWithoutPoolElement<AttackWarning>() is not { } warning) return;
            aim.SetPositionAndDuration(partner.Position, WINDING_UP);
            warning.Object.Position = partner.Position + TrainingPartner.OverHisHead;
            warning.ActivateWarningPhase(partner.GetHashCode(), WINDING_UP);
            this.After(WINDING_UP, () =>
            {
                aim.Remove();
                warning.ActivateAttackPhase(partner.GetHashCode());
                Strike(partner, mHeavy);
            });
        }
    }

    private void StrikeAll(AbstractAttackInfo info)
    {
        foreach (var partner in mPartners) Strike(partner, info);
    }

    private static void Strike(TrainingPartner partner, AbstractAttackInfo info)
    {
        if (PoolManager.Instance.Pop(BLOW) is not { } element) return;
        var blow = element.Find<GalleryBlow>()!;
        blow.Configure(new(info, partner.Position - new Vector3(REACH, 0, 0), Vector3.UnitX, null, NewConstants.LayerNumbers.PLAYER_ATTACK));
        blow.Run();
    }

    private void PoisonAll()
    {
        foreach (var partner in mPartners)
            if (!partner.IsDead) partner.ApplyTemporaryPoisonEffect(POISON, SingleChannelForceComponent.G, null);
    }

    private void WakeAnew()
    {
        foreach (var partner in mPartners)
        {
            partner.LifetimeController.InvokeOnSleep();
            partner.LifetimeController.InvokeOnActivate();
        }
    }

    private void Report(UiText report)
    {
        var lines = mPartners.ConvertAll(partner => $"{partner.Name}: {Math.Max(0, partner.CurrentLife)}");
        report.Text = string.Join("     ", lines);
    }
}

/// <summary>A wave that hits whom it touches.</summary>
public sealed class GalleryBlow : AbstractAttack
{
    public override AttackType AttackType => AttackType.Ranged;
}
