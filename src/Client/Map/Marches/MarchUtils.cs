using Skeln.Map.Geo;
using Skeln.Map.Nav;
using Amount = Cfg.ConstConfig.CValTypId_isi;

namespace Logic;

/// <summary>Calculates path, travel time, price and chances of a march. The travel time matches the server's.</summary>
public static class MarchUtils
{
    /// <summary>Text key of the message that it is too late to join a rally.</summary>
    public const string RallyClosedKey = "ERRCODE_rallywaitingcannotjoin";

    /// <summary>Text key of the message that troops can't stand at the destination.</summary>
    public const string NoPathKey = "ERRCODE_nomarchpath";

    /// <summary>Colours for the chances in a fight, from hopeless to easy.</summary>
    static readonly Color[] compRateColor =
    [
        Color.Parse("#FF8C8C"), Color.Parse("#F6D478"), Color.White, Color.Parse("#25FFE8"), Color.Parse("#25FFE8"),
    ];

    /// <summary>
    /// Returns the length of the path between two entities, minus half of their radii, since troops start and arrive halfway to the edge.
    /// </summary>
    public static float GetMarchLineLength(EntityInfo? start, EntityInfo? end) =>
        end == null ? 0 : PathLengthFromEdge(start, end.CurrentPosition, LMapEntityManager.I.GetOccupyRadius(end));

    /// <summary>Returns the length of the path to a position, minus half of the entity's radius.</summary>
    public static float GetMarchLineLength(EntityInfo? start, Vector3 end) => PathLengthFromEdge(start, end, endRadius: 0);

    /// <summary>Returns the path between two positions, including both ends. Ignores cities.</summary>
    public static List<Vector3> FindWay(Vector3 start, Vector3 end)
    {
        var route = TableSet.Current.RouteBetween(GeoUtils.Vector3ToCoord(start), GeoUtils.Vector3ToCoord(end));
        return [start, .. route.Skip(1).SkipLast(1).Select(GeoUtils.CoordToVector3), end];
    }

    /// <summary>Whether a troop can stand at this position.</summary>
    public static bool IsWalkable(Vector3 place) => TableSet.Current.IsWalkable(GeoUtils.Vector3ToCoord(place));

    /// <summary>Returns the path for the preview of a march, which avoids the known cities. The travel time ignores cities.</summary>
    public static List<Vector3> FindPathAroundCities(Vector3 start, Vector3 end)
    {
        var cities = LMapEntityManager.I.GetEntitiesInView().Values.Where(entity => entity.PlayerCity != null).ToList();
        float radius = cities.Count > 0 ? LMapEntityManager.I.GetOccupyRadius(cities[0]) : 0;
        var path = FindWay(start, end).ConvertAll(bend => bend.XZ);
        return CityDetours.Around(path, cities.Select(city => city.Position.XZ), radius).ConvertAll(bend => bend.OnGround);
    }

    public static float GetPathLength(Vector3 start, Vector3 end)
    {
        var path = FindWay(start, end);
        return path.Zip(path.Skip(1), Vector3.Distance).Sum();
    }

    /// <summary>Travel time in seconds.</summary>
    /// <param name="lineup">If null, uses the strongest line-up in the city, which is selected by default.</param>
    public static int GetMarchTime(bool isRally, float marchDistance, Lineup? lineup = null) =>
        TableSet.Current.MarchSeconds(marchDistance, SpeedBonus(lineup ?? LineUpGameData.I.StrongestAtHome), isRally);

