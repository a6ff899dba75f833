using Skeln.Map;
using static Testing.ThreeLineups;

namespace Testing;

/// <summary>The strip in which the player chooses a line-up for a march, and its information about each of them.</summary>
public sealed class LineupChoiceTests
{
    /// <summary>
    /// Uses the soldier window that is opening: sends all soldiers of the line-up to the reserve or, if it has none, fills it up.
    /// </summary>
    static void MoveAllSoldiers(PlayDriver game, int times = 1)
    {
        game.WaitFor<UIChangeSoldier>();
        game.Seconds(.5f);
        for (int clicks = 0; clicks < times; clicks++) game.Click("SaveInfo/BtnMax");
        game.Click("SaveInfo/BtnSave");
        game.Seconds(1);
    }

    [Fact]
    public void Missing_soldiers_that_the_reserve_could_replace_are_marked_while_planning_a_march() => WithThree(game =>
    {
        const string mark = "Soldiers/Edit/redPoint";
        OpenLineupChoice(game, LPlayer.I.GetMainCityPosition() + new Vector3(20, 0, 20));
        game.Click(game.All("content/LineUpItem(Clone)")[Camper]);
        game.Seconds(.3f);
        Assert.False(game.IsShown(mark));

        var (kind, count) = LineUpGameData.I.GetLineUpDataByIndex(Camper)!.soldiers.First();
        MessageMgr.Send(new LineupEditSoldiersReq { index = Camper, soldiers = { [kind] = count - 10 } });

        game.Within(5, () => game.IsShown(mark));

        game.Click("Operation/Animation/CereateLineUp");
        MoveAllSoldiers(game, times: 2);
        game.Within(5, () => !game.IsShown(mark));
        Assert.Equal(count, LineUpGameData.I.GetLineUpDataByIndex(Camper)!.soldiers[kind]);
    });

    [Fact]
    public void A_line_up_without_soldiers_is_offered_new_ones_before_it_marches() => WithThree(game =>
    {
        OpenLineupChoice(game, LPlayer.I.GetMainCityPosition() + new Vector3(20, 0, 20));
        game.Seconds(.7f);
        Assert.True(game.IsShown(MarchButton));

        game.Click("Operation/Animation/CereateLineUp");
        MoveAllSoldiers(game);
        game.Within(3, () => game.IsShown("Button/btn_gr"));
        Assert.False(game.IsShown(MarchButton));
        Tour.Add("line-up-without-soldiers");

        game.Click("Button/btn_gr");
        MoveAllSoldiers(game);
        game.Within(3, () => game.IsShown(MarchButton));
    });

    [Fact]
    public void A_line_up_that_gets_its_soldiers_on_selection_is_the_one_that_marches() => WithThree(game =>
    {
        // A window that showed a larger line-up before must not keep its values.
        PopupManager.I.ShowLayer<UIChangeSoldier>(new UIChangeSoldier.CreateData());
        game.WaitFor<UIChangeSoldier>();
        game.Back();
        game.Seconds(.6f);

        MessageMgr.Send(new LineupEditSoldiersReq { index = Camper });
        OpenLineupChoice(game, LPlayer.I.GetMainCityPosition() + new Vector3(20, 0, 20));
        game.Seconds(.7f);

        game.Click(game.All("content/LineUpItem(Clone)")[Camper]);
        MoveAllSoldiers(game);
        game.Click(MarchButton);

        game.Within(5, () => TroopOf(Camper) is { IsMoving: true });
    });

    [Fact]
    public void The_back_key_closes_the_line_up_strip_and_not_passive_overlays_above_it() => WithThree(game =>
    {
        game.Player.Send(new cspb.WatchTowerNtf { watchTowers = { [1] = 1 } });
        game.Press(MapMgr.MapCamera!.WorldToScreen(game.FindFreeSpotNearHome(8, -8, radius: 2)).XY);
        game.Seconds(1.5f);
        game.Release();
        game.Within(3, () => game.IsShown("ui4110MapPopup(Clone)/Root"));
        game.Click("ui4110MapPopup(Clone)/Root/SendTroop");
        game.Within(3, () => game.IsShown(MarchButton));

        game.Back();

        game.Within(1, () => !game.IsShown(MarchButton));
        Assert.True(WndMgr.IsUIShow<BossRedPanel>());
    });

