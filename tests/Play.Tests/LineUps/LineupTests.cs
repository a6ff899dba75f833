using System.Globalization;

namespace Testing;

/// <summary>How a player creates and fills line-ups, and learns about their strength.</summary>
public sealed class LineupTests
{
    static LineUpGameData LineUps => LineUpGameData.I;

    [Fact]
    public void A_second_line_up_is_created_filled_and_explained() => Play.AtStage(23, game =>
    {
        game.Player.Lineups.Reserve = 2000;
        game.Player.Raise(new ReserveChanged());
        OpenLineups(game);
        Tour.Add("lineups-1");

        // Choose two heroes for the second line-up.
        game.Click("Team2/objHeroList/Hero0");
        game.WaitFor<UIChangeHero>();
        Tour.Add("lineups-2-heroes");
        var free = FreeHeroes(game).Take(2).ToList();
        foreach (var hero in free) game.Click(hero);
        game.Seconds(.4f);
        Tour.Add("lineups-3-chosen");

        // Visiting the tavern keeps the choice.
        game.Click("SaveInfo/BtnGoto");
        game.WaitFor<UIHero_Upgrade_RecruitHero>();
        game.Back();
        game.WaitFor<UIChangeHero>();
        game.Seconds(.5f);
        game.Click("SaveInfo/BtnSave");
        game.Within(3, () => LineUps.GetLineUpDataByIndex(1)!.heroes.Count == 2);
        game.Seconds(.6f);

        // Soldiers trained in the meantime join the reserve, and the chosen ones stay.
        game.Click("Team2/objBtnEdit");
        game.WaitFor<UIChangeSoldier>();
        game.Click("SaveInfo/BtnMax");
        int left = int.Parse(game.Text("TopBar/SoldierNum/Text"), NumberStyles.AllowThousands);
        Assert.InRange(left, 1, 1999);
        game.Player.Lineups.Reserve += 30;
        game.Player.Raise(new ReserveChanged());
        game.Within(2, () => game.Text("TopBar/SoldierNum/Text") == $"{left + 30:N0}");

        // Visiting the barracks keeps the chosen soldiers.
        string chosen = game.Text("Root/Team2/labSoldierNum");
        game.Click("TopBar/SoldierNum/Btn");
        game.WaitFor<UIEvo>();
        game.Seconds(.5f);
        game.Back();
        game.Seconds(.6f);
        Assert.Equal(chosen, game.Text("Root/Team2/labSoldierNum"));

        // A lost connection doesn't reset them either, and the power is updated once all data has arrived again.
        string power = game.Text("UIChangeSoldier(Clone)/Root/Team2/labFightPower");
        game.ResumeWithoutConnection();
        game.Seconds(.6f);
        Assert.Equal(chosen, game.Text("UIChangeSoldier(Clone)/Root/Team2/labSoldierNum"));
        Assert.Equal(power, game.Text("UIChangeSoldier(Clone)/Root/Team2/labFightPower"));

        game.Seconds(.4f);
        Tour.Add("lineups-4-soldiers");
        game.Click("SaveInfo/BtnSave");
        game.Within(3, () => LineUps.GetLineUpDataByIndex(1)!.soldiers.Values.Sum() > 0);
        game.Seconds(.6f);

        game.Click("Team2/objBtnInfo");
        game.WaitFor<UITeamInfo>();
        Tour.Add("lineups-5-strength");

        // Escape closes a hint before its window.
        game.Click("Top/BtnTip");
        game.Back();
        game.Seconds(.5f);
        Assert.False(game.IsShown("Root/Tip"));
        Assert.True(PopupManager.I.IsOnTop<UITeamInfo>());

        // A collapsed group stays collapsed when the numbers are updated.
        int all = ShownRows();
        game.Click("Sub1/Fold");
        game.Seconds(.2f);
        int folded = ShownRows();
        Assert.InRange(folded, 1, all - 1);
        EventMgr.FireEvent(TEventType.RefreshLineData);
        Assert.Equal(folded, ShownRows());
        game.Click("Sub1/Fold");
        game.Seconds(.2f);
        Assert.Equal(all, ShownRows());
        game.Click("Root/BtnClose");
        game.Seconds(.5f);

        // All windows show the values of the server's record.
        var lineup = LineUps.GetLineUpDataByIndex(1)!;
        Assert.Equal(UIStringUtils.ExchangeValue(lineup.combatPower, 1), game.Text("Team2/labFightPower"));
        Assert.Equal($"{lineup.power:N0}/{lineup.powerMax:N0}", game.Text("Team2/labSoldierNum"));

        int ShownRows() => game.All("rect/Power")[0].Children.Count(row => row.Active);
    }, window: true);