    /// <summary>Returns the travel time from the player's city to a rally, in seconds. Null if the city isn't on the map yet.</summary>
    public static int? SecondsTo(Rally rally) => LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID) is { } city
        ? GetMarchTime(isRally: false, GetMarchLineLength(city, rally.RallyPosition))
        : null;

    /// <summary>Returns the distance that soldiers march per second; 0 if they have no table row.</summary>
    /// <param name="targetId">A bonus applies to uranium points, but the tables currently contain none. 0 for no target.</param>
    /// <param name="lineup">Null for soldiers without a hero.</param>
    public static float GetSoldierMarchSpeed(int soldierId, long targetId, Lineup? lineup = null)
    {
        if (CH<CSoldier>.I(soldierId) is not { } row) return 0;

        float speed = BuffMgr.I.GetAttrResult(BuffProperty.bp_all_soldier_speed, row.Speed);
        double bonus = SpeedBonus(lineup) + BonusTowards(targetId);
        return (float)TableSet.Current.MarchSpeed(speed, bonus);
    }

    /// <summary>Returns the speed of the troop's slowest soldiers. The maximum value if there are none.</summary>
    /// <inheritdoc cref="GetSoldierMarchSpeed"/>
    public static float GetMarchSlowSpeedFromTroop(TroopInfo troop, long targetId)
    {
        var lineup = LineUpGameData.I.GetLineUpDataById(troop.lineupID);
        return troop.soldiers
            .Select(group => GetSoldierMarchSpeed(group.cfgID, targetId, lineup))
            .Where(speed => speed > 0)
            .DefaultIfEmpty(float.MaxValue)
            .Min();
    }

    /// <summary>Returns the price of an order in stamina, or in horns for rallies.</summary>
    public static int GetActionValue(long entityId, MarchAct act)
    {
        if (act == MarchActReinforce) return 0;
        if (act == MarchActJoinRally) return Points(MetaConfig.RallyJoinAPExtra);

        return LMapEntityManager.I.GetEntityInfo(entityId) switch
        {
            null or { type: MapUnitPlayerCity } when act == MarchActRally => Points(MetaConfig.RallyInitiateAPExtra),
            { type: MapUnitPlayerTroop or MapUnitPlayerCity } => Points(MetaConfig.PvpCostEnergy),
            { type: MapUnitRallyTroop } => Points(MetaConfig.RallyInitiateAPExtra),
            { NpcTroop.IsGuardOrSummoned: true } => 0,
            { NpcTroop.IsRallyNpc: true } => Points(MetaConfig.RallyInitiateAPExtra),
            { NpcTroop: not null } => Points(MetaConfig.PveCostEnergy),
            _ => 0,
        };

        static int Points(List<Amount> cost) => (int)cost[0].Val;
    }

    /// <summary>Returns the text key of a reason why an order isn't possible; null if none is known.</summary>
    public static string? GetReasonAgainst(MarchArgs order)
    {
        if (order.act == MarchActMove && !IsWalkable(order.targetPosition)) return NoPathKey;

        return GetReasonAgainst(LMapEntityManager.I.GetEntityInfo(order.targetId), order.act);
    }

    /// <inheritdoc cref="GetReasonAgainst(MarchArgs)"/>
    public static string? GetReasonAgainst(EntityInfo? target, MarchAct act) => (target, act) switch
    {
        ({ PlayerCity.ShieldOpen: true }, MarchActAttack) => "TIP_cant_attack_shield",
        ({ PlayerCity.ShieldOpen: true }, MarchActRally) => "TIP_cant_rally_shield",
        ({ PlayerCity: not null, IsAlly: true }, MarchActAttack) => "ERRCODE_attackfriendlyunit",
        ({ PlayerCity: not null, IsAlly: true }, MarchActRally) => "ERRCODE_rallytargetinsameunion",
        ({ PlayerCity: not null, IsAlly: false }, MarchActReinforce) => "ERRCODE_notsameunion",
        ({ NpcGather.troopID: > 0 }, MarchActGather) => "ERRCODE_gatherhastroop",
        ({ } rally, MarchActJoinRally) when RallyGameData.I.GetRallyInfo(rally.ID) is { IsClosed: true } => RallyClosedKey,
        _ => null,
    };

    /// <summary>Describes the chances in a fight. Uses the row with the lowest limit that the ratio of the powers doesn't exceed.</summary>
    public static string GetPowerCompareText(long own, long target, out Color color)
    {
        color = compRateColor[0];
        var rows = CH<CPowerCompare>.RawList().OrderBy(row => row.PowerGe).ToArray();
        if (rows.Length == 0) return "";

        double ratio = target > 0 ? (double)own / target : double.PositiveInfinity;
        int place = Array.FindIndex(rows, row => ratio <= row.PowerGe);
        if (place < 0) place = rows.Length - 1;

        color = compRateColor[Math.Min(place, compRateColor.Length - 1)];
        return LocalizationMgr.Get(rows[place].LcTip?.Txt ?? "");
    }

    static float PathLengthFromEdge(EntityInfo? start, Vector3 end, int endRadius)
    {
        if (start == null) return 0;

        float occupied = LMapEntityManager.I.GetOccupyRadius(start) + endRadius;
        return MathF.Max(0, GetPathLength(start.CurrentPosition, end) - occupied / 2);
    }

    /// <summary>Speed bonus of the player's troops; .1 is 10%.</summary>
    static double SpeedBonus(Lineup? lineup) => TableSet.MarchSpeedBonus(property => PlayerBuffHelper.BonusWithHeroes(lineup, property));

    static double BonusTowards(long targetId)
    {
        const int uranium = 13340004;
        int point = LMapEntityManager.I.GetEntityInfo(targetId)?.NpcGather?.npcGatherID ?? 0;
        bool isUranium = CH<CNpcGather>.I(point)?.ClassId == uranium;
        return isUranium ? BuffMgr.I.GetAttrResult(BuffProperty.bp_spd_to_uranium, 0) : 0;
    }
}