    [Fact]
    public void Power_soldiers_and_load_are_the_same_numbers_everywhere() => WithThree(game =>
    {
        const int loadRow = 543;
        foreach (var tables in (TableSet[])[TableSet.Current, game.Player.Tables])
            tables.Get<CR8Config>(loadRow).Val = 1.15f;
        var lineup = LineUpGameData.I.GetLineUpDataByIndex(0)!;
        var (power, soldiers) = (lineup.combatPower, lineup.soldiers.Values.Sum());
        long load = game.Feature<LineupStrengthFeature>().LoadOf(game.Player, game.Player.Lineups.All[0]);
        Assert.True(load > soldiers);
        string shortPower = UIStringUtils.ExchangeValue(power, 1);

        PopupManager.I.ShowLayer<UIFormation>();
        game.WaitFor<UIFormation>();
        Assert.Equal((shortPower, $"{soldiers:N0}/{lineup.powerMax:N0}", $"{load:N0}"), (
            game.Text("Team1/labFightPower"), game.Text("Team1/labSoldierNum"), game.Text("Team1/labLoad")));

        game.Click("Team1/objBtnInfo");
        game.WaitFor<UITeamInfo>();
        Assert.Equal(($"{power:N0}", $"{soldiers:N0}/{lineup.powerMax:N0}", $"{load:N0}"), (
            game.Text("Top/Fight"), game.Text("Top/Troop"), game.Text("Top/Load")));
        PopupManager.I.ClearAllDialog();
        PopupManager.I.ClearAllLayer();
        game.Seconds(1);

        // The load is only shown for gathering and plundering.
        Look(game, game.GoldMine());
        game.Click("Button/NoPeopleGatherBtn");
        game.Seconds(1);
        Assert.Equal(($"{power:N0}", $"{load:N0}"), (game.Text("PowerBg/txt"), game.Text("GatherGrid/Load/txt")));
        Assert.Equal(soldiers, Enumerable.Range(1, 4).Sum(kind => int.Parse(game.Text($"CereateLineUp/Soldiers/Kind{kind}/Text"))));
        Tour.Add("strip-load");
        game.Click("Img/TipBtn");
        game.WaitFor<UIHeroPowerInfo>();
        Assert.Equal($"{power:N0}", game.Text("Power/PowerNum"));
        PopupManager.I.ClearAllDialog();
        game.Seconds(.5f);

        var hurt = game.Player.Lineups.All[0];
        (hurt.Wounds, hurt.HealedAt) = (.5, long.MaxValue);
        game.Feature<LineupFeature>().Notify(game.Player);
        game.Seconds(1);
        game.Click("Img/TipBtn");
        game.WaitFor<UIHeroPowerInfo>();
        Assert.Equal(($"{power / 2:N0}", $"{power / 2:N0}"), (game.Text("PowerBg/txt"), game.Text("Power/PowerNum")));
        Tour.Add("line-up-power-wounded");
        PopupManager.I.ClearAllDialog();
        hurt.HealedAt = 0;
        game.Feature<LineupFeature>().Notify(game.Player);
        game.Seconds(.5f);
        game.Click("animation/Mask");

        Look(game, game.WeakMonster());
        game.Click("ContentDetail/Image/BtnGather");
        Send(game, lineup: 0);
        var march = TroopOf(0)!.PlayerTroop!;
        Assert.Equal((power, soldiers), (march.combatPower, march.SoldiersCount.Values.Sum()));

        game.Within(60, () => game.Player.Stories.Kept.Count > 0);
        var fought = game.Player.Stories.Kept[^1].Attackers[0];
        Assert.Equal((power, soldiers), (fought.Info.combatPower, fought.Total));
    });

    [Fact]
    public void A_line_up_already_carrying_a_load_is_offered_with_its_remaining_capacity() => WithThree(game =>
    {
        const int held = 40;
        SendTo(game, LPlayer.I.GetMainCityPosition() + new Vector3(20, 0, -20), Camper);
        game.Within(30, () => TroopOf(Camper) is { IsMoving: false });
        game.Player.Marches.All[0].AddLoad([Amount.Gold(held)]);
        game.Within(5, () => TroopOf(Camper)!.PlayerTroop!.loads is [_, ..]);
        long most = game.Feature<LineupStrengthFeature>().LoadOf(game.Player, game.Player.Lineups.All[Camper]);

        Look(game, game.GoldMine());
        game.Click("Button/NoPeopleGatherBtn");
        game.Seconds(.7f);
        game.Click(game.All("content/LineUpItem(Clone)")[Camper]);

        game.Within(3, () => game.Text("GatherGrid/Load/txt") == $"{most - held:N0}");

        // If the line-up can't carry any more, the player is told why it doesn't march.
        game.Player.Marches.All[0].AddLoad([Amount.Gold(most - held)]);
        game.Click(MarchButton);
        game.Within(3, () => game.Toast == LocalizationMgr.Get("ERRCODE_marchtroopnofreeload"));
    });

