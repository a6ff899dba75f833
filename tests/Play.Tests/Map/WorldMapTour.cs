using Skeln.Map;

namespace Play.Tests;

public class WorldMapTour
{
    [Fact]
    public void Every_level_shows_the_same_place_from_further_away() => WorldMap.Run(map =>
    {
        foreach (float height in (float[])[16, 60, 150, 220, 400, 630, 800])
        {
            map.GoTo(2330, 3560, height);
            Tour.Add($"map-{height:0000}");
        }

        map.Game.Wheel(new Vector2(Screen.Width, Screen.Height) / 2, -2);
        map.Game.Until(() => map.Height > 7000);
        map.Game.Seconds(2);
        Tour.Add("map-parchment");
    }, window: true);
}
