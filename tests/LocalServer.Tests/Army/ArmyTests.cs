using Cfg;
using static cspb.BattleformationTp;

namespace LocalServer.Tests;

public class ArmyTests
{
    const int Bowmen = 102001;
    const int Shields = 101001;

    /// <summary>A stage at which the idle chest is unlocked.</summary>
    const int ChestStage = 7;

    readonly TestPlayer player = TestPlayer.New();

    Camp Camp => player.Player.Camp;

    public static TheoryData<Func<IMessage>, ErrCode> Refusals => new()
    {
        { () => new CampComposeReq { ID = 999999 }, ErrCodeCampNotFound },
        { () => new CampComposeReq { ID = Shields }, ErrCodeCampCountNotEnough },
        { () => new CampComposeReq { ID = 102010 }, ErrCodeSoldierEraLimit },
        { () => new CampComposeReq { ID = 102015 }, ErrCodeCampWrongStar },
        { () => new CampRecycleReq { ID = Bowmen }, ErrCodeCampNotFound },
        { () => new FormationDeployReq { ID = Bowmen, pos = 4 }, ErrCodeCampSoldierNotEnough },
        { () => new FormationDeployReq { ID = Shields, pos = 0 }, ErrCodeCampWrongPos },
        { () => new FormationDeployReq { ID = Shields, pos = 49 }, ErrCodeCampWrongPos },
        { () => new FormationDeployReq { ID = Shields, pos = 1, merge = true }, ErrCodeCampWrongIDOrCount },
        { () => new FormationDeployReq { ID = 100_000_001, pos = 4 }, ErrCodeCampNotFound },
        { () => new FormationComposeReq { srcPos = 1, destPos = 1 }, ErrCodeCampWrongPos },
        { () => new FormationComposeReq { srcPos = 4, destPos = 1 }, ErrCodeCampWrongPos },
        { () => new FormationComposeReq { srcPos = 1, destPos = 48 }, ErrCodeCampWrongPos },
        { () => new FormationDismissReq { pos = 1, ID = Bowmen, merge = true }, ErrCodeCampCountNotEnough },
        { () => new FormationRecycleReq { pos = -1 }, ErrCodeCampWrongPos },
    };

    [Theory]
    [MemberData(nameof(Refusals), DisableDiscoveryEnumeration = true)]
    public void A_refusal_changes_nothing_and_resends_both_lists(Func<IMessage> request, ErrCode expected)
    {
        (Camp.Cards[Shields], Camp.Cards[102010], Camp.Cards[102015]) = (1, 2, 2);
        string before = player.SavedState();

        player.Send(request());

        Assert.Equal(["CampInfoNtf", "BattleFormationNtf"], player.Names[..^1]);
        Assert.Equal(expected, ((dynamic)player.Received[^1]).err);
        Assert.Equal(before, player.SavedState());
    }

    [Fact]
    public void A_new_player_has_three_cards_on_a_board_of_49_cells()
    {
        player.Send(new FormationInfoReq());

        var cells = player.Got<BattleFormationNtf>().info.List;
        Assert.Equal(49, cells.Count);
        Assert.Equal([-1, Bowmen, Bowmen, Bowmen, 0, 0, -1], cells[..7]);
    }

    [Fact]
    public void Equal_cards_merge_different_ones_swap_and_both_survive_a_restart()
    {
        var merge = player.Ask(new FormationComposeReq { srcPos = 1, destPos = 2 });
        Assert.True(merge.merge);
        Assert.Equal(0, merge.srcID);
        Assert.Equal(Bowmen + 1, merge.destID);
        Assert.Equal(2, player.Got<MergeInfoNtf>().IDList[102]);

        var swap = player.Ask(new FormationComposeReq { srcPos = 2, destPos = 3 });
        Assert.False(swap.merge);
        Assert.Equal(Bowmen, swap.srcID);
        Assert.Equal(Bowmen + 1, swap.destID);
        Assert.Equal([0, 0, Bowmen, Bowmen + 1], player.Restart().Player.Camp.Cells[..4]);
    }

