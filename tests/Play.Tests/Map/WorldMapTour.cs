using Skeln.Map;

namespace Testing;

public class WorldMapTour
{
    static readonly Vector2 bridge = new(3170, 2900);

    [Fact]
    public void Tour_of_a_place_from_all_heights() => WorldMap.Run(map =>
    {
        foreach (float height in (float[])[13, 60, 80, 110, 150, 200, 260, 340, 440, 560, 800])
        {
            map.GoTo(2404, 3590, height);
            Tour.Add($"map-{height:0000}");
        }

        map.Game.Wheel(new Vector2(Screen.Width, Screen.Height) / 2, -2);
        map.Game.Until(() => map.Height > 7000);
        map.Game.Seconds(2);
        Tour.Add("map-parchment");
    }, window: true);

    [Fact]
    public void Two_clicks_show_the_route_around_a_lake_and_a_key_shows_possible_town_positions() => WorldMap.Run(map =>
    {
        Vector3 west = new(2105, 0, 4320), east = new(2415, 0, 4330);
        map.GoTo(2265, 4320, 640);
        map.Game.Tap(MapMgr.MapCamera!.WorldToScreen(west).XY);
        map.Game.Seconds(1);
        map.Game.Tap(MapMgr.MapCamera!.WorldToScreen(east).XY);
        map.Game.Seconds(1);

        var way = Scenes.Find("MapOffline/Way")!.Get<GroundLine>();
        Assert.InRange(way.Points.Length, 6, 40);
        Tour.Add("map-way");

        map.Game.Type("g");
        map.Game.Frames(2);
        Assert.True(map.Map.data.globalObstacleManager.IsGlobalObstaclesVisible);
        Tour.Add("map-blocked-ground");
    }, window: true);

    [Fact]
    public void Tour_of_a_bridge() => WorldMap.Run(map =>
    {
        foreach (float height in (float[])[40, 130, 390, 800])
        {
            map.GoTo(bridge.X, bridge.Y, height);
            Tour.Add($"map-bridge-{height:000}");
        }
    }, window: true);
}
