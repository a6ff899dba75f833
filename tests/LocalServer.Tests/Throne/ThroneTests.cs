namespace LocalServer.Tests;

public class ThroneTests
{
    const int Hour = 3600, Day = 24 * Hour;
    const int King = 100, Marshal = 101, Treasurer = 102;
    const int RankLetter = 17111672, GiftLetter = 17111673, KingLetter = 17111675;

    /// <summary>Makes the player strong enough to hold the throne against any enemy.</summary>
    static TestPlayer Fighter(TestPlayer player)
    {
        player.Player.Techs.Levels[Cfg.TechType.Castle] = 12;
        player.Settle(40);
        foreach (var hero in player.Player.Heroes.All)
            (hero.hp, hero.attack, hero.power) = (100_000_000, 10_000_000, 10_000_000);
        return player;
    }

    static TestPlayer Founder() => Fighter(TestPlayer.Founder());

    static ThroneCityInfo Throne(TestPlayer player) => player.Feature<ThroneFeature>().Describe(player.Player).throneInfo;

    static long Own(TestPlayer player) => player.Feature<AllianceBookFeature>().AllianceIdOf(player.Id);

    static void GoTo(TestPlayer player, ThroneActStatus status) => player.Feature<ThroneBattleFeature>().GoTo(player.Player, status);

    /// <summary>Sends the first line-up to the throne and waits until it holds it.</summary>
    static void Occupy(TestPlayer player)
    {
        Assert.Equal(ErrCodeSuccess, player.Ask(new NewTroopReq { action = MarchActOccupy, targetID = ThroneFeature.Id }).errCode);
        for (int step = 0; step < 200 && Throne(player).currOccupy?.unionID != Own(player); step++)
            player.Pass(5);
        Assert.Equal(Own(player), Throne(player).currOccupy.unionID);
    }

    /// <summary>Returns the leader of the alliance that has won the battle.</summary>
    static TestPlayer Winner()
    {
        var player = Founder();
        GoTo(player, ThroneActStatusBattle);
        Occupy(player);
        player.Pass(Hour);
        Assert.Equal((ThroneActStatusBattleAfter, Own(player)), (Throne(player).actStatus, Throne(player).owner.ID));
        return player;
    }

    static TestPlayer Crowned()
    {
        var player = Winner();
        Assert.Equal(ErrCodeSuccess, player.Ask(new KingWarSetKingReq { ID = player.Id }).err);
        return player;
    }

    [Fact]
    public void A_month_of_missed_battles_is_reported_in_one_notice()
    {
        var player = Founder();
        player.Pass(30 * Day);
        Assert.Equal(Throne(player).ToBytes(), player.Got<ActvTmplKingWarNtf>().throneInfo.ToBytes());
    }

    [Fact]
    public void The_land_around_the_throne_belongs_to_its_owner()
    {
        var player = Founder();
        var row = player.Player.Tables.All<CKingWarBuilding>()[0];
        var place = new Coord { X = row.CoordX * 1000, Z = row.CoordY * 1000 };
        Assert.Equal(UnionTerritoryType.Throne, player.Feature<LandFeature>().ClaimAt(place)!.Type);
        Assert.Equal(0, player.Feature<LandFeature>().OwnerOf(place));

        GoTo(player, ThroneActStatusBattle);
        Occupy(player);
        player.Received.Clear();
        player.Pass(Hour);
        Assert.Equal(Own(player), player.Feature<LandFeature>().OwnerOf(place));
        Assert.Equal(Own(player), player.Got<UnionLandNtf>().land.unionId);
    }

    [Fact]
    public void A_closed_alliance_loses_its_throne_and_its_king()
    {
        var player = Crowned();
        player.Send(new DisbandUnionReq());
        Assert.Equal((ThroneStatusNone, 0), (Throne(player).status, Throne(player).owner.ID));
        Assert.Equal((0, 0), (Throne(player).king.ID, player.Player.Describe().unifyInfo.kingWarOfficial));
        Assert.Equal(0, player.Got<UnionLandNtf>().land.unionId);
    }

