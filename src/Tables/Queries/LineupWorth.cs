namespace Cfg.H;

/// <summary>A hero as his line-up counts him.</summary>
/// <param name="Kind">The kind of soldiers that he leads.</param>
/// <param name="Soldiers">How many he leads without the dragon's help.</param>
public readonly record struct Leader(int Kind, long Soldiers, long Power);

/// <summary>
/// What a line-up is worth: its heroes, its soldiers and the dragon together. Every number that is shown or decides a fight comes from
/// here.
/// </summary>
/// <param name="dragonSoldiers">The dragon's soldier limit. The heroes share four times as many.</param>
/// <param name="ofSoldier">What one soldier of a kind is worth: <see cref="TableSet.SoldierPower"/>.</param>
public sealed class LineupWorth(IReadOnlyCollection<Leader> leaders, int dragonSoldiers, long dragonPower, Func<int, double> ofSoldier)
{
    public long Heroes => leaders.Sum(leader => leader.Power);

    /// <summary>The dragon flies with whoever has a leader.</summary>
    public long Dragon => leaders.Count == 0 ? 0 : dragonPower;

    /// <summary>How many soldiers of each kind there is room for.</summary>
    public Dictionary<int, long> Room =>
        leaders.GroupBy(leader => leader.Kind).ToDictionary(kind => kind.Key, kind => (long)Math.Round(kind.Sum(RoomUnder)));

    public double OfSoldier(int kind) => ofSoldier(kind);

    /// <summary>What the line-up is worth when it leads these soldiers, by their kind.</summary>
    public long With(IEnumerable<KeyValuePair<int, long>> soldiers) =>
        (long)soldiers.Sum(kind => kind.Value * ofSoldier(kind.Key)) + Dragon + Heroes;

    double RoomUnder(Leader leader) => leader.Soldiers + 4.0 * dragonSoldiers / leaders.Count;
}
