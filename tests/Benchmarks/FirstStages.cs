using Testing;

namespace Benchmarks;

/// <summary>
/// Measures what good placement is worth in the first stages: one player leaves all soldiers where they arrived, the other rearranges them
/// to counter the enemy:
/// <c>dotnet run -c Release --project tests/Benchmarks -- first [SEED…]</c>. The word <c>keep</c> saves their armies for
/// <see cref="SingleStages"/>, <see cref="Rematches"/> and <see cref="Trials"/>.
/// </summary>
static class FirstStages
{
    const int LastStage = 12;

    public static void Run(int[] seeds, bool keeps)
    {
        var careless = PlayAll(seeds, "come", keeps);
        var careful = PlayAll(seeds, "answers", keeps);

        Console.WriteLine("          careless                                 careful");
        Console.WriteLine("stage     fallen  lost  won at next try            fallen  lost  seconds");
        for (int stage = 1; stage <= LastStage; stage++)
        {
            var first = FirstTries(careless, stage);
            var again = SecondTries(careless, stage);
            var other = FirstTries(careful, stage);
            Console.WriteLine(
                $"{stage,5}  {Fallen(first),9:P0} {Lost(first),5:P0}  {again.Count(fight => fight.Won),3} of {again.Count,-2}"
                + $"  {Fallen(other),22:P0} {Lost(other),5:P0}  {other.Average(fight => fight.Seconds),5:0}");
        }

        Campaigns.ShowHeroes([.. careless.Concat(careful).SelectMany(fights => fights)]);
    }

    static List<ScriptedPlayer.Fight[]> PlayAll(int[] seeds, string way, bool keeps)
    {
        List<ScriptedPlayer.Fight[]> played = [];
        foreach (int seed in seeds) Stage.Run(() => played.Add(Play(seed, way, keeps)));
        return played;
    }

    static ScriptedPlayer.Fight[] Play(int seed, string way, bool keeps)
    {
        using var game = new PlayDriver(seed: seed);
        game.StartSeeded();

        var player = new ScriptedPlayer(game)
        {
            PlacementStyle = Campaigns.Ways[way],
            Prepared = keeps ? stage => SingleStages.Keep(way, seed, stage) : null,
        };
        player.PlayThrough(LastStage);
        return [.. player.Fights];
    }

    static List<ScriptedPlayer.Fight> FirstTries(List<ScriptedPlayer.Fight[]> played, int stage) =>
        played.ConvertAll(fights => fights.First(fight => fight.Stage == stage));

    static List<ScriptedPlayer.Fight> SecondTries(List<ScriptedPlayer.Fight[]> played, int stage) =>
        [.. played.SelectMany(fights => fights.Where(fight => fight.Stage == stage).Skip(1).Take(1))];

    static float Fallen(List<ScriptedPlayer.Fight> fights) => fights.Average(fight => fight.Fallen);
    static float Lost(List<ScriptedPlayer.Fight> fights) => fights.Count(fight => !fight.Won) / (float)fights.Count;
}
