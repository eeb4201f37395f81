/// <summary>Lets gems do their work as long as what they are set in is worn.</summary>
public sealed class EnchantmentManager : Singleton<EnchantmentManager>
{
    public void Initialize() { }
}
