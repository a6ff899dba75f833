namespace DeepUI;

/// <summary>Gives the effects and nested canvases of a window the sorting of that window, which they don't follow by themselves.</summary>
[Tag("window")]
public sealed class PopupEffectConfigurator : Component
{
    /// <summary>Left empty, it stands for all renderers and canvases below.</summary>
    public Component[] objects = [];

    /// <summary>Sorted with the window too, and sent to the very back while a layer or tab covers it.</summary>
    public Component[] resetObjects = [];

    /// <summary>When off, <see cref="ResetOrderLayer"/> makes the canvases follow their parents.</summary>
    public bool enableOverrideSorting = true;

    IEnumerable<Component> Sorted => objects.Length > 0
        ? objects
        : [.. SceneObject.AllBelow<Renderer>(inactive: true), .. SceneObject.AllBelow<Canvas>(inactive: true).Where(IsNested)];

    /// <summary>Sorts what a window's root lists with the canvas on that root.</summary>
    public static void ResetOrderLayer(SceneObject? root)
    {
        var canvas = root.Alive?.Find<Canvas>();
        var sorter = root.Alive?.Find<PopupEffectConfigurator>();
        if (canvas == null || sorter == null) return;

        foreach (var sorted in sorter.Sorted)
        {
            SetSortint(sorted, canvas.SortingLayer, canvas.SortingOrder);
            if (!sorter.enableOverrideSorting) (sorted as Canvas).Alive?.OverrideSorting = false;
        }
    }

    public static void SetSortint(Component? sorted, int sortingLayerID, int sortingOrder)
    {
        switch (sorted.Alive)
        {
            case Renderer renderer:
                renderer.SortingLayer = sortingLayerID;
                renderer.SortingOrder = sortingOrder;
                break;
            case Canvas canvas:
                canvas.SortingLayer = sortingLayerID;
                canvas.SortingOrder = sortingOrder;
                break;
        }
    }

    public void InitSorting(int sortingLayerID, int sortingOrder)
    {
        foreach (var sorted in Sorted.Concat(resetObjects)) SetSortint(sorted, sortingLayerID, sortingOrder);
    }

    public void ResetSorting()
    {
        foreach (var sorted in resetObjects) SetSortint(sorted, 0, 0);
    }

    bool IsNested(Canvas canvas) => canvas.SceneObject != SceneObject;
}
