namespace THelper;

public static class LayerHelper
{
    public static int LayerUI => NameToLayer("UI");
    public static int LayerUIModel => NameToLayer("UIModel");
    public static int LayerEntity => NameToLayer("Entity");

    /// <summary>Returns -1 if there is no such layer.</summary>
    public static int NameToLayer(string name) => Layers.Number(name);

    /// <summary>Sets the layer of the object and its descendants, except for inactive ones.</summary>
    public static void SetLayer(SceneObject go, int layer)
    {
        if (!go.IsActiveInScene) return;

        go.Layer = layer;
        foreach (var child in go.Children) SetLayer(child, layer);
    }
}
