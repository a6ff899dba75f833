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
