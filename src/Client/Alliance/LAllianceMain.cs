namespace Logic;

/// <summary>The player's own alliance and the other alliance they viewed last, as described by the server.</summary>
public sealed partial class LAllianceMain : SessionIns<LAllianceMain>
{
    readonly Dictionary<int, bool> selfAllianceExpandStateDic = [];

    /// <summary>Ids of the members who have applied for a rank, by the rank's row.</summary>
    readonly Dictionary<int, List<long>> officerApplicants = [];

    bool needNotifyJoinSuccess;

    /// <summary>
    /// Whether to open the alliance's home after the latest request to join or found an alliance. Returns false if the player has left the
    /// screen from which it was sent, so that they aren't interrupted, or if the sender didn't want it.
    /// </summary>
    public Func<bool> ShouldOpenHome { get; private set; } = () => true;

    public AllianceInfo Own { get; private set; } = new();
    public AllianceInfo? Other { get; private set; }

    /// <summary>Players who have applied to join the player's alliance.</summary>
    public List<UnifyPlayerInfo> Applicants { get; private set; } = [];

    /// <summary>Whether and after how long inactive members are removed automatically, by rank.</summary>
    public Dictionary<int, UnionKickSetting> AutoKickOutInfo { get; private set; } = [];

    /// <summary>Saved scroll position of the member list, as an index; -1 for none.</summary>
    public int LastScollIndex { get; set; } = -1;

    public void Init()
    {
        MessageMgr.RegisterMsg<UnionNtf>(this, OnUnionNtf);
        MessageMgr.RegisterMsg<UnionOfficialNtf>(this, OnOfficialNtf);
        MessageMgr.RegisterMsg<JoinUnionNtf>(this, OnJoinUnionNtf);
        MessageMgr.RegisterMsg<QuitUnionNtf>(this, _ => OnQuitUnionNtf());
        RegisterAnswers();
    }

    public void JoinUnionReq(long unionID, bool showChat)
    {
        RequestAndOpenHome(new JoinUnionReq { unionID = unionID });
        if (!showChat) ShouldOpenHome = () => false;
    }

    /// <summary>
    /// Sends a request to join or found an alliance. Its home is opened after a positive answer, depending on <see cref="ShouldOpenHome"/>.
    /// </summary>
    public void RequestAndOpenHome<TAnswer>(IRequest<TAnswer> request) where TAnswer : IMessage
    {
        ShouldOpenHome = MainTabs.Watch();
        MessageMgr.SendOnce(request);
    }

    /// <summary>Whether a group in the member list is expanded. Groups start expanded.</summary>
    public bool GetExpandState(int index) => selfAllianceExpandStateDic.GetValueOrDefault(index, true);

    public void SetExpandState(int index, bool state) => selfAllianceExpandStateDic[index] = state;

    /// <summary>The members who have asked for a rank.</summary>
    public List<UnionMemberInfo> GetOfficerApplys(int classCfgId) =>
        [.. officerApplicants.GetValueOrDefault(classCfgId, []).Select(Own.Find).OfType<UnionMemberInfo>()];

    public bool IsOfficerApplyed(int classCfgId, long playerId) => officerApplicants.GetValueOrDefault(classCfgId, []).Contains(playerId);

    public CUnionClass? GetMemberClassInfo(long playerId, AllianceInfo? unionInfo = null) =>
        (unionInfo ?? Own).Find(playerId) is { } member ? CH<CUnionClass>.I(member.ClassCfgId) : null;

    public bool HavePermission(long playerId, AlliancePermissionEnum perm) =>
        GetMemberClassInfo(playerId)?.Permission.Contains((int)perm) == true;

    /// <summary>Called after a reconnect, since the player may have joined or left an alliance while no notices could arrive.</summary>
    public void SyncMembership(UnifyPlayerInfo own)
    {
        if (own.unionID == LPlayer.I.UnionID) return;

        if (LPlayer.I.IsPlayerInUnion()) OnQuitUnionNtf();
        if (own.unionID != 0)
            OnJoinUnionNtf(new() { ID = own.unionID, nickName = own.unionNickName, name = own.unionName });
    }

    void OnUnionNtf(UnionNtf notice)
    {
        if (notice.ID == LPlayer.I.UnionID)
        {
            UpdateOwn(notice);
            return;
        }

        Other = new AllianceInfo();
        Describe(Other, notice);
        EventMgr.FireEvent(TEventType.AllianceInfoDetail, Other);
    }

    void UpdateOwn(UnionNtf notice)
    {
        long leaderBefore = Own.LeaderId;
        long[] membersBefore = [.. Own.Members.Select(member => member.PlayerId)];

        LPlayer.I.UnionJoined = true;
        Describe(Own, notice);
        Applicants = notice.applies;

        if (notice.hasDetail) NotifyMembershipChanges(membersBefore);
        if (Own.LeaderId != leaderBefore) LMapEntityManager.I.NotifyAll();
        RefreshOfficerApplicants();

        EventMgr.FireEvent(TEventType.AllianceInfoChange);
        EventMgr.FireEvent(TEventType.AllianceInfoDetail, Own);
        if (!needNotifyJoinSuccess) return;

        needNotifyJoinSuccess = false;
        EventMgr.FireEvent(TEventType.AllianceJoinSuccess);
    }

