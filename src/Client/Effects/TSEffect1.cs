namespace Game.Effect;

/// <summary>
/// The main component of an effect object, such as a bullet, a beam, a hit or a death. Its settings come from the template. It only flies,
/// makes its sound or ends by itself after <see cref="Init"/>. The effect never destroys itself; it is only hidden until its next use.
/// </summary>
public sealed partial class TSEffect1 : Component
{
    /// <summary>Seconds by which an effect without a fade-out outlasts its lifetime.</summary>
    const float GracePeriod = .1f;

    /// <summary>The source and target objects. Without a target, the effect flies to <see cref="TargetPos"/>.</summary>
    public SceneObject? Src, Target;
    public Vector3 TargetPos;

    NTimer.Timer? autoHide, fadeOut;
    TSEffectBaseMove? move;
    FlyEnum moveType;

    public TSEffectActiveControl EffectActiveControl => field ??= new(this);
    public TSEffectAnimControl EffectAnimControl => field ??= new(this);
    public TSEffectParticleControl EffectParticleControl => field ??= new(this);
    public TSEffectMeshRendererControl EffectMeshRendererControl => field ??= new(this);
    public TSEffectBeamControl EffectBeamControl => field ??= new(this);
    public TSEffectTrailControl EffectTrailControl => field ??= new(this);
    public TSEffectDelayDestoryControl EffectDelayDestoryControl => field ??= new(this);
    public TSEffectScale EffectScale => field ??= new(this);
    public TSEffectSound EffectSound => field ??= new(this);
    public TSEffectMoveEndCallBack EffectMoveEndCallBack => field ??= new(this);
    public TSEffectDestroyCallBack EffectDestroyCallBack => field ??= new(this);
    public TSEffectBirthAndTargetPointRandomOffset BirthTargetPointRandomOffset => field ??= new();
    public TSEffectCollider EffectCollider => field ??= new(this);
    public TSEffectColliderCheck EffectColliderCheck => field ??= new();
    public TSEffectRebound EffectRebound => field ??= new(this);
    public TSEffectRelation EffectRelation => field ??= new(this);

    /// <summary>The motion for <see cref="FlyType"/>. It is reused from one flight to the next.</summary>
    public TSEffectBaseMove EffectMove
    {
        get
        {
            if (move == null || moveType != FlyType)
            {
                move = TSEffectBaseMove.For(this);
                moveType = FlyType;
            }

            return move;
        }
    }

    /// <summary>Starts a use of the effect.</summary>
    public void Init()
    {
        Enabled = true;
        if (IsOnTargetPos && Src != null) Transform.Rotation = Src.Transform.Rotation;

        AutoDestory();
        EffectSound.InitSound();
        EffectMove.InitMove();
        EffectRelation.OnLoadRelationRes();
    }

    /// <summary>Starts or restarts the countdown of an effect that ends by itself.</summary>
    public void AutoDestory()
    {
        if (!IsAutoDestory) return;

        bool fades = DelayDestoryTime > 0;
        if (fades)
            NTimer.CountDownNoPool(ref fadeOut, AutoDestoryTime, () => EffectParticleControl.ParticleSystemEmissionEnable(false));

        float rest = fades ? DelayDestoryTime : GracePeriod;
        NTimer.CountDownNoPool(ref autoHide, AutoDestoryTime + rest, HandleAutoDestroy);
    }

    public void ResetAutoDestoryTime(float seconds)
    {
        if (!IsAutoDestory) return;

        AutoDestoryTime = seconds;
        AutoDestory();
    }

    /// <summary>Hides the effect. If it flies, this also ends its use.</summary>
    public void OnHideSceneObject()
    {
        if (IsFly)
        {
            HandleAutoDestroy();
        }
        else
        {
            EffectActiveControl.ShowObjActivity(false);
            EffectSound.Clear();
        }
    }

    /// <summary>Ends the use: hides and resets the effect, then notifies its owners.</summary>
    public void HandleAutoDestroy()
    {
        OnClear();
        EffectScale.ResetScale();
        EffectActiveControl.ShowObjActivity(false);
        EffectActiveControl.SetImmediateObjActive(true);
        EffectDestroyCallBack.DestroyCallBack();
    }

    /// <summary>Stops the timers, motion and sound, and releases the source, the target and the flight callbacks.</summary>
    public void OnClear()
    {
        StopTimers();
        EffectMoveEndCallBack.OnClearMoveEndCallBack();
        EffectColliderCheck.OnClearColliderCheck();
        EffectCollider.ClearTargetColliderComp();
        EffectRebound.Clear();
        EffectSound.Clear();
        move?.Clear();
        Src = null;
        Target = null;
        Enabled = false;
    }

    /// <summary>Attaches the effect to the object, so that it moves along.</summary>
    public void AttachTo(Transform parent)
    {
        SceneObject.SetParent(parent.SceneObject, keepPlace: false);
        Transform.LocalPosition = default;
        Transform.LocalRotation = Quaternion.Identity;
    }

    /// <summary>Places the effect on an object, as its settings require.</summary>
    public void OnSetPos(Transform target)
    {
        Target = target.SceneObject;
        if (IsOnTargetPos && startMountPoint != MountPoint.MountPointEnum.NONE)
            OnSetStartPos(target);
        else if (IsOnTargetPos && !IsFollow)
            MoveTo(target);
        else
            AttachTo(target);
    }

    /// <summary>Attaches the effect to the source's start mount point. Without that mount point, the effect stays where it is.</summary>
    public void FollowSrcStartMountPoint()
    {
        if (MountPoint.Find(Src, startMountPoint).Alive is { } mount) AttachTo(mount);
    }

    /// <summary>
    /// Does nothing unless the object has the effect's start mount point. Attaches the effect to that point if it follows, otherwise moves
    /// it to the object itself.
    /// </summary>
    internal void OnSetStartPos(Transform on)
    {
        if (MountPoint.Find(on.SceneObject, startMountPoint).Alive is not { } mount) return;

        if (IsFollow)
            AttachTo(mount);
        else
            MoveTo(on);
    }

    internal void MoveTo(Transform place)
    {
        Transform.Position = place.Position;
        Transform.Rotation = place.Rotation;
    }

    /// <summary>Hides the trails until the second frame of the motion, to avoid a streak from the place of the last use.</summary>
    protected override void OnEnable() => EffectTrailControl.OnEnableEffectTrail(false);

    protected override void OnUpdate()
    {
        if (!IsOnTargetPos) move?.Update();
    }

    protected override void OnLateUpdate()
    {
        if (!IgnoreRotation) return;

        if (IsFollow)
            Transform.Rotation = Quaternion.Identity;
        else
            Transform.LocalRotation = Quaternion.Identity;
    }

    protected override void OnDestroy()
    {
        StopTimers();
        EffectSound.Clear();
        EffectDestroyCallBack.DestroyCallBack();
    }

    void StopTimers()
    {
        NTimer.SafeDestroy(ref autoHide);
        NTimer.SafeDestroy(ref fadeOut);
        EffectDelayDestoryControl.Clear();
    }
}
