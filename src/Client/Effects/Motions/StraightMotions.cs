namespace Game.Effect;

/// <summary>
/// A single part homes in on the target. Several parts fan out around the direction of the target, and the flight ends when the first of
/// them arrives or reaches the maximum range.
/// </summary>
public sealed class TSEffectLineMove(TSEffect1 effect) : TSEffectPartsMove(effect)
{
    Vector3 direction;

    /// <summary>
    /// By how many steps of the fan a part is turned aside. The parts alternate between left and right, from the middle outwards.
    /// </summary>
    public static float FanStep(int part, int parts)
    {
        bool isEven = part % 2 == 0;
        bool hasMiddle = parts % 2 != 0;
        if (hasMiddle)
        {
            int steps = (part + 1) / 2;
            return isEven ? steps : -steps;
        }

        float aside = part / 2 + .5f;
        return isEven ? -aside : aside;
    }

    protected override void Begin()
    {
        base.Begin();
        ScatterStart();
        direction = (targetPos - tran.Position).Unit;
        Effect.EffectRelation.relationCount = Parts.Count;
        if (Parts.Count == 1) Parts[0].LookAt(targetPos);
    }

    protected override void Step()
    {
        if (Parts is [var only])
            Home(only);
        else
            MoveParts();
    }

    void MoveParts()
    {
        for (int i = 0; i < Parts.Count; i++)
        {
            var place = Parts[i].Position;
            bool near = Vector2.Distance(place.XZ, targetPos.XZ) < Effect.MaxCollideDis;
            bool spent = Vector2.Distance(place.XZ, startPos.XZ) >= Effect.LimitDis || direction.XZ == default;
            bool arrived = near && !Effect.IsOnlyCheckDis;
            if (Touches(place) || arrived || spent)
            {
                Arrive(i, showRelation: near);
                return;
            }

            var turn = Quaternion.FromEuler(new(0, FanStep(i, Parts.Count) * Effect.StartAngle, 0));
            Fly(Parts[i], place + Vector3.Transform(direction, turn) * Stride);
        }
    }
}

/// <summary>
/// Flies level in the direction of the target point, up to the maximum range. Unless it penetrates or rebounds, it ends at its first hit.
/// </summary>
public sealed class TSEffectFixedLineMove(TSEffect1 effect) : TSEffectPartsMove(effect)
{
    Vector3 direction;

    public Collider? collider { get; private set; }

    protected override void Begin()
    {
        base.Begin();
        ScatterStart();
        direction = (targetPos - tran.Position).XZ.Unit.OnGround;
        Parts[0].LookAt(Parts[0].Position + direction);

        collider = Effect.ignoreColliderBox ? null : Effect.SceneObject.Find<Collider>();
        if (collider == null && !Effect.ignoreColliderBox)
            D.Error($"固定直线子弹特效没有找到碰撞体,请完善模板 {Effect.SceneObject.Name}");
    }

    protected override void Step()
    {
        var part = Parts[0];
        bool hit = collider != null && Effect.EffectColliderCheck.OnColliderCheck(this, isPenetrate);
        if (hit && !isPenetrate)
        {
            Arrive();
            return;
        }

        if (hit && Effect.EffectRebound.CheckCanRebound()) return;

        bool isSpent = direction == default || Vector2.Distance(part.Position.XZ, startPos.XZ) > Effect.LimitDis;
        if (!isSpent)
        {
            Fly(part, part.Position + direction * Stride);
            return;
        }

        Effect.EffectMoveEndCallBack.OnMoveEndCallBack(0, showRelation: true);
        Effect.OnHideSceneObject();
    }
}

/// <summary>Hops through the effect's list of targets, or to its single target.</summary>
public sealed class TSEffectEjectionMove(TSEffect1 effect) : TSEffectBaseMove(effect)
{
    readonly Queue<Transform> stops = [];

    protected override bool HasTarget => base.HasTarget || Effect.MTList.Count > 0;

    public override void Clear()
    {
        base.Clear();
        stops.Clear();
        Effect.MTList.Clear();
    }

    protected override void Begin()
    {
        stops.Clear();
        foreach (var stop in Effect.MTList)
            if (stop.tran != null) stops.Enqueue(CheckMountPoints(stop.tran));
        if (stops.Count == 0 && targetTran != null) stops.Enqueue(targetTran);

        Effect.EffectRelation.relationCount = stops.Count;
        if (Effect.Src != null) tran.Position = Effect.Src.Transform.Position;
    }

    protected override void Step()
    {
        var stop = stops.TryPeek(out var next) ? next.Alive : null;
        if (stop != null)
        {
            tran.Position = StepTowards(currPos, stop.Position);
            bool isOnTheWay = Vector3.Distance(currPos, stop.Position) > Effect.MaxCollideDis;
            if (isOnTheWay) return;
        }

        stops.TryDequeue(out _);
        Effect.EffectCollider.UpdateColliderComp();

        // A target that was destroyed isn't reported, unless it was the last one.
        if (stops.Count == 0)
            End();
        else if (stop != null)
            NotifyStopReached();
    }

    void NotifyStopReached()
    {
        int hop = Effect.EffectRelation.relationCount - stops.Count - 1;
        Effect.EffectMoveEndCallBack.OnMoveEndCallBack(hop, showRelation: true);
    }

    void End()
    {
        Effect.EffectMoveEndCallBack.OnMoveEndCallBack(-1, showRelation: true);
        Effect.EffectDelayDestoryControl.OnCollision();
    }
}
