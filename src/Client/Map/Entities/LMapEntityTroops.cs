namespace Logic;

/// <summary>The bands of monsters.</summary>
public sealed class LMapEntityNpcTroop() : LMapEntityModule(MapUnitNpcTroop)
{
    public override int GetOccupyRadius(EntityInfo entity)
    {
        if (entity.NpcTroop is not { } troop) return 0;

        int thousandths = CH<CR8NpcTroopClass>.I(troop.npcTroopID)?.ExclusionRadius ?? 0;
        return thousandths / 1000;
    }

    /// <summary>Whether a band of monsters is more than an ordinary one.</summary>
    public static bool IsNpcBoss(long id) => LMapEntityManager.I.GetEntityInfo(id)?.NpcTroop is { Type: not NpcType.Classic };
}

/// <summary>Several players' troops that march as one.</summary>
public sealed class LMapEntityRallyTroop() : LMapEntityModule(MapUnitRallyTroop)
{
    readonly OrderedDictionary<long, EntityInfo> rallyTroops = [];

    /// <summary>The rallies in which a troop of the player's marches. One whose heroes haven't come yet isn't ready to be shown.</summary>
    public List<long> PlayerRelatedRallyTroops =>
    [
        .. from entity in rallyTroops.Values
           let rally = entity.RallyTroop
           where rally?.PlayerSelfTroop != null && rally.troops.TrueForAll(troop => troop.PlayerTroop is { heros.Count: > 0 })
           select entity.ID,
    ];

    public override void UpdateEntity(EntityInfo entity)
    {
        bool isNew = !rallyTroops.TryGetValue(entity.ID, out var before);
        rallyTroops[entity.ID] = entity;
        if (isNew) EventMgr.FireEvent(TEventType.TroopCreated, entity.ID);

        TellOfFight(entity, before);
        EventMgr.FireEvent(TEventType.EntityUpdate, entity);
        EventMgr.FireEvent(TEventType.EntityRallyUpdate, entity);
    }

    public override void DeleteEntity(List<long> ids)
    {
        base.DeleteEntity(ids);
        EventMgr.FireEvent(TEventType.TroopDelete, ids);
    }

    /// <summary>Tells that a fight has begun or ended. Once it is over, only the record before still says against whom it was.</summary>
    internal static void TellOfFight(EntityInfo troop, EntityInfo? before)
    {
        bool isInBattle = troop.IsInBattle();
        bool wasInBattle = before?.IsInBattle() == true;
        if (isInBattle && !wasInBattle)
            EventMgr.FireEvent(TEventType.EntityEnterBattle, troop.ID, troop.TargetId());
        if (!isInBattle && wasInBattle)
            EventMgr.FireEvent(TEventType.EntityExitBattle, troop.ID, before!.TargetId());
    }

    protected override bool MayLeave(EntityInfo entity) =>
        entity is { IsPlayerSelfOwned: false, IsAlly: false } && entity.RallyTroop?.ContainsPlayerSelfTroop != true;

    protected override void Forget(long id) => rallyTroops.Remove(id);
}
