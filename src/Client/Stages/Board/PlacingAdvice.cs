using Dizi.Game.Data;
using Dizi.Game.Sprite;

namespace Dizi;

/// <summary>Finds the first move for a text that gives advice after a defeat: which soldiers to drag, and to which cell.</summary>
public static class PlacingAdvice
{
    const int Few = Placing.Few;

    /// <summary>Returns null if the board has none of the units that the text is about.</summary>
    public static PlacingMove? MoveFor(string text) => text switch
    {
        "Guide_lost_4" or "Guide_lost_5" => KindAhead(card => card.ArmyType == ArmyKind.Shield, count: 1),
        "Guide_lost_7" or "Guide_lost_8" => HeroesAhead(areOthersFar: false),
        "Guide_lost_heroes" => HeroesAhead(areOthersFar: true),
        "Guide_lost_wing" => HeroesOnWing(),
        "Guide_lost_fire" or "Guide_lost_healers" or "Guide_lost_storm" => WeakestAhead(),
        "Guide_lost_catapults" or "Guide_lost_riders" => KindAhead(IsShooter, Few),
        _ => KindAhead(_ => true, Few),
    };

    /// <summary>Moves the strongest soldiers of a kind to the front. If there are none of that kind, uses the strongest of all.</summary>
    static PlacingMove? KindAhead(Predicate<CArmy> isMeant, int count)
    {
        var cells = InRows(SoldierCells());
        var soldiers = StrongestFirst(cells);
        var meant = soldiers.FindAll(cell => isMeant(cell.cfg!));
        List<TBaseArmyFormation> chosen = [.. (meant is [] ? soldiers : meant).Take(count)];
        return new Placing(cells, FirstRow(cells), soldiers, chosen).PutAhead();
    }

    /// <summary>Moves all heroes to the front, since they can take more damage than anyone else.</summary>
    static PlacingMove? HeroesAhead(bool areOthersFar)
    {
        var cells = InRows(OpenCells());
        var soldiers = StrongestFirst(cells);
        return new Placing(cells, FirstRow(cells), soldiers, soldiers.FindAll(cell => cell.IsHero)).PutAhead(areOthersFar);
    }

    /// <summary>The enemies are all on one side, so the cells closest to them count as the front, whatever their row.</summary>
    static PlacingMove? HeroesOnWing()
    {
        var cells = OpenCells();
        var soldiers = StrongestFirst(cells);
        List<TBaseArmyFormation> heroes = [.. soldiers.Where(cell => cell.IsHero).Take(Few)];
        return new Placing(cells, [.. cells.Take(Few)], soldiers, heroes).PutAhead(areOthersFar: true);
    }

    /// <summary>Moves the weakest soldiers to the front, where they take the first hits, and the strongest directly behind them.</summary>
    static PlacingMove? WeakestAhead()
    {
        var cells = InRows(SoldierCells());
        var front = FirstRow(cells);
        List<TBaseArmyFormation> soldiers = [.. Manned(cells).OrderBy(Placing.HealthOf)];
        var placing = new Placing(cells, front, soldiers, [.. soldiers.Take(front.Count)]);
        return placing.ChangeRows() ?? placing.PutBehind() ?? placing.PutAhead();
    }

    /// <summary>Surgeons have the same range, but belong behind the units that they heal.</summary>
    static bool IsShooter(CArmy card) => card.StrikesFromAfar && card.ArmyType != ArmyKind.Surgeon;

    static List<TBaseArmyFormation> SoldierCells() => OpenCells().FindAll(cell => !cell.IsHero);

    /// <summary>Returns the unlocked cells, starting with the ones closest to the enemies.</summary>
    static List<TBaseArmyFormation> OpenCells()
    {
        var enemies = MiddleOfEnemies();
        return
        [
            .. FormationGameData.I.GetFormation()
                .Where(cell => cell.isUnLock)
                .OrderBy(cell => Vector3.Distance(cell.CenterPosition, enemies)),
        ];
    }

    static Vector3 MiddleOfEnemies()
    {
        var enemies = SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active.Where(unit => unit.IsStanding).ToList();
        return enemies.Aggregate(default(Vector3), (sum, unit) => sum + unit.MoveComp.WorldPos / enemies.Count);
    }

    static List<TBaseArmyFormation> InRows(List<TBaseArmyFormation> cells) => [.. cells.OrderBy(cell => cell.row)];

    static List<TBaseArmyFormation> FirstRow(List<TBaseArmyFormation> cells) => cells.FindAll(cell => cell.row == cells[0].row);

    /// <summary>Heroes come first, then soldiers by strength. Of equals, the one closest to the enemies comes first.</summary>
    static List<TBaseArmyFormation> StrongestFirst(List<TBaseArmyFormation> cells) =>
        [.. Manned(cells).OrderByDescending(cell => cell.IsHero).ThenByDescending(Placing.HealthOf)];

    static IEnumerable<TBaseArmyFormation> Manned(List<TBaseArmyFormation> cells) => cells.Where(cell => cell.armyId != 0);
}
