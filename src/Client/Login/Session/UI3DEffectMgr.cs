namespace Logic;

/// <summary>A pool of small stages outside the world, each filmed into a texture, by which a window can show a world effect.</summary>
public sealed class UI3DEffectMgr : SessionIns<UI3DEffectMgr>
{
    /// <summary>Between two stages, so that no camera sees its neighbour's effects.</summary>
    const float Spacing = 100;

    readonly List<UI3DEffect> m_UI3DEffectList = [];
    SceneObject? m_UI3DEffectRoot;

    public void Init() => m_UI3DEffectRoot = m_UI3DEffectRoot.Alive ?? new SceneObject("UI3DEffectRoot");

    public void DeInit()
    {
        m_UI3DEffectList.ForEach(rig => rig.Destroy());
        m_UI3DEffectList.Clear();
        m_UI3DEffectRoot.Alive?.Destroy();
        m_UI3DEffectRoot = null;
    }

    /// <summary>A rig that was used before keeps the size it was made with.</summary>
    public UI3DEffect GetUI3DEffect(int width, int height)
    {
        var rig = m_UI3DEffectList.Find(rig => !rig.Using()) ?? AddRig(width, height);
        rig.SetUsing(true);
        return rig;
    }

    public void ReleaseUI3DEffect(UI3DEffect uI3DEffect)
    {
        uI3DEffect.SetUsing(false);
        uI3DEffect.Reset();
    }

    protected override void OnSessionEnd() => DeInit();

    UI3DEffect AddRig(int width, int height)
    {
        var root = Content.Load<SceneObject>(ResourceDict.ui3DEffectRoot)!.Clone(m_UI3DEffectRoot);
        root.Transform.LocalPosition += Vector3.UnitX * Spacing * m_UI3DEffectList.Count;
        m_UI3DEffectList.Add(new UI3DEffect(root, width, height));
        return m_UI3DEffectList[^1];
    }
}

public sealed class UI3DEffect
{
    readonly SceneObject m_Root;
    readonly RenderTexture m_RenderTexture;
    readonly List<Effect> m_EffectList = [];

    public UI3DEffect(SceneObject root, int width, int height)
    {
        m_Root = root;
        m_Root.Get<Camera>("Camera").Target = m_RenderTexture = RenderTexture.Rent(width, height);
        SetUsing(false);
    }

    public RenderTexture GetRenderTexture() => m_RenderTexture;
    public bool Using() => m_Root.Active;
    public void SetUsing(bool use) => m_Root.Active = use;

    /// <param name="Id">A row of <see cref="CEffectList"/>; any other id does nothing.</param>
    public void AddEffect(int Id)
    {
        if (CH<CEffectList>.I(Id) is not { } row || EffectManager.I.CreateEffect(Id, row.Time / 1000) is not { } effect) return;

        var place = effect.Obj.Transform;
        effect.Obj.SetParent(m_Root.Child("EffectRoot"));
        (place.LocalPosition, place.LocalScale) = (Vector3.Zero, Vector3.One);
        effect.DestroyCallback = () => m_EffectList.Remove(effect);
        m_EffectList.Add(effect);
    }

    /// <summary>Gives its effects back to their pool.</summary>
    public void Reset()
    {
        foreach (var effect in m_EffectList.ToArray()) EffectManager.I.RemoveEffect(effect.GId, destroy: false);
        m_EffectList.Clear();
    }

    public void Destroy()
    {
        Reset();
        m_RenderTexture.Return();
        m_Root.Destroy();
    }
}
