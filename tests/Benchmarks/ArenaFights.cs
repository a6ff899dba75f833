using cspb;
using LocalServer;
using Testing;

namespace Benchmarks;

/// <summary>
/// Lets the scripted player fight at three stages against such opponents as the arena offers, and prints how many of each kind fall:
/// <c>dotnet run -c Release --project tests/Benchmarks -- arena [FIGHTS [SEED…]]</c>. The weaker should fall in 85 to 95 %, the stronger in
/// 35 to 55 %.
/// </summary>
static class ArenaFights
{
    static readonly int[] stages = [21, 40, 60];

    public static void Run(int fights, int[] seeds)
    {
        foreach (int seed in seeds) Stage.Run(() => Play(fights, seed));
    }

    static void Play(int fights, int seed)
    {
        using var game = new PlayDriver(seed: seed);
        game.Start();
        game.UntilReady();
        game.Seconds(3);
        Dice.Seed(seed);

        var player = new ScriptedPlayer(game);
        var offers = game.Feature<ArenaOfferFeature>();
        foreach (int stage in stages)
        {
            player.PlayThrough(stage - 1);
            player.Prepare();
            var strength = game.Feature<ArenaArmyFeature>().StrengthOf(game.Player);
            var rivals = offers.About(game.Player).ToArray();
            foreach (var (kind, share) in ArenaOfferFeature.SharesAt(stage).Index())
            {
                int won = Enumerable.Range(0, fights)
                    .Count(fight => player.FightInArena(offers.ArmyFor(game.Player, rivals[fight % rivals.Length], strength * share)));
                Console.WriteLine(
                    $"seed {seed}  stage {stage}  {(ArenaChallengerTp)kind,-12} at {share:0.000}  {won,3} of {fights}  {won / (double)fights:P0}");
            }
        }
    }
}
