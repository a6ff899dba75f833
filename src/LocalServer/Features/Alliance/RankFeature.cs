using Game.Config;

namespace LocalServer;

/// <summary>Ranks and positions of members, the rules by which they change, and replacing a leader who stays away.</summary>
sealed class RankFeature(
    World world, TableSet tables, NeighbourFeature neighbours, PeopleFeature people, AllianceBookFeature book, AllianceFeature alliances,
    JoinFeature joining, PropertyFeature properties, MailFeature mail)
{
    const int RankOfOfficials = 4;

    /// <summary>The row of the part of a letter that shows an official and the bonuses of the position.</summary>
    const int OfficeModule = 17132016;

    /// <summary>In seconds, until a neighbour who was reminded comes.</summary>
    const int ShortestWay = 60, LongestWay = 240;

    /// <summary>In milliseconds, between two neighbours who ask for a higher rank.</summary>
    const long AsksApart = 6 * (long)TimeSpan.MillisecondsPerHour;

    /// <summary>How many wait for an answer at the same time.</summary>
    const int MostAsking = 3;

    /// <summary>Gives a member a rank, also one he has asked for. To turn him down, the client sets the rank that he has.</summary>
    public UnionMemberClassAdjustAck SetRank(Player player, UnionMemberClassAdjustReq request)
    {
        int rank = request.targetClassID - Member.FirstRankRow;
        var alliance = alliances.OpenFor(player, AlliancePermissionEnum.SetClass, out var err);
        if (alliance != null) err = CheckRank(alliance, player.Id, request.targetPlayerID, rank);
        if (err == ErrCodeSuccess) SetRank(player, alliance!, alliance!.Find(request.targetPlayerID)!, rank);
        return new() { errCode = err, targetPlayerID = request.targetPlayerID, targetClassID = request.targetClassID };
    }

    void SetRank(Player player, Alliance alliance, Member member, int rank)
    {
        member.WantedRank = 0;
        if (member.Rank == rank)
        {
            alliances.Tell(alliance);
            return;
        }

        member.IsHeldBack = rank < member.Rank;
        GiveRank(member, rank);
        if (rank != RankOfOfficials) EndOffice(alliance, member.Id);

        alliances.Tell(alliance);
        player.Raise(new MemberRanked(alliance.Id, member.Id, rank));
    }

    /// <summary>Who has asked for a rank that the player can give, one record for each rank.</summary>
    public UnionAllOfficerApplyAck ListWishes(Player player, UnionAllOfficerApplyReq request)
    {
        if (book.FindOf(player.Id) is not { } alliance) return ErrCodePlayerNotInUnion;
        if (!alliances.Can(alliance, player.Id, AlliancePermissionEnum.SetClass)) return ErrCodeUnionAuthorityDenied;

        int own = alliance.Find(player.Id)!.Rank;
        for (int rank = 2; rank <= RankOfOfficials; rank++)
        {
            var asking = alliance.Members.Where(member => member.IsAsking && member.WantedRank == rank && rank < own);
            player.Send(new ClassApplyRecord { cfgID = Member.FirstRankRow + rank, applicants = [.. asking.Select(member => member.Id)] });
        }

        return new();
    }

    /// <summary>Neighbours ask for the next rank where a player leads. In their own alliances all have theirs.</summary>
    public void OnLives(Player player, AllianceLives life)
    {
        var alliance = life.Alliance;
        if (neighbours.Has(alliance.Leader.Id)) return;

        bool hasNew = false;
        foreach (var (time, dice) in life.Moments("rank", AsksApart))
        {
            Member[] willing = [.. alliance.Members.Where(member => CanAsk(alliance, member, time))];
            if (willing is [] || alliance.Members.Count(member => member.IsAsking) >= MostAsking) continue;

            var next = willing[(int)(dice * willing.Length)];
            next.WantedRank = next.Rank + 1;
            hasNew = true;
        }

        if (hasNew) alliances.Tell(alliance);
    }

    /// <summary>Whether a member is a neighbour for whom there is a higher rank.</summary>
    bool CanAsk(Alliance alliance, Member member, long time)
    {
        if (!neighbours.Has(member.Id) || member.Since >= time) return false;
        if (member.IsAsking || member.Rank >= RankOfOfficials) return false;

        return HasPlace(alliance, member.Rank + 1);
    }

    public RemoveUnionMemberAck Remove(Player player, RemoveUnionMemberReq request)
    {
        var alliance = alliances.OpenFor(player, AlliancePermissionEnum.Kick, out var err);
        if (alliance != null) err = CheckBelow(alliance, player.Id, request.targetPlayerID);
        if (err == ErrCodeSuccess) joining.PutOut(alliance!, request.targetPlayerID, wasRemoved: true);
        return new() { errCode = err, targetPlayerID = request.targetPlayerID };
    }

    public UnionLeaderTransferAck HandOver(Player player, UnionLeaderTransferReq request)
    {
        if (alliances.OpenFor(player, AlliancePermissionEnum.LeaderTrans, out var err) is not { } alliance) return err;
        if (CheckBelow(alliance, player.Id, request.targetPlayerID).Fails(out err)) return err;

        LeadAndTell(alliance, request.targetPlayerID, ReportTemplate.NewLeader);
        return new();
    }

    /// <summary>Whoever asks leads in place of a leader who has been away for too long.</summary>
    public UnionLeaderDismissAck ReplaceLeader(Player player, UnionLeaderDismissReq request)
    {
        if (book.OpenOf(player.Id) is not { } alliance) return ErrCodePlayerNotInUnion;
        if (CheckAbsence(alliance, player).Fails(out var err)) return err;

        LeadAndTell(alliance, player.Id, ReportTemplate.LeaderReplaced);
        return new();
    }

    /// <summary>The position 0 takes away the one that the member has.</summary>
    public UnionSetOfficialAck SetOfficial(Player player, UnionSetOfficialReq request)
    {
        var alliance = alliances.OpenFor(player, AlliancePermissionEnum.UpdateGov, out var err);
        if (alliance != null) err = CheckOfficial(alliance, request);
        if (err == ErrCodeSuccess) Appoint(alliance!, request.targetID, request.official);
        return new() { errCode = err, targetID = request.targetID, official = request.official };
    }

    /// <summary>Adds the bonuses of the position that the player holds.</summary>
    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        if (book.FindOf(player.Id) is not { } alliance) return;

        foreach (var (position, holder) in alliance.Officials)
        {
            if (holder != player.Id || tables.Find<CUnionPosition>(position) is not { } row) continue;

            foreach (var bonus in row.Buff) sum.Add(bonus.Id, bonus.Val);
        }
    }

    /// <summary>Neighbours come within minutes. A player hears of it, at once or when he comes.</summary>
    public UnionMemberMessagePushAck Remind(Player player, UnionMemberMessagePushReq request)
    {
        var alliance = alliances.OpenFor(player, AlliancePermissionEnum.CheckOnline, out var err);
        if (alliance != null && alliance.Find(request.targetId) == null) err = ErrCodeTargetNotInUnion;
        if (err == ErrCodeSuccess) Call(player, alliance!, alliance!.Find(request.targetId)!);
        return new() { errCode = err, targetId = request.targetId };
    }

    void Call(Player player, Alliance alliance, Member member)
    {
        if (neighbours.Has(member.Id))
        {
            member.ComesAt = player.Now.AddSeconds(player.Random.Next(ShortestWay, LongestWay)).ToUnixTimeMilliseconds();
            player.Schedule(new MemberComes(alliance.Id, member.Id), member.ComesAt);
            return;
        }

        if (world.TryFindPlayer(member.Id) is not { } called) return;

        called.AllianceLife.CalledBy.Add(player.Id);
        if (called.Session != null) TellCalls(called);
    }

    public void OnLoggedIn(Player player, LoggedIn _) => TellCalls(player);

    void TellCalls(Player player)
    {
        var life = player.AllianceLife;
        foreach (long caller in life.CalledBy)
        {
            if (people.FindPerson(caller) is { } person)
                player.Send(new MarqueeNtf { id = "Alliance_called", args = [person.Name] });
        }

        life.CalledBy.Clear();
    }

    public void OnMemberComes(Player player, MemberComes coming)
    {
        if (book.Find(coming.AllianceId) is { } alliance) alliances.Tell(alliance);
    }

    public UnionPromotionClassOpenAck SwitchPromotion(Player player, UnionPromotionClassOpenReq request)
    {
        var alliance = ChangePromotion(player, request.unionClassCfgID, rule => rule.IsOn = request.conditionIsOpen, out var err);
        return alliance == null ? new() { errCode = err } : new() { up = AllianceFeature.RulesOf(alliance) };
    }

    public UnionPromotionPowerAck SetPromotionPower(Player player, UnionPromotionPowerReq request)
    {
        var alliance = ChangePromotion(player, request.classID, rule => rule.Power = Math.Max(0, request.power), out var err);
        return alliance == null ? new() { errCode = err } : new() { up = AllianceFeature.RulesOf(alliance) };
    }

    public UnionMemberKickOutSettingInfoAck ListAbsenceRules(Player player, UnionMemberKickOutSettingInfoReq request) =>
        book.FindOf(player.Id) is { } alliance ? new() { settings = AbsencesOf(alliance) } : new() { errCode = ErrCodePlayerNotInUnion };

    public UnionMemberKickOutSettingAck SetAbsenceRules(Player player, UnionMemberKickOutSettingReq request)
    {
        if (alliances.OpenFor(player, AlliancePermissionEnum.AutoKickOut, out var err) is not { } alliance) return err;

        foreach (var (rank, wanted) in request.settings.Where(setting => setting.Key is >= 1 and <= AbsenceRule.LastRank))
        {
            alliance.Absences[rank] =
                new AbsenceRule { IsOn = wanted.enable, Hours = Math.Max(wanted.hours, MetaConfig.Auto_Kickout_Time_Setting[0]) };
        }

        return new() { settings = AbsencesOf(alliance) };
    }

    /// <summary>
    /// Members rise to the ranks whose rule they fulfil, and who stays away too long is removed. True when something has changed.
    /// </summary>
    public bool ApplyRules(Alliance alliance)
    {
        bool hasChanged = false;
        long now = world.NowMilliseconds;
        foreach (var member in alliance.Members.Where(member => member.Rank < Member.LeaderRank).ToArray())
        {
            if (Rises(alliance, member))
            {
                GiveRank(member, member.Rank + 1);
                hasChanged = true;
            }

            if (IsAwayTooLong(alliance, member, now))
            {
                joining.PutOut(alliance, member.Id, wasRemoved: true);
                hasChanged = true;
            }
        }

        return hasChanged;
    }

    bool IsAwayTooLong(Alliance alliance, Member member, long now)
    {
        if (alliance.Absences.GetValueOrDefault(member.Rank) is not { IsOn: true } rule) return false;

        var (isOnline, lastSeen) = alliances.PresenceOf(member);
        return !isOnline && now - lastSeen >= rule.Hours * (long)TimeSpan.MillisecondsPerHour;
    }

    bool Rises(Alliance alliance, Member member)
    {
        int next = member.Rank + 1;
        if (member.IsHeldBack || next >= Member.LeaderRank) return false;
        if (alliance.Promotions.GetValueOrDefault(next) is not { IsOn: true } rule) return false;

        return alliances.PowerOf(member.Id) >= rule.Power && HasPlace(alliance, next);
    }

    /// <summary>The next in rank leads, among equals who has been there longest. False when nobody else is left.</summary>
    public bool TryReplaceLeader(Alliance alliance)
    {
        var others = alliance.Members.Where(member => member != alliance.Leader);
        if (others.OrderByDescending(member => member.Rank).ThenBy(member => member.Since).FirstOrDefault() is not { } next)
            return false;

        Lead(alliance, next.Id);
        return true;
    }

    /// <summary>Tells the alliance's players by letter who leads now, since some may be away.</summary>
    void LeadAndTell(Alliance alliance, long personId, int letter)
    {
        LetterArg[] names = [people.FindPerson(personId)?.Name ?? "", people.FindPerson(alliance.Leader.Id)?.Name ?? ""];
        Lead(alliance, personId);
        alliances.Tell(alliance);
        foreach (var player in book.PlayersIn(alliance)) mail.Send(player, letter, names);
    }

    /// <summary>
    /// Makes a member the leader. The former one gets the highest rank below, and if he wanted to close the alliance, it goes on.
    /// </summary>
    void Lead(Alliance alliance, long personId)
    {
        alliance.ClosesAt = 0;

        var former = alliance.Leader;
        var next = alliance.Find(personId)!;
        bool isPlaceBelow = next.Rank == RankOfOfficials || HasPlace(alliance, RankOfOfficials);
        int rankOfFormer = isPlaceBelow ? RankOfOfficials : next.Rank;

        GiveRank(next, Member.LeaderRank);
        GiveRank(former, rankOfFormer);
        EndOffice(alliance, personId);
    }

    /// <summary>Takes away the position that somebody may have.</summary>
    void EndOffice(Alliance alliance, long personId)
    {
        if (alliance.Officials.ContainsValue(personId)) Appoint(alliance, personId, official: 0);
    }

    void GiveRank(Member member, int rank)
    {
        member.Rank = rank;
        world.TryFindPlayer(member.Id)?.Raise(new RankChanged());
    }

    void Appoint(Alliance alliance, long personId, int official)
    {
        long former = alliance.Officials.GetValueOrDefault(official);
        alliance.Dismiss(personId);
        if (official > 0) alliance.Officials[official] = personId;

        // An entry without a position tells clients that the person has none any more.
        List<UnionOfficial> changes = [];
        if (former != 0) changes.Add(new() { playerID = former });
        changes.Add(new() { playerID = personId });
        if (official > 0) changes.Add(new() { playerID = personId, official = official });
        foreach (var player in alliances.PresentIn(alliance))
            player.Send(new UnionOfficialNtf { officials = changes });

        foreach (var player in book.PlayersIn(alliance).Where(player => player.Id == personId || player.Id == former))
            properties.Refresh(player);

        if (official > 0) TellOfOffice(alliance, personId, official);
    }

    /// <summary>Tells the alliance's players by letter who has the position now.</summary>
    void TellOfOffice(Alliance alliance, long personId, int official)
    {
        string name = people.FindPerson(personId)?.Name ?? "";
        foreach (var player in book.PlayersIn(alliance))
        {
            mail.Send(player, ReportTemplate.OfficialAppointed,
                report: new MailModule { mailModuleCfgID = OfficeModule, UnionOfficialBuff = new() { name = name, official = official } });
        }
    }

    Alliance? ChangePromotion(Player player, int rankRow, Action<PromotionRule> change, out ErrCode err)
    {
        int rank = rankRow - Member.FirstRankRow;
        var alliance = alliances.OpenFor(player, AlliancePermissionEnum.Promotion, out err);
        if (alliance != null && rank is < PromotionRule.FirstRank or > PromotionRule.LastRank) err = ErrCodeUnionClassIDError;
        if (err != ErrCodeSuccess) return null;

        change(alliance!.Promotions.GetOrAdd(rank));
        ApplyRules(alliance);
        alliances.Tell(alliance);
        return alliance;
    }

    ErrCode CheckRank(Alliance alliance, long actorId, long targetId, int rank)
    {
        if (rank is < 1 or > RankOfOfficials) return ErrCodeUnionClassIDError;
        if (CheckBelow(alliance, actorId, targetId).Fails(out var err)) return err;
        if (rank >= alliance.Find(actorId)!.Rank) return ErrCodeUnionAuthorityDenied;

        var target = alliance.Find(targetId)!;
        if (target.Rank == rank) return target.IsAsking ? ErrCodeSuccess : ErrCodeUnionClassNotChange;
        if (!HasPlace(alliance, rank)) return ErrCodeOverUnionClassMaxNum;
        return ErrCodeSuccess;
    }

    static ErrCode CheckBelow(Alliance alliance, long actorId, long targetId)
    {
        if (alliance.Find(targetId) is not { } target) return ErrCodeTargetNotInUnion;
        if (target.Rank >= alliance.Find(actorId)!.Rank) return ErrCodeUnionAuthorityDenied;
        return ErrCodeSuccess;
    }

    ErrCode CheckOfficial(Alliance alliance, UnionSetOfficialReq request)
    {
        if (request.official != 0 && tables.Find<CUnionPosition>(request.official) == null) return ErrCodeUnionOfficalWrongCfg;
        if (alliance.Find(request.targetID) is not { } target) return ErrCodeTargetNotInUnion;
        if (request.official != 0 && target.Rank != RankOfOfficials) return ErrCodeUnionAuthorityDenied;
        return ErrCodeSuccess;
    }

    /// <summary>A leader who is there isn't away, however long ago he last left.</summary>
    ErrCode CheckAbsence(Alliance alliance, Player player)
    {
        if (alliance.Leader.Id == player.Id) return ErrCodeUnionAuthorityDenied;

        var rank = tables.Find<CUnionClass>(alliance.Find(player.Id)!.RankRow);
        long needed = tables.SecondsToReplaceLeader(CastleOf(alliance.Leader.Id), rank?.ImpeachTimes ?? 0);

        var (isOnline, lastSeen) = alliances.PresenceOf(alliance.Leader);
        bool isAwayLongEnough = !isOnline && player.NowMilliseconds - lastSeen >= needed * 1000;
        return isAwayLongEnough ? ErrCodeSuccess : ErrCodeUnionImpeachmentTimeLimit;
    }

    int CastleOf(long personId) =>
        neighbours.Find(personId)?.CastleAt(world.Now) ?? world.TryFindPlayer(personId)?.Techs.CastleLevel ?? 1;

    /// <summary>The lowest rank has always one, since everybody begins there.</summary>
    bool HasPlace(Alliance alliance, int rank)
    {
        if (rank == 1) return true;

        int places = tables.Find<CUnionClass>(Member.FirstRankRow + rank)?.Num ?? 0;
        return alliance.Members.Count(member => member.Rank == rank) < places;
    }

    static Dictionary<int, UnionKickSetting> AbsencesOf(Alliance alliance)
    {
        Dictionary<int, UnionKickSetting> settings = [];
        for (int rank = 1; rank <= AbsenceRule.LastRank; rank++)
        {
            var rule = alliance.Absences.GetValueOrDefault(rank) ?? new();
            settings[rank] = new() { rank = rank, enable = rule.IsOn, hours = rule.Hours };
        }

        return settings;
    }
}

/// <summary>The player has another rank in his alliance.</summary>
sealed record RankChanged : PlayerEvent;

/// <summary>A neighbour who was reminded is there.</summary>
sealed record MemberComes(long AllianceId, long MemberId) : PlayerEvent;
