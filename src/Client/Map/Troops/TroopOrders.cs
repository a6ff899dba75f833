namespace G4;

/// <summary>The order that a troop would get at the pointer's position.</summary>
/// <param name="Send">Called when the player lets go; null if no order is possible.</param>
/// <param name="Refusal">Text key of the reason why it isn't possible.</param>
public sealed record MarchTargetInteractivity(MarchAct Act, Action? Send, string? Refusal = null)
{
    public static readonly MarchTargetInteractivity Nothing = new(MarchActScout, null);

    /// <summary>Whether dropping here has any effect, including a message why the order isn't possible.</summary>
    public bool HasEffect => Send != null || Refusal != null;
}

/// <summary>Determines which order a troop on the map can get for each type of target.</summary>
sealed class TroopOrders(EntityPlayerTroop troop)
{
    /// <summary>Usual distance at which a troop stops from an entity that it only moves next to, in units.</summary>
    public const float Margin = 3.7f;

    /// <summary>Returns the order for a position without an entity.</summary>
    public MarchTargetInteractivity GoTo(Vector3 place)
    {
        if (!RMap.IsPointInMapField(place.X, place.Z)) return MarchTargetInteractivity.Nothing;

        return MarchUtils.IsWalkable(place)
            ? new(MarchActScout, () => March(MarchActMove, 0, place))
            : new(MarchActScout, null, MarchUtils.NoPathKey);
    }

    public MarchTargetInteractivity For(Entity target)
    {
        long id = target.Id;
        return LMapEntityManager.I.GetEntityInfo(id) switch
        {
            null => MarchTargetInteractivity.Nothing,
            { PlayerCity: { } city } found => ForCity(found, city),
            { PlayerTroop: not null, IsPlayerSelfOwned: true } => MoveNextTo(target, 2 * Margin),
            { PlayerTroop: not null } found => found.IsAlly ? MoveNextTo(target) : Attack(id),
            { NpcTroop: { IsRallyNpc: false } monsters } => ForMonsters(id, monsters),
            { NpcGather: { } point } => ForPoint(target, point),
            { CentralCity: { BuildingMarchAct: var act } building } => new(act, () => MarchToArea(id, building, act)),
            { ThroneCity: { } throne } => new(throne.BuildingMarchAct, () => MarchToThrone(id, throne)),
            { type: MapUnitFort or MapUnitFlag } found =>
                found.IsPlayerUnionOwned ? new(MarchActOccupy, () => March(MarchActOccupy, id)) : Attack(id),
            _ => MoveNextTo(target),
        };
    }

    MarchTargetInteractivity MoveNextTo(Entity target, float distance = Margin)
    {
        var place = target.Position - (target.Position - troop.Position).Unit * distance;
        if (!MarchUtils.IsWalkable(place)) place = target.Position;
        return new(MarchActScout, () => March(MarchActMove, 0, place));
    }

    MarchTargetInteractivity ForCity(EntityInfo found, MapCityInfo city)
    {
        if (found.IsPlayerSelfOwned) return new(MarchActReturn, () => LMapEntityPlayerTroop.RequestRecallMarch(troop.Id));
        if (found.IsAlly) return new(MarchActReinforce, () => March(MarchActReinforce, found.ID));
        if (city.ShieldOpen) return new(MarchActAttack, null, "Castle_Protection_BeAttack");
        if (!LRecon.CanPorprotionScoutOrAttack(city.level)) return new(MarchActAttack, null, "Castle_Protection_BeAttack1");

        return Attack(found.ID);
    }

    /// <summary>If the player hasn't unlocked gathering here yet, they are only told when they lift the finger.</summary>
    MarchTargetInteractivity ForPoint(Entity target, NpcGatherInfo point)
    {
        long id = target.Id;
        var order = point.OccupyState switch
        {
            OccupyState.None => new(MarchActGather, () => March(MarchActGather, id)),
            OccupyState.Enemy => Attack(id),
            _ => MoveNextTo(target),
        };
        return order with
        {
            Send = () =>
            {
                if (!UIGatherHelper.ShowGathterTip(id)) order.Send!();
            },
        };
    }

    /// <summary>If the monsters' level is too high, opens their window instead of attacking.</summary>
    MarchTargetInteractivity ForMonsters(long id, NpcTroopInfo monsters)
    {
        bool isAllowed = monsters.Level <= monsters.MaxAttackableLevel;
        return new(MarchActAttack,
            isAllowed ? () => March(MarchActAttack, id) : () => RMapEntityManager.I.GetEntity(id)?.OnClick());
    }

    MarchTargetInteractivity Attack(long id) => new(MarchActAttack, () => ShieldWarning.Before(() => March(MarchActAttack, id)));

    void MarchToArea(long id, CentralCityInfo building, MarchAct act)
    {
        if (LAllianceWar.I.IsCanAttack(building)) ShieldWarning.If(act == MarchActAttack, () => March(act, id));
    }

    void MarchToThrone(long id, ThroneCityInfo throne)
    {
        if (LThroneWar.I.IsCanAttack(throne)) March(throne.BuildingMarchAct, id);
    }

    /// <summary>Sends the troop to its next target. After a hunt, it stays there instead of returning to the city.</summary>
    /// <param name="ground">The destination if there is no target.</param>
    void March(MarchAct act, long targetId, Vector3 ground = default)
    {
        if (!PhysicalPowerMgr.EnsureStamina(MarchUtils.GetActionValue(targetId, act))) return;

        MessageMgr.Send(new NewMarchReq
        {
            startID = troop.Id,
            action = act,
            targetID = targetId,
            endCoord = targetId == 0 ? Formula.WorldToServerPosition(ground) : null!,
            isCampAfterHunt = act == MarchActAttack,
        });
    }
}
