using Cfg.G;
using Cfg.H;
using cspb;
using LocalServer;
using FormationGameData = Dizi.Game.Data.FormationGameData;

namespace Testing;

enum Placing
{
    /// <summary>The same ranks against every enemy.</summary>
    InRanks,

    /// <summary>Everybody stays where the game has put him. Only after a lost fight he looks at the enemy, and tries again at once.</summary>
    AsTheyCome,

    /// <summary>The same people, moved to answer what stands on the other side.</summary>
    ByTheEnemy,
}

sealed partial class ScriptedPlayer
{
    const int SlotsACell = 3, LongRange = 2;

    public Placing Placing { get; init; }

    /// <summary>Merges by the button, and drops each hero on a free cell or on the weakest soldier.</summary>
    void TakePlacesAsTheyCome()
    {
        MergeAll();
        foreach (long hero in Team().Select(hero => hero.heroId).Except(Me.Camp.Cells).ToList())
        {
            int free = Me.Board().FirstEmptyCell;
            int weakest = Enumerable.Range(0, Camp.CellCount).Where(pos => Board.IsSoldier(Me.Camp.Cells[pos]))
                .MinBy(pos => LevelOf(Me.Camp.Cells[pos]));
            Send(new FormationDeployReq { ID = hero, pos = free != Board.NoCell ? free : weakest });
        }
    }

    /// <summary>
    /// The strongest who strike from near stand in front, across from the middle of the enemies, and draw their blows: three of them, against
    /// shooters alone a single one. All others stand behind them, first those who shoot.
    /// </summary>
    void FaceTheEnemy()
    {
        var enemies = TableSet.ReadFormation(Tables.Stage(Me.Progress.Stage).Formation)
            .SelectMany((line, slot) => line.Where(id => id > 0).Select(id => (Id: id, Column: (slot - 1f) / SlotsACell)))
            .ToList();
        float middle = enemies.Average(enemy => enemy.Column);
        int held = enemies.TrueForAll(enemy => Board.IsSoldier(enemy.Id) && IsShooter(enemy.Id)) ? 1 : 3;

        var people = Me.Camp.Cells.Where(unit => unit > 0).OrderByDescending(StrengthOf).ToList();
        var front = people.Where(unit => !IsShooter(unit)).Take(held).ToList();
        var free = Enumerable.Range(0, Camp.CellCount).Where(Me.Board().IsOpen).OrderBy(RowOf).ThenBy(Aside).ToList();
        var behind = free.OrderBy(pos => RowOf(pos) == 0).ToList();
        foreach (long unit in front.Concat(people.Except(front).OrderByDescending(IsShooter)))
        {
            int pos = (front.Contains(unit) ? free : behind)[0];
            free.Remove(pos);
            behind.Remove(pos);
            if (Me.Camp.Cells[pos] == unit) continue;

            FormationGameData.I.ExchangeMatrixByPosId(Array.IndexOf(Me.Camp.Cells, unit), pos);
            game.Frames(2);
        }

        static int RowOf(int pos) => pos / Camp.BoardSide;
        float Aside(int pos) => MathF.Abs(pos % Camp.BoardSide - middle);
    }

    bool IsShooter(long unit) => Tables.Get<CArmy>(ArmyOf(unit)).AtkType == LongRange;

    /// <summary>By merge level; heroes before all.</summary>
    static int StrengthOf(long unit) => Board.IsHero(unit) ? int.MaxValue : LevelOf(unit);

    int ArmyOf(long unit) => Board.IsHero(unit) ? Tables.Get<CR8Hero>(Me.Heroes.Find(unit)!.cfgId).ArmyId : (int)unit;
}
