namespace Game.Utils;

/// <summary>Holds the renderer beside it to one sorting, whatever else tries to change that.</summary>
public sealed class SortingLayerUtils : Component
{
    public string _sortingLayerName = "Default";
    public int _sortingOrder;

    Renderer? renderer;

    protected override void OnStart() => renderer = SceneObject.Find<Renderer>();

    protected override void OnUpdate()
    {
        if (renderer == null) return;

        renderer.SortingLayer = Layers.Sorting(_sortingLayerName);
        renderer.SortingOrder = _sortingOrder;
    }
}
