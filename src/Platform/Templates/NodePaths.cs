namespace Platform;

/// <summary>
/// Finds what the path in an attribute names. Paths count from the node, if there is one; those that begin with a slash from the root of
/// their file.
/// </summary>
sealed class NodePaths(SceneObject? node)
{
    public static bool IsNode(Type type) => type == typeof(SceneObject) || type == typeof(EngineObject);

    /// <summary>The node there or its component of that type; null for an empty path. One that names no node may name a template.</summary>
    public object? Find(Type type, Setting setting)
    {
        if (setting.Value == "") return null;
        if (IsNode(type)) return FindNode(setting) ?? ShortNames.Find<SceneObject>(setting.Value) ?? throw Missing(setting);
        return Node(setting).Find(type) ?? throw new TemplateException($"the node \"{setting.Value}\" has no {type.Name}");
    }

    /// <summary>
    /// "tabs/*" is all children that have the component, "**" the node and all below it. Where nodes are wanted, "**" is only those below.
    /// </summary>
    public IEnumerable<object?> FindAll(Type type, Setting setting)
    {
        string path = setting.Value.TrimEnd('*');
        var top = Node(setting.With(path == "/" ? path : path.TrimEnd('/')));
        var nodes = setting.Value.EndsWith("**")
            ? top.AllBelow<Transform>(inactive: true).Select(place => place.SceneObject)
            : top.Children;
        return IsNode(type)
            ? nodes.Where(other => other != top)
            : nodes.Select(other => other.Find(type)).OfType<object>();
    }

    SceneObject Node(Setting setting) => FindNode(setting) ?? throw Missing(setting);

    TemplateException Missing(Setting setting)
    {
        string lead = setting.Value.StartsWith('/') ? "/" : "";
        var known = Start(setting)?.NamedBelow().Select(entry => lead + entry.Path) ?? [];
        return new($"no node \"{setting.Value}\"", setting.Value, known);
    }

    SceneObject? FindNode(Setting setting)
    {
        var from = Start(setting);
        string path = setting.Value.TrimStart('/');
        for (; path.StartsWith(".."); path = path[2..].TrimStart('/'))
        {
            // Nodes without a name are no step.
            do from = from?.Parent;
            while (from is { Name: "" });
        }

        return from?.FindChild(path == "." ? "" : path);
    }

    SceneObject? Start(Setting setting) => setting.Value.StartsWith('/') ? setting.Scope?.Root : node;
}
