namespace Cfg.H;

/// <summary>A hero in a line-up.</summary>
/// <param name="Kind">Type of soldiers that the hero leads.</param>
/// <param name="Soldiers">Number of soldiers that the hero can lead without the dragon's bonus.</param>
public readonly record struct Leader(int Kind, long Soldiers, long Power);

/// <summary>Calculates the power of a line-up with its heroes, soldiers and dragon.</summary>
/// <param name="dragonSoldiers">The dragon's soldier limit. Four times this number is divided among the heroes.</param>
/// <param name="ofSoldier">Returns the power of a single soldier by type; see <see cref="TableSet.SoldierPower"/>.</param>
public sealed class LineupWorth(IReadOnlyCollection<Leader> leaders, int dragonSoldiers, long dragonPower, Func<int, double> ofSoldier)
{
    public long Heroes => leaders.Sum(leader => leader.Power);

    /// <summary>The dragon joins every line-up that has at least one hero.</summary>
    public long Dragon => leaders.Count == 0 ? 0 : dragonPower;

    /// <summary>Maximum number of soldiers of each type.</summary>
    public Dictionary<int, long> Room =>
        leaders.GroupBy(leader => leader.Kind).ToDictionary(kind => kind.Key, kind => (long)Math.Round(kind.Sum(SoldierLimitOf)));

    public double SoldierPower(int kind) => ofSoldier(kind);

    /// <summary>Returns the power of the line-up with the given numbers of soldiers by type.</summary>
    public long PowerWith(IEnumerable<KeyValuePair<int, long>> soldiers) =>
        (long)soldiers.Sum(kind => kind.Value * ofSoldier(kind.Key)) + Dragon + Heroes;

    double SoldierLimitOf(Leader leader) => leader.Soldiers + 4.0 * dragonSoldiers / leaders.Count;
}
