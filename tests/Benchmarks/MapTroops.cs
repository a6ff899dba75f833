using System.Diagnostics;
using Logic;
using Skeln.Map;
using Testing;

namespace Benchmarks;

/// <summary>
/// Lets troops march and fight around the city of a running game:
/// <c>dotnet run -c Release --project tests/Benchmarks -- troops</c>. Only our own code counts: the frames aren't drawn.
/// </summary>
static class MapTroops
{
    const float FrameTime = 1 / 60f, Height = 120;
    const int Seconds = 20;

    public static void Run(int troops) => Play.AtStage(24, game =>
    {
        Host.IsDrawingEnabled = false;
        game.Click("Menu/World");
        game.Seconds(8);
        var home = LPlayer.I.GetMainCityPosition();
        MapMgr.SetLookAtPosition(home.X, home.Z, Height);
        game.Seconds(3);

        var crowd = new MapCrowd(game);
        Report("A frame of the empty map", Watch(game, null));
        crowd.SendTroops(troops, Seconds * 2);
        game.Seconds(3);
        Report($"With {troops} troops on their way", Watch(game, null));
        crowd.Fight(troops / 3);
        game.Seconds(3);
        Report($"With {troops / 3} of them fighting", Watch(game, crowd));
    }, window: true);

    static List<double> Watch(PlayDriver game, MapCrowd? fighting)
    {
        List<double> frames = [];
        for (int second = 0; second < Seconds; second++)
        {
            fighting?.SendBattleFrame();
            for (int i = 0; i < 60; i++)
            {
                game.Server.Step();
                long begin = Stopwatch.GetTimestamp();
                Host.Step(FrameTime);
                frames.Add(Stopwatch.GetElapsedTime(begin).TotalMilliseconds);
            }
        }

        return frames;
    }

    static void Report(string what, List<double> frames)
    {
        double[] times = [.. frames.Order()];
        Console.WriteLine(
            $"{what}: median frame {times[times.Length / 2]:0.00} ms, "
            + $"90th percentile {times[times.Length * 9 / 10]:0.00}, average {times.Average():0.00}.");
    }
}
