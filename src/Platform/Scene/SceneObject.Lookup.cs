namespace Platform;

// Finding children and components by path and type, and adding components.
public sealed partial class SceneObject
{
    /// <summary>The names from the root down to this object.</summary>
    public string Path => Parent is null ? Name : Name == "" ? Parent.Path : $"{Parent.Path}/{Name}";

    /// <summary>
    /// Finds a node by a path like "Root/BtnClose". Returns the first match, even if inactive. Throws with the full path if not found.
    /// </summary>
    public SceneObject Child(string path) => FindChild(path) ??
        throw new KeyNotFoundException($"{Path} has no node \"{path}\"{Spelling.Hint(path, NamedBelow().Select(entry => entry.Path))}");

    /// <summary>Returns null if there is none. The empty path stands for the object itself.</summary>
    public SceneObject? FindChild(string path) => Follow(path);

    /// <summary>
    /// Finds a component or interface on this object or on the child at that path. Throws with the full path if there is none.
    /// </summary>
    public T Get<T>(string path = "") where T : class
    {
        var node = Child(path);
        return node.Own<T>() ?? throw new KeyNotFoundException($"{node.Path} has no {typeof(T).Name}.");
    }

    /// <summary>Returns null if there is no such node or component.</summary>
    public T? Find<T>(string path = "") where T : class => FindChild(path)?.Own<T>();

    public Component? Find(Type type)
    {
        foreach (var component in Components)
            if (type.IsInstanceOfType(component)) return component;

        return null;
    }

    /// <summary>Whether the node is this object or somewhere below it.</summary>
    public bool Contains(SceneObject? node)
    {
        while (node is not null && !ReferenceEquals(node, this)) node = node.Parent;
        return node is not null;
    }

    /// <summary>Searches this object, then its parents.</summary>
    public T? FindAbove<T>() where T : class => Own<T>() ?? Parent?.FindAbove<T>();

    /// <summary>
    /// Searches this object, then its children, depth first. Inactive children are only included with <paramref name="inactive"/>.
    /// </summary>
    public T? FindBelow<T>(bool inactive = false) where T : class
    {
        if (Own<T>() is { } own) return own;

        foreach (var child in ChildSpan)
            if ((inactive || child.active) && child.FindBelow<T>(inactive) is { } found) return found;

        return null;
    }

    /// <inheritdoc cref="FindBelow"/>
    public T[] AllBelow<T>(bool inactive = false) where T : class
    {
        List<T> found = [];
        Collect(found, inactive);
        return [.. found];
    }

    /// <summary>Fills the caller's list, which avoids garbage.</summary>
    public void AllBelow<T>(List<T> found, bool inactive = false) where T : class
    {
        found.Clear();
        Collect(found, inactive);
    }

    /// <summary>Adds a component. If the object is active in the scene, OnCreate has been called when this returns.</summary>
    public T Add<T>() where T : Component, new() => (T)Add(typeof(T));

    public T GetOrAdd<T>() where T : Component, new() => Own<T>() ?? Add<T>();

    /// <inheritdoc cref="Add{T}"/>
    public Component Add(Type type)
    {
        ObjectDisposedException.ThrowIf(IsDestroyed, this);
        if (type == typeof(RectTransform) || type == typeof(Canvas) || type.IsAssignableTo(typeof(Graphic)))
            BecomeRect();
        if (type.IsAssignableTo(typeof(Transform))) return Transform;

        var component = Attach(Make(type));
        Transform.OnComponentSwitched(component);
        component.RunPendingCallbacks();
        return component;
    }

    /// <summary>All named nodes below, with their paths.</summary>
    internal IEnumerable<(string Path, SceneObject Node)> NamedBelow(string above = "")
    {
        foreach (var child in Children)
        {
            bool isNamed = child.Name != "";
            string path = above + child.Name;
            if (isNamed) yield return (path, child);

            foreach (var found in child.NamedBelow(isNamed ? path + "/" : above)) yield return found;
        }
    }

    internal T? FindEnabled<T>() where T : Component
    {
        foreach (var component in Components)
            if (component is T { Enabled: true } found) return found;

        return null;
    }

    internal void Remove(Component component)
    {
        if (components.Remove(component)) Transform.OnComponentSwitched(component);
    }

    /// <summary>Replaces a plain transform with a rectangle at the same position.</summary>
    internal void BecomeRect()
    {
        if (IsRect) return;

        var plain = Transform;
        Transform = new RectTransform { SceneObject = this };
        components[0] = Transform;
        Transform.RunPendingCallbacks();
        Transform.LocalPosition = plain.LocalPosition;
        Transform.LocalRotation = plain.LocalRotation;
        Transform.LocalScale = plain.LocalScale;
        plain.DestroyNow();
        foreach (var child in Children) child.Transform.OnReparented(keepPlace: false, default);
    }

    static Component Make(Type type) => (Component)Activator.CreateInstance(type, nonPublic: true)!;

    Component Attach(Component component)
    {
        component.SceneObject = this;
        components.Add(component);
        return component;
    }

    T? Own<T>() where T : class
    {
        foreach (var component in Components)
            if (component is T found) return found;

        return null;
    }

    void Collect<T>(List<T> into, bool inactive) where T : class
    {
        foreach (var component in Components)
            if (component is T found) into.Add(found);

        foreach (var child in ChildSpan)
            if (inactive || child.active) child.Collect(into, inactive);
    }

    SceneObject? Follow(ReadOnlySpan<char> path)
    {
        if (path.IsEmpty) return this;

        int slash = path.IndexOf('/');
        var step = slash < 0 ? path : path[..slash];
        var rest = slash < 0 ? [] : path[(slash + 1)..];
        foreach (var child in ChildSpan)
        {
            var found = child.Name == "" ? child.Follow(path)
                : step.SequenceEqual(child.Name) ? child.Follow(rest)
                : null;
            if (found is not null) return found;
        }

        return null;
    }
}