    [Fact]
    public void A_card_placed_on_another_sends_that_one_to_the_camp_and_the_last_unit_stays()
    {
        Camp.Cards[Shields] = 1;
        player.Send(new FormationDeployReq { ID = Shields, pos = 1 });
        Assert.Equal(new() { [Bowmen] = 1 }, Camp.Cards);

        player.Send(new FormationDismissReq { pos = 2, ID = Bowmen, merge = true });
        player.Send(new FormationRecallReq());
        Assert.Equal(new() { [Bowmen] = 1, [Bowmen + 1] = 1 }, Camp.Cards);
        Assert.Equal(ErrCodeCampSoldierNotEnough, player.Ask(new FormationDismissReq { pos = 1 }).err);
    }

    [Fact]
    public void Merging_everything_continues_up_to_the_level_the_era_allows()
    {
        (Camp.Cards[Shields], Camp.Cards[102009]) = (7, 4);

        player.Send(new CampAutoComposeReq());

        Assert.Equal([101001, 101002, 101003, 102001, 102002, 102010, 102010], Camp.Cells.Where(Board.IsSoldier).Order());
        Assert.Equal(new() { [101] = 3, [102] = 10 }, player.Got<MergeInfoNtf>().IDList);
    }

    [Fact]
    public void Each_soldier_type_has_its_own_levels_and_each_new_one_is_announced_once()
    {
        Camp.BestLevels[102] = 9;
        Camp.Cards[101002] = 4;

        player.Send(new CampComposeReq { ID = 101002 });
        Assert.Equal(new() { [101] = 3 }, player.Got<MergeInfoNtf>().IDList);

        player.Send(new CampComposeReq { ID = 101002 });
        Assert.Empty(player.Received.OfType<MergeInfoNtf>());
    }

    [Fact]
    public void Recycling_in_the_camp_pays_and_sends_no_list()
    {
        Camp.Cards[Bowmen] = 2;

        player.Send(new CampRecycleReq { ID = Bowmen });

        Assert.Equal(["AssetNtf", "CampRecycleAck"], player.Names);
        Assert.Equal((44, 1), (player.Player.Assets.Gold, Camp.Cards[Bowmen]));
    }

    [Fact]
    public void Heroes_need_a_free_slot_and_must_be_of_different_types()
    {
        long[] heroes = [.. new[] { 1005001, 1005001, 1005002, 1005003 }.Select(row => player.Player.Heroes.Add(row, 1).heroId)];

        var codes = heroes.Select(id => player.Ask(new FormationDeployReq { ID = id, pos = -1 }).err);

        Assert.Equal([ErrCodeSuccess, ErrCodeCampHeroInFormationRepeat, ErrCodeSuccess, ErrCodeCampSoldierLock], codes.ToArray());
        player.Player.Raise(new HeroLost(heroes[0]));
        Assert.DoesNotContain(heroes[0], Camp.Cells);
    }

    [Fact]
    public void Linked_heroes_never_share_a_board()
    {
        long[] heroes = [.. new[] { 1005001, 1005002 }.Select(row => player.Player.Heroes.Add(row, 1).heroId)];
        foreach (long id in heroes)
        {
            foreach (var board in (BattleformationTp[])[BftDefault, BftDefense])
                player.Send(new FormationDeployReq { ID = id, pos = -1, tp = board });
        }

        player.Send(new FormationRecallReq());

        player.Player.Heroes.Find(heroes[1])!.SymbiontMajor = heroes[0];
        player.Player.Heroes.Find(heroes[0])!.SymbiontMinor = heroes[1];
        player.Send(new CampAutoComposeReq());
        player.Send(new FormationInfoReq { tp = BftDefense });

        Assert.Single(Camp.Cells, heroes.Contains);
        Assert.Single(Camp.DefenseCells, heroes.Contains);
        Assert.Equal(ErrCodeLineupSymbiontOnAdv, player.Ask(new FormationDeployReq { ID = heroes[1], pos = -1 }).err);
    }

