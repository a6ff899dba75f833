using Game.Level;
using Game.Sprite;
using Game.Sprite.Fight;

namespace Testing;

public sealed class GuestTests
{
    const int Stage = 30, Pilot = 1005011;
    const string Offer = "AdShopEventObj/AdShopEvent", Take = "Root/Button", Stranger = "HeroEventBtnRoot/HeroEventBtn";

    [Theory]
    [InlineData(102001, "coins")]
    [InlineData(103001, "hero")]
    [InlineData(106001, "speed")]
    [InlineData(107001, "scene")]
    [InlineData(108001, "gifts")]
    public void A_bonus_offer_is_accepted_for_free_and_ends_again(int offer, string name) => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        long diamonds = game.Player.Assets.Diamonds;
        foreach (var tower in FieldStage.Towers.Where(tower => tower.landStatusType != Game.Map.MapLand.MapLandStatusType.LOCK))
            FieldStage.Place(1, 8, tower);
        FightManager.I.StartLevelFight();
        game.Feature<FieldOfferFeature>().OfferNow(game.Player, offer);
        game.Click(Offer, within: 10);
        game.Within(10, () => game.IsShown(Take));
        game.Seconds(1);
        Testing.Tour.Add($"field-guest-{name}-offer");
        game.Click(Take);
        game.Within(5, () => IsPresent(name));
        game.Seconds(6);
        Testing.Tour.Add($"field-guest-{name}");

        game.Within(200, () => !IsPresent(name));
        Assert.Equal(diamonds, game.Player.Assets.Diamonds);
        Assert.DoesNotContain(HeroGameData.I.GetHaveHeroList(), hero => hero.ModelId == Pilot);
    }, window: true);

    [Fact]
    public void An_offer_can_still_be_accepted_if_another_window_was_open_when_the_level_ended() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        FightManager.I.StartLevelFight();
        PopupManager.I.ShowLayer<UIPlayerMain>();
        game.WaitFor<UIPlayerMain>();
        game.Feature<FieldOfferFeature>().OfferNow(game.Player, 102001);
        game.Seconds(1);
        FightManager.I.LevelEnd(isWin: true);
        game.Within(20, () => !FightManager.I.IsFightEnd);

        PopupManager.I.ClosePopup<UIPlayerMain>();
        game.Click(Offer, within: 10);
        game.Within(10, () => game.IsShown(Take));
        game.Seconds(1);
        game.Click(Take);

        game.Within(5, () => IsPresent("coins"));
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_offer_ends_with_the_visit(bool isOpen) => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        game.Feature<FieldOfferFeature>().OfferNow(game.Player, 106001);
        game.Within(10, () => game.IsShown(Offer));
        if (isOpen) game.Click(Offer);

        // Otherwise the server would offer the visit itself again.
        game.Player.Field.HasWon = true;
        FieldVisit.I.Leave();

        game.Within(10, () => !game.Player.Field.IsOpen);
        game.Seconds(1);
        Assert.False(game.IsShown(Offer) || game.IsShown(Take));
    });

    [Fact]
    public void A_trial_hero_fights_along_for_a_while() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        int own = GameLevelManager.I.Hero!.GetHeroList().Count;
        Assert.True(game.Feature<FieldHeroFeature>().OfferTrial(game.Player));
        game.Click(Stranger, within: 10);
        game.Within(5, () => GameLevelManager.I.Hero.GetHeroList().Count == own + 1);
        game.Seconds(1);
        Testing.Tour.Add("field-guest-trial");

        MainTabs.Switch(MainMenuConst.HERO);
        game.Within(Game.Config.MetaConfig.HeroEventsTime + 5, () => GameLevelManager.I.Hero.GetHeroList().Count == own);
        MainTabs.Switch(MainMenuConst.TRAIN);
        game.Seconds(1);
        Assert.False(game.IsShown(Stranger));
    }, window: true);

    [Fact]
    public void A_trial_hero_called_at_the_last_moment_appears_even_if_the_answer_is_late() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        int own = GameLevelManager.I.Hero!.GetHeroList().Count;
        game.Feature<FieldHeroFeature>().OfferTrial(game.Player);
        game.Within(10, () => game.IsShown(Stranger));
        game.Seconds(Game.Config.MetaConfig.EventsTime - 1);
        game.Script.Delay<cspb.AcceptEggEventAck>(seconds: 2);

        game.Click(Stranger);

        game.Within(5, () => GameLevelManager.I.Hero.GetHeroList().Count == own + 1);
    });

    static bool IsPresent(string guest) => guest switch
    {
        "hero" => GameLevelManager.I.Hero?.GetHeroById(Pilot) != null,
        "speed" => AdEventGameData.I.OriginTimes > 1,
        "scene" => Logic.ShopSkinMgr.I.GetSelectSkinData(Logic.ShopSkinEnum.internalSkin)?.id == 401,
        _ => SpriteManager.I.Active.Any(actor => actor.Data.IsAdEventMonster),
    };
}
