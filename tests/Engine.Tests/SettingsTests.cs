using System.Globalization;

namespace Corvane.Engine.Tests;

public sealed class SettingsTests : IDisposable
{
    private readonly DataFolder mFolder = DataFolder.Temporary();
    private readonly Action<LogLine> mWriter = Log.Writer;
    private readonly List<LogLine> mLog = [];

    private string File => mFolder.In("settings.json");

    public SettingsTests() => Log.Writer = mLog.Add;

    public void Dispose()
    {
        Log.Writer = mWriter;
        Log.TakeErrors();
        mFolder.Dispose();
    }

    private void Write(string text)
    {
        Directory.CreateDirectory(mFolder.Path);
        System.IO.File.WriteAllText(File, text);
    }

    [Fact]
    public void Values_keep_their_type_and_digits_in_every_country()
    {
        var culture = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = new CultureInfo("") { NumberFormat = { NumberDecimalSeparator = "," } };
        try
        {
            var settings = new Settings(File);
            settings.Set("volume", 70f);
            settings.Set("tiny", 1e-30f);
            settings.Set("tenth", 0.1f);
            settings.Set("slot", 3);
            settings.Set("a \"key\"\nin two lines", "ação > 1.0");
            settings.Flush();
            var read = new Settings(File);
            Assert.Equal((70f, 1e-30f, 0.1f), (read.GetFloat("volume"), read.GetFloat("tiny"), read.GetFloat("tenth")));
            Assert.Equal((3, 3f, -1), (read.GetInt("slot"), read.GetFloat("slot"), read.GetInt("volume", -1)));
            Assert.Equal("ação > 1.0", read.GetText("a \"key\"\nin two lines"));
            read.Delete("slot");
            read.Flush();
            Assert.False(new Settings(File).Has("slot"));
        }
        finally { CultureInfo.CurrentCulture = culture; }
    }

    [Theory]
    [InlineData("")]                                     // the power went off while an older program wrote
    [InlineData("{ \"volume\": 0.5, \"sl")]
    [InlineData("{ \"volume\": [1] }")]
    [InlineData("null")]
    public void A_damaged_file_is_set_aside_with_one_line_and_defaults_apply(string content)
    {
        Write(content);
        var settings = new Settings(File);
        Assert.Equal(1f, settings.GetFloat("volume", 1));
        string aside = Assert.Single(Directory.GetFiles(mFolder.Path));
        Assert.Equal(content, System.IO.File.ReadAllText(aside));
        Assert.Contains(aside, Assert.Single(mLog).Text);
    }

    [Fact]
    public void A_crash_while_writing_leaves_the_old_settings()
    {
        Write("{ \"slot\": 2 }");
        System.IO.File.WriteAllText(File + ".new", "{ \"slot\":");           // written halfway, never renamed
        var settings = new Settings(File);
        Assert.Equal(2, settings.GetInt("slot"));
        settings.Set("slot", 4);
        settings.Flush();
        Assert.Equal(4, new Settings(File).GetInt("slot"));
        Assert.Single(Directory.GetFiles(mFolder.Path));
    }

    [Theory]
    [InlineData(".new")]
    [InlineData("")]
    public void A_failed_flush_loses_nothing_leaves_nothing_and_is_tried_again(string obstacle)
    {
        var settings = new Settings(File);
        settings.Set("slot", 1);
        Directory.CreateDirectory(File + obstacle);
        settings.Flush();
        Assert.Contains("could not be saved", Assert.Single(Log.TakeErrors()));
        Assert.Empty(Directory.GetFiles(mFolder.Path));
        Directory.Delete(File + obstacle);
        settings.Flush();
        Assert.Equal(1, new Settings(File).GetInt("slot"));
    }

    [Fact]
    public void The_world_saves_its_settings_when_it_ends()
    {
        using (var world = new World(data: new(mFolder.Path))) world.Settings.Set("slot", 7);
        Assert.Equal(7, new Settings(File).GetInt("slot"));
    }
}
