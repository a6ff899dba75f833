using Skeln.Map;

namespace Testing;

/// <summary>Grid layers that the game's own map doesn't use, and tools for building them.</summary>
public class GridLayerTests
{
    const string Red = "CB3A2D", Gold = "F0B73E", Water = "55808F";

    [Fact]
    public void An_object_over_several_cells_is_shown_while_one_of_them_is_in_view() => SampleMap.Run(_ => { }, map =>
    {
        var layer = map.Map.CreateComplexGridModelLayer("cells", SampleMap.Size, SampleMap.Size, 100, 100);
        var stone = new ModelTemplate(-900, SampleMap.Sheet(Red, 100, 40), new(0, 0, 100, 40));
        var sign = new ModelTemplate(-901, SampleMap.Sheet(Gold, 30, 40), new(0, 0, 30, 40));
        var wall = ModelAt(-902, 220, stone, "");
        Assert.True(layer.AddObject(0, wall));
        Assert.True(layer.AddObject(0, ModelAt(-903, 405, sign, "signs")));
        Assert.False(layer.AddObject(0, wall));
        Assert.False(layer.AddObject(0, ModelAt(-904, 700, sign, "")));
        map.Game.Frames(2);
        Assert.Equal(Red, ColorAt(300));
        Assert.Equal(Gold, ColorAt(420));
        Assert.Equal(2, wall.occupiedGridCount);

        Assert.True(layer.layerData!.AddObjectTag("signs", visible: true));
        layer.layerData.SetObjectsOfTagVisible("signs", visible: false);
        Assert.Equal(Water, ColorAt(420));
        layer.layerData.SetObjectsOfTagVisible("signs", visible: true);
        Assert.Equal(Gold, ColorAt(420));

        // The viewport first covers the cells from 300 to 500, then those from 400 on.
        var area = layer.sceneObject!.Child("Decoration_Viewport").Transform;
        area.LocalScale = new(90, 1, 90);
        area.LocalPosition = new(400, 30, 300);
        map.Game.Frames(2);
        Assert.Equal(Red, ColorAt(300));
        Assert.Equal(Gold, ColorAt(420));
        Assert.Equal(0f, area.Position.Y);
        layer.MoveLocalViewport(new(100, 0, 0));
        map.Game.Frames(2);
        Assert.Equal((Water, Gold), (ColorAt(300), ColorAt(420)));

        List<ComplexGridModelData> found = [];
        layer.GetObjectsInRange(0, default, new(600, 0, 600), found);
        Assert.Equal([-903], found.Select(known => known.id));
        Assert.True(layer.CheckIfTemplateIsNeededForThisTile(2, 3));
        Assert.False(layer.CheckIfTemplateIsNeededForThisTile(0, 0));
        layer.layerData.UpdateTransformChangedObjects([new(-902, new(340, 0, 300), Vector3.One, Quaternion.Identity)]);
        Assert.Equal(Red, ColorAt(360));
        layer.RemoveAllObjects();
        Assert.Equal((Water, 0), (ColorAt(420), layer.layerData.objectCount));

        static ComplexGridModelData ModelAt(int id, float x, ModelTemplate template, string tag) =>
            new(id, 0, new(x, 0, 300), Quaternion.Identity, Vector3.One, template, lod: 0, tag);
    });

    [Fact]
    public void A_cell_holds_one_object_and_releases_it_even_after_it_moved() => SampleMap.Run(_ => { }, map =>
    {
        var cells = new SparseGridObjectLayerData(new(-70, "cells", 3, 3, 100, 100, GridType.Rectangle, default), null);
        var thing = ThingAt(-71, 50);
        Assert.True(cells.AddObjectData(thing));
        Assert.False(cells.AddObjectData(ThingAt(-72, 80)));
        Assert.False(cells.IsEmpty(0, 0, 2, 2));
        Assert.True(cells.IsEmpty(1, 0));
        Assert.False(cells.IsEmpty(3, 0));
        Assert.False(cells.IsEmpty(1, 1, 0, 1));

        cells.UpdateViewport(new(10, 10, 50, 50), 1);
        Assert.True(thing.IsObjActive());
        cells.UpdateViewport(new(110, 10, 50, 50), 1);
        Assert.False(thing.IsObjActive());

        // After resizing, the object is still in the middle.
        cells.Resize(6, useLayerOffset: false);
        Assert.Same(thing, cells.GetObjectData(2, 2));
        cells.Resize(3, useLayerOffset: false);
        Assert.Same(thing, cells.GetObjectData(1, 1));

        cells.SetObjectPosition(-71, new(250, 0, 250));
        Assert.True(cells.RemoveObjectData(-71));
        Assert.Empty(cells.gridObjects);

        static ModelData ThingAt(int id, float x) =>
            new(id, 0, new(x, 0, 50), Quaternion.Identity, Vector3.One, null, calculateBounds: false);
    });