    [Fact]
    public void The_phases_of_two_days_follow_the_clock()
    {
        var player = TestPlayer.New();
        player.Pass(Day - player.Player.NowSeconds % Day);
        List<(ThroneActStatus, long)> stages = [];
        for (int hour = 0; hour < 96; hour++)
        {
            var throne = Throne(player);
            if (stages is [] || stages[^1].Item1 != throne.actStatus)
                stages.Add((throne.actStatus, player.Player.NowSeconds % Day / Hour));
            Assert.InRange(throne.nextTs - player.Player.NowMilliseconds, 1, 2L * Day * 1000);
            player.Pass(Hour);
        }

        (ThroneActStatus, long)[] round =
        [
            (ThroneActStatusPrepare, 0), (ThroneActStatusPreheate, 0), (ThroneActStatusBattleBefore, 18), (ThroneActStatusBattle, 19),
            (ThroneActStatusBattleAfter, 20),
        ];
        Assert.Contains(string.Join(' ', round), string.Join(' ', stages));
    }

    [Fact]
    public void Holding_the_throne_for_ten_minutes_wins_it_and_ranks_are_rewarded()
    {
        var player = Founder();
        player.AssertRefused(new NewTroopReq { action = MarchActOccupy, targetID = ThroneFeature.Id }, ErrCodeKingWarStatusErr);

        GoTo(player, ThroneActStatusBattle);
        Occupy(player);
        Assert.Equal(ThroneStatusContesting, Throne(player).status);
        Assert.Equal(0, Throne(player).owner.ID);
        player.Pass(11 * 60);
        Assert.Equal((ThroneStatusOccupied, Own(player)), (Throne(player).status, Throne(player).owner.ID));

        player.Pass(50 * 60);
        Assert.Equal(player.Id, player.Ask(new RankListReq { key = new() { typ = RankTypeKingWarDamage } }).rankList[0].ID);
        var prize = Assert.Single(player.Letters(RankLetter));
        Assert.True(prize.haveAttachment);
        for (int step = 0; step < 100 && !player.Player.Lineups.All[0].IsAtHome; step++) player.Pass(10);
        Assert.True(player.Player.Lineups.All[0].IsAtHome);
    }

    [Fact]
    public void A_line_up_that_wins_a_throne_fight_after_the_battle_ended_returns_home()
    {
        var player = Founder();
        GoTo(player, ThroneActStatusBattle);
        Send();
        var march = player.Player.Marches.All[0];
        double walk = (march.Way.End - march.Way.Start) / 1000.0;
        player.Send(new RecallMarchReq { entityID = march.Id });

        const int spare = 3;
        player.Pass((Throne(player).actEndTs - player.Player.NowMilliseconds) / 1000.0 - walk - spare);
        Send();
        player.Pass(walk + 1);
        Assert.Equal(MarchStage.Fighting, player.Player.Marches.All[0].Stage);
        for (int second = 0; second < 20; second++) player.Pass(1);

        Assert.Equal((ThroneActStatusBattleAfter, MarchStage.Homeward), (Throne(player).actStatus, player.Player.Marches.All[0].Stage));
        Assert.NotEqual(ThroneStatusContesting, Throne(player).status);

        void Send() =>
            Assert.Equal(ErrCodeSuccess, player.Ask(new NewTroopReq { action = MarchActOccupy, targetID = ThroneFeature.Id }).errCode);
    }

    [Fact]
    public void Players_who_only_defended_the_throne_are_ranked_too()
    {
        var player = Founder();
        var friend = Fighter(player.Ally());
        GoTo(player, ThroneActStatusBattle);
        Occupy(player);
        friend.Send(new NewTroopReq { action = MarchActOccupy, targetID = ThroneFeature.Id });

        player.Pass(Hour);

        Assert.Empty(friend.Letters(ReportTemplate.AttackWon));
        Assert.Single(friend.Letters(RankLetter));
    }

