using Skeln.Map;

namespace Testing;

/// <summary>The map with a mouse and a keyboard.</summary>
public sealed class MapMouseTests
{
    [Fact]
    public void The_map_reacts_to_mouse_and_keys_until_a_window_covers_it() => Play.AtStage(9, game =>
    {
        game.GoToMap();
        game.Seconds(1);
        var home = MapMgr.MapCamera!.WorldToScreen(LPlayer.I.GetMainCityPosition()).XY;
        var ground = MapMgr.MapCamera.WorldToScreen(game.FindFreeSpotNearHome(20, -14, radius: 4)).XY;

        game.Point(home);
        Assert.Equal(Hand.Click, GameDriver.Hand);
        game.Point(ground);
        Assert.Equal(Hand.None, GameDriver.Hand);
        game.Press(ground);
        game.MoveTo(ground + new Vector2(200, 0));
        Assert.Equal(Hand.Closed, GameDriver.Hand);
        game.Release();
        game.Seconds(3);

        var start = MapMgr.GetLookAtPosition();
        game.Keys("Right", seconds: .5f);
        game.Keys("PageUp");
        var end = MapMgr.GetLookAtPosition();
        Assert.True(end.X > start.X + 5 && end.Z > start.Z + 5, $"{start} {end}");

        game.Click("MailBtn");
        game.WaitFor<UIMail>();
        game.Keys("Left PageDown");
        Assert.Equal(end, MapMgr.GetLookAtPosition());

        // A popup on the land doesn't block the keys. On a wide screen, an open letter beside the list must be closed first.
        game.Back();
        if (Screen.IsWide) game.Back();
        WndMgr.Show<UIMapPopup>(new UIMapPopupArgs { position = end });
        game.Point("ui4110MapPopup(Clone)/Root/SendTroop");
        start = MapMgr.GetLookAtPosition();
        game.Keys("Right", seconds: .3f);
        Assert.True(MapMgr.GetLookAtPosition().X > start.X + 3);
    });

    [Fact]
    public void Zooming_with_the_wheel_closes_the_window_of_the_selected_object() => Play.AtStage(9, game =>
    {
        game.GoToMap();
        game.Seconds(1);
        RMapEntityManager.I.GetOwnerCity()!.OnClick();
        game.Within(5, () => WndMgr.IsUIShow<UIPlayerSelfCity>());
        game.Seconds(1);

        float before = MapMgr.GetZoom();
        game.Wheel(new Vector2(.45f * Platform.Screen.Width, .75f * Platform.Screen.Height), 1);
        game.Seconds(.5f);

        Assert.NotEqual(before, MapMgr.GetZoom());
        Assert.False(WndMgr.IsUIShow<UIPlayerSelfCity>());
    });
}
