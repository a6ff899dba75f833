namespace Logic;

[Later("Alliance")]
public sealed class LAllianceMgr : SessionIns<LAllianceMgr>
{
    /// <summary>The player's own alliance.</summary>
    public AllianceInfo? GetUnionInfo() => null;

    /// <summary>The display keys and colours of a flag's cloth and sign; 0 and white without the flag tables.</summary>
    public void GetUnionFlagDisplayInfo(UnionFlagInfo flag, out int flagBgDisplayKey, out Color flagBgColor, out int flagDisplayKey, out Color flagColor) =>
        (flagBgDisplayKey, flagBgColor, flagDisplayKey, flagColor) = (0, Color.White, 0, Color.White);

    /// <summary>The same for the packed form in which flags travel.</summary>
    public void GetUnionFlagDisplayInfo(int flag, out int flagBgDisplayKey, out Color flagBgColor, out int flagDisplayKey, out Color flagColor) =>
        (flagBgDisplayKey, flagBgColor, flagDisplayKey, flagColor) = (0, Color.White, 0, Color.White);
    public void Init() { }
    public string GetUnionNickName() => GetUnionInfo()?.NickName ?? "UNKNOW";
    public void PlayerBeUnionInvitedRecordReq() { }
    public void UnionReq(long unionId) { }
    public long GetUnionLeaderId() => 0;
    public bool HavePermission(AlliancePermissionEnum permission) => false;
    public IReadOnlyList<UnifyPlayerInfo> GetUnionApplies() => [];
    public void ShowAllianceMain(string fromPageName) => FloatTips.FloatNotOpenYet();
    public List<AllianceInfo> GetRecommendUnionList() => [];
    public string GetUnionName() => "";
    public int GetUnionFlag() => 0;

    /// <summary>The player's own rank; 0 without an alliance.</summary>
    public int OwnClass => 0;

    /// <summary>The members of the own alliance who have that rank.</summary>
    public IReadOnlyList<UnionMemberInfo> GetUnionMembersWithClass(int cls) => [];
}

public sealed record UnionMemberInfo(long PlayerId, UnifyPlayerHead Head, int Cls);

public enum AlliancePermissionEnum { UpdateJoinApply }
