using Skeln.Map;
using Skeln.Map.config;
using MapLayerData = Skeln.Map.config.MapLayerData;
using RailObjectData = Skeln.Map.config.RailObjectData;
using RuntimeRegionColorLayerData = Skeln.Map.config.RuntimeRegionColorLayerData;
using SplitFogLayerData = Skeln.Map.config.SplitFogLayerData;

namespace Testing;

/// <summary>Layers and effects that the game's own map never shows.</summary>
public class SampleMapTests
{
    const string Water = "55808F", Red = "CB3A2D", Gold = "F0B73E", Green = "52773F", Cream = "FCF4E1";

    [Fact]
    public void Fog_is_revealed_corner_by_corner() => SampleMap.Run(data => Add(data, new SplitFogLayerData
    {
        id = 2, name = MapCoreDef.MAP_LAYER_NODE_SPLIT_FOG, rows = 10, cols = 10, tileWidth = 30, tileHeight = 30,
        origin = new(150, 0, 150),
        tiles = [.. Enumerable.Repeat(15, 100)],
        fogTileTemplatePaths = [.. Enumerable.Range(0, 16).Select(corners => SampleMap.Atlas(corners == 15 ? Cream : Gold, Green, 30, 30))],
        selectionMaterialPath = SampleMap.Atlas(Red, Red, 1, 1), fogMaskTexPropertyName = "_MainTex",
    }), map =>
    {
        var fog = (SplitFogLayer)map.Map.GetMapLayer(MapCoreDef.MAP_LAYER_NODE_SPLIT_FOG)!;
        SampleMap.Look(map, fog.name!);
        Assert.Equal((Cream, Water), (SampleMap.ColorAt(300, 300), SampleMap.ColorAt(300, 480)));

        fog.PopTiles(3, 3, 4, 4);
        map.Game.Frames(2);

        // Nine revealed corners: four tiles are completely clear, and those around them have an edge.
        Assert.Equal((Water, Gold, Cream), (SampleMap.ColorAt(300, 300), SampleMap.ColorAt(255, 300), SampleMap.ColorAt(225, 300)));
        Tour.Add("map-sample-fog");

        // The selection uses the picture of the fog's edge instead of the one of its material.
        fog.Select(0, 0, 3, 3);
        map.Game.Frames();
        Assert.Equal(Green, SampleMap.ColorAt(195, 195));
        fog.Select(4, 4, 2, 2);
        map.Game.Frames();
        Assert.NotEqual(Green, SampleMap.ColorAt(300, 300));
    });

    [Fact]
    public void Rails_start_at_the_centre_and_keep_their_first_segment() => SampleMap.Run(data =>
    {
        int template = SampleMap.Template(data, SampleMap.Sheet(Red, 50, 6), 50, 6);
        var rails = new RailwayLayerData
        {
            id = 2, name = MapCoreDef.MAP_LAYER_NODE_RAILWAY, width = SampleMap.Size, height = SampleMap.Size,
            count = 4, railWidth = 6, railTotalLength = 250, railTemplateLength = 50, center = new(300, 0, 300),
        };
        rails.objects =
        [
            .. Enumerable.Range(0, 20).Select(i => new RailObjectData
            {
                id = 3000 + i, modelTemplateID = template, railIndex = i / 5,
                rotation = Quaternion.FromEuler(new(0, 90 * (i / 5) + 180, 0)),
                position = rails.center + Vector3.Transform(new(50 * (i % 5), 0, 0), Quaternion.FromEuler(new(0, 90 * (i / 5) + 180, 0))),
            }),
        ];
        Add(data, rails);
        SampleMap.Settings["keep_rail_size.asset"] =
            new KeepScaleConfig { minimumCameraHeight = 0, maximumCameraHeight = 700, cameraHeightWhenScaleIsBaseScale = 300 };
    }, map =>
    {
        var railway = (RailwayLayer)map.Map.GetMapLayer(MapCoreDef.MAP_LAYER_NODE_RAILWAY)!;
        SampleMap.Look(map, railway.name!);
        map.Game.Until(() => map.Map.loadingTaskManager.count == 0);
        map.Game.Frames();

        // At this height, the rails are wider than the six units of their template.
        Assert.Equal((Red, Red, Water), (SampleMap.ColorAt(200, 297), SampleMap.ColorAt(200, 291), SampleMap.ColorAt(200, 330)));
        Assert.All(railway.GetRailObjects(2)!, piece => Assert.NotNull(piece));
        Tour.Add("map-sample-railway");

        railway.CreateRailCollider(railway.GetRailAngle(0), new(300, 0, 300), 250, 60);
        railway.showColliders = true;
        map.Game.Frames();
        Assert.NotEqual(Water, SampleMap.ColorAt(200, 320));
        railway.showColliders = false;
        map.Game.Frames();
        Assert.Equal(Water, SampleMap.ColorAt(200, 320));

        map.GoTo(60, 60, 30);
        SampleMap.Look(map, railway.name!);
        Assert.Equal(
            [0, 0, 0, 0], railway.layerData!.visibleObjects.Values.Select(piece => ((Skeln.Map.RailObjectData)piece).segmentIndex));

        railway.RemoveObject(railway.GetRailObjects(2)![4]!.id);
        Assert.Null(railway.GetRailObjects(2)![4]);
    });

