using System.Diagnostics;
using System.Reflection;
using System.Runtime;
using Script.Logo;
using Skeln.Map;
using Testing;

namespace Benchmarks;

/// <summary>
/// Opens the world map and flies over it at height 800, with the timing of real frames. Only our own work counts: the frames of the flight
/// aren't drawn, but the meshes of newly visible land are uploaded to the graphics card.
/// </summary>
static class MapFlight
{
    const float Height = 800, FrameTime = 1 / 60f, Speed = 12, Radius = 900;

    /// <summary>
    /// Frames of two rounds of the flight, after which nothing is new. One round isn't enough, since the map is still empty when it begins.
    /// The number must be whole rounds, or the measured flight would begin with a jump.
    /// </summary>
    const int WarmUpFrames = (int)(4 * MathF.PI * Radius / Speed) + 1;

    public static void Run() => Stage.OnEngineThread(() =>
    {
        // As at every start of the game except the first: pictures are cached, and other cores compile the code that the last run used.
        string kept = Directory.CreateDirectory(Path.Combine(Repo.Artifacts, "benchmarks", "map")).FullName;
        ProfileOptimization.SetProfileRoot(kept);
        ProfileOptimization.StartProfile("start.profile");
        using var data = new TempFolder();
        Host.Open(new(Repo.Content, data.Path, FirstScene: "", [Assembly.Load("Client")])
        {
            Title = () => "Map",
            PicturesFolder = Path.Combine(kept, "pictures"),
        });
        Open("The map opens", Startup.ShowMap);
        MapMgr.UnloadMap();
        Open("Again, with its code compiled,", () => MapMgr.LoadMap("main", 0, 0));

        Host.IsDrawingEnabled = false;
        Fly(WarmUpFrames);
        Report(Fly(1500));

        Map.currentMap!.frontLayer!.Unload();
        Fly(WarmUpFrames);
        Console.WriteLine("Over empty land:");
        Report(Fly(1500));

        // A frame should take no longer with four times the area.
        foreach (int side in (int[])[DenseLand.Tiles / 2, DenseLand.Tiles])
        {
            MapMgr.UnloadMap();
            MapModule.InitEditor(
                new(JsonHelper.ParseObject(Content.Read(MapDef.MAP_CONFIG_RES)), new DenseLand(side), new MapTouchManagerProxy()));
            MapMgr.LoadMap("main", 0, 0);
            Fly(WarmUpFrames);
            Console.WriteLine(
                $"Over {Map.currentMap!.frontLayer!.layerView!.pictureCount} objects on {side} x {side} tiles, "
                + $"{DenseLand.ObjectsPerTile} per tile:");
            Report(Fly(1500));
        }

        Host.Close();
    });

    /// <summary>
    /// Drags, flings and zooms the map for about ten minutes. After each minute, the map returns to the same spot, where there should be no
    /// more objects than before.
    /// </summary>
    public static void Wander() => Stage.Run(() =>
    {
        const int Minutes = 10, HandsInMinute = 60;

        Startup.ShowMap();
        var game = new GameDriver();
        var random = new Random(1);
        for (int minute = 0; minute <= Minutes; minute++)
        {
            for (int hand = 0; hand < HandsInMinute; hand++)
            {
                if (random.Next(3) == 0) game.Wheel(RandomPoint(), random.Next(-3, 4));
                else game.Drag(RandomPoint(), RandomPoint(), fling: true);
                game.Seconds(.5f);

                // Zoom out to the parchment and back in again.
                for (int notch = 0; notch < 30 && hand is (20 or 40); notch++)
                    game.Wheel(RandomPoint(), hand == 20 ? -1 : 1);
            }

            GoTo(2400, 2600, 60);
            game.Seconds(3);
            game.Until(() => Map.currentMap!.frontLayer!.layerView!.IsComplete);
            var view = Map.currentMap!.view;
            Console.WriteLine(
                $"{minute,2} minutes: {Map.currentMap.objectCount} objects, {Count(MapMgr.MapRoot!) + Count(view.root)} nodes, "
                + $"{view.reusableSceneObjectPool.count + Map.currentMap.frontLayer!.layerView!.pooledCount} waiting, "
                + $"{GC.GetTotalMemory(forceFullCollection: true) / 1e6:0.0} MB");
        }

        Vector2 RandomPoint() => new(random.Next(100, 980), random.Next(300, 1600));
        static int Count(SceneObject node) => 1 + node.Children.Sum(Count);
    }, window: true);

    /// <summary>Moves the camera as a player's gesture does, so that the map adapts to the new height.</summary>
    public static void GoTo(float x, float z, float height) =>
        MapCameraMgr.MoveCameraToTargetInstantly(Map.currentMap!.CalculateCameraPositionFromLookAtPosition(x, z, height, 0));

