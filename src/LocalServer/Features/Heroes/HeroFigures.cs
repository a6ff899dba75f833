namespace LocalServer;

/// <summary>A hero's figures follow from level, stars and equipment.</summary>
static class HeroFigures
{
    /// <summary>The last digit of the id of an attribute, or of the property that raises it.</summary>
    const int Attack = 1, Defense = 2, Health = 3;

    const int Whole = 10000;

    public static HeroData WorkOut(TableSet tables, HeroData hero)
    {
        var row = tables.RowOf(hero);
        var basis = tables.HeroStats(row, hero.level);
        var level = tables.Find<CR8HeroLv>(hero.level);
        var star = tables.Find<CR8HeroEvolution>(row.StarRating);
        var awake = tables.Find<CR8HeroAdvEvolution>(hero.awake);
        var worn = hero.equips.Select(tables.Find<CR8HeroEquip>).OfType<CR8HeroEquip>().ToList();
        long attack = basis?.HeroAtk ?? Value(level?.Atk);
        long health = basis?.HeroHP ?? Value(level?.Hp);

        hero.attack = Dressed(Attack, Scaled(attack, star?.Atk, awake?.Atk));
        hero.defense = Dressed(Defense, Scaled(Value(level?.Def), star?.Def, awake?.Def));
        hero.hp = Dressed(Health, Scaled(health, star?.Hp, awake?.Hp));
        hero.soldierLimit = Value(level?.SoldierLimit);

        // Power grows by as much as attack and health do on average.
        double growth = ((double)hero.attack / Math.Max(attack, 1) + (double)hero.hp / Math.Max(health, 1)) / 2;
        hero.power = hero.advPower = (long)((basis?.Power ?? Value(level?.Power)) * growth);
        return hero;

        long Dressed(int attribute, long value)
        {
            long plain = worn.Sum(piece => Of(attribute, piece.Att));
            long share = worn.Sum(piece => Of(attribute, piece.SpecialAtt));
            foreach (var bonus in tables.SuitBonuses(worn))
            {
                if (tables.Get<CBuffProperty>(bonus[0]).ValueType == 0)
                    plain += Of(attribute, bonus);
                else
                    share += Of(attribute, bonus);
            }
            return (value + plain) * (Whole + share) / Whole;
        }
    }

    /// <summary>Cells of figures are pairs of an attribute id and a value.</summary>
    public static long Value(List<int>? cell) => cell?.ElementAtOrDefault(1) ?? 0;

    static long Of(int attribute, List<int> bonus) => bonus.Count == 2 && bonus[0] % 10 == attribute ? bonus[1] : 0;

    static long Scaled(long value, params List<int>?[] factors) =>
        factors.Select(Value).Where(factor => factor > 0).Aggregate(value, (scaled, factor) => scaled * factor / Whole);
}
