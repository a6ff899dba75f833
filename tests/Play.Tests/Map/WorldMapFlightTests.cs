using Skeln.Map;

namespace Play.Tests;

public class WorldMapFlightTests
{
    static readonly Vector2 Pointer = new(300, 1300);

    [Fact]
    public void The_wheel_goes_from_a_street_to_the_parchment_and_back_to_the_same_place() => WorldMap.Run(map =>
    {
        map.GoTo(2750, 3900, 16);
        for (int notch = 0; notch < 40 && map.Height < 7000; notch++) map.Game.Wheel(Pointer, -1);
        Assert.Equal(WorldMap.Parchment, map.Height);

        var place = Map.currentMap!.viewCenter.XZ;
        map.Game.Wheel(Pointer, 1);
        map.Game.Seconds(1);

        Assert.Equal(800, map.Height, .01f);
        Assert.InRange(Vector2.Distance(place, Map.currentMap.viewCenter.XZ), 0, 700);
    }, window: true);
}
