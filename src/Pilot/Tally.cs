namespace Corvane.Pilot;

/// <summary>Counts what a script has cost the hero, and gives him the pilot's one aid.</summary>
internal sealed class Tally
{
    private const float HEART = 100;                             // points of life

    private MainCharacter? mHero;
    private int mLife, mBlows, mMended, mMendsBelow, mHardestBlow;

    public void Watch()
    {
        if (MainCharacter.Instance.Alive() is not { } hero) return;
        if (hero == mHero && hero.CurrentLife < mLife) (mBlows, mHardestBlow) = (mBlows + 1, Math.Max(mHardestBlow, mLife - hero.CurrentLife));
        if (hero == mHero && mMendsBelow > 0 && (hero.CurrentLife < mMendsBelow || hero.CurrentLife <= mHardestBlow)) FillLife();
        (mHero, mLife) = (hero, hero.CurrentLife);
    }

    /// <summary>What happened while nobody watched is no blow.</summary>
    public void LoseSight() => mHero = null;

    /// <param name="text">Empty: now. "below LIFE": from now on, whenever he has less, or the hardest blow so far would kill him.</param>
    public Frames Mend(string text)
    {
        if (text == "") FillLife();
        else if (text.Split(' ') is not ["below", var life] || !int.TryParse(life, out mMendsBelow)) throw new PlayFailure("write: mend, or mend below LIFE");
        yield break;
    }

    private void FillLife()
    {
        var hero = Sight.Hero;
        mMended += hero.LifeHeartController.CurrentMaximumLife - hero.CurrentLife;
        hero.LifeHeartController.RefillLife();
    }

    /// <summary>Adds a row for the whole script so far.</summary>
    public Frames Write(string name, string file)
    {
        if (!File.Exists(file)) File.WriteAllText(file, "scene\tminutes\tblows taken\thearts mended\tpurse\n");
        File.AppendAllText(file, FormattableString.Invariant($"{name}\t{Clock.UnscaledNow / 60:0.0}\t{mBlows}\t{mMended / HEART:0.0}\t{GameStateManager.ActiveGameState!.Money}\n"));
        yield break;
    }
}
