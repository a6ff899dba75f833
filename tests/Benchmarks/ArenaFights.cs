using cspb;
using LocalServer;
using Testing;

namespace Benchmarks;

/// <summary>
/// Lets the scripted player fight typical arena opponents at three stages, and prints how many of each kind they beat:
/// <c>dotnet run -c Release --project tests/Benchmarks -- arena [FIGHTS [SEED…]]</c>. The target is 85 to 95 % of the weaker opponents and
/// 35 to 55 % of the stronger ones. Words like <c>x1.05</c> multiply the opponents' strength, to try out other settings.
/// </summary>
static class ArenaFights
{
    static readonly int[] stages = [21, 40, 60];

    public static void Run(string[] words)
    {
        double[] factors = [.. words.Where(word => word[0] == 'x').Select(word => double.Parse(word[1..]))];
        int[] numbers = [.. words.Where(word => word[0] != 'x').Select(int.Parse)];
        foreach (int seed in numbers is [_, .. var seeds and not []] ? seeds : [1])
            Stage.Run(() => Play(numbers is [var fights, ..] ? fights : 100, seed, factors is [] ? [1] : factors));
    }

    static void Play(int fights, int seed, double[] factors)
    {
        using var game = new PlayDriver(seed: seed);
        game.StartSeeded();

        var player = new ScriptedPlayer(game);
        var offers = game.Feature<ArenaOfferFeature>();
        foreach (int stage in stages)
        {
            player.PlayThrough(stage - 1);
            player.Prepare();
            var strength = game.Feature<ArenaArmyFeature>().StrengthOf(game.Player);
            var rivals = offers.NeighboursNear(game.Player).ToArray();
            var shares = ArenaOfferFeature.StrengthRatiosAt(stage)
                .SelectMany((share, kind) => factors.Select(factor => (kind, share * factor)));
            foreach (var (kind, share) in shares)
            {
                int won = Enumerable.Range(0, fights)
                    .Count(fight => player.FightInArena(offers.ArmyFor(game.Player, rivals[fight % rivals.Length], strength * share)));
                Console.WriteLine(
                    $"seed {seed}  stage {stage}  {(ArenaChallengerTp)kind,-12} at {share:0.000}  "
                    + $"{won,3} of {fights}  {won / (double)fights:P0}");
            }
        }
    }
}
