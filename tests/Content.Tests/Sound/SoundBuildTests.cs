using Corvane.Content.Sound;

namespace Corvane.Content.Tests.Sound;

public sealed class SoundBuildTests : IDisposable
{
    private readonly string mFolder = Directory.CreateTempSubdirectory().FullName;
    private readonly Mistakes mMistakes = new();

    public SoundBuildTests()
    {
        Write("sounds/categories.json", """{"Music": {"loudness": -20, "isMusic": true, "names": ["Song"]}, "Prop": {"loudness": -18, "names": []}}""");
        Write("sounds/mixes.json", """{"Cave": {"echo": -10.5}}""");
        Write("sounds/instruments.json", """{"pipe": {"tone": {"hold": true}}}""");
        Write("sounds/effects.json", """
            {
              "knock": {"body": {"pitch": 300, "length": 0.1}},
              "Door":  {"is": "knock", "takes": 2},
              "Bell":  {"is": "knock", "body": {"pitch": 900}, "loop": 0.5, "wide": true}
            }
            """);
        Write("music/Song_1.txt", "tempo 240\nkey C major\nform A\n\n[A]\nchords | 1 | 5 |\npipe   | 1 3 5 3 | 7, - - . |\n");
    }

    public void Dispose() => Directory.Delete(mFolder, true);

    private void Write(string file, string text)
    {
        string path = Path.Combine(mFolder, "content", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    private string Build()
    {
        string said = "";
        SoundBuild.Run(Path.Combine(mFolder, "content"), Path.Combine(mFolder, "built"), mMistakes, text => said = text);
        return said;
    }

    private SoundBank Built() => SoundBank.Load(Path.Combine(mFolder, "built", "sounds"));

    [Fact]
    public void It_lists_what_the_game_must_know_and_renders_only_what_has_changed()
    {
        Assert.Equal("3 sounds, 3 of them rendered", Build());
        var bank = Built();
        var song = bank.Find("Song_1")!;
        Assert.Equal(("Music", true, true, 2, 2 * SoundItem.RATE), (song.Category, song.IsMusic, song.Loops, song.Channels, song.Takes.Single()));
        var door = bank.Find("Door")!;
        Assert.Equal(("Prop", false, false, 1, 2), (door.Category, door.IsMusic, door.Loops, door.Channels, door.Takes.Length));
        Assert.Equal(-10.5f, bank.FindMix("Cave")!.Echo);

        Assert.Equal("3 sounds, 0 of them rendered", Build());
        File.WriteAllBytes(Path.Combine(mFolder, "built", "sounds", "Door.sound"), [1, 2, 3]);      // an interrupted build
        Write("sounds/instruments.json", """{"pipe": {"tone": {"hold": true, "wave": "saw"}}}""");
        Assert.Equal("3 sounds, 2 of them rendered", Build());

        File.Delete(Path.Combine(mFolder, "content", "music", "Song_1.txt"));
        Build();
        Assert.Null(Built().Find("Song_1"));
        Assert.False(File.Exists(Path.Combine(mFolder, "built", "sounds", "Song_1.sound")));
    }

    [Theory]
    [InlineData("sounds/effects.json", "{\n\"Door\": {\"is\": \"nock\"}}", "effects.json(2): error: Door: there is no sound called \"nock\"")]
    [InlineData("sounds/effects.json", "{\n\n\"Door\": {\"body\": {\"pich\": 1}}}", "effects.json(3): error: Door: its layer \"body\": ")]
    [InlineData("sounds/effects.json", "{\"Door\": {\"body\": {\"wave\": \"voice\", \"say\": [\"qua\"]}}}", "effects.json(1): error: Door: nobody can say \"qua\"")]
    [InlineData("sounds/effects.json", "{\"Door\": {\"takes\": 3, \"throats\": [[90, 1], [200, 1.2]], \"body\": {}}}", "effects.json(1): error: Door: 3 takes can't be shared")]
    [InlineData("sounds/effects.json", "{\"a\": {\"is\": \"b\"}, \"b\": {\"is\": \"a\"}}", "\"a\" starts from itself")]
    [InlineData("sounds/effects.json", "{\n\"Door\": {},,}", "effects.json(2): error: ")]
    [InlineData("sounds/effects.json", "{\"pipe\": {}}", "effects.json(1): error: \"pipe\" is an instrument already")]
    [InlineData("sounds/categories.json", "{\"Music\": {\"loud\": 1}}", "categories.json(1): error: Music: ")]
    [InlineData("music/Song_1.txt", "tempo 90\nkey C major\nform A\n[A]\nchords | 1 | 5 |\npipe | 1 |", "Song_1.txt(6): error: pipe in [A] has another number of bars")]
    [InlineData("music/Song_1.txt", "tempo 90\nkey C major\nform A\n[A]\nchords | 1 |\npipe | 1 z |", "Song_1.txt(6): error: \"z\" is no tone")]
    [InlineData("music/Song_1.txt", "tempo 90\nkey C major\nform A B\n[A]\nchords | 1 |", "Song_1.txt(3): error: there is no section [B]")]
    [InlineData("music/Song_1.txt", "tempo 90\nkey C major\nform A\n[A]\nchords | 1 |\nlute | 1 |", "Song_1.txt(6): error: there is no sound called \"lute\"")]
    public void A_mistake_is_named_with_its_place(string file, string text, string expected)
    {
        Write(file, text);
        SoundBuild.Check(Path.Combine(mFolder, "content"), mMistakes);
        var told = new StringWriter();
        mMistakes.Write(told);
        Assert.Contains(expected, told.ToString());
    }
}
