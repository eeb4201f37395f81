/// <summary>Beside a text or a picture of the cloud: as long as the copies lie beside the saves, it shows those.</summary>
public sealed class CloudLook : Behaviour
{
    [Content("instead of the cloud's picture")] private Sprite? _copies;

    protected override void OnCreated()
    {
        if (_copies is not null && !OnlineServices.HasCloud) Find<UiImage>()!.Sprite = _copies;
        if (Find<LocalizedUIText>() is not { } text) return;
        text.LocalizationKey = OnlineServices.CloudKey(text.LocalizationKey);
        text.UpdateText();
    }
}
