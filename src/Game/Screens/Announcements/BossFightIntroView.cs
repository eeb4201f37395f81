using vorel.sprites2d;
using vorel.Utils.Text;

namespace vorel.Corvane.Views.LayerSystemViews;

/// <param name="AppearanceTime">How long the boss is announced; seconds.</param>
public sealed record BossFightIntroViewDatapack(string BossName, float AppearanceTime)
{
    public static BossFightIntroViewDatapack Create(object boss, float appearanceTime) => new(boss.GetType().Name, appearanceTime);
}

/// <summary>Names a boss, and says what he is known for. His texts are those of the library's <see cref="LocalizationManager"/>.</summary>
public sealed class BossFightIntroView : IInputReceivable
{
    public delegate void BossFightIntroViewHandler(BossFightIntroView view);

    private const string SESSION = "BOSSES", BOSS_NAME_LOCALIZED_KEY_FORMAT = "{0}_NAME", BOSS_DESCRIPTION_LOCALIZED_KEY_FORMAT = "{0}_DESCRIPTION";
    private const float BOSS_NAME_SEPARATOR_X_PADDING = 25;              // units on either side

    [Content] private UiText _bossNameTextMesh = null!;
    [Content] private UiText _bossDescriptionTextMesh = null!;
    [Content("a line as long as the name")] private UiRect _separator = null!;

    private Sprite2dTextMeshContainer mName = null!, mDescription = null!;
    private TextMeshFormatTemplate mNameTemplate = null!, mDescriptionTemplate = null!;
    private BossFightIntroViewDatapack? mDatapack;

    public event BossFightIntroViewHandler? Closed;

    protected override void OnCreated()
    {
        (mName, mDescription) = (new(_bossNameTextMesh), new(_bossDescriptionTextMesh));
        (mNameTemplate, mDescriptionTemplate) = (TextMeshFormatter.GetTemplate(mName), TextMeshFormatter.GetTemplate(mDescription));
    }

    public override void OnDataPackReceived(object dataPack)
    {
        mDatapack = (BossFightIntroViewDatapack)dataPack;
        string key = mDatapack.BossName.ToUpperInvariant();
        TextMeshFormatter.FormatTextMeshFollowingTemplate(mName, TextOf(BOSS_NAME_LOCALIZED_KEY_FORMAT, key), mNameTemplate);
        TextMeshFormatter.FormatTextMeshFollowingTemplate(mDescription, TextOf(BOSS_DESCRIPTION_LOCALIZED_KEY_FORMAT, key), mDescriptionTemplate);
        _separator.Width = mName.GetEstimatedMeshBoundsForString(mName.Text).Size.X + 2 * BOSS_NAME_SEPARATOR_X_PADDING;
    }

    private static string TextOf(string format, string key) => LocalizationManager.GetText(SESSION, string.Format(format, key));

    public override void OnStart() => this.After(mDatapack?.AppearanceTime ?? 0, Close);

    public void Close() => LayerManager.Instance.RemoveLayer(Object, destroy: true);

    public override void OnLayerEffectFinished(bool removing)
    {
        if (removing) Closed?.Invoke(this);
    }
}
