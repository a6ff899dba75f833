using Cfg;
using Game.Config;

namespace LocalServer;

/// <summary>
/// Builds the armies in the arena. Each neighbour has their own mixture of heroes and soldiers, with the strength that the caller asks for.
/// </summary>
sealed class ArenaArmyFeature(TableSet tables, PowerFeature power)
{
    /// <summary>Id of a neighbour's first hero. The ids of the others follow it.</summary>
    const long FirstHero = CArmy.LastId + 1;

    /// <summary>Represents heroes among the kinds of soldiers.</summary>
    const int HeroKind = 0;

    /// <summary>Kinds of soldiers in the order of their places, from front to back.</summary>
    static readonly int[] placementOrder =
    [
        ArmyKind.Shield, HeroKind, ArmyKind.Rider, ArmyKind.Surgeon, ArmyKind.Fire, ArmyKind.Archer, ArmyKind.Catapult,
    ];

    /// <summary>Cached powers of heroes without equipment, since the same few are needed again and again.</summary>
    readonly Dictionary<(int Row, int Level), long> heroPowers = [];

    /// <summary>All heroes except symbionts, each with the number of stars they start with.</summary>
    readonly CR8Hero[] heroes =
    [
        .. tables.All<CR8Hero>()
            .Where(row => row.SoldiersSymbiosis != 1)
            .OrderBy(row => row.StarRating)
            .DistinctBy(row => row.MutexId),
    ];

    /// <summary>
    /// Returns the highest power of soldiers that the player has ever had on the board, with their best heroes. That way, clearing the
    /// board doesn't lead to weaker opponents.
    /// </summary>
    public ArmyStrength StrengthOf(Player player) =>
        new(power.HighestOf(player, PowerConst.SOLDIER_POWER), TeamOf(player).Sum(hero => hero.advPower));

    /// <summary>
    /// Returns the strongest heroes who can be on a board together. Bound symbionts are left out: they could only replace their partner,
    /// and are about as strong.
    /// </summary>
    public IEnumerable<HeroData> TeamOf(Player player) =>
        player.Heroes.All.Where(hero => hero.SymbiontMajor == 0)
            .GroupBy(hero => tables.RowOf(hero).ArmyId)
            .Select(same => same.MaxBy(hero => hero.advPower)!)
            .OrderByDescending(hero => hero.advPower)
            .Take(tables.HeroSlots(player.Progress.Era));

    /// <summary>Returns the power of a defence as it stands.</summary>
    public ArmyStrength StrengthOf(ArenaArmy army)
    {
        var points = tables.SoldierPoints(army.Castle);
        var soldierRows = army.Cells.Where(Board.IsSoldier).Select(id => tables.Get<CArmy>((int)id));
        long soldiers = soldierRows.Sum(row => (long)points[row.Quality - 1]);
        return new(soldiers, army.Heroes.Values.Sum(hero => hero.power));
    }

    /// <summary>Returns a player's saved defence.</summary>
    public ArenaArmy DefenceOf(Player player)
    {
        long[] cells = [.. player.Board(BattleformationTp.BftDefense).Cells];
        var placed = player.Heroes.FindAll(cells);
        return new(cells, placed.ToDictionary(hero => hero.heroId, Describe), player.Techs.CastleLevel);
    }

    /// <param name="stage">Determines the open cells, the kinds of soldiers and the number of heroes.</param>
    public ArenaArmy Of(Neighbour neighbour, ArmyStrength strength, int stage, int castle)
    {
        int era = tables.EraOfStage(stage);
        int[] cells = [.. OpenCells(stage, era)];
        var team = TeamOf(neighbour, tables.HeroSlots(era), strength.Heroes);

        var kinds = KindsOf(neighbour, stage, cells.Length - team.Count);
        var soldiers = AssignLevels(neighbour, kinds, strength.Soldiers, castle);
        return new(ArrangeUnits(soldiers, team.Keys, cells), team, castle);
    }

    /// <summary>Places an army on the board, with the units that can take hits in front and the ranged ones at the back.</summary>
    public static long[] ArrangeUnits(IEnumerable<CArmy> soldiers, IEnumerable<long> heroes, IEnumerable<int> cells)
    {
        var units = soldiers.Select(card => (Id: (long)card.Id, Kind: card.ArmyType))
            .Concat(heroes.Select(id => (Id: id, Kind: HeroKind)))
            .OrderBy(unit => Array.IndexOf(placementOrder, unit.Kind));

        // Fill each row from the middle.
        const int middle = Camp.BoardSide / 2;
        var places = cells.OrderBy(pos => pos / Camp.BoardSide).ThenBy(pos => Math.Abs(pos % Camp.BoardSide - middle));

        long[] board = new long[Camp.CellCount];
        foreach (var (unit, pos) in units.Zip(places)) board[pos] = unit.Id;
        return board;
    }

    IEnumerable<int> OpenCells(int stage, int era) =>
        Enumerable.Range(0, Camp.CellCount).Where(pos => tables.IsCellOpen(pos / Camp.BoardSide, pos % Camp.BoardSide, stage, era));

    /// <summary>Returns a neighbour's best hero and others of their choice, with the strength divided evenly among them.</summary>
    Dictionary<long, DefenseCampHeroInfo> TeamOf(Neighbour neighbour, int places, long strength)
    {
        int best = tables.Find<CR8Hero>(neighbour.Head.heroID)?.ArmyId ?? 0;
        var chosen = heroes
            .OrderByDescending(row => row.ArmyId == best)
            .ThenBy(row => neighbour.Dice("arena hero", row.ArmyId))
            .Take(places);
        return chosen.Index().ToDictionary(hero => FirstHero + hero.Index, hero => CreateHero(hero.Item, strength / places));
    }

