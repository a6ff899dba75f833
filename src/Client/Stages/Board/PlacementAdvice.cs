using Dizi.Game.Data;
using Dizi.Game.Sprite;

namespace Dizi;

/// <summary>Finds the next move for a text that gives advice after a defeat: which soldiers to drag, and to which cell.</summary>
public static class PlacementAdvice
{
    const int StrongestCount = PlacementPlanner.StrongestCount;

    /// <summary>Returns null if there are no units to move: no heroes for a text about heroes, or no soldiers for any other.</summary>
    public static PlacementMove? MoveFor(string text) => text switch
    {
        "Guide_lost_4" or "Guide_lost_5" => PutKindInFront(card => card.ArmyType == ArmyKind.Shield, count: 1),
        "Guide_lost_7" or "Guide_lost_8" => PutHeroesInFront(areOthersFar: false),
        "Guide_lost_heroes" => PutHeroesInFront(areOthersFar: true),
        "Guide_lost_wing" => PutHeroesOnWing(),
        "Guide_lost_fire" or "Guide_lost_healers" or "Guide_lost_storm" => PutWeakestInFront(),
        "Guide_lost_catapults" or "Guide_lost_riders" => PutKindInFront(IsShooter, StrongestCount),
        _ => PutKindInFront(_ => true, StrongestCount),
    };

    /// <summary>Brings the strongest soldiers of a kind to the front. If there are none of that kind, uses the strongest of all.</summary>
    static PlacementMove? PutKindInFront(Predicate<CArmy> isMeant, int count)
    {
        var cells = SortByRow(SoldierCells());
        var soldiers = StrongestFirst(cells);
        var meant = soldiers.FindAll(cell => isMeant(cell.cfg!));
        List<TBaseArmyFormation> chosen = [.. (meant is [] ? soldiers : meant).Take(count)];
        return new PlacementPlanner(cells, FirstRow(cells), soldiers, chosen).MoveToFront();
    }

    /// <summary>Brings all heroes to the front.</summary>
    static PlacementMove? PutHeroesInFront(bool areOthersFar)
    {
        var cells = SortByRow(OpenCells());
        var soldiers = StrongestFirst(cells);
        return new PlacementPlanner(cells, FirstRow(cells), soldiers, soldiers.FindAll(cell => cell.IsHero)).MoveToFront(areOthersFar);
    }

    /// <summary>Brings the strongest heroes to the cells closest to the enemies, whatever their row.</summary>
    static PlacementMove? PutHeroesOnWing()
    {
        var cells = OpenCells();
        var soldiers = StrongestFirst(cells);
        List<TBaseArmyFormation> heroes = [.. soldiers.Where(cell => cell.IsHero).Take(StrongestCount)];
        return new PlacementPlanner(cells, [.. cells.Take(StrongestCount)], soldiers, heroes).MoveToFront(areOthersFar: true);
    }

    /// <summary>Brings the weakest soldiers to the front, and the strongest directly behind them.</summary>
    static PlacementMove? PutWeakestInFront()
    {
        var cells = SortByRow(SoldierCells());
        var front = FirstRow(cells);
        List<TBaseArmyFormation> soldiers = [.. Occupied(cells).OrderBy(PlacementPlanner.HealthOf)];
        var placing = new PlacementPlanner(cells, front, soldiers, [.. soldiers.Take(front.Count)]);
        return placing.SwapRows() ?? placing.MoveBehindFront() ?? placing.MoveToFront();
    }

    /// <summary>Surgeons also attack from a distance, but belong behind the units that they heal.</summary>
    static bool IsShooter(CArmy card) => card.IsRanged && card.ArmyType != ArmyKind.Surgeon;

    static List<TBaseArmyFormation> SoldierCells() => OpenCells().FindAll(cell => !cell.IsHero);

    /// <summary>Returns the unlocked cells, starting with the ones closest to the centre of the enemies.</summary>
    static List<TBaseArmyFormation> OpenCells()
    {
        var enemies = EnemyCenter();
        return
        [
            .. FormationGameData.I.GetFormation()
                .Where(cell => cell.isUnLock)
                .OrderBy(cell => Vector3.Distance(cell.CenterPosition, enemies)),
        ];
    }

    static Vector3 EnemyCenter()
    {
        var enemies = SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active.Where(unit => unit.IsStanding).ToList();
        return enemies.Aggregate(default(Vector3), (sum, unit) => sum + unit.MoveComp.WorldPos / enemies.Count);
    }

    static List<TBaseArmyFormation> SortByRow(List<TBaseArmyFormation> cells) => [.. cells.OrderBy(cell => cell.row)];

    static List<TBaseArmyFormation> FirstRow(List<TBaseArmyFormation> cells) => cells.FindAll(cell => cell.row == cells[0].row);

    /// <summary>Heroes come before soldiers, and both are sorted by health. Equals keep the order of the given cells.</summary>
    static List<TBaseArmyFormation> StrongestFirst(List<TBaseArmyFormation> cells) =>
        [.. Occupied(cells).OrderByDescending(cell => cell.IsHero).ThenByDescending(PlacementPlanner.HealthOf)];

    static IEnumerable<TBaseArmyFormation> Occupied(List<TBaseArmyFormation> cells) => cells.Where(cell => cell.armyId != 0);
}
