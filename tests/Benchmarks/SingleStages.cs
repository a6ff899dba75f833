using Cfg.G;
using Cfg.H;
using LocalServer;
using Testing;
using MainLevelData = Game.Data.LevelGameData;

namespace Benchmarks;

/// <summary>
/// Measures what placement is worth at single stages, with the armies that <c>campaign come keep</c>, <c>answers keep</c> and
/// <c>ranks keep</c> have saved there. Each way of placing uses its own armies, because a player who loses more has also gathered more
/// soldiers. After a change to <c>stages.txt</c>, only <c>tools/table balance</c> must run before the next try.
/// <c>SEEDS=2 dotnet run -c Release --project tests/Benchmarks -- stage 12 13 20-25 x0.9 x1.2</c>: the last two words multiply the
/// difficulty, and each army fights twice, with different seeds.
/// </summary>
static class SingleStages
{
    static int SeedCount => int.Parse(Environment.GetEnvironmentVariable("SEEDS") ?? "1");

    public static void Keep(string way, int seed, int stage) => Copy(Folders.Data, Path.Combine(ArmyFolderOf(way, stage), $"{seed}"));

    public static string ArmyFolderOf(string way, int stage) => Path.Combine(Repo.Artifacts, "armies", way, $"{stage}");

    public static void Run(string[] words)
    {
        float[] factors = [.. words.Where(word => word[0] == 'x').Select(word => float.Parse(word[1..]))];
        if (factors is []) factors = [1];
        Console.WriteLine($"                {string.Join("  ", Campaigns.Ways.Keys)}  (won, and the winners' remaining health)");
        List<ScriptedPlayer.Fight> all = [];
        foreach (int stage in words.Where(word => word[0] != 'x').SelectMany(ReadRange))
        {
            var rounds = factors.Select(_ => Campaigns.Ways.Select(_ => new List<ScriptedPlayer.Fight>()).ToList()).ToList();
            foreach (var (i, (word, way)) in Campaigns.Ways.Index())
            {
                foreach (string army in Directory.GetDirectories(ArmyFolderOf(word, stage)).Order())
                {
                    using var copy = new TempFolder();
                    Copy(army, copy.Path);
                    Stage.Run(() => Fight(stage, way, factors, rounds.ConvertAll(round => round[i])), data: copy.Path);
                }
            }

            foreach (var (factor, ways) in factors.Zip(rounds))
                Console.WriteLine($"stage {stage,2} x{factor:0.00}  {string.Join("  ", ways.Select(Show))}");
            all.AddRange(rounds.SelectMany(ways => ways.SelectMany(fights => fights)));
        }

        Campaigns.ShowHeroes(all);
    }

    internal static IEnumerable<int> ReadRange(string word)
    {
        int[] ends = [.. word.Split('-').Select(int.Parse)];
        return Enumerable.Range(ends[0], ends[^1] - ends[0] + 1);
    }

    static string Show(List<ScriptedPlayer.Fight> fights) =>
        $"{fights.Count(fight => fight.Won)}/{fights.Count} {string.Join(' ', fights.Select(fight => $"{fight.Margin,4:0%}"))}"
        + $" {fights.Average(fight => fight.Seconds):0} s";

    /// <summary>Fights with the same soldiers for each factor. The results aren't sent to the server.</summary>
    static void Fight(int stage, PlacementStyle way, float[] factors, List<List<ScriptedPlayer.Fight>> rounds)
    {
        using var game = new PlayDriver();
        game.StartSeeded();
        var player = new ScriptedPlayer(game);
        if (way == PlacementStyle.Adaptive) player.AdaptToEnemy();
        var row = TableSet.Current.Stage(stage);
        float difficulty = row.DifficultyNum;
        foreach (var (factor, fights) in factors.Zip(rounds))
        {
            SetDifficulty(row, difficulty * factor);
            fights.AddRange(FightWithAllSeeds(player, stage));
        }
    }

    internal static void SetDifficulty(CLevel row, float value) =>
        typeof(CLevel).GetProperty(nameof(row.DifficultyNum))!.SetValue(row, value);

    internal static List<ScriptedPlayer.Fight> FightWithAllSeeds(ScriptedPlayer player, int stage) =>
        FightWithAllSeeds(player, stage, SeedCount);

    internal static List<ScriptedPlayer.Fight> FightWithAllSeeds(ScriptedPlayer player, int stage, int count, int firstSeed = 1)
    {
        List<ScriptedPlayer.Fight> fights = [];
        foreach (int seed in Enumerable.Range(firstSeed, count))
        {
            Logic.LAdventure.I.ClearAdventureAck();
            MainLevelData.I.CurrGameLevel = stage;
            Dice.Seed(seed);
            fights.Add(player.FightOnce());
        }

        return fights;
    }

    /// <summary>Copies a data folder without the lock file of a running server.</summary>
    internal static void Copy(string from, string to)
    {
        foreach (string file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories).Where(file => !file.EndsWith(".lock")))
        {
            string copy = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite: true);
        }
    }
}
