namespace Testing;

/// <summary>The castle's own window, which opens when something requires a higher castle.</summary>
public sealed class CastleTests
{
    [Fact]
    public void The_castle_is_upgraded_and_then_requires_a_stage() => Play.AtStage(12, game =>
    {
        MenuOepnUtils.SwitchUI((int)UISwitchType.ST_Level, "3", 0);
        game.WaitFor<UIMainCityLevelUp>();
        Tour.Add("castle-level");
        int before = game.Player.Techs.CastleLevel;
        game.Click("Root/Button");
        game.Within(3, () => game.Player.Techs.Running.ContainsKey(1));
        game.Seconds(1.5f);
        Tour.Add("castle-rising");

        game.Click("Root/Button");
        game.WaitFor<UISpeedUp>();
        game.Back();
        game.Within(120, () => game.Player.Techs.CastleLevel == before + 1);

        game.SetLevel(1, 15);
        game.Seconds(1);
        Tour.Add("castle-locked");
        game.Click("Root/Button");
        game.Within(3, () => PopupManager.I.FindPopup<UIMainCityLevelUp>()?.IsShow != true);
    }, window: true);
}
