namespace Logic;

[Later("Alliance")]
public sealed partial class LAllianceMgr : SessionIns<LAllianceMgr>
{
    /// <summary>The player's own alliance.</summary>
    public AllianceInfo? GetUnionInfo() => null;

    public void Init() { }

    /// <summary>The rank of a member; null for a stranger.</summary>
    public CUnionClass? GetMemberClass(long playerId) => null;
    public string GetUnionNickName() => GetUnionInfo()?.NickName ?? "UNKNOW";
    public void PlayerBeUnionInvitedRecordReq() { }
    public void UnionReq(long unionId) { }
    public void UnionInviteReq(long playerId, bool isRecruit) { }
    public long GetUnionLeaderId() => 0;
    public bool HavePermission(AlliancePermissionEnum permission) => false;
    public IReadOnlyList<UnifyPlayerInfo> GetUnionApplies() => [];
    public void ShowAllianceMain(string fromPageName) => FloatTips.FloatNotOpenYet();
    public List<AllianceInfo> GetRecommendUnionList() => [];
    public string GetUnionName() => "";
    public uint GetUnionFlag() => 0;
    public string GetUnionLang(int id) => "";
    public bool IsUnionLeader() => false;
    public void DisbandUnionReq() { }
    public void QuitUnionReq() { }
    public void ReqUnionRecruit() { }

    /// <summary>The player's own rank; 0 without an alliance.</summary>
    public int OwnClass => 0;

    /// <summary>The members of the own alliance who have that rank.</summary>
    public IReadOnlyList<UnionMemberInfo> GetUnionMembersWithClass(int cls) => [];
}

public sealed record UnionMemberInfo(long PlayerId, UnifyPlayerHead Head, int Cls);

public enum AlliancePermissionEnum { UpdateJoinApply, Invite = 9, UpdateDesc = 13, Recruit = 25 }
