namespace vorel.Corvane;

public sealed class TinyFlyingFish_Shield : AbstractTinyFlyingFishAbilities
{
    protected override string BuffAnimationName => "ShieldBuff";
    protected override float TimeInAnimationToUseBuff => 0;
    protected override float TotalEnergy => 70;

    protected override bool CheckIsBuffApplied() => FlyingFish.ToFollowGameObj!.Find<BuffController>()!.CheckIfBuffIsApplied(typeof(Buff_Shield));
}

/// <summary>A skill that has a name, but neither a clip nor a cost nor a buff. The game gives the companion none of them; charging one is an error.</summary>
public abstract class AbstractTinyFlyingFishAbilities_Undesigned : AbstractTinyFlyingFishAbilities
{
    protected override string BuffAnimationName => throw new NotImplementedException();
    protected override float TimeInAnimationToUseBuff => throw new NotImplementedException();
    protected override float TotalEnergy => throw new NotImplementedException();

    protected override bool CheckIsBuffApplied() => throw new NotImplementedException();
}

public sealed class TinyFlyingFish_Attack : AbstractTinyFlyingFishAbilities_Undesigned;

public sealed class TinyFlyingFish_Fast : AbstractTinyFlyingFishAbilities_Undesigned;

public sealed class TinyFlyingFish_Heal : AbstractTinyFlyingFishAbilities_Undesigned;