    /// <summary>
    /// Returns the hero at the first level that is strong enough, or else the highest one, with attack, health and power adjusted to that
    /// strength.
    /// </summary>
    DefenseCampHeroInfo CreateHero(CR8Hero row, long strength)
    {
        HeroData hero = new() { cfgId = row.Id };
        for (int star = row.StarRating; star <= tables.MaxStar(row); star++)
        {
            hero.cfgId = tables.HeroAtStar(row, star);
            if (PowerOf(hero.cfgId, tables.MaxLevelOf(hero)) >= strength) break;
        }

        hero.level = LevelFor(hero, strength);
        hero.UpdateStats(tables);

        double share = strength / (double)Math.Max(1, hero.advPower);
        hero.attack = (long)(share * hero.attack);
        hero.hp = (long)(share * hero.hp);
        hero.advPower = strength;
        return Describe(hero);
    }

    /// <summary>Returns the first level at which the hero is strong enough, or else the highest one.</summary>
    int LevelFor(HeroData hero, long strength)
    {
        int low = 1, high = tables.MaxLevelOf(hero);
        while (low < high)
        {
            int middle = (low + high) / 2;
            if (PowerOf(hero.cfgId, middle) >= strength)
                high = middle;
            else
                low = middle + 1;
        }

        return low;
    }

    long PowerOf(int row, int level)
    {
        if (heroPowers.TryGetValue((row, level), out long cached)) return cached;

        long power = tables.AttributesOf(tables.Get<CR8Hero>(row), level).Power;
        heroPowers[(row, level)] = power;
        return power;
    }

    /// <summary>
    /// Chooses a neighbour's kinds of soldiers to suit their taste. About a third are shields, and only a few are surgeons.
    /// </summary>
    List<CArmy> KindsOf(Neighbour neighbour, int stage, int count)
    {
        var cardsByType = tables.DrawKinds(stage).Card1.Select(tables.Get<CArmy>).ToDictionary(card => card.ArmyType);
        int shields = (int)Math.Round(count * (.25 + .12 * neighbour.Dice("arena shields")));
        int surgeons = (int)Math.Round(count * .12 * neighbour.Dice("arena surgeons"));

        List<CArmy> kinds = [.. Enumerable.Repeat(cardsByType[ArmyKind.Shield], shields)];
        if (cardsByType.TryGetValue(ArmyKind.Surgeon, out var surgeon))
            kinds.AddRange(Enumerable.Repeat(surgeon, surgeons));

        CArmy[] fighters = [.. cardsByType.Values.Where(card => card.ArmyType is not (ArmyKind.Shield or ArmyKind.Surgeon))];
        kinds.AddRange(Mix(neighbour, fighters, count - kinds.Count));
        return kinds;
    }

    /// <summary>The more the neighbour likes a kind, the more of it they have.</summary>
    static IEnumerable<CArmy> Mix(Neighbour neighbour, CArmy[] fighters, int count)
    {
        double[] taste = [.. fighters.Select(card => .4 + neighbour.Dice("arena taste", card.ArmyType))];
        int[] placed = new int[fighters.Length];
        for (int i = 0; i < count; i++)
        {
            int next = Enumerable.Range(0, fighters.Length).MaxBy(index => taste[index] / (placed[index] + 1));
            placed[next]++;
            yield return fighters[next];
        }
    }

    /// <summary>
    /// Gives each card a merge level, so that all of them together come close to the strength. Some cards are ahead of the others.
    /// </summary>
    CArmy[] AssignLevels(Neighbour neighbour, List<CArmy> kinds, long strength, int castle)
    {
        var points = tables.SoldierPoints(castle);
        var order = Enumerable.Range(0, kinds.Count).OrderBy(index => neighbour.Dice("arena card", index)).ToArray();
        var cards = new CArmy[kinds.Count];
        double left = strength;
        foreach (var (turn, index) in order.Index())
        {
            // The last card makes up for the deviations of the others.
            int cardsLeft = kinds.Count - turn;
            double ahead = cardsLeft == 1 ? 1 : .75 + .8 * neighbour.Dice("arena level", index);
            double target = Math.Max(1, ahead * left / cardsLeft);
            int level = Enumerable.Range(1, points.Count).MinBy(next => Math.Abs(Math.Log(points[next - 1] / target)));

            left -= points[level - 1];
            cards[index] = tables.Get<CArmy>(kinds[index].IdAtLevel(level));
        }

        return cards;
    }

    static DefenseCampHeroInfo Describe(HeroData hero) => new()
    {
        CfgID = hero.cfgId,
        Level = hero.level,
        atk = hero.attack,
        def = hero.defense,
        hp = hero.hp,
        power = hero.advPower,
    };
}

/// <summary>The power of an army, divided into soldiers and heroes.</summary>
readonly record struct ArmyStrength(long Soldiers, long Heroes)
{
    public long Total => Soldiers + Heroes;

    public static ArmyStrength operator *(ArmyStrength strength, double factor) =>
        new((long)(factor * strength.Soldiers), (long)(factor * strength.Heroes));
}

/// <summary>An army on the board of the arena.</summary>
/// <param name="Cells">An army id, a key of <paramref name="Heroes"/> or 0 for each cell.</param>
sealed record ArenaArmy(long[] Cells, Dictionary<long, DefenseCampHeroInfo> Heroes, int Castle);
