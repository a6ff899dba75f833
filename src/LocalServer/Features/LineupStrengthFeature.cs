using Game.Config;

namespace LocalServer;

/// <summary>The abilities of a line-up on the map: how it fights, how much it carries, and how fast it gathers.</summary>
sealed class LineupStrengthFeature(TableSet tables, PropertyFeature properties)
{
    /// <summary>Ids of properties.</summary>
    const int LoadProperty = 51012, GatheringSpeedProperty = 51009;

    /// <summary>Requested before a march. The id is that of the line-up.</summary>
    public MarchPreparedAck Prepare(Player player, MarchPreparedReq request) =>
        player.Lineups.All.ElementAtOrDefault((int)request.troopId - 1) is { } troop
            ? new() { troopId = request.troopId, maxLoad = LoadOf(player, troop) }
            : new() { troopId = request.troopId, errCode = ErrCodeLineupIndexErr };

    public GetTroopHerosPropsAck ListBonuses(Player player, GetTroopHerosPropsReq request) =>
        player.Lineups.All.ElementAtOrDefault(request.lineupIndex) is { } troop
            ? new() { lineupIndex = request.lineupIndex, herosProps = BonusesOf(player, troop) }
            : new() { lineupIndex = request.lineupIndex, errCode = ErrCodeLineupIndexErr };

    public List<HeroData> HeroesOf(Player player, Troop troop) => [.. player.Heroes.FindAll(troop.HeroIds)];

    /// <summary>Returns the maximum number of soldiers, for each kind that one of the line-up's heroes leads.</summary>
    public Dictionary<int, long> SoldierLimits(Player player, Troop troop) => Worth(player, troop).Room;

    /// <summary>Returns how much the line-up's soldiers can carry home.</summary>
    public long LoadOf(Player player, Troop troop)
    {
        double bonus = PropertiesOf(player, troop)(LoadProperty) / 10_000;
        return (long)(troop.SoldierCount * tables.LoadOfSoldier(bonus));
    }

    /// <summary>Returns how much more the line-up can carry.</summary>
    public long RemainingLoadOf(Player player, March march) =>
        Math.Max(0, LoadOf(player, player.TroopOf(march)) - march.Load.Sum(load => load.Val));

    /// <summary>Returns the bonus on the line-up's gathering speed; 0.1 stands for 10 %.</summary>
    public double GatheringBonusOf(Player player, Troop troop)
    {
        var bonus = PropertiesOf(player, troop);
        return (bonus(GameConfig.AllianceGoldSpeedBuffId) + bonus(GameConfig.AllianceTerritoryGoldSpeedBuffId)
            + bonus(GameConfig.GatherGoldBuffSpeedUpId) + bonus(GatheringSpeedProperty)) / 10_000;
    }

    /// <summary>Returns the player's properties by id, including what the line-up's heroes add to each.</summary>
    public Func<int, double> PropertiesOf(Player player, Troop troop)
    {
        var own = properties.Of(player);
        var heroes = BonusesOf(player, troop);
        return id => own(id) + heroes.GetValueOrDefault(TableSet.PropertyByHero(id));
    }

    /// <summary>Returns what the skills and equipment of the line-up's heroes add to its properties.</summary>
    public Dictionary<int, double> BonusesOf(Player player, Troop troop) => HeroesOf(player, troop)
        .SelectMany(hero => tables.LineupBonuses(tables.RowOf(hero), hero.level, hero.equips))
        .GroupBy(bonus => bonus.Key, bonus => bonus.Value)
        .ToDictionary(property => property.Key, property => property.Sum());

    /// <summary>Returns the power that the client shows, and that counts on the map.</summary>
    public long PowerOf(Player player, Troop troop, long now) => (long)(FullPowerOf(player, troop) * (1 - troop.WoundsAt(now)));

    /// <summary>Returns the power without wounds.</summary>
    public long FullPowerOf(Player player, Troop troop) => Worth(player, troop).PowerWith(troop.Soldiers);

    /// <summary>
    /// Returns the line-up as one side of a fight. Its power determines its strength; its heroes determine whether it endures more or hits
    /// harder.
    /// </summary>
    /// <param name="time">In milliseconds.</param>
    public FightSide SideOf(Player player, Troop troop, long time)
    {
        var heroes = HeroesOf(player, troop);
        var bonus = PropertiesOf(player, troop);
        double power = (1 - troop.WoundsAt(time)) * Worth(player, troop).PowerWith(troop.Soldiers);
        var side = FightSide.OfPeople(power, heroes.Sum(hero => hero.hp), heroes.Sum(hero => hero.attack));
        return side with
        {
            Health = side.Health * (1 + bonus(TableSet.MoreHealth) / 10_000),
            Kind = troop.SoldierCount == 0 ? 0 : TableSet.LeadingKind(kind => troop.Soldiers.GetValueOrDefault(kind)),
            MoreDamage = TableSet.DrilledDamage(bonus, BondsOf(player)),
            LessDamage = bonus(TableSet.LessDamage) / 10_000,
        };
    }

    /// <summary>Returns the strength that the bonds of the camp add; 0.1 stands for 10 %.</summary>
    double BondsOf(Player player) => tables.BondBonus(player) / 10_000.0;

    LineupWorth Worth(Player player, Troop troop)
    {
        var leaders = HeroesOf(player, troop)
            .ConvertAll(hero => new Leader(tables.RowOf(hero).SoldiersType, hero.soldierLimit, hero.power));
        Func<int, double>? bonus = null;
        return new(leaders, player.DragonSoldiers, player.DragonPower, PowerOfSoldier);

        double PowerOfSoldier(int kind)
        {
            // Only sum the bonuses when they are needed. Callers who ask for the soldier limits don't need them.
            bonus ??= PropertiesOf(player, troop);
            return tables.SoldierPower(kind, bonus, tables.EvolutionBonus(player, kind), BondsOf(player));
        }
    }
}
