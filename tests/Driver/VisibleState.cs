namespace Testing;

/// <summary>A snapshot of everything that the player sees, only used to notice changes.</summary>
sealed class VisibleState
{
    /// <summary>Positions are rounded to this number of interface units, so that most smaller movements don't count.</summary>
    const float MoveTolerance = 3;

    /// <summary>
    /// Position and looks of each node, stored separately: a node that keeps bobbing up and down can still change its looks.
    /// </summary>
    readonly Dictionary<(SceneObject Node, bool IsPosition), string> states = [];

    public static VisibleState Now()
    {
        var glance = new VisibleState();
        foreach (var root in World.Roots) glance.Add(root);
        return glance;
    }

    /// <summary>Nodes that appear or disappear count as a change of their parent.</summary>
    public IEnumerable<(SceneObject Node, bool IsPosition)> ChangedSince(VisibleState earlier) =>
        earlier.states.Where(was => states.TryGetValue(was.Key, out string? now) && now != was.Value).Select(was => was.Key);

    void Add(SceneObject node)
    {
        HashCode shown = new();
        foreach (var child in node.ChildSpan)
        {
            if (!child.Active) continue;

            shown.Add(child);
            Add(child);
        }

        if (!node.IsRect && node.Find<Camera>() == null) return;

        var place = node.IsRect ? node.Transform.LocalPosition / MoveTolerance : node.Transform.Position;
        states[(node, true)] = $"{place.X:0} {place.Y:0} {place.Z:0}";
        states[(node, false)] = $"{shown.ToHashCode()} {Look.Of(node.Components)}";
    }
}
