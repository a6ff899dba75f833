using Skeln.Map;

namespace Testing;

public class WorldMapTests
{
    const string Folder = "Assets/Res/map/main";

    static readonly Vector2 inland = new(2750, 3900);

    static Vector2 Middle => new Vector2(Screen.Width, Screen.Height) / 2;

    [Fact]
    public void The_jump_to_the_parchment_and_back_never_shows_bare_water() => WorldMap.Run(map =>
    {
        map.GoTo(inland.X, inland.Y, 800);
        ZoomAndWatch(-3, () => map.Height > 7000);
        ZoomAndWatch(3, () => map.Height < 1000);

        void ZoomAndWatch(float notches, Func<bool> isThere)
        {
            Host.Wheel(Middle, notches);
            int after = 0;
            for (int frame = 0; frame < 60 && after < 10; frame++)
            {
                map.Game.Frames();
                if (isThere()) after++;
                Assert.NotEqual("55808F", Snapshot.OfScreen()[Middle]);
            }

            Assert.True(isThere());
        }
    }, window: true);

    [Fact]
    public void The_neighbouring_letter_keys_move_the_map_in_steps() => WorldMap.Run(map =>
    {
        map.GoTo(inland.X, inland.Y, 60);
        map.Game.Type("d");
        map.Game.Type("w");
        Assert.Equal(0, Vector2.Distance(inland + new Vector2(100, 100), map.Map.viewCenter.XZ), .1f);
    });

    [Fact]
    public void A_frozen_viewport_can_be_viewed_from_outside() => WorldMap.Run(map =>
    {
        map.GoTo(inland.X, inland.Y, 60);
        map.Game.Point(Middle);
        map.Game.Type("t");
        map.Game.Type("g");
        map.Game.Type("e");
        map.Game.Frames(2);
        var held = map.Map.viewport;
        Tour.Add("map-held-1");
        map.GoTo(inland.X, inland.Y, 200);
        Tour.Add("map-held-2");
        Assert.Equal(held, map.Map.viewport);

        map.Game.Type("e");
        map.GoTo(inland.X, inland.Y, 200);
        Tour.Add("map-held-3");
        Assert.True(map.Map.viewport.Width > 2 * held.Width);
    }, window: true);

    /// <summary>The paper map shows no rivers.</summary>
    [Fact]
    public void Rivers_reappear_after_each_visit_to_the_parchment() => WorldMap.Run(map =>
    {
        map.GoTo(3170, 2900, 800);
        int before = RiversIn(map);
        Assert.True(before > 0);
        for (int visit = 0; visit < 3; visit++)
        {
            map.Game.Wheel(Middle, -3);
            map.Game.Until(() => map.Height > 7000 && RiversIn(map) == 0);
            map.Game.Seconds(2);
            map.Game.Wheel(Middle, 3);
            map.Game.Until(() => map.Height < 1000);
            map.GoTo(3170, 2900, 800);
            Assert.Equal(before, RiversIn(map));
        }
    });

    [Fact]
    public void A_layer_that_was_hidden_for_a_while_shows_the_current_view() => WorldMap.Run(map =>
    {
        map.GoTo(3170, 2900, 60);
        int there = RiversIn(map);
        map.GoTo(inland.X, inland.Y, 60);
        Assert.NotEqual(there, RiversIn(map));

        map.Map.riverLayer!.active = false;
        map.GoTo(3170, 2900, 60);
        map.Map.riverLayer.active = true;
        Assert.Equal(there, RiversIn(map));
    });

    [Fact]
    public void A_click_on_the_parchment_lands_there() => WorldMap.Run(map =>
    {
        map.GoTo(3600, 3600, 800);
        map.Game.Wheel(Middle, -3);
        map.Game.Until(() => map.Height > 7000);
        map.Game.Seconds(2);

        var spot = MapMgr.MapCamera!.WorldToScreen(inland.OnGround).XY;
        map.Game.Tap(spot);
        map.Game.Seconds(4);

        Assert.InRange(map.Height, 55, 65);
        Assert.InRange(Vector2.Distance(map.Map.viewCenter.XZ, inland), 0, 30);
    });

