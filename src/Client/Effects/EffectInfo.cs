using Game.Sprite;

namespace Game.Effect;

/// <summary>
/// A loaded effect of a <see cref="CR8Effects"/> row, together with its follow-up effect. <see cref="EffectManager"/> pools it. Without a
/// row, or if loading failed, playing it does nothing.
/// </summary>
public sealed class EffectInfo
{
    static readonly Vector3 offStage = new(0, -1000, 0);
    static int lastId = 1000;

    readonly EffectInfo? relationEffect;
    readonly CR8Effects? row;
    readonly Action<object?, TSEffect1> ended;
    Action? onDestroyEvent;

    public EffectInfo(int effectId, EffectInfo? relationEffect = null)
    {
        this.effectId = effectId;
        this.relationEffect = relationEffect;
        Id = ++lastId;
        ended = (_, _) => EffectDestory();
        row = effectId > 0 ? CH<CR8Effects>.I(effectId) : null;
        LoadEffectRes();
    }

    public int Id { get; }
    public int effectId { get; }

    /// <summary>Whether the effect is in the pool.</summary>
    public bool isIdle { get; internal set; }

    public TSEffect1? Tseffect { get; private set; }
    public SceneObject? Obj => Tseffect.Alive?.SceneObject;
    public Transform? Tran => Tseffect.Alive?.Transform;

    internal int FollowUpId => relationEffect?.effectId ?? 0;

    /// <summary>Plays the effect where it is.</summary>
    /// <param name="seconds">How long an effect that ends by itself lasts; 0 keeps the duration that is already set.</param>
    /// <param name="onEnd">Called when the effect is over. Without it, the effect doesn't return to the pool by itself.</param>
    public void PlayEffect(float seconds = 0, Action<object?, TSEffect1>? onEnd = null)
    {
        if (Tseffect.Alive is not { } effect) return;

        if (seconds > 0) effect.AutoDestoryTime = seconds;
        effect.EffectDestroyCallBack.ClearDestroyCallBack();
        if (onEnd != null)
        {
            effect.EffectDestroyCallBack.SetDestroyCallBack(ended, null);
            effect.EffectDestroyCallBack.SetDestroyCallBack(onEnd, null);
        }

        Start(effect);
    }

    /// <summary>Plays the effect at a world position.</summary>
    /// <param name="autoDestory">Whether the effect ends after the duration given by its row.</param>
    public void PlayEffect(Vector3 place, bool autoDestory = true)
    {
        if (Tseffect.Alive is not { } effect) return;

        Prepare(effect, autoDestory);
        effect.Transform.Position = place;
        Start(effect);
    }

    /// <summary>Plays the effect at a world position or, if the unit has the effect's start mount point, on the unit.</summary>
    /// <inheritdoc cref="PlayEffect(Vector3, bool)"/>
    public void PlayEffect(TActor unit, Vector3 place, bool autoDestory = true)
    {
        if (Tseffect.Alive is not { } effect) return;

        Prepare(effect, autoDestory);
        effect.Transform.Position = place;
        effect.Src = unit.sceneObject;
        effect.Target = unit.sceneObject;
        effect.IsOnTargetPos = true;
        Start(effect);
    }

    /// <summary>Plays an effect that follows its unit, on the mount point named by its template.</summary>
    public void PlayEffectBySrcMountPoint(TActor unit)
    {
        if (Tseffect.Alive is not { } effect) return;

        Prepare(effect, autoDestory: true);
        effect.Src = unit.sceneObject;
        effect.FollowSrcStartMountPoint();
        Start(effect);
    }

    /// <summary>Makes the effect fly from one unit to another. The callback receives the target and the payload.</summary>
    /// <param name="muzzle">The world position where the flight starts, unless the template places the effect on the source.</param>
    public void PlayEffect(TActor from, TActor target, Vector3 muzzle, object? load, Action<int, object?, object?> moveEndAction)
    {
        if (Tseffect.Alive is not { } effect || row == null) return;

        Prepare(effect, autoDestory: false);
        SetFlight(effect, row.EffectsSpeed);
        effect.Transform.Position = muzzle;
        effect.Src = from.sceneObject;
        effect.Target = target.LoadedModel;
        effect.EffectMoveEndCallBack.SetMoveEndCallBack(moveEndAction, target, load);
        Start(effect);
    }

    /// <summary>Makes the effect fly from one point to another, for a limited number of seconds.</summary>
    /// <param name="speed">0 for the default speed.</param>
    public void PlayBulletEffect(
        Transform from, Transform to, float speed, float seconds, Action<int, object?, object?> moveEndAction, Action onEffectDestory)
    {
        if (Tseffect.Alive is not { } effect || row == null) return;

        Prepare(effect, autoDestory: true);
        onDestroyEvent = onEffectDestory;
        SetFlight(effect, speed > 0 ? speed : row.EffectsSpeed);
        effect.AutoDestoryTime = seconds;
        effect.Transform.Position = from.Position;
        effect.Src = from.SceneObject;
        effect.Target = to.SceneObject;
        effect.EffectMoveEndCallBack.SetMoveEndCallBack(moveEndAction, null, null);
        Start(effect);
        effect.Transform.LookAt(to.Position);
    }

