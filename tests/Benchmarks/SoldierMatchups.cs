using Cfg.G;
using Cfg.H;
using Testing;

namespace Benchmarks;

/// <summary>
/// Finds out which soldiers each type beats most clearly and which it loses to, as its card on the board says:
/// <c>dotnet run -c Release --project tests/Benchmarks -- duels</c> prints the lines of <c>MATCHES</c> in <c>tools/tables/traits.py</c>.
/// </summary>
static class SoldierMatchups
{
    /// <summary>
    /// Lead that counts as a clear victory, as a share of the health. The best and the worst match are listed even without one.
    /// </summary>
    const float Clear = .4f;

    const int Most = 2;

    public static void Run() => Stage.Run(() =>
    {
        using var field = new Battlefield();
        int[] kinds = Duels.Kinds;
        foreach (int kind in kinds)
        {
            var leads = kinds.Where(other => other != kind).Select(other => (other, Lead: Duels.Lead(field, kind, other))).ToList();
            string best = Named(leads.OrderByDescending(match => match.Lead), match => match > Clear);
            string worst = Named(leads.OrderBy(match => match.Lead), match => match < -Clear);
            string figures = string.Join(", ", leads.Select(match => $"{NameOf(match.other)} {match.Lead * 100:0}"));
            Console.WriteLine($"    {kind}: ([{best}], [{worst}]),  # {NameOf(kind)}: {figures}");
        }
    });

    static string Named(IEnumerable<(int Other, float Lead)> matches, Predicate<float> isClear) => string.Join(
        ", ", matches.Take(Most).Where((match, place) => place == 0 || isClear(match.Lead)).Select(match => match.Other));

    static string NameOf(int kind) => TableSet.Current.Get<CArmy>(kind).Name.Split('_')[1];
}
