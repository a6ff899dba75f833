namespace LocalServer;

/// <summary>Finds monsters, rallies' monsters and points to gather at for a player, near his city.</summary>
sealed class MapSearchFeature(World world, TableSet tables, WildFeature wild)
{
    /// <summary>In milliseconds: how long a player may look at what was found before he sends somebody. What leaves sooner isn't found.</summary>
    const long TimeToLook = 60_000;

    static readonly TimeSpan stayOfFound = TimeSpan.FromMinutes(30);

    /// <summary>
    /// The nearest of that kind and level to which nobody is going. If there is none, one comes, since nobody likes to search in vain.
    /// </summary>
    public SearchMapUnitAck Search(Player player, SearchMapUnitReq request)
    {
        if (tables.Find<CSearch>(request.searchID) is { NpcId: [_, ..] } exact) return Search(player, exact);
        if (tables.Find<CR8Search>(request.searchID) is not { } search) return ErrCodeErrSearchCfgID;

        const int monsters = 1, rallies = 3;
        int level = search.Type switch
        {
            monsters => request.level + tables.MergeLevelAt(player.Techs.CastleLevel),
            rallies => Math.Min(request.level, TableSet.RallyLevelAt(player.Progress.Stage)),
            _ => request.level,
        };

        int row = search.SearchId;
        int? band = tables.Find<CR8NpcTroopClass>(row)?.Id;
        int group = tables.Find<CR8Gather>(row)?.Group ?? 0;
        return Search(player, band, level, thing => thing.Level == level && IsOfKind(thing), kept: search.ResetTime);

        bool IsOfKind(WildThing thing) => thing.IsPoint ? tables.Get<CR8Gather>(thing.Row).Group == group : thing.Row == row;
    }

    /// <summary>A search that names the very rows: a point's own, or a monster's with two digits for its level.</summary>
    SearchMapUnitAck Search(Player player, CSearch search)
    {
        int? band = tables.Find<CNpcTroop>(search.NpcId[0])?.ClassId;
        return Search(player, band, search.Lvl, thing => search.NpcId.Contains(RowWithLevel(thing)));

        static int RowWithLevel(WildThing thing) => thing.IsPoint ? thing.Row : thing.Row * 100 + thing.Level;
    }

    /// <param name="band">The band of monsters; null for points where one gathers.</param>
    /// <param name="kept">For how many milliseconds the same search goes on to the next that was found, without asking anew.</param>
    SearchMapUnitAck Search(Player player, int? band, int level, Predicate<WildThing> isWanted, int kept = 0)
    {
        const int most = 5;
        if (player.City.Place is not { } home) return ErrCodeCityNotFound;

        // Some points are rare. A long way is better than none.
        int[] circles = band != null ? [120] : [120, 300, 700];
        var searched = circles.Select(circle => wild.Near(home, circle, IsFree).Take(most).ToList());
        var found = searched.FirstOrDefault(near => near is not []) ?? [];
        if (found is [] && band != null && tables.MonsterPower(band.Value, level) > 0)
        {
            int distance = world.Random.Next(30, 60);
            if (wild.Place(home, distance, band.Value, level, stayOfFound) is { } placed) found.Add(placed);
        }

        return new() { results = found.ConvertAll(thing => new SearchResult { ID = thing.Id, coord = thing.Place }) };

        bool IsFree(WildThing thing)
        {
            if (thing.Visitor != null || thing.Deadline < world.NowMilliseconds + kept + TimeToLook) return false;
            if (!isWanted(thing) || !CanUse(thing)) return false;

            // With several line-ups out, the next search is for the next one.
            return !player.Marches.All.Exists(march => march.Order.TargetId == thing.Id);
        }

        bool CanUse(WildThing thing) => !thing.IsPoint || WildFeature.CanUse(player, tables.Get<CR8Gather>(thing.Row));
    }
}
