using Cfg;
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

    /// <summary>
    /// Everybody stays where the game has put him. Only after a lost fight does he do what the game advises, and try again at once.
    /// </summary>
    AsTheyCome,

    /// <summary>The same people, moved to answer what stands on the other side.</summary>
    ByTheEnemy,
}

sealed partial class ScriptedPlayer
{
    const int SlotsACell = 3, LastStageOfFew = 12;

    public Placing Placing { get; init; }

    /// <summary>A player who leaves all as they come doesn't even do what the game advises after a loss.</summary>
    public bool IgnoresAdvice { get; init; }

    /// <summary>How many moves he makes for one piece of advice.</summary>
    public int Patience { get; set; } = Dizi.UI.LevelPlacingGuide.MostMoves;

    /// <summary>The advice after a loss that he follows before he fights, by its text.</summary>
    public string? Heeds { get; set; }

    /// <summary>How often he has moved somebody because the game advised it.</summary>
    public int MovesHeeded { get; private set; }

    /// <summary>What the game says to a player who has lost the present stage.</summary>
    public string? AdviceHere => Dizi.UI.LevelPlacingGuide.AdviceFor(Me.Progress.Stage).Dialogue;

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
    /// Where riders come from one side, one hero alone meets them. Against bowmen the weakest stand beside the heroes and take the first
    /// blows. With many people his usual ranks are the answer to fire and surgeons, and to the rest what the game would advise after a
    /// loss.
    /// </summary>
    public void FaceTheEnemy()
    {
        Heeds = null;
        switch (AdviceHere)
        {
            case "Guide_lost_wing":
                Place("m*1@1,.3,0 a*@-1,0,.2");
                break;
            case "Guide_lost_storm" or "Guide_lost_heroes":
                int beside = FrontToBack.Count(pos => pos < Camp.BoardSide) - Me.Camp.Cells.Count(Board.IsHero);
                Place($"h*@1,0,.1 a-*{beside}@1,0,.1 a*@1,0,.1");
                break;
            case "Guide_lost_fire" or "Guide_lost_healers" when Me.Progress.Stage > LastStageOfFew:
                break;
            default:
                Heeds = AdviceHere;
                break;
        }
    }

    /// <summary>Drags one after the other where the hand on the level screen shows it.</summary>
    void HeedAdvice()
    {
        for (int i = 0; i < Patience && Heeds != null && Dizi.PlacingAdvice.MoveFor(Heeds) is { Goal: { } goal } move; i++)
        {
            MovesHeeded++;
            FormationGameData.I.ExchangeMatrixByPosId(move.Soldiers.posId, goal.posId);
            game.Frames(2);
        }
    }

    /// <summary>All on the board, the strongest first.</summary>
    IEnumerable<long> People => Me.Camp.Cells.Where(unit => unit > 0).OrderByDescending(StrengthOf);

    /// <summary>The same people, from the front to the back in the order of their kinds.</summary>
    public void StandInRanks() => Stand(
        Me.Camp.Cells.Where(unit => unit > 0).OrderBy(RankOf).ThenByDescending(StrengthOf)
            .Zip(FrontToBack));

    /// <summary>The open cells, in each row from the middle on.</summary>
    IEnumerable<int> FrontToBack => Enumerable.Range(0, Camp.CellCount).Where(Me.Board().IsOpen)
        .OrderBy(pos => pos / Camp.BoardSide).ThenBy(pos => Math.Abs(pos % Camp.BoardSide - Camp.BoardSide / 2));

    /// <summary>
    /// In groups "whom*count@row,aside,middle", the strongest of each first: m strike from near, b shoot, h are heroes, r riders, s foot
    /// soldiers, a anybody; m- begins with the weakest. A group takes the free cells for which the sum of row, distance from the enemy's
    /// middle and distance from his own is least, each with its weight.
    /// </summary>
    public void Place(string groups)
    {
        float middle = TableSet.ReadFormation(Tables.Stage(Me.Progress.Stage).Formation)
            .SelectMany((line, slot) => line.Where(id => id > 0).Select(_ => (slot - 1f) / SlotsACell)).Average();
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

    /// <summary>Puts everybody back.</summary>
    public void StandAs(long[] cells) => Stand(cells.Index().Where(cell => cell.Item > 0).Select(cell => (cell.Item, cell.Index)));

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

    bool IsShooter(long unit) => Tables.Get<CArmy>(ArmyOf(unit)).StrikesFromAfar;

    static bool IsOfKind(long unit, int kind) => Board.IsSoldier(unit) && Tables.Get<CArmy>((int)unit).ArmyType == kind;

    /// <summary>By merge level; heroes before all.</summary>
    static int StrengthOf(long unit) => Board.IsHero(unit) ? int.MaxValue : LevelOf(unit);

    int ArmyOf(long unit) => Board.IsHero(unit) ? Tables.Get<CR8Hero>(Me.Heroes.Find(unit)!.cfgId).ArmyId : (int)unit;
}