    [Fact]
    public void The_profile_leads_to_the_leaders_and_a_new_leader_keeps_the_others() => Play.AtStage(23, game =>
    {
        game.Click("Left_Top/Head/Bg/Mask/Head_q5");
        game.Click("Buttom/ArmyBtn");
        game.Within(4, () => WndMgr.IsUIShow<UICreateLineUp>());
        game.Seconds(.6f);
        Tour.Add("leaders-1");
        var before = LineUps.GetLineUpDataByIndex(0)!.heroes.ConvertAll(member => member.heroID);

        // The button above a hero disappears when the list is scrolled.
        game.Click("Content/Hero0");
        Assert.True(game.IsShown("SelectedItem/UseBtn"));
        game.Drag("Content/Hero1", new Vector2(0, 200));
        Assert.False(game.IsShown("SelectedItem/UseBtn"));

        // Escape first cancels the selection, without closing the page.
        game.Click("Content/Hero0");
        game.Back();
        Assert.False(game.IsShown("SelectedItem/UseBtn"));
        game.Click("Content/Hero0");
        game.Click("SelectedItem/UseBtn");
        game.Back();
        Assert.False(game.IsShown("Slot/Hint"));
        Assert.True(WndMgr.IsUIShow<UICreateLineUp>());

        // If the line-up has a leader, the player must confirm with a click on their slot.
        game.Click("Content/Hero0");
        game.Seconds(.3f);
        Tour.Add("leaders-2-selected");
        game.Click("SelectedItem/UseBtn");
        game.Seconds(.3f);
        Tour.Add("leaders-3-waiting");
        game.Script.Delay<LineupsNtf>(2);
        game.Click("SelectHeroPage/Slot");

        // A hero selected before the answer arrives stays selected.
        game.Seconds(1);
        game.Click("Content/Hero1");
        game.Within(4, () => LineUps.GetLineUpDataByIndex(0)!.heroes[0].heroID != before[0]);
        Assert.True(game.IsShown("SelectedItem/UseBtn"));
        Assert.Equal(before.Skip(1), LineUps.GetLineUpDataByIndex(0)!.heroes.Skip(1).Select(member => member.heroID));

        // The same works for the next leader.
        long leader = LineUps.GetLineUpDataByIndex(0)!.heroes[0].heroID;
        game.Seconds(1);
        game.Click("Content/Hero0");
        game.Click("SelectedItem/UseBtn");
        game.Click("SelectHeroPage/Slot");
        game.Within(4, () => LineUps.GetLineUpDataByIndex(0)!.heroes[0].heroID != leader);

        // An empty line-up gets its leader at once, even if the player switches tabs before the answer.
        game.Click("Tabs/tab3");
        game.Seconds(.3f);
        Assert.Empty(LineUps.GetLineUpDataByIndex(1)!.heroes);
        Tour.Add("leaders-4-empty");
        game.Click("Content/Hero0");
        game.Click("SelectedItem/UseBtn");
        game.Click("Tabs/tab1");
        game.Within(4, () => LineUps.GetLineUpDataByIndex(1)!.heroes.Count == 1);
        game.Seconds(.5f);
        Tour.Add("leaders-5-defence");
        long strength = game.Feature<DefenceFeature>().Of(game.Player.Id, game.Player.NowMilliseconds).Strength;
        Assert.Equal($"Power {strength:N0}", game.Text("DefensePage/Facts/Power"));
        game.Click("ExitBtn");
        game.Within(2, () => !WndMgr.IsUIShow<UICreateLineUp>());

        // The caller can choose the line-up to show.
        WndMgr.Show<UICreateLineUp>(new UILineUpItemData { lineUpId = 1 });
        game.Within(2, () => game.IsShown("SelectHeroPage"));
    }, window: true);

    [Fact]
    public void A_line_up_lists_all_its_speed_bonuses() => Play.AtStage(23, game =>
    {
        game.JoinAlliance();
        var (player, strength) = (game.Player, game.Feature<LineupStrengthFeature>());
        var troop = player.Lineups.All[0];
        var march = new March { Order = new(MarchActMove, 0, player.City.Place!), Way = Way.Standing(player.City.Place!, 0) };

        double gathering = strength.GatheringBonusOf(player, troop);
        double speed = game.Feature<MarchFeature>().SpeedBonusOf(player, march);
        Assert.True(gathering > 0 && speed > 0);
        Assert.Equal(gathering, ListedBonus(BuffIDInfo.Economy, "Vip_skillPro51009"), precision: 6);
        Assert.Equal(speed, ListedBonus(BuffIDInfo.Military, "skillShow51015"), precision: 6);

        double ListedBonus(BuffIDInfo[] rows, string name) =>
            rows.Single(row => row.Name == name).GetTotalBonus(strength.BonusesOf(player, troop)) / 10_000;
    });

