/// <summary>Changes one number of a character by a fraction: 0.1 are 10 % more. Those of one kind add up.</summary>
public interface IBuffPercentage
{
    float PowerPercentage { get; }
}

// The numbers that a buff can change.
public interface IDefenseBuff : IBuffPercentage;          // reduces the damage taken
public interface IDefenseTrapBuff : IBuffPercentage;          // the same, but only for traps
public interface IDamageBuff : IBuffPercentage;          // damage dealt
public interface IMovementSpeedBuff : IBuffPercentage;
public interface IAttackSpeedBuff : IBuffPercentage;
public interface IAttackRangeBuff : IBuffPercentage;          // how far attacks travel
public interface ICastSpeedBuff : IBuffPercentage;          // how fast the hook flies
public interface IEnergyBuff : IBuffPercentage;          // energy for each hit
public interface ILoadChargeAttackBuff : IBuffPercentage;          // seconds to charge a blow
public interface IRollSpeedBuff : IBuffPercentage;
public interface IRollRangeBuff : IBuffPercentage;
public interface IFishingSkillBuff : IBuffPercentage;
public interface IDamageChargedBuff : IBuffPercentage;          // damage of charged blows
public interface IAccelerationTimeBuff : IBuffPercentage;
public interface IDeccelerationTimeBuff : IBuffPercentage;
public interface IMaximumVelocityWhenFishingBuff : IBuffPercentage;          // speed while aiming the hook

// What enchantments and the buffs below are made from.
public abstract class AbstractBuff_Percentage_Defense : AbstractBuff_PercentagePower, IDefenseBuff;
public abstract class AbstractBuff_Percentage_DefenseTrap : AbstractBuff_PercentagePower, IDefenseTrapBuff;
public abstract class AbstractBuff_Percentage_Damage : AbstractBuff_PercentagePower, IDamageBuff;
public abstract class AbstractBuff_Percentage_MovementSpeed : AbstractBuff_PercentagePower, IMovementSpeedBuff;
public abstract class AbstractBuff_Percentage_AttackSpeed : AbstractBuff_PercentagePower, IAttackSpeedBuff;
public abstract class AbstractBuff_Percentage_AttackRange : AbstractBuff_PercentagePower, IAttackRangeBuff;
public abstract class AbstractBuff_Percentage_CastSpeed : AbstractBuff_PercentagePower, ICastSpeedBuff;
public abstract class AbstractBuff_Percentage_Energy : AbstractBuff_PercentagePower, IEnergyBuff;
public abstract class AbstractBuff_Percentage_LoadChargeAttack : AbstractBuff_PercentagePower, ILoadChargeAttackBuff;
public abstract class AbstractBuff_Percentage_RollSpeed : AbstractBuff_PercentagePower, IRollSpeedBuff;
public abstract class AbstractBuff_Percentage_RollRange : AbstractBuff_PercentagePower, IRollRangeBuff;
public abstract class AbstractBuff_Percentage_FishingSkill : AbstractBuff_PercentagePower, IFishingSkillBuff;
public abstract class AbstractBuff_Percentage_AccelerationTime : AbstractBuff_PercentagePower, IAccelerationTimeBuff;
public abstract class AbstractBuff_Percentage_DeccelerationTime : AbstractBuff_PercentagePower, IDeccelerationTimeBuff;
public abstract class AbstractBuff_Percentage_MaximumVelocityWhenFishing : AbstractBuff_PercentagePower, IMaximumVelocityWhenFishingBuff;

// Of equipment, mud and parasites. A character holds one of each class, so an armour and a weapon that do the same have classes of their own.
public sealed class Buff_Defense : AbstractBuff_Percentage_Defense;
public sealed class Buff_DefenseTrap : AbstractBuff_Percentage_DefenseTrap;
public sealed class Buff_Damage : AbstractBuff_Percentage_Damage;
public sealed class Buff_MaximumVelocity : AbstractBuff_Percentage_MovementSpeed;
public sealed class Buff_MovementSpeed_Armor : AbstractBuff_Percentage_MovementSpeed;
public sealed class Buff_RollSpeed_Armor : AbstractBuff_Percentage_RollSpeed;
public sealed class Buff_FishingSkill : AbstractBuff_Percentage_FishingSkill;
public sealed class Buff_AccelerationTime : AbstractBuff_Percentage_AccelerationTime;
public sealed class Buff_DeccelerationTime : AbstractBuff_Percentage_DeccelerationTime;
public sealed class Buff_MaximumVelocityWhenFishing : AbstractBuff_Percentage_MaximumVelocityWhenFishing;
