using LocalServer;
using Testing;

namespace Benchmarks;

/// <summary>
/// Lets the scripted player play all stages, and prints attempts, fight lengths and what the winners have left:
/// <c>dotnet run -c Release --project tests/Benchmarks -- campaign [SEED…]</c>. A negative seed is played without stars and equipment. With
/// <c>short</c>, the player plays half an hour a day in two sittings; with <c>whole</c>, they also do everything besides the stages.
/// Soldiers are placed in fixed ranks (<c>ranks</c>), left where they arrive (<c>come</c>), or moved to counter the enemy (<c>answers</c>).
/// A <c>careless</c> player also leaves them there, and ignores the game's advice after a loss; an <c>idle</c> one also draws and merges
/// only at the start, after a loss, or when a stage requires a higher castle. <c>to20</c> ends with stage 20. <c>keep</c> saves the army of
/// each stage for <see cref="SingleStages"/>.
/// </summary>
static class Campaigns
{
    const int LastStage = 60, FirstHardStage = 10;
    const float ShortSessionSeconds = 15 * 60;

    const string Careless = "careless", Idle = "idle", To = "to";

    public static readonly Dictionary<string, PlacementStyle> Ways = new()
    {
        ["come"] = PlacementStyle.Unchanged,
        ["answers"] = PlacementStyle.Adaptive,
        ["ranks"] = PlacementStyle.InRanks,
    };

    public static void Run(string[] words)
    {
        string[] ways = ["short", "whole", "keep", Careless, Idle, .. Ways.Keys];
        int[] seeds = [.. words.Except(ways).Where(word => !word.StartsWith(To)).Select(int.Parse)];
        List<ScriptedPlayer.Fight> fights = [];
        foreach (int seed in seeds is [] ? [1, 2, 3, 4, 5] : seeds)
            Stage.Run(() => fights.AddRange(Play(seed, words)));
        ShowHeroes(fights);
    }

    /// <summary>Prints how much the player's heroes matter in the fights they win.</summary>
    public static void ShowHeroes(List<ScriptedPlayer.Fight> fights)
    {
        Console.WriteLine(
            "heroes in won fights      survive           outlast the median soldier  fall first         "
            + "fell after (median, of the fight)");
        foreach (var (first, last) in ((int, int)[])[(4, 12), (13, 30), (31, 60)])
        {
            foreach (bool strikes in (bool[])[true, false])
            {
                var won = fights.Where(fight => fight.Won && fight.Stage >= first && fight.Stage <= last);
                var heroes = won.SelectMany(fight => fight.Heroes).Where(hero => hero.Strikes == strikes).ToList();
                if (heroes is []) continue;

                float[] fallen = [.. heroes.Where(hero => !hero.Stands).Select(hero => hero.Share).Order()];
                Console.WriteLine(
                    $"stages {first,2} to {last}  {(strikes ? "near" : "far"),-4} {heroes.Count,4}"
                    + $"  {Share(heroes, hero => hero.Stands),8:P0}  {Share(heroes, hero => hero.OutlastsMedian),17:P0}"
                    + $"  {Share(heroes, hero => hero.FallsFirst),21:P0}  {(fallen is [] ? 1 : fallen[fallen.Length / 2]),15:P0}");
            }
        }

        static float Share(List<HeroSurvival> heroes, Predicate<HeroSurvival> passes) => heroes.FindAll(passes).Count / (float)heroes.Count;
    }

    static List<ScriptedPlayer.Fight> Play(int seed, string[] words)
    {
        using var game = new PlayDriver(seed: Math.Abs(seed));
        game.StartSeeded();

        bool isIdle = words.Contains(Idle);
        bool isCareless = isIdle || words.Contains(Careless);
        int lastStage = words.FirstOrDefault(word => word.StartsWith(To)) is { } last ? int.Parse(last[To.Length..]) : LastStage;
        string way = isCareless ? "come" : words.FirstOrDefault(Ways.ContainsKey) ?? "ranks";
        var player = new ScriptedPlayer(game)
        {
            IgnoresGrowth = seed < 0,
            SecondsPerSession = words.Contains("short") ? ShortSessionSeconds : float.PositiveInfinity,
            UsesSideFeatures = words.Contains("whole"),
            PlacementStyle = Ways[way],
            IgnoresAdvice = isCareless,
            PreparesOnlyAfterLoss = isIdle,
            Prepared = words.Contains("keep") ? stage => SingleStages.Keep(way, seed, stage) : null,
        };
        player.PlayThrough(lastStage, fight =>
        {
            var tries = player.Fights.FindAll(other => other.Stage == fight.Stage);
            if (fight.Won)
            {
                Console.WriteLine(
                    $"seed {seed}  stage {fight.Stage,2}  {Standing(game)}  tries {tries.Count}"
                    + $"  {string.Join(' ', tries.Select(one => $"{one.Seconds:0} s {one.Margin:0%}"))}"
                    + $"  {string.Join(' ', fight.Heroes.Select(hero => $"{hero.Kind}:{hero.Share:0.0}"))}");
            }
        });

        var hard = player.Fights.FindAll(fight => fight.Stage >= FirstHardStage);
        float[] lengths = [.. player.Fights.Select(fight => fight.Seconds).Order()];
        Console.WriteLine(
            $"seed {seed}: {hard.Count(fight => !fight.Won) / (float)hard.Count:P0} lost from stage {FirstHardStage} on, "
            + $"at most {player.Fights.CountBy(fight => fight.Stage).Max(stage => stage.Value) - 1} in a row; "
            + $"median {lengths[lengths.Length / 2]:0} s, longest {lengths[^1]:0} s; {player.SecondsWaited / 60:0} min waited");
        return player.Fights;
    }

    /// <summary>One line about the progress of a player's army.</summary>
    public static string Standing(PlayDriver game)
    {
        var player = game.Player;
        var army = game.Feature<ArenaArmyFeature>().StrengthOf(player);
        return $"era {player.Progress.Era}  castle {player.Techs.CastleLevel,2}  best card {player.Camp.BestLevels.Values.Max(),2}"
            + $"  best hero {player.Heroes.All.Select(hero => hero.level).DefaultIfEmpty().Max(),2}"
            + $"  soldiers {army.Soldiers / 1000,6} k  heroes {army.Heroes / 1000,5} k";
    }
}
