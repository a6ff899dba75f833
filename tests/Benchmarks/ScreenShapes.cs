using System.Diagnostics;
using Dizi.Game.Sprite;
using Guide;
using LocalServer;
using Logic;
using Render;
using Skeln;
using Skeln.Map;
using Testing;
using UI;

namespace Benchmarks;

/// <summary>
/// Compares the cost of a frame on a wide screen, on a 9:16 one with as many pixels, and at the lowest quality, alternating between them
/// within one run:
/// <c>dotnet run -c Release --project tests/Benchmarks -- shapes</c>. "Our own" time is that of the main thread; without a graphics card,
/// its software replacement draws on other threads. Whole frames include all drawing. The longest frames show something for the first time:
/// they compile its code and draw its pictures, which the real game mostly does on other threads. <c>shapes map</c> stops after the map,
/// <c>shapes mouse</c> only measures the cost of a resting mouse, and <c>shapes clouds</c> that of the clouds over the water.
/// </summary>
static class ScreenShapes
{
    const int Frames = 120, Rounds = 3, SettlingFrames = 20;
    const long Shield = 101001, Archer = 102001;

    static readonly (int Width, int Height, GameQuality.RenderQuality Quality)[] shapes =
    [
        (1080, 1920, GameQuality.RenderQuality.HighQuality), (1920, 1080, GameQuality.RenderQuality.HighQuality),
        (1280, 720, GameQuality.RenderQuality.LowestQuality),
    ];

    public static void Run(string? only) => Play.AtStage(24, game =>
    {
        game.Click("Menu/World");
        game.Within(20, () => RMapEntityManager.I.GetOwnerCity() != null && !game.IsShown("CloudEffect(Clone)"));
        game.Seconds(3);
        var home = LPlayer.I.GetMainCityPosition();
        if (only == "mouse")
        {
            game.Point(Screen.Size / 2);
            CompareOnAndOff(game, "a resting mouse on the map", SetMouse, _ => { });
            CompareOnAndOff(game, "the same, flying", SetMouse, i => MapFlight.GoTo(home.X + i * .5f, home.Z, 150));
            return;
        }

        if (only == "clouds")
        {
            var clouds = MapMgr.MapRoot!.FindBelow<MapCloudManager>()!;
            CompareOnAndOff(
                game, "clouds, near the city", clouds.SetActive, i => MapFlight.GoTo(home.X + i * .3f, home.Z, 150), 3 * Frames);
            CompareOnAndOff(
                game, "clouds, high over the sea", clouds.SetActive, i => MapFlight.GoTo(2300 + i * .3f, 2300, 500), 3 * Frames);
            return;
        }

        Compare(game, "the map, flying", i => MapFlight.GoTo(home.X + i * .5f, home.Z, 150));
        Compare(game, "the map from high up", i => MapFlight.GoTo(home.X + i * 2, home.Z, 500));
        if (only == "map") return;

        game.Click("Menu/Skill");
        game.Seconds(2);
        Compare(game, "the city", _ => { });
        game.Click("Menu/Train");
        game.Seconds(2);
        Compare(game, "the road", _ => { });

        long[] cells = game.Player.Camp.Cells;
        for (int i = 0; i < cells.Length; i++) cells[i] = i >= 30 ? 0 : i % 2 == 0 ? Shield + 8 : Archer + 8;
        Common.MessageMgr.Send(new cspb.FormationInfoReq());
        game.Frames(3);
        game.Click("MenuRoot/Menu/Train");
        game.Seconds(4);
        if (UIGuid.HaveWakeGuid()) game.Back();
        Compare(game, "the board", _ => { });
        game.Click("Battle/Confirm");
        game.Seconds(3);
        Compare(game, "a fight", _ => Heal());
        Stage.TakeErrors();
    }, window: true, life: Life.New);

    static void Compare(PlayDriver game, string what, Action<int> move)
    {
        var (own, whole, triangles) = Measure(game, move);
        foreach (var (i, (width, height, quality)) in shapes.Index())
        {
            Console.WriteLine(
                $"{what}, {width} x {height}, {quality}: {own[i][Frames / 2]:0.0} ms of our own code, "
                + $"99th percentile {own[i][Frames * 99 / 100]:0.0}, maximum {own[i][^1]:0.0}; "
                + $"{whole[i][Frames / 2]:0.0} ms in total, {triangles[i] / 1000} thousand triangles");
        }
    }

