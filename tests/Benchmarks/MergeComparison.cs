using Testing;

namespace Benchmarks;

/// <summary>
/// Checks that merging makes an army stronger:
/// <c>dotnet run -c Release --project tests/Benchmarks -- merges</c> lets merged cards fight the cards they were made from, and prints the
/// lead of the merged army in percentage points of health, as in <see cref="Duels.Lead(Battlefield, Squads, Squads)"/>. It should never be
/// negative.
/// </summary>
static class MergeComparison
{
    static readonly int[][] mixes =
    [
        [101001, 102001], [101001, 102001, 107001, 111001], [101001, 102001, 107001, 111001, 105001],
        [101001], [102001], [107001], [105001], [106001],
    ];

    public static void Run() => Stage.Run(() =>
    {
        using var field = new Battlefield();
        foreach (int[] mix in mixes)
        {
            int[] sizes = [16, 12, 8, 4];
            var worth = sizes.Select(cards => $"{cards,2} cards {Worth(cards, 1),4:0} {Worth(cards, 2),4:0}");
            Console.WriteLine(
                $"{string.Join(' ', mix.Select(kind => kind / 1000)),-20} merged once and twice: {string.Join("   ", worth)}");

            float Worth(int cards, int merges) =>
                100 * Duels.Lead(field, new Squads(cards >> merges, Duels.Level + merges, mix), new Squads(cards, Duels.Level, mix));
        }
    });
}
