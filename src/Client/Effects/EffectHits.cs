namespace Game.Effect;

/// <summary>A capsule around a unit that flying effects can hit. The game doesn't create any.</summary>
public sealed class ColliderComp
{
    /// <summary>The vertical axis, as a value for <see cref="CapsuleCollider"/>.</summary>
    const int VerticalAxis = 1;

    Transform? tran;
    CapsuleCollider? capsule;

    public void Init(Transform around) => tran = around;

    /// <summary>Both centres are in the unit's local space.</summary>
    public void SetUp(Vector3 topCenter, Vector3 bottomCenter, float radius)
    {
        if (tran == null) return;

        capsule = tran.SceneObject.GetOrAdd<CapsuleCollider>();
        capsule.Center = (topCenter + bottomCenter) / 2;
        capsule.Height = Vector3.Distance(topCenter, bottomCenter);
        capsule.Radius = radius;
        capsule.Axis = VerticalAxis;
    }

    /// <summary>Tests the capsule's bounding box, not its exact shape.</summary>
    public bool IsInArea(Vector3 point) => capsule != null && capsule.Bounds.Contains(point);

    public void Clear()
    {
        tran = null;
        capsule = null;
    }
}

/// <summary>Detects when a flight touches its target's capsule. In the game, targets have none.</summary>
public sealed class TSEffectCollider(TSEffect1 effect)
{
    readonly Queue<ColliderComp> nextTargets = [];
    Vector3? touch;

    public ColliderComp? SrcCollider { get; private set; }
    public ColliderComp? TargetCollider { get; private set; }

    public void SetCylinderCollider(ColliderComp? src, ColliderComp? target)
    {
        SrcCollider = src;
        TargetCollider = target;
    }

    public void ChangeTargetColliderComp() => SetCylinderCollider(TargetCollider, SrcCollider);

    /// <summary>Queues a target capsule for a flight in hops.</summary>
    public void AddTargetColliderComp(ColliderComp target) => nextTargets.Enqueue(target);

    /// <summary>Moves on to the next capsule in the queue, if there is one.</summary>
    public void UpdateColliderComp()
    {
        if (nextTargets.TryDequeue(out var next)) TargetCollider = next;
    }

    public bool OnTouchSelfCollider(Vector3 point)
    {
        touch = TargetCollider?.IsInArea(point) == true ? point : null;
        return touch != null;
    }

    /// <summary>The point where the effect just touched the capsule, otherwise the effect's position.</summary>
    public Vector3 GetColliderPos() => touch ?? effect.Transform.Position;

    public void ClearTargetColliderComp()
    {
        nextTargets.Clear();
        SrcCollider = null;
        TargetCollider = null;
        touch = null;
    }
}

/// <summary>
/// Asks the owner of a bullet on a fixed line whether it hits anything, and remembers the targets hit during this flight. No skill in the
/// tables has such bullets.
/// </summary>
public sealed class TSEffectColliderCheck
{
    readonly Dictionary<int, Vector3> hits = [];
    Func<TSEffectFixedLineMove, int, bool, bool>? check;
    int searchCamp;

    /// <summary>
    /// The callback receives the flight, the camp and whether the bullet penetrates, and returns whether it hit a target.
    /// </summary>
    public void SetCollisionCheckCallBack(Func<TSEffectFixedLineMove, int, bool, bool>? callback, int camp)
    {
        check = callback;
        searchCamp = camp;
        hits.Clear();
    }

    public bool OnColliderCheck(TSEffectFixedLineMove flight, bool isPenetrate) => check?.Invoke(flight, searchCamp, isPenetrate) == true;
    public bool IsCollidedTarget(int targetId) => hits.ContainsKey(targetId);
    public void AddCollidedTarget(int targetId, Vector3 point) => hits[targetId] = point;
    public Vector3 GetCollidedPos(int targetId) => hits.GetValueOrDefault(targetId);
    public bool IsNullColliderCheckFunc() => check == null;
    public void OnClearColliderCheck() => SetCollisionCheckCallBack(null, 0);
}

/// <summary>Sends a rebounding effect back to its source after a hit. No template has such an effect.</summary>
public sealed class TSEffectRebound(TSEffect1 effect)
{
    bool isReturning;

    /// <summary>Returns true if the effect has turned back and must not be hidden.</summary>
    public bool CheckCanRebound()
    {
        isReturning = effect.IsRebound && !isReturning;
        if (!isReturning) return false;

        (effect.Src, effect.Target) = (effect.Target, effect.Src);
        effect.EffectCollider.ChangeTargetColliderComp();
        effect.EffectMove.InitMove();
        return true;
    }

    public void Clear() => isReturning = false;
}
