namespace Logic;

/// <summary>The alliance's rallies, sorted for the command post, and its commands, which don't ask for confirmation.</summary>
public sealed class LAllianceCommandPost : SessionIns<LAllianceCommandPost>
{
    public enum RallyType { RallyTypeAll, RallyTypeConvoy, RallyTypeWithoutConvoy }

    static RallyGameData Rallies => RallyGameData.I;

    public static void RequestRallyList() => Rallies.PublicReqRallyList();

    /// <summary>Rallies that the player hasn't joined come first, those that the player has started last.</summary>
    public List<Rally> GetRallyByType(RallyType type)
    {
        var found = type switch
        {
            RallyType.RallyTypeAll => GetAllRally(),
            RallyType.RallyTypeConvoy => GetConvoyRally(),
            RallyType.RallyTypeWithoutConvoy => GetWithoutConvoyRally(),
            _ => [],
        };
        found.Sort(new RallyComparer());
        return found;
    }

    public List<Rally> GetAllRally() => Rallies.GetAllRally();

    public List<Rally> GetConvoyRally() => GetAllRally().FindAll(rally => rally.IsConvoyRally);

    public List<Rally> GetWithoutConvoyRally() => GetAllRally().FindAll(rally => !rally.IsConvoyRally);

    public Rally? GetRallyInfo(long rallyTroopId) => Rallies.GetRallyInfo(rallyTroopId);

    public bool IsOrganizer(long rallyTroopId) => Rallies.IsOrganizer(rallyTroopId);

    public static void RequestDisbandRally(long rallyTroopId) => MessageMgr.Send(new DisbandRallyReq { rallyTroopID = rallyTroopId });

    public static void RequestJoinRally(long rallyId, long selectTroopId) => Rallies.RequestJoinRally(rallyId, selectTroopId);

    public static void RequestKickOutRally(long rallyTroopId, long targetTroopId) =>
        MessageMgr.Send(new RallyKickOutReq { rallyTroopID = rallyTroopId, targetTroopID = targetTroopId });

    public static void RequestLeaveRally(long troopID) => LMapEntityPlayerTroop.RequestRecallMarch(troopID);
}
