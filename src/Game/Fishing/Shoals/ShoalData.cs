/// <summary>The grade of a fish of the tournament.</summary>
public enum FishGraduation { None, DMinus, D, DPlus, CMinus, C, CPlus, BMinus, B, BPlus, AMinus, A, APlus, S, SS, SSS }

public enum ShoalType { Normal, Special, Tutorial, TournamentNormal, TournamentSpecial }

/// <summary>What is left of a shoal. Saved under these names.</summary>
public sealed class ShoalData
{
    public ShoalType shoalType;
    /// <summary>How many fish are left.</summary>
    public int fishesAmount;
    public int normalFishAmount;
    public int specialFishAmount;
    /// <summary>Of special shoals: for each fish that is left, whether it is a gem carp.</summary>
    public List<bool> specialShoalFishesList = [];
    /// <summary>What has been thrown in; each kind once.</summary>
    public List<ChumType> chums = [];
    /// <summary>Of the tournament: its fish, in the order in which they come. Other shoals have none.</summary>
    public List<SimplerFishData>? fishData;
    public bool isUsed;
    /// <summary>The rival waits here.</summary>
    public bool hasDaved;

    public ShoalData Copy() => (ShoalData)MemberwiseClone();
}

public sealed class SimplerFishData
{
    public bool isRare;
    public FishGraduation fishGraduation;
}
