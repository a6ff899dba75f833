using Cfg;
using Game.Config;

namespace LocalServer;

/// <summary>What stands behind a city's walls, by the same rules for players and neighbours.</summary>
sealed class DefenceFeature(
    World world, TableSet tables, NeighbourFeature neighbours, LineupStrengthFeature lineups, AssetFeature assets, CityFeature cities,
    PropertyFeature properties)
{
    /// <summary>The share of one line-up in all that a neighbour's heroes have.</summary>
    public const double ShareOfLineup = .4;

    /// <summary>The share of a player's store that an attack takes at most.</summary>
    const double ShareOfLoot = .1;

    /// <summary>The row tells for how many minutes somebody would have to gather what an attack on a neighbour brings.</summary>
    const int MinutesOfGatheringRow = 1201;

    /// <summary>The row tells after how many attacks in a day neighbours hide most of what they have.</summary>
    public const int RaidsOfDayRow = 1202;

    /// <summary>The share that they don't hide then.</summary>
    const double NotHidden = .2;

    /// <summary>How much of each good is safe in a player's castle for each of its levels.</summary>
    const int SafePerCastleLevel = 1000;

    /// <summary>
    /// What attacks can take, the stage from which somebody has it, and the property that keeps some of it safe. Gold they never take,
    /// since the board needs it.
    /// </summary>
    static readonly (int Asset, int Stage, int KeptSafeBy)[] goods =
    [
        (CfgConst.FoodId, 13, GameConfig.PROP_PROTECT_FARM),
        (CfgConst.WoodId, 28, GameConfig.PROP_PROTECT_WOOD),
        (CfgConst.CrystalId, 34, GameConfig.PROP_PROTECT_CRYSTAL),
    ];

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        sum.Add(GameConfig.PROP_PROTECT_GOLD, tables.Get<CVm>(CfgConst.GoldId).MaxOwn);
        foreach (var good in goods) sum.Add(good.KeptSafeBy, SafePerCastleLevel * player.Techs.CastleLevel);
    }

    /// <summary>The strongest line-up at home.</summary>
    /// <param name="time">In milliseconds.</param>
    public Defender Of(long personId, long time)
    {
        if (neighbours.Find(personId) is { } neighbour) return Of(neighbour, time);

        var player = world.FindPlayer(personId)!;
        var troop = player.Lineups.All.Where(troop => troop.IsAtHome && troop.SoldierCount > 0)
            .MaxBy(troop => lineups.PowerOf(player, troop, time));
        return troop == null ? new(0, new FightSide(0, 0), []) : Of(player, troop, time);
    }

    Defender Of(Neighbour neighbour, long time)
    {
        var moment = DateTimeOffset.FromUnixTimeMilliseconds(time);
        double fit = 1 - cities.StateOf(neighbour.Id).WoundsAt(time);
        long strength = (long)(fit * ShareOfLineup * neighbour.PowerAt(moment).Heroes);
        int power = int.CreateSaturating(strength);
        var leader = new ScoutHeroInfo
        {
            cfgId = neighbour.Head.heroID,
            star = 1,
            level = neighbour.StageAt(moment),
            combatPower = strength,
            power = power,
        };
        return new(strength, FightSide.OfMonster(power, KindOf(neighbour)), [leader]);
    }

    /// <summary>A line-up wherever it is.</summary>
    /// <inheritdoc cref="Of(long, long)"/>
    public Defender Of(Player player, Troop troop, long time)
    {
        var heroes = lineups.HeroesOf(player, troop).Select(Describe);
        return new(lineups.PowerOf(player, troop, time), lineups.SideOf(player, troop, time), [.. heroes]) { Troop = troop };
    }

    /// <summary>A neighbour's troops that are out, as strong as they are there.</summary>
    /// <inheritdoc cref="Of(long, long)"/>
    public Defender ArmyOf(long neighbourId, long strength, long time)
    {
        var atHome = Of(neighbourId, time);
        return atHome with { Strength = strength, Side = FightSide.OfMonster(int.CreateSaturating(strength), atHome.Side.Kind) };
    }

    /// <summary>The kind of a neighbour's soldiers, which is that of the hero who leads them.</summary>
    public int KindOf(Neighbour neighbour) => Math.Max(1, tables.Find<CR8Hero>(neighbour.Head.heroID)?.SoldiersType ?? 1);

    /// <summary>What an attack would take now.</summary>
    /// <param name="raider">Null for neighbours, who attack only players.</param>
    public List<Amount> LootOf(Player? raider, long personId)
    {
        if (neighbours.Find(personId) is { } neighbour)
            return OpenStoreOf(neighbour, raider);

        var player = world.FindPlayer(personId)!;
        var bonus = properties.Of(player);
        var loot = goods.Select(good => Loot(good.Asset, Unsafe(good.Asset, good.KeptSafeBy)));
        return [.. loot.Where(good => good.Val > 0)];

        long Unsafe(int asset, int keptSafeBy) => player.Assets[AssetType.Vm, asset] - (long)bonus(keptSafeBy);

        static Amount Loot(int asset, long store) => new(AssetType.Vm, asset, (long)(ShareOfLoot * store));
    }

    /// <summary>
    /// What an attack on a neighbour brings: of each good that both have by now, the same part of what the points of his stage hold. Who
    /// can't use wood yet takes more food: else strong neighbours would be worth less to him than weak ones.
    /// </summary>
    List<Amount> OpenStoreOf(Neighbour neighbour, Player? raider)
    {
        int stage = neighbour.StageAt(world.Time);
        int reachedByBoth = raider == null ? stage : Math.Min(stage, raider.Progress.Stage - 1);
        int[] held = [.. goods.Where(good => reachedByBoth >= good.Stage).Select(good => good.Asset)];

        double share = raider != null && AreWarnedOf(raider) ? NotHidden : 1;
        double milliseconds = share * 60_000 * tables.Get<CR8Config>(MinutesOfGatheringRow).Val;
        double millisecondsForEach = milliseconds / held.Length;

        int level = Math.Max(1, TableSet.PointLevelAt(stage));
        var points = tables.All<CR8Gather>().Where(point => point.Level == level);
        var yields = points.Select(point => point.Yield[0]).Where(good => held.Contains(good.Id));
        return [.. yields.Select(good => new Amount(good.Typ, good.Id, (long)(millisecondsForEach * good.Val)))];
    }

    bool AreWarnedOf(Player raider) => raider.RaidsToday.Count >= tables.Get<CR8Config>(RaidsOfDayRow).Val;

    /// <summary>
    /// Takes as much of the loot as can be carried, of each kind the same share. A neighbour's store is full again when his shield ends.
    /// </summary>
    /// <inheritdoc cref="LootOf"/>
    public List<Amount> Plunder(Player? raider, long personId, long room)
    {
        var loot = LootOf(raider, personId);
        double share = Math.Min(1, room / (double)Math.Max(1, loot.Sum(good => good.Val)));
        List<Amount> taken = loot.ConvertAll(good => good.Part(share)).FindAll(good => good.Val > 0);
        if (!neighbours.Has(personId))
            assets.Pay(world.FindPlayer(personId)!, taken);
        else if (raider != null)
            CountRaid(raider);
        return taken;
    }

    void CountRaid(Player raider)
    {
        bool wereWarned = AreWarnedOf(raider);
        raider.RaidsToday.Count++;
        if (!wereWarned && AreWarnedOf(raider)) raider.Send(new ErrCodeNtf { err = ErrCodeStoresHidden });
    }

    /// <summary>Takes the shield of a player who turns against another one. He can't put one up for a while.</summary>
    public void BreakShield(Player player)
    {
        const int waitingRow = 10134008;
        long wait = (long)tables.Get<CConstConfig>(waitingRow).Val * 1000;
        cities.Change(player.Id, state => state with { ShieldEnd = 0, NoShieldUntil = player.NowMilliseconds + wait });
    }

    ScoutHeroInfo Describe(HeroData hero) => new()
    {
        cfgId = hero.cfgId,
        star = tables.StarsOf(hero),
        level = hero.level,
        combatPower = hero.power,
        power = int.CreateSaturating(hero.power),
    };
}

/// <summary>How many neighbours a player has robbed in a day.</summary>
sealed class RaidDay : DailySection
{
    public int Count { get; set; }
}

static class RaidSection
{
    extension(Player player)
    {
        public RaidDay RaidsToday => player.Today<RaidDay>();
    }
}

/// <param name="Strength">The strength that the strip shows.</param>
sealed record Defender(long Strength, FightSide Side, List<ScoutHeroInfo> Heroes)
{
    /// <summary>The line-up that defends; null for a neighbour, and for a player who has nobody at home.</summary>
    public Troop? Troop { get; init; }
}