    [Fact]
    public void The_power_of_a_recovering_line_up_rises_while_the_player_chooses() => WithThree(game =>
    {
        var lineup = LineUpGameData.I.GetLineUpDataByIndex(0)!;
        (lineup.combatPower, lineup.recoverTime) = (lineup.combatPowerMax / 5, GameTime.Time + 60_000);
        OpenLineupChoice(game, game.Player.City.Place!.Moved(20, -14).WorldPosition);
        game.Seconds(.7f);
        game.Click(game.All("content/LineUpItem(Clone)")[0]);

        var strength = game.All("content/LineUpItem(Clone)")[0].Get<Slider>("Cont/Slider");
        (float before, string told) = (strength.Value, game.Text("PowerBg/txt"));
        game.Within(30, () => strength.Value > before && game.Text("PowerBg/txt") != told);
        Tour.Add("strip-recovery");

        game.Click("PowerBg/CureBtn");
        game.WaitFor<UIHero_Cure>();
    });

    [Fact]
    public void The_shown_odds_account_for_soldier_type_advantages() => WithThree(game =>
    {
        const int poachers = 13330001, quacks = 13330003;
        var lineup = LineUpGameData.I.GetLineUpDataByIndex(0)!;

        // The line-up has shieldbearers.
        Assert.Equal(("An even fight", "You should win"), (ChanceAgainst(poachers), ChanceAgainst(quacks)));

        string ChanceAgainst(int foes)
        {
            const int level = 5;
            Look(game, game.Feature<WildFeature>().Place(game.Player.City.Place!, 20, foes, level, TimeSpan.FromHours(1))!);
            lineup.combatPower = lineup.combatPowerMax = game.Player.Tables.MonsterPower(foes, level) * 6 / 5;
            game.Click("ContentDetail/Image/BtnGather");
            game.Seconds(.7f);
            game.Click(game.All("content/LineUpItem(Clone)")[0]);
            game.Seconds(.3f);
            string told = game.Text("CostGrid/CostLab/txt");
            game.Click("animation/Mask");
            game.Seconds(.5f);
            return told;
        }
    });

    [Fact]
    public void The_shown_march_time_accounts_for_the_leader() => WithThree(game =>
    {
        const int lamplighter = 1005001;
        var hero = game.HeroAt(lamplighter);
        hero.level = 30;
        MessageMgr.Send(new GetHeroListReq());
        MessageMgr.Send(new LineupEditReq
        {
            list =
            [
                .. Enumerable.Range(0, 3).Select(index => new BuildHeroInfo { index = index, heroIDs = index == 0 ? [hero.heroId] : [] }),
            ],
        });
        MessageMgr.Send(new LineupQuickEditSoldiersReq());
        game.Within(5, () => LineUpGameData.I.GetLineUpDataByIndex(0) is { power: > 0, heroes: [{ cfgID: lamplighter }] });

        // The lamplighter's line-up profits from refined drums.
        const int drums = 2;
        game.Player.Refinements.Refined.Add(drums);
        game.Feature<PropertyFeature>().Refresh(game.Player);
        game.Seconds(.5f);

        var ground = game.Feature<GroundFeature>().FindFreeNear(game.Player.City.Place!.Moved(1000, 0), radius: 1, _ => true)!;
        float distance = MarchUtils.GetMarchLineLength(LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID), ground.WorldPosition);
        int told = MarchUtils.GetMarchTime(isRally: false, distance, LineUpGameData.I.GetLineUpDataByIndex(0));
        MessageMgr.Send(new NewTroopReq { action = MarchActMove, endCoord = ground });
        game.Within(5, () => game.Player.Marches.All.Count == 1);

        var way = game.Player.Marches.All[0].Way;
        Assert.InRange(told - (way.End - way.Start) / 1000, -1, 1);
        Assert.True(told < .95 * MarchUtils.GetMarchTime(isRally: false, distance, new Lineup()));
    });
}