    [Fact]
    public void The_defence_uses_the_same_cards_without_merging_and_can_be_reset()
    {
        player.Send(new FormationInfoReq { tp = BftDefense });
        var saved = player.Got<BattleFormationNtf>().info.List;

        Assert.False(player.Ask(new FormationComposeReq { srcPos = 1, destPos = 2, tp = BftDefense }).merge);
        player.Send(new FormationDismissReq { pos = 1, tp = BftDefense });
        Assert.Equal(1, player.Got<CampInfoNtf>().info.soldiers[Bowmen]);
        Assert.Empty(Camp.Cards);

        player.Send(new RevertDefenseFormationReq { Pos = [.. saved.Select(unit => unit == 0 ? Bowmen : unit)] });
        Assert.Equal(0, Camp.DefenseCells[1]);
        player.Send(new RevertDefenseFormationReq { Pos = saved });
        Assert.Equal(saved, player.Got<BattleFormationNtf>().info.List);
    }

    [Fact]
    public void A_draw_is_charged_and_lands_on_the_first_empty_cell()
    {
        var first = player.Ask(new RandomSoliderReq { id = 1 });

        Assert.Equal(["AssetNtf", "BattleFormationNtf"], player.Names[..2]);
        Assert.Equal(4, first.posList[0]);
        Assert.Equal(first.soldiers[0].ID, Camp.Cells[4]);
        Assert.Equal(1, first.LuckVal);
        player.Send(new RandomSoliderReq { id = 1 });
        Assert.Equal(ErrCodeAssetCountCoin, player.Ask(new RandomSoliderReq { id = 1 }).err);
    }

    [Theory]
    [InlineData(29, 4, ErrCodeWrongParam, 0, 0, 0)]
    [InlineData(101, 1, ErrCodeSuccess, 1, 1, 3)]
    [InlineData(101, 2, ErrCodeSuccess, 2, 1, 3)]
    [InlineData(101, 4, ErrCodeSuccess, 4, 2, 4)]
    [InlineData(100, 5, ErrCodeWrongParam, 0, 0, 0)]
    public void A_pool_charges_and_counts_several_draws_and_respects_its_levels(
        int drawsMade, int pool, ErrCode expected, int price, int lowest, int highest)
    {
        var draws = player.Player.Draws;
        HashSet<int> levels = [];
        for (int i = 0; i < 200; i++)
        {
            (draws.Count, draws.Luck) = (drawsMade, 0);
            Array.Clear(Camp.Cells);
            player.Grant([Amount.Gold(280)]);
            long gold = player.Player.Assets.Gold;
            var answer = player.Ask(new RandomSoliderReq { id = pool });

            Assert.Equal(expected, answer.err);
            Assert.Equal(drawsMade + price, draws.Count);
            Assert.Equal(70L * price, gold - player.Player.Assets.Gold);
            levels.UnionWith(answer.soldiers.Select(card => card.ID % 1000));
        }

        // All draws of the second pool have either its lowest or its highest level.
        Assert.Equal((lowest, highest), (levels.DefaultIfEmpty().Min(), levels.DefaultIfEmpty().Max()));
    }

    [Fact]
    public void A_lucky_draw_offers_three_cards_until_one_is_taken_for_free()
    {
        player.Player.Draws.Luck = 30;
        var offer = player.Ask(new RandomSoliderReq { id = 1 }).soldiers.ConvertAll(card => card.ID);

        Assert.All(offer, card => Assert.InRange(card % 1000, 4, 6)); // normal draws at this point have levels 1 to 3
        Assert.Equal(offer, player.Restart().Ask(new AdventureInfoReq()).LuckRewards.Select(card => card.ID));
        Assert.Equal(offer[2], Pick(2).soldier.ID);
        Assert.Equal((ErrCodeCampNotFound, ErrCodeAssetCountGold), (Pick(2).err, Pick(0).err));
        Assert.Equal(40, player.Player.Assets.Gold);
        Assert.Equal(1, player.Player.Eras.Tallies[Deed.Draws]);

        RandomSoliderGetLuckAck Pick(int pos) => player.Ask(new RandomSoliderGetLuckReq { pos = pos });
    }

    [Fact]
    public void Lucky_cards_are_of_three_types_once_that_many_are_unlocked()
    {
        player.Player.Progress.Stage = 5;
        for (int i = 0; i < 20; i++)
        {
            player.Player.Draws.Luck = 30;
            var offer = player.Ask(new RandomSoliderReq { id = 1 }).soldiers;

            Assert.Equal(3, offer.Select(card => card.ID / 1000).Distinct().Count());
            player.Send(new RandomSoliderGetLuckReq());
        }
    }