    [Fact]
    public void Only_defenders_inside_the_throne_are_told_of_failed_attacks()
    {
        var player = Founder();
        var other = player.Ally();
        Assert.Equal(Own(player), Own(other));
        GoTo(player, ThroneActStatusBattle);
        Occupy(player);

        player.Pass(Hour);

        Assert.NotEqual(0, Held(player));
        Assert.Equal(0, Held(other));

        static int Held(TestPlayer member) =>
            member.Letters(ReportTemplate.StrongholdHeld).Count();
    }

    [Fact]
    public void A_king_appoints_officials_gives_gifts_and_moves_the_battle_and_all_of_it_is_saved()
    {
        var player = Crowned();
        var friend = player.Another().LogIn().ReachAllianceStage();
        Assert.Equal(ErrCodeSuccess, player.Ask(new KingWarSetOfficialReq { ID = friend.Id, position = Marshal }).err);
        Assert.Equal((Marshal, 200), (friend.Got<KingWarOfficalNtf>().position, friend.Got<PropNtf>().propMap[51040]));
        foreach (int gift in (int[])[1, 2, 3])
        {
            Assert.Equal(ErrCodeSuccess, player.Ask(new KingWarDistributeGiftReq { cfgID = gift, targetID = friend.Id }).err);
        }

        long before = Throne(player).nextTs;
        Assert.Equal(ErrCodeSuccess, player.Ask(new KingWarSetOffsetReq { offset = 13 }).err);

        player.Restart();
        Assert.Equal(before - 2 * Hour * 1000, Throne(player).nextTs);
        Assert.Equal(player.Id, Throne(player).king.ID);
        Assert.Equal(friend.Id, player.Ask(new KingWarOfficersReq()).officers.Find(officer => officer.position == Marshal)!.id);
        Assert.Equal([3, 2, 1], player.Ask(new KingWarGiftRecordsReq()).records.Select(record => record.cfgID));
        Assert.Equal(2, player.Ask(new KingWarGiftStateReq()).leftCount[1]);
        Assert.Equal(3, player.World.FindPlayer(friend.Id)!.Mailbox.Letters.Count(letter => letter.title.mailCfgID == GiftLetter));
        Assert.Equal([player.Id], player.Ask(new KingWarDynastiesReq()).dynasties.Select(king => king.id));
    }

    [Fact]
    public void A_neighbour_crowned_king_rewards_those_who_fought()
    {
        var player = Winner();

        player.Send(new KingWarSetKingReq { ID = NeighbourFeature.FirstId });

        Assert.True(player.Got<KingWarOfficalNtf>().position > King);
        int gifts = player.Player.Tables.All<CKingWarRreward>().Count;
        Assert.Equal(gifts, player.Letters(GiftLetter).Count());
    }

    [Fact]
    public void A_victory_fills_the_gift_chest_once_however_many_kings_are_named_afterwards()
    {
        var player = Winner();
        foreach (var lord in player.Feature<AllianceLifeFeature>().CandidatesFor(player.Alliance).Take(2).ToArray())
        {
            player.Feature<MembershipFeature>().Enter(player.Alliance, lord.Id);
            Assert.Equal(ErrCodeSuccess, player.Ask(new KingWarSetKingReq { ID = lord.Id }).err);
            player.Send(new RemoveUnionMemberReq { targetPlayerID = lord.Id });
        }

        int gifts = player.Player.Tables.All<CKingWarRreward>().Count;
        Assert.Equal(gifts, player.Letters(GiftLetter).Count());
    }

