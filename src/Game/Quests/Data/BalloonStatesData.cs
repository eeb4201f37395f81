/// <summary>What the balloons over people and things can say.</summary>
public sealed class BalloonStatesData : Asset
{
    public enum StateNames
    {
        UNDEFINED,
        CompleteQuest, GiveQuest, QuestInProgress, StoreWithUpdates, StoreNormal, Talk,
        GiveDailyTournament, CompleteDailyTournament, GiveDailyBounty, CompleteDailyBounty,
    }

    public enum Symbols { Question, Store, Exclamation, Ellipsis }

    [Content] public Sprite BalloonBackground { get; private set; } = null!;
    [Content] public Sprite Store { get; private set; } = null!;
    [Content] public Sprite Exclamation { get; private set; } = null!;
    [Content] public Sprite Question { get; private set; } = null!;
    [Content] public Sprite Ellipsis { get; private set; } = null!;
    [Content] public BalloonState[] StateList { get; private set; } = [];

    public BalloonState? GetState(StateNames stateName) => StateList.First(state => state.StateName == stateName);

    [ContentData]
    public sealed class BalloonState
    {
        [Content] public StateNames StateName { get; private set; }
        [Content] public Symbols Symbol { get; private set; }
        [Content("the highest of several is shown")] public int Priority { get; private set; }
        [Content("shown only while the hero looks at it")] public bool Occult { get; private set; }
        [Content("bounces")] public bool Emphasize { get; private set; }
        [Content("of the symbol")] public Color Color { get; private set; } = Color.White;

        public Sprite? GetSymbol(BalloonStatesData data) => Symbol switch
        {
            Symbols.Question => data.Question,
            Symbols.Store => data.Store,
            Symbols.Exclamation => data.Exclamation,
            Symbols.Ellipsis => data.Ellipsis,
            _ => null,
        };
    }
}
