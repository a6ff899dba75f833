namespace Logic;

/// <summary>
/// A pool of small stages outside the world. Each is rendered to a texture, so that windows can show effects of the world.
/// </summary>
public sealed class UI3DEffectMgr : SessionIns<UI3DEffectMgr>
{
    /// <summary>Distance between two stages, which keeps a neighbour's effects out of a camera's view.</summary>
    const float Spacing = 100;

    readonly List<UI3DEffect> ui3DEffectList = [];
    SceneObject? ui3DEffectRoot;

    public void Init() => ui3DEffectRoot = ui3DEffectRoot.Alive ?? new SceneObject("UI3DEffectRoot");

    public void DeInit()
    {
        ui3DEffectList.ForEach(stage => stage.Destroy());
        ui3DEffectList.Clear();
        ui3DEffectRoot.Alive?.Destroy();
        ui3DEffectRoot = null;
    }

    /// <summary>A stage that is reused keeps the size with which it was created.</summary>
    public UI3DEffect GetUI3DEffect(int width, int height)
    {
        var stage = ui3DEffectList.Find(existing => !existing.Using()) ?? AddStage(width, height);
        stage.SetUsing(true);
        return stage;
    }

    public void ReleaseUI3DEffect(UI3DEffect uI3DEffect)
    {
        uI3DEffect.SetUsing(false);
        uI3DEffect.Reset();
    }

    protected override void OnSessionEnd() => DeInit();

    UI3DEffect AddStage(int width, int height)
    {
        var root = Content.Load<SceneObject>(ResourceDict.ui3DEffectRoot)!.Clone(ui3DEffectRoot);
        root.Transform.LocalPosition += Vector3.UnitX * Spacing * ui3DEffectList.Count;

        var stage = new UI3DEffect(root, width, height);
        ui3DEffectList.Add(stage);
        return stage;
    }
}