    [Fact]
    public void Permissions_amounts_and_phases_are_checked()
    {
        var player = Winner();
        var stranger = player.Another().LogIn().ReachAllianceStage();
        stranger.AssertRefused(new KingWarSetKingReq { ID = stranger.Id }, ErrCodeKingWarPermissionDenied);
        player.AssertRefused(new KingWarSetOfficialReq { ID = stranger.Id, position = Marshal }, ErrCodeKingWarPermissionDenied);
        player.AssertRefused(new KingWarSetKingReq { ID = 5 }, ErrCodePlayerNotFound);
        player.Send(new KingWarSetKingReq { ID = player.Id });

        player.AssertRefused(new KingWarSetKingReq { ID = stranger.Id }, ErrCodeKingWarKingIsExist);
        player.AssertRefused(new KingWarSetOfficialReq { ID = stranger.Id, position = King }, ErrCodeWrongParam);
        player.AssertRefused(new KingWarSetOfficialReq { ID = player.Id, position = Marshal }, ErrCodeKingWarAlreadyHasOfficial);
        stranger.AssertRefused(new KingWarDistributeGiftReq { cfgID = 1, targetID = stranger.Id }, ErrCodeKingWarPermissionDenied);
        stranger.AssertRefused(new KingWarSetOffsetReq { offset = 3 }, ErrCodeKingWarPermissionDenied);
        player.AssertRefused(new KingWarSetOffsetReq { offset = 17 }, ErrCodeWrongParam);

        player.Send(new KingWarDistributeGiftReq { cfgID = 1, targetID = stranger.Id });
        player.AssertRefused(new KingWarDistributeGiftReq { cfgID = 1, targetID = stranger.Id }, ErrCodeKingWarGiftIsReceived);
        player.Send(new KingWarDistributeGiftReq { cfgID = 1, targetID = player.Id });
        player.Send(new KingWarDistributeGiftReq { cfgID = 1, targetID = NeighbourFeature.FirstId });
        player.AssertRefused(new KingWarDistributeGiftReq { cfgID = 1, targetID = NeighbourFeature.FirstId + 1 }, ErrCodeKingWarGiftEmpty);

        GoTo(player, ThroneActStatusBattleBefore);
        player.AssertRefused(new KingWarSetOffsetReq { offset = 3 }, ErrCodeKingWarStatusErr);
        GoTo(player, ThroneActStatusBattle);
        player.AssertRefused(new KingWarSetOfficialReq { ID = stranger.Id, position = Marshal }, ErrCodeKingWarStatusErr);
        player.Player.Techs.Levels[Cfg.TechType.Castle] = 10;
        player.AssertRefused(new NewTroopReq { action = MarchActOccupy, targetID = ThroneFeature.Id }, ErrCodeKingWarOccupyLimitLevel);
    }

    [Fact]
    public void A_new_position_replaces_the_former_one_and_losing_the_throne_ends_all_positions()
    {
        var player = Crowned();
        var friend = player.Another().LogIn().ReachAllianceStage();
        player.Send(new KingWarSetOfficialReq { ID = friend.Id, position = Marshal });
        player.Send(new KingWarSetOfficialReq { ID = friend.Id, position = Treasurer });
        var officers = player.Ask(new KingWarOfficersReq()).officers;
        Assert.Equal([(King, player.Id), (Treasurer, friend.Id)],
            officers.Where(officer => officer.id != 0).Select(officer => (officer.position, officer.id)));

        // The king's alliance doesn't defend the throne, so another one takes it.
        GoTo(player, ThroneActStatusBattle);
        player.Pass(Hour);
        Assert.NotEqual(player.Id, Throne(player).king.ID);
        Assert.Equal(0, friend.Player.Describe().unifyInfo.kingWarOfficial);
        Assert.Equal("Away_throne_lost", Assert.Single(player.Ask(new PastNewsReq()).news).text);
    }

    [Fact]
    public void A_neighbour_who_leads_crowns_the_member_who_fought_hardest()
    {
        var player = Fighter(TestPlayer.InAlliance());
        GoTo(player, ThroneActStatusBattle);
        Occupy(player);
        player.Pass(Hour);

        Assert.Equal((Own(player), player.Id), (Throne(player).owner.ID, Throne(player).king.ID));
        Assert.Equal(King, player.Player.Describe().unifyInfo.kingWarOfficial);
        Assert.Single(player.Letters(KingLetter));
    }

