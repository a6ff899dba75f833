namespace UI;

/// <summary>
/// Sorts everything below it relative to the window that contains it, either as a separate canvas or by sorting its renderers.
/// </summary>
public sealed class SyncCanvasSortLayer : Component
{
    // The window's own order may still change while it opens.
    const int FramesFollowed = 6;

    public bool isUI;
    public int mOfferOrder = 1;

    /// <summary>Where to start looking for the window's canvas if <see cref="isUI"/> is set. Defaults to the object's parent.</summary>
    public SceneObject? parent;

    Canvas? canvasParent;
    int updateCount;

    public void RefreshCanvas()
    {
        var start = isUI ? parent.Alive ?? SceneObject.Parent : SceneObject;
        canvasParent = start.Alive?.FindAbove<Canvas>() ?? canvasParent;
        if (isUI) SceneObject.GetOrAdd<Canvas>().OverrideSorting = true;
        updateCount = 0;
    }

    public void SetOffsetOrder(int offsetOrder)
    {
        mOfferOrder = offsetOrder;
        updateCount = 0;
    }

    protected override void OnCreate()
    {
        RefreshCanvas();
        Apply();
    }

    protected override void OnUpdate()
    {
        if (updateCount >= FramesFollowed) return;

        updateCount++;
        Apply();
    }

    void Apply()
    {
        if (canvasParent == null) return;

        int order = canvasParent.SortingOrder + mOfferOrder;
        if (isUI)
        {
            var own = SceneObject.Get<Canvas>();
            own.SortingLayer = canvasParent.SortingLayer;
            own.SortingOrder = order;
            return;
        }

        foreach (var renderer in SceneObject.AllBelow<Renderer>())
        {
            renderer.SortingLayer = canvasParent.SortingLayer;
            renderer.SortingOrder = order;
        }
    }
}