    [Fact]
    public void A_rectangle_is_outlined_on_the_ground() => SampleMap.Run(_ => { }, map =>
    {
        var outline = new RectView("Outline");
        outline.material!.Color = Color.Parse(Red);
        outline.DrawRect(new(295, 0, 306), width: 10, height: 12);
        map.GoTo(300, 300, 40);
        Tour.Add("map-sample-rectangle");

        // These points are in the middle of the lines, which run outside the rectangle.
        Vector2[] sides = [new(300, 306.05f), new(300, 293.95f), new(294.95f, 300), new(305.05f, 300)];
        Assert.All(sides, side => Assert.Equal(Red, SampleMap.ColorAt(side.X, side.Y)));
        Assert.Equal(Water, SampleMap.ColorAt(300, 300));
        outline.Destroy();
    });

    [Fact]
    public void Regions_show_their_area_and_their_border() => SampleMap.Run(data => Add(data, new RuntimeRegionLayerData
    {
        id = 2, name = MapCoreDef.MAP_LAYER_NODE_REGION, layerWidth = SampleMap.Size, layerHeight = SampleMap.Size,
        regions =
        [
            new()
            {
                number = 7,
                assetPath = SampleMap.Sheet(Green, 250, 250),
                borderLineTemplatePath = SampleMap.Sheet(Gold, 250, 12),
                worldBounds = new(0, 0, 250, 250),
            },
        ],
    }), map =>
    {
        var regions = (RuntimeRegionLayer)map.Map.GetMapLayer(MapCoreDef.MAP_LAYER_NODE_REGION)!;
        regions.ShowRegionMesh(7, false);
        SampleMap.Look(map, regions.name!);
        Assert.Equal(Water, SampleMap.ColorAt(200, 200));
        Assert.False(regions.IsRegionMeshVisible(7));

        MapMgr.ReplaceTemplate(SampleMap.Sheet(Green, 250, 250), SampleMap.Sheet(Cream, 250, 250));
        map.Game.Frames();
        Assert.Equal(Water, SampleMap.ColorAt(200, 200));

        regions.ShowRegionMesh(7, true);
        map.Game.Frames();
        Assert.Equal((Cream, Cream), (SampleMap.ColorAt(200, 200), SampleMap.ColorAt(200, 230)));

        regions.ShowRegionBorderLineMesh(7, true);
        map.Game.Frames();
        Assert.True(regions.IsRegionBorderLineMeshVisible(7));
        Assert.Contains(regions.sceneObject!.Children, part => part.Active && part.Name.Contains(Gold));
        Tour.Add("map-sample-regions");
    });

    [Fact]
    public void A_territory_takes_the_colour_of_its_owner() => SampleMap.Run(data => Add(data, new CityTerritoryLayerData
    {
        id = 2, name = MapCoreDef.MAP_LAYER_NODE_CITY_TERRITORY, xTileCount = 2, zTileCount = 1, tileWidth = 300, tileHeight = 600,
        grids = [0, -1],
        territories =
        [
            new()
            {
                territoryID = 5,
                assetPath = SampleMap.Sheet(Cream, 300, 600),
                buildingPosition = new(150, 0, 300),
                worldBounds = new(0, 0, 300, 600),
                color = Color.Parse("#" + Red),
            },
        ],
    }), map =>
    {
        var territories = (CityTerritoryLayer)map.Map.GetMapLayer(MapCoreDef.MAP_LAYER_NODE_CITY_TERRITORY)!;
        SampleMap.Look(map, territories.name!);
        Assert.Equal((Red, Water), (SampleMap.ColorAt(250, 300), SampleMap.ColorAt(350, 300)));
        Assert.Equal((5, 0), (territories.GetTerritoryID(new(150, 0, 10)), territories.GetTerritoryID(new(450, 0, 10))));
        Assert.Equal(new(150, 0, 300), territories.GetCityPosition(5));

        territories.SetTerritoryColor(5, Color.Parse("#" + Gold));
        map.Game.Frames();
        Assert.Equal(Gold, SampleMap.ColorAt(250, 300));
        Tour.Add("map-sample-territories");
    });

    [Fact]
    public void A_region_tints_its_objects_and_blends_into_the_next() => SampleMap.Run(data => Add(data, new RuntimeRegionColorLayerData
    {
        id = 2, name = MapCoreDef.MAP_LAYER_NODE_REGION_COLOR,
        layers =
        [
            new()
            {
                name = "tints", horizontalTileCount = 6, verticalTileCount = 6, tileWidth = 100, tileHeight = 100,
                regionIDs = [.. Enumerable.Range(0, 36).Select(i => (short)(i % 6 < 3 ? 1 : 2))],
                regions = [new() { id = 1, color = Color.Parse("#" + Red) }, new() { id = 2, color = Color.Parse("#" + Gold) }],
            },
        ],
    }), map =>
    {
        var tints = (RuntimeRegionColorLayer)map.Map.GetMapLayer(MapCoreDef.MAP_LAYER_NODE_REGION_COLOR)!;
        Assert.Equal(Color.Parse("#" + Red), tints.GetRegionColor(0, new(50, 0, 50)));
        Assert.Equal(Color.Black, tints.GetRegionColor(1, new(50, 0, 50)));

        tints.layerData!.RegionAt(0, new(50, 0, 50))!.Properties.SetFloat("snow", 1);
        Assert.Equal(1, SnowAt(150), 3);
        Assert.InRange(SnowAt(250), .6f, .8f);
        Assert.InRange(SnowAt(350), .2f, .4f);
        Assert.Equal(0, SnowAt(450), 3);

        float SnowAt(float x)
        {
            tints.BeginQueryInterpolatedProperty(0, new(x, 0, 250));
            return tints.QueryInterpolatedFloat("snow");
        }
    });

