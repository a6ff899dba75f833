using Testing;
using MainLevelData = Game.Data.LevelGameData;

namespace Benchmarks;

/// <summary>
/// What placing is worth at single stages, for the armies that <c>campaign come keep</c> has left there: each fights as it stands, as an
/// answer to the enemy and in ranks. After a change to <c>stages.txt</c> only <c>tools/table balance</c> is needed before the next try.
/// <c>dotnet run -c Release --project tests/Benchmarks -- stage 12 13 20-25</c>
/// </summary>
static class SingleStages
{
    static string Folder => Path.Combine(Repo.Artifacts, "armies");

    public static void Keep(int seed, int stage) => Copy(Folders.Data, Path.Combine(Folder, $"{stage}", $"{seed}"));

    public static void Run(string[] words)
    {
        Console.WriteLine("             as they come          answering          in ranks        (won, and what the winners have left)");
        foreach (int stage in words.SelectMany(ReadRange))
        {
            List<ScriptedPlayer.Fight[]> rounds = [];
            foreach (string army in Directory.GetDirectories(Path.Combine(Folder, $"{stage}")).Order())
            {
                using var copy = new TempFolder();
                Copy(army, copy.Path);
                Stage.Run(() => rounds.Add(Fight(stage)), data: copy.Path);
            }

            var ways = Enumerable.Range(0, 3).Select(way => rounds.ConvertAll(round => round[way]));
            Console.WriteLine($"stage {stage,2}  {string.Join("  ", ways.Select(Show))}");
        }
    }

    static IEnumerable<int> ReadRange(string word)
    {
        int[] ends = [.. word.Split('-').Select(int.Parse)];
        return Enumerable.Range(ends[0], ends[^1] - ends[0] + 1);
    }

    static string Show(List<ScriptedPlayer.Fight> fights) =>
        $"{fights.Count(fight => fight.Won)}/{fights.Count} {string.Join(' ', fights.Select(fight => $"{fight.Margin,4:0%}"))}"
        + $" {fights.Average(fight => fight.Seconds):0} s";

    /// <summary>The same people fight three times, and the server hears of none of it.</summary>
    static ScriptedPlayer.Fight[] Fight(int stage)
    {
        using var game = new PlayDriver();
        game.Start();
        game.UntilReady();
        game.Seconds(3);
        var player = new ScriptedPlayer(game);

        return [FightAs(() => { }), FightAs(player.FaceTheEnemy), FightAs(player.StandInRanks)];

        ScriptedPlayer.Fight FightAs(Action place)
        {
            Logic.LAdventure.I.ClearAdventureAck();
            MainLevelData.I.CurrGameLevel = stage;
            place();
            Dice.Seed(1);
            return player.FightOnce();
        }
    }

    /// <summary>All but the mark of a running server.</summary>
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
