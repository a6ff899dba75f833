using Skeln.Map;

namespace G4;

/// <summary>Lets the player drag a line from a troop to a new target. Meanwhile, dragging doesn't move the map.</summary>
public sealed class TroopDrag(EntityPlayerTroop troop)
{
    /// <summary>Minimum distance from the troop. Releasing the pointer closer to the troop has no effect.</summary>
    const float MinDistance = 2.9f;

    const string ArrowAsset = "Assets/q5/Res/Map/EntityLod/Arrow-1.template";

    readonly TroopOrders orders = new(troop);

    SceneObject? arrow;

    /// <summary>Marks the target under the pointer.</summary>
    GroundCircle? ring;

    /// <summary>The entity under the pointer; null if there is none.</summary>
    Entity? target;

    /// <summary>Position of the target or, if there is none, of the pointer.</summary>
    Vector3 place;

    public MarchTargetInteractivity Order { get; private set; } = MarchTargetInteractivity.Nothing;

    public float Distance => Vector3.Distance(troop.Position, place);

    public bool IsFarEnough => Distance > MinDistance;

    bool HasTarget => target != null && Order.HasEffect;

    /// <param name="finger">The finger's position on the screen.</param>
    public void MoveTo(Vector2 finger)
    {
        if (!troop.IsDragged)
        {
            MapCameraMgr.EnableCameraDrag(false);
            troop.IsDragged = true;
        }

        Aim(MapMgr.GetMapHitPosition(finger.X, finger.Y));
        ShowLine();
        ShowArrow();
        ShowRing();
    }

    /// <summary>Called when the finger is lifted.</summary>
    public void Drop()
    {
        var order = Order;
        bool counts = troop.IsDragged && IsFarEnough;
        if (counts) RemoveArrowLater();

        Cancel();
        if (!counts) return;

        order.Send?.Invoke();
        if (order.Refusal != null) FloatTips.FloatKey(order.Refusal);
    }

    public void Cancel()
    {
        if (!troop.IsDragged) return;

        troop.IsDragged = false;
        target = null;
        Order = MarchTargetInteractivity.Nothing;
        MapCameraMgr.EnableCameraDrag(true);
        MarchLineManager.I.RemoveLine(MarchLineManager.DraggingLineID);
        arrow.Alive?.Destroy();
        arrow = null;
        ShowRing();
    }

    void Aim(Vector3 ground)
    {
        var found = RMap.EntityAt(ground);
        if (found == troop) found = null;
        place = found?.Position ?? ground;

        // The order for a target is only determined once, while the finger stays on it.
        if (found == null)
            Order = orders.GoTo(place);
        else if (found != target)
            Order = orders.For(found);
        target = found;
    }

    /// <summary>Shows a straight line to the pointer, or almost to a target. It is grey over ground where the troop can't go.</summary>
    void ShowLine()
    {
        const float margin = TroopOrders.Margin;
        if (Distance <= (HasTarget ? 2 * margin : margin))
        {
            MarchLineManager.I.RemoveLine(MarchLineManager.DraggingLineID);
            return;
        }

        var gap = (place - troop.Position).Unit * margin;
        bool isOpen = HasTarget || Order.Send != null;
        MarchLineManager.I.CreateLine(
            MarchLineManager.DraggingLineID, [troop.Position + gap, HasTarget ? place - gap : place], isOpen ? "drawn" : "closed");
    }

    void ShowArrow()
    {
        bool isWanted = IsFarEnough && Order.Send != null;
        if (isWanted && arrow == null) arrow = ResourceMgr.LoadSceneObject(ArrowAsset);
        arrow.Alive?.Name = "MarchGoal";
        arrow.Alive?.Active = isWanted;
        arrow.Alive?.Transform.Position = place;
    }

    /// <summary>Leaves the arrow at the target for a moment.</summary>
    void RemoveArrowLater()
    {
        const float seconds = 1;
        var goal = arrow;
        arrow = null;
        NTimer.CountDown(seconds, () => goal.Alive?.Destroy());
    }

    /// <summary>Marks the target with a circle: red for an attack, otherwise green. Shows nothing if dropping has no effect.</summary>
    void ShowRing()
    {
        const float smallest = 1.5f;
        if (!HasTarget || !IsFarEnough)
        {
            ring?.Destroy();
            ring = null;
            return;
        }

        float radius = Math.Max(smallest, LMapEntityManager.I.GetOccupyRadius(target!.Id));
        ring ??= new GroundCircle("MarchTarget", place, radius);
        ring.Place = place;
        ring.Radius = radius;
        ring.Color = Order.Act == MarchActAttack ? PlacedObject.Refused : PlacedObject.Allowed;
    }
}
