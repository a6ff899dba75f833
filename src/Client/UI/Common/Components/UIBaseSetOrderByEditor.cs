namespace UI;

/// <summary>Places its renderer and a nested canvas a fixed number of sorting orders above the window's canvas.</summary>
public sealed class UIBaseSetOrderByEditor : Component
{
    public int depth;
    public Canvas? baseUI, curUI;

    public void RefreshOrder()
    {
        baseUI = baseUI.Alive ?? SceneObject.Parent?.FindAbove<Canvas>();
        if (baseUI == null) return;

        SceneObject.Find<Renderer>()?.SortingOrder = baseUI.SortingOrder + depth;
        curUI.Alive?.SortingOrder = baseUI.SortingOrder + depth;
    }

    protected override void OnEnable() => RefreshOrder();
}
