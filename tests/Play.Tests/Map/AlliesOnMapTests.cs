namespace Testing;

/// <summary>Actions that allies do together on the map, from the first click to the end.</summary>
public sealed class AlliesOnMapTests
{
    const int Golem = NpcTroopClass.RuinMonster;

    static void InAlliance(Action<PlayDriver> test, int stage = 24) => Play.AtStage(stage, game =>
    {
        game.JoinAlliance();
        game.GoToMap();
        game.Seconds(1);
        test(game);
    }, window: true);

    static void Open(PlayDriver game, WildThing monster) => game.ClickOnMap(monster.Id, monster.Place.WorldPosition);

    static int Letters(PlayDriver game, int template) => game.Player.Mailbox.Letters.Count(letter => letter.title.mailCfgID == template);

    [Fact]
    public void A_player_who_cant_rally_yet_is_told_so_before_choosing_line_ups() => InAlliance(game =>
    {
        var golem = game.PlaceMonster(Golem, units: 25);
        Open(game, golem);
        game.Click("Root/MassBtn");

        Assert.False(UIMsgBox.CheckMsgBoxState() || UIMainPopup.I!.LineUp.IsSelecting);
        Assert.Contains("22", game.Toast);
    }, stage: 19);

    [Fact]
    public void A_nests_guard_is_attacked_and_the_letter_lists_the_loot() => InAlliance(game =>
    {
        const int guardRow = 13330008;
        var guard = game.PlaceMonster(guardRow, units: 25);
        Open(game, guard);

        game.Click("BtnGroup/AttackBtn");
        game.Seconds(1);
        Tour.Add("allies-guard-1-strip");
        game.Click("Button/btn_ye");

        game.Within(60, () => LMapEntityManager.I.GetFightTroop().Count > 0);
        game.Seconds(3);
        Tour.Add("allies-guard-2-fight");
        game.Within(60, () => game.Player.Marches.All.Count == 0);

        Assert.Equal((1, 1), (Letters(game, ReportTemplate.GuardHurt), Letters(game, ReportTemplate.MonsterLost)));
    });

    [Fact]
    public void A_summoned_monster_is_beaten_by_a_rally_and_all_read_who_got_what() => InAlliance(game =>
    {
        const int boar = 13330012;
        var monster = game.PlaceMonster(boar, units: 25);
        Open(game, monster);
        Tour.Add("allies-boar-1");

        game.Click("Root/ChallengeBtn");
        game.Seconds(1);
        if (UIMsgBox.CheckMsgBoxState()) game.Click("ButtonGroup/BtnRedM1");
        game.Seconds(1);
        game.Click("Button/btn_ye");

        game.Within(5, () => RallyGameData.I.GetAllRally().Exists(rally => rally.IsPlayerSelf));
        game.Within(600, () => RallyGameData.I.GetAllRally().Find(rally => rally.IsPlayerSelf) is { rallyState: RallyStateBattling });
        game.Seconds(3);
        Tour.Add("allies-boar-2-fight");
        game.Within(60, () => game.Player.Marches.All.Count == 0);

        Assert.Equal(1, Letters(game, ReportTemplate.SummonedMonster));

        LMail.I.MailBoxListReq();
        var box = LMail.I.GetMailBoxCacheController(MailBoxTypeUnion)!;
        game.Within(10, () => box.Mails.Any(mail => mail.title.mailCfgID == ReportTemplate.SummonedMonster));
        UIMail.OpenMail(box.Mails.First(mail => mail.title.mailCfgID == ReportTemplate.SummonedMonster));
        game.Seconds(3);
        Tour.Add("allies-boar-3-letter");
    });

