namespace Skeln.Map;

/// <summary>Temporarily moves an object and everything below it to another layer.</summary>
public static class LayerHelper
{
    static readonly Dictionary<int, int> layerCache = [];

    public static void BeginSetLayerRecursively(SceneObject sceneObject, int layer)
    {
        layerCache[sceneObject.InstanceId] = sceneObject.Layer;
        sceneObject.Layer = layer;
        foreach (var child in sceneObject.Children) BeginSetLayerRecursively(child, layer);
    }

    /// <summary>Restores the layers. The saved layers of all other objects are discarded.</summary>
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
