using System.Diagnostics;
using Testing;
using UI;

namespace Benchmarks;

/// <summary>
/// Measures the overview beside the chapter screen, where it checks all queues once a second:
/// <c>dotnet run -c Release --project tests/Benchmarks -- overview</c>.
/// </summary>
static class OverviewUpdates
{
    const int Looks = 10_000, Frames = 600;

    public static void Run() => Play.AtStage(24, game =>
    {
        game.Seconds(3);
        Report("Folded", Looks, UIOverview.I!.Refresh);

        game.Click("BG/buttn_close/icon");
        game.Seconds(1);
        Report("Pulled out", Looks, UIOverview.I!.Refresh);
        Report("A whole frame of the game, without drawing,", Frames, () => game.Frames(1));
    });

    static void Report(string what, int times, Action work)
    {
        Repeat();
        long bytes = Allocations.Least(Repeat);
        long start = Stopwatch.GetTimestamp();
        Repeat();
        double microseconds = Stopwatch.GetElapsedTime(start).TotalMicroseconds / times;
        Console.WriteLine($"{what} it takes {microseconds:0.0} µs and {(double)bytes / times:0} bytes.");

        void Repeat()
        {
            for (int i = 0; i < times; i++) work();
        }
    }
}
