namespace Logic;

/// <summary>Counts how often offers have opened by themselves.</summary>
[Later("Shop")]
public sealed class AutoOpenMgr : SessionIns<AutoOpenMgr>
{
    /// <summary>1 when the offer may open once more.</summary>
    public int SetPrefs(int id, int max, Func<bool>? check) => 0;
}
