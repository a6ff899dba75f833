/*
 * Turns changes of an object's active state into pooled scene models. The data calls
 * OnObjectActiveStateChange after the state has changed. Showing takes a model from the pool by
 * template and level and records it in views, and hiding returns it under the recorded key.
 */
namespace Skeln.Map;

/// <summary>The models of the objects in view. They come from a separate pool.</summary>
public sealed class DynamicObjectLayerView(DynamicObjectLayerData layerData) : MapLayerView(layerData, loadsLater: true)
{
    readonly Dictionary<int, Shown> views = [];
    readonly OptimizedSceneObjectPool objectPool = new(OnCreateSceneObject);

    public void OnObjectActiveStateChange(IDynamicObjectData data, int lod)
    {
        if (data.IsObjActive())
            ShowObject(data, lod);
        else
            HideObject(data);
    }

    public void OnObjectScaleChange(IDynamicObjectData data)
    {
        if (views.TryGetValue(data.GetEntityID(), out var shown))
            shown.Model.Transform.LocalScale = data.GetScale();
    }

    /// <summary>
    /// Nothing to do here: when the level changes, the data hides the old cells and shows the new
    /// ones, which swaps the models through the callback.
    /// </summary>
    public override void SetZoom(float zoom, bool lodChanged) { }
    public override void ReloadVisibleViews() { }

    public override void OnDestroy()
    {
        foreach (var shown in views.Values) shown.Model.Destroy();
        views.Clear();
        objectPool.Clear();
        base.OnDestroy();
    }

    static SceneObject? OnCreateSceneObject(int modelTemplateID, int lod) =>
        Map.currentMap!.FindObject(modelTemplateID) is ModelTemplate template
        ? Map.currentMap.view.LoadSceneObject(template.GetLODTemplatePath(lod))
        : null;

    void ShowObject(IDynamicObjectData data, int lod)
    {
        int template = data.GetModelTemplateID();
        // Without a model no entry is recorded, so hiding this object later does nothing.
        if (objectPool.Require(template, lod, hasHeight: false).Alive is not { } model) return;

        views[data.GetEntityID()] = new(model, template, lod);
        model.SetParent(root, keepPlace: false);
        model.Transform.LocalPosition = data.GetPosition();
        model.Transform.LocalRotation = data.GetRotation();
        // An X scale of 0 leaves the model with the scale it had when it came from the pool.
        if (data.GetScale().X != 0) model.Transform.LocalScale = data.GetScale();
    }

    void HideObject(IDynamicObjectData data)
    {
        if (views.Remove(data.GetEntityID(), out var shown))
            objectPool.Release(shown.Template, shown.Lod, shown.Model, hasHeight: false);
    }

    /// <summary>A model, with the template and level that it must be returned under.</summary>
    readonly record struct Shown(SceneObject Model, int Template, int Lod);
}
