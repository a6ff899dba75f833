namespace Logic;

/// <summary>
/// Provides windows and other areas with data about alliances, and sends their requests. The state is stored in <see cref="LAllianceMain"/>
/// and related classes.
/// </summary>
public sealed partial class LAllianceMgr : SessionIns<LAllianceMgr>
{
    /// <summary>Names of the nodes for a flag and a head in windows.</summary>
    public const string IconAllianceSymbol = "IconAllianceSymbol_q5", HeadName = "Head_q5";

    static LAllianceMain Main => LAllianceMain.I;

    /// <summary>Row id of the position that the player last opened or selected.</summary>
    public int mOfficialRank { get; set; }

    public void Init()
    {
        LAllianceMain.I.Init();
        LAllianceApplyRecord.I.Init();
        LAllianceBeInvitedRecord.I.Init();
        LAllianceCreate.I.Init();
        LAllianceRecommend.I.Init();
        LAllianceInvited.I.Init();
        LAllianceHelp.I.Init();
        LAllianceAllyCity.I.Init();
        LAllianceTerritoryBuilding.I.Init();
        LAllianceWar.I.Init();
        LAllianceAltar.I.Init();
    }

    /// <summary>The player's own alliance; null for none.</summary>
    public AllianceInfo? GetUnionInfo() => LPlayer.I.UnionID > 0 ? Main.Own : null;

    /// <summary>The other alliance that the player viewed last.</summary>
    public AllianceInfo? GetOtherUnionInfo() => Main.Other;

    public long GetUnionId() => Main.Own.Id;
    public string GetUnionName() => Main.Own.Name;
    public string GetUnionNickName() => Main.Own.NickName;
    public string GetUnionDesc() => Main.Own.Desc;
    public string GetUnionManifesto() => Main.Own.Manifesto;
    public long GetUnionPower() => Main.Own.Power;
    public int GetUnionPowerRank() => Main.Own.PowerRank;
    public int GetUnionLangId() => Main.Own.Lang;
    public int GetUnionLevelLimit() => Main.Own.LimitLv;
    public bool IsUnionNeedApply() => Main.Own.NeedApply;
    public uint GetUnionFlagByInt() => Main.Own.Flag;
    public UnionFlagInfo GetUnionFlag() => UnionFlag2Table(Main.Own.Flag);
    public long GetUnionLeaderId() => Main.Own.LeaderId;
    public string GetUnionLeaderName() => Main.Own.LeaderName;
    public bool IsUnionLeader() => LPlayer.I.PlayerID == GetUnionLeaderId();

    /// <summary>Whether the leader has disbanded the alliance. They have a day to change their mind.</summary>
    public bool IsDisbanding => GetUnionInfo() is { disbandTimestamp: > 0 };

    /// <summary>The number of members and of places.</summary>
    public void GetUnionMemberNum(out int cur, out int max)
    {
        cur = Main.Own.Num;
        max = Main.Own.MaxNum;
    }

    /// <summary>The player's own rank; 0 without an alliance.</summary>
    public int OwnClass => GetMemberClassInfo()?.Class ?? 0;

    /// <summary>
    /// The rank of a member of the given alliance, or by default of the player's own; null if they aren't a member. A player id of 0 stands
    /// for the player.
    /// </summary>
    public CUnionClass? GetMemberClassInfo(long playerId = 0, AllianceInfo? unionInfo = null) =>
        Main.GetMemberClassInfo(playerId == 0 ? LPlayer.I.PlayerID : playerId, unionInfo);

    public CUnionClass? GetMemberClass(long playerId) => GetMemberClassInfo(playerId);

    public UnionMemberInfo? GetUnionMembersWithId(long playerId) => Main.Own.Find(playerId);

    public List<UnionMemberInfo> GetUnionMembers(bool includeSelf = true, AllianceInfo? unionInfo = null) =>
        [.. (unionInfo ?? Main.Own).Members.Where(member => includeSelf || member.PlayerId != LPlayer.I.PlayerID)];

    public List<UnionMemberInfo> GetUnionMembersWithClass(int cls, AllianceInfo? unionInfo = null, bool includeSelf = true) =>
        [.. GetUnionMembers(includeSelf, unionInfo).Where(member => member.Cls == cls)];

    /// <summary>Whether the rank of the player, or of another member, includes a permission.</summary>
    public bool HavePermission(AlliancePermissionEnum permission, long playerId = -1) =>
        Main.HavePermission(playerId < 0 ? LPlayer.I.PlayerID : playerId, permission);

    /// <summary>Text key of the reason why the player's rank doesn't allow something; null if it does.</summary>
    public string? ReasonAgainst(AlliancePermissionEnum permission) => HavePermission(permission) ? null : "UNION_no_jurisdiction";

    /// <summary>Text key of the reason why no more players can be invited; null if the alliance has room.</summary>
    public string? ReasonNotToInvite => Main.Own.IsFull ? "ERRCODE_unionmemberreachedmaxnum" : null;

    public UnionOfficialInfo? getUnionOfficialInfo(int id) => Main.Own.Officials.GetValueOrDefault(id);

    public UnionOfficialInfo? getUnionOfficialInfoById(long playerId) =>
        Main.Own.Officials.Values.FirstOrDefault(position => position.identity?.PlayerId == playerId);

    /// <summary>Whether members are promoted to that rank automatically, and the power they need; null if there is no rule.</summary>
    public PromotionCondition? GetPromotion(int cls) =>
        Main.Own.Promotion?.pc.Find(rule => rule.classID == CUnionClass.IdOf(cls));

    public Dictionary<int, UnionKickSetting> AutoKickOutInfo => Main.AutoKickOutInfo;
    public List<UnifyPlayerInfo> GetUnionApplies() => Main.Applicants;

    /// <summary>Members who have applied for a higher rank, with the rank's row.</summary>
    public List<(UnionMemberInfo Member, CUnionClass Rank)> GetOfficerApplications() =>
    [
        .. from rank in CH<CUnionClass>.RawList()
            from member in Main.GetOfficerApplys(rank.Id)
            select (member, rank),
    ];

    /// <summary>Number of applications that the player can answer, to join the alliance or for a higher rank.</summary>
    public int RequestCount =>
        HavePermission(AlliancePermissionEnum.UpdateJoinApply) ? Main.Applicants.Count + GetOfficerApplications().Count : 0;

    public List<UnionInfo> GetRecommendUnionList() => LAllianceRecommend.I.Recommended.List;

    /// <summary>The oldest invitation that the player has received.</summary>
    public UnionInfo? TryGetBeUnionInvited() => LAllianceBeInvitedRecord.I.Invitations.FirstOrDefault();

    /// <summary>Opens the member list of the player's alliance, or the window for joining one.</summary>
    public void ShowAllianceMain(string fromPageName)
    {
        if (LPlayer.I.IsPlayerInUnion())
            PopupManager.I.ShowPanel<UIAllianceMain>(new UIAllianceMainData());
        else if (!PopupManager.I.IsOnTop<UIAllianceWel_q5>())
            PopupManager.I.ShowPanel<UIAllianceWel_q5>();
    }

    /// <summary>Placeholder head for a member without data.</summary>
    public static UnifyPlayerHead CreateDefaultHeat(long playerId) => new()
    {
        name = $"Player{playerId}",
        avatarCfgID = CH<CPlayerAvatar>.RawList().FirstOrDefault()?.Id ?? 0,
    };
}
