using System.Numerics;
using Game.Level;
using LocalServer;

namespace Testing.MergeField;

public sealed class VisitTests
{
    const int Stage = 19;
    const string Offer = "AdShopEventObj/AdShopEvent", Take = "Root/Button", BigButton = "MenuRoot/Menu/Train";

    [Fact]
    public void An_offer_leads_to_the_field_and_back() => Play.AtStage(Stage, game =>
    {
        game.UntilHud();
        Assert.Equal(0, game.Player.FieldToday.Offers);
        game.Feature<FieldFeature>().OfferNow(game.Player, FieldFeature.VisitOffer);
        game.Within(10, () => game.IsShown(Offer));
        Testing.Tour.Add("field-offer-button");
        game.Click(Offer);
        game.Within(10, () => game.IsShown(Take));
        game.Seconds(1);
        Testing.Tour.Add("field-offer");
        game.Click(Take);
        game.Within(10, () => FieldVisit.I.IsOn);
        game.Seconds(1);
        Testing.Tour.Add("field-empty");
        for (int i = 0; i < 6; i++)
        {
            game.Click(BigButton);
            game.Seconds(.5f);
        }
        Testing.Tour.Add("field-bought");
        var lands = Game.Data.GameData.I.MapData;
        Vector2 At(Game.Map.MapLand.MapLandInfo land) => Game.Config.GameInstance.MainCamera!.WorldToScreen(land.GetLandPos() + new Vector3(0, .2f, 0)).XY;
        game.Press(At(lands.MapComposeInfo.ComposeSoldierArr[0]));
        game.MoveTo(At(lands.MapTowerInfo.TowerList[1]));
        game.Seconds(.3f);
        Testing.Tour.Add("field-drag");
        game.Release();
        game.Seconds(10);
        Testing.Tour.Add("field-fight");
        game.Within(60, () => Game.Sprite.Fight.FightManager.I.IsFightEnd);
        game.Seconds(.5f);
        Testing.Tour.Add("field-end");
    }, window: true);
}
