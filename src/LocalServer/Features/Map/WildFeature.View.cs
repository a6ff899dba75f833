namespace LocalServer;

// How players see monsters and resource points.
sealed partial class WildFeature
{
    public void OnLooking(Player player, Looking looking)
    {
        if (looking.View.Area is not { } area || looking.ShowsOnlyBuildings) return;

        foreach (var thing in In(area))
        {
            if (thing.IsPoint && !CanUse(player, tables.Get<CR8Gather>(thing.Row))) continue;
            if (looking.CanSee(thing.Id, thing.Type, Side.Stranger, thing.Place)) looking.Add(Record(thing));
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        if (Find(search.Id) is { } thing) search.Found = Record(thing);
    }

    public EntityInfo Record(WildThing thing) => new()
    {
        ID = thing.Id,
        type = thing.Type,
        position = new PositionInfo { position = thing.Place },
        owner = OwnerOf(thing),
        property = thing.IsPoint
            ? new PropertyUnion { npcGather = PointRecord(thing) }
            : new PropertyUnion { npcTroop = MonsterRecord(thing) },
    };

    /// <summary>A resource point belongs to the player who is gathering there, and everything else to nobody.</summary>
    OwnerInfo OwnerOf(WildThing thing)
    {
        if (thing is { IsPoint: true, Visitor: { } visitor } && world.TryFindPlayer(visitor.PlayerId) is { } gatherer)
            return cities.OwnerOf(gatherer);

        return new()
        {
            type = OwnerTypeNpcOwner,
            icon = new Icon { iconType = MailIconType.MailIconNpcTroop, cfgID = thing.Row },
        };
    }

    public NpcTroopInfo MonsterRecord(WildThing monster)
    {
        var band = tables.Get<CR8NpcTroopClass>(monster.Row);
        int power = PowerOf(monster, Now);
        int soldiers = 100 + 10 * monster.Level;
        return new()
        {
            npcTroopID = monster.Row,
            level = monster.Level,
            power = power,
            combatPower = power,
            deadline = monster.Deadline,
            recoverStamp = monster.Lost > 0 ? monster.HurtAt / 1000 : 0,
            battleInfo = new BattleInfo { inBattle = monster.Visitor != null, target = monster.Visitor?.MarchId ?? 0 },
            soldiers =
            [
                new TroopSoldier { cfgID = TableSet.SoldierRow(band.NPCType, monster.Level), curNum = soldiers, maxNum = soldiers },
            ],
            heros = [.. band.LeaderComposition.Select(leader => new TroopHero { cfgID = leader.Id, star = 1, level = monster.Level })],
        };
    }

    NpcGatherInfo PointRecord(WildThing point)
    {
        Amount content = tables.Get<CR8Gather>(point.Row).Resource[0];
        return new()
        {
            npcGatherID = point.Row,
            deadline = point.Deadline,
            troopID = point.Visitor?.MarchId ?? 0,
            remains = [content with { Val = content.Val - point.Taken }],
        };
    }
}
