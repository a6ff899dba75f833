namespace Logic;

/// <summary>Players' troops, with events for their changes. Also sends orders to the player's own troops.</summary>
public sealed class LMapEntityPlayerTroop() : LMapEntityMarcher(MapUnitPlayerTroop)
{
    const int MarchSound = AudioID.LaunchMarch;
    const float HomeDistance = 4;

    readonly OrderedDictionary<long, EntityInfo> playerSelfTroops = [];

    /// <summary>Null until the map has started.</summary>
    public static LMapEntityPlayerTroop? I => LMapEntityManager.I.GetEntityModule(MapUnitPlayerTroop) as LMapEntityPlayerTroop;

    /// <summary>The player's last choice whether a line-up stays in place after defeating monsters.</summary>
    public static bool IsCampAfterHunt { get; set; }

    /// <summary>Maximum number of the player's troops on the map.</summary>
    public static int MaxPlayerTroopCount => (int)BuffMgr.I.GetAttrResult(BuffProperty.bp_military_queue, 0);

    public int PlayerSelfTroopCount => playerSelfTroops.Count;

    public IReadOnlyDictionary<long, EntityInfo> GetPlayerSelfTroop() => playerSelfTroops;

    public List<long> GetPlayerSelfTroopIDs() => [.. playerSelfTroops.Keys];

    public List<EntityInfo> GetTroopInfoInView() => [.. Marchers.Values];

    public TroopInfo? GetTroopInfo(long id) => Marchers.GetValueOrDefault(id)?.PlayerTroop;

    public bool IsInBattle(long id) => GetTroopInfo(id)?.IsInBattle == true;

    /// <summary>Whether the troop's path ends at the player's city.</summary>
    public static bool CheckTroopIsBackCity(long id, out bool isMoving)
    {
        var troop = LMapEntityManager.I.GetEntityInfo(id);
        isMoving = troop is { IsMoving: true };
        if (!isMoving || troop!.position.move.path is not [.., var last]) return false;

        return Vector3.Distance(last.endCoord.WorldPosition, LPlayer.I.GetMainCityPosition()) <= HomeDistance;
    }

    public static void RequestStopMarch(long id) => MessageMgr.SendOnce(new StopMarchReq { entityID = id });

    public static void RequestRecallMarch(long id) => MessageMgr.SendOnce(new RecallMarchReq { entityID = id });

    public override void Init()
    {
        MessageMgr.RegisterMsg<NewTroopAck>(this, answer => OnMarchSent(answer.errCode, answer.action));
        MessageMgr.RegisterMsg<NewMarchAck>(this, answer => OnMarchSent(answer.errCode, answer.action));
    }

    public override void UpdateEntity(EntityInfo entity)
    {
        if (entity.IsPlayerSelfOwned && IsReady(entity)) playerSelfTroops[entity.ID] = entity;

        var before = Keep(entity);
        PlayMarchSound(entity);
        NotifyFight(entity, before);
        NotifyGathering(entity.ID, before?.IsGathering == true, entity.IsGathering);
        if (HasSoldiers(before) && !HasSoldiers(entity)) EventMgr.FireEvent(TEventType.PlayerTroopRetreat, entity.ID);

        base.UpdateEntity(entity);
        if (entity.PlayerTroop?.defend is { ID: not 0 }) EventMgr.FireEvent(TEventType.DefendTroopUpdate, entity);
    }

    /// <summary>Fires an event for troops that were removed on their way home, because this means that they have arrived.</summary>
    public override void DeleteEntity(List<long> ids)
    {
        foreach (long id in ids)
        {
            var move = Marchers.GetValueOrDefault(id)?.position.move;
            if (move != null && ConfigTroopMarch.IsMarchingReturn(move.marchTypeId)) EventMgr.FireEvent(TEventType.TroopReturned, id);
        }

        base.DeleteEntity(ids);
    }

    protected override bool CanLeave(EntityInfo entity) => !entity.IsPlayerSelfOwned;

    protected override void OnEntityRemoved(long id)
    {
        base.OnEntityRemoved(id);
        playerSelfTroops.Remove(id);
    }

    /// <summary>
    /// If a troop wasn't sent because of a limit, shows the limit. If it was sent to build, occupy or defend something, tells the player
    /// that it won't return by itself.
    /// </summary>
    static void OnMarchSent(ErrCode err, MarchAct act)
    {
        if (err != ErrCodeSuccess)
            ShowLimit(err);
        else if (act is MarchActOccupy or MarchActReinforce)
            FloatTips.FloatKey("World_stays");
    }

    /// <summary>If the troop was refused because of a limit, shows its value.</summary>
    static void ShowLimit(ErrCode refusal)
    {
        var throne = LThroneWar.I.CurrBuildingCfg;
        int limit = refusal switch
        {
            ErrCodeUnionWarOccupyLimitLevel => LAllianceWar.I.LevelRequest,
            ErrCodeKingWarOccupyLimitLevel => throne?.LevelRequest ?? 0,
            ErrCodeKingWarOccupyLimitPower => throne?.PowerRequest ?? 0,
            ErrCodeKingWarOccupyLimitNumber => throne?.NumberLimit ?? 0,
            _ => 0,
        };
        if (limit > 0) FloatTips.FloatMsg(LocalizationMgr.Format($"{refusal}", limit));
    }

    /// <summary>False for a new troop whose record lacks its heroes.</summary>
    bool IsReady(EntityInfo entity) =>
        playerSelfTroops.ContainsKey(entity.ID) || entity.PlayerTroop is null or { heros.Count: > 0 };

    static bool HasSoldiers(EntityInfo? entity) => entity?.PlayerTroop is { SoldierCount: > 0 };

    static void PlayMarchSound(EntityInfo troop)
    {
        if (!troop.IsPlayerSelfOwned || RMapEntityManager.I.GetEntity(troop.ID) is not { } shown) return;

        shown.ClearAllAudios();
        if (troop.IsMoving) shown.PlayAudio(MarchSound);
    }

    static void NotifyGathering(long id, bool before, bool now)
    {
        if (now && !before) EventMgr.FireEvent(TEventType.EntityTroopEnterGather, id);
        if (!now && before) EventMgr.FireEvent(TEventType.EntityTroopExitGather, id);
    }
}
