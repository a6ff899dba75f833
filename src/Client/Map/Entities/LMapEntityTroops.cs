namespace Logic;

/// <summary>Troops of monsters.</summary>
public sealed class LMapEntityNpcTroop() : LMapEntityModule(MapUnitNpcTroop)
{
    public override int GetOccupyRadius(EntityInfo entity)
    {
        if (entity.NpcTroop is not { } troop) return 0;

        int thousandths = CH<CR8NpcTroopClass>.I(troop.npcTroopID)?.ExclusionRadius ?? 0;
        return thousandths / 1000;
    }

    /// <summary>Whether it is a special troop of monsters, such as a boss.</summary>
    public static bool IsNpcBoss(long id) => LMapEntityManager.I.GetEntityInfo(id)?.NpcTroop is { Type: not NpcType.Classic };
}

/// <summary>Rallies: several players' troops that march together.</summary>
public sealed class LMapEntityRallyTroop() : LMapEntityMarcher(MapUnitRallyTroop)
{
    /// <summary>Rallies with one of the player's troops. Excludes those in which the heroes of a troop are unknown.</summary>
    public List<long> PlayerRelatedRallyTroops =>
    [
        .. from entity in Marchers.Values
           let rally = entity.RallyTroop
           where rally?.PlayerSelfTroop != null && rally.troops.TrueForAll(troop => troop.PlayerTroop is { heros.Count: > 0 })
           select entity.ID,
    ];

    public override void UpdateEntity(EntityInfo entity)
    {
        var before = Keep(entity);
        NotifyFight(entity, before);
        base.UpdateEntity(entity);
        EventMgr.FireEvent(TEventType.EntityRallyUpdate, entity);
    }

    protected override bool CanLeave(EntityInfo entity) =>
        entity is { IsPlayerSelfOwned: false, IsAlly: false } && entity.RallyTroop?.ContainsPlayerSelfTroop != true;
}
