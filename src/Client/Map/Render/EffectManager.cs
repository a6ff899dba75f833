namespace Render;

/// <summary>Creates effects by their table row. Templates are loaded once, and removed effects can be reused.</summary>
public sealed class EffectManager : SessionIns<EffectManager>
{
    const float RecyclePeriodTime = .5f;

    readonly Dictionary<int, SceneObject> loadedEffectObjects = [];
    readonly Dictionary<int, List<Effect>> pendingLoadingEffectObj = [];
    readonly Dictionary<int, Queue<Effect>> inPoolObjects = [];
    readonly Dictionary<int, Effect> allUsingObjList = [];
    SceneObject? effectPoolRootNode;
    int effectGIdIndex = 1;
    float timeDelta;

    public void Init()
    {
        EffectMgr.Init();
        effectPoolRootNode = new SceneObject("EffectPool");
        effectPoolRootNode.KeepOnLoad();
        FrameUpdateMgr.RegisterRenderingUpdate(this, Update);
    }

    public Effect? GetEffect(int gId) => allUsingObjList.GetValueOrDefault(gId);

    /// <param name="aliveTimeSecond">Seconds after which the effect ends; 0 to keep it until it is removed.</param>
    public Effect? CreateEffect(int effectCfgId, float aliveTimeSecond)
    {
        if (effectPoolRootNode == null || CH<CEffectList>.I(effectCfgId) is not { } row) return null;

        var effect = AcquireIdle(effectCfgId) ?? Make(effectCfgId, row.File);
        effect.ReleaseTime = aliveTimeSecond > 0 ? GameTime.Time + (long)(aliveTimeSecond * 1000) : 0;
        effect.Parent = EffectMgr.EffectRoot;
        effect.Active = true;
        allUsingObjList[effect.GId] = effect;
        return effect;
    }

    /// <param name="destroy">False to keep the effect for its next use.</param>
    public void RemoveEffect(int gId, bool destroy)
    {
        if (!allUsingObjList.Remove(gId, out var effect)) return;

        effect.End();
        if (destroy)
            effect.Obj.Alive?.Destroy();
        else
            ReturnToPool(effect);
    }

    protected override void OnSessionEnd()
    {
        foreach (int id in allUsingObjList.Keys.ToArray()) RemoveEffect(id, destroy: true);
        effectPoolRootNode.Alive?.Destroy();
        EffectMgr.DeInit();
    }

    /// <summary>Returns an unused effect, or null if there is none.</summary>
    Effect? AcquireIdle(int id)
    {
        var idle = inPoolObjects.GetValueOrDefault(id);
        return idle is { Count: > 0 } ? idle.Dequeue() : null;
    }

    Effect Make(int id, string file)
    {
        if (loadedEffectObjects.TryGetValue(id, out var template))
            return new Effect(id, effectGIdIndex++, template.Clone());

        var effect = new Effect(id, effectGIdIndex++, new SceneObject(file));
        if (pendingLoadingEffectObj.TryGetValue(id, out var waiting))
        {
            waiting.Add(effect);
            return effect;
        }

        pendingLoadingEffectObj[id] = [effect];
        ResourceMgr.LoadSceneObjectAsync(
            $"Assets/q5/Res/Effect/template/{file}.template", (_, loaded, _, _) => Receive(id, loaded.Alive as SceneObject));
        return effect;
    }

    void Receive(int id, SceneObject? template)
    {
        if (template == null) return;

        if (effectPoolRootNode.Alive is not { } pool)
        {
            template.Destroy();
            return;
        }

        template.Active = false;
        template.SetParent(pool);
        loadedEffectObjects[id] = template;
        pendingLoadingEffectObj.Remove(id, out var waiting);
        waiting?.ForEach(effect => effect.ReplacePlaceholder(template.Clone()));
    }

    void ReturnToPool(Effect effect)
    {
        if (effect.Obj == null || effectPoolRootNode == null) return;

        effect.Parent = effectPoolRootNode;
        effect.Reset();
        inPoolObjects.GetOrAdd(effect.Id).Enqueue(effect);
    }

    void Update(float deltaTime)
    {
        timeDelta += deltaTime;
        if (timeDelta < RecyclePeriodTime || allUsingObjList.Count == 0) return;

        timeDelta = 0;
        ReleaseExpired(GameTime.Time);
    }

    void ReleaseExpired(long now)
    {
        var due = allUsingObjList.Values.Where(effect => effect.ReleaseTime > 0 && effect.ReleaseTime <= now).ToArray();
        foreach (var effect in due) RemoveEffect(effect.GId, destroy: false);
    }
}
