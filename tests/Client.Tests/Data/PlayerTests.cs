using LocalServer;
using static Client.Tests.TestClient;
using static Testing.GrowthTables;

namespace Client.Tests;

public class PlayerTests
{
    static LPlayer Me => LPlayer.I;

    [Fact]
    public void One_answer_serves_all_requests_for_a_player_including_later_ones() => Run(game =>
    {
        long neighbour = NeighbourFeature.FirstId + 7;
        var records = LUnifyPlayerInfoCache.I;
        List<UnifyPlayerInfo?> got = [];
        records.Init();
        records.RequestUnifyPlayerInfo(neighbour, got.Add);
        records.RequestUnifyPlayerInfo(neighbour, got.Add);
        Assert.Empty(got);

        game.Ask(new UnifyPlayerInfosReq { targetIDs = [neighbour] });
        records.RequestUnifyPlayerInfo(neighbour, got.Add);

        Assert.Equal([neighbour, neighbour, neighbour], got.Select(record => record!.ID));
    });

    [Fact]
    public void A_new_name_shows_everywhere_and_a_refused_one_is_only_announced() => Run(game =>
    {
        var answers = Record<ChangeNameAck>(TEventType.PlayerChangeName);
        var records = LUnifyPlayerInfoCache.I;
        string shownToAll = "";
        records.Init();
        game.Ask(new UnifyPlayerInfosReq { targetIDs = [Me.PlayerID] });

        game.Ask(new ChangeNameReq { name = "Marigold" });
        records.RequestUnifyPlayerInfo(Me.PlayerID, own => shownToAll = own!.head.name);
        game.Ask(new UnifyPlayerInfosReq { targetIDs = [Me.PlayerID] });
        Hear(new ChangeNameAck { errCode = ErrCodePlayerNameLenShort, name = "x", freeChangeNameTimes = 5 });

        Assert.Equal(("Marigold", "Marigold", "Marigold"), (Me.PlayerName, Me.GetPlayerName(), Me.GetUnionPlayerName()));
        Assert.Equal("Marigold", shownToAll);
        Assert.Equal((0, 2), (Me.FreeChangeNameTimes, answers.Count));
    });

    [Fact]
    public void A_new_friend_is_removed_from_the_friend_requests() => Run(_ =>
    {
        PlayerSummary other = new() { playerId = NeighbourFeature.FirstId + 7 };
        LFriend.I.Init();
        Hear(new FriendNewApplyNtf { apply = new() { summary = other } });
        Assert.True(LFriend.I.IsApply(other.playerId));

        Hear(new FriendNewAddNtf { friend = new() { summary = other } });

        Assert.True(LFriend.I.IsFriend(other.playerId));
        Assert.Empty(LFriend.I.MyApplyList);
    });

    [Fact]
    public void A_declined_friend_request_is_no_longer_pending() => Run(_ =>
    {
        const long other = NeighbourFeature.FirstId + 7;
        LFriend.I.Init();
        LFriend.I.AddFriend(other);
        Hear(new FriendApplyAck());
        Assert.True(LFriend.I.HasRequested(other));

        Hear(new FriendApplyOptNtf { targetId = other });

        Assert.False(LFriend.I.HasRequested(other));
    });

    [Fact]
    public void Only_the_total_counts_as_a_change_of_power() => Run(_ =>
    {
        var changes = Record<long>(TEventType.PlayerPowerChange);

        Hear(new PowerNtf { powers = [new() { cfgID = PowerConst.TOTAL_POWER, val = Me.TotalPower + 500 }] });
        Hear(new PowerNtf { powers = [new() { cfgID = PowerConst.HERO_POWER, val = 7 }] });

        Assert.Equal([500, 0], changes);
    });

    [Fact]
    public void A_silenced_attack_stays_silenced_until_a_notice_lists_only_others() => Run(_ =>
    {
        Attacks(1, 2);
        foreach (long id in new[] { 1, 1, 2 }) Me.SwitchAttackData(id, false);
        Assert.False(Me.GetAttackAlertState(out int _, true));
        Assert.True(Me.GetAttackAlertState(out int count, false));
        Assert.Equal(2, count);

        Attacks();
        Attacks(2, 3);

        Assert.Equal([2], Me.CloseAttackDataLst);
        Assert.True(Me.GetAttackAlertState(out int _, true));
    });

