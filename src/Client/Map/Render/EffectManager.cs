namespace Render;

/// <summary>The effects of the map. Templates are loaded once; what is given back waits for its next use.</summary>
public sealed class EffectManager : SessionIns<EffectManager>
{
    const float m_RecylePeriodTime = .5f;

    readonly Dictionary<int, SceneObject> m_LoadedEffectObjects = [];
    readonly Dictionary<int, List<Effect>> m_PendingLoadingEffectObj = [];
    readonly Dictionary<int, Queue<Effect>> m_InPoolObjects = [];
    readonly Dictionary<int, Effect> m_AllUsingObjList = [];
    SceneObject? m_EffectPoolRootNode;
    int m_EffectGIdIndex = 1;
    float m_TimeDelta;

    static SceneObject InUse => EffectMgr.EffectRoot!;

    public void Init()
    {
        EffectMgr.Init();
        m_EffectPoolRootNode = new SceneObject("EffectPool");
        m_EffectPoolRootNode.KeepOnLoad();
        FrameUpdateMgr.RegisterRenderingUpdate(this, Update);
    }

    public Effect? GetEffect(int gId) => m_AllUsingObjList.GetValueOrDefault(gId);

    /// <param name="aliveTimeSecond">After that it goes by itself; 0 keeps it until it is given back.</param>
    public Effect? CreateEffect(int effectCfgId, float aliveTimeSecond)
    {
        if (m_EffectPoolRootNode == null || CH<CEffectList>.I(effectCfgId) is not { } row) return null;

        var effect = m_InPoolObjects.GetValueOrDefault(effectCfgId) is { Count: > 0 } idle ? idle.Dequeue() : Make(effectCfgId, row.File);
        effect.ReleaseTime = aliveTimeSecond > 0 ? GameTime.Time + (long)(aliveTimeSecond * 1000) : 0;
        effect.Parent = InUse;
        effect.Active = true;
        m_AllUsingObjList[effect.GId] = effect;
        return effect;
    }

    /// <param name="destroy">Else it is kept for the next use.</param>
    public void RemoveEffect(int gId, bool destroy)
    {
        if (!m_AllUsingObjList.Remove(gId, out var effect)) return;

        effect.End();
        if (destroy)
            effect.Obj.Alive?.Destroy();
        else
            PutBack(effect);
    }

    protected override void OnSessionEnd()
    {
        foreach (int id in m_AllUsingObjList.Keys.ToArray()) RemoveEffect(id, destroy: true);
        m_EffectPoolRootNode.Alive?.Destroy();
        EffectMgr.DeInit();
    }

    Effect Make(int id, string file)
    {
        if (m_LoadedEffectObjects.TryGetValue(id, out var template)) return new Effect(id, m_EffectGIdIndex++, template.Clone());

        var effect = new Effect(id, m_EffectGIdIndex++, new SceneObject(file));
        if (m_PendingLoadingEffectObj.TryGetValue(id, out var waiting))
        {
            waiting.Add(effect);
            return effect;
        }

        m_PendingLoadingEffectObj[id] = [effect];
        ResourceMgr.LoadSceneObjectAsync($"Assets/q5/Res/Effect/template/{file}.template", (_, loaded, _, _) => Receive(id, loaded.Alive as SceneObject));
        return effect;
    }

    void Receive(int id, SceneObject? template)
    {
        if (template == null) return;

        if (m_EffectPoolRootNode.Alive is not { } pool)
        {
            template.Destroy();
            return;
        }

        template.Active = false;
        template.SetParent(pool);
        m_LoadedEffectObjects[id] = template;
        m_PendingLoadingEffectObj.Remove(id, out var waiting);
        waiting?.ForEach(effect => effect.Become(template.Clone()));
    }

    void PutBack(Effect effect)
    {
        if (effect.Obj == null || m_EffectPoolRootNode == null) return;

        effect.Parent = m_EffectPoolRootNode;
        effect.Reset();
        if (!m_InPoolObjects.TryGetValue(effect.Id, out var idle)) m_InPoolObjects[effect.Id] = idle = [];
        idle.Enqueue(effect);
    }

    void Update(float deltaTime)
    {
        m_TimeDelta += deltaTime;
        if (m_TimeDelta < m_RecylePeriodTime || m_AllUsingObjList.Count == 0) return;

        m_TimeDelta = 0;
        ReleaseThoseDue(GameTime.Time);
    }

    void ReleaseThoseDue(long now)
    {
        foreach (var effect in m_AllUsingObjList.Values.Where(effect => effect.ReleaseTime > 0 && effect.ReleaseTime <= now).ToArray())
            RemoveEffect(effect.GId, destroy: false);
    }
}
