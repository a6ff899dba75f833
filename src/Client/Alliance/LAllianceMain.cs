namespace Logic;

/// <summary>The player's own alliance and the last other one that he looked at, as the server has described them.</summary>
public sealed partial class LAllianceMain : SessionIns<LAllianceMain>
{
    readonly Dictionary<int, bool> selfAllianceExpandStateDic = [];

    /// <summary>Who would like that rank, by its row.</summary>
    readonly Dictionary<int, List<long>> officerApplies = [];

    bool needNotifyJoinSuccess;

    /// <summary>
    /// Whether the alliance's home is to open once the player is in it: he is still where he has asked to join, or has founded it. If he
    /// has gone elsewhere, he stays there.
    /// </summary>
    public Func<bool> IsHomeAwaited { get; private set; } = () => true;

    public AllianceInfo Own { get; private set; } = new();
    public AllianceInfo? Other { get; private set; }

    /// <summary>Who would like to join the player's alliance.</summary>
    public List<UnifyPlayerInfo> Applies { get; private set; } = [];

    /// <summary>When members of a rank are removed for staying away, by the rank.</summary>
    public Dictionary<int, UnionKickSetting> AutoKickOutInfo { get; private set; } = [];

    /// <summary>Where the list of the alliance's members was left; -1 for nowhere.</summary>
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
        AskForHome(new JoinUnionReq { unionID = unionID });
        if (!showChat) IsHomeAwaited = () => false;
    }

    /// <summary>Asks for an alliance, whose home is shown once the player is in it.</summary>
    public void AskForHome<TAnswer>(IRequest<TAnswer> request) where TAnswer : IMessage
    {
        IsHomeAwaited = MainTabs.Watch();
        MessageMgr.SendOnce(request);
    }

    /// <summary>Whether a group of the member list is open. They all are until the player closes one.</summary>
    public bool GetExpandState(int index) => selfAllianceExpandStateDic.GetValueOrDefault(index, true);

    public void SetExpandState(int index, bool state) => selfAllianceExpandStateDic[index] = state;

    /// <summary>The members who have asked for a rank.</summary>
    public List<UnionMemberInfo> GetOfficerApplys(int classCfgId) =>
        [.. officerApplies.GetValueOrDefault(classCfgId, []).Select(Own.Find).OfType<UnionMemberInfo>()];

    public bool IsOfficerApplyed(int classCfgId, long playerId) => officerApplies.GetValueOrDefault(classCfgId, []).Contains(playerId);

    public CUnionClass? GetMemberClassInfo(long playerId, AllianceInfo? unionInfo = null) =>
        (unionInfo ?? Own).Find(playerId) is { } member ? CH<CUnionClass>.I(member.ClassCfgId) : null;

    public bool HavePermission(long playerId, AlliancePermissionEnum perm) =>
        GetMemberClassInfo(playerId)?.Permission.Contains((int)perm) == true;

    /// <summary>Called after a reconnect, since what has become of the player's membership meanwhile was told to nobody.</summary>
    public void CatchUp(UnifyPlayerInfo own)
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
            TakeOwn(notice);
            return;
        }

        Other = new AllianceInfo();
        Describe(Other, notice);
        EventMgr.FireEvent(TEventType.AllianceInfoDetail, Other);
    }

    void TakeOwn(UnionNtf notice)
    {
        long leaderBefore = Own.LeaderId;
        long[] membersBefore = [.. Own.Members.Select(member => member.PlayerId)];

        LPlayer.I.UnionJoined = true;
        Describe(Own, notice);
        Applies = notice.applies;

        if (notice.hasDetail) TellWhoMoved(membersBefore);
        if (Own.LeaderId != leaderBefore) LMapEntityManager.I.TellAll();
        RefreshOfficerApplies();

        EventMgr.FireEvent(TEventType.AllianceInfoChange);
        EventMgr.FireEvent(TEventType.AllianceInfoDetail, Own);
        if (!needNotifyJoinSuccess) return;

        needNotifyJoinSuccess = false;
        EventMgr.FireEvent(TEventType.AllianceJoinSuccess);
    }

    /// <summary>Asks who would like a rank. Only those who give ranks are told.</summary>
    void RefreshOfficerApplies()
    {
        if (HavePermission(LPlayer.I.PlayerID, AlliancePermissionEnum.SetClass))
            MessageMgr.Send(new UnionAllOfficerApplyReq());
        else
            officerApplies.Clear();
    }

    /// <summary>Names stand with their alliance's tag, wherever players are remembered.</summary>
    void TellWhoMoved(long[] before)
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
        if (notice.hasDetail) DescribeMembers(info, notice.members);
        DescribeOfficials(info, notice.officials);
    }

    static void DescribeMembers(AllianceInfo info, List<UnionPlayer> members)
    {
        info.Members = [.. members.Select(ToMember)];
        info.LeaderHead = info.Find(info.LeaderId)?.PlayerHead ?? info.LeaderHead;
    }

    static void DescribeOfficials(AllianceInfo info, List<UnionOfficial> officials)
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

    /// <summary>Called when positions have changed hands. Whoever gets one loses the one that he had.</summary>
    void OnOfficialNtf(UnionOfficialNtf notice)
    {
        foreach (var change in notice.officials)
        {
            foreach (var held in Own.Officials.Values.Where(position => position.identity?.PlayerId == change.playerID))
                held.identity = null;
            if (Own.Officials.TryGetValue(change.official, out var given))
                given.identity = Own.Find(change.playerID);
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

        // The event of the success follows with the answer.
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
        Applies = [];
        officerApplies.Clear();

        EventMgr.FireEvent(TEventType.AllianceExiting);
        EventMgr.FireEvent(TEventType.AllianceExitSuccess);

        // The list of members, which closes now, has just noted where it was.
        LastScollIndex = -1;
        selfAllianceExpandStateDic.Clear();
    }
}