    [Fact]
    public void Models_may_wait_for_a_frame_with_room() => SampleMap.Run(_ => { }, map =>
    {
        var layer = map.Map.CreateModelLayer("models", SampleMap.Size, SampleMap.Size);
        layer.layerData!.useFrameAction = true;
        int id = layer.AddObject(SampleMap.Sheet(Red, 100, 100), 0, new(250, 0, 250), Quaternion.Identity, Vector3.One);
        SampleMap.Look(map, "models");
        Assert.Equal(Red, ColorAt(300));

        layer.HideObject(id);
        layer.ShowObject(id);
        layer.HideObject(id);
        Assert.Equal(Red, ColorAt(300));
        map.Game.Frames(2);
        Assert.Equal(Water, ColorAt(300));
    });

    [Fact]
    public void A_template_list_is_loaded_like_a_single_template() => SampleMap.Run(_ => { }, map =>
    {
        SampleMap.Files["group"] = FakeTemplateManager.Save(
        [
            new(SampleMap.Sheet(Red, 20, 20), new(10, 0, 0), Quaternion.Identity, Vector3.One, default),
            new("nothing", default, Quaternion.Identity, Vector3.One, default),
        ]);
        var group = map.Map.view.LoadSceneObject("Sample/group");
        group.Transform.Position = new(300, 0, 300);
        map.Game.Frames();

        Assert.Equal((Red, Water), (ColorAt(320), ColorAt(305)));
        Assert.Equal(["child template nothing not found!"], Stage.TakeErrors());
        Assert.Null(map.Map.view.fakeTemplateManager.LoadSceneObject("Sample/none"));
        group.DestroyNow();
    });

    [Fact]
    public void Map_designers_can_display_tiles_cells_and_boxes() => SampleMap.Run(_ => { }, map =>
    {
        var trees = map.Map.CreateGridModelLayer("trees", 600, 600, 200, 200, GridType.Rectangle);
        var tiles = new SceneObject("Tiles", map.Map.root).Add<TileLayerDebugger>();
        tiles.Create(trees.layerData!);
        tiles.Create(trees.layerData!);
        Assert.Equal(9, tiles.SceneObject.Children.Count);

        Color red = Color.Parse("#" + Red), gold = Color.Parse("#" + Gold);
        var cells = new GridViewer("Cells", map.Map.root, new(2, 2, 3, 9), new(0, 0, 600, 300), new(100, 100), red, gold, planeHeight: 0);
        map.Game.Frames(2);
        Assert.Equal((Red, Gold), (SampleMap.ColorAt(220, 220), SampleMap.ColorAt(320, 220)));

        var turned = new SceneObject("Box", map.Map.root);
        turned.Transform.Position = new(300, 0, 450);
        turned.Transform.Rotation = Quaternion.FromEuler(new(0, 45, 0));
        var box = turned.Add<DrawBounds>();
        box.bounds = new(default, new(100, 0, 100));
        box.worldSpace = false;
        box.width = 8;
        map.Game.Frames(2);
        Assert.Equal("FFFFFF", SampleMap.ColorAt(300 + 50 * MathF.Sqrt(2), 450));

        CustomGizmos.DrawCircle(new(300, 0, 100), 50, gold, width: 8);
        map.Game.Frames();
        Tour.Add("map-tools");
        Assert.Equal(Gold, SampleMap.ColorAt(350, 100));
        map.Game.Frames();
        Assert.Equal(Water, SampleMap.ColorAt(350, 100));

        cells.SetVisible(false);
        Assert.False(cells.visible);
        cells.OnDestroy();

        // Draw a moving view, a named area and a polygon.
        map.GoTo(300, 300, 70);
        RectangleMoveDebugger.CreateTestCase(new(300, 0, 300));
        RectangleMoveDebugger.CreateTestCase(new(303, 0, 300));
        var lines = new SceneObject("Lines", map.Map.root);
        lines.Add<ViewRectDebug>().ViewRects["area"] = (new(290, 290, 5, 5), gold);
        lines.Add<DrawPolygon>().SetVertices([new Vector2(290, 305), new(290, 312), new(297, 305)]);
        map.Game.Frames(2);
        Tour.Add("map-lines");
        Assert.Equal(["FF0000", "0000FF", "00FF00", Gold, "FF0000"], ((Vector2[])[
            new(300, 305), new(306, 300), new(310, 305), new(290, 292), new(290, 308),
        ]).Select(place => SampleMap.ColorAt(place.X, place.Y)));
    });

    [Fact]
    public void Debug_lines_show_the_filled_ground_and_the_kept_viewport() => SampleMap.Run(_ => { }, map =>
    {
        BlendTerrainLayerData ground = new(new(-80, "ground", 6, 6, 100, 100, GridType.Rectangle, default), new(), [], []);
        new SceneObject("View", map.Map.root).Add<BlendTerrainLayerDataDebug>().layerData = ground;
        ground.UpdateViewport(new(200, 200, 200, 200), map.Map.GetZoom());

        // The map keeps objects at the edges of the screen until the camera moves.
        MapMgr.MapCamera!.FieldOfView += 10;
        map.Game.Frames(2);
        Tour.Add("map-view");
        var kept = map.Map.viewport;
        Assert.Equal(("00FFFF", "0000FF"), (SampleMap.ColorAt(200, 300), SampleMap.ColorAt(kept.Center.X, kept.Min.Y)));
    });

    static string ColorAt(float x) => SampleMap.ColorAt(x, 310);
}