    [Fact]
    public void A_repeated_attack_triggers_the_alert_again() => Run(_ =>
    {
        Hear(new WatchTowerNtf { watchTowers = { [1] = GameTime.Time } });
        Me.SwitchAttackData(1, false);
        Hear(new WatchTowerNtf());

        Attacks(1);

        Assert.True(Me.GetAttackAlertState(out int _, true));
    });

    [Fact]
    public void New_bonuses_replace_the_old_ones_and_missing_ones_end() => Run(_ =>
    {
        const int reserveLimit = 51038;
        var bonuses = PlayerGameData.I.PropData;
        Hear(new PropAck { propMap = { [reserveLimit] = 250, [DamageDealt] = 1500 } });
        Assert.Equal((.15, 1500), (bonuses.GetPropValue(DamageDealt, true), bonuses.GetPropValue(DamageDealt, false)));

        Hear(new PropNtf { propMap = { [reserveLimit] = 20 } });

        Assert.Equal((0, 20), (bonuses.GetPropValue(DamageDealt, true), bonuses.GetPropValue(reserveLimit, false)));
        Assert.Equal(100, Me.getPlayer()!.getAttribute()!.getProperty<long>(reserveLimit)!.get());
    });

    [Fact]
    public void Discounts_and_research_speed_are_the_players_properties() => Run(_ =>
    {
        TableSet.Current.With(new[] { 11510, 11512, 11513, 51014 }.Select(id => new CBuffProperty { Id = id, ValueType = 1 }));
        Hear(new PropNtf { propMap = { [11510] = 9000, [11512] = 1500, [11513] = 1000, [51014] = 2500 } });
        var (castle, drill) = (SkillGameData.I.MTechs[1], SkillGameData.I.MTechs[2]);

        Assert.Equal(247, drill.UpgradeCost.Single().Val);
        Assert.Equal(24, Dizi.Game.Data.BuildingTechData.I.Find(2)!.GetAllTime());

        castle.Level = 18;
        Assert.Equal(20, castle.LimitLv);
        Assert.Equal(10, castle.TrainLv);
        Assert.Equal(17, castle.MergeLv);
        Assert.False(castle.MaxLevel);
    });

    [Fact]
    public void Finished_research_is_announced_and_becomes_a_reminder() => Run(game =>
    {
        TableSet.Current.With(new CReminderTips { Id = 4, Dec = "Formation_Text_19" });
        PlayerProgressMgr.I.Init();
        var reminders = Record<PlayerProgressData>(TEventType.PlayerProgress);
        game.Player.Progress.Stage = 2;
        game.Ask(new ResearchCityTechReq { techTypeId = 1 });
        Hear(new SelfProcessNtf { tp = SelfProcessTp.SelfProc_TechComplete, args = ["1"] });
        Hear(new SelfProcessNtf { tp = SelfProcessTp.SelfProc_LineBattleOver, args = ["no number"] });
        Assert.Equal((1, 0), (Me.GetMainCityLevel(), reminders.Count));

        game.Pass(5);

        Assert.Equal(2, Me.GetMainCityLevel());
        Assert.Contains(Dizi.Game.Data.BuildingTechData.I.Find(1)!.Name, reminders.Single().des);
        Assert.Null(Dizi.Game.Data.BuildingTechData.I.GetTechLevelUpInfo(0));
    });