    /// <summary>Requests the applications for ranks. The server only sends them to members who can assign ranks.</summary>
    void RefreshOfficerApplicants()
    {
        if (HavePermission(LPlayer.I.PlayerID, AlliancePermissionEnum.SetClass))
            MessageMgr.Send(new UnionAllOfficerApplyReq());
        else
            officerApplicants.Clear();
    }

    /// <summary>Invalidates the cached profiles of players who have joined or left, since these contain their alliance.</summary>
    void NotifyMembershipChanges(long[] before)
    {
        long[] now = [.. Own.Members.Select(member => member.PlayerId)];
        foreach (long left in before.Except(now)) LUnifyPlayerInfoCache.I.TryUpdateAliiain(left, 0);
        foreach (long joined in now.Except(before)) LUnifyPlayerInfoCache.I.TryUpdateAliiain(joined, Own.Id);
    }

    static void Describe(AllianceInfo info, UnionNtf notice)
    {
        info.Id = notice.ID;
        info.Name = notice.name;
        info.NickName = notice.nickName;
        info.Desc = notice.desc;
        info.Manifesto = notice.manifesto;
        info.Flag = notice.flag;
        info.Lang = notice.lang;
        info.LimitLv = notice.limitLv;
        info.NeedApply = notice.needApply;
        info.MaxNum = notice.maxNum;
        info.Power = notice.power;
        info.PowerRank = notice.powerRank;
        info.UraniumGauge = notice.uraniumGauge;
        info.LeaderId = notice.leaderID;
        info.Promotion = notice.up;
        info.disbandTimestamp = notice.disbandTimestamp;
        if (notice.hasDetail) UpdateMembers(info, notice.members);
        UpdateOfficials(info, notice.officials);
    }

    static void UpdateMembers(AllianceInfo info, List<UnionPlayer> members)
    {
        info.Members = [.. members.Select(ToMember)];
        info.LeaderHead = info.Find(info.LeaderId)?.PlayerHead ?? info.LeaderHead;
    }

    static void UpdateOfficials(AllianceInfo info, List<UnionOfficial> officials)
    {
        foreach (var row in CH<CUnionPosition>.RawList())
            info.Officials.TryAdd(row.Id, new UnionOfficialInfo(row));
        foreach (var post in officials)
        {
            if (info.Officials.TryGetValue(post.official, out var position))
                position.identity = info.Find(post.playerID);
        }
    }

    static UnionMemberInfo ToMember(UnionPlayer player) => new()
    {
        PlayerId = player.playerID,
        PlayerHead = player.head ?? LAllianceMgr.CreateDefaultHeat(player.playerID),
        ClassCfgId = player.ClassCfgID,
        Power = player.power,
        Kill = player.killNum,
        CityLevel = player.cityLevel,
        IsOnline = player.isOnline,
        LogoutTs = player.logoutTS,
    };

    /// <summary>Called when positions have been reassigned. A member who receives one loses any previous position.</summary>
    void OnOfficialNtf(UnionOfficialNtf notice)
    {
        foreach (var change in notice.officials)
        {
            foreach (var oldPosition in Own.Officials.Values.Where(position => position.identity?.PlayerId == change.playerID))
                oldPosition.identity = null;
            if (Own.Officials.TryGetValue(change.official, out var newPosition))
                newPosition.identity = Own.Find(change.playerID);
        }

        EventMgr.FireEvent(TEventType.AllianceInfoChange);
    }

    void OnJoinUnionNtf(JoinUnionNtf notice)
    {
        LPlayer.I.UnionID = notice.ID;
        Own.Id = notice.ID;
        Own.NickName = notice.nickName;
        Own.Name = notice.name;
        LAllianceBeInvitedRecord.I.Invitations.Clear();
        LAllianceRedPoint.I.Init();

        // AllianceJoinSuccess is fired once the alliance's data has arrived.
        needNotifyJoinSuccess = true;
        LAllianceMgr.I.UnionReq(notice.ID);

        if (!LAllianceMgr.I.UnionCreating())
            FloatTips.FloatMsg(LocalizationMgr.Format("UNION_you_have_joined", notice.name));
        EventMgr.FireEvent(TEventType.AllianceJoining, notice.ID);
    }

    void OnQuitUnionNtf()
    {
        LPlayer.I.UnionID = 0;
        LAllianceTerritoryBuilding.I.ExitUnion(Own.Id);
        Own = new AllianceInfo();
        Applicants = [];
        officerApplicants.Clear();

        EventMgr.FireEvent(TEventType.AllianceExiting);
        EventMgr.FireEvent(TEventType.AllianceExitSuccess);

        // Must come after the events, since closing the member list saves its scroll position.
        LastScollIndex = -1;
        selfAllianceExpandStateDic.Clear();
    }
}
