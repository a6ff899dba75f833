using static Testing.ThreeLineups;

namespace Testing;

/// <summary>Targets of marches: what the player can find out about them, and what happens if they change in the meantime.</summary>
public sealed class MarchTargetTests
{
    const int Golem = NpcTroopClass.RuinMonster, NestGuard = 13330006;

    static void LookAtCity(PlayDriver game, Neighbour lord)
    {
        var place = game.Feature<CityFeature>().HomeOf(lord).WorldPosition;
        RMap.JumpIntoTargetPosition(place.X, place.Z, null, forceMoving: false);
        game.Within(10, () => RMapEntityManager.I.GetEntity(MapIds.CityOf(lord.Id)) != null);
        game.Seconds(1);
        game.ClickOnMap(MapIds.CityOf(lord.Id));
        game.Seconds(1.5f);
    }

    [Fact]
    public void A_scout_report_about_a_line_up_says_so() => WithThree(game =>
    {
        game.Within(600, () => Standing() != null);
        var target = Standing()!;
        game.ClickOnMap(target.ID, target.CurrentPosition);
        Tour.Add("scout-line-up-1-orders");
        game.Click(game.All("oushu")[0].Children.First(button => button.Active));
        game.Seconds(.7f);
        Tour.Add("scout-line-up-2");
        if (game.IsShown("ButtonGroup/BtnGreenM1")) game.Click("ButtonGroup/BtnGreenM1");
        game.WaitFor<UIInvestigationResults>();
        game.Seconds(1);
        Tour.Add("scout-line-up-3-report");
        Assert.Equal(LocalizationMgr.Get("Map_Scout_Lineup"), game.Text("Content/Title1/Text"));

        // The hero is shown with the level that the scout saw.
        int level = game.Player.ScoutReports.Latest[target.ID].heroes[0].level;
        game.Click("DefensiveForce/HeroItem");
        game.WaitFor<HeroInfoPreview>();
        Assert.StartsWith($"{UIHeroNewUtils.LevelText(level)} ", game.Text("Top/NameText"));
        Tour.Add("scout-line-up-3-hero");

        // The letter about the scouting has the same report.
        game.Player.Raise(new ScoutReportFiled(target.ID));
        PopupManager.I.ClearAllDeepUI();
        LMail.I.MailBoxListReq();
        var box = LMail.I.GetMailBoxCacheController(MailBoxTypeReport)!;
        game.Within(10, () => box.Mails.Any(mail => mail.title.mailCfgID == ReportTemplate.Scouted));
        UIMail.OpenMail(box.Mails.First(mail => mail.title.mailCfgID == ReportTemplate.Scouted));
        game.Seconds(1);
        Tour.Add("scout-line-up-4-letter");
        Assert.Equal(LocalizationMgr.Get("Map_Scout_Lineup"), game.Text("mail_scout_troops(Clone)/Title/Text"));

        static EntityInfo? Standing() => LMapEntityManager.I.FindEntityInView(entity =>
            entity is { PlayerTroop: not null, IsPlayerSelfOwned: false, IsMoving: false });
    });

