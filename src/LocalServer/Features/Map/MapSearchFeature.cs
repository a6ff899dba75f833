namespace LocalServer;

/// <summary>Finds monsters, rally monsters and resource points for a player, near their city.</summary>
sealed class MapSearchFeature(World world, TableSet tables, WildFeature wild)
{
    /// <summary>In milliseconds: anything that disappears sooner isn't returned, as players need some time to send a line-up.</summary>
    const long MinRemainingTime = 60_000;

    static readonly TimeSpan foundMonsterLifetime = TimeSpan.FromMinutes(30);

    /// <summary>
    /// Returns the nearest results of this kind and level that are unoccupied and that the player isn't marching to. If there is no such
    /// monster, a new one is placed.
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
        return Search(player, band, level, thing => thing.Level == level && IsOfKind(thing), cacheTime: search.ResetTime);

        bool IsOfKind(WildThing thing) => thing.IsPoint ? tables.Get<CR8Gather>(thing.Row).Group == group : thing.Row == row;
    }

    /// <summary>
    /// Handles a search that specifies the exact rows: those of points, or those of monsters with two more digits for the level.
    /// </summary>
    SearchMapUnitAck Search(Player player, CSearch search)
    {
        int? band = tables.Find<CNpcTroop>(search.NpcId[0])?.ClassId;
        return Search(player, band, search.Lvl, thing => search.NpcId.Contains(RowWithLevel(thing)));

        static int RowWithLevel(WildThing thing) => thing.IsPoint ? thing.Row : thing.Row * 100 + thing.Level;
    }

    /// <param name="band">The band of monsters; null for resource points.</param>
    /// <param name="cacheTime">In milliseconds: how long the client reuses these results for the same search before it asks again.</param>
    SearchMapUnitAck Search(Player player, int? band, int level, Predicate<WildThing> isWanted, int cacheTime = 0)
    {
        const int maxResults = 5;
        if (player.City.Place is not { } home) return ErrCodeCityNotFound;

        // Some points are rare, and a distant one is better than none.
        int[] circles = band != null ? [120] : [120, 300, 700];
        var searched = circles.Select(circle => wild.FindNear(home, circle, IsFree).Take(maxResults).ToList());
        var found = searched.FirstOrDefault(near => near is not []) ?? [];
        if (found is [] && band != null && tables.MonsterPower(band.Value, level) > 0)
        {
            int distance = world.Random.Next(30, 60);
            if (wild.Place(home, distance, band.Value, level, foundMonsterLifetime) is { } placed) found.Add(placed);
        }

        return new() { results = found.ConvertAll(thing => new SearchResult { ID = thing.Id, coord = thing.Place }) };

        bool IsFree(WildThing thing)
        {
            if (thing.Visitor != null || thing.Deadline < world.NowMilliseconds + cacheTime + MinRemainingTime) return false;
            if (!isWanted(thing) || !CanUse(thing)) return false;

            // If the player has sent a line-up there, the next search is for the next line-up.
            return !player.Marches.All.Exists(march => march.Order.TargetId == thing.Id);
        }

        bool CanUse(WildThing thing) => !thing.IsPoint || WildFeature.CanUse(player, tables.Get<CR8Gather>(thing.Row));
    }
}
