namespace Skeln.Map;

/// <summary>Shows an object by its template, at the layer's level of detail if the template has that.</summary>
public class ModelView : MapObjectView
{
    const int NoLevel = -1;

    int shownLOD = NoLevel;

    public ModelView(IMapObjectData data, MapLayerView layerView) : base(data, layerView)
    {
        LoadFinished = OnLoadFinish;
        Refresh(layerView.layerData.currentLOD);
    }

    public int currentLOD => shownLOD;

    /// <summary>The callback for tasks that make the model later.</summary>
    protected Action<ModelBase?, bool> LoadFinished { get; }

    public override void SetActive(bool active)
    {
        if (!active) shownLOD = NoLevel;
        Refresh(layerView.layerData.currentLOD);
    }

    public override void SetZoom(float zoom, bool lodChanged)
    {
        int lod = lodChanged ? CalculateLOD() : shownLOD;
        if (lod < 0 || lod == shownLOD) return;

        shownLOD = lod;
        Refresh(lod);
    }

    /// <summary>
    /// Returns the level to show, or -1 for none. If the template lacks the layer's level, the current one stays while the layer's is
    /// coarser. Otherwise, the next finer level that exists is used.
    /// </summary>
    protected virtual int CalculateLOD()
    {
        int target = layerView.layerData.currentLOD;
        if (Data.GetModelTemplate() is not { } template) return NoLevel;
        if (template.ExistLOD(target) || target == shownLOD) return target;
        if (shownLOD == NoLevel) return template.GetNearestLODSmallerThan(target);
        return target > shownLOD ? shownLOD : template.GetNearestLODSmallerThan(shownLOD);
    }

    protected override ModelBase CreateModelInternal(int lod)
    {
        if (!Data.IsObjActive() || Data.GetModelTemplate() is not { } template)
            return ModelPlaceholder.Require();

        ModelBase model = Data.HasFlag(ObjectFlag.kUseRenderTextureModel)
            ? RenderTextureModel.Require(template, Data.GetPosition(), Data.GetScale(), Data.GetRotation())
            : ReusableModel.Require(template, Math.Max(lod, 0), Data.GetPosition(), Data.GetScale(), Data.GetRotation());
        OnModelReady(model.sceneObject);
        return model;
    }

    /// <summary>Forces a new model the next time the layer's level changes.</summary>
    protected void InvalidateLOD() => shownLOD = NoLevel;

    /// <summary>Takes over a loaded model. If there is nothing to show, the placeholder stays.</summary>
    void OnLoadFinish(ModelBase? loaded, bool success)
    {
        if (loaded?.sceneObject == null)
        {
            loaded?.Release();
            return;
        }

        SetModel(loaded);
        Place(Data);
        OnModelReady(loaded.sceneObject);
    }
}
