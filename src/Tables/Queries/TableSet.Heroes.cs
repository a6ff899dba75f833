namespace Cfg.H;

// What a hero is worth. The server fights and pays by it, and every window shows it.
public sealed partial class TableSet
{
    /// <summary>The last digit of the id of an attribute, or of the property that raises it.</summary>
    const int HeroAttack = 1, HeroDefense = 2, HeroHealth = 3;

    const int Whole = 10000;

    /// <summary>A hero's figures follow from level, stars and equipment.</summary>
    /// <param name="equips">The worn pieces by their rows; 0 is none.</param>
    public HeroFigures FiguresOf(CR8Hero hero, int level, int awakeLevel = 0, IEnumerable<int>? equips = null)
    {
        var basis = HeroStats(hero, level);
        var step = Find<CR8HeroLv>(level);
        var star = Find<CR8HeroEvolution>(hero.StarRating);
        var awake = Find<CR8HeroAdvEvolution>(awakeLevel);
        var worn = (equips ?? []).Select(Find<CR8HeroEquip>).OfType<CR8HeroEquip>().ToList();
        long plainAttack = basis?.HeroAtk ?? FigureIn(step?.Atk);
        long plainHealth = basis?.HeroHP ?? FigureIn(step?.Hp);

        long attack = Dressed(HeroAttack, Scaled(plainAttack, star?.Atk, awake?.Atk));
        long defense = Dressed(HeroDefense, Scaled(FigureIn(step?.Def), star?.Def, awake?.Def));
        long health = Dressed(HeroHealth, Scaled(plainHealth, star?.Hp, awake?.Hp));

        // Power grows by as much as attack and health do on average.
        double growth = ((double)attack / Math.Max(plainAttack, 1) + (double)health / Math.Max(plainHealth, 1)) / 2;
        long ofLevel = basis?.Power ?? FigureIn(step?.Power);
        return new(attack, defense, health, FigureIn(step?.SoldierLimit), (long)(ofLevel * growth), ofLevel);

        long Dressed(int attribute, long value)
        {
            long plain = worn.Sum(piece => BonusFor(attribute, piece.Att));
            long share = worn.Sum(piece => BonusFor(attribute, piece.SpecialAtt));
            foreach (var bonus in SuitBonuses(worn))
            {
                if (Get<CBuffProperty>(bonus[0]).ValueType == 0)
                    plain += BonusFor(attribute, bonus);
                else
                    share += BonusFor(attribute, bonus);
            }
            return (value + plain) * (Whole + share) / Whole;
        }
    }

    /// <summary>Cells of figures are pairs of an attribute id and a value.</summary>
    public static long FigureIn(List<int>? cell) => cell?.ElementAtOrDefault(1) ?? 0;

    static long BonusFor(int attribute, List<int> bonus) => bonus.Count == 2 && bonus[0] % 10 == attribute ? bonus[1] : 0;

    static long Scaled(long value, params List<int>?[] factors) =>
        factors.Select(FigureIn).Where(factor => factor > 0).Aggregate(value, (scaled, factor) => scaled * factor / Whole);
}

/// <param name="SoldierLimit">How many soldiers the hero can lead.</param>
/// <param name="PowerOfLevel">The part of the power that the level alone brings.</param>
public readonly record struct HeroFigures(long Attack, long Defense, long Health, long SoldierLimit, long Power, long PowerOfLevel);
