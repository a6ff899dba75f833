namespace Logic;

/// <summary>
/// What windows and other areas want to know about alliances, and what they ask of the server. The state lives in
/// <see cref="LAllianceMain"/> and the other classes beside it.
/// </summary>
public sealed partial class LAllianceMgr : SessionIns<LAllianceMgr>
{
    /// <summary>The children of windows that hold a flag and a head.</summary>
    public const string IconAllianceSymbol = "IconAllianceSymbol_q5", HeadName = "Head_q5";

    static LAllianceMain Main => LAllianceMain.I;

    /// <summary>The position that is about to be given or taken away.</summary>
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

    /// <summary>The last other alliance that was looked at.</summary>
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

    /// <summary>The leader has closed the alliance, and has a day to think better of it.</summary>
    public bool IsClosing => GetUnionInfo() is { disbandTimestamp: > 0 };

    /// <summary>The number of members and of places.</summary>
    public void GetUnionMemberNum(out int cur, out int max)
    {
        cur = Main.Own.Num;
        max = Main.Own.MaxNum;
    }

    /// <summary>The player's own rank; 0 without an alliance.</summary>
    public int OwnClass => GetMemberClassInfo()?.Class ?? 0;

    /// <summary>The rank of a member of that alliance, or of the player's own; null for a stranger. 0 is the player himself.</summary>
    public CUnionClass? GetMemberClassInfo(long playerId = 0, AllianceInfo? unionInfo = null) =>
        Main.GetMemberClassInfo(playerId == 0 ? LPlayer.I.PlayerID : playerId, unionInfo);

    /// <inheritdoc cref="GetMemberClassInfo"/>
    public CUnionClass? GetMemberClass(long playerId) => GetMemberClassInfo(playerId);

    public UnionMemberInfo? GetUnionMembersWithId(long playerId) => Main.Own.Find(playerId);

    public List<UnionMemberInfo> GetUnionMembers(bool includeSelf = true, AllianceInfo? unionInfo = null) =>
        [.. (unionInfo ?? Main.Own).Members.Where(member => includeSelf || member.PlayerId != LPlayer.I.PlayerID)];

    public List<UnionMemberInfo> GetUnionMembersWithClass(int cls, AllianceInfo? unionInfo = null, bool includeSelf = true) =>
        [.. GetUnionMembers(includeSelf, unionInfo).Where(member => member.Cls == cls)];

    /// <summary>Whether the rank of the player, or of another member, allows something.</summary>
    public bool HavePermission(AlliancePermissionEnum permission, long playerId = -1) =>
        Main.HavePermission(playerId < 0 ? LPlayer.I.PlayerID : playerId, permission);

    /// <summary>What to tell a member whose rank doesn't allow something; null for all others.</summary>
    public string? ReasonAgainst(AlliancePermissionEnum permission) => HavePermission(permission) ? null : "UNION_no_jurisdiction";

    /// <summary>What to tell a member who would invite somebody; null if the alliance has room.</summary>
    public string? ReasonAgainstGuests => Main.Own.IsFull ? "ERRCODE_unionmemberreachedmaxnum" : null;

    public UnionOfficialInfo? getUnionOfficialInfo(int id) => Main.Own.Officials.GetValueOrDefault(id);

    public UnionOfficialInfo? getUnionOfficialInfoById(long playerId) =>
        Main.Own.Officials.Values.FirstOrDefault(position => position.identity?.PlayerId == playerId);

    /// <summary>Whether members rise to that rank by themselves, and the power they need for it.</summary>
    public PromotionCondition? GetPromotion(int cls) =>
        Main.Own.Promotion?.pc.Find(rule => rule.classID == CUnionClass.IdOf(cls));

    public Dictionary<int, UnionKickSetting> AutoKickOutInfo => Main.AutoKickOutInfo;
    public List<UnifyPlayerInfo> GetUnionApplies() => Main.Applies;

    /// <summary>The members who would like a higher rank, each with its row.</summary>
    public List<(UnionMemberInfo Member, CUnionClass Rank)> GetOfficerApplies() =>
    [
        .. from rank in CH<CUnionClass>.RawList()
            from member in Main.GetOfficerApplys(rank.Id)
            select (member, rank),
    ];

    /// <summary>How many wait for an answer of the player, to join or to rise.</summary>
    public int RequestCount => HavePermission(AlliancePermissionEnum.UpdateJoinApply) ? Main.Applies.Count + GetOfficerApplies().Count : 0;

    public List<UnionInfo> GetRecommendUnionList() => LAllianceRecommend.I.Recommended.List;

    /// <summary>The oldest invitation that the player has received.</summary>
    public UnionInfo? TryGetBeUnionInvited() => LAllianceBeInvitedRecord.I.Invitations.FirstOrDefault();

    /// <summary>Opens the list of members of the player's alliance, or the ways into an alliance.</summary>
    public void ShowAllianceMain(string fromPageName)
    {
        if (LPlayer.I.IsPlayerInUnion())
            PopupManager.I.ShowPanel<UIAllianceMain>(new UIAllianceMainData());
        else if (!PopupManager.I.IsOnTop<UIAllianceWel_q5>())
            PopupManager.I.ShowPanel<UIAllianceWel_q5>();
    }

    /// <summary>The head of a member of whom nothing is known.</summary>
    public static UnifyPlayerHead CreateDefaultHeat(long playerId) => new()
    {
        name = $"Player{playerId}",
        avatarCfgID = CH<CPlayerAvatar>.RawList().FirstOrDefault()?.Id ?? 0,
    };
}