    [Fact]
    public void A_wide_window_shows_all_five_and_the_last_can_be_filled_at_once() => Play.AtStage(50, game =>
    {
        game.Resize(1280, 1024);
        OpenLineups(game);

        game.Click("Team5/objHeroList/Hero0");
        game.WaitFor<UIChangeHero>();
        game.Click(FreeHeroes(game).First());
        game.Click("SaveInfo/BtnSave");

        game.Within(3, () => LineUps.GetLineUpDataByIndex(4)!.heroes.Exists(member => member.heroID != 0));
    });

    /// <summary>Until the answer arrives, the client doesn't know that the line-up is full.</summary>
    [Fact]
    public void A_second_click_on_a_slow_connection_sends_no_request() => Play.AtStage(23, game =>
    {
        game.Player.Lineups.Reserve = 2000;
        game.Player.Lineups.All[0].Soldiers = [];
        game.Player.Raise(new ReserveChanged());
        game.Feature<LineupFeature>().Notify(game.Player);
        OpenLineups(game);
        game.Script.Delay<LineupsNtf>(1);
        game.Script.Delay<LineupQuickEditSoldiersAck>(1);

        for (int click = 0; click < 3; click++)
        {
            game.Click("Root/BtnFill");
            game.Seconds(.2f);
        }

        game.Seconds(2);
        game.Click("Root/BtnFill");

        Assert.Single(game.Recorder.All<LineupQuickEditSoldiersReq>());
        Assert.NotNull(game.Toast);
    });

    /// <summary>Otherwise it would offer to save the previous heroes.</summary>
    [Fact]
    public void Changes_saved_on_a_slow_connection_are_shown_when_the_page_reopens() => Play.AtStage(23, game =>
    {
        const string leader = "Root/TeamHero/HeroList/HeroInfo1";
        game.Resize(1080, 1920);
        OpenLineups(game);
        OpenHeroes();
        long before = Leader();
        game.Click(leader);
        game.Script.Delay<LineupsNtf>(4);
        game.Click("SaveInfo/BtnSave");
        game.Seconds(1);
        OpenHeroes();
        Assert.Equal(before, Leader());

        game.Within(6, () => Leader() != before);
        game.Back();

        game.WaitFor<UIFormation>();

        static long Leader() => LineUps.GetLineUpDataByIndex(0)!.heroes.FirstOrDefault()?.heroID ?? 0;

        void OpenHeroes()
        {
            PopupManager.I.ShowLayer<UIChangeHero>(new UIChangeHero.CreateData { TeamIndex = 0 });
            game.WaitFor<UIChangeHero>();
            game.Seconds(1);
        }
    });

    /// <summary>Stages are won in the background while this page is open, and some award a hero.</summary>
    [Fact]
    public void A_hero_who_joins_during_the_selection_can_be_selected_too() => Play.AtStage(23, game =>
    {
        OpenLineups(game);
        game.Click("Team2/objHeroList/Hero0");
        game.WaitFor<UIChangeHero>();
        game.Seconds(.5f);
        game.Click(FreeHeroes(game).First());

        const int newcomer = 1005011;
        game.Grant(Amount.Hero(newcomer));

        game.Within(2, () => game.All("HeroListView/ScrollView/Content")[0].AllBelow<ChangeHeroItem>(inactive: false)
            .Any(item => item.heroData?.ModelId == newcomer));
        game.Click("SaveInfo/BtnSave");
        game.Within(3, () => LineUps.GetLineUpDataByIndex(1)!.heroes.Count == 1);
    });

    [Fact]
    public void A_click_on_a_locked_line_up_says_what_unlocks_it_and_selects_no_other() => Play.AtStage(30, game =>
    {
        game.Resize(1920, 1080);
        OpenLineups(game);
        game.Click("Team2/objHeroList/Hero0");
        game.WaitFor<UIChangeHero>();
        game.Seconds(.5f);

        game.Click("Teams/3");
        game.Seconds(.5f);
        Assert.Equal(game.Text("Teams/3/Closed/Text"), game.Toast);
        game.Click(FreeHeroes(game).First());
        game.Click("SaveInfo/BtnSave");

        game.Within(3, () => LineUps.GetLineUpDataByIndex(1)!.heroes.Count == 1);
    });

    static void OpenLineups(PlayDriver game)
    {
        game.Click("Menu/Skill");
        game.Seconds(1);
        game.Click("Menu/Skill");
        game.WaitFor<UIFormation>();
        game.Within(3, () => game.IsShown("Team2"));
        game.Seconds(.5f);
    }

    static IEnumerable<SceneObject> FreeHeroes(PlayDriver game) => game.All("HeroListView/ScrollView/Content")[0].AllBelow<ChangeHeroItem>()
        .Where(item => LineUps.LineUpOf(item.heroData!.HeroId) == null).Select(item => item.objBtnInfo);
}
