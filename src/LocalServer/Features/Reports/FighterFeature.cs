namespace LocalServer;

/// <summary>Describes those who are about to fight on the map: their strength in the fight, and how reports show them.</summary>
sealed class FighterFeature(World world, TableSet tables, PeopleFeature people, LineupStrengthFeature lineups, CityFeature cities)
{
    /// <summary>The properties that a report compares.</summary>
    static readonly int[] comparedBonuses = [TableSet.MoreDamage, TableSet.LessDamage];

    /// <summary>Describes a line-up in its current state. Must be called before it suffers losses.</summary>
    /// <param name="time">In milliseconds.</param>
    public Fighters Describe(Player player, Troop troop, Coord place, long time)
    {
        var heroes = player.Heroes.FindAll(troop.HeroIds);
        var info = Info(player.Id, lineups.PowerOf(player, troop, time), place, heroes.Select(Describe));

        var soldiers = troop.Soldiers.Where(kind => kind.Value > 0).Select(kind => new MCBLDSoldierStat
        {
            cfgID = TableSet.SoldierRow(kind.Key, player.Techs.CastleLevel),
            maxNum = (int)kind.Value,
        });

        var bonus = lineups.PropertiesOf(player, troop);
        var bonuses = comparedBonuses.Select(id => new ReportBuff
        {
            ID = id,
            BuffLocale = tables.Get<CBuffProperty>(id).Desc,
            Value = (int)bonus(id),
        });
        return new(lineups.SideOf(player, troop, time), [new(info, [.. soldiers], [.. bonuses])]);
    }

    /// <summary>Describes a player who defends, or any neighbour.</summary>
    /// <param name="time">In milliseconds.</param>
    public Fighters Describe(long ownerId, Defender defender, Coord place, long time)
    {
        if (defender.Troop is { } troop) return Describe(world.FindPlayer(ownerId)!, troop, place, time);

        var heroes = defender.Heroes.Select(hero => new MCBIHeroInfo
        {
            cfgID = hero.cfgId,
            lv = hero.level,
            star = hero.star,
            power = hero.power,
            combatPower = hero.combatPower,
        });
        var soldiers = defender.Heroes.Select(hero => SoldiersOf(hero, defender.Side.Kind));
        return new(defender.Side, [new(Info(ownerId, defender.Strength, place, heroes), [.. soldiers], [])]);
    }

    public static Fighters Describe(NpcTroopInfo monster, FightSide side, Coord place)
    {
        var info = new MCBITroopInfo
        {
            power = monster.power,
            combatPower = monster.combatPower,
            pos = place,
            heroes = [.. monster.heros.Select(hero => new MCBIHeroInfo { cfgID = hero.cfgID, lv = hero.level, star = hero.star })],
            owner = new() { typ = OwnerTypeNpcOwner, npcTroopCfgID = monster.npcTroopID, npcLevel = monster.level, pos = place },
        };
        var soldiers = monster.soldiers.Select(kind => new MCBLDSoldierStat { cfgID = kind.cfgID, maxNum = kind.maxNum });
        return new(side, [new(info, [.. soldiers], [])]);
    }

    MCBITroopInfo Info(long ownerId, long power, Coord place, IEnumerable<MCBIHeroInfo> heroes) => new()
    {
        power = int.CreateSaturating(power),
        combatPower = power,
        pos = place,
        heroes = [.. heroes],
        owner = Owner(people.FindPerson(ownerId)!.Info, place),
    };

    /// <param name="place">Where the line-up fought. Only used if its owner has no city.</param>
    MCBIPlayerInfo Owner(UnifyPlayerInfo info, Coord place) => new()
    {
        typ = OwnerTypePlayerOwner,
        playerID = info.ID,
        playerName = info.head.name,
        unionName = info.unionNickName,
        cityLv = info.cityLevel,
        pos = cities.PositionOf(info.ID) ?? place,
        icon = info.head.ToIcon(MailIconType.MailIconMail),
    };

    static MCBLDSoldierStat SoldiersOf(ScoutHeroInfo leader, int kind) =>
        new() { cfgID = TableSet.SoldierRow(Math.Max(1, kind), leader.level), maxNum = NeighbourMarchFeature.SoldiersAt(leader.level) };

    MCBIHeroInfo Describe(HeroData hero) => new()
    {
        cfgID = hero.cfgId,
        lv = hero.level,
        star = tables.StarsOf(hero),
        power = int.CreateSaturating(hero.power),
        combatPower = hero.power,
    };
}
