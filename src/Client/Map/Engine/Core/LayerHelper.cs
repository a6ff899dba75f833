namespace Skeln.Map;

/// <summary>Puts an object and all below it on another layer for a while.</summary>
public static class LayerHelper
{
    static readonly Dictionary<int, int> layerCache = [];

    public static void BeginSetLayerRecursively(SceneObject sceneObject, int layer)
    {
        layerCache[sceneObject.InstanceId] = sceneObject.Layer;
        sceneObject.Layer = layer;
        foreach (var child in sceneObject.Children) BeginSetLayerRecursively(child, layer);
    }

    /// <summary>Gives the layers back. Those of other objects that have been changed meanwhile are forgotten.</summary>
    public static void RestoreLayerRecursively(SceneObject sceneObject)
    {
        Restore(sceneObject);
        layerCache.Clear();

        static void Restore(SceneObject node)
        {
            node.Layer = layerCache.GetValueOrDefault(node.InstanceId);
            foreach (var child in node.Children) Restore(child);
        }
    }
}
