namespace Corvane.Content.Tests;

/// <summary>Players never read a key or question marks.</summary>
public sealed class NameTests : IDisposable
{
    private readonly string mFolder = Directory.CreateTempSubdirectory("names").FullName;

    public void Dispose() => Directory.Delete(mFolder, recursive: true);

    [Theory]
    [InlineData("""{ "enemies": ["Enemy_Crab_Small"] }""")]
    [InlineData("""{ "enemies": ["Enemy_Bat_Regular"] }""", "hunt: texts/Default.csv has no \"ENEMY_BAT\"")]
    [InlineData("""{ "enemies": ["Enemy_Slug_Regular_Tutorial"] }""", "hunt: calls Enemy_Slug_Regular_Tutorial \"???\": give it a key in GameTexts.Enemies and a name in texts/Default.csv, or the task a \"text\"")]
    [InlineData("""{ "enemies": ["Enemy_Slug_Regular_Tutorial"], "text": "HUNT_TASK" }""")]
    public void Enemies_that_a_quest_lists_have_names(string task, params string[] mistakes)
    {
        Write("texts/Default.csv", "key,en\nENEMY_CRABSMALL,Crab\n");
        Write("texts/Quest.csv", "key,en\nHUNT_NAME,Hunt\nHUNT_DESC,Hunt\nHUNT_TASK,Hunt\n");
        Write("data/quests.json", $$"""{ "is": "QuestData", "hunt": { "text": "HUNT", "tasks": [{ "is": "TaskKillData", {{task.Trim('{')}}] } }""");
        Assert.Equal(mistakes, ContentLibrary.FindMistakes(mFolder, [TextCheck.Game], NameRules.Check).Select(mistake => mistake.Text));
    }

    [Fact]
    public void Lines_of_dialogs_have_texts_wherever_they_stand()
    {
        Write("texts/NPCs.csv", "key,en\nPSST,Psst\n");
        Write("texts/Quest.csv", "key,en\nNOT_YET,Not yet\n");
        Write("data/speakers.json", """{ "is": "Speaker", "NPC_Companion": { "text": "PSST" } }""");
        Write("templates/wall.json", """{ "wall": { "unfinished": true, "InvisibleWall": { "wallLines": [{ "lines": { "NOT_YET": "NPC_Companion", "NOT_YTE": "NPC_Companion" } }] } } }""");
        Assert.Equal(["no sheet has the text \"NOT_YTE\"; did you mean \"NOT_YET\"?"], ContentLibrary.FindMistakes(mFolder, [TextCheck.Game], NameRules.Check).Select(mistake => mistake.Text));
    }

    private void Write(string file, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(mFolder, file))!);
        File.WriteAllText(Path.Combine(mFolder, file), text);
    }
}
