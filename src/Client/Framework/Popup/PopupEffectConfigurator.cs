namespace DeepUI;

/// <summary>Applies a window's sorting to its effects and to nested canvases that override it. Others follow automatically.</summary>
[Tag("window")]
public sealed class PopupEffectConfigurator : Component
{
    /// <summary>If empty, all renderers and canvases below the node are used.</summary>
    public Component[] objects = [];

    /// <summary>Sorted with the window too, but moved to the lowest sorting layer while a layer or tab covers it.</summary>
    public Component[] resetObjects = [];

    /// <summary>If false, <see cref="ResetOrderLayer"/> makes the canvases follow their parents.</summary>
    public bool enableOverrideSorting = true;

    IEnumerable<Component> Sorted => objects.Length > 0
        ? objects
        : [.. SceneObject.AllBelow<Renderer>(inactive: true), .. SceneObject.AllBelow<Canvas>(inactive: true).Where(IsNested)];

    /// <summary>Applies the sorting of the root's canvas to its effects and nested canvases.</summary>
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
