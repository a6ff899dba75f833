namespace LocalServer;

/// <summary>A hero's figures follow from level, stars and equipment.</summary>
static class HeroFigures
{
    /// <summary>The last digit of an attribute id.</summary>
    const int Attack = 1, Defense = 2, Health = 3;

    public static HeroData WorkOut(TableSet tables, HeroData hero)
    {
        var row = tables.RowOf(hero);
        var basis = tables.HeroStats(row, hero.level);
        var level = tables.Find<CR8HeroLv>(hero.level);
        var star = tables.Find<CR8HeroEvolution>(row.StarRating);
        var awake = tables.Find<CR8HeroAdvEvolution>(hero.awake);
        var worn = hero.equips.Select(tables.Find<CR8HeroEquip>).OfType<CR8HeroEquip>().ToList();
        var bonuses = worn.SelectMany(piece => new[] { piece.Att, piece.SpecialAtt }).Concat(SuitBonuses(tables, worn)).ToList();
        long Bonus(int attribute) => bonuses.Where(bonus => bonus.Count == 2 && bonus[0] % 10 == attribute).Sum(bonus => bonus[1]);

        hero.attack = Scaled(basis?.HeroAtk ?? Value(level?.Atk), star?.Atk, awake?.Atk) + Bonus(Attack);
        hero.defense = Scaled(Value(level?.Def), star?.Def, awake?.Def) + Bonus(Defense);
        hero.hp = Scaled(basis?.HeroHP ?? Value(level?.Hp), star?.Hp, awake?.Hp) + Bonus(Health);
        hero.soldierLimit = Value(level?.SoldierLimit);
        hero.power = Scaled(basis?.Power ?? Value(level?.Power), star?.Atk, awake?.Atk) + worn.Sum(piece => Value(piece.Power));
        hero.advPower = hero.power;
        return hero;
    }

    /// <summary>Cells of figures are pairs of an attribute id and a value.</summary>
    public static long Value(List<int>? cell) => cell?.ElementAtOrDefault(1) ?? 0;

    static long Scaled(long value, params List<int>?[] factors) =>
        factors.Select(Value).Where(factor => factor > 0).Aggregate(value, (scaled, factor) => scaled * factor / 10000);

    static IEnumerable<List<int>> SuitBonuses(TableSet tables, List<CR8HeroEquip> worn)
    {
        foreach (var (suitId, pieces) in worn.CountBy(piece => piece.SuitId))
        {
            if (tables.Find<CR8HeroEquipSuit>(suitId) is not { } suit) continue;
            if (pieces >= 2) yield return suit.Attribute2;
            if (pieces >= 3) yield return suit.Attribute3;
        }
    }
}
