public sealed partial class CharacterStateMachine
{
    /// <summary>All messages of character state machines. Each kind of character answers to some of them.</summary>
    public enum eStateMachineMessage
    {
        // Of foes and bosses: hits, the hook, ranges, patrols
        DamageKnockbackFinished = 0, TookDamage, TookHitButNotDamageYet, AvoidedHit, CollidedWithHook, CollidedWithAnyLure, DidHitByHook, Died,
        RangedPositionToGoToHadAnObstacleOnThePathToThePlayer, RangedPositionToGoToBecameOutOfRange, TriedToAttackButWasBelowMinimumRange,
        CouldNotFindAPath, ProceedToDamagePause, FinishedApproaching, CouldNotAllocateAggroWhenAggressive, StaggerByLifePercentageDrop,
        FinishedStamina, OnEnterFrustumWhileSurrounding, VudOverTravelFinished, PostPullingStunEnded, BeganPulling, CouldNotPull, RangeStateChanged,
        TimeToCheckObstaclePresenceAgain, AnimationEvent, WaitTimeFinished, EnemyEnteredFrustum, EnemyLeftFrustum, NavMeshRefreshed,
        NearbyEnemyEnteredFrustum, KnockedDown, Staggered, PatrolStayStill, PatrolMoveToNextPosition, PatrolMoveToSortedPosition,
        PatrolDoPatrolActionStill,

        // Of the hero
        FinishedHookTravel = 36, FishingFinished, SlasherFinished, RollingAnimationFinished, InputAttack, RollBufferingDuringAttackFinished,
        ReleaseSpecialAttack, InputMove, InputFish, TryReleaseImmobilization, ReleaseImmobilization, InputRoll, StunFinished, ApplyStunParried,
        StartAutoWalk, EndAutoWalk, InputInteract, InteractionFinished, NextMoveFireTargetTimeReached, AreaTransitionStarted, AreaTransitionFinished,
        ApplyImmobilizationBubble, ApplyImmobilizationNet, ApplyImmobilizationVine, ApplyImmobilizationQuickmud, ApplyImmobilizationCrystal,
        ApplyImmobilizationDavedChain, StartCinematics, EndCinematics, StartHatchTeleport, EndHatchTeleport, StartWaypointGoing,
        StartWaypointArriving, EndWaypointArriving, InitializationFinished, CancelFishing, TakeInvisibleHit,

        // Of foes: shields, charges, parasites, anchors, challenges
        ShieldDestroyed = 73, PosAttack, FinishedDefenseAnimation, BeginCharge, ChargePusuit, ChargeAttackAnimationFinished, EndTired,
        EnteredAttackChargeRange, EnteredAggressiveMeleeRange, EnteredAggressiveChargeRange, EnteredAggressiveAreaRange, MainCharacterIsDead,
        FinishedMoving, CouldNotFindValidPositionToMoveAround, CouldNotParasite, ReceiveOrRemoveParasite, ForceParasitizing, EnemyParasitedDied,
        ParasitableEnemyIsInRange, ParasitableEnemyBecameNull, GoDownToParasiteTimeFinished, RiseToParasiteTimeFinished, OnAnchorUsed,
        OnCharacterArrivedInAnchor, ChallengeRoomSummon_NonAggressive, ChallengeRoomSummon_Aggressive,

        // Of bosses and their set pieces
        BossFreeFightAttackChoosed = 99, BossSpecialChargeAttackChoosed, BossReadyToAttackFromTheShadow, BossHitPercentageToChangePhase, BossRevived,
        BossesReadyToLeaveArena, SplitStarted, MeeleAttackStarted, RangedAttackStarted, IdleStarted, SurroundingStarted, WaitAndDecideStarted,
        WarpStarted, StaggerStarted, HandsOfDoomChoosed, OnHandSpawned, HitTookWhileDrainingLife, OnHandsOfDoomFinished, SurroundingCrystalsChoosed,
        SurroundingCrystalsIdleTimeFinished, OnSurroundingCrystalSpawned, OnThornedCrystalNormalSpawned, ThornedDurationFinished,
        RetractDurationFinished, ThornedCrystalsChoosed, IndianaJonesCrystalsChoosed, OnThornedCrystalSpecialSpawned,
        OnThornedCrystalEndIndianaAttack, RotatoryCrystalChoosed, TiredFinished, AbyssalSwordChoosed, OnAbyssalSwordFinished, FreeFightChoosed,
        FreeFightFinished, IdleFinished, OnCompanionSpawned, SupermanChoosed, SupermanFinished, OnHandsOfDoomLeftArena, OnAimCharacterInSuperman,
        OnSupermanReachTargetX, FishingAttackReturningEmpty, FishingAttackReturningCaptured, FishingAttackCaptured, FishingAttackReturnedEmpty,
        FishingAttackReturnedWithPlayer, FishingAttackDestroyed, ElectricShieldDestroyed, ReadyForIntroAnimation1, ReadyForIntroAnimation2,
        StartBattle, ReadyForEndAnimation1, ReadyForEndAnimation2, ReadyForEndAnimation3, EndBattle, ReadyForMiddleAnimation1,
        ReadyForMiddleAnimation2,

        // Of the fishing game
        MinigameFishHooked = 156,
    }
}
