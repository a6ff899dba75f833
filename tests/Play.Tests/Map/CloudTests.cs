using Skeln.Map;

namespace Testing;

public class CloudTests
{
    static IEnumerable<MapCloud> Clouds => MapMgr.MapRoot!.AllBelow<MapCloud>();

    [Fact]
    public void Shadows_lie_on_the_land_near_by_and_clouds_hang_higher_up() => WorldMap.Run(map =>
    {
        // The height, whether clouds are there, and whether they are only shadows.
        foreach (var (height, areThere, areShadows) in ((float, bool, bool)[])[(60, true, true), (150, true, false), (400, false, false)])
        {
            map.GoTo(2410, 3560, height);
            map.Game.Seconds(14);
            Tour.Add($"clouds-{height:000}");
            Assert.Equal(areThere, Clouds.Any());
            Assert.All(Clouds, cloud => Assert.Equal(areShadows, cloud.IsShadow));
            Assert.InRange(Clouds.Count(), 0, 12);
        }

        // Below that height they come again, and with the map they go.
        map.GoTo(2410, 3560, 150);
        map.Game.Seconds(3);
        Assert.NotEmpty(Clouds);
        MapMgr.UnloadMap();
        map.Game.Frames(2);
        Assert.Empty(Clouds);
    }, window: true);
}