    static void Open(string how, Action load)
    {
        var start = Stopwatch.StartNew();
        double before = ThreadTime.Now;
        Host.IsDrawingEnabled = false;
        load();
        Host.Step(FrameTime);
        long loaded = start.ElapsedMilliseconds;

        var land = MapMgr.MapRoot!.Get<Land>("Land");
        GoTo(2400, 2600, 60);
        while (!land.IsComplete) Host.Step(FrameTime);
        long cut = start.ElapsedMilliseconds;
        double work = ThreadTime.Now - before;
        Host.IsDrawingEnabled = true;
        Host.Step(FrameTime);
        Console.WriteLine(
            $"{how} in {start.ElapsedMilliseconds} ms: loaded after {loaded}, the first land is cut after {cut}, and drawn. "
            + $"Main thread until then: {work:0} ms.");
    }

    static List<(double Milliseconds, double Work, long Bytes)> Fly(int frames)
    {
        List<(double, double, long)> done = new(frames);
        for (int i = 0; i < frames; i++)
        {
            float angle = i * Speed / Radius;
            double work = ThreadTime.Now;
            long bytes = GC.GetAllocatedBytesForCurrentThread();
            long begin = Stopwatch.GetTimestamp();
            GoTo(3600 + Radius * MathF.Sin(angle), 3600 + Radius * MathF.Cos(angle), Height);
            Host.Step(FrameTime);
            bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
            double taken = Stopwatch.GetElapsedTime(begin).TotalMilliseconds;
            done.Add((taken, ThreadTime.Now - work, bytes));
            Thread.Sleep(Math.Max(0, (int)(1000 * FrameTime - taken)));
        }

        return done;
    }

    static void Report(List<(double Milliseconds, double Work, long Bytes)> frames)
    {
        Tell("Time per frame:", frame => frame.Milliseconds);
        Tell("Main thread per frame:", frame => frame.Work);
        Console.WriteLine(
            $"{frames.Count(frame => frame.Bytes > 0)} of {frames.Count} frames allocate memory on the main thread, "
            + $"{frames.Sum(frame => frame.Bytes)} bytes in total.");

        void Tell(string what, Func<(double Milliseconds, double Work, long Bytes), double> time)
        {
            double[] times = [.. frames.Select(time).Order()];
            Console.WriteLine(
                $"{what} median {times[times.Length / 2]:0.000} ms, 99th percentile {times[times.Length * 99 / 100]:0.00}, "
                + $"maximum {times[^1]:0.0}; {times.Count(each => each > 8)} take over 8 ms.");
        }
    }

    /// <summary>The main map with far more objects on its land.</summary>
    /// <param name="side">Width and height, in tiles, of the area in the middle that has objects.</param>
    sealed class DenseLand(int side) : IMapResourceMgr
    {
        public const int ObjectsPerTile = 1400, Tiles = 40;
        const int TileSize = 180;

        readonly MapResourceMgrImpl game = new();

        public byte[]? LoadTextBytes(string assetPath)
        {
            byte[]? file = game.LoadTextBytes(assetPath);
            if (!assetPath.EndsWith(MapCoreDef.MAP_OPTIMIZED_FRONT_TILE_DATA_FILE_PATH_NAME)) return file;

            var tile = new OptimizedTileData(0);
            for (int lod = 0; lod < 2; lod++)
            {
                tile.objectsOfEachLOD.Add(new("", [.. Enumerable.Range(0, ObjectsPerTile).Select(i => new ChildTemplateTransform2(
                    Dice.Between(0f, TileSize), Dice.Between(0f, TileSize), (short)(i % 5), TileObjectType.NoneScaleDecorationObject))]));
            }

            return new OptimizedTileFile
            {
                templates = OptimizedTileFile.Read(file!, Tiles * Tiles).templates,
                tiles = [tile],
                cells = [.. Enumerable.Range(0, Tiles * Tiles).Select(i => IsInMiddle(i % Tiles) && IsInMiddle(i / Tiles) ? 0 : -1)],
            }.Save();

            bool IsInMiddle(int cell) => Math.Abs(2 * cell + 1 - Tiles) < side;
        }

        public bool Exists(string assetPath) => game.Exists(assetPath);
        public T? LoadResource<T>(string path) where T : EngineObject => game.LoadResource<T>(path);
        public SceneObject? LoadSceneObject(string path) => game.LoadSceneObject(path);
        public SceneObject? LoadTemplate(string path) => game.LoadTemplate(path);
        public Material? LoadMaterial(string path) => game.LoadMaterial(path);
        public Texture? LoadTexture(string path) => game.LoadTexture(path);
        public Stream? LoadTextStream(string assetPath) => game.LoadTextStream(assetPath);
        public void UnloadText(string assetPath) => game.UnloadText(assetPath);
    }
}
