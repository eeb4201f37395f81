using vorel.Corvane.Characters;

/// <summary>Stands beside a collider and knows what is behind it: a character, or whatever else can be hit.</summary>
public sealed class ColliderContainer : Behaviour
{
    [Content("the one beside it, unless said otherwise")] private Collider? _collider;
    [Content("the character above it, unless said otherwise")] private Character? _owner;

    private IAttackReceiver? mAttackReceiver;

    /// <summary>Shows what the hook would catch. Null for what no hook reacts to.</summary>
    public HookHighlighter? Highlighter { get; set; }

    protected override void OnCreated() => Highlighter = this.GetComponentInAllLevels<HookHighlighter>();

    // Looked up at first use: when this component is created, its character doesn't exist yet.

    public Collider Collider => _collider ? _collider : _collider = Find<Collider>() ?? throw new InvalidOperationException($"the ColliderContainer on \"{Name}\" needs a collider beside it");

    /// <summary>Null for colliders of props.</summary>
    public Character? Owner => _owner ? _owner : _owner = FindAbove<Character>();

    public IAttackReceiver? AttackReceiver => mAttackReceiver.Alive() ?? (mAttackReceiver = FindAbove<IAttackReceiver>());
}

public static class ColliderOwners
{
    /// <summary>Null unless the collider is one of the hero's.</summary>
    public static MainCharacter? Hero(this Collider collider) => collider.Find<ColliderContainer>()?.Owner as MainCharacter;

    /// <summary>Null unless it is the collider of the hero's feet: for triggers that must not fire again for the body.</summary>
    public static MainCharacter? HeroFeet(this Collider collider) => collider.Object.Layer == NewConstants.LayerNumbers.PLAYER_SCENE ? collider.Hero() : null;
}
