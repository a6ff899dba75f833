using Cfg.H;

namespace Tables.Tests;

public class HeroFigureTests
{
    const int Ferrywoman = 1005007;

    /// <summary>Uses the hero level at which the stages award each set. Equipment may add at most a fifth in total.</summary>
    [Theory]
    [InlineData(10, 1)]
    [InlineData(34, 3)]
    [InlineData(58, 5)]
    public void A_set_of_equipment_adds_between_7_and_20_percent_power(int level, int quality)
    {
        var tables = TestTables.Shipped();
        var hero = tables.Get<CR8Hero>(Ferrywoman);
        int[] set = [2001000 + quality, 2002000 + quality, 2003000 + quality];

        Assert.InRange(tables.AttributesOf(hero, level, equips: set).Power / (double)tables.AttributesOf(hero, level).Power, 1.07, 1.2);
    }
}