    [Fact]
    public void Camp_ties_form_sections_and_count_their_milestones() => Run(_ =>
    {
        var ties = new CampTiesMgr();
        TableSet.Current
            .With(new[] { 1, 1, 3, 2, 3, 4 }
                .Select((star, index) => new CArmybondage { Id = index + 1, Star = star, Num = 5, Effect = 100 }))
            .With(new CR8Config { Id = 636, Quintuple = [new() { Typ = "20", Val = 5 }, new() { Typ = "10", Val = 3 }] });
        ties.InitData();
        ties.ClearRedFlag();

        Hear(new CampTiesNtf { ties = new() { ID = 4, status = 5 } });
        Assert.Equal(
            [(3, 300, false), (4, 400, true), (5, 500, true)], ties.GetSectionDatas(2)!.Select(row => (row.Id, row.TotalAdd, row.isNew)));
        Assert.True(ties.CheckHasNew());
        Assert.False(ties.CampTieHeroReceiveAck());
        Assert.False(ties.ShowRewardRed());

        Hear(new CampTiesInfoAck { counter = { [10] = 3, [20] = 4, [30] = 9 } });
        Assert.True(ties.ShowRewardRed());
        Assert.False(ties.CanHeroClaim());
        Hear(new CampTiesRewardNtf { counter = { [10] = -1, [20] = 5 } });
        Assert.True(ties.CanHeroClaim());
        Hear(new CampTiesClaimAck());
        Assert.False(ties.ShowRewardRed());
        Assert.True(ties.CampTieHeroClaimed());

        Hear(new CampTiesUnlockAck { ties = new() { ID = 6, status = 2 } });
        Assert.Equal((5, 2), (ties.GetTieData(5)!.Progress, ties.GetTieData(6)!.Progress));
    });

    [Fact]
    public void The_arena_reports_news_and_returns_a_result_only_once() => Run(_ =>
    {
        var arena = ArenaGameData.I;
        TableSet.Current.With(new CArenaPointReward { Id = 1, Point = 50 }, new CArenaPointReward { Id = 2, Point = 100 });
        Hear(new ArenaDataNtf
        {
            historyHighScore = 99,
            scoreRewards = [1],
            battleRecords = [new() { tp = ArenaBattleTp.ABT_ChanllengeFailed }],
        });
        Assert.False(arena.CheckHaveScoreRewardCanGet());
        Assert.False(arena.CheckHaveNewRecord());

        Hear(new ArenaChallengeOverAck { score = 100, highHistory = 100 });
        Hear(new ArenaBattleRecordNtf { records = [new() { tp = ArenaBattleTp.ABT_DefendFailed }] });

        Assert.True(arena.CheckHaveScoreRewardCanGet());
        Assert.True(arena.CheckHaveNewRecord());
        Assert.NotNull(arena.ChallengeOverAck);
        Assert.Null(arena.ChallengeOverAck);
        Assert.Equal(
            CH<CArmyLvUp>.I(6)!.CombatPoints[1] + 7,
            ArenaGameData.GetArenaPlayerPower(
                [-1, 0, 102002, 100_000_000, 100_000_001, 100_000_002], new() { [100_000_001] = new() { power = 7 } }, 2));
    });

    [Fact]
    public void The_chronicle_sorts_its_rank_bands_and_a_failed_task_overrides_its_reward() => Run(_ =>
    {
        var chronicle = new ChronicleGameData();
        TableSet.Current.With(
            new CChronicle { Id = 1, SeasonId = LSeason.I.SeasonId, Count = 4, RewardId = 77 },
            new CChronicleReward { Id = 1, GroupId = 77, RankOrder = ["4", "9"], RewardId = 102 },
            new CChronicleReward { Id = 2, GroupId = 77, RankOrder = ["1", "3"], RewardId = 101 });
        chronicle.InitData();

        chronicle.UpdateChronicleData(new ServerHistory { ServerHistotyCfgId = 1, Porcess = 1, RewardStatus = 1, ServerHistoryStatus = 3 });

        var chapter = chronicle.GetShowData()[0];
        Assert.Equal((.25f, ChronicleStatusEnum.Fail, -1), (chapter.processValue, chapter.status, chapter.lastTime));
        Assert.Equal((3, 20), (chronicle.GetFirstRankReward(77)!.maxRank, chronicle.GetFirstRankReward(77)!.cfgRewards![0].Val));
    });

    /// <summary>Announces attacks that arrive in a minute.</summary>
    static void Attacks(params long[] ids) =>
        Hear(new WatchTowerNtf { watchTowers = ids.ToDictionary(id => id, _ => GameTime.Time + 60_000) });
}
