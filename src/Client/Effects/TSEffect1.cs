namespace Game.Effect;

/// <summary>
/// The hub of an effect object: a bullet, a beam, a hit, a death. Its template gives the settings. Its owner shows it, says from where
/// to where it goes, hooks in the callbacks and calls <see cref="Init"/>. It is never destroyed here, only hidden for its next use.
/// </summary>
public sealed partial class TSEffect1 : Component
{
    /// <summary>Seconds that an effect without a fade-out outlasts its time.</summary>
    const float Grace = .1f;

    /// <summary>The objects of the source and of the target. Without a target it flies to <see cref="TargetPos"/>.</summary>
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

    /// <summary>The motion that <see cref="FlyType"/> names. It is kept from one flight to the next.</summary>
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

    /// <summary>Starts one use.</summary>
    public void Init()
    {
        Enabled = true;
        if (IsOnTargetPos && Src != null) Transform.Rotation = Src.Transform.Rotation;

        AutoDestory();
        EffectSound.InitSound();
        EffectMove.InitMove();
        EffectRelation.OnLoadRelationRes();
    }

    /// <summary>Starts the countdown of an effect that ends by itself, or starts it anew.</summary>
    public void AutoDestory()
    {
        if (!IsAutoDestory) return;

        bool fades = DelayDestoryTime > 0;
        if (fades)
            NTimer.CountDownNoPool(ref fadeOut, AutoDestoryTime, () => EffectParticleControl.ParticleSystemEmissionEnable(false));

        float rest = fades ? DelayDestoryTime : Grace;
        NTimer.CountDownNoPool(ref autoHide, AutoDestoryTime + rest, HandleAutoDestroy);
    }

    public void ResetAutoDestoryTime(float seconds)
    {
        if (!IsAutoDestory) return;

        AutoDestoryTime = seconds;
        AutoDestory();
    }

    /// <summary>Hides the effect. For one that flies this is the end of its use.</summary>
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

    /// <summary>Ends the use: hides and clears the effect, then tells its owners.</summary>
    public void HandleAutoDestroy()
    {
        OnClear();
        EffectScale.ResetScale();
        EffectActiveControl.ShowObjActivity(false);
        EffectActiveControl.SetImmediateObjActive(true);
        EffectDestroyCallBack.DestroyCallBack();
    }

    /// <summary>Stops the timers, the motion and the sound, and lets go of source, target and the callbacks of the flight.</summary>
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

    /// <summary>Hangs it on that object, with which it moves from now on.</summary>
    public void AttachTo(Transform parent)
    {
        SceneObject.SetParent(parent.SceneObject, keepPlace: false);
        Transform.LocalPosition = default;
        Transform.LocalRotation = Quaternion.Identity;
    }

    /// <summary>Puts the effect on an object, in the way that its settings say.</summary>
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

    /// <summary>The effect stays where it is if the source has no such point.</summary>
    public void FollowSrcStartMountPoint()
    {
        if (MountPoint.Find(Src, startMountPoint).Alive is { } mount) AttachTo(mount);
    }

    /// <summary>
    /// If the object has the effect's start point: hangs the effect there if it follows, else puts it on the object itself.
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

    /// <summary>Hides the trails until the motion's second frame, so that no streak leads here from the last use.</summary>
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
