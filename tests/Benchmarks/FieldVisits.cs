using Testing;

namespace Benchmarks;

/// <summary>
/// Lets a scripted player visit the merge field, and prints how often each level is won at the first attempt:
/// <c>dotnet run -c Release --project tests/Benchmarks -- field [VISITS]</c>.
/// </summary>
static class FieldVisits
{
    static readonly int[] stages = [19, 30, 45, 60];

    /// <summary>The heroes that most players own: fowler, quarryman, bellfounder and saltmaker.</summary>
    static readonly int[] heroes = [1005002, 1005003, 1005004, 1005005];

    public static void Run(int visits)
    {
        foreach (int stage in stages)
        {
            Print(stage, visits, "alone", []);
            Print(stage, visits, "with heroes", heroes);
        }
    }

    static void Print(int stage, int visits, string who, int[] lineup)
    {
        var players = Enumerable.Range(1, visits).Select(seed => Visit(stage, seed, lineup)).ToList();
        int first = Cfg.G.CR8Stage.FirstOfVisit(stage);
        var shares = Enumerable.Range(first, Game.Level.FieldVisit.Levels)
            .Select(level => players.Count(player => player.Fights.FirstOrDefault(fight => fight.Level == level).IsWon) / (float)visits);
        Console.WriteLine($"stage {stage}, {who}: {string.Join("  ", shares.Select(share => $"{share:P0}"))}");
    }

    static FieldPlayer Visit(int stage, int seed, int[] lineup)
    {
        FieldPlayer player = null!;
        FieldStage.Run(_ =>
        {
            FieldStage.LineUp(lineup);
            player = new(seed * 97);
            player.PlayVisit();
        }, stage);
        return player;
    }
}
