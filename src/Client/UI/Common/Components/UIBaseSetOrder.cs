namespace UI;

/// <summary>Applies the sorting of a window's canvas to the renderers below it.</summary>
public sealed class UIBaseSetOrder : Component
{
    public void InitCanvas(Canvas? canvas)
    {
        if (canvas == null) return;

        foreach (var renderer in SceneObject.AllBelow<Renderer>())
        {
            renderer.SortingLayer = canvas.SortingLayer;
            renderer.SortingOrder = canvas.SortingOrder;
        }
    }
}
