namespace Cfg.G;

public partial class CBuilding
{
    public int Power => Status.Find(status => status.Typ == StatusType.Power)?.Val ?? 0;
}

public partial class CUnlockConfig
{
    /// <inheritdoc cref="TableSet.UnlockRule"/>
    public static CUnlockConfig? GetUnlockConfigByKey(string key) => TableSet.Current.UnlockRule(key);
}

public partial class CCityAppoint
{
    /// <summary>Keys of the conditions that unlock the gates, in their order.</summary>
    public static IReadOnlyList<string> UnlockKeys { get; } =
    [
        "Unlock_City_Wall_Appoint_North", "Unlock_City_Wall_Appoint_South", "Unlock_City_Wall_Appoint_West",
        "Unlock_City_Wall_Appoint_East",
    ];

    /// <summary>Returns the row id for a gate and its stars. For example, 20003 is the second gate with three stars.</summary>
    /// <param name="gate">Starts at 0.</param>
    public static int IdOf(int gate, int stars) => 10000 * (gate + 1) + stars;
}