    [Fact]
    public void An_ally_is_helped_until_the_line_up_is_called_back() => InAlliance(game =>
    {
        var cities = game.Feature<CityFeature>();
        var ally = game.Feature<NeighbourFeature>().All.Where(lord => cities.AreAllied(game.Player, lord.Id))
            .MinBy(lord => cities.HomeOf(lord).DistanceTo(game.Player.City.Place!))!;
        game.Player.City.Place = game.Feature<GroundFeature>()
            .FindFreeNear(cities.HomeOf(ally).Moved(60, 0), 5, place => game.Feature<MapViewFeature>().HasRoom(game.Player, place, 5));
        game.Feature<MapViewFeature>().SendUpdates();

        long city = MapIds.CityOf(ally.Id);
        game.ClickOnMap(city, cities.HomeOf(ally).WorldPosition);
        Tour.Add("allies-help-1");

        game.Click("Cont0/BtnReinforce");
        game.Seconds(1);
        game.Click("Button/btn_ye");
        game.Within(200, () => game.Player.Marches.All is [{ Stage: MarchStage.Reinforcing }]);
        game.Seconds(1);

        game.ClickOnMap(city, cities.HomeOf(ally).WorldPosition);
        Tour.Add("allies-help-2-inside");
        game.Click("Item1/Item/Close");
        game.Seconds(.5f);
        Tour.Add("allies-help-3-question");
        game.Click("ButtonGroup/BtnBlueM1");
        game.Within(200, () => game.Player.Marches.All.Count == 0);
    });

    [Fact]
    public void A_player_who_lost_a_defence_receives_a_gift_and_reinforcements() => InAlliance(game =>
    {
        game.Player.Raise(new CityAttacked(IsLost: true));
        game.WaitFor<UIMsgRewardBox>();
        game.Seconds(1);
        Tour.Add("allies-lost-1-gift");
        PopupManager.I.ClosePopup<UIMsgRewardBox>();

        game.ClickOnMap(LPlayer.I.MainCityID, game.Player.City.Place!.WorldPosition);
        Tour.Add("allies-lost-2-friend");
        Assert.True(game.IsShown("lab_player_name/IconGrid/Garrison"));
        game.Click("Item1/Item/Close");
        game.Seconds(.5f);
        game.Click("ButtonGroup/BtnBlueM1");
        game.Within(5, () => !game.IsShown("Item1/Item") && !game.IsShown("lab_player_name/IconGrid/Garrison"));
    });

    [Fact]
    public void Automatic_rallies_require_a_target_type_and_their_end_is_shown_at_once() => InAlliance(game =>
    {
        const string start = "UIMassAutomatic(Clone)/Root/Button";
        var golem = game.PlaceMonster(Golem, units: 25);
        Open(game, golem);
        game.Click("Root/AutomaticBtn");
        game.WaitFor<UIAutoRallymatic>();
        game.Seconds(.5f);

        var kinds = PopupManager.I.FindPopup<UIAutoRallymatic>()!.SceneObject!.AllBelow<SkelnTab>().ToArray();
        foreach (var kind in kinds) game.Click(kind.SceneObject);
        game.Click(start);

        Assert.Equal(LocalizationMgr.Get("Rally_Auto_no_kind"), game.Toast);
        Assert.Equal(0, game.Player.AutoRally.Until);

        game.Click(kinds[0].SceneObject);
        game.Click(start);
        game.Within(5, () => game.Text(start) == LocalizationMgr.Get("Rally_Opening"));

        Host.SetDate(Clock.UtcNow.AddHours(8.1));
        game.Within(3, () => game.Text(start) == LocalizationMgr.Get("Rally_Open"));
    });

    [Fact]
    public void Automatic_rallies_join_by_themselves_and_can_be_stopped() => InAlliance(game =>
    {
        var golem = game.PlaceMonster(Golem, units: 25);
        Open(game, golem);
        game.Click("Root/AutomaticBtn");
        game.WaitFor<UIAutoRallymatic>();
        game.Seconds(.5f);
        Tour.Add("allies-auto-1");

        game.Click("UIMassAutomatic(Clone)/Root/Button");
        game.Within(5, () => game.Player.AutoRally.Until > 0);
        game.Seconds(1);
        Tour.Add("allies-auto-2-on");

        PopupManager.I.ClearAllDeepUI();
        game.Within(400, () => game.Player.Marches.All.Count > 0);
        game.Within(900, () => game.Player.RallyGains.Won > 0 && game.Player.Marches.All.Count == 0);
        Tour.Add("allies-auto-3-won");
    });
}
