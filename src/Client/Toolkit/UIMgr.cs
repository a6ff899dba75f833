namespace Skeln;

/// <summary>The two roots of the UIBase windows, and small operations on nodes.</summary>
public static class UIMgr
{
    public static SceneObject UIRoot { get; set; } = null!;

    /// <summary>Contains the windows that stay visible while <see cref="UIRoot"/> is hidden.</summary>
    public static SceneObject UIRoot2 { get; set; } = null!;

    public static string UIRootName => UIRoot.Name;

    /// <summary>The main camera. Despite the name, this isn't <see cref="GameInstance.UICamera"/>, which draws the windows.</summary>
    public static Camera? UICamera => Camera.Main;

    public static void Initialize()
    {
        CreateRootSceneObject();
        CreateRoot2SceneObject();
    }

    public static void CreateRootSceneObject() => UIRoot = UIRoot.Alive ?? CreateRoot("UIRoot");

    public static void CreateRoot2SceneObject() => UIRoot2 = UIRoot2.Alive ?? CreateRoot("UIRoot2");

    /// <summary>Hides the root by flattening it. Deactivating it would stop the routines of its windows.</summary>
    public static void HideUIRoot() => UIRoot.Alive?.Transform.LocalScale = new(1, 1, 0);

    public static void ShowUIRoot() => UIRoot.Alive?.Transform.LocalScale = Vector3.One;

    public static bool IsUIRootShown => UIRoot.Alive?.Transform.LocalScale.Z > 0;

    public static SceneObject? GetChildByPath(SceneObject? root, string path) => root.Alive?.FindChild(path);

    public static T? GetComponentByPath<T>(SceneObject? root, string path) where T : class => root.Alive?.Find<T>(path);

    /// <summary>Searches at any depth. If <paramref name="sourceName"/> is given, only searches below the node of that name.</summary>
    public static SceneObject? GetChild(SceneObject? root, string childName, string? sourceName = null)
    {
        if (root != null && sourceName != null) root = GetChild(root, sourceName);
        return root == null ? null : Common.FindObjInChild(root, childName);
    }

    /// <summary>The path below <see cref="UIRoot"/>.</summary>
    public static string GetHierarchyPath(SceneObject go) => Common.GetHierarchyPath(go, UIRoot);

    /// <summary>Returns the path from the nearest canvas, including the canvas itself.</summary>
    public static string GetControlFullPath(SceneObject go)
    {
        if (go.Parent == null || go.Find<Canvas>() != null) return go.Name;

        string above = GetControlFullPath(go.Parent);
        return go.Name == "" ? above : $"{above}/{go.Name}";
    }

    /// <summary>The children vanish at the end of the frame.</summary>
    public static void RemoveAllChilds(SceneObject go)
    {
        foreach (var child in go.Children) child.Destroy();
    }

    public static void HideAllChilds(SceneObject go) => SetChildrenActive(go, false);

    public static void ShowAllChilds(SceneObject go) => SetChildrenActive(go, true);

    /// <summary>Shortens a value that doesn't fit into the text's rectangle, and appends the mark.</summary>
    public static void SetTextWithEllipsis(Text text, string value, string mark = "…")
    {
        int visible = text.Measure(value, text.RectTransform.Size).VisibleCount;
        if (visible > 1 && visible < value.Length)
        {
            int keptLength = char.IsLowSurrogate(value[visible - 1]) ? visible - 2 : visible - 1;
            value = value[..keptLength] + mark;
        }

        text.Value = value;
    }

    /// <summary>
    /// Returns the rectangle of an element in the space of the overlay canvas on <paramref name="root"/>, or an empty one if there is no
    /// canvas. The element's pivot must be its centre, and its anchors a single point.
    /// </summary>
    public static Rect GetUIRectInCanvas(SceneObject root, RectTransform element)
    {
        if (root.Find<Canvas>() == null) return default;

        root.RectTransform.ScreenToLocal(element.Position.XY, root.Find<Camera>(), out var center);
        var size = element.SizeDelta;
        return new(center.X - size.X / 2, center.Y - size.Y / 2, size.X, size.Y);
    }

    /// <summary>Adds a handler by event name ("onClick"). Logs an error if the object has no listener.</summary>
    public static void AddListener(SceneObject? go, string eventName, UIEvent handler)
    {
        if (go == null) return;

        var listener = go.Find<EventTriggerListener>();
        if (listener != null)
            listener.AddListener(eventName, handler);
        else
            D.Error($"Failed to add listener, '{GetControlFullPath(go)}' has not component 'EventTriggerListener'");
    }

    public static void CloseListener(SceneObject? go, string eventName) =>
        go.Alive?.Find<EventTriggerListener>()?.RemoveListener(eventName);

    /// <summary>Makes a node block drags or clicks on the map.</summary>
    public static void AddSkelnUIMasK(SceneObject node, bool blockDrag, bool blockClick)
    {
        var layer = node.GetOrAdd<SkelnUIMaskLayer>();
        layer.BlockDrag = blockDrag;
        layer.BlockClick = blockClick;
    }

    static SceneObject CreateRoot(string name)
    {
        var root = new SceneObject(name);
        root.KeepOnLoad();
        return root;
    }

    static void SetChildrenActive(SceneObject go, bool active)
    {
        for (int i = 0; i < go.Children.Count; i++) go.Children[i].Active = active;
    }
}