    /// <summary>Finds rotated tiles, swapped axes and holes.</summary>
    [Fact]
    public void The_visible_ground_matches_the_source_picture() => WorldMap.Run(map =>
    {
        var plan = new WorldPlan(File.ReadAllText($"{Repo.Content}/{Folder}/{WorldPlan.FileName}"));
        var land = new LandSource(plan, File.ReadAllBytes($"{Repo.Content}/{Folder}/{WorldPlan.LandFile}"));
        var dice = new Random(1);
        int seen = 0;
        map.Map.frontLayer!.active = map.Map.riverLayer!.active = false; // Only the ground is compared.
        MapMgr.MapRoot!.FindBelow<MapCloudManager>()!.SetActive(false);
        foreach (var (height, x, z) in ((float, float, float)[])[(150, 2050, 2500), (400, 3300, 1950), (800, 2300, 3600)])
        {
            map.GoTo(x, z, height);
            var screen = Snapshot.OfScreen();
            var view = map.Map.originalViewport;
            for (int i = 0; i < 400; i++)
            {
                var place = view.Min + view.Size * new Vector2(dice.NextSingle(), dice.NextSingle());
                var spot = MapMgr.MapCamera!.WorldToScreen(place.OnGround).XY;
                bool isOnScreen = new Rect(0, 0, Screen.Width, Screen.Height).Contains(spot);
                float rim = land.DistanceTo("land", place.X, place.Y);
                if (!isOnScreen || MathF.Abs(rim) < 25) continue;

                seen++;
                uint color = Convert.ToUInt32(screen[spot], 16);
                bool isWater = (color & 0xFF) > color >> 16;
                Assert.True(
                    isWater == (land.At(place.X, place.Y).Name == WorldPlan.Water), $"{screen[spot]} at {place}, seen from {height}");
            }
        }

        Assert.True(seen > 300, $"Only {seen} points were seen.");
    }, window: true);

    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    [InlineData(9000)]
    public void A_missing_or_truncated_map_file_logs_one_line_and_leaves_no_map(int bytes) => Stage.Run(() =>
    {
        MapMgr.Init();
        var whole = MapModuleResourceMgr.ReadOnce($"{Folder}/{MapCoreDef.MAP_DATA_FILE_NAME}")!;
        MapModule.InitEditor(new(
            JsonHelper.ParseObject(Content.Read(MapDef.MAP_CONFIG_RES)),
            new FileReplacingMgr(MapCoreDef.MAP_DATA_FILE_NAME, bytes == 0 ? null : whole[..bytes]),
            new MapTouchManagerProxy()));

        Assert.False(MapMgr.LoadMap("main", 0, 0));
        Assert.Single(Stage.TakeErrors(), line => line.Contains(Folder));
        Assert.Null(Map.currentMap);
        Assert.Null(Skeln.Map.MapManager.FindMap("main"));

        // The game keeps running, and loads the file once it is complete again.
        MapMgr.LateUpdate();
        MapModule.InitEditor(
            new(JsonHelper.ParseObject(Content.Read(MapDef.MAP_CONFIG_RES)), new MapResourceMgrImpl(), new MapTouchManagerProxy()));
        Assert.True(MapMgr.LoadMap("main", 0, 0));
        Assert.False(MapMgr.LoadMap("nowhere", 0, 0));
        Assert.Single(Stage.TakeErrors());
        Assert.Equal("main", Map.currentMap!.name);
        MapMgr.UnloadMap();
    });

    static int RiversIn(WorldMap map) => map.Map.riverLayer!.layerView!.allViews.Values.Count(river => river.active);

    /// <summary>The game's files, with one of them replaced.</summary>
    sealed class FileReplacingMgr(string name, byte[]? bytes) : IMapResourceMgr
    {
        readonly MapResourceMgrImpl game = new();

        public bool Exists(string assetPath) => game.Exists(assetPath);
        public T? LoadResource<T>(string path) where T : EngineObject => game.LoadResource<T>(path);
        public SceneObject? LoadSceneObject(string path) => game.LoadSceneObject(path);
        public SceneObject? LoadTemplate(string path) => game.LoadTemplate(path);
        public Material? LoadMaterial(string path) => game.LoadMaterial(path);
        public Texture? LoadTexture(string path) => game.LoadTexture(path);
        public byte[]? LoadTextBytes(string assetPath) => assetPath.EndsWith(name) ? bytes : game.LoadTextBytes(assetPath);
        public Stream? LoadTextStream(string assetPath) => game.LoadTextStream(assetPath);
        public void UnloadText(string assetPath) => game.UnloadText(assetPath);
    }
}
