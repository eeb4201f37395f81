using Corvane.Game.Tests.Quests;

namespace Corvane.Game.Tests.Fishing;

/// <summary>The hero stands at a spot of Hook Hill, and knows how to fish.</summary>
public abstract class ShoalFixture : QuestFixture
{
    private readonly string mSpot;

    protected ShoalFixture(string spot, float east, float north) : base("1_2")
    {
        mSpot = spot;
        Do("equip Hook");
        State.SetNeedToSeeFishTutorial(false);
        Scene.Place(spot, east, north);
    }

    protected Puzzle_Shoal Shoal => Scene.Get<Puzzle_Shoal>(mSpot);
    protected static bool IsFishing => MinigameFishingUI.Instance.IsFishing;
    protected bool Jumps => Shoal.ActualFish && Shoal.ActualFish.IsAboveWater;

    protected ShoalData Fill(ShoalType type, int fish)
    {
        var record = new ShoalData { shoalType = type, fishesAmount = fish };
        Shoal.Configure(MapRegion.Tropical, record);
        return record;
    }

    protected void Throw()
    {
        Do($"aim {mSpot}");
        Game.Run(0.1f);
        Game.Hold("AIM", 0.15f);
    }

    protected void Hook()
    {
        Game.RunUntil(() => !Jumps, 5);
        Game.RunUntil(() => Jumps, 8);
        Throw();
        Game.RunUntil(() => IsFishing, 1);
    }

    protected void Reel(bool well)
    {
        for (; IsFishing; Game.Step())
        {
            if (Ask("reel.turns") == "true" && Ask("reel.isOverGrey") == (well ? "true" : "false")) Game.Hands.Hold("ATTACK");
            else Game.Hands.Release("ATTACK");
        }
        Game.Hands.Release("ATTACK");
        Game.Run(1.5f);
        ReadAll();
    }
}
