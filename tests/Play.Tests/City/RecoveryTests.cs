namespace Testing;

public class RecoveryTests
{
    [Fact]
    public void A_wounded_line_up_can_be_restored_to_full_power_for_diamonds() => LevelScreen.Run(16, (level, game) =>
    {
        var troop = WoundedLineup(level, game);
        game.Give(Cfg.CfgConst.DiamondId, 100);

        UIHero_Cure.Open(Game.Data.LineUpGameData.I.GetLineUpDataByIndex(0));
        game.WaitFor<UIHero_Cure>();
        Tour.Add("line-up-recovery");
        game.Click("DiamondsBtn");
        game.Within(3, () => !DeepUI.PopupManager.I.IsOnTop<UIHero_Cure>());

        Assert.Equal(0, troop.WoundsAt(game.Player.NowMilliseconds));
        Assert.Equal(LocalizationMgr.Get("Troop_Recovery_Success_Tips"), FloatTips.UIInstance.CurrentText);
    }, window: true);

    [Fact]
    public void A_line_up_that_recovers_while_the_question_is_open_needs_no_bandages() => LevelScreen.Run(16, (level, game) =>
    {
        const int bandages = 21115001;
        WoundedLineup(level, game, secondsToHeal: 4);
        game.Grant(Amount.Item(bandages, 1));
        game.Frames(3);

        UIHero_Cure.Open(Game.Data.LineUpGameData.I.GetLineUpDataByIndex(0));
        game.WaitFor<UIHero_Cure>();
        game.Click("Root/Grid/Item1");
        game.Within(8, () => !DeepUI.PopupManager.I.IsOnTop<UIHero_Cure>());
        game.Click("ButtonGroup/BtnGoldM1");
        game.Seconds(.5f);

        Assert.Equal(LocalizationMgr.Get("Troop_Recovery_Full_Tips"), FloatTips.UIInstance.CurrentText);
        Assert.Equal(1, game.Player.Assets[Cfg.AssetType.Item, bandages]);
    });

    [Fact]
    public void The_large_button_uses_bandages_without_a_question() => LevelScreen.Run(16, (level, game) =>
    {
        const int bandages = 21115001;
        WoundedLineup(level, game, secondsToHeal: 60);
        game.Grant(Amount.Item(bandages, 1));
        game.Frames(3);

        UIHero_Cure.Open(Game.Data.LineUpGameData.I.GetLineUpDataByIndex(0));
        game.WaitFor<UIHero_Cure>();
        game.Click("TimingBtn");
        game.Within(3, () => !DeepUI.PopupManager.I.IsOnTop<UIHero_Cure>());

        Assert.Equal(0, game.Player.Assets[Cfg.AssetType.Item, bandages]);
        Assert.Equal(LocalizationMgr.Get("Troop_Recovery_Success_Tips"), FloatTips.UIInstance.CurrentText);
    });

    [Fact]
    public void While_bandages_are_being_used_no_question_is_asked() => LevelScreen.Run(16, (level, game) =>
    {
        const int bandages = 21115001;
        WoundedLineup(level, game, secondsToHeal: 60);
        game.Grant(Amount.Item(bandages, 2));
        game.Frames(3);
        game.Script.Delay<UseItemAck>(1.5f);

        UIHero_Cure.Open(Game.Data.LineUpGameData.I.GetLineUpDataByIndex(0));
        game.WaitFor<UIHero_Cure>();
        game.Click("TimingBtn");
        game.Seconds(.5f);
        game.Click("Root/Grid/Item1");
        game.Seconds(.5f);

        Assert.False(game.IsShown("ButtonGroup/BtnGoldM1"));
        game.Within(3, () => !DeepUI.PopupManager.I.IsOnTop<UIHero_Cure>());
    });

