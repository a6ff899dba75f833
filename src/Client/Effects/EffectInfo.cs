using Game.Sprite;

namespace Game.Effect;

/// <summary>
/// One loaded effect of a row of <see cref="CR8Effects"/>, with the one that follows it. <see cref="EffectManager"/> lends it; when a use
/// is over, it goes back by itself. Without a row, or if nothing could be loaded, it can be played all the same and shows nothing.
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

    /// <summary>Whether the effect waits in the pool.</summary>
    public bool isIdle { get; internal set; }

    public TSEffect1? Tseffect { get; private set; }
    public SceneObject? Obj => Tseffect.Alive?.SceneObject;
    public Transform? Tran => Tseffect.Alive?.Transform;

    internal int FollowUpId => relationEffect?.effectId ?? 0;

    /// <summary>Plays it where it is.</summary>
    /// <param name="seconds">How long it lasts; 0 for as long as its template says.</param>
    /// <param name="onEnd">Told when it is over. Without it the effect stays with whoever plays it.</param>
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

    /// <summary>Plays it at a point of the world.</summary>
    /// <param name="autoDestory">Whether the effect ends after the time of its row.</param>
    public void PlayEffect(Vector3 place, bool autoDestory = true)
    {
        if (Tseffect.Alive is not { } effect) return;

        Prepare(effect, autoDestory);
        effect.Transform.Position = place;
        Start(effect);
    }

    /// <summary>Plays it for a unit at a point of the world.</summary>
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

    /// <summary>Hangs it on the unit's mount point that its template names.</summary>
    public void PlayEffectBySrcMountPoint(TActor unit)
    {
        if (Tseffect.Alive is not { } effect) return;

        Prepare(effect, autoDestory: true);
        effect.Src = unit.sceneObject;
        effect.FollowSrcStartMountPoint();
        Start(effect);
    }

    /// <summary>Lets it fly from one unit to another, at the speed of its row. The callback gets the target and the load.</summary>
    /// <param name="muzzle">The point of the world where it leaves the first one.</param>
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

    /// <summary>Lets it fly from one point to another, for some seconds at most.</summary>
    /// <param name="speed">0 for that of its row.</param>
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

    /// <summary>Hangs it on that object, with which it moves from now on.</summary>
    public void FollowTarget(SceneObject? target)
    {
        if (Tseffect.Alive is not { } effect || target == null) return;

        effect.Target = target;
        effect.AttachTo(target.Transform);
    }

    public void UpdateRotate(Vector3 localEulerAngles) => Tran.Alive?.LocalEuler = localEulerAngles;

    /// <summary>Only its turn about the vertical axis stays.</summary>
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

    /// <summary>Shows or hides it, and with it the one that follows.</summary>
    public void ShowObjActivity(bool active, bool isContainRelation = false)
    {
        if (Tseffect.Alive is not { } effect) return;

        if (active && effect.DelayDestoryTime > 0)
            effect.EffectParticleControl.ParticleSystemEmissionEnable(true);
        effect.EffectActiveControl.ShowObjActivity(active);
        if (isContainRelation) effect.EffectRelation.RelationObjShowActivity(active);
    }

    /// <summary>Hides it until it is played again. It stays lent.</summary>
    public void ResetEffect()
    {
        if (Tseffect.Alive is not { } effect) return;

        ShowObjActivity(active: false, isContainRelation: true);
        effect.EffectMoveEndCallBack.OnClearMoveEndCallBack();
        Park(effect);
    }

    /// <summary>Ends the use before its time.</summary>
    public void HideAndDestory()
    {
        Tseffect.Alive?.OnHideSceneObject();
        EffectDestory();
    }

    /// <summary>Ends a flight on its way. One that is just arriving leaves what follows it where it is.</summary>
    internal void EndFlight()
    {
        if (Tseffect.Alive is not { IsFly: true, Enabled: true } effect) return;

        if (effect.EffectMoveEndCallBack.IsAwaited)
            HideAndDestory();
        else
            effect.Target = null;
    }

    /// <summary>Ends the use of the effect. Called again, it does nothing.</summary>
    public void EffectDestory()
    {
        var heard = onDestroyEvent;
        onDestroyEvent = null;
        heard?.Invoke();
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
