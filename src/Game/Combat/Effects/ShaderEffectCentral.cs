using vorel.Corvane.Effects.ShaderEffects;

namespace vorel.Corvane.Effects
{
    /// <summary>Another look for all pictures of an object, for a while.</summary>
    public abstract class ShaderEffect;

    /// <summary>Owns the looks of one object: one shows, the others wait.</summary>
    public sealed class ShaderEffectCentral : Behaviour
    {
        private readonly List<ShaderEffect> mShaderEffectQueue = [];

        public ShaderEffect? CurrentShaderEffect => mShaderEffectQueue.Count > 0 ? mShaderEffectQueue[^1] : null;

        /// <summary>One of each class.</summary>
        public void Enqueue(ShaderEffect shaderEffect)
        {
            if (!mShaderEffectQueue.Exists(effect => effect.GetType() == shaderEffect.GetType())) mShaderEffectQueue.Add(shaderEffect);
        }

        public void Dequeue<T>() where T : ShaderEffect => mShaderEffectQueue.RemoveAll(effect => effect is T);
    }
}

namespace vorel.Corvane.Effects.ShaderEffects
{
    public enum SingleChannelForceComponent { R, G, B }

    public sealed class HitTintApplyEffect(Color colorToApply) : ShaderEffect
    {
        public Color ColorToApply { get; } = colorToApply;
    }

    public sealed class SingleChannelTintApplyEffect(SingleChannelForceComponent componentToForce) : ShaderEffect
    {
        public SingleChannelForceComponent ComponentToForce { get; } = componentToForce;
    }
}