    [Fact]
    public void The_free_lucky_card_can_be_taken_even_if_the_camp_is_full()
    {
        Array.Fill(Camp.Cells, Shields);
        Camp.Cards[Shields] = Camp.Capacity;
        player.Player.Draws.Luck = 30;
        player.Send(new RandomSoliderReq { id = 1 });

        Assert.Equal(ErrCodeSuccess, Pick(0));
        Assert.Equal(ErrCodeFormationAndCampFull, Pick(1));

        ErrCode Pick(int pos) => player.Ask(new RandomSoliderGetLuckReq { pos = pos }).err;
    }

    [Theory]
    [InlineData(1, 3, ErrCodeSuccess, 2, 40 + 3 * 26)]
    [InlineData(1, 1000, ErrCodeSuccess, 2, 40 + 3 * 26)]
    [InlineData(1, -5, ErrCodeSuccess, 2, 40)]
    [InlineData(2, 3, ErrCodeCurrentStageNotMatch, 1, 40)]
    public void A_win_pays_by_the_servers_own_record(int stage, int kills, ErrCode expected, int nextStage, long gold)
    {
        var answer = Report(stage, pass: true, kills);

        Assert.Equal(expected, answer.errCode);
        Assert.Equal(nextStage, player.Player.Progress.Stage);
        Assert.Equal(gold, answer.coin);
    }

    [Fact]
    public void A_milestone_awards_heroes_cards_and_cells()
    {
        player.Player.Progress.Stage = 5;

        Report(5, pass: true, kills: 0);

        Assert.Equal((2, 1), (player.Player.Heroes.All.Count(), Camp.Cells.Count(unit => unit == 102004)));
        Assert.Equal(0, player.Received.OfType<BattleFormationNtf>().Last().info.List[12]);
    }

    [Fact]
    public void Past_the_last_stage_its_loot_is_paid_but_not_its_award()
    {
        player.Player.Progress.Stage = 61;

        var answer = Report(61, pass: true, kills: 1);

        Assert.Equal(40 + player.World.Tables.Get<CLevel>(60).LootArmy[0].Val, answer.coin);
        Assert.Empty(player.Player.Heroes.All);
    }

    [Fact]
    public void Lost_fights_pay_up_to_a_cap_and_automatic_ones_run_out_until_the_next_day()
    {
        player.Player.Progress.Stage = 60;

        var last = Enumerable.Range(0, 25).Select(_ => Report(60, pass: false, kills: 1000, autoFight: true)).ToArray()[^1];

        Assert.Equal((205_000, 205_040, 0), (last.GetCoinOnLose, last.coin, last.autoFight.LeftTimes));
        player.Pass(TimeSpan.SecondsPerDay);
        var info = player.Ask(new AdventureInfoReq());
        Assert.Equal((60, 0), (info.curStage, info.GetCoinOnLose));
    }

    [Fact]
    public void The_idle_chest_stops_filling_and_pays_once()
    {
        player.Reach(ChestStage).Send(new AutoCollectInfoReq());
        player.Pass(TimeSpan.SecondsPerDay);

        var awards = player.Ask(new AutoCollectGetReq()).awards;

        const int fullAfter = 12 * 3600;
        long rate = player.Player.Tables.Stage(ChestStage).Drop1;
        Assert.Equal(rate * fullAfter / 10000, awards.Single(award => award.ID == CfgConst.GoldId).val);
        Assert.Empty(player.Ask(new AutoCollectGetReq()).awards);
    }

    [Fact]
    public void A_bonus_lets_the_idle_chest_fill_for_longer()
    {
        const int storageBonus = 51003;
        var other = TestPlayer.New(TestTables.Shipped(new CVipProperty { Id = 101, BuffPropertyId = storageBonus, Value = 5000 }));
        other.Feature<GiftFeature>().Deliver(other.Player, giftId: 101001);
        other.Reach(ChestStage).Send(new AutoCollectInfoReq());
        other.Pass(TimeSpan.SecondsPerDay);

        var awards = other.Ask(new AutoCollectGetReq()).awards;

        const int fullAfter = 12 * 3600 * 3 / 2;
        long rate = other.Player.Tables.Stage(ChestStage).Drop1;
        Assert.Equal(rate * fullAfter / 10000, awards.Single(award => award.ID == CfgConst.GoldId).val);
    }

