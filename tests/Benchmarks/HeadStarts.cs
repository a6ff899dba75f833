using LocalServer;
using Testing;

namespace Benchmarks;

/// <summary>
/// Starts players at later stages, lets them fight at once without rearranging their soldiers, and then play a few more stages. Prints how
/// many win the first fight, and how many of all fights are lost: <c>dotnet run -c Release --project tests/Benchmarks -- start [SEEDS
/// [STAGE…]]</c>.
/// </summary>
static class HeadStarts
{
    const int Stages = 5;

    public static void Run(int seeds, int[] stages)
    {
        foreach (int stage in stages)
        {
            List<List<ScriptedPlayer.Fight>> players = [];
            for (int seed = 1; seed <= seeds; seed++) Stage.Run(() => players.Add(Play(stage, seed)));
            var fights = players.SelectMany(fights => fights).ToList();
            Console.WriteLine(
                $"stage {stage,2}: {players.Count(fights => fights[0].Won) / (float)seeds:P0} won at the first try; "
                + $"{fights.Count(fight => !fight.Won) / (float)fights.Count:P0} of {fights.Count} lost up to stage {fights[^1].Stage}");
        }
    }

    static List<ScriptedPlayer.Fight> Play(int stage, int seed)
    {
        using var game = new PlayDriver(stage, seed);
        game.StartSeeded();

        var player = new ScriptedPlayer(game) { Prepared = Show };
        Show(stage);
        player.Fights.Add(player.FightOnce());
        player.PlayThrough(Math.Min(stage + Stages - 1, Neighbour.LastStage));
        return player.Fights;

        void Show(int stage) => Console.WriteLine($"seed {seed}  stage {stage,2}  {Campaigns.Standing(game)}");
    }
}
