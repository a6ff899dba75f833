namespace Logic;

[Later("Alliance")]
public sealed class LAllianceMgr : Ins<LAllianceMgr>
{
    /// <summary>The player's own alliance.</summary>
    public AllianceInfo? GetUnionInfo() => null;
}
