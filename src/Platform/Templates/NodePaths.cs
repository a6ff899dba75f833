namespace Platform;

/// <summary>
/// Resolves paths in attributes. They are relative to the node, if there is one, or to the root of their file if they begin with a slash.
/// </summary>
sealed class NodePaths(SceneObject? node)
{
    public static bool IsNode(Type type) => type == typeof(SceneObject) || type == typeof(EngineObject);

    /// <summary>
    /// Returns the node or its component of that type; null for an empty path. The path to a node may also be that of a template file.
    /// </summary>
    public object? Find(Type type, Setting setting)
    {
        if (setting.Value == "") return null;
        if (IsNode(type)) return FindNode(setting) ?? ShortNames.Find<SceneObject>(setting.Value) ?? throw Missing(setting);
        return Node(setting).Find(type) ?? throw new TemplateException($"the node \"{setting.Value}\" has no {type.Name}");
    }

    /// <summary>
    /// "tabs/*" stands for all children with the component, "**" for the node and everything below it. If nodes are wanted, "**" excludes
    /// the node itself.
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
        var knownPaths = Start(setting)?.NamedBelow().Select(entry => lead + entry.Path) ?? [];
        return new($"no node \"{setting.Value}\"", setting.Value, knownPaths);
    }

    SceneObject? FindNode(Setting setting)
    {
        var from = Start(setting);
        string path = setting.Value.TrimStart('/');
        for (; path.StartsWith(".."); path = path[2..].TrimStart('/'))
        {
            // Nodes without a name aren't part of a path.
            do from = from?.Parent;
            while (from is { Name: "" });
        }

        return from?.FindChild(path == "." ? "" : path);
    }

    SceneObject? Start(Setting setting) => setting.Value.StartsWith('/') ? setting.Scope?.Root : node;
}
