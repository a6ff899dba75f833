/*
 * Checks the values that message classes compute from their decoded fields: positions, locks,
 * troop groups, building states, rewards and buffs. Most tests build a message by hand, put the
 * few configuration rows it needs into the static TableSet.Current, and compare the computed
 * members. Tests that depend on tables or game time run inside Stage.Run, and those that depend on
 * who the player is go through AsMember, which wraps it.
 */
using Occupation = UI.BuildingOccupyStateEnum;

namespace Client.Tests;

/// <summary>Members that the message classes add to their fields.</summary>
public class MemberTests
{
    /// <summary>
    /// AsMember makes the local player Me of union Mine; Theirs is a union the player doesn't
    /// belong to.
    /// </summary>
    const long Me = 7, Mine = 70, Theirs = 80;

    /// <summary>
    /// A troop that marches five seconds east and then five north, starting at second 100. Its stored position for standing still is
    /// somewhere else.
    /// </summary>
    static EntityInfo Marching(float speed = 2) => new()
    {
        position = new()
        {
            position = new() { X = 1500, Z = -2250 },
            move = new()
            {
                startCoord = new(),
                startTime = 100_000,
                path = [new()
                {
                    // Coordinates are in thousandths, so this leg is 10 units and takes 5 seconds
                    // at speed 2. The next leg is 20 units at speed 4, another 5 seconds.
                    endCoord = new() { X = 10_000 },
                    speed = speed,
                }, new() { endCoord = new() { X = 10_000, Z = 20_000 }, speed = 4 }],
            },
        },
    };

    /// <summary>
    /// Before the start the entity waits at the first point. At 107,900 the 7.9 elapsed seconds
    /// count as 7, which is 2 seconds into the second leg: 2 * 4 = 8 north. At 110,000 the march is
    /// over and the stored position applies, 1500 and -2250 in thousandths. Speed 0 must not divide
    /// by zero and leaves the entity at the start.
    /// </summary>
    [Theory]
    [InlineData(50_000, 2, 0, 0)]
    [InlineData(105_000, 2, 10, 0)]
    [InlineData(107_900, 2, 10, 8)]
    [InlineData(110_000, 2, 1.5f, -2.25f)]
    [InlineData(110_000, 0, 0, 0)]
    public void An_entity_moves_along_its_path_in_whole_seconds(long now, float speed, float x, float z) =>
        Assert.True(Vector3.Distance(new(x, 0, z), Marching(speed).PositionAt(now)) < 1e-4f);

    [Fact]
    public void Path_times_are_exact_or_rounded_down_for_each_leg() => Stage.Run(() =>
    {
        // At speed 4 the first leg takes 2.5 seconds, which makes the two results differ: the
        // exact list holds 2500 and 7500 ms from the start, while the rounded times fall on whole
        // seconds. MoveEndTime keeps the half second.
        var entity = Marching(speed: 4);
        List<float> exact = [];

        Assert.Equal(entity.GetMovingPath(exact), entity.GetMovePointsAndTimes(out var rounded));

        Assert.Equal([2500, 7500], exact);
        Assert.Equal([100_000, 102_000, 107_000], rounded!);
        Assert.Equal(107_500, entity.MoveEndTime);
        // Without a march the end time is the present and there are no points to return.
        entity.position.move = null;
        Assert.Equal((GameTime.Time, null), (entity.MoveEndTime, entity.GetMovePointsAndTimes(out _)));
    });

    [Fact]
    public void A_lock_survives_decoding_and_passes_to_the_next_record()
    {
        var older = new EntityInfo { IsLocked = true };
        // An empty stream carries no fields, so decoding it must leave the lock as it was.
        older.Decode(new CodedInputStream([]));
        // The second record sets its own lock to false, to show that merging overrides even an
        // explicit value.
        EntityInfo[] newer = [new(), new() { IsLocked = false }];

        foreach (var entity in newer) entity.MergeLocalStates(older);

        Assert.All(newer, entity => Assert.True(entity.IsLocked));
        // The state object itself is handed on, so both records refer to the same one.
        Assert.Same(older.LocalStates, newer[0].LocalStates);
    }