    /// <summary>Attaches the effect to the target, so that it moves along.</summary>
    public void FollowTarget(SceneObject? target)
    {
        if (Tseffect.Alive is not { } effect || target == null) return;

        effect.Target = target;
        effect.AttachTo(target.Transform);
    }

    public void UpdateRotate(Vector3 localEulerAngles) => Tran.Alive?.LocalEuler = localEulerAngles;

    /// <summary>Keeps only the rotation about the vertical axis.</summary>
    public void ResetRotationXZ() => Tran.Alive?.Euler = new(0, Tran!.Euler.Y, 0);

    public void UpdateEffectPos(Transform parent, Vector3 localPos, Vector3 localScale)
    {
        if (Tran.Alive is not { } tran) return;

        tran.SceneObject.SetParent(parent.SceneObject, keepPlace: false);
        tran.LocalPosition = localPos;
        tran.LocalScale = localScale;
    }

    public void ResetAutoDestoryTime(float seconds)
    {
        if (Tseffect.Alive is { Enabled: true } effect) effect.ResetAutoDestoryTime(seconds);
    }

    /// <summary>Shows or hides the effect, and optionally its follow-up effect.</summary>
    public void ShowObjActivity(bool active, bool isContainRelation = false)
    {
        if (Tseffect.Alive is not { } effect) return;

        if (active && effect.DelayDestoryTime > 0)
            effect.EffectParticleControl.ParticleSystemEmissionEnable(true);
        effect.EffectActiveControl.ShowObjActivity(active);
        if (isContainRelation) effect.EffectRelation.RelationObjShowActivity(active);
    }

    /// <summary>Hides the effect without returning it to the pool.</summary>
    public void ResetEffect()
    {
        if (Tseffect.Alive is not { } effect) return;

        ShowObjActivity(active: false, isContainRelation: true);
        effect.EffectMoveEndCallBack.OnClearMoveEndCallBack();
        Park(effect);
    }

    /// <summary>Ends the use early.</summary>
    public void HideAndDestory()
    {
        Tseffect.Alive?.OnHideSceneObject();
        EffectDestory();
    }

    /// <summary>Ends a flight whose owner hasn't been notified yet. Any other flight only loses its target.</summary>
    internal void EndFlight()
    {
        if (Tseffect.Alive is not { IsFly: true, Enabled: true } effect) return;

        if (effect.EffectMoveEndCallBack.IsPending)
            HideAndDestory();
        else
            effect.Target = null;
    }

    /// <summary>Ends the use and returns the effect to the pool. Further calls do nothing.</summary>
    public void EffectDestory()
    {
        var handlers = onDestroyEvent;
        onDestroyEvent = null;
        handlers?.Invoke();
        if (isIdle) return;

        if (Tseffect.Alive is { } effect) Park(effect);
        EffectManager.I.RecycleEffectInfo(this);
    }

    public void Dispose()
    {
        onDestroyEvent = null;
        relationEffect?.Dispose();
        if (Tseffect.Alive is not { } effect) return;

        effect.EffectDestroyCallBack.ClearDestroyCallBack();
        effect.OnClear();
        effect.SceneObject.Active = false;
        effect.SceneObject.Destroy();
    }

    static void SetFlight(TSEffect1 effect, float speed)
    {
        if (!effect.IsUseLoaclFlySpeed) effect.FlySpeed = speed * AdEventGameData.I.OriginTimes;
        effect.IsFly = speed > 0;
    }

    static void Park(TSEffect1 effect)
    {
        effect.SceneObject.SetParent(GameInstance.EffectRootTran.SceneObject, keepPlace: false);
        effect.Transform.LocalPosition = offStage;
        effect.Transform.LocalScale = Vector3.One;
    }

    void LoadEffectRes()
    {
        if (row == null) return;
        if (Dizi.BattleAssets.Load(row.EffectsStr, $"LoadEffectRes error _effect={row.Id} EffectsStr=").Alive is not { } copy) return;

        Tseffect = copy.GetOrAdd<TSEffect1>();
        Tseffect.AutoDestoryTime = row.EffectsTime;
        if (relationEffect?.Tseffect.Alive is { } followUp)
            Tseffect.EffectRelation.SetRelationObj(followUp, priority: 0);
        Park(Tseffect);
        ShowObjActivity(active: false, isContainRelation: true);
    }

    void Prepare(TSEffect1 effect, bool autoDestory)
    {
        effect.EffectDestroyCallBack.ClearDestroyCallBack();
        effect.EffectDestroyCallBack.SetDestroyCallBack(ended, null);
        effect.IsAutoDestory = autoDestory;
        if (autoDestory) effect.AutoDestoryTime = row!.EffectsTime;
    }

    void Start(TSEffect1 effect)
    {
        ShowObjActivity(false);
        ShowObjActivity(true);
        effect.Init();
    }
}
