namespace Game.Utils;

/// <summary>Sets the sorting layer and order of the object's renderer every frame.</summary>
public sealed class SortingLayerUtils : Component
{
    public string _sortingLayerName = "Default";
    public int _sortingOrder;

    Renderer? renderer;

    protected override void OnStart() => renderer = SceneObject.Find<Renderer>();

    protected override void OnUpdate()
    {
        if (renderer == null) return;

        renderer.SortingLayer = Layers.SortingIndex(_sortingLayerName);
        renderer.SortingOrder = _sortingOrder;
    }
}
