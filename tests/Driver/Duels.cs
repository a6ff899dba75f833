using Cfg.G;
using Cfg.H;
using Dizi.Game.Sprite;
using static Dizi.Game.Sprite.SpriteCampEnum;

namespace Testing;

/// <summary>Kinds of soldiers against each other, as many cards of the same level on both sides.</summary>
public static class Duels
{
    const int Level = 3, Columns = 5;
    const float Cell = 1.5f, LongestFight = 150;

    /// <summary>The first card of each kind that the player can draw.</summary>
    public static int[] Kinds => [.. TableSet.Current.All<CArmy>().Where(row => row is { Type: 1, Quality: 1 }).Select(row => row.Id)];

    /// <summary>
    /// What the one kind has left of its health at the end, less what the other has: 1 is a victory without a scratch. The average of fights
    /// between few and many, each from both sides of the field.
    /// </summary>
    public static float Lead(Battlefield field, int one, int other)
    {
        int[] sizes = [5, 10, 20];
        return sizes.Average(cards => (Fight(field, one, other, cards) - Fight(field, other, one, cards)) / 2);
    }

    static float Fight(Battlefield field, int own, int foe, int cards)
    {
        Dice.Seed(cards);
        Muster(field, CAMP_SELF, own, cards);
        Muster(field, CAMP_ENEMY, foe, cards);
        field.Start();
        for (float time = 0; !field.IsOver && time < LongestFight; time += Stage.FrameTime) Stage.Step();
        float lead = HealthOf(CAMP_SELF) - HealthOf(CAMP_ENEMY);
        field.Park();
        return lead;
    }

    /// <summary>In cells as on the board, the first row in front.</summary>
    static void Muster(Battlefield field, SpriteCampEnum camp, int kind, int cards)
    {
        Vector2[] triple = [new(0, -.35f), new(0, .35f), new(.5f, 0)];
        int id = kind + Level - 1, side = camp == CAMP_SELF ? -1 : 1;
        Vector2[] men = TableSet.Current.Get<CArmy>(id).ArmyCount == 1 ? [default] : triple;
        for (int card = 0; card < cards; card++)
        {
            var (row, column) = Math.DivRem(card, Columns);
            var cell = new Vector2(4 + row * Cell, (column - Columns / 2) * Cell);
            var area = (SoliderAreaEnum)(2 * Math.Min(row, 2) + (column < Columns / 2 ? 1 : 2));
            foreach (var man in men) field.Place<TActor>(camp, id, side * (cell + man).X, (cell + man).Y, area);
        }
    }

    static float HealthOf(SpriteCampEnum camp)
    {
        var units = SpriteManager.I[camp].Active;
        double whole = units.Sum(unit => (double)unit.Data.GetAttribute(SpriteConfig.SPRITE_MAX_HP));
        double left = units.Where(unit => unit.IsStanding).Sum(unit => (double)unit.Data.GetAttribute(SpriteConfig.SPRITE_CURR_HP));
        return (float)(left / whole);
    }
}
