namespace Skeln;

public static partial class Common
{
    /// <summary>
    /// Finds an object by name or path, including inactive ones. Direct children take precedence; the rest are searched depth-first.
    /// </summary>
    public static SceneObject? FindObjInChild(SceneObject root, string name)
    {
        if (root.FindChild(name).Alive is { } direct) return direct;

        foreach (var child in root.Children)
        {
            if (FindObjInChild(child, name).Alive is { } deeper)
                return deeper;
        }

        return null;
    }

    public static Transform? FindTransformInChild(Transform root, string name) => FindObjInChild(root.SceneObject, name).Alive?.Transform;

    /// <summary>Returns the component of the root if it has one, or else of the named object below it.</summary>
    public static T? FindComponentInObjChild<T>(SceneObject root, string childName) where T : Component =>
        root.Find<T>().Alive ?? FindObjInChild(root, childName).Alive?.Find<T>();

    /// <summary>Logs a warning if the root contains no such object.</summary>
    /// <param name="fuzzy">Whether each part of the path can be any number of levels below the previous one.</param>
    public static SceneObject? FindChildByPath(SceneObject? root, string path, bool fuzzy = false)
    {
        if (root == null) return null;

        var found = root.FindChild(path);
        if (found == null && fuzzy) found = FindStepByStep(root, path.Split('/'));
        if (found == null) Log.Warning($"FindChildByPath {root.Name} Error path -> {path}\n");
        return found;
    }

    /// <summary>Returns the path from <paramref name="top"/> (exclusive) to the object. Without a top, it starts at the root.</summary>
    public static string GetHierarchyPath(SceneObject obj, SceneObject? top = null)
    {
        Stack<string> names = [];
        for (var step = obj; step != null && step != top; step = step.Parent)
        {
            if (step.Name != "")
                names.Push(step.Name);
        }

        return string.Join('/', names);
    }

    public static string GetSceneObjectHierarchyPath(SceneObject go) => GetHierarchyPath(go);

    /// <param name="recursive">Whether to include all active objects below it.</param>
    public static void SetLayer(SceneObject? obj, string layer, bool recursive = true)
    {
        if (obj == null) return;

        obj.Layer = Layers.Number(layer);
        if (recursive) LayerHelper.SetLayer(obj, obj.Layer);
    }

    /// <summary>Sets the layer of the object and all its descendants, including inactive ones.</summary>
    public static void TraverseSetLayer(SceneObject obj, int layer)
    {
        obj.Layer = layer;
        foreach (var child in obj.Children) TraverseSetLayer(child, layer);
    }

    /// <summary>The children are destroyed just before the next drawing, not immediately.</summary>
    public static void DestroyChildren(SceneObject sceneObject)
    {
        foreach (var child in sceneObject.Children) child.Destroy();
    }

    /// <summary>Replaces <paramref name="org"/> where it is the first material of a renderer below <paramref name="trans"/>.</summary>
    public static void ReplaceMaterial(Transform trans, Material org, Material newMat) =>
        ReplaceMaterial(trans, used => used == org, newMat);

    /// <summary>Replaces the first material of all renderers below <paramref name="trans"/> that have one.</summary>
    public static void ReplaceMaterial(Transform trans, Material newMat) => ReplaceMaterial(trans, _ => true, newMat);

    /// <summary>Returns false if neither the object nor any active descendant has an animator.</summary>
    public static bool TryPlaySceneObjectAni(SceneObject ob, string aniName)
    {
        var animator = ob.FindBelow<Animator>();
        animator.Alive?.Play(aniName);
        return animator != null;
    }

    /// <summary>Whether a point is within the screen and in front of the camera.</summary>
    public static bool IsInView(Vector3 worldPos, Camera? c)
    {
        if (c == null || SCommon.IsOutScreen(c, worldPos)) return false;

        return Vector3.Dot(c.Transform.Forward, worldPos - c.Transform.Position) > 0;
    }

    /// <summary>Returns how far an orthographic camera must move so that the world follows a drag.</summary>
    public static Vector2 ConvertPixelOffsetToWorldOffset(Vector2 pixelVec, Camera cam) =>
        -pixelVec * (2 * cam.HalfHeight / cam.PixelSize.Y);

    /// <summary>Returns the world position below a screen point, at height <paramref name="y"/>.</summary>
    public static Vector3 ScreenPointToWorldXZPlane(Camera camera, Vector2 screenPosition, float y = 0)
    {
        var ray = camera.RayAt(screenPosition);
        return ray.At((y - ray.Origin.Y) / ray.Direction.Y) with { Y = y };
    }

    /// <summary>Moves a UI element to the screen position of a point in the world.</summary>
    /// <param name="scaler">Canvas units per pixel.</param>
    public static void RectTransformSetWorldPositionWithScale(RectTransform trans, Camera cm, Vector2 scaler, Vector3 pos, float scale)
    {
        trans.AnchoredPosition = scaler * cm.WorldToScreen(pos).XY;
        trans.LocalScale = new Vector3(scale);
    }

    /// <summary>Converts a point in the world, seen through <paramref name="camera"/>, to canvas coordinates.</summary>
    public static Vector2 WorldToCanvasPoint(Canvas canvas, Vector3 worldPosition, Camera camera)
    {
        canvas.RectTransform.ScreenToLocal(camera.WorldToScreen(worldPosition).XY, canvas.Camera, out var local);
        return local;
    }

    static SceneObject? FindStepByStep(SceneObject root, string[] names)
    {
        SceneObject? found = root;
        foreach (string name in names)
        {
            if (found == null) return null;

            found = FindObjInChild(found, name);
        }

        return found;
    }

    static void ReplaceMaterial(Transform root, Predicate<Material> fits, Material replacement)
    {
        foreach (var renderer in root.SceneObject.AllBelow<Renderer>(inactive: true))
        {
            if (renderer.Transform != root && renderer.Material != null && fits(renderer.Material))
                renderer.Material = replacement;
        }
    }
}