    [Fact]
    public void An_attack_from_a_scout_report_finds_a_city_out_of_view() => WithThree(game =>
    {
        var cities = game.Feature<CityFeature>();
        var home = game.Player.City.Place!;
        var lord = game.Feature<NeighbourFeature>().All.Where(lord => !cities.AreAllied(game.Player, lord.Id))
            .OrderBy(lord => cities.HomeOf(lord).DistanceTo(home)).First(lord => cities.HomeOf(lord).DistanceTo(home) > 400);
        MessageMgr.Send(new NewScoutReq { targetID = MapIds.CityOf(lord.Id) });
        game.WaitFor<UIInvestigationResults>();
        Assert.Null(LMapEntityManager.I.GetEntityInfo(MapIds.CityOf(lord.Id)));

        game.Click("ButtonGroup/btn_attack");
        game.Within(5, () => UIMainPopup.I!.LineUp.IsSelecting);
        game.Seconds(.7f);
        var city = LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID);
        float way = MarchUtils.GetMarchLineLength(city, cities.HomeOf(lord).WorldPosition);
        int seconds = MarchUtils.GetMarchTime(isRally: false, way, LineUpGameData.I.GetLineUpDataByIndex(0));
        Assert.Equal(UIStringUtils.SecondsToFormatTime(seconds), game.Text("Button/BG/TimeText"));
    });

    [Fact]
    public void Declining_to_give_up_the_shield_returns_to_the_citys_window() => WithThree(game =>
    {
        var home = game.Player.City.Place!;
        LookAtCity(game, game.Feature<NeighbourFeature>().All.MinBy(lord => game.Feature<CityFeature>().HomeOf(lord).DistanceTo(home))!);
        Assert.True(LPlayer.I.ShieldOpen);

        game.Click("Cont1/BtnReinforce");
        game.Click("ButtonGroup/BtnBlueM1");
        game.Click("Cont1/BtnReinforce");
        Assert.False(UIMainPopup.I!.LineUp.IsSelecting);

        game.Click("ButtonGroup/BtnRedM1");
        game.Within(2, () => UIMainPopup.I.LineUp.IsSelecting && !WndMgr.IsUIShow<UIPlayerOtherCityPopup>());
    });

    [Fact]
    public void A_monster_with_an_open_window_can_be_attacked_once_the_previous_level_is_beaten() => WithThree(game =>
    {
        int band = game.Feature<WildFeature>().Bands[2].Id;
        int beaten = game.Player.Hunts.Best.GetValueOrDefault(band);
        Look(game, game.PlaceMonster(band, units: 20, level: beaten + 2));
        game.Within(3, () => game.IsShown("ContentDetail/Tip"));

        game.Player.Send(new KillOrderNtf { order = new() { [band] = beaten + 1 } });
        game.Within(2, () => !game.IsShown("ContentDetail/Tip"));

        game.Click("ContentDetail/Image/BtnGather");
        game.Within(2, () => UIMainPopup.I!.LineUp.IsSelecting);
    });

    [Fact]
    public void No_order_is_sent_to_a_target_that_has_changed_meanwhile() => WithThree(game =>
    {
        var wild = game.Feature<WildFeature>();
        var cities = game.Feature<CityFeature>();
        var home = game.Player.City.Place!;
        var mine = game.GoldMine();
        var monster = game.WeakMonster();
        var lord = game.Feature<NeighbourFeature>().All.MinBy(lord => cities.HomeOf(lord).DistanceTo(home))!;
        long city = MapIds.CityOf(lord.Id);

        // The target changes while its window is open.
        Look(game, monster);
        wild.Remove(monster);
        Expect("ERRCODE_entitynotfound", () => !WndMgr.IsUIShow<UINpcTroopPopup>());

        foreach (var (band, window) in ((int, Type)[])[(Golem, typeof(UIRallyBattleNpcPop)), (NestGuard, typeof(UIDragonNestGuardPopup))])
        {
            var target = wild.Place(home, 20, band, 1, TimeSpan.FromHours(1))!;
            Look(game, target);
            Assert.NotNull(PopupManager.I.FindPopup(window));
            wild.Remove(target);
            Expect("ERRCODE_entitynotfound", () => PopupManager.I.FindPopup(window) == null);
        }

        LookAtCity(game, lord);
        Shield(true);
        game.Within(5, () => LMapEntityManager.I.GetEntityInfo(city)!.PlayerCity!.ShieldOpen);
        game.Click("Cont1/BtnReinforce");
        Assert.Equal(LocalizationMgr.Get("TIP_cant_attack_shield"), game.Toast);
        game.Click("TitleBar/CloseBtn");

        // The target changes while the player chooses a line-up.
        Shield(false);
        game.Within(5, () => !LMapEntityManager.I.GetEntityInfo(city)!.PlayerCity!.ShieldOpen);
        Choose(city, MarchActAttack);
        Shield(true);
        Expect("TIP_cant_attack_shield", () => !UIMainPopup.I!.LineUp.IsSelecting);

        Look(game, mine);
        game.Click("Button/NoPeopleGatherBtn");
        game.Seconds(.5f);
        wild.Keep(wild.Find(mine.Id)! with { Visitor = new(game.Player.Id, 1) });
        Expect("ERRCODE_gatherhastroop", () => !UIMainPopup.I!.LineUp.IsSelecting);

        Assert.Empty(game.Recorder.All<NewTroopReq>());

        void Shield(bool isUp)
        {
            cities.Change(lord.Id, state => isUp ? state.WithShield(game.Player.NowMilliseconds, TimeSpan.FromHours(1)) : new());
            game.Feature<MapViewFeature>().SendUpdates();
        }

        void Choose(long target, MarchAct act)
        {
            UIMainPopup.I!.StartDispatchTroop(new MarchArgs { targetId = target, act = act });
            Assert.True(UIMainPopup.I.LineUp.IsSelecting);
        }

        void Expect(string words, Func<bool> isClosed)
        {
            game.Feature<MapViewFeature>().SendUpdates();
            game.Within(5, isClosed);
            Assert.Equal(LocalizationMgr.Get(words), game.Toast);
        }
    });
}
