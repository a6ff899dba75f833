namespace Game.Data;

/// <summary>Draws from the fixed sequence that ships with the tables, so that a stage brings every player the same soldiers.</summary>
public sealed class RandomGameData : SessionIns<RandomGameData>
{
    int nextDraw;

    /// <summary>The sequence repeats every 10,000 places.</summary>
    public int GetRandom(int num) => TableSet.Current.FixedRandom(num);

    /// <summary>Begins the draws at the place that the sequence holds for this stage.</summary>
    public void ResetSeeds(int baseSeed) => nextDraw = GetRandom(baseSeed);

    public int GetBuySoldierRandom() => GetRandom(nextDraw++);
}
