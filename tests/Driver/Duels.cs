using Cfg.G;
using Cfg.H;
using Dizi.Game.Sprite;
using static Dizi.Game.Sprite.SpriteCampEnum;

namespace Testing;

/// <summary>
/// Fights between two types of soldiers, with equally many cards of the same level on both sides, and between other armies without heroes.
/// </summary>
public static class Duels
{
    public const int Level = 3;
    const int Columns = 5;
    const float Cell = 1.5f, MaxFightSeconds = 150;

    /// <summary>The lowest card of each type that the player can draw.</summary>
    public static int[] Kinds => [.. TableSet.Current.All<CArmy>().Where(row => row is { Type: 1, Quality: 1 }).Select(row => row.Id)];

    /// <summary>
    /// Returns the share of its health that the first type has left at the end, minus that of the other one: 1 is a victory without damage.
    /// Averages fights with few and with many soldiers, each from both sides of the field.
    /// </summary>
    public static float Lead(Battlefield field, int one, int other)
    {
        int[] sizes = [5, 10, 20];
        return sizes.Average(cards => Lead(field, new Squads(cards, Level, one), new Squads(cards, Level, other)));
    }

    /// <summary>Does the same for any two armies.</summary>
    public static float Lead(Battlefield field, Squads one, Squads other) => (Fight(field, one, other) - Fight(field, other, one)) / 2;

    static float Fight(Battlefield field, Squads own, Squads foes)
    {
        Dice.Seed(Math.Max(own.Count, foes.Count));
        DeploySquads(field, CAMP_SELF, own);
        DeploySquads(field, CAMP_ENEMY, foes);
        field.Start();
        for (float time = 0; !field.IsOver && time < MaxFightSeconds; time += Stage.FrameTime) Stage.Step();
        float lead = HealthOf(CAMP_SELF) - HealthOf(CAMP_ENEMY);
        field.EndFight();
        return lead;
    }

    /// <summary>Places the squads in cells as on the board, with the first row in front. A small army stands in the middle.</summary>
    static void DeploySquads(Battlefield field, SpriteCampEnum camp, Squads squads)
    {
        Vector2[] triple = [new(0, -.35f), new(0, .35f), new(.5f, 0)];
        int side = camp == CAMP_SELF ? -1 : 1;
        int columns = Math.Min(Columns, squads.Count);
        for (int card = 0; card < squads.Count; card++)
        {
            int id = squads.Kinds[card * squads.Kinds.Length / squads.Count] + squads.Level - 1;
            Vector2[] men = TableSet.Current.Get<CArmy>(id).ArmyCount == 1 ? [default] : triple;
            var (row, column) = Math.DivRem(card, columns);
            var cell = new Vector2(4 + row * Cell, (column - (columns - 1) / 2f) * Cell);
            var area = (SoliderAreaEnum)(2 * Math.Min(row, 2) + (column < columns / 2 ? 1 : 2));
            foreach (var man in men)
                field.Place<TActor>(camp, id, side * (cell + man).X, (cell + man).Y, area);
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

/// <param name="Kinds">The lowest card of each type, from front to back. Each type gets the same number of squads.</param>
public readonly record struct Squads(int Count, int Level, params int[] Kinds);
