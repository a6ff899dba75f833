namespace Skeln.Map;

/// <summary>Helpers for scene objects.</summary>
public static partial class Utils
{
    public static void DestroyObject(EngineObject? obj) => obj.Alive?.Destroy();

    public static void SetLayerRecursively(SceneObject? sceneObject, int layerNumber)
    {
        if (sceneObject == null) return;

        sceneObject.Layer = layerNumber;
        foreach (var child in sceneObject.Children) SetLayerRecursively(child, layerNumber);
    }

    public static Transform GetRootTransform(Transform t) => t.SceneObject.Parent is { } parent ? GetRootTransform(parent.Transform) : t;

    /// <summary>Returns the object itself or the first descendant with this name, depth first. Returns null if the name is empty.</summary>
    public static SceneObject? FindSceneObject(SceneObject obj, string name)
    {
        if (name == "") return null;
        if (obj.Name == name) return obj;

        foreach (var child in obj.Children)
            if (FindSceneObject(child, name).Alive is { } found) return found;

        return null;
    }

    /// <summary>Whether the child is the root itself or one of its descendants.</summary>
    public static bool IsChild(SceneObject root, SceneObject? child) => child != null && (child == root || IsChild(root, child.Parent));

    /// <summary>Whether one of the nodes or their descendants has the same name as the object.</summary>
    public static bool IsDescendant(Transform t, List<Transform> nodes) =>
        nodes.Exists(node => FindSceneObject(node.SceneObject, t.SceneObject.Name) != null);

    /// <summary>Returns the names from the root down.</summary>
    public static string GetHierarchyPath(Transform t) =>
        t.SceneObject.Parent is { } parent ? $"{GetHierarchyPath(parent.Transform)}/{t.SceneObject.Name}" : t.SceneObject.Name;

    /// <summary>Whether both hierarchies have the same names in the same order, on all levels.</summary>
    public static bool SameHierarchy(SceneObject a, SceneObject b) =>
        a.Name == b.Name && a.Children.Count == b.Children.Count
            && a.Children.Zip(b.Children).All(pair => SameHierarchy(pair.First, pair.Second));

    public static bool IsTransformIdentity(SceneObject sceneObject)
    {
        var place = sceneObject.Transform;
        return IsSamePoint(place.Position, default) && IsSamePoint(place.WorldScale, Vector3.One) && place.Rotation.IsIdentity;
    }
}
