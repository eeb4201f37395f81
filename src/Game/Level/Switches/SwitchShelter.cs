using vorel.Corvane.Props;

/// <summary>Blows reach far, and over everything. A switch feels only those that come to it past walls and closed gates, as the hook must.</summary>
public static class SwitchShelter
{
    private const int MOST_BETWEEN = 16;
    private const float HEIGHT = 20;                             // units above the ground

    private static readonly Hit[] sBetween = new Hit[MOST_BETWEEN];

    /// <summary>Something that nobody can strike stands between it and whoever strikes.</summary>
    public static bool IsShelteredFrom(this Component aSwitch, AbstractAttack attack)
    {
        if (attack is not (AbstractSlashAttack or AbstractAreaAttack) || !attack.Owner) return false;
        var from = attack.Owner.Position with { Y = HEIGHT };
        var way = aSwitch.Object.Position with { Y = HEIGHT } - from;
        int found = aSwitch.World.Physics.CastAll(Shape.Sphere(from, 0), way, way.Length(), sBetween, 1 << NewConstants.LayerNumbers.SCENARIO_SCENE, triggersToo: false);
        for (int i = 0; i < found; i++)
            if (sBetween[i].Collider.Object != aSwitch.Object && sBetween[i].Collider.Find<ColliderContainer>()?.AttackReceiver is not BaseGroundProp) return true;
        return false;
    }
}
