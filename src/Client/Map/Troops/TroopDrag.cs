using Skeln.Map;

namespace G4;

/// <summary>What a troop would do where the finger is.</summary>
/// <param name="Send">Gives the order; null when there is none to give.</param>
/// <param name="Refusal">The text that says why not.</param>
public sealed record MarchTargetInteractivity(MarchAct Act, Action? Send, string? Refusal = null);

/// <summary>The player draws a troop to a new target. The camera rests, and a line shows the way, until the finger is lifted.</summary>
public sealed class TroopDrag(EntityPlayerTroop troop)
{
    /// <summary>Nearer to the troop nothing is ordered.</summary>
    const float NearestPlace = 2.9f;

    /// <summary>A troop stops so far from what it goes to. The line leaves as much free at both ends.</summary>
    const float Margin = 3.7f;

    const string ArrowAsset = "Assets/q5/Res/Map/EntityLod/Arrow-1.template";

    static readonly MarchTargetInteractivity nothing = new(MarchActScout, null);

    SceneObject? arrow;

    /// <summary>Around the target under the finger.</summary>
    SpriteRenderer? ring;

    Vector3 place;
    long target;
    bool isDrawn;

    public MarchTargetInteractivity Order { get; private set; } = nothing;

    public float Distance => Vector3.Distance(troop.Position, place);

    public bool IsFarEnough => Distance > NearestPlace;

    /// <param name="finger">Its place on the screen.</param>
    public void MoveTo(Vector2 finger)
    {
        if (!isDrawn)
        {
            MapCameraMgr.EnableCameraDrag(false);
            isDrawn = troop.IsDrawn = true;
        }

        place = MapMgr.GetMapHitPosition(finger.X, finger.Y);
        var found = RMap.EntityAt(place);
        if (found == troop) found = null;
        if (found != null) place = found.Position;

        // A target is judged once, while the finger stays on it.
        if (found == null)
            Order = MoveHere();
        else if (found.Id != target)
            Order = OrderFor(found.Id);
        target = found?.Id ?? 0;

        ShowLine(found != null && Order != nothing);
        PointAt(place, IsFarEnough && Order.Send != null);
        Encircle(found);
    }

    /// <summary>A line straight to the finger, grey where nobody can go. It ends shortly before a target.</summary>
    void ShowLine(bool hasTarget)
    {
        if (Distance <= (hasTarget ? 2 * Margin : Margin))
        {
            MarchLineManager.I.RemoveLine(MarchLineManager.DraggingLineID);
            return;
        }

        var gap = (place - troop.Position).Unit * Margin;
        bool isOpen = hasTarget || Order.Send != null;
        MarchLineManager.I.CreateLine(
            MarchLineManager.DraggingLineID, [troop.Position + gap, hasTarget ? place - gap : place], isOpen ? "drawn" : "closed");
    }

    /// <summary>Called when the finger is lifted.</summary>
    public void Drop()
    {
        var order = Order;
        bool counts = isDrawn && IsFarEnough;

        // The arrow stays until the troop has set off.
        const float seconds = 1;
        var goal = arrow;
        arrow = null;
        NTimer.CountDown(counts ? seconds : 0, () => goal.Alive?.Destroy());

        Cancel();
        if (!counts) return;

        order.Send?.Invoke();
        if (order.Refusal != null) FloatTips.FloatKey(order.Refusal);
    }

    public void Cancel()
    {
        if (!isDrawn) return;

        isDrawn = troop.IsDrawn = false;
        target = 0;
        Order = nothing;
        MapCameraMgr.EnableCameraDrag(true);
        MarchLineManager.I.RemoveLine(MarchLineManager.DraggingLineID);
        arrow.Alive?.Destroy();
        arrow = null;
        Encircle(null);
    }

    /// <summary>Marks the target with a circle: red for an attack, green for all else. What takes no order isn't marked.</summary>
    void Encircle(Entity? found)
    {
        const float smallest = 1.5f;
        bool takesOrder = Order.Send != null || Order.Refusal != null;
        bool isTarget = found != null && IsFarEnough && takesOrder;
        if (!isTarget)
        {
            ring.Alive?.SceneObject.Parent!.Destroy();
            ring = null;
            return;
        }

        float radius = Math.Max(smallest, LMapEntityManager.I.GetOccupyRadius(found!.Id));
        ring = ring.Alive ?? WorldObscaleManager.CreateCircle(found.Position, radius);
        ring.Color = Order.Act == MarchActAttack ? PlacedObject.Refused : PlacedObject.Allowed;

        var circle = ring.SceneObject.Parent!;
        circle.Name = "MarchTarget";
        circle.Transform.Position = found.Position;
        circle.Transform.LocalScale = new(radius);
    }

