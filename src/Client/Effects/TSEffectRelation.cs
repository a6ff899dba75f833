using static Game.Effect.TSEffect1.FlyEnum;

namespace Game.Effect;

/// <summary>The follow-up effects, shown where a flying effect arrives. They take turns and are kept for later uses.</summary>
public sealed class TSEffectRelation(TSEffect1 effect)
{
    readonly List<TSEffect1> followUps = [];
    Action<int, TSEffect1>? loader;
    int next;

    /// <summary>How many follow-up effects a flight needs: one, or one for each part of a fan or each hop.</summary>
    public int relationCount { get; internal set; } = 1;

    /// <summary>The priority for <see cref="EffectNumLimit"/>. Higher values win.</summary>
    public int Priority { get; private set; }

    /// <summary>
    /// At the next start, the loader is called with the follow-up effect's id, as often as copies are needed. It must pass each copy to
    /// <see cref="SetRelationObj"/>.
    /// </summary>
    public void SetRelationObjAction(Action<int, TSEffect1> relationAction) => loader = relationAction;

    public void SetRelationObj(TSEffect1 followUp, int priority)
    {
        followUp.EffectActiveControl.ShowObjActivity(false);
        followUps.Add(followUp);
        Priority = priority;
    }

    public void OnLoadRelationRes()
    {
        if (effect.RelationEffectId < 1 || loader == null) return;

        for (int i = 0; i < relationCount; i++) loader(effect.RelationEffectId, effect);
        loader = null;
    }

    /// <summary>
    /// Plays the next follow-up effect from its start, where the flight ended. With <paramref name="resetPos"/>, most kinds of flight put
    /// it on their target instead.
    /// </summary>
    public void OnShowRelationRes(bool resetPos)
    {
        if (followUps.Count == 0) return;

        int index = next % followUps.Count;
        next = index + 1;
        if (followUps[index].Alive is not { } followUp) return;

        followUp.Transform.Position = effect.EffectCollider.GetColliderPos();
        followUp.EffectActiveControl.ShowObjActivity(false);
        followUp.EffectActiveControl.ShowObjActivity(true);

        bool canMoveToTarget = effect.FlyType is LINE or FIXEDLINE or CURVE or CIRCLE or EJECTION;
        if (resetPos && canMoveToTarget && TargetOf(index).Alive is { } target) Place(followUp, target);
    }

    public void RelationObjShowActivity(bool active)
    {
        foreach (var followUp in followUps) followUp.Alive?.EffectActiveControl.ShowObjActivity(active);
    }

    public bool IsActive() => followUps.Exists(followUp => followUp.EffectActiveControl.IsActive());

    public void Clear()
    {
        followUps.Clear();
        relationCount = 1;
        next = 0;
    }

    /// <summary>Returns the effect's own target or, without one, the target of the hop. For a fan, that is the moving part.</summary>
    Transform? TargetOf(int index)
    {
        if (effect.Target != null) return effect.Target.Transform;

        var listed = effect.MTList.ElementAtOrDefault(index) ?? effect.MTList.FirstOrDefault();
        return listed?.tran;
    }

    static void Place(TSEffect1 followUp, Transform target)
    {
        bool isFastened = followUp.IsFollow || followUp.startMountPoint != MountPoint.MountPointEnum.NONE;
        if (followUp.IsOnTargetPos && isFastened)
        {
            followUp.OnSetPos(target);
            followUp.Transform.LocalScale = Vector3.One;
        }
        else
        {
            followUp.Target = target.SceneObject;
            followUp.MoveTo(target);
        }
    }
}
