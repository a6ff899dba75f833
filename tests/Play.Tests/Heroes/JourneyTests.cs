namespace Testing;

/// <summary>A new hero from the tavern into a line-up. Their power must be the same wherever it is shown.</summary>
public sealed class JourneyTests
{
    const string Tavern = "BuildingClickNode/BuildingTouch_5", LevelUp = "Menu/Btn2", Power = "Page2/Info/powerInfo/Text";

    [Fact]
    public void A_drawn_hero_can_be_upgraded_and_lead_a_line_up_with_consistent_power() => Play.AtStage(41, game =>
    {
        game.CloseOffers();
        game.SkipGuides();
        game.Grant([Amount.HeroExp(400_000), Amount.Item(HeroSupply.RebirthStone, 30), Amount.Item(2001003), Amount.Item(2002003)]);

        var hero = DrawHero(game);
        PopupManager.I.ShowLayer<UIHeroMainPop>(new UIHeroMainData { tabIndex = ShowTabIndex.TAB_2, heroUniqueId = hero.heroId });
        game.Seconds(1);
        Raise(game, hero);
        EquipHero(game);
        Assert.Equal(UIStringUtils.ExchangeValue(hero.power), game.Text(Power));

        MakeLeader(game, hero);
        Assert.Equal($"{hero.power:N0}", game.Text("Info/power/LeftPower/Text"));
    }, window: true);

    static HeroData DrawHero(PlayDriver game)
    {
        game.Click("Menu/Skill");
        game.Seconds(1);
        game.Click(Tavern);
        game.WaitFor<UIHero_Upgrade_RecruitHero>();
        game.Seconds(1);

        game.Click("AdvanceItem/BtnRoot/BtnFreeOne");
        game.WaitFor<UIHero_CardOne>();
        game.Seconds(.5f);
        game.Click("Card/back");
        game.Click("Buttom/BtnSure", within: 10);
        game.Seconds(.5f);
        game.Back();
        return game.Player.Heroes.All.Last();
    }

    /// <summary>Levels the hero up to the limit, and has them reborn, which adds another level.</summary>
    static void Raise(PlayDriver game, HeroData hero)
    {
        game.Hold(LevelUp, 12);
        game.Seconds(.5f);
        Tour.Add("journey-1-levels");
        Assert.Equal(40, hero.level);

        game.Click(LevelUp);
        game.Within(2, () => game.IsShown("Root/RebornButton"));
        game.Seconds(.5f);
        Tour.Add("journey-2-rebirth");
        game.Click("Root/RebornButton");
        game.Within(5, () => hero.level == 41);
        game.Seconds(4);
        game.TapTopEdge();
        game.Seconds(1);
    }

    static void EquipHero(PlayDriver game)
    {
        if (game.IsShown("Tab/Equip")) game.Click("Tab/Equip");
        game.Seconds(.3f);
        game.Click("OneKeyPutOnEquipBtn");
        game.Seconds(3);
        Tour.Add("journey-3-dressed");
    }

    static void MakeLeader(PlayDriver game, HeroData hero)
    {
        game.Player.Lineups.All[0].HeroIds.Remove(hero.heroId); // The hero was added to a free slot automatically.
        game.Player.Lineups.All[1].HeroIds = [];
        game.Feature<LineupFeature>().Notify(game.Player);

        game.Click("TopRight/LineUpBtn");
        game.WaitFor<UIHero_Upgrade_ChooseTroop>();
        game.Click(game.All("item/GoInBattleBtn").First(button => button.IsActiveInScene));
        game.Within(3, () => game.Player.Lineups.All[1].HeroIds is [_]);
        game.Back();
        game.Seconds(.5f);

        game.Click("Menu/Hero");
        game.Seconds(.6f);
        game.Click("Content/Leaders");
        game.Seconds(.5f);
        game.Click("Arrow/RightArrow");
        game.Seconds(.5f);
        Tour.Add("journey-4-leader");
    }
}
