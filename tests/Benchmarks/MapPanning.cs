using System.Diagnostics;
using Common;
using cspb;
using Logic;
using Render;
using Skeln.Map;
using Testing;

namespace Benchmarks;

/// <summary>
/// Pans the map of a running game:
/// <c>dotnet run -c Release --project tests/Benchmarks -- pan</c>. Only our own code counts: the frames aren't drawn, and the local server
/// runs between them.
/// </summary>
static class MapPanning
{
    const float FrameTime = 1 / 60f;
    const int Frames = 3000;

    public static void Run() => Play.AtStage(24, game =>
    {
        Host.IsDrawingEnabled = false;
        var first = Open(game);
        game.Click("Menu/Train");
        game.Seconds(3);
        var later = Open(game);
        Console.WriteLine($"Opening the World tab takes {first:0} ms of our own code at first, {later:0} ms later, including clouds.");

        var home = LPlayer.I.GetMainCityPosition();
        Settle(home);
        Fly(game, home, 600);
        var panning = Fly(game, home, Frames);
        Report("A frame of panning", panning);
        Console.WriteLine($"{LMapEntityManager.I.GetEntitiesInView().Count} objects are in view.");

        game.Seconds(10);
        Report("A still frame", Enumerable.Range(0, Frames).Select(_ => Measure(game)).ToList());
        Console.WriteLine(
            $"Memory: {Process.GetCurrentProcess().WorkingSet64 >> 20} MB, "
            + $"{GC.GetTotalMemory(true) >> 20} MB of it on the heap.");
    });

    /// <summary>Adds two thousand cities, about three hundred of them in view at a time.</summary>
    static void Settle(Vector3 middle)
    {
        const int rows = 45;
        var model = LMapEntityManager.I.GetEntitiesInView().Values.First(entity => entity.PlayerCity != null && !entity.IsPlayerSelfOwned);
        var cities = Enumerable.Range(0, rows * rows).Select(number => new EntityInfo
        {
            ID = 900_000_000_000 + number,
            type = model.type,
            owner = model.owner,
            property = model.property,
            position = new()
            {
                position = new()
                {
                    X = (int)(middle.X * 1000) + (number % rows - rows / 2) * 10_000,
                    Z = (int)(middle.Z * 1000) + (number / rows - rows / 4) * 10_000,
                }
            },
        });
        MessageMgr.Notify(typeof(EntitiesNtf), new EntitiesNtf { entities = [.. cities] });
    }

    static double Open(PlayDriver game)
    {
        game.Click("Menu/World");
        double taken = 0;
        for (int i = 0; i < 20; i++) taken += Measure(game).Milliseconds;
        for (int i = 0; i < 600 && (RMapEntityManager.I.GetOwnerCity() == null || game.IsShown("CloudEffect(Clone)")); i++)
            taken += Measure(game).Milliseconds;
        return taken;
    }

    static List<(double Milliseconds, long Bytes)> Fly(PlayDriver game, Vector3 middle, int frames)
    {
        List<(double, long)> done = new(frames);
        for (int i = 0; i < frames; i++)
        {
            float angle = i / 400f;
            MapMgr.SetLookAtPosition(middle.X + 200 * MathF.Sin(angle), middle.Z + 200 * (1 - MathF.Cos(angle)), 150);
            done.Add(Measure(game));
        }

        return done;
    }

    static (double Milliseconds, long Bytes) Measure(PlayDriver game)
    {
        game.Server.Step();
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        long begin = Stopwatch.GetTimestamp();
        Host.Step(FrameTime);
        return (Stopwatch.GetElapsedTime(begin).TotalMilliseconds, GC.GetAllocatedBytesForCurrentThread() - bytes);
    }

    static void Report(string what, List<(double Milliseconds, long Bytes)> frames)
    {
        var times = frames.Select(frame => frame.Milliseconds).Order().ToArray();
        var bytes = frames.Select(frame => frame.Bytes).Order().ToArray();
        Console.WriteLine(
            $"{what}: median {times[times.Length / 2]:0.000} ms, 99th percentile {times[times.Length * 99 / 100]:0.00}, "
            + $"maximum {times[^1]:0.0}; allocates {bytes[bytes.Length / 2]} bytes, "
            + $"and {frames.Count(frame => frame.Bytes == 0)} of {frames.Count} allocate nothing.");
    }
}
