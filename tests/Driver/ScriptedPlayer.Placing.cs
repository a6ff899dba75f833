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

    /// <summary>Everybody stays where the game has put him. Only after a lost fight he does what the game advises, and tries again at once.</summary>
    AsTheyCome,

    /// <summary>The same people, moved to answer what stands on the other side.</summary>
    ByTheEnemy,
}

sealed partial class ScriptedPlayer
{
    const int SlotsACell = 3, LongRange = 2, Riders = 107, Surgeons = 111, Catapults = 106, Shieldbearers = 101, Bowmen = 102, FewPeople = 14;

    public Placing Placing { get; init; }

    /// <summary>Who leaves all as they come doesn't even do what the game advises after a loss.</summary>
    public bool IgnoresAdvice { get; init; }

    /// <summary>Of the moves that a way of placing asks for he makes only this share, the first ones.</summary>
    public float Diligence { get; set; } = 1;

    /// <summary>The advice after a loss that he follows before he fights, by its text.</summary>
    public string? Heeds { get; set; }

    /// <summary>What the game says to who has lost the present stage.</summary>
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
    /// With few people the heroes stand in front, across from the enemy, and draw the blows; without heroes the strongest who strike from near
    /// do, against shooters alone a single one. All others stand right behind, or far back where
    /// the enemy is strong on one side. With more, the weakest stand before those and take the first
    /// blows, and where the enemy is strong on one side, all others stay as far from there as they can. But surgeons are met by all together,
    /// and shieldbearers alone or with catapults in ranks. Against riders alone the strongest shooters stand in front, against riders and
    /// bowmen the heroes, against catapults alone the strongest of all, and so they do where every fourth is a rider. Where any riders come from
    /// one side, all but eight stay away from there.
    /// </summary>
    public void FaceTheEnemy()
    {
        const float Center = Camp.BoardSide / 2, OneSided = .7f;
        const int ManyRiders = 4;
        var enemies = TableSet.ReadFormation(Tables.Stage(Me.Progress.Stage).Formation)
            .SelectMany((line, slot) => line.Where(id => id > 0).Select(id => (Id: id, Column: (slot - 1f) / SlotsACell)))
            .ToList();
        bool isOneSided = MathF.Abs(enemies.Average(enemy => enemy.Column) - Center) > OneSided;
        var people = Me.Camp.Cells.Where(unit => unit > 0).OrderByDescending(StrengthOf).ToList();
        if (enemies.TrueForAll(enemy => IsOfKind(enemy.Id, Riders)) || enemies.TrueForAll(enemy => IsOfKind(enemy.Id, Catapults)))
        {
            StandStrongestFirst(shootersAhead: IsOfKind(enemies[0].Id, Riders));
            return;
        }

        bool areMany = people.Count > FewPeople;
        int riders = enemies.Count(enemy => IsOfKind(enemy.Id, Riders));
        if (areMany && isOneSided && riders > 0)
        {
            Place("m*8@1,1,0 a*@.5,-1,0");
            return;
        }

        bool isForHeroes = Board.IsHero(people[0])
            && (!areMany || (riders > 0 && enemies.TrueForAll(enemy => IsOfKind(enemy.Id, Riders) || IsOfKind(enemy.Id, Bowmen))));
        if (!isForHeroes && riders * ManyRiders >= enemies.Count)
        {
            StandStrongestFirst(shootersAhead: false);
            return;
        }

        if (enemies.Exists(enemy => IsOfKind(enemy.Id, Catapults)) || enemies.TrueForAll(enemy => IsOfKind(enemy.Id, Shieldbearers)))
        {
            StandInRanks();
            return;
        }

        var strikers = enemies.FindAll(enemy => !Board.IsSoldier(enemy.Id) || !IsShooter(enemy.Id));
        float middle = (areMany && strikers is not [] ? strikers : enemies).Average(enemy => enemy.Column);

        // Riders leave their place at once.
        int held = areMany ? 3 + people.Count / 6 : strikers is [] ? 1 : 3;
        var weakest = people.Where(Board.IsSoldier).Reverse().Take(areMany ? held : 0);
        var strongest = people.Where(unit => !IsShooter(unit) && !(areMany && IsOfKind(unit, Riders))).Take(held);
        long[] front = isForHeroes ? [.. people.Where(Board.IsHero)] : [.. weakest.Concat(strongest).Distinct()];

        var free = Enumerable.Range(0, Camp.CellCount).Where(Me.Board().IsOpen).OrderBy(RowOf).ThenBy(Aside).ToList();
        var others = free.Skip(front.Length);
        bool stayAway = areMany && MathF.Abs(middle - Center) > OneSided && !enemies.Exists(enemy => IsOfKind(enemy.Id, Surgeons));
        bool keepBack = isForHeroes && isOneSided;
        others = stayAway ? others.OrderByDescending(Aside).ThenByDescending(RowOf)
            : keepBack ? others.OrderByDescending(RowOf) : others.OrderBy(pos => RowOf(pos) == 0);
        Stand(front.Concat(people.Except(front).OrderByDescending(IsShooter)).Zip(free.Take(front.Length).Concat(others)));

        static int RowOf(int pos) => pos / Camp.BoardSide;
        float Aside(int pos) => MathF.Abs(pos % Camp.BoardSide - middle);
    }

