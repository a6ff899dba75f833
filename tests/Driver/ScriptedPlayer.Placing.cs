using Cfg;
using Cfg.G;
using Cfg.H;
using cspb;
using LocalServer;
using FormationGameData = Dizi.Game.Data.FormationGameData;

namespace Testing;

enum PlacementStyle
{
    /// <summary>The same ranks against every enemy.</summary>
    InRanks,

    /// <summary>
    /// All soldiers stay where the game has put them. After a lost fight, the player follows the game's advice and tries again.
    /// </summary>
    Unchanged,

    /// <summary>The same soldiers, rearranged to counter the enemy's formation.</summary>
    Adaptive,
}

sealed partial class ScriptedPlayer
{
    const int SlotsPerCell = 3, LastSmallArmyStage = 12;

    public PlacementStyle PlacementStyle { get; init; }

    /// <summary>With <see cref="PlacementStyle.Unchanged"/>, the player also ignores the game's advice after a loss.</summary>
    public bool IgnoresAdvice { get; init; }

    /// <summary>Maximum number of moves per piece of advice.</summary>
    public int MaxAdvisedMoves { get; set; } = Dizi.UI.LevelPlacementGuide.MaxMoves;

    /// <summary>Text key of the advice that the player follows before each fight; null for none.</summary>
    public string? AdviceToFollow { get; set; }

    /// <summary>How often the player has moved a soldier because of the game's advice.</summary>
    public int AdvisedMoves { get; private set; }

    /// <summary>Text key of the advice that the game gives after a loss at the current stage.</summary>
    public string? CurrentAdvice => Dizi.UI.LevelPlacementGuide.AdviceFor(Me.Progress.Stage).Dialogue;

    /// <summary>Merges with the button, and drops each hero on a free cell or on the weakest soldier.</summary>
    void MergeAndDeployHeroes()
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
    /// Places the soldiers to counter the enemy. If riders attack from one side, the strongest melee unit alone meets them. Against bowmen
    /// or a charge of the whole army, the weakest soldiers stand beside the heroes and take the first hits. A large army keeps its normal
    /// ranks against fire throwers and surgeons. In all other cases the player follows the advice that the game would give after a loss.
    /// </summary>
    public void AdaptToEnemy()
    {
        AdviceToFollow = null;
        switch (CurrentAdvice)
        {
            case "Guide_lost_wing":
                Place("m*1@1,.3,0 a*@-1,0,.2");
                break;
            case "Guide_lost_storm" or "Guide_lost_heroes":
                int beside = FrontToBack.Count(pos => pos < Camp.BoardSide) - Me.Camp.Cells.Count(Board.IsHero);
                Place($"h*@1,0,.1 a-*{beside}@1,0,.1 a*@1,0,.1");
                break;
            case "Guide_lost_fire" or "Guide_lost_healers" when Me.Progress.Stage > LastSmallArmyStage:
                break;
            default:
                AdviceToFollow = CurrentAdvice;
                break;
        }
    }

    /// <summary>Makes the moves that the hand on the level screen suggests, one after the other.</summary>
    void FollowAdvice()
    {
        for (int i = 0; i < MaxAdvisedMoves && AdviceToFollow is { } advice; i++)
        {
            if (Dizi.PlacementAdvice.MoveFor(advice) is not { Goal: { } goal } move) break;
            AdvisedMoves++;
            FormationGameData.I.ExchangeMatrixByPosId(move.Soldiers.posId, goal.posId);
            game.Frames(2);
        }
    }

    /// <summary>All units on the board, strongest first.</summary>
    IEnumerable<long> People => Me.Camp.Cells.Where(unit => unit > 0).OrderByDescending(StrengthOf);

    /// <summary>Arranges the same units from front to back in the order of their types.</summary>
    public void ArrangeInRanks() => Stand(
        Me.Camp.Cells.Where(unit => unit > 0).OrderBy(RankOf).ThenByDescending(StrengthOf)
            .Zip(FrontToBack));

