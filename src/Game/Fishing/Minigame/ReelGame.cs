/// <summary>A grey part of the dial; degrees clockwise from the top.</summary>
public sealed record MinigameArcData(int LapNumber, int InitialAngle, int FinalAngle)
{
    private const int MARGIN = 30;                               // degrees: the least length of an arc, and of the gap before it

    /// <summary>Two to four, each in its own slice of the circle; the same for everybody who has that seed.</summary>
    public static List<MinigameArcData> Draw(int seed)
    {
        var random = new SeededRandom(seed);
        int count = random.Next(2, 5), slice = 360 / count;
        var arcs = new List<MinigameArcData>();
        for (int i = 0; i < count; i++)
        {
            int from = random.Next(MARGIN, slice - MARGIN), to = random.Next(from + MARGIN, slice + 1);
            arcs.Add(new(0, i * slice + from, i * slice + to));
        }
        return arcs;
    }

    /// <summary>How many degrees of a span lie on it. The span counts from the first lap's beginning.</summary>
    public float Overlap(float from, float to) => Math.Max(0, Math.Min(to - LapNumber * 360, FinalAngle) - Math.Max(from - LapNumber * 360, InitialAngle));
}

/// <summary>The rules of the dial without its looks: degrees reeled over grey fill the fish bar, all others the line bar.</summary>
public sealed class ReelGame
{
    public const float BAR_MIN_WIDTH = 72, BAR_MAX_WIDTH = 388;  // units
    private const float BAR_RANGE = BAR_MAX_WIDTH - BAR_MIN_WIDTH;
    private const float WELL_PLAYED_RED_SCORE = 6;               // percent of the line bar, at most
    private const float ARROW_GAIN = 0.5f;                       // degrees a second, in each frame

    // By region: the share of the grey degrees that lands the fish, and the share of all degrees that breaks the line.
    internal static readonly float[] FISH_FILL_BAR_PERCENTAGE = [0.7f, 0.7333f, 0.7666f, 0.8f], LINE_FILL_BAR_PERCENTAGE = [0.25f, 0.2067f, 0.1633f, 0.12f];

    public enum Outcomes { Open, Landed, Lost }

    private readonly float mGreyToLand, mSlipToBreak;            // degrees
    private float mGrey, mSlipped, mArrowSpeed;                  // degrees; degrees a second

    /// <param name="skill">Lowers the one share and raises the other.</param>
    public ReelGame(List<MinigameArcData> arcs, MapRegion region, float skill)
    {
        Arcs = arcs;
        int grey = 0;
        foreach (var arc in arcs) (grey, LapAmounts) = (grey + arc.FinalAngle - arc.InitialAngle, Math.Max(LapAmounts, arc.LapNumber + 1));
        int index = Math.Max(0, (int)region);
        mGreyToLand = (FISH_FILL_BAR_PERCENTAGE[index] - skill) * grey;
        mSlipToBreak = (LINE_FILL_BAR_PERCENTAGE[index] + skill) * LapAmounts * 360;
    }

    public List<MinigameArcData> Arcs { get; }
    public int LapAmounts { get; } = 1;
    public int ActualLap { get; private set; }

    /// <summary>Degrees since the dial opened, laps included.</summary>
    public float TotalAngle { get; private set; }
    public Outcomes Outcome { get; private set; }

    public float FishBarWidth => BAR_MIN_WIDTH + BAR_RANGE * Math.Min(1, mGrey / mGreyToLand);
    public float LineBarWidth => BAR_MIN_WIDTH + BAR_RANGE * Math.Min(1, mSlipped / mSlipToBreak);

    /// <summary>Of a landed fish: how much of the grey that has passed was used.</summary>
    public float GreyPercentage => mGreyToLand * 100 / GreyBetween(0, TotalAngle);
    public float RedPercentage => mSlipped * 100 / mSlipToBreak;
    public bool IsWellPlayed => Outcome == Outcomes.Landed && RedPercentage <= WELL_PLAYED_RED_SCORE;

    public bool IsOverGrey
    {
        get
        {
            foreach (var arc in Arcs)
                if (arc.LapNumber == ActualLap && TotalAngle % 360 >= arc.InitialAngle && TotalAngle % 360 <= arc.FinalAngle) return true;
            return false;
        }
    }

    /// <summary>How far the arrow gets in this frame; it gains speed with each.</summary>
    public float Accelerate(float maxSpeed, float seconds) => (mArrowSpeed = Math.Min(mArrowSpeed + ARROW_GAIN, maxSpeed)) * seconds;

    /// <summary>Stops at the end of the lap.</summary>
    public void Turn(float degrees, bool isReeling)
    {
        float to = TotalAngle + degrees;
        if (to >= (ActualLap + 1) * 360)
        {
            TotalAngle = ++ActualLap * 360;
            mArrowSpeed = 0;
            if (ActualLap == LapAmounts) Outcome = Outcomes.Lost;
            return;
        }
        float grey = GreyBetween(TotalAngle, to);
        TotalAngle = to;
        if (!isReeling) return;
        (mGrey, mSlipped) = (mGrey + grey, mSlipped + Math.Max(0, degrees - grey));
        Outcome = mSlipped > mSlipToBreak ? Outcomes.Lost : mGrey > mGreyToLand ? Outcomes.Landed : Outcomes.Open;
    }

    private float GreyBetween(float from, float to)
    {
        float grey = 0;
        foreach (var arc in Arcs) grey += arc.Overlap(from, to);
        return grey;
    }
}
