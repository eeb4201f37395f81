namespace Corvane.Game.Tests.Combat;

public sealed class GraphicSettingsTests : IDisposable
{
    private readonly World mWorld = new();

    public void Dispose() => mWorld.Dispose();

    [Fact]
    public void A_chosen_preset_waits_for_the_next_scene_and_is_kept()
    {
        var graphics = GraphicSettingsManager.INSTANCE;
        graphics.SetGraphicsToUpdateOnSceneLoadings(2);
        Assert.Equal((256, 0), (graphics.GetMiniMapRenderTextureSize(), graphics.GetGraphicSettingsIndex()));
        graphics.CheckGraphicSettingsUpdates();
        Assert.Equal((512, true, 2), (graphics.GetMiniMapRenderTextureSize(), graphics.GetCameraEffectBloomOptimized(), graphics.GetGraphicSettingsIndex()));

        graphics.SetGraphicSettings<GraphicSettings_Medium>();
        graphics.CheckGraphicSettingsUpdates();                      // nothing waits any more
        Assert.Equal((false, true), (graphics.GetCameraEffectBloomOptimized(), graphics.GetAmbienceParticles()));
        graphics.SetGraphicSettingsIndex(3);
        Assert.Equal(1, graphics.GetGraphicSettingsIndex());
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(7, 0)]
    [InlineData(-5, 0)]
    public void Settings_that_name_no_preset_mean_the_first(int stored, int index)
    {
        mWorld.Settings.Set("GraphicSettingsKey", stored);
        Assert.Equal(index, GraphicSettingsManager.INSTANCE.GetGraphicSettingsIndex());
    }
}