    void PointAt(Vector3 goal, bool isWanted)
    {
        if (isWanted && arrow == null) arrow = ResourceMgr.LoadSceneObject(ArrowAsset);
        arrow.Alive?.Name = "MarchGoal";
        arrow.Alive?.Active = isWanted;
        arrow.Alive?.Transform.Position = goal;
    }

    MarchTargetInteractivity MoveHere()
    {
        var there = place;
        if (!RMap.IsPointInMapField(there.X, there.Z)) return nothing;

        return MarchUtils.IsWalkable(there)
            ? new(MarchActScout, () => March(MarchActMove, 0, there))
            : new(MarchActScout, null, MarchUtils.NoWay);
    }

    MarchTargetInteractivity MoveBeside(float distance = Margin)
    {
        var there = place - (place - troop.Position).Unit * distance;
        if (!MarchUtils.IsWalkable(there)) there = place;
        return new(MarchActScout, () => March(MarchActMove, 0, there));
    }

    MarchTargetInteractivity OrderFor(long id) => LMapEntityManager.I.GetEntityInfo(id) switch
    {
        null => nothing,
        { PlayerCity: { } city } found => OrderForCity(found, city),
        { PlayerTroop: not null, IsPlayerSelfOwned: true } => MoveBeside(2 * Margin),
        { PlayerTroop: not null } found => found.IsAlly ? MoveBeside() : Attack(id),
        { NpcTroop: { IsRallyNpc: false } monsters } => Hunt(id, monsters),
        { NpcGather: { } point } => OrderForPoint(id, point),
        { CentralCity: { BuildingMarchAct: var act } building } => new(act, () => MarchToArea(id, building, act)),
        { ThroneCity: { } throne } => new(throne.BuildingMarchAct, () => MarchToThrone(id, throne)),
        { type: MapUnitFort or MapUnitFlag } found =>
            found.IsPlayerUnionOwned ? new(MarchActOccupy, () => March(MarchActOccupy, id)) : Attack(id),
        _ => MoveBeside(),
    };

    MarchTargetInteractivity OrderForCity(EntityInfo found, MapCityInfo city)
    {
        if (found.IsPlayerSelfOwned) return new(MarchActReturn, () => LMapEntityPlayerTroop.RequestRecallMarch(troop.Id));
        if (found.IsAlly) return new(MarchActReinforce, () => March(MarchActReinforce, found.ID));
        if (city.ShieldOpen) return new(MarchActAttack, null, "Castle_Protection_BeAttack");
        if (!LRecon.CanPorprotionScoutOrAttack(city.level)) return new(MarchActAttack, null, "Castle_Protection_BeAttack1");

        return Attack(found.ID);
    }

    /// <summary>If the player may not gather there yet, he hears it when he lifts the finger, not before.</summary>
    MarchTargetInteractivity OrderForPoint(long id, NpcGatherInfo point)
    {
        var order = point.OccupyState switch
        {
            OccupyState.None => new(MarchActGather, () => March(MarchActGather, id)),
            OccupyState.Enemy => Attack(id),
            _ => MoveBeside(),
        };
        return order with
        {
            Send = () =>
            {
                if (!UIGatherHelper.ShowGathterTip(id)) order.Send!();
            },
        };
    }

    /// <summary>Monsters that are too strong yet show what they are.</summary>
    MarchTargetInteractivity Hunt(long id, NpcTroopInfo monsters)
    {
        bool isAllowed = monsters.Level <= Math.Max(0, LPlayer.I.GetKillOrderData(monsters.npcTroopID)) + 1;
        return new(MarchActAttack,
            isAllowed ? () => March(MarchActAttack, id) : () => RMapEntityManager.I.GetEntity(id)?.OnClick());
    }

    MarchTargetInteractivity Attack(long id) => new(MarchActAttack, () => ShieldWarning.Before(() => March(MarchActAttack, id)));

    void MarchToArea(long id, CentralCityInfo building, MarchAct act)
    {
        if (!LAllianceWar.I.IsCanAttack(building)) return;

        if (act == MarchActAttack)
            ShieldWarning.Before(() => March(act, id));
        else
            March(act, id);
    }

    void MarchToThrone(long id, ThroneCityInfo throne)
    {
        if (LThroneWar.I.IsCanAttack(throne)) March(throne.BuildingMarchAct, id);
    }

    /// <summary>Sends the troop on. It is out already, so it stays out after a fight.</summary>
    void March(MarchAct act, long targetId, Vector3 ground = default)
    {
        if (!PhysicalPowerMgr.HasStaminaOrOffer(MarchUtils.GetActionValue(targetId, act))) return;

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
