namespace Game.Data;

/// <summary>Provides random numbers from a fixed sequence in the tables, so that a stage offers every player the same soldiers.</summary>
public sealed class RandomGameData : SessionIns<RandomGameData>
{
    int nextDraw;

    /// <summary>The sequence repeats after 10,000 numbers.</summary>
    public int GetRandom(int num) => TableSet.Current.FixedRandom(num);

    /// <summary>Starts at the position that the sequence itself contains for this stage.</summary>
    public void ResetSeeds(int baseSeed) => nextDraw = GetRandom(baseSeed);

    public int GetBuySoldierRandom() => GetRandom(nextDraw++);
}