    [Fact]
    public void A_special_chapter_advances_separately_from_the_stages_and_waits_for_its_reward()
    {
        var other = TestPlayer.New(TestTables.Of(
            new CLevelSpecialChapter { Id = 1, Type = 1 }, new CLevelSpecialCustom { Id = 1001, ChapterId = 1, Formation = ["102001"] }));
        var report = new AdventureStageFinishReq { special = true, process = new() { pass = true, curStage = 1 } };

        other.Send(report);

        Assert.Equal(SpecialAdvStateClaim, other.Got<AdventureSpecialNtf>().SpecialAdv.claimStatus);
        Assert.Equal(ErrCodeSpecialWrongStatus, other.Ask(report).errCode);
        Assert.Equal(1, other.Player.Progress.Stage);
    }

    [Fact]
    public void A_special_victory_whose_notice_was_lost_is_reported_after_the_reconnect()
    {
        player.Player.Progress.Stage = 11;
        player.Send(new AdventureStageFinishReq { special = true, process = new() { pass = true, curStage = 1 } });

        Assert.Equal(1, player.Reconnect(1).Got<AdventureSpecialNtf>().SpecialAdv.maxStage);
    }

    [Fact]
    public void Automatic_play_rests_while_a_stage_is_hopeless()
    {
        player.Player.Progress.Stage = 22;
        player.Player.Progress.KnowsAutoFights = true;
        int[] left = [.. Enumerable.Range(0, 3).Select(_ => Report(22, pass: false, kills: 0).autoFight.LeftTimes)];

        Assert.Equal([20, 20, 0], left);
        Assert.Equal(20, Report(22, pass: true, kills: 0).autoFight.LeftTimes);
    }

