namespace Corvane.Game.Tests.Combat;

public sealed class ShaderEffectTests : IDisposable
{
    private readonly SmallContent mContent = new("""
        {
          "is": "Material",
          "Materials/Sprites-Default-Optional": { "kind": "FlatTint" },
          "Materials/Sprites-Default-ForceTint": { "kind": "ChannelTint" },
          "Materials/Sprites-Default-Highlight-Occluded": { "kind": "HighlightBehind" },
          "red shell": {},
        }
        """);
    private readonly SceneObject mCrab = World.Current.NewObject("crab");
    private readonly SpriteRenderer mBody, mShell, mShadow;

    public ShaderEffectTests()
    {
        mBody = Part("body");
        mShell = Part("shell");
        mShadow = Part("shadow");
    }

    public void Dispose() => mContent.Dispose();

    private SpriteRenderer Part(string name)
    {
        var part = World.Current.NewObject(name);
        part.SetParent(mCrab);
        return part.Add<SpriteRenderer>();
    }

    private Material Flash => mContent.Get<Material>("Materials/Sprites-Default-Optional");
    private Material Poison => mContent.Get<Material>("Materials/Sprites-Default-ForceTint");

    [Fact]
    public void A_flash_hides_the_poison_for_its_time_and_then_every_picture_has_its_own_material_again()
    {
        var own = mShell.Material = mContent.Get<Material>("red shell");
        var effects = mCrab.Add<ShaderEffectCentral>();
        effects.Enqueue(new SingleChannelTintApplyEffect(SingleChannelForceComponent.G));
        effects.Enqueue(new HitTintApplyEffect(Color.White));
        effects.Enqueue(new HitTintApplyEffect(Color.White));
        effects.UpdateRenderers();                                                  // must not take the flash for their own
        Assert.Equal((Flash, Flash, Material.Plain), (mBody.Material, mShell.Material, mShadow.Material));
        effects.Dequeue<HitTintApplyEffect>();
        Assert.Equal((Poison, ColorChannel.Green), (mBody.Material, Poison.KeptChannel));
        effects.Dequeue<SingleChannelTintApplyEffect>();
        Assert.Equal((Material.Plain, own), (mBody.Material, mShell.Material));
    }

    [Fact]
    public void What_waits_can_end_before_it_shows()
    {
        var highlight = mCrab.Add<HookHighlighter>();
        var effects = mCrab.Find<ShaderEffectCentral>()!;
        highlight.Apply();
        effects.Enqueue(new SingleChannelTintApplyEffect(SingleChannelForceComponent.R));
        effects.Dequeue<SingleChannelTintApplyEffect>();
        Assert.Equal(MaterialKind.HighlightBehind, mBody.Material.Kind);
        highlight.Restore();
        Assert.Same(Material.Plain, mBody.Material);

        highlight.RefreshLureFilter([LureTypes.Hook, LureTypes.Bomb]);
        Assert.Equal((7, false, true), ((int)highlight.LureFilter, highlight.HasFlag(LureTypes.Saw), highlight.HasFlag(LureTypes.None)));
    }

    [Fact]
    public void Its_own_colours_come_back_after_a_flash()
    {
        var swap = new MaterialSwapElement { Swapped = mContent.Get<Material>("red shell") };
        mCrab.Add<CharacterRecolor>(recolor => (recolor.MaterialSwapList, recolor.GreenChannel) = ([swap], new(1, 0, 0)));
        World.Current.Step(0.1f);
        var effects = mCrab.Find<ShaderEffectCentral>()!;
        effects.Enqueue(new HitTintApplyEffect(Color.White));
        Assert.Same(Flash, mBody.Material);
        effects.Dequeue<HitTintApplyEffect>();
        Assert.Equal((swap.Swapped, new Color(1, 0, 0)), (mBody.Material, mBody.Values.Green));
    }
}
