using static Game.Effect.TSEffect1.FlyEnum;

namespace Game.Effect;

/// <summary>
/// Base class for the motions of an effect. <see cref="InitMove"/> starts a flight, <see cref="Update"/> advances it by one frame,
/// <see cref="Clear"/> ends it. Most flights follow their target; if it is destroyed, they continue to its last known position. This
/// class itself doesn't move the effect.
/// </summary>
public class TSEffectBaseMove(TSEffect1 effect)
{
    bool pastFirstFrame;

    public TSEffect1 Effect => effect;

    /// <summary>Whether a bullet on a fixed line continues after a hit.</summary>
    public bool isPenetrate { get; set; }
    public bool IsDone { get; private set; } = true;
    public Vector3 currPos => tran.Position;

    protected Transform tran => effect.Transform;
    protected Transform? targetTran { get; private set; }
    protected Vector3 startPos { get; private set; }
    protected Vector3 targetPos { get; set; }

    /// <summary>The distance covered in this frame.</summary>
    protected float Stride => effect.FlySpeed * Clock.Delta;

    public static TSEffectBaseMove For(TSEffect1 effect) => effect.FlyType switch
    {
        LINE => new TSEffectLineMove(effect),
        CURVE => new TSEffectCurveMove(effect),
        FIXHEITHTCURVE => new TSEffectFixHeightCurveMove(effect),
        ANIMATIONCURVE => new TSEffectAnimationCurveMove(effect),
        BEZIER => new TSEffectBezierMove(effect),
        EJECTION => new TSEffectEjectionMove(effect),
        Beam => new TSEffectBeamMove(effect),
        CIRCLE => new TSEffectCircleMove(effect),
        FIXEDLINE => new TSEffectFixedLineMove(effect),
        _ => new TSEffectBaseMove(effect),
    };

    /// <summary>Returns false if the effect doesn't fly or has nowhere to fly to. In the latter case, the effect ends at once.</summary>
    public bool InitMove()
    {
        effect.EffectTrailControl.OnEnableEffectTrail(false);
        pastFirstFrame = false;
        IsDone = !effect.IsFly;
        if (effect.Src != null) effect.OnSetStartPos(effect.Src.Transform);
        if (!effect.IsFly) return false;

        FindWay();
        if (!HasTarget)
        {
            effect.OnHideSceneObject();
            effect.EffectMoveEndCallBack.OnMoveEndCallBack(-1, showRelation: true);
            return false;
        }

        effect.EffectRelation.relationCount = 1;
        Begin();
        return true;
    }

    public void Update()
    {
        if (pastFirstFrame) effect.EffectTrailControl.OnEnableEffectTrail(true);
        pastFirstFrame = true;
        if (IsDone) return;

        if (targetTran != null) targetPos = targetTran.Position;
        Step();
    }

    public virtual void Clear()
    {
        targetTran = null;
        IsDone = true;
    }

    /// <summary>
    /// Adds targets for a flight in hops, with their capsules if they have any, and restarts the flight. Nothing calls it.
    /// </summary>
    public void OnSetMTList(IReadOnlyList<Transform> targets, IReadOnlyList<ColliderComp> capsules, bool isClear)
    {
        if (targets.Count == 0) return;

        if (isClear)
        {
            effect.MTList.Clear();
            effect.EffectCollider.ClearTargetColliderComp();
        }

        effect.MTList.AddRange(targets.Select(target => new TSEffect1.MoveTranInfo { tran = target }));
        foreach (var capsule in capsules) effect.EffectCollider.AddTargetColliderComp(capsule);
        InitMove();
    }

    protected virtual bool HasTarget => targetTran != null || targetPos != default;

    protected virtual void Begin() { }
    protected virtual void Step() { }

    /// <summary>Returns the target's mount point where the flight ends, or the target itself if it has none.</summary>
    protected Transform CheckMountPoints(Transform target) => MountPoint.Find(target.SceneObject, effect.endMountPoint).Alive ?? target;

    protected bool Touches(Vector3 point) => !effect.ignoreColliderBox && effect.EffectCollider.OnTouchSelfCollider(point);
    protected bool HasArrived(Vector3 point) => Touches(point) || Vector3.Distance(point, targetPos) <= effect.MaxCollideDis;

    /// <summary>Notifies the owner. Then the effect turns back or ends.</summary>
    protected void Arrive(int index = 0, bool showRelation = true)
    {
        effect.EffectMoveEndCallBack.OnMoveEndCallBack(index, showRelation);

        // The owner may have ended the use in its callback.
        if (!IsDone && !effect.EffectRebound.CheckCanRebound())
            effect.EffectDelayDestoryControl.OnCollision();
    }

    /// <summary>Moves one stride towards the goal, but never past it.</summary>
    protected Vector3 StepTowards(Vector3 from, Vector3 goal) =>
        Vector3.Distance(from, goal) <= Stride ? goal : from + (goal - from).Unit * Stride;

    /// <summary>Moves a part and turns it in the direction of travel.</summary>
    protected static void Fly(Transform part, Vector3 to)
    {
        if (to != part.Position) part.LookAt(to);
        part.Position = to;
    }

    void FindWay()
    {
        targetTran = effect.Target == null ? null : CheckMountPoints(effect.Target.Transform);
        startPos = tran.Position;
        targetPos = targetTran.Alive?.Position ?? effect.TargetPos;
    }
}
