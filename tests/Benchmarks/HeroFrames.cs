using System.Diagnostics;
using cspb;
using DeepUI;
using Testing;
using UI;
using HeroGameData = Game.Data.HeroGameData;

namespace Benchmarks;

/// <summary>
/// Measures the longest frames of the hero windows:
/// <c>dotnet run -c Release --project tests/Benchmarks -- heroes</c>. Drawing isn't counted. The first rounds are slower, since they load
/// pictures and compile code.
/// </summary>
static class HeroFrames
{
    const int Rounds = 6, Owned = 200, Purple = 1005008;

    static readonly int[] rows = [1005007, 1005001, 1005002, 1006007, 1006001, 1005003, 1005004, 1005008, 1007007, 1005009];
    static readonly GameDriver player = new();

    public static void Run() => Stage.Run(() =>
    {
        WindowStage.Start();
        Cfg.H.TableSet.Current = TestTables.Shipped();
        var heroes = Enumerable.Range(0, Owned)
            .Select(i => new HeroData { heroId = 100_000_000 + i, cfgId = rows[i % rows.Length], level = 1 + i % 60 });
        HeroGameData.I.InitHeroGameData(heroes, Owned, 0);

        for (int round = 1; round <= Rounds; round++)
        {
            double opening = LongestFrame(
                () => PopupManager.I.ShowLayer<UIHeroMainPop>(new UIHeroMainData { tabIndex = ShowTabIndex.TAB_4 }), frames: 60);
            player.Press(player.All("Page4")[0].AllBelow<UIHeroMain_Page4_HeroItem>().First().SceneObject);
            double choosing = LongestFrame(player.Release, frames: 30);
            PopupManager.I.ClearAllDeepUI();
            player.Seconds(1);

            Console.WriteLine(
                $"round {round}: the star page opens in {opening:0.0} ms, a hero is selected in {choosing:0.0} ms; "
                + $"turning ten cards at once takes up to {TurnTenCards():0.0} ms per frame");
        }

        WindowStage.Stop();
    });

    static double TurnTenCards()
    {
        List<TypIDVal> drawn = [.. Enumerable.Repeat(new TypIDVal { ID = Purple }, 10)];
        PopupManager.I.ShowPanel<UIHero_CardTen>(new HeroCardData { data = new() { Times = 10, rewards = drawn } });
        player.Seconds(1);
        player.Click("Buttom/BtnQuick");
        player.Press("Buttom/BtnSkip");
        double longest = LongestFrame(player.Release, frames: 180);
        if (player.All("Card/Card/card_bg").Length < 10)
            throw new InvalidOperationException("Some cards weren't turned.");
        PopupManager.I.ClearAllDeepUI();
        player.Seconds(1);
        return longest;
    }

    static double LongestFrame(Action begin, int frames)
    {
        double longest = Time(begin);
        for (int frame = 0; frame < frames; frame++) longest = Math.Max(longest, Time(() => Stage.Step()));
        return longest;
    }

    static double Time(Action work)
    {
        long start = Stopwatch.GetTimestamp();
        work();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