    [Fact]
    public void The_profile_explains_where_a_line_ups_power_comes_from() => LevelScreen.Run(16, (level, game) =>
    {
        game.Player.Lineups.All[0].HeroIds = [level.GiveHero()];
        game.Feature<LineupFeature>().Notify(game.Player);
        game.Frames(3);
        DeepUI.PopupManager.I.ShowPanel<UIPlayerInfo_Q5>();
        game.WaitFor<UIPlayerInfo_Q5>();
        Tour.Add("line-up-powers");

        game.Click(game.All("Help").First(button => button.IsActiveInScene));
        game.WaitFor<UIHeroPowerInfo>();

        long power = game.Feature<LineupStrengthFeature>()
            .PowerOf(game.Player, game.Player.Lineups.All[0], game.Player.NowMilliseconds);
        Assert.Equal($"{power:N0}", game.Text("Power/PowerNum"));
        Tour.Add("line-up-power");
    }, window: true);

    [Fact]
    public void New_skills_and_skins_count_towards_a_line_ups_power_at_once() => LevelScreen.Run(40, (level, game) =>
    {
        const int clockmaker = 1005008, bronzeTown = 1011;
        var hero = game.Player.Heroes.Find(level.GiveHero(clockmaker))!;
        var troop = game.Player.Lineups.All[0];
        troop.HeroIds = [hero.heroId];
        troop.Soldiers = new() { [game.Player.Tables.Get<Cfg.G.CR8Hero>(clockmaker).SoldiersType] = 100 };
        hero.level = 60;
        game.Feature<HeroFeature>().Recalculate(game.Player, hero);
        game.Player.Send(new HeroInfoNtf { heroes = [hero] });
        game.Frames(3);
        long before = Shown().combatPowerMax;

        game.Player.Skins.Bought.Add(bronzeTown);
        game.Feature<SkinFeature>().OnReconnected(game.Player, new());
        game.Seconds(.5f);

        var lineup = Shown();
        Assert.True(lineup.combatPowerMax > before);
        Assert.Equal(lineup.combatPowerMax, FormulaCalculate.WorthOf(lineup).PowerWith(lineup.soldiers));

        DeepUI.PopupManager.I.ShowPanel<UIPlayerInfo_Q5>();
        game.WaitFor<UIPlayerInfo_Q5>();
        game.Click(game.All("Help").First(button => button.IsActiveInScene));
        game.WaitFor<UIHeroPowerInfo>();
        game.Seconds(.5f);
        Tour.Add("line-up-power-skills");

        var sheet = DeepUI.PopupManager.I.FindPopup<UIHeroPowerInfo>()!.sceneObject.Child("Root/Content/Power");
        var rows = sheet.Children.Where(row => row.Active).ToDictionary(
            row => row.Get<Text>("Title").Value, row => long.Parse(row.Get<Text>("Num").Value.Replace(",", "")));
        Assert.Equal(lineup.combatPowerMax, rows.Values.Sum());
        Assert.Equal(8, rows.Count);
        Assert.All(rows.Values, part => Assert.True(part >= 0));
        Assert.Equal(100 * 10, rows[LocalizationMgr.Get("Power_Details_05")]);
        Assert.Equal(lineup.combatPowerMax - before, rows[LocalizationMgr.Get("Power_Details_07")]);

        // The bonds of the camp count as well, as soon as a merge completes one.
        game.Player.CampBonds.IsHeroClaimed = true;
        game.Player.CampBonds.Made[6] = 14;
        game.Player.Send(new CampTiesRewardNtf { Claimed = true });
        game.Player.Raise(new SoldiersMerged([6]));
        game.Seconds(.5f);
        Assert.True(Shown().combatPowerMax > lineup.combatPowerMax);
        Assert.Equal(Shown().combatPowerMax, FormulaCalculate.WorthOf(Shown()).PowerWith(Shown().soldiers));

        static Lineup Shown() => Game.Data.LineUpGameData.I.GetLineUpDataByIndex(0)!;
    }, window: true);

    /// <summary>Returns the first line-up with a hero and half of its strength.</summary>
    static LocalServer.Troop WoundedLineup(LevelScreen level, PlayDriver game, int? secondsToHeal = null)
    {
        var troop = game.Player.Lineups.All[0];
        troop.HeroIds = [level.GiveHero()];
        game.Feature<LineupHealthFeature>().ApplyLosses(game.Player, troop, .5, game.Player.NowMilliseconds, isDeadly: false);
        if (secondsToHeal is { } seconds) troop.HealedAt = game.Player.NowMilliseconds + seconds * 1000;
        game.Feature<LineupFeature>().Notify(game.Player);
        return troop;
    }
}
