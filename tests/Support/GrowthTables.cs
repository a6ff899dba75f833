using Cfg.Cm;
using Cfg.G;
using Cfg.H;

namespace Testing;

/// <summary>The shipped tables, plus a few rows for each way of hero growth that they don't use yet.</summary>
public static class GrowthTables
{
    /// <summary>
    /// Heroes of one family. The second star costs a recruit of the family, the third one any hero with one star, and one with two stars
    /// who leads the same type of soldiers.
    /// </summary>
    public const int Recruit = 9001, Veteran = 9002, Champion = 9003;

    public const int Stranger = 9005, Legend = 9010, Symbiont = 9020;
    public const int Sword = 7001, GreatSword = 7002, Armor = 7003, Potion = 7100, GoldPack = 1001;
    public const int Buff = 1, DamageDealt = 51040;

    public static TableSet New() => TestTables.Shipped(
        Hero(Recruit, stars: 1, family: Recruit),
        Hero(Veteran, stars: 2, family: Recruit),
        Hero(Champion, stars: 3, family: Recruit),
        Hero(Stranger, stars: 1, family: Stranger),
        Hero(Legend, stars: 10, family: Legend),
        Hero(Symbiont, stars: 1, family: Symbiont),
        new CR8HeroMap { Id = Recruit, Star1 = Recruit, Star2 = Veteran, Star3 = Champion },
        new CR8HeroEvolution { Id = 2, Limited = 60, Atk = [0, 15000], Hp = [0, 10000], Cost1 = [3, 1, 1] },
        new CR8HeroEvolution { Id = 3, Limited = 60, Atk = [0, 20000], Hp = [0, 10000], Cost1 = [2, 1, 1], Cost2 = [4, 2, 1] },
        new CR8HeroAdvEvolution { Id = 1, Atk = [0, 12000], Cost1 = [1, Stranger, 1] },
        new CR8HeroEquip { Id = Sword, Part = 1, Power = [4, 10], Att = [1, 5] },
        new CR8HeroEquip { Id = GreatSword, Part = 1, Power = [4, 30], Att = [1, 15] },
        new CR8HeroEquip { Id = Armor, Part = 2, Power = [4, 20], Att = [3, 100] },
        new CItem { Id = Sword, Class = "item_equip" },
        new CItem { Id = GreatSword, Class = "item_equip" },
        new CItem { Id = Armor, Class = "item_equip" },
        new CItem
        {
            Id = Potion,
            Class = "item_buff",
            MaxUse = 9,
            CategoryParam = new() { Effect = [new() { Typ = "buff", Id = Buff, Val = 60_000, Arg1 = 500 }] },
        },
        new CBuff { Id = Buff, Category = 1 },
        new CBuffCategory { Id = 1, AffectAtomProperty = [DamageDealt], ValFormat = new CTypPrecision_si { Typ = "percent" } },
        new CUnlockConfig { Id = 36, Constant = "Hero_SymbiosisAltar" });

    static CR8Hero Hero(int id, int stars, int family) => new()
    {
        Id = id,
        StarRating = stars,
        MutexId = family,
        HeroType = 1,
        Type = 1,
        SoldiersType = 1,
        HeroExpId = 1,
        HeroAttributeId = 1005001,
        SoldiersSymbiosis = id == Symbiont ? 1 : 0,
    };
}