    /// <summary>Drags one after the other where the hand on the level screen shows it, until that has no more to say.</summary>
    void HeedAdvice()
    {
        const int MostMoves = 30;
        for (int i = 0; i < MostMoves && Heeds != null && Dizi.PlacingAdvice.MoveFor(Heeds) is { Goal: { } goal } move; i++)
        {
            FormationGameData.I.ExchangeMatrixByPosId(move.Soldiers.posId, goal.posId);
            game.Frames(2);
        }
    }

    void StandStrongestFirst(bool shootersAhead) => Stand(
        Me.Camp.Cells.Where(unit => unit > 0).OrderByDescending(unit => shootersAhead && IsShooter(unit)).ThenByDescending(StrengthOf)
            .Zip(FrontToBack));

    /// <summary>The same people, from the front to the back in the order of their kinds.</summary>
    public void StandInRanks() => Stand(
        Me.Camp.Cells.Where(unit => unit > 0).OrderBy(RankOf).ThenByDescending(StrengthOf)
            .Zip(FrontToBack));

    /// <summary>The open cells, in each row from the middle on.</summary>
    IEnumerable<int> FrontToBack => Enumerable.Range(0, Camp.CellCount).Where(Me.Board().IsOpen)
        .OrderBy(pos => pos / Camp.BoardSide).ThenBy(pos => Math.Abs(pos % Camp.BoardSide - Camp.BoardSide / 2));

    /// <summary>
    /// In groups "whom*count@row,aside,middle", the strongest of each first: m strike from near, b shoot, h are heroes, r riders, s foot
    /// soldiers, a anybody; m- begins with the weakest. A group takes the free cells for which the sum of row, distance from the enemy's middle
    /// and distance from the own one is least, each with its weight.
    /// </summary>
    public void Place(string groups)
    {
        float middle = TableSet.ReadFormation(Tables.Stage(Me.Progress.Stage).Formation)
            .SelectMany((line, slot) => line.Where(id => id > 0).Select(_ => (slot - 1f) / SlotsACell)).Average();
        var free = Enumerable.Range(0, Camp.CellCount).Where(Me.Board().IsOpen).ToList();
        var people = Me.Camp.Cells.Where(unit => unit > 0).OrderByDescending(StrengthOf).ToList();
        List<(long, int)> places = [];
        foreach (string[] group in groups.Split(' ').Select(word => word.Split('*', '@')))
        {
            float[] weights = [.. group[2].Split(',').Select(float.Parse)];
            var chosen = people.Where(unit => group[0][0] switch
            {
                'm' => !IsShooter(unit),
                'b' => IsShooter(unit),
                'h' => Board.IsHero(unit),
                'r' => IsOfKind(unit, Riders),
                's' => Board.IsSoldier(unit) && !IsShooter(unit) && !IsOfKind(unit, Riders),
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
        float moves = Diligence * wanted.Count(place => Me.Camp.Cells[place.Pos] != place.Unit);
        foreach (var (unit, pos) in wanted)
        {
            int from = Enumerable.Range(0, Camp.CellCount).First(cell => Me.Camp.Cells[cell] == unit && !settled.Contains(cell));
            settled.Add(pos);
            if (from == pos) continue;
            if (moves-- <= 0) return;

            FormationGameData.I.ExchangeMatrixByPosId(from, pos);
            game.Frames(2);
        }
    }

    bool IsShooter(long unit) => Tables.Get<CArmy>(ArmyOf(unit)).AtkType == LongRange;

    static bool IsOfKind(long unit, int kind) => Board.IsSoldier(unit) && Tables.Get<CArmy>((int)unit).ArmyType == kind;

    /// <summary>By merge level; heroes before all.</summary>
    static int StrengthOf(long unit) => Board.IsHero(unit) ? int.MaxValue : LevelOf(unit);

    int ArmyOf(long unit) => Board.IsHero(unit) ? Tables.Get<CR8Hero>(Me.Heroes.Find(unit)!.cfgId).ArmyId : (int)unit;
}
