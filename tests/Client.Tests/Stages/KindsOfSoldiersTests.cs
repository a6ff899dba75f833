using Testing;

namespace Dizi.Tests;

public sealed class KindsOfSoldiersTests
{
    /// <summary>If this fails, measure the matches again as described in docs/balance.md.</summary>
    [Fact]
    public void Each_kind_does_best_against_the_opponents_named_on_its_card() => Battlefield.Run(field =>
    {
        Assert.All(Duels.Kinds, kind =>
        {
            var match = TableSet.Current.Get<CArmyMatch>(kind / 1000);
            float worstOfBest = match.Best.Min(other => Duels.Lead(field, kind, other));
            float bestOfWorst = match.Worst.Max(other => Duels.Lead(field, kind, other));
            Assert.InRange(worstOfBest, bestOfWorst + .1f, 1);
        });
    });

    [Fact]
    public void Eight_squads_lose_to_the_four_they_merge_into() => Battlefield.Run(field =>
    {
        const int shield = 101001;
        Assert.All(Duels.Kinds, kind =>
        {
            var merged = new Squads(4, Duels.Level + 1, shield, kind);
            var before = new Squads(8, Duels.Level, shield, kind);
            Assert.InRange(Duels.Lead(field, merged, before), .1f, 1);
        });
    });
}