    [Fact]
    public void The_building_view_follows_the_entity()
    {
        var entity = new EntityInfo { property = new() { fort = new() { armor = 1 } } };
        var view = entity.BuildingInfo;
        Assert.Equal(1, (int)view.armor);
        Assert.True(view.CanAttack);
        Assert.False(entity.FortressInfo!.CanAttack);

        // The view was taken while the entity was a fort. It has to read through to the entity at
        // each access, or it would still show armor 1 and a fort after this replacement.
        entity.property = new() { flag = new() { armor = 2 } };
        // Written through the general view, the state must reach the entity's own flag, where
        // FlagInfo reads it.
        entity.BuildingInfo.state = FortStateBeAttacking;

        Assert.Equal(2, (int)view.armor);
        Assert.Null(view.FortInfo);
        Assert.True(entity.FlagInfo!.ShowFireEffect);
    }

    /// <summary>
    /// Small troops get one model per 50 soldiers or part of it: 50 gives 1 and 51 gives 2. Large
    /// ones get fewer than that, as 1801 gives 16 and not 37. The kind matters as well: a rally of
    /// 1650 shows more models than a player troop of 1801, and scouts show none.
    /// </summary>
    [Theory]
    [InlineData(50, MapUnitPlayerTroop, 1)]
    [InlineData(51, MapUnitPlayerTroop, 2)]
    [InlineData(1801, MapUnitPlayerTroop, 16)]
    [InlineData(1650, MapUnitRallyTroop, 18)]
    [InlineData(5000, MapUnitNpcTroop, 4)]
    [InlineData(10, MapUnitScoutTroop, 0)]
    public void Soldiers_are_shown_as_a_few_models(int soldiers, MapUnitType kind, int models) =>
        Assert.Equal(models, SoldierHelper.GetDisplayCount(soldiers, kind));

    [Fact]
    public void A_decoded_troop_is_grouped_and_shown_by_its_rows() => Stage.Run(() =>
    {
        TableSet.Current = TestTables.Of(
            new CSoldier { Id = 20003, Category = 2, Lvl = 3, DisplayOrder = 1 },
            new CSoldier { Id = 20005, Category = 2, Lvl = 5, DisplayOrder = 2 },
            new CSoldier { Id = 10009, Category = 1, Lvl = 9 },
            new CR8Soldier { Id = 20003 },
            new CR8Soldier { Id = 20005 },
            new CR8Soldier { Id = 10009 },
            new CR8Soldier { Id = 10050 });
        var troop = new TroopInfo
        {
            soldiers = [new() { cfgID = 20003, curNum = 10 }, new() { cfgID = 20005, curNum = 20 }, new() { cfgID = 10009, curNum = 25 }],
        };

        // The single largest row is 10009 with 25, but the two rows of category 2 total 30, and
        // 20005 is the larger of those.
        Assert.Equal(20005, troop.FindMaxCountSoldier());
        Assert.Equal([(10009, 25), (20003, 10), (20005, 20)], troop.GetDisplaySoldiers().Select(model => (model.ID, model.SoldierCount)));
        Assert.Equal(55, troop.SoldierCount);
        // The value assigned to CfgID isn't what cfgID holds afterwards: 10105 is turned into
        // 10050, an id that only CR8Soldier has here.
        Assert.Equal(10050, new TroopSoldier { CfgID = 10105 }.cfgID);
    });

    /// <summary>
    /// The training level is added to the troop's own: 20 + 2 = 22. A sum below the minimum, such
    /// as -3 + 2 = -1, is raised to it, and the minimum depends on the troop id: 1 for the first,
    /// 10 for the other.
    /// </summary>
    [Theory]
    [InlineData(1, -3, 1)]
    [InlineData(13330005, -3, 10)]
    [InlineData(13330005, 20, 22)]
    public void A_dynamic_troop_grows_with_the_player(int id, int level, int expected) => Stage.Run(() =>
        Assert.Equal(expected, new NpcTroopInfo { npcTroopID = id, level = level, dynamic = true }.LevelFor(trainLevel: 2)));

