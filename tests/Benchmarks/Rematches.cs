using LocalServer;
using Testing;

namespace Benchmarks;

/// <summary>
/// Checks whether the advice after a loss is worth following: the armies saved by <c>campaign come keep</c> fight with several seeds. For
/// each way of rearranging their soldiers, they then fight again as many times as they have lost:
/// <c>SEEDS=20 dotnet run -c Release --project tests/Benchmarks -- rematch 10-16</c>.
/// </summary>
static class Rematches
{
    static readonly int seedCount = int.Parse(Environment.GetEnvironmentVariable("SEEDS") ?? "8");

    /// <summary>What a player does after a loss before they try again.</summary>
    static readonly (string Name, Action<ScriptedPlayer> Move)[] ways =
    [
        ("nothing", _ => { }),
        ("two moves", player => FollowAdvice(player, 2)),
        ("the game's advice", player => FollowAdvice(player, Dizi.UI.LevelPlacementGuide.MaxMoves)),
        ("twice as many moves", player => FollowAdvice(player, 2 * Dizi.UI.LevelPlacementGuide.MaxMoves)),
    ];

    public static void Run(string[] words)
    {
        foreach (int stage in words.SelectMany(SingleStages.ReadRange))
        {
            int lost = 0;
            int[] won = new int[ways.Length];
            var unitCounts = new List<int>();
            foreach (string army in Directory.GetDirectories(SingleStages.ArmyFolderOf("come", stage)).Order())
            {
                using var copy = new TempFolder();
                SingleStages.Copy(army, copy.Path);
                Stage.Run(() => lost += Fight(stage, won, unitCounts), data: copy.Path);
            }

            string shares = string.Join("  ", ways.Zip(won, (way, count) => $"{way.Name} {count / (float)Math.Max(lost, 1),4:P0}"));
            Console.WriteLine(
                $"stage {stage,2}  {unitCounts.Average():0} units  lost {lost,3} of {unitCounts.Count * seedCount}  "
                + $"won then with {shares}");
        }
    }

    static int Fight(int stage, int[] won, List<int> unitCounts)
    {
        using var game = new PlayDriver();
        game.StartSeeded();
        var player = new ScriptedPlayer(game);
        long[] cells = [.. game.Player.Camp.Cells];
        unitCounts.Add(cells.Count(unit => unit > 0));

        int lost = SingleStages.FightWithAllSeeds(player, stage, seedCount).Count(fight => !fight.Won);
        if (lost == 0) return 0;

        foreach (var (i, (_, move)) in ways.Index())
        {
            move(player);
            won[i] += SingleStages.FightWithAllSeeds(player, stage, lost, firstSeed: 1001).Count(fight => fight.Won);
            player.AdviceToFollow = null;
            player.RestoreFormation(cells);
        }

        return lost;
    }

    static void FollowAdvice(ScriptedPlayer player, int moves)
    {
        player.AdviceToFollow = player.CurrentAdvice;
        player.MaxAdvisedMoves = moves;
    }
}