    [Fact]
    public void Lost_special_levels_leave_automatic_play_of_the_stages_alone()
    {
        var other = TestPlayer.New(TestTables.Of(
            new CLevelSpecialChapter { Id = 1, Type = 1 }, new CLevelSpecialCustom { Id = 1001, ChapterId = 1, Formation = ["102001"] }));
        other.Player.Progress.Stage = 22;
        other.Player.Progress.KnowsAutoFights = true;
        var defeat = new AdventureStageFinishReq { special = true, process = new() { curStage = 1 } };

        var last = Enumerable.Range(0, 3).Select(_ => other.Ask(defeat)).Last();

        Assert.Equal((ErrCodeSuccess, 20), (last.errCode, last.autoFight.LeftTimes));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_player_is_told_when_automatic_fights_are_renewed_even_after_a_disconnect(bool stays)
    {
        player.Player.Progress.Stage = 22;
        player.Player.Progress.KnowsAutoFights = true;
        Report(22, pass: false, kills: 0, autoFight: true);
        Assert.Equal(19, player.Got<AdventureAutoFightNtf>().autoFight.LeftTimes);

        if (stays)
            player.Pass(TimeSpan.SecondsPerDay);
        else
            player.Reconnect(TimeSpan.SecondsPerDay);

        Assert.Equal(20, player.Got<AdventureAutoFightNtf>().autoFight.LeftTimes);
    }

    /// <summary>If runs were available before the fight, the client would start an automatic one.</summary>
    [Theory]
    [InlineData(21)]
    [InlineData(45)]
    public void Automatic_fights_unlock_in_the_first_fight_in_which_they_can_be_chosen(int stage)
    {
        player.Player.Progress.Stage = stage;
        Assert.Equal((20, 0), Runs(player.Ask(new AdventureInfoReq()).autoFight));

        player.Send(new AdventureStageStartReq { stage = stage });
        Assert.Equal((20, 20), Runs(player.Got<AdventureAutoFightNtf>().autoFight));
        Assert.Equal((20, 20), Runs(player.Restart().Ask(new AdventureInfoReq()).autoFight));

        static (int, int) Runs(AdventureAutoFight granted) => (granted.MaxTimes, granted.LeftTimes);
    }

    /// <summary>Otherwise the client would mistake the next fight, in which they are available, for the first one.</summary>
    [Fact]
    public void On_reaching_automatic_fights_the_player_is_first_told_that_none_are_left()
    {
        player.Player.Progress.Stage = 20;
        Report(20, pass: true, kills: 1);

        var told = player.Got<AdventureAutoFightNtf>().autoFight;
        Assert.Equal((20, 0, -1), (told.MaxTimes, told.LeftTimes, told.ExpireTime));
    }

    [Fact]
    public void Recalled_soldiers_are_merged_and_return_to_their_old_cells()
    {
        long hero = player.Player.Heroes.Add(1005001, 1).heroId;
        Camp.Cards[Shields] = 2;
        player.Send(new FormationDeployReq { ID = hero, pos = 9 });
        player.Send(new FormationDeployReq { ID = Shields, pos = 10 });

        player.Send(new FormationRecallReq());
        player.Send(new FormationDeployReq { ID = hero, pos = -1 });
        Assert.Equal(9, Array.IndexOf(Camp.Cells, hero));

        player.Send(new CampAutoComposeReq());
        Assert.Equal([0, Bowmen, 0, Bowmen + 1], Camp.Cells[..4]);
        Assert.Equal((hero, Shields + 1), (Camp.Cells[9], Camp.Cells[10]));
        Assert.Empty(Camp.Cards);
    }

    [Fact]
    public void Merging_all_includes_the_board_and_moves_no_unit_that_stays_on_it()
    {
        const long riders = 107005;
        long hero = player.Player.Heroes.Add(1005001, 1).heroId;
        int[] open = [.. Enumerable.Range(0, Camp.CellCount).Where(player.Player.Board().IsOpen)];
        long[] army = [Bowmen, Shields + 4, Bowmen + 2, hero, Shields];
        foreach (var (index, pos) in open.Index())
            Camp.Cells[pos] = index < army.Length ? army[index] : riders + index;
        (Camp.Cards[Bowmen], Camp.Cards[Shields + 3], Camp.Cards[Bowmen + 4]) = (1, 2, 1);

        player.Send(new CampAutoComposeReq());

        // The weakest unit has made room.
        Assert.Equal([Bowmen + 4, Shields + 5, Bowmen + 2, hero, Bowmen + 1], open.Take(army.Length).Select(pos => Camp.Cells[pos]));
        Assert.Equal(new() { [Shields] = 1 }, Camp.Cards);
        Assert.All(open.Index().Skip(army.Length), cell => Assert.Equal(riders + cell.Index, Camp.Cells[cell.Item]));
    }

    [Fact]
    public void Merging_all_a_second_time_moves_no_unit_even_if_only_the_unwanted_front_had_room()
    {
        int[] kinds = [101, 102, 105, 106, 107, 111];
        player.Player.Progress.Stage = 12;
        Camp.Front = [];
        foreach (var (index, pos) in Enumerable.Range(0, Camp.CellCount).Where(player.Player.Board().IsOpen).Index())
            Camp.Cells[pos] = 1000 * kinds[index % kinds.Length] + 1 + index / kinds.Length;
        player.Send(new CampAutoComposeReq());
        long[] once = [.. Camp.Cells];

        player.Send(new CampAutoComposeReq());

        Assert.Equal(once, Camp.Cells);
    }

    [Fact]
    public void A_soldier_left_alone_in_front_stays_alone_through_draws_and_merges()
    {
        player.Player.Progress.Stage = 6;
        Camp.Cards[Shields] = 2;
        player.Send(new FormationDeployReq { ID = Shields, pos = 4 });
        foreach (int pos in (int[])[1, 2, 3])
            player.Send(new FormationComposeReq { srcPos = pos, destPos = pos + Camp.BoardSide });

        player.Grant([Amount.Gold(1000)]);
        for (int i = 0; i < 10; i++) player.Send(new RandomSoliderReq { id = 1 });
        Assert.Equal([0, 0, 0, 0, Shields, 0, 0], Camp.Cells[..Camp.BoardSide]);

        player.Send(new CampAutoComposeReq());
        Assert.Equal(4, Enumerable.Range(0, Camp.BoardSide).Single(pos => Camp.Cells[pos] > 0));
        Assert.InRange(Camp.Cells[4], Shields + 1, Shields + 14);
    }

    /// <summary>A draw has put shieldbearers behind the bowmen.</summary>
    [Fact]
    public void Merging_all_keeps_the_strongest_shields_in_front_of_the_bowmen()
    {
        Array.Clear(Camp.Cells);
        (Camp.Cells[2], Camp.Cells[3], Camp.Cells[10], Camp.Cells[17]) = (Shields, Shields + 2, Bowmen + 2, Shields);

        player.Send(new CampAutoComposeReq());

        Assert.Equal((Shields + 2, Bowmen + 2), (Camp.Cells[3], Camp.Cells[10]));
        Assert.Equal(Shields + 1, Camp.Cells[2]);
    }

    /// <summary>Only the front row has room, which is fine for riders.</summary>
    [Theory]
    [InlineData(111001, false)]
    [InlineData(107001, true)]
    public void A_new_surgeon_is_never_placed_in_front_of_close_combat_fighters(int newcomer, bool isInFront)
    {
        player.Player.Progress.Stage = 10;
        var board = player.Player.Board();
        foreach (int pos in board.EmptyCells.ToList()) Camp.Cells[pos] = Shields;
        Camp.Cells[3] = 0;

        player.Grant([new Amount(Amount.SoldierCard, newcomer, 1)]);

        Assert.True(Camp.Cells[3] > 0);
        Assert.Equal(isInFront, Board.IsInFront(Array.IndexOf(Camp.Cells, newcomer)));
    }

    [Fact]
    public void A_new_soldier_type_takes_no_cell_needed_for_a_merge()
    {
        const long riders = 107009;
        Array.Clear(Camp.Cells);
        (Camp.Cells[1], Camp.Cells[2], Camp.Cells[9]) = (Shields, Shields, Bowmen);
        (Camp.Cards[(int)riders], Camp.Cards[Bowmen]) = (1, 1);

        player.Send(new CampAutoComposeReq());

        Assert.Equal((riders, Shields + 1, Bowmen + 1), (Camp.Cells[1], Camp.Cells[2], Camp.Cells[9]));
    }

    [Fact]
    public void Clicked_soldiers_are_placed_by_their_role_in_any_order()
    {
        player.Player.Progress.Stage = 12;
        (Camp.Cards[Shields], Camp.Cards[Bowmen]) = (1, 1);

        int bowmen = DeployedRowOf(Bowmen), shields = DeployedRowOf(Shields);

        Assert.Equal((0, 4), (shields, bowmen));

        int DeployedRowOf(int card) => player.Ask(new FormationDeployReq { ID = card, pos = -1 }).pos / Camp.BoardSide;
    }

    [Theory]
    [InlineData(1, 3)]
    [InlineData(2, 3)]
    [InlineData(3, 4)]
    [InlineData(4, 4)]
    public void A_lucky_draw_is_never_worse_than_the_best_of_its_pool(int pool, int best)
    {
        var draws = player.Player.Draws;
        for (int i = 0; i < 10; i++)
        {
            (draws.Count, draws.Pool, draws.Luck) = (200, pool, 30);
            var offer = player.Ask(new RandomSoliderReq { id = 1 }).soldiers;
            player.Send(new RandomSoliderGetLuckReq());

            Assert.All(offer, card => Assert.InRange(card.ID % 1000, best, best + 1));
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_fight_that_is_reported_again_pays_once(bool pass)
    {
        player.Player.Progress.Stage = 4;
        var report = new AdventureStageFinishReq { timestamp = 1, process = new() { curStage = 4, pass = pass, killNum = { [1] = 3 } } };
        player.Send(report);
        string after = player.SavedState();

        Assert.Equal(ErrCodeSuccess, player.Ask(report).errCode);

        Assert.Equal(after, player.SavedState());
    }

    AdventureStageFinishAck Report(int stage, bool pass, int kills, bool autoFight = false) => player.Ask(
        new AdventureStageFinishReq
        {
            autoFight = autoFight,
            process = new() { pass = pass, curStage = stage, killNum = { [1] = kills } },
        });
}