    /// <summary>The unlocked cells from the first row on, each row from the middle outwards.</summary>
    IEnumerable<int> FrontToBack => Enumerable.Range(0, Camp.CellCount).Where(Me.Board().IsOpen)
        .OrderBy(pos => pos / Camp.BoardSide).ThenBy(pos => Math.Abs(pos % Camp.BoardSide - Camp.BoardSide / 2));

    /// <summary>
    /// Places the units in groups of the form "who*count@row,aside,middle", the strongest of each first. Who: m for melee, b for shooters,
    /// h for heroes, r for riders, s for other melee soldiers, a for all; with a minus sign, as in "a-", the weakest soldiers come first.
    /// Without a count, the group contains all remaining units. It takes the free cells with the lowest weighted sum of row, distance from
    /// the middle of the enemy and distance from the middle of the board.
    /// </summary>
    public void Place(string groups)
    {
        float middle = TableSet.ReadFormation(Tables.Stage(Me.Progress.Stage).Formation)
            .SelectMany((line, slot) => line.Where(id => id > 0).Select(_ => (slot - 1f) / SlotsPerCell)).Average();
        var free = Enumerable.Range(0, Camp.CellCount).Where(Me.Board().IsOpen).ToList();
        var people = People.ToList();
        List<(long, int)> places = [];
        foreach (string[] group in groups.Split(' ').Select(word => word.Split('*', '@')))
        {
            float[] weights = [.. group[2].Split(',').Select(float.Parse)];
            var chosen = people.Where(unit => group[0][0] switch
            {
                'm' => !IsShooter(unit),
                'b' => IsShooter(unit),
                'h' => Board.IsHero(unit),
                'r' => IsOfKind(unit, ArmyKind.Rider),
                's' => Board.IsSoldier(unit) && !IsShooter(unit) && !IsOfKind(unit, ArmyKind.Rider),
                _ => true,
            });
            if (group[0].EndsWith('-')) chosen = chosen.Reverse().OrderBy(Board.IsHero);
            var taken = chosen.Take(group[1] == "" ? 99 : int.Parse(group[1])).ToList();
            foreach (long unit in taken)
            {
                int pos = free.MinBy(pos => weights[0] * (pos / Camp.BoardSide) + weights[1] * MathF.Abs(pos % Camp.BoardSide - middle)
                    + weights[2] * MathF.Abs(pos % Camp.BoardSide - Camp.BoardSide / 2));
                free.Remove(pos);
                people.Remove(unit);
                places.Add((unit, pos));
            }
        }

        Stand(places);
    }

    /// <summary>Restores a previous arrangement.</summary>
    public void RestoreFormation(long[] cells) => Stand(cells.Index().Where(cell => cell.Item > 0).Select(cell => (cell.Item, cell.Index)));

    void Stand(IEnumerable<(long Unit, int Pos)> places)
    {
        HashSet<int> settled = [];
        var wanted = places.ToList();
        foreach (var (unit, pos) in wanted)
        {
            int from = Enumerable.Range(0, Camp.CellCount).First(cell => Me.Camp.Cells[cell] == unit && !settled.Contains(cell));
            settled.Add(pos);
            if (from == pos) continue;

            FormationGameData.I.ExchangeMatrixByPosId(from, pos);
            game.Frames(2);
        }
    }

    bool IsShooter(long unit) => Tables.Get<CArmy>(ArmyOf(unit)).IsRanged;

    static bool IsOfKind(long unit, int kind) => Board.IsSoldier(unit) && Tables.Get<CArmy>((int)unit).ArmyType == kind;

    /// <summary>The merge level; heroes rank above all soldiers.</summary>
    static int StrengthOf(long unit) => Board.IsHero(unit) ? int.MaxValue : LevelOf(unit);

    int ArmyOf(long unit) => Board.IsHero(unit) ? Tables.Get<CR8Hero>(Me.Heroes.Find(unit)!.cfgId).ArmyId : (int)unit;
}
