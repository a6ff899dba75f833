using Testing;

namespace Benchmarks;

/// <summary>
/// Lets players who begin at later stages fight at once, as they stand, and prints how many win:
/// <c>dotnet run -c Release --project tests/Benchmarks -- start [SEEDS [STAGE…]]</c>.
/// </summary>
static class HeadStarts
{
    public static void Run(int seeds, int[] stages)
    {
        foreach (int stage in stages)
        {
            int won = 0;
            for (int seed = 1; seed <= seeds; seed++) Stage.Run(() => won += Wins(stage, seed) ? 1 : 0);
            Console.WriteLine($"stage {stage,2}: {won / (float)seeds:P0} won");
        }
    }

    static bool Wins(int stage, int seed)
    {
        using var game = new PlayDriver(stage, seed);
        game.Start();
        game.UntilReady();
        game.Seconds(3);
        Dice.Seed(seed);
        return new ScriptedPlayer(game).FightOnce().Won;
    }
}