    /// <summary>
    /// Both kinds have two types of tiles. The second kind shows its left half as one large block with a part of an atlas.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Other_ground_formats_also_draw_their_tiles(bool inBlocks) => SampleMap.Run(data =>
    {
        string[] templates = ["", SampleMap.Sheet(Green, 100, 100), SampleMap.Sheet(Gold, 100, 100)];
        ushort[] tiles = [.. Enumerable.Range(0, 36).Select(i => (ushort)(i % 6 < 3 ? inBlocks ? 3 : 1 : i % 6 == 4 ? 0 : 2))];
        if (inBlocks)
        {
            Add(data, new TileBlockTerrainLayerData
            {
                id = 2, name = MapCoreDef.MAP_LAYER_NODE_GROUND, rows = 6, cols = 6, tileWidth = 100, tileHeight = 100, tiles = tiles,
                tileTemplatePaths = templates,
                tileBlocks = [new(0, 0, 3, 6, 1)], singleTileTypeAtlasMaterialMappings = new() { [1] = SampleMap.Atlas(Red, Green, 1, 1) },
                singleTileTypeAtlasUVMappings = new() { [1] = [new(.5f, 0), new(1, 0), new(1, 1), new(.5f, 1)] },
            });
        }
        else
        {
            Add(data, new SimpleBlendTerrainLayerData
            {
                id = 2,
                name = MapCoreDef.MAP_LAYER_NODE_GROUND,
                rows = 6,
                cols = 6,
                tileWidth = 100,
                tileHeight = 100,
                tiles = tiles,
                tileTemplatePaths = templates,
            });
        }
    }, map =>
    {
        Assert.Equal((Green, Gold, Water), (SampleMap.ColorAt(250, 250), SampleMap.ColorAt(350, 250), SampleMap.ColorAt(430, 330)));
        var ground = map.Map.blendTerrainLayer!;
        Assert.True(ground.HasTile(0, 0));
        Assert.True(ground.HasTile(3, 0));
        Assert.False(ground.HasTile(4, 0));
        Tour.Add(inBlocks ? "map-sample-blocks" : "map-sample-tiles");
    });

    [Fact]
    public void Tiles_of_fractional_width_are_all_placed() => SampleMap.Run(data =>
        Add(data, new SimpleBlendTerrainLayerData
        {
            id = 2, name = MapCoreDef.MAP_LAYER_NODE_GROUND, rows = 8, cols = 8, tileWidth = 7.2f, tileHeight = 7.2f,
            tiles = [.. Enumerable.Repeat((ushort)1, 64)], tileTemplatePaths = ["", SampleMap.Sheet(Green, 7, 7)],
        }), map =>
    {
        var ground = map.Map.blendTerrainLayer!;
        Assert.All(Enumerable.Range(0, 64), i => Assert.True(ground.HasTile(i % 8, i / 8)));
    });

    [Fact]
    public void Editing_a_map_paints_its_ground() => SampleMap.Run(data =>
    {
        data.terrainTemplateManager.groups = [CreateGroup(1, Green), CreateGroup(2, Gold)];
        Add(data, new Skeln.Map.config.BlendTerrainLayerData
        {
            id = 2, name = MapCoreDef.MAP_LAYER_NODE_GROUND, rows = 6, cols = 6, tileWidth = 100, tileHeight = 100,
            tiles = [.. Enumerable.Repeat(new Skeln.Map.config.BlendTerrainTileData { type = 1, index = 15 }, 36)],
        });

        static TemplateGroup CreateGroup(int id, string color) => new()
        {
            id = id,
            templatePaths = [.. Enumerable.Repeat(new TemplateSubGroup { templatePath = SampleMap.Sheet(color, 100, 100) }, 16)],
        };
    }, map =>
    {
        // Changes the four tiles around the nearest corner of the grid.
        var ground = map.Map.blendTerrainLayer!;
        ground.PushTile(new(310, 0, 290), 2);
        Assert.Equal([Green, Gold, Gold, Green], ColorsAlong(150, 250, 350, 450));
        Assert.Equal((3, 0), ground.GetPushTileResult(2, 2, tileIndex: 2, tileType: 2, changeRandomTile: false));

        ground.PopTile(new(310, 0, 290));
        ground.SetTile(2, 2, tileIndex: 15, tileType: 1, subTypeIndex: 0);
        Assert.Equal([Green, Green, Water, Green], ColorsAlong(150, 250, 350, 450));

        // The middle stays in place, and the outer tiles are removed.
        Assert.False(ground.Resize(600, 600, useLayerOffset: true));
        Assert.True(ground.Resize(400, 400, useLayerOffset: true));
        Assert.Equal([Water, Green, Green, Water, Green, Water], ColorsAlong(50, 150, 250, 350, 450, 550));

        ground.ClearAllTiles();
        Assert.Equal([Water, Water], ColorsAlong(150, 450));

        string[] ColorsAlong(params float[] places)
        {
            map.Game.Frames();
            return Array.ConvertAll(places, place => SampleMap.ColorAt(place, place));
        }
    });

    [Fact]
    public void Dynamic_objects_are_shown_until_the_game_removes_them() =>
        SampleMap.Run(data => Add(data, new Skeln.Map.config.ModelLayerData
        {
            id = 2, name = MapCoreDef.MAP_LAYER_NODE_DYNAMIC, width = SampleMap.Size, height = SampleMap.Size,
        }), map =>
        {
            var things = MapMgr.GetMapLayer<MapLayerDynamicObject>(MapCoreDef.MAP_LAYER_NODE_DYNAMIC)!;
            things.AddEntities([Sheet(7, Red, 220), Sheet(8, Gold, 300)]);
            map.Game.Frames(2);
            Assert.Equal((Red, Gold), (SampleMap.ColorAt(240, 240), SampleMap.ColorAt(320, 320)));

            // An entity with the same id replaces the first one.
            things.AddEntity(Sheet(7, Green, 360));
            things.RemoveEntity(8);
            map.Game.Frames(2);
            Assert.Equal((Water, Green, Water), (SampleMap.ColorAt(240, 240), SampleMap.ColorAt(380, 380), SampleMap.ColorAt(320, 320)));

            // Objects outside the view are removed from the scene.
            var layer = map.Map.dynamicObjectLayer!;
            map.GoTo(550, 550, 15);
            Assert.DoesNotContain(layer.sceneObject!.Children, child => child.Active);
            map.GoTo(300, 300, 650);
            Assert.Equal(Green, SampleMap.ColorAt(380, 380));

            DynamicEntity Sheet(int id, string color, float place)
            {
                string sheet = SampleMap.Sheet(color, 50, 50);
                var template = map.Map.GetOrCreateModelTemplate(id, sheet, tileModelTemplate: false, preload: false);
                return new(id, 0, new(place, 0, place), Quaternion.Identity, Vector3.One, template);
            }
        });

    [Fact]
    public void One_lod_fades_into_the_next_while_the_camera_rises() => SampleMap.Run(_ => { }, map =>
    {
        var levels = new Skeln.Map.ModelTemplateLODInfo([0, 1], [SampleMap.Sheet(Red, 100, 100), SampleMap.Sheet(Gold, 100, 100)]);
        var template = new Skeln.Map.ModelTemplate(-50, "sheet", new(0, 0, 100, 100), lodInfo: levels);
        var model = CrossfadeModel.Require(template, 0, 1, 500, 600, keepOldLOD: true, new(250, 0, 250), Vector3.One, Quaternion.Identity);

        Assert.Equal([Red, Gold, Red], ((float[])[450, 650, 450]).Select(ColorAtHeight));
        string between = ColorAtHeight(550);
        Assert.True(between != Red && between != Gold && between != Water);

        model.Release();
        Assert.Equal(Water, ColorAtHeight(550));

        string ColorAtHeight(float height)
        {
            map.GoTo(300, 300, height);
            return SampleMap.ColorAt(300, 300);
        }
    });

    [Fact]
    public void Free_ground_is_marked_by_its_outline() => SampleMap.Run(_ => { }, map =>
    {
        List<Vector3> square = [new(200, 0, 200), new(200, 0, 400), new(400, 0, 400), new(400, 0, 200)];
        var layer = new PolygonCollisionLayerData(HeaderOf("polygons"), null);
        var view = new PolygonObjectLayerView(layer);
        layer.SetObjectActiveStateChangeCallback(view.OnObjectActiveStateChange);
        var free = new PolygonObjectData(
            -60, [new(square), null], displayRadius: 10, isExtendable: true, checkWindingOrder: true)
        { color = Color.Parse("#" + Red) };
        layer.AddObjectData(free);
        view.AddObjectView(free);
        map.Game.Frames();
        Assert.Equal((Red, Red, Water), (SampleMap.ColorAt(205, 205), SampleMap.ColorAt(200, 300), SampleMap.ColorAt(300, 300)));
        Tour.Add("map-sample-polygon");

        // The outline was only given for troops, but buildings share it until one of the two is changed.
        free.Move(TemplateOutlineType.ObjectPlacementObstacle, new(100, 0, 0));
        view.ShowOutline(TemplateOutlineType.ObjectPlacementObstacle);
        map.Game.Frames();
        Assert.Equal((Water, Red), (SampleMap.ColorAt(200, 300), SampleMap.ColorAt(300, 300)));

        // Reloading the views gives each piece a new model.
        view.ReloadVisibleViews();
        map.Game.Frames();
        Assert.Equal((Water, Red), (SampleMap.ColorAt(200, 300), SampleMap.ColorAt(300, 300)));

        view.HideOutline();
        map.Game.Frames();
        Assert.Equal(Water, SampleMap.ColorAt(300, 300));
    });

    [Fact]
    public void Npc_regions_are_coloured_cell_by_cell() => SampleMap.Run(_ => { }, map =>
    {
        var data = new NPCRegionLayerData(HeaderOf("bands"), []);
        var bands = data.AddLayer("strength", 4, 2);
        bands.templates.Add(new("weak", bandID: 3, level: 1, tileType: 7, Color.Parse("#" + Gold)));
        bands.SetTileBandID(2, 1, 3);
        bands.SetTileBandID(9, 1, 3);
        var view = new NPCRegionLayerView(data);
        view.Show(0, true);
        map.Game.Frames();

        Assert.Equal((Gold, Water, Water), (SampleMap.ColorAt(350, 350), SampleMap.ColorAt(250, 350), SampleMap.ColorAt(350, 250)));
        Assert.Equal(
            (7, 0, 0), (bands.GetLayerTileTypeByPosition(350, 350), bands.GetLayerTileTypeByPosition(-5, 350), bands.GetTileBandID(0, 0)));
        List<int> touched = [];
        bands.GetIntersectedRegions(new(290, 0, 290), 20, touched);
        Assert.Equal([3], touched);
        Tour.Add("map-sample-bands");
        view.OnDestroy();

        NPCRegionViewer.Create([0, 1, 1, 0], 1, 300, 300, Color.Parse("#" + Cream), Color.Parse("#" + Red));
        map.Game.Frames();
        Assert.Equal(SampleMap.ColorAt(250, 250), SampleMap.ColorAt(350, 350));
        Assert.NotEqual(SampleMap.ColorAt(250, 250), SampleMap.ColorAt(350, 250));
        NPCRegionViewer.SetVisible(false);
        map.Game.Frames();
        Assert.Equal(Water, SampleMap.ColorAt(250, 250));
        NPCRegionViewer.OnDestroy();
    });

    [Fact]
    public void A_brush_paints_the_cells_of_a_grid() => SampleMap.Run(_ => { }, map =>
    {
        var grid = new TextureGridLayerData.Layer("kinds", new int[6, 6], 100, 100);
        grid.grids.Add(new(5, Color.Parse("#" + Green)));
        var data = new TextureGridLayerData(HeaderOf("grid"), [grid]);
        _ = new TextureGridLayerView(data);
        data.SetGrid(0, new(250, 0, 250), brushSize: 1, gridID: 5);
        data.SetGrid(0, new(0, 0, 0), brushSize: 3, gridID: 5);
        data.SetGrid(0, new(-300, 0, 0), brushSize: 3, gridID: 5);
        map.Game.Frames();

        Assert.Equal((Green, Water), (SampleMap.ColorAt(250, 250), SampleMap.ColorAt(350, 250)));
        Assert.Equal([5, 5, 0], [grid.gridIDs[0, 0], grid.gridIDs[1, 1], grid.gridIDs[0, 2]]);
    });

    [Fact]
    public void From_far_away_a_few_pictures_replace_the_ground_and_its_objects() => SampleMap.Run(data =>
    {
        Add(data, new SimpleBlendTerrainLayerData
        {
            id = 2, name = MapCoreDef.MAP_LAYER_NODE_GROUND, rows = 6, cols = 6, tileWidth = 100, tileHeight = 100,
            tiles = [.. Enumerable.Range(0, 36).Select(i => (ushort)(i % 6 < 3 ? 1 : 2))],
            tileTemplatePaths = ["", SampleMap.Sheet(Green, 100, 100), SampleMap.Sheet(Gold, 100, 100)],
        });
        AddFrontTile(data, [Template(Cream, 20, 20) with { y = 1 }], [new(220, 220, 0, TileObjectType.StaticObject)]);
    }, map =>
    {
        var ground = map.Map.simpleBlendTerrainLayer!;
        Assert.Null(BlendTerrainLayerRenderTextures.Create(map.Map.view.root, ground, bigTileCount: 4, textureSize: 64));

        var baked = BlendTerrainLayerRenderTextures.Create(map.Map.view.root, ground, bigTileCount: 2, textureSize: 64)!;
        ground.active = map.Map.frontLayer!.active = false;
        map.Game.Frames();
        Assert.Equal((Green, Cream, Gold), (SampleMap.ColorAt(250, 250), SampleMap.ColorAt(230, 230), SampleMap.ColorAt(350, 350)));

        baked.OnSmallTileChange(4, 1);
        Assert.Equal([1], baked.dirtyTiles);
        baked.Update();
        Assert.Empty(baked.dirtyTiles);
        baked.OnDestroy();
        map.Game.Frames();
        Assert.Equal(Water, SampleMap.ColorAt(250, 250));

        // One of the four textures is loaded from a file, the others are rendered.
        Assert.Null(BlendTerrainLayerRenderTextures.Load(map.Map.view.root, ground, map.Map.dataFolder));
        var red = new Texture(1, 1);
        red.SetPixels([0xCB, 0x3A, 0x2D, 255]);
        SampleMap.Files["TerrainRenderTextures/TerrainRenderTexturesData.bytes"] = [0, 0, 0, 0, 2, 0, 0, 0];
        SampleMap.Files["TerrainRenderTextures/render_texture_0.png"] = red.Encode();
        var restored = BlendTerrainLayerRenderTextures.Load(map.Map.view.root, ground, map.Map.dataFolder)!;
        map.Game.Frames();
        Assert.Equal((Red, Gold), (SampleMap.ColorAt(250, 250), SampleMap.ColorAt(350, 350)));

        restored.OnSmallTileChange(0, 0);
        restored.Update();
        map.Game.Frames();
        Assert.Equal(Green, SampleMap.ColorAt(250, 250));

        var sheet = MapModuleResourceMgr.LoadSceneObject(SampleMap.Sheet(Red, 10, 10))!;
        sheet.Active = true;
        var bounds = new Bounds();
        var camera = new RenderObjectToTexture(null) { textureSize = 4 };
        string file = Path.Combine(Folders.Data, "sheet.tga");
        RenderObjectToTexture.SaveTexture(camera.Render(sheet, renderFront: false, 10, null, ref bounds), file, hasAlpha: true);
        byte[] saved = File.ReadAllBytes(file);
        Assert.Equal((18 + 4 * 4 * 4, "2D3ACBFF"), (saved.Length, Convert.ToHexString(saved[^4..])));
    });

    /// <summary>The tile has a stone, and a sign that keeps its size on the screen.</summary>
    [Fact]
    public void Signs_among_the_trees_grow_with_the_cameras_height() => SampleMap.Run(data =>
    {
        SampleMap.Settings["keep_decoration_size.asset"] = new KeepScaleConfig
        {
            cameraFovWhenScaleIsOne = 30, cameraHeightWhenScaleIsBaseScale = 400, minimumCameraHeight = 100, maximumCameraHeight = 800,
        };
        AddFrontTile(data, [Template(Red, 20, 20), Template(Gold, 20, 20)],
            new(220, 300, 0, TileObjectType.StaticObject), new(320, 300, 1, TileObjectType.ScaleDecorationObject));
    }, map =>
    {
        Assert.Equal((Red, Water), (SampleMap.ColorAt(230, 310), SampleMap.ColorAt(245, 310)));
        Assert.Equal((Gold, Gold), (SampleMap.ColorAt(330, 310), SampleMap.ColorAt(348, 310)));

        map.GoTo(300, 300, 400);
        Assert.Equal((Gold, Water), (SampleMap.ColorAt(330, 310), SampleMap.ColorAt(348, 310)));
    });

    /// <summary>Three out of four tiles exist, and above a certain height none is shown.</summary>
    [Fact]
    public void Hexagonal_tiles_are_shown_where_the_camera_looks() => SampleMap.Run(data =>
    {
        const int columns = 17, rows = 20;
        var honeycomb = new LayerHexTile();
        honeycomb.Init(columns, rows, tileRadius: 20, tileHeight: 6,
            [Color.Parse("#" + Gold), Color.Parse("#" + Green), Color.Parse("#" + Red)], tiles: null);
        for (int y = 0; y < rows; y++)
            for (int x = 0; x < columns; x++) honeycomb.SetTile(x, y, (x + 2 * y) % 4 - 1);
        honeycomb.lodConfig = new([new("near", 0, 0), new("far", 60, 0)]);

        string folder = Path.Combine(Folders.Data, "honeycomb");
        Directory.CreateDirectory(folder);
        honeycomb.SaveGameData(folder);
        honeycomb.OnDestroy();
        SampleMap.Files["hex_tile.bytes"] = File.ReadAllBytes(Path.Combine(folder, "hex_tile.bytes"));
        data.pluginList.pluginLayerNames = [nameof(LayerHexTile)];
    }, map =>
    {
        var honeycomb = (LayerHexTile)map.Map.GetMapLayer(nameof(LayerHexTile))!;
        Assert.Equal("far", honeycomb.lodConfig!.lodConfigs[1].name);
        honeycomb.lodConfig = new([new("near", 0, 0), new("far", map.Map.CalculateCameraZoom(500), 0)]);
        map.GoTo(300, 300, 300);
        var middle = honeycomb.FromWorldPositionToCoordinate(new(300, 0, 300));
        Assert.Equal(middle, honeycomb.FromWorldPositionToCoordinate(honeycomb.FromCoordinateToWorldPosition(middle.X, middle.Y)));
        Tour.Add("map-sample-honeycomb");

        // The number of visible tiles matches a plain count, wherever the camera came from.
        foreach (var (x, z) in ((float, float)[])[(100, 100), (500, 420), (300, 300)])
        {
            map.GoTo(x, z, 150);
            var seen = honeycomb.GetViewRect(map.Map.viewport);
            int expected = 0;
            for (int row = 0; row < honeycomb.verticalTileCount; row++)
            {
                for (int column = 0; column < honeycomb.horizontalTileCount; column++)
                    if (seen.Contains(column, row) && (column + 2 * row) % 4 > 0) expected++;
            }

            Assert.Equal(expected, honeycomb.shownTiles);
        }

        map.GoTo(300, 300, 650);
        Assert.Equal(0, honeycomb.shownTiles);
    });

    [Fact]
    public void Clouds_around_a_crater_make_way_for_the_camera() => SampleMap.Run(_ => { }, map =>
    {
        var ring = new SceneObject("Crater") { Transform = { Position = new(300, 20, 300) } };
        ring.Add<MapCraterCloudParent>().rotationSpeed = 30;
        List<SceneObject> clouds = [];
        var shapes = ResourceMgr.LoadSceneObject(MapDef.MAP_CLOUD_RES)!.Get<MapCloud>().SpriteList;
        for (int i = 0; i < 12; i++)
        {
            var cloud = new SceneObject("Cloud", ring);
            cloud.Transform.LocalEuler = new(90, 30 * i, 0);
            cloud.Transform.LocalPosition = Vector3.Transform(new(0, 0, 150), Quaternion.FromEuler(new(0, 30 * i, 0)));
            cloud.Transform.LocalScale = new(12);
            var picture = cloud.Add<SpriteRenderer>();
            picture.Picture = shapes[i % shapes.Length];
            picture.SortingOrder = 10;
            var moving = cloud.Add<MapCraterCloud>();
            moving.MoveFromCameraDistance = true;
            moving.fadeOutDistanceStart = 600;
            clouds.Add(cloud);
        }

        map.GoTo(300, 300, 640);
        map.Game.Seconds(.5f);
        Tour.Add("map-sample-crater");
        Vector3 far = clouds[0].Transform.LocalPosition;
        map.GoTo(300, 300, 300);
        Assert.True(Vector3.Distance(far, clouds[0].Transform.LocalPosition) > 100);
        Assert.NotEqual(default, ring.Transform.LocalEuler);
        ring.Destroy();
    });

    [Fact]
    public void Clouds_cover_the_cells_of_their_mask() => SampleMap.Run(_ => { }, map =>
    {
        const int maskLayer = 30;
        var sheet = new SceneObject("Clouds");
        var clouds = sheet.Add<MeshRenderer>();
        clouds.Mesh = new("Clouds") { Vertices = [default, new(0, 0, 1), new(1, 0, 1), new(1, 0, 0)], Triangles = [0, 1, 2, 0, 2, 3] };
        clouds.Material = new(Shader.Find("Map/MaskedClouds")!) { Color = Color.Parse("#" + Cream) };

        var secret = MapModuleResourceMgr.LoadSceneObject(SampleMap.Sheet(Red, 150, 150))!;
        secret.Active = true;
        secret.Transform.Position = new(300, 0, 225);
        secret.Layer = maskLayer;
        MapMgr.MapCamera!.Mask &= ~(1 << maskLayer);

        var mask = new SceneObject("Mask");
        mask.Add<Platform.Camera>().Depth = -20;
        var manager = mask.Add<MapCloudManager>();
        manager.CloudRoot = sheet;
        manager.maskLayers = 1 << maskLayer;
        map.Game.Frames(3);
        Assert.Equal((Cream, Water), (SampleMap.ColorAt(375, 300), SampleMap.ColorAt(225, 300)));
        Tour.Add("map-sample-masked-clouds");

        manager.SetActive(false);
        map.Game.Frames();
        Assert.Equal(Water, SampleMap.ColorAt(375, 300));
    });

    /// <summary>
    /// Two towers and a floating box in the sun. Their shadows are cast in three ways: with the sun's shadow map, with a flattened copy,
    /// and with a camera above.
    /// </summary>
    [Fact]
    public void Light_and_shadows_fall_on_paper_models() => SampleMap.Run(_ => { }, map =>
    {
        var paper = new Material(Shader.Find("Lit/Paper")!) { Color = Color.Parse("#" + Cream) };
        var tower = new Vector3(300, 0, 300);
        var flat = new Vector3(250, 0, 380);
        var blurred = new Vector3(345, 50, 380);
        Box(new(300, -10.5f, 300), new(500, 10, 500), new(paper) { Color = Color.Parse("#AFC08F") });
        var fading = Box(tower, new(40, 60, 40), paper).Get<MeshRenderer>().Values;
        Box(flat, new(40, 60, 40), paper);

        var sun = new SceneObject("Sun");
        sun.Transform.Position = new(150, 250, 150);
        sun.Transform.LookAt(tower);
        var light = sun.Add<DirectionalLight>();
        map.GoTo(300, 300, 420);
        string lit = SampleMap.ColorAt(338, 300);

        int[] layers = [.. Enumerable.Range(1, 31).Where(bit => (MapMgr.MapCamera!.Mask >> bit & 1) != 0)];
        int layer = layers[0], copies = layers[1];
        var shadows = sun.Add<CustomSelfShadow>();
        shadows.ShadowRenderMask = ~(1 << copies);
        shadows.orthographicSize = 260;
        shadows.farClipPlane = 700;
        shadows.Intensity = .4f;
        shadows.LightMapResolution = 1024;
        shadows.lightShadowMapBias = .006f;
        shadows.ONPCF = true;
        map.Game.Frames(2);
        Assert.Equal(lit, SampleMap.ColorAt(250, 250));
        Assert.NotEqual(lit, SampleMap.ColorAt(338, 300));

        // When half faded, the tower is see-through and casts no shadow.
        string paperColor = SampleMap.ColorAt(tower.X, tower.Z);
        string ground = SampleMap.ColorAt(250, 250);
        fading.Set("_FadeAlpha", .5f);
        map.Game.Frames(2);
        Assert.Equal(lit, SampleMap.ColorAt(338, 300));
        Assert.InRange(SampleMap.ColorAt(tower.X, tower.Z), ground, paperColor);
        fading.Set("_FadeAlpha", 1);

        var plane = new SceneObject("Plane");
        var planar = plane.Add<PlanarShadow>();
        planar.receiverPlaneGameObj = plane.Transform;
        planar.targetLight = light;
        Box(flat, new(40, 60, 40), new Material(Shader.Find("Lit/PlanarShadow")!) { Color = Color.Parse("#" + Green) }).Layer = copies;
        map.Game.Frames(2);
        Assert.Equal(Green, SampleMap.ColorAt(flat.X + 30, flat.Z + 25));

        Box(blurred, new(40, 20, 40), paper).Layer = layer;
        var above = new SceneObject("Above");
        above.Transform.Position = blurred + new Vector3(0, 150, 0);
        var soft = above.Add<C5Shadow>();
        soft.Size = 60;
        soft.Depth = 400;
        soft.CameraLayerMask = 1 << layer;
        soft.ShadowColor = Color.Black with { A = .5f };
        map.Game.Frames(2);
        Assert.NotEqual(lit, SampleMap.ColorAt(blurred.X - 10, blurred.Z - 10));

        var second = new SceneObject("Second");
        second.Transform.LocalEuler = new(30, -60, 0);
        var other = second.Add<DirectionalLight>();
        light.Color = Color.Parse("#" + Gold);
        light.Intensity = .6f;
        other.Color = Color.Parse("#" + Red);
        other.Intensity = .5f;
        var lights = second.Add<LightConnectPBRShader>();
        lights.lights = [light, other];
        map.Game.Frames(2);
        Assert.NotEqual(lit, SampleMap.ColorAt(250, 250));
        Tour.Add("map-sample-light");

        lights.Enabled = shadows.Enabled = false;
        map.Game.Frames(2);
        Assert.Equal(lit, SampleMap.ColorAt(338, 300));
    });

    /// <summary>Creates a box that stands on the place. It has no bottom, which is never visible.</summary>
    static SceneObject Box(Vector3 place, Vector3 size, Material material)
    {
        Vector3[] corners =
        [
            new(0, 1, 0), new(0, 1, 1), new(1, 1, 1), new(1, 1, 0),
            new(0, 0, 0), new(0, 1, 0), new(1, 1, 0), new(1, 0, 0),
            new(1, 0, 0), new(1, 1, 0), new(1, 1, 1), new(1, 0, 1),
            new(1, 0, 1), new(1, 1, 1), new(0, 1, 1), new(0, 0, 1),
            new(0, 0, 1), new(0, 1, 1), new(0, 1, 0), new(0, 0, 0),
        ];
        var box = new SceneObject("Box");
        box.Transform.Position = place;
        var renderer = box.Add<MeshRenderer>();
        renderer.Material = material;
        renderer.Mesh = new("Box")
        {
            Vertices = [.. corners.Select(corner => (corner - new Vector3(.5f, 0, .5f)) * size)],
            Triangles = [.. Enumerable.Range(0, 5).SelectMany(side => new[] { 0, 1, 2, 0, 2, 3 }.Select(corner => 4 * side + corner))],
        };
        return box;
    }

    [Fact]
    public void Layers_missing_from_a_map_file_can_be_added() => SampleMap.Run(_ => { }, map =>
    {
        var layer = map.Map.CreateModelLayer("more", SampleMap.Size, SampleMap.Size);
        int red = layer.AddObject(SampleMap.Sheet(Red, 100, 100), 0, new(250, 0, 250), Quaternion.Identity, Vector3.One);
        SampleMap.Look(map, "more");
        Assert.Equal(Red, SampleMap.ColorAt(300, 300));
        Assert.NotNull(map.Map.GetMapObjectSceneObject(red));

        var fog = map.Map.CreateSplitFogLayer("fog", 300, 300, 50, 50);
        Assert.Equal((6, 6, new Vector3(150, 0, 150)), (fog.horizontalTileCount, fog.verticalTileCount, fog.layerOffset));
        Assert.Equal(18, map.Map.CreateGridModelLayer("trees", 600, 100, 100, 30, GridType.Rectangle).horizontalTileCount * 3);
        Assert.Null(map.Map.CreateRailwayLayer("rails", 600, 600, 4, 250, 50, 6, map.Map.center).GetRailObjects(4));

        int layers = map.Map.GetMapLayerCount();
        Assert.True(map.Map.RemoveMapLayerByID(layer.id));
        map.Game.Frames(2);
        Assert.Equal((layers - 1, Water), (map.Map.GetMapLayerCount(), SampleMap.ColorAt(300, 300)));
    });

    [Fact]
    public void A_map_being_edited_shows_the_editors_viewport_wherever_the_camera_goes() => SampleMap.Run(_ => { }, map =>
    {
        List<string?> added = [];
        map.Map.MapLayerAddEvent += layer => added.Add(layer.name);
        var layer = map.Map.CreateModelLayer("more", SampleMap.Size, SampleMap.Size);
        Assert.Equal(["more"], added);

        int red = layer.AddObject(SampleMap.Sheet(Red, 50, 50), 0, new(200, 0, 200), Quaternion.Identity, Vector3.One);
        layer.AddObject(SampleMap.Sheet(Gold, 50, 50), 0, new(350, 0, 350), Quaternion.Identity, Vector3.One);
        Assert.Equal([red], map.Map.data.modelTemplateManager.FindReference(map.Map.GetEntityModelTemplate(red)!.id));

        map.Map.isEditorMap = true;
        map.Map.SetEditorLookAtPosition(new(225, 0, 225), new(100, 100));
        map.GoTo(300, 300, 640);
        SampleMap.Look(map, "more");
        Assert.Equal((Red, Water), (SampleMap.ColorAt(225, 225), SampleMap.ColorAt(375, 375)));

        // The view follows the camera again, even though it hasn't moved.
        map.Map.isEditorMap = false;
        map.Game.Frames();
        SampleMap.Look(map, "more");
        Assert.Equal((Red, Gold), (SampleMap.ColorAt(225, 225), SampleMap.ColorAt(375, 375)));
    });

    /// <summary>Adds a front layer with a single tile.</summary>
    static void AddFrontTile(GridwrightData data, TemplateInitInfo[] templates, params ChildTemplateTransform2[] objects)
    {
        var tile = new OptimizedTileData(0);
        tile.objectsOfEachLOD.Add(new("", objects));
        var file = new OptimizedTileFile { templates = { infos = templates }, tiles = [tile], cells = [0] };
        SampleMap.Files[MapCoreDef.MAP_OPTIMIZED_FRONT_TILE_DATA_FILE_PATH_NAME] = file.Save();
        Add(data, new Skeln.Map.config.GridModelLayerData
        {
            id = 3, name = MapCoreDef.MAP_LAYER_NODE_FRONT, xTileCount = 1, zTileCount = 1, tileWidth = SampleMap.Size,
            tileHeight = SampleMap.Size, objects = [null],
        });
    }

    static TemplateInitInfo Template(string color, float width, float depth) =>
        new(SampleMap.Sheet(color, width, depth), 0, 0, width, depth, Quaternion.Identity, Vector3.One, 0);

    static MapLayerDataHeader HeaderOf(string name) => new(-70, name, 1, 1, SampleMap.Size, SampleMap.Size, GridType.Rectangle, default);

    static void Add(GridwrightData data, MapLayerData layer) => data.map.mapLayers = [.. data.map.mapLayers, layer];
}