    [Fact]
    public void A_king_who_leaves_the_alliance_loses_the_throne_and_a_new_one_is_named()
    {
        var player = Fighter(TestPlayer.InAlliance());
        long owners = Own(player);
        GoTo(player, ThroneActStatusBattle);
        Occupy(player);
        player.Pass(Hour);
        Assert.Equal(player.Id, Throne(player).king.ID);

        player.Send(new QuitUnionReq());

        Assert.Equal((owners, 0), (Throne(player).owner.ID, player.Player.Describe().unifyInfo.kingWarOfficial));
        Assert.Equal(owners, player.Feature<AllianceBookFeature>().AllianceIdOf(Throne(player).king.ID));
    }

    [Fact]
    public void A_leader_whose_king_has_left_is_told_to_name_another()
    {
        const int emptyLetter = 17111676;
        var player = Winner();
        var friend = player.Ally();
        Assert.Equal(ErrCodeSuccess, player.Ask(new KingWarSetKingReq { ID = friend.Id }).err);

        friend.Send(new QuitUnionReq());

        Assert.Single(player.Letters(emptyLetter));
        Assert.Equal(ErrCodeSuccess, player.Ask(new KingWarSetKingReq { ID = player.Id }).err);
    }

    [Fact]
    public void The_throne_shows_the_current_name_and_alliance_tag_of_its_king()
    {
        var player = Crowned();
        player.Send(new ChangeNameReq { name = "Marigold" });
        Assert.Equal("Marigold", player.Got<ActvTmplKingWarNtf>().throneInfo.king.head.name);

        player.Send(new UpdateUnionNickNameReq { name = "OAKS" });
        Assert.Equal("OAKS", player.Got<ActvTmplKingWarNtf>().throneInfo.king.unionNickname);
    }

    [Fact]
    public void Players_who_can_fight_for_the_throne_are_told_when_the_battle_is_near_and_begins()
    {
        var player = Founder();
        var beginner = player.Another().LogIn().ReachAllianceStage();
        foreach (var (status, text) in
            new[] { (ThroneActStatusBattleBefore, "Crier_throne_near"), (ThroneActStatusBattle, "Crier_throne_on") })
        {
            player.Received.Clear();
            GoTo(player, status);
            Assert.Equal(text, player.Got<MarqueeNtf>().id);
        }

        Assert.DoesNotContain(nameof(MarqueeNtf), beginner.Names);

        Assert.Equal("Crier_throne_on", player.Restart().Got<MarqueeNtf>().id);
    }

    [Fact]
    public void A_neighbour_on_the_throne_gives_gifts_after_each_victory()
    {
        var player = TestPlayer.InAlliance();
        long king = player.Alliance.Leader.Id;
        foreach (bool isNew in (bool[])[true, false])
        {
            player.Feature<CourtFeature>()
                .OnWon(player.Player, new ThroneWon(Own(player), isNew, [king, player.Id], player.Player.NowMilliseconds));
            Assert.Equal(king, Throne(player).king.ID);
            Assert.NotEmpty(player.Letters(GiftLetter));
            player.Player.Mailbox.Letters.Clear();
        }
    }

    [Fact]
    public void A_month_without_players_decides_all_battles_and_neighbours_fill_the_positions()
    {
        var player = TestPlayer.InAlliance().Restart(30 * Day);

        Assert.True(Throne(player).owner.ID > 0);
        Assert.True(Throne(player).nextTs > player.Player.NowMilliseconds);
        Assert.NotEmpty(player.Ask(new KingWarDynastiesReq()).dynasties);
        Assert.DoesNotContain(0, player.Ask(new KingWarOfficersReq()).officers.Select(officer => officer.id).Take(2));
    }

    [Fact]
    public void The_console_can_switch_to_any_phase()
    {
        var player = TestPlayer.New(development: true);
        foreach (int status in (int[])[4, 5, 1, 3])
        {
            Assert.Equal("", player.Ask(new GMReq { args = ["throne", $"{player.Id}", $"{status}"] }).errMsg);
            Assert.Equal((ThroneActStatus)status, Throne(player).actStatus);
        }
    }
}
