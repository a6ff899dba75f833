namespace Logic;

/// <summary>One of the stages of <see cref="UI3DEffectMgr"/>, with the texture that its camera fills.</summary>
public sealed class UI3DEffect
{
    readonly SceneObject root;
    readonly RenderTexture renderTexture;
    readonly List<Effect> effectList = [];

    public UI3DEffect(SceneObject root, int width, int height)
    {
        this.root = root;
        renderTexture = RenderTexture.Rent(width, height);
        root.Get<Camera>("Camera").Target = renderTexture;
        SetUsing(false);
    }

    public RenderTexture GetRenderTexture() => renderTexture;
    public bool Using() => root.Active;
    public void SetUsing(bool use) => root.Active = use;

    /// <param name="Id">A row of <see cref="CEffectList"/>; any other id does nothing.</param>
    public void AddEffect(int Id)
    {
        if (CH<CEffectList>.I(Id) is not { } row || EffectManager.I.CreateEffect(Id, row.Time / 1000) is not { } effect)
            return;

        var place = effect.Obj.Transform;
        effect.Obj.SetParent(root.Child("EffectRoot"));
        place.LocalPosition = Vector3.Zero;
        place.LocalScale = Vector3.One;
        effect.DestroyCallback = () => effectList.Remove(effect);
        effectList.Add(effect);
    }

    /// <summary>Returns all effects to their pool.</summary>
    public void Reset()
    {
        foreach (var effect in effectList.ToArray()) EffectManager.I.RemoveEffect(effect.GId, destroy: false);
        effectList.Clear();
    }

    public void Destroy()
    {
        Reset();
        renderTexture.Return();
        root.Destroy();
    }
}