    [Fact]
    public void Rallies_still_to_join_come_first_and_the_players_own_last() => AsMember(() =>
    {
        static Rally Rally(long begin, params long[] players) =>
            new()
            {
                rallyBeginTS = begin,
                troops = [.. players.Select(id => new RallyTroopDetail { ownerID = id, name = $"Player {id}" })],
            };
        // Begin times alone would give 50, 100, 400, 500. The two rallies without the player move
        // to the front and stay in time order, then comes the one joined behind player 8, then the
        // player's own. The last rally has no troops at all, which the comparer has to cope with.
        List<Rally> rallies = [Rally(50, Me), Rally(100, 8, Me), Rally(500, 8), Rally(400)];

        rallies.Sort(new RallyComparer());

        Assert.Equal([400, 500, 100, 50], rallies.Select(rally => rally.BeginTime));
    });

    /// <summary>
    /// An id of 0 means no union. The march follows the attacker if there is one and otherwise the
    /// holder: Gather for the player's union, Attack for another, Occupy for nobody. The occupy
    /// state leaves Battle only when one of the two unions holds the building and the other attacks
    /// it.
    /// </summary>
    [Theory]
    [InlineData(0, 0, MarchActOccupy, Occupation.Battle)]
    [InlineData(0, Mine, MarchActGather, Occupation.Battle)]
    [InlineData(0, Theirs, MarchActAttack, Occupation.Battle)]
    [InlineData(Mine, 0, MarchActGather, Occupation.Battle)]
    [InlineData(Mine, Theirs, MarchActAttack, Occupation.SelfOccupy)]
    [InlineData(Theirs, 0, MarchActAttack, Occupation.Battle)]
    [InlineData(Theirs, Mine, MarchActGather, Occupation.OtherOccupy)]
    public void The_state_of_a_contested_building_depends_on_its_holder_and_its_attacker(
        long holder, long taker, MarchAct march, Occupation state) => AsMember(() =>
    {
        var owner = new OwnerInfo { ID = holder };
        var currOccupy = new UnionSimpleInfo { unionID = taker };
        // An occupation with an attacker must end in the future to count as running; without one
        // there is no end time.
        long end = taker == 0 ? 0 : GameTime.Time + 1000;
        var city = new CentralCityInfo { owner = owner, currOccupy = currOccupy, occupyEndTs = end };
        var throne = new ThroneCityInfo { owner = owner, currOccupy = currOccupy, occupyEndTs = end };
        city.status = CentralCityStatusContesting;
        throne.status = ThroneStatusContesting;

        Assert.Equal((march, state), (city.BuildingMarchAct, city.BuilingOccupyState));
        Assert.Equal(march == MarchActGather, throne.IsDefendedByUs);
        // Until its activity status is Battle, a contested throne reports Peace and turns Gather
        // into Occupy. Afterwards its state matches the city's.
        Assert.Equal(
            (march == MarchActAttack ? march : MarchActOccupy, Occupation.Peace), (throne.BuildingMarchAct, throne.BuildingOccupyState));
        throne.actStatus = ThroneActStatusBattle;
        Assert.Equal(state, throne.BuildingOccupyState);
    });

    [Fact]
    public void The_gold_of_a_central_city_is_extrapolated_from_its_troops() => Stage.Run(() =>
    {
        static CCityTroop Troop(long from, long to) =>
            new() { gatherTime = GameTime.Time + from, endTime = GameTime.Time + to, load = 1100, asset = 100 };

        var city = new CentralCityInfo
        {
            storedGold = 5,
            troops = [Troop(-500, 1500), Troop(-3000, -1000), Troop(100, 200), Troop(-9, -9)],
        };

        // Each troop gains load - asset = 1000 over its gathering time. The first is 500 of 2000
        // through, giving 250, and the second has finished, giving 1000. The third hasn't begun,
        // and the last has a duration of zero, so both add nothing.
        Assert.Equal(5 + 250 + 1000, city.GetAllTroopGatherCount());
    });

