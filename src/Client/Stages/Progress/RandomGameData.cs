namespace Game.Data;

/// <summary>
/// The random numbers for drawing soldiers on the merge field. They come from a fixed sequence in the tables, the same for all players.
/// </summary>
public sealed class RandomGameData : SessionIns<RandomGameData>
{
    int nextDraw;

    /// <summary>The sequence repeats after 10,000 numbers.</summary>
    public int GetRandom(int num) => TableSet.Current.FixedRandom(num);

    /// <summary>Starts at the position that the sequence itself contains for this level.</summary>
    public void ResetSeeds(int baseSeed) => nextDraw = GetRandom(baseSeed);

    public int GetBuySoldierRandom() => GetRandom(nextDraw++);
}
