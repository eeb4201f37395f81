public abstract class AbstractBuff_Percentage_MaximumVelocity : AbstractBuff_PercentagePower, IMovementSpeedBuff;

public abstract class AbstractBuff_Percentage_DamageCharged : AbstractBuff_PercentagePower, IDamageChargedBuff;

public sealed class Buff_Defense_Weapon : AbstractBuff_Percentage_Defense;

public sealed class Buff_MovementSpeed_Weapon : AbstractBuff_Percentage_MovementSpeed;

public sealed class Buff_AttackSpeed : AbstractBuff_Percentage_AttackSpeed;

public sealed class Buff_AttackRange : AbstractBuff_Percentage_AttackRange;

public sealed class Buff_CastSpeed : AbstractBuff_Percentage_CastSpeed;

public sealed class Buff_Energy : AbstractBuff_Percentage_Energy;

public sealed class Buff_LoadChargeAttack : AbstractBuff_Percentage_LoadChargeAttack;

public sealed class Buff_RollSpeed_Weapon : AbstractBuff_Percentage_RollSpeed;

public sealed class Buff_RollRange_Armor : AbstractBuff_Percentage_RollRange;

public sealed class Buff_RollRange_Weapon : AbstractBuff_Percentage_RollRange;

public sealed class Buff_DamageCharged : AbstractBuff_Percentage_DamageCharged;
