using Skeln.Map;

namespace Testing;

public class CloudTests
{
    static IEnumerable<MapCloud> Clouds => MapMgr.MapRoot!.AllBelow<MapCloud>();

    [Fact]
    public void From_close_by_only_cloud_shadows_are_seen_and_higher_up_the_clouds() => WorldMap.Run(map =>
    {
        // Camera height, whether there are clouds, and whether they are only shadows.
        foreach (var (height, areThere, areShadows) in ((float, bool, bool)[])[(60, true, true), (150, true, false), (400, false, false)])
        {
            map.GoTo(2410, 3560, height);
            map.Game.Seconds(14);
            Tour.Add($"clouds-{height:000}");
            Assert.Equal(areThere, Clouds.Any());
            Assert.All(Clouds, cloud => Assert.Equal(areShadows, cloud.IsShadow));
            Assert.InRange(Clouds.Count(), 0, 12);
        }

        // Clouds reappear at a lower height, and disappear with the map.
        map.GoTo(2410, 3560, 150);
        map.Game.Seconds(3);
        Assert.NotEmpty(Clouds);
        MapMgr.UnloadMap();
        map.Game.Frames(2);
        Assert.Empty(Clouds);
    }, window: true);

    [Fact]
    public void Open_water_is_covered_by_clouds_from_high_up_but_not_on_other_tabs_or_the_parchment() => Play.AtStage(9, game =>
    {
        game.Click("Menu/World");
        game.Within(20, () => MapMgr.MapRoot!.FindBelow<MapCloudManager>() != null && !game.IsShown("CloudEffect(Clone)"));
        var clouds = MapMgr.MapRoot!.FindBelow<MapCloudManager>()!;
        byte[] banks = MapMgr.MapRoot!.FindBelow<Skeln.Map.Land>()!.Clouds!;
        const int side = 480, unit = 15;
        var thick = Enumerable.Range(0, banks.Length).Select(i => (X: i % side, Z: i / side))
            .Where(place => Math.Abs(place.X - 240) < 93 && Math.Abs(place.Z - 240) < 93)
            .First(place => Enumerable.Range(-1, 3).All(z =>
                Enumerable.Range(-1, 3).All(x => banks[(place.Z + z) * side + place.X + x] > 200)));
        float middleX = (thick.X + .5f) * unit, middleZ = (thick.Z + .5f) * unit;

        string water = ColorAtHeight(150);
        Assert.False(IsShown());
        Assert.NotEqual(water, ColorAtHeight(340));
        Tour.Add("clouds-on-water-faint");
        string cloud = ColorAtHeight(420);
        Tour.Add("clouds-on-water");
        Switch();
        Assert.Equal(water, ColorAtHeight(420));
        Tour.Add("clouds-on-water-off");
        Switch();
        Assert.Equal(cloud, ColorAtHeight(800));
        Tour.Add("clouds-on-water-far");

        game.Click("Menu/Train");
        game.Within(3, () => !IsShown());
        game.Seconds(1);
        game.Click("Menu/World");
        game.Seconds(1);
        Assert.Equal(cloud, ColorAtHeight(420));
        RMap.RiseToParchment(new(middleX, 0, middleZ), seconds: .5f);
        game.Within(5, () => MapMgr.CurrentLod == MapDef.ParchmentLod && !IsShown());

        bool IsShown() => clouds.CloudRoot.Active;

        void Switch()
        {
            PopupManager.I.ShowPanel<UIDebugGraphic>();
            game.WaitFor<UIDebugGraphic>();
            game.Click("Layers/Clouds on water/Check");
            game.Back();
        }

        string ColorAtHeight(float height)
        {
            MapCameraMgr.MoveCameraToTargetInstantly(
                Map.currentMap!.CalculateCameraPositionFromLookAtPosition(middleX, middleZ, height, 0));
            game.Seconds(1);
            return SampleMap.ColorAt(middleX, middleZ);
        }
    }, window: true);
}
