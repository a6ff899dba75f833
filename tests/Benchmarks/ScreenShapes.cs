using System.Diagnostics;
using Dizi;
using Guide;
using Logic;
using Render;
using Skeln.Map;
using Testing;
using UI;

namespace Benchmarks;

/// <summary>
/// What a wide screen costs beside one of 9 to 16 with as many pixels:
/// <c>dotnet run -c Release --project tests/Benchmarks -- shapes</c>. The frames are drawn to their end, so that without a graphics card
/// most of the time is that of its stand-in.
/// </summary>
static class ScreenShapes
{
    const int Frames = 240, Rounds = 3;

    static readonly (int Width, int Height)[] shapes = [(1080, 1920), (1920, 1080)];

    public static void Run() => Play.AtStage(24, game =>
    {
        game.Click("Menu/World");
        game.Within(20, () => RMapEntityManager.I.GetOwnerCity() != null && !game.IsShown("CloudEffect(Clone)"));
        game.Seconds(3);
        var home = LPlayer.I.GetMainCityPosition();
        Compare(game, "the map, flying", i => MapMgr.SetLookAtPosition(home.X + i * .5f, home.Z, 150));

        game.Click("Menu/Train");
        game.Seconds(2);
        Compare(game, "the road", _ => { });
        game.Click("MenuRoot/Menu/Train");
        game.Seconds(4);
        Compare(game, "the board", _ => { });
        if (UIGuid.HaveWakeGuid()) game.Back();
        game.Click("Battle/Confirm");
        game.Seconds(3);
        Compare(game, "a fight", _ => { });
        Stage.TakeErrors();
    }, window: true, life: Life.New);

    /// <summary>In turns, since other programs and the fight itself change with time.</summary>
    static void Compare(PlayDriver game, string what, Action<int> move)
    {
        List<double>[] all = [.. shapes.Select(_ => new List<double>())], own = [.. shapes.Select(_ => new List<double>())];
        for (int round = 0; round < Rounds; round++)
        {
            foreach (var (shape, (width, height)) in shapes.Index())
            {
                Screen.Resize(width, height);
                Host.Draws = true;
                for (int i = -20; i < Frames / Rounds; i++)
                {
                    game.Server.Step();
                    var process = Process.GetCurrentProcess();
                    double before = process.TotalProcessorTime.TotalMilliseconds;
                    long begin = Stopwatch.GetTimestamp();
                    move(i);
                    Host.Step(Stage.FrameTime);
                    Screen.Picture.Read(new(0, 0, 1, 1)).DestroyNow();
                    process.Refresh();
                    if (i < 0) continue;

                    all[shape].Add(process.TotalProcessorTime.TotalMilliseconds - before);
                    own[shape].Add(Stopwatch.GetElapsedTime(begin).TotalMilliseconds);
                }
                Host.Draws = false;
            }
        }

        foreach (var (shape, (width, height)) in shapes.Index())
            Console.WriteLine(
                $"{what}, {width} x {height}: {Middle(own[shape]):0.0} ms a frame, {all[shape].Average():0.0} ms of all processors");
    }

    static double Middle(List<double> times) => times.Order().ElementAt(times.Count / 2);
}
