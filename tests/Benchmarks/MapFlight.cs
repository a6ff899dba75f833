using System.Diagnostics;
using System.Reflection;
using System.Runtime;
using Script.Logo;
using Skeln.Map;
using Testing;

namespace Benchmarks;

/// <summary>
/// Opens the world map and flies over it at height 800, in frames of real length. Only our own work counts: the frames of the flight aren't
/// drawn, but what is cut goes to the graphics card.
/// </summary>
static class MapFlight
{
    const float Height = 800, FrameTime = 1 / 60f, Speed = 12;

    public static void Run() => Stage.OnEngineThread(() =>
    {
        // As at every start of the game but the first: its pictures are drawn, and other cores compile what the last run has needed.
        string kept = Directory.CreateDirectory(Path.Combine(Repo.Artifacts, "benchmarks", "map")).FullName;
        ProfileOptimization.SetProfileRoot(kept);
        ProfileOptimization.StartProfile("start.profile");
        using var data = new TempFolder();
        Host.Open(new(Repo.Content, data.Path, FirstScene: "", [Assembly.Load("Client")]) { Title = "Map", PicturesFolder = Path.Combine(kept, "pictures") });
        Open("The map opens", Startup.ShowMap);
        MapMgr.UnloadMap();
        Open("Again, with its code compiled,", () => MapMgr.LoadMap("main", 0, 0));

        Host.Draws = false;
        Fly(300);
        Report(Fly(1500));
        Host.Close();
    });

    static void Open(string how, Action load)
    {
        var start = Stopwatch.StartNew();
        double before = WorkDone();
        Host.Draws = false;
        load();
        Host.Step(FrameTime);
        long loaded = start.ElapsedMilliseconds;

        var land = MapMgr.MapRoot!.Get<Land>("Land");
        MapCameraMgr.MoveCameraToTargetInstantly(Map.currentMap!.CalculateCameraPositionFromLookAtPosition(2400, 2600, 60, 0));
        while (!land.IsComplete) Host.Step(FrameTime);
        long cut = start.ElapsedMilliseconds;
        double work = WorkDone() - before;
        Host.Draws = true;
        Host.Step(FrameTime);
        Console.WriteLine($"{how} in {start.ElapsedMilliseconds} ms: loaded after {loaded}, the first land is cut after {cut}, and drawn. Until then the main thread had {work:0} ms of work.");
    }

    /// <summary>Milliseconds that this thread has had a processor; 0 on systems that don't say.</summary>
    static double WorkDone()
    {
        const string file = "/proc/thread-self/schedstat";
        return File.Exists(file) ? long.Parse(File.ReadAllText(file).Split(' ')[0]) / 1e6 : 0;
    }

    static List<(double Milliseconds, long Bytes)> Fly(int frames)
    {
        List<(double, long)> done = new(frames);
        for (int i = 0; i < frames; i++)
        {
            float angle = i * Speed / 900;
            long bytes = GC.GetTotalAllocatedBytes(), begin = Stopwatch.GetTimestamp();
            MapMgr.SetLookAtPosition(3600 + 900 * MathF.Sin(angle), 3600 + 900 * MathF.Cos(angle), Height);
            Host.Step(FrameTime);
            double taken = Stopwatch.GetElapsedTime(begin).TotalMilliseconds;
            done.Add((taken, GC.GetTotalAllocatedBytes() - bytes));
            Thread.Sleep(Math.Max(0, (int)(1000 * FrameTime - taken)));
        }

        return done;
    }

    static void Report(List<(double Milliseconds, long Bytes)> frames)
    {
        var times = frames.Select(frame => frame.Milliseconds).Order().ToArray();
        Console.WriteLine($"A frame of the flight takes {times[times.Length / 2]:0.000} ms, one in a hundred {times[times.Length * 99 / 100]:0.00}, the longest {times[^1]:0.0}; {times.Count(time => time > 8)} take over 8 ms.");
        Console.WriteLine($"{frames.Count(frame => frame.Bytes > 0)} of {frames.Count} frames allocate, {frames.Sum(frame => frame.Bytes)} bytes in all.");
    }
}
