using LocalServer;

namespace Benchmarks;

/// <summary>
/// Prints where the power of line-ups comes from, for a player who has reached a stage by the normal rules:
/// <c>dotnet run -c Release --project tests/Benchmarks -- powers [STAGE…]</c>.
/// </summary>
static class PowerSources
{
    public static void Run(int[] stages)
    {
        foreach (int stage in stages is [] ? [10, 15, 20, 25, 30, 35, 40, 45, 50, 55, 60] : stages)
        {
            using var player = new MapPlayer(stage);
            var me = player.Me;
            var lineups = player.Feature<LineupStrengthFeature>();
            long best = me.Heroes.All.Select(hero => hero.power).DefaultIfEmpty().Max();
            Console.WriteLine($"stage {stage}, castle {me.Techs.CastleLevel}: best hero {best}");
            foreach (var troop in me.Lineups.All.Where(troop => troop.HeroIds.Count > 0))
            {
                long all = lineups.FullPowerOf(me, troop);
                long heroes = lineups.HeroesOf(me, troop).Sum(hero => hero.power);
                long soldiers = all - heroes - me.DragonPower;
                Console.WriteLine(
                    $"  {all,10}: {troop.HeroIds.Count} heroes {heroes}, dragon {me.DragonPower}, {troop.SoldierCount} soldiers {soldiers} "
                    + $"({soldiers / (double)all:P0}), each {soldiers / (double)Math.Max(1, troop.SoldierCount):0.#}");
            }
        }
    }
}
