using Dizi.Game.Data;
using Dizi.Game.Sprite;

namespace Dizi;

/// <summary>The first move that a text asks of a player who has lost: which soldiers he should drag, and to which cell.</summary>
public static class PlacingAdvice
{
    const int Few = Placing.Few;

    /// <summary>Null while nobody of whom the text speaks stands there.</summary>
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

    /// <summary>The strongest of a kind belong in front; where none of it stands, the strongest of all.</summary>
    static PlacingMove? KindAhead(Predicate<CArmy> isMeant, int count)
    {
        var cells = InRows(SoldierCells());
        var soldiers = StrongestFirst(cells);
        var meant = soldiers.FindAll(cell => isMeant(cell.cfg!));
        List<TBaseArmyFormation> chosen = [.. (meant is [] ? soldiers : meant).Take(count)];
        return new Placing(cells, FirstRow(cells), soldiers, chosen).PutAhead();
    }

    /// <summary>All heroes belong in front, since they bear more than anybody else.</summary>
    static PlacingMove? HeroesAhead(bool areOthersFar)
    {
        var cells = InRows(OpenCells());
        var soldiers = StrongestFirst(cells);
        return new Placing(cells, FirstRow(cells), soldiers, soldiers.FindAll(cell => cell.IsHero)).PutAhead(areOthersFar);
    }

    /// <summary>The enemies stand on one side, so the cells nearest to them count as the front, in whatever row.</summary>
    static PlacingMove? HeroesOnWing()
    {
        var cells = OpenCells();
        var soldiers = StrongestFirst(cells);
        List<TBaseArmyFormation> heroes = [.. soldiers.Where(cell => cell.IsHero).Take(Few)];
        return new Placing(cells, [.. cells.Take(Few)], soldiers, heroes).PutAhead(areOthersFar: true);
    }

    /// <summary>The weakest are to take the first blows, and the strongest to stand right behind them.</summary>
    static PlacingMove? WeakestAhead()
    {
        var cells = InRows(SoldierCells());
        var front = FirstRow(cells);
        List<TBaseArmyFormation> soldiers = [.. Manned(cells).OrderBy(Placing.HealthOf)];
        var placing = new Placing(cells, front, soldiers, [.. soldiers.Take(front.Count)]);
        return placing.ChangeRows() ?? placing.PutBehind() ?? placing.PutAhead();
    }

    /// <summary>Surgeons reach as far, but stand behind those whom they heal.</summary>
    static bool IsShooter(CArmy card) => card.StrikesFromAfar && card.ArmyType != ArmyKind.Surgeon;

    static List<TBaseArmyFormation> SoldierCells() => OpenCells().FindAll(cell => !cell.IsHero);

    /// <summary>The nearest to the enemies come first.</summary>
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

    /// <summary>Of equals the nearest to the enemies comes first.</summary>
    static List<TBaseArmyFormation> StrongestFirst(List<TBaseArmyFormation> cells) =>
        [.. Manned(cells).OrderByDescending(cell => cell.IsHero).ThenByDescending(Placing.HealthOf)];

    static IEnumerable<TBaseArmyFormation> Manned(List<TBaseArmyFormation> cells) => cells.Where(cell => cell.armyId != 0);
}