    [Fact]
    public void Only_unclaimed_era_gifts_are_offered() => Stage.Run(() =>
    {
        // GiftName has one entry more than the other lists: its first name is for the free gift,
        // so gift 12 at index 1 takes price "2", picture "b" and the name at index 2.
        static CChapterReward Row(int id) =>
            new() { Id = id, GiftId = [11, 12], GiftName = ["free", "first", "second"], BG = ["a", "b"], OriginalPrice = ["1", "2"] };
        TableSet.Current = TestTables.Of(Row(0), Row(1), Row(2));
        // Only era 2 has something left to buy, gift 12. Era 1 has claimed everything and counts
        // as -1, and era 9 has no row.
        var eras = new EraInfo
        {
            list = [new() { ID = 0 }, new() { ID = 1, claimed = [1, 11, 12] }, new() { ID = 2, claimed = [11] }, new() { ID = 9 }],
        };

        eras.FreshGiftRed();
        Assert.Equal((1, -1, 1), (eras.TotalGiftRedCount(), eras.EraGiftRedCount(1), eras.EraGiftRedCount(2)));
        Assert.Equal([new EraInfo.GiftBG(12, "2", "b", "second")], Assert.Single(eras.GetEraGiftCanBuy()).GiftBGInfo);

        // The red mark and the list of gifts to buy are kept apart, so each needs its own update.
        eras.UpdateGiftRed(2);
        eras.UpdateGiftCanBuy(2, 12);
        Assert.Equal((0, 0), (eras.TotalGiftRedCount(), eras.GetEraGiftCanBuy().Count));
    });

    [Fact]
    public void After_the_last_chapter_everything_counts_as_claimed() => Stage.Run(() =>
    {
        TableSet.Current = TestTables.Of(
            new CChapterReward { Id = 2 }, new CChapterQuest { Id = 20, ChapterID = 2, Count = 4 },
            new CChapterQuest { Id = 10, ChapterID = 1 });
        // Chapter 3 lies past the last row, 2. Take steps back to chapter 2 and rebuilds its
        // quests from the table with status equal to the required Count, so nothing is left to
        // reward. Quest 10 belongs to chapter 1 and stays out.
        var chapter = new ChapterQuestInfo { curChapterID = 3, isUnlock = true, chapterQuests = [new() { state = QuestStateFinish }] };
        Assert.True(chapter.CanRewardChapter);

        ChapterTaskGameData.I.Take(chapter);
        Assert.Equal((2, 2), (chapter.curChapterID, chapter.Config?.Id));
        Assert.False(chapter.CanRewardChapter);
        Assert.Equal([(20, 4L)], chapter.chapterQuests.Select(quest => (quest.cfgID, quest.status)));
        Assert.Null(new ChapterQuestInfo { curChapterID = 1 }.Config);
    });

    [Fact]
    public void Report_buffs_are_summed_by_row_with_fractions_scaled() => Stage.Run(() =>
    {
        TableSet.Current = TestTables.Of(
            new CBuffContrast { Id = 1, BuffId = [5, 6] }, new CBuffContrast { Id = 2, BuffId = [9] },
            new CBuffProperty { Id = 5, ValueType = 1 });
        // Buff 5 has ValueType 1, so 2500 counts as 0.25; buff 6 has no property row and counts as
        // a plain 3. The extra entry of value 1 must not show in the sum of 3.25. Row 2 still
        // appears, with 0, though the side has no buff 9.
        var side = new MCBBBuffInfo { buffs = [new() { ID = 5, Value = 2500 }, new() { ID = 5, Value = 1 }, new() { ID = 6, Value = 3 }] };

        Assert.Equal(new() { [1] = 3.25f, [2] = 0 }, side.GetBuffDic());
    });

    /// <summary>
    /// The array under "x" isn't a text and is left out, so two translations remain. Both "null"
    /// and an empty string must give an empty collection instead of null or an exception.
    /// </summary>
    [Theory]
    [InlineData("""{"en":"Hi","de":"Hallo","x":[1]}""", 2)]
    [InlineData("null", 0)]
    [InlineData("", 0)]
    public void The_translations_of_a_post_are_read_from_its_json(string json, int count) => Stage.Run(() =>
        Assert.Equal(count, new UnionMessageBoard { expandData = json }.ContentTranslated.Count));

    /// <summary>
    /// LPlayer.I is shared by the tests, so the identity is cleared even when an assertion fails;
    /// otherwise later tests would run as this player. The name has the form that the rally test
    /// gives its troops.
    /// </summary>
    static void AsMember(Action test) => Stage.Run(() =>
    {
        LPlayer.I.PlayerID = Me;
        LPlayer.I.PlayerName = $"Player {Me}";
        LPlayer.I.UnionID = Mine;
        try
        {
            test();
        }
        finally
        {
            LPlayer.I.PlayerID = 0;
            LPlayer.I.PlayerName = "";
            LPlayer.I.UnionID = 0;
        }
    });
}
