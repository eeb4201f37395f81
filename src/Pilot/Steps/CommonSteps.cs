namespace Corvane.Pilot;

/// <summary>The steps that every region needs.</summary>
internal static class CommonSteps
{
    private const float FIGHT_LIMIT = 1800;                      // seconds; on Hard the Dark Hooks outlast him for a quarter of an hour

    [Step("go to")] public static Frames GoTo(Crew crew, string name) => crew.Errands.GoTo(name);
    [Step("stand at")] public static Frames StandAt(Crew crew, string name) => crew.Errands.StandAt(name);
    [Step("talk to")] public static Frames TalkTo(Crew crew, string name) => crew.Errands.TalkTo(Sight.Find(name));
    [Step("open")] public static Frames Open(Crew crew, string name) => crew.Errands.Open(Sight.Find(name));
    [Step("strike")] public static Frames Strike(Crew crew, string name) => crew.Errands.Strike(Sight.Find(name));
    [Step("charge at")] public static Frames ChargeAt(Crew crew, string name) => crew.Errands.ChargeAt(Sight.Find(name));
    [Step("push")] public static Frames Push(Crew crew, string text) => crew.Errands.Push(text);
    [Step("hook")] public static Frames Hook(Crew crew, string name) => crew.Errands.Hook(Sight.Find(name));
    [Step("fish")] public static Frames Fish(Crew crew, string name) => crew.Errands.Fish(Sight.Find(name));
    [Step("buy")] public static Frames Buy(Crew crew, string text) => crew.Errands.Buy(text);
    [Step("travel to")] public static Frames TravelTo(Crew crew, string scene) => crew.Errands.TravelTo(scene);
    [Step("take")] public static Frames Take(Crew crew, string lure) => crew.Errands.Take(World.Current.Content.Asset<AbstractLure>(lure));
    [Step("read")] public static Frames Read(Crew crew, string _) => crew.Pad.Read();
    [Step("dodge")] public static Frames Dodge(Crew crew, string _) => crew.Fighter.Dodge();
    [Step("fight", FIGHT_LIMIT)] public static Frames Fight(Crew crew, string _) => crew.Errands.Fight();
    [Step("mend")] public static Frames Mend(Crew crew, string text) => crew.Tally.Mend(text);
    [Step("tally")] public static Frames WriteTally(Crew crew, string title) => crew.Tally.Write(title, crew.Run.OutputPath("road.tsv"));
}
