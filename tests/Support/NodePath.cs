namespace Testing;

/// <summary>A node, or the last steps of its path: "Root/BtnClose" matches in any window. "(Clone)" can be left out of a name.</summary>
public readonly struct NodePath
{
    readonly string[] steps;
    readonly SceneObject? node;

    NodePath(string[] steps, SceneObject? node) => (this.steps, this.node) = (steps, node);

    public static implicit operator NodePath(string path) => new(path.Split('/'), null);

    public static implicit operator NodePath(SceneObject node) => new([], node);

    public override string ToString() => node is null ? string.Join('/', steps) : node.Path;

    /// <summary>Returns the visible nodes, topmost canvas first, and then from top left to bottom right.</summary>
    internal SceneObject[] Shown() =>
    [
        .. Matches().Select(Sight.Of)
            .Where(sight => sight.Hidden == null)
            .OrderByDescending(sight => sight.Height)
            .ThenByDescending(sight => MathF.Round(sight.Area.Max.Y))
            .ThenBy(sight => sight.Area.X)
            .Select(sight => sight.Node),
    ];

    internal string ReasonNotShown()
    {
        var reasons = Matches().Take(5).Select(match => $"{match.Path} is hidden: {Sight.Of(match).Hidden}.").ToArray();
        if (reasons.Length > 0) return string.Join('\n', reasons);
        if (node is not null) return $"{node.Name} has been destroyed.";

        for (int count = steps.Length - 1; count > 0; count--)
        {
            if (new NodePath(steps[..count], null).Matches().OrderBy(match => !match.IsActiveInScene).FirstOrDefault() is { } nearest)
                return $"There is no node {this}. {nearest.Path} has: {string.Join(", ", NamedChildren(nearest))}.";
        }

        var windows = Canvas.Running.Where(canvas => canvas.IsRoot && canvas.IsShown).Select(canvas => canvas.SceneObject.Name);
        return $"There is no node {this}. Visible windows: {string.Join(", ", windows)}.";
    }

    IEnumerable<SceneObject> Matches()
    {
        if (node is not null) return node == null ? [] : [node];

        List<SceneObject> found = [];
        foreach (var root in World.Roots) Collect(root, found);
        return found;
    }

    void Collect(SceneObject at, List<SceneObject> found)
    {
        if (at.Name != "" && Fits(at, steps.Length - 1)) found.Add(at);
        foreach (var child in at.ChildSpan) Collect(child, found);
    }

    bool Fits(SceneObject? at, int step)
    {
        if (step < 0 || at is null) return step < 0;
        if (at.Name == "") return Fits(at.Parent, step);
        return MatchesName(at.Name, steps[step]) && Fits(at.Parent, step - 1);
    }

    static bool MatchesName(string name, string step) =>
        name.StartsWith(step, StringComparison.Ordinal) && (name.Length == step.Length || name.AsSpan(step.Length) is "(Clone)");

    static IEnumerable<string> NamedChildren(SceneObject parent) =>
        parent.Children.SelectMany(child => child.Name == "" ? NamedChildren(child) : [child.Name]);
}
