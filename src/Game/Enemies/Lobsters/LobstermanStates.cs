using vorel.Corvane.Characters;

// What several kinds of lobstermen share.

public sealed class LobstermanState_Damage(Character character) : GenericEnemyState_DamageStagger_WaitAndDecideFollowUp(character)
{
    protected override bool HasSpriteToChange() => true;
}

public sealed class LobstermanState_DamageHitPause(Character character) : GenericEnemyState_DamagePause(character)
{
    protected override bool HasSpriteToChange() => true;
}

public sealed class LobstermanState_Fall(Character character) : GenericEnemyState_Knockdown_Flying(character)
{
    protected override bool HasSpriteToChange() => true;
}

public sealed class LobstermanState_Rise(Character character) : GenericEnemyState_Knockdown_Rising_AggressiveFollowUp(character)
{
    protected override bool HasSpriteToChange() => true;
}

public class LobstermanState_Surrounding(Character character) : GenericEnemyState_Surrounding(character)
{
    protected override string GetAnimationName() => "Walk";
}