    /// <summary>
    /// Heals all units. Otherwise the fight would end too early, and the result window and the next board would be measured as well.
    /// </summary>
    static void Heal()
    {
        foreach (var camp in (ReadOnlySpan<SpriteCampEnum>)[SpriteCampEnum.CAMP_SELF, SpriteCampEnum.CAMP_ENEMY])
        {
            foreach (var unit in SpriteManager.I[camp].Active.Where(unit => unit.IsStanding))
                unit.Data.SetAttribute(SpriteConfig.SPRITE_CURR_HP, unit.Data.GetAttribute(SpriteConfig.SPRITE_MAX_HP));
        }
    }

    static void SetMouse(bool isThere) => Input.HasMouse = isThere;

    /// <summary>Measures what a feature adds to a frame, by switching it on and off every few frames.</summary>
    static void CompareOnAndOff(PlayDriver game, string what, Action<bool> turn, Action<int> move, int frames = 16 * Frames)
    {
        List<double>[] own = [[], []], whole = [[], []];
        Host.IsDrawingEnabled = true;
        for (int i = 0; i < frames; i++)
        {
            int isThere = i / SettlingFrames % 2;
            game.Server.Step();
            turn(isThere == 1);
            long begin = Stopwatch.GetTimestamp();
            double work = ThreadTime.Now;
            move(i);
            Host.Step(Stage.FrameTime);
            double worked = ThreadTime.Now - work;
            Screen.Picture.Read(new(0, 0, 1, 1)).DestroyNow();
            if (i < 2 * SettlingFrames) continue;

            own[isThere].Add(worked);
            whole[isThere].Add(Stopwatch.GetElapsedTime(begin).TotalMilliseconds);
        }

        Host.IsDrawingEnabled = false;
        // Ignore the longest tenth, which includes loading and garbage collection.
        double less = TrimmedAverage(own[0]);
        double more = TrimmedAverage(own[1]);
        double lessWhole = TrimmedAverage(whole[0]);
        double moreWhole = TrimmedAverage(whole[1]);
        Console.WriteLine(
            $"{what}: our own code takes {more / less:0.000} times as long with it ({more:0.00} ms), "
            + $"the whole frame {moreWhole / lessWhole:0.000} times as long ({moreWhole:0.0} ms)");

        static double TrimmedAverage(List<double> times) => times.Order().Take(times.Count * 9 / 10).Average();
    }

    /// <summary>Alternates between the screens, since the load of the machine and the fight itself change over time.</summary>
    /// <returns>For each screen the milliseconds of its frames, shortest first, and the number of triangles in the last one.</returns>
    static (double[][] Own, double[][] Whole, long[] Triangles) Measure(PlayDriver game, Action<int> move)
    {
        List<double>[] own = [.. shapes.Select(_ => new List<double>())];
        List<double>[] whole = [.. shapes.Select(_ => new List<double>())];
        long[] triangles = new long[shapes.Length];
        for (int round = 0; round < Rounds; round++)
        {
            foreach (var (shape, (width, height, quality)) in shapes.Index())
            {
                Screen.Resize(width, height);
                GameQuality.SetQuality((int)quality);
                Host.IsDrawingEnabled = true;
                for (int i = -SettlingFrames; i < Frames / Rounds; i++)
                {
                    game.Server.Step();
                    long drawn = Painter.Triangles;
                    long begin = Stopwatch.GetTimestamp();
                    double work = ThreadTime.Now;
                    move(i);
                    Host.Step(Stage.FrameTime);
                    Screen.Picture.Read(new(0, 0, 1, 1)).DestroyNow();
                    triangles[shape] = Painter.Triangles - drawn;
                    if (i < 0) continue;

                    own[shape].Add(ThreadTime.Now - work);
                    whole[shape].Add(Stopwatch.GetElapsedTime(begin).TotalMilliseconds);
                }

                Host.IsDrawingEnabled = false;
            }
        }

        return (Sorted(own), Sorted(whole), triangles);

        static double[][] Sorted(List<double>[] times) => [.. times.Select(each => each.Order().ToArray())];
    }
}
