namespace vorel.Corvane.Effects
{
    /// <summary>Something that happens to the looks of a whole object for a while. Its material is shared: the values written last show on everybody.</summary>
    public abstract class ShaderEffect
    {
        /// <summary>Shown at once; others wait until nothing else is to be seen.</summary>
        public abstract bool IsPrioritary { get; }
        public abstract Material MaterialToApply { get; }
        public abstract void ApplyParametersToMaterial(SpriteRenderer spriteRenderer, Material material);

        protected static Material Load(string name) => World.Current.Content.Asset<Material>(name);
    }
}

namespace vorel.Corvane.Effects.ShaderEffects
{
    /// <summary>The flash of a hit.</summary>
    public sealed class HitTintApplyEffect(Color colorToApply) : ShaderEffect
    {
        public override bool IsPrioritary => true;
        public override Material MaterialToApply => Load("Materials/Sprites-Default-Optional");
        public override void ApplyParametersToMaterial(SpriteRenderer spriteRenderer, Material material) => material.Color = colorToApply;
    }

    public enum SingleChannelForceComponent
    {
        R,
        G,
        B,
    }

    /// <summary>One of red, green and blue wins over the others: poison.</summary>
    public sealed class SingleChannelTintApplyEffect(SingleChannelForceComponent componentToForce) : ShaderEffect
    {
        private const float BRIGHTNESS_VALUE = 0.38f, CONTRAST_VALUE = 1.5f, COMPONENT_REMOVE_VALUE = 0.3f;

        public override bool IsPrioritary => false;
        public override Material MaterialToApply => Load("Materials/Sprites-Default-ForceTint");

        public override void ApplyParametersToMaterial(SpriteRenderer spriteRenderer, Material material)
        {
            material.KeptChannel = Enum.IsDefined(componentToForce) ? (ColorChannel)componentToForce : null;
            if (material.KeptChannel is null) return;
            (material.Brightness, material.Contrast, material.Removal) = (BRIGHTNESS_VALUE, CONTRAST_VALUE, COMPONENT_REMOVE_VALUE);
        }
    }
}
