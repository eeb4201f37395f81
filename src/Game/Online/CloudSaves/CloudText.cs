/// <summary>Beside a text about the cloud: as long as the copies lie beside the saves, it speaks of those.</summary>
public sealed class CloudText : Behaviour
{
    protected override void OnCreated()
    {
        var text = Find<LocalizedUIText>() ?? throw new InvalidOperationException($"\"{Name}\" has no LocalizedUIText that could speak of the cloud");
        text.LocalizationKey = OnlineServices.CloudKey(text.LocalizationKey);
        text.UpdateText();
    }
}
