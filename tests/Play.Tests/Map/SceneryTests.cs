using Skeln.Map;

namespace Testing;

public class SceneryTests
{
    /// <summary>The number of pictures must match a plain search of the visible tiles, and be the same again after the flight.</summary>
    [Fact]
    public void Forests_load_and_unload_with_the_view_and_leave_no_objects_behind() => WorldMap.Run(map =>
    {
        var front = map.Map.frontLayer!;
        map.GoTo(2330, 3560, 60);
        int before = front.layerView!.pictureCount;
        Assert.InRange(before, 100, 5000);
        foreach (var (x, z, height) in ((float, float, float)[])[(2330, 3560, 160), (3300, 3000, 300), (4400, 2500, 800), (2330, 3560, 60)])
        {
            map.GoTo(x, z, height);
            Assert.Equal(PicturesIn(front.layerData!), front.layerView.pictureCount);
        }

        Assert.Equal(before, front.layerView.pictureCount);
    });

    [Fact]
    public void Widening_the_window_shows_the_forests_at_its_sides() => WorldMap.Run(map =>
    {
        map.Game.Resize(1080, 1920);
        var front = map.Map.frontLayer!;
        map.GoTo(2330, 3560, 60);
        int narrow = front.layerView!.pictureCount;

        map.Game.Resize(1920, 1080);
        map.Game.Until(() => front.layerView.IsComplete);

        Assert.InRange(front.layerView.pictureCount, narrow + 10, int.MaxValue);
        Assert.Equal(PicturesIn(front.layerData!), front.layerView.pictureCount);
    });

    [Fact]
    public void Trees_make_room_for_a_town_and_return_when_it_is_gone() => WorldMap.Run(map =>
    {
        var view = map.Map.frontLayer!.layerView!;
        map.GoTo(2330, 3560, 60);
        int before = view.pictureCount;

        MapMgr.OnShowNPC(5, new(2330, 0, 3560), 15);
        map.Game.Frames(2);
        int around = view.pictureCount;
        Assert.InRange(around, 1, before - 5);

        // The game shows the same settler again after each answer.
        MapMgr.OnShowNPC(5, new(2330, 0, 3560), 15);
        MapMgr.OnHideNPC(5);
        map.GoTo(4000, 3000, 60);
        map.GoTo(2330, 3560, 60);
        Assert.Equal(before, view.pictureCount);
    });

    [Fact]
    public void Grass_is_only_visible_from_close_by() => WorldMap.Run(map =>
    {
        map.GoTo(2650, 3500, 14);
        var grass = map.Map.detailSprites!;
        int near = grass.count;
        Assert.InRange(near, 3, 200);
        Assert.Equal([1, .5f, 0], [grass.GetAlpha(16), grass.GetAlpha(17.5f), grass.GetAlpha(18)]);
        Tour.Add("map-grass");

        MapMgr.OnShowNPC(5, new(2650, 0, 3500), 5);
        Assert.InRange(grass.count, 0, near - 1);
        MapMgr.OnHideNPC(5);

        map.GoTo(2650, 3500, 19);
        Assert.Equal(0, grass.count);
        map.GoTo(2650, 3500, 14);
        Assert.Equal(near, grass.count);
    }, window: true);

    static int PicturesIn(TileGridObjectLayerData tiles)
    {
        int count = 0;
        for (int tile = 0; tile < tiles.horizontalTileCount * tiles.verticalTileCount; tile++)
        {
            if (tiles.GetBigTileData(tile) is not OptimizedTileData known) continue;

            var corner = tiles.GetTilePosition(tile);
            count += known.objectsOfEachLOD[tiles.currentLOD].childTemplates.Count(place =>
                Utils.RectOverlap(Map.currentMap!.viewport, new(corner.X + place.x, corner.Z + place.z, 0, 0)));
        }

        return count;
    }
}
