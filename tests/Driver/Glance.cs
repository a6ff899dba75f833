namespace Testing;

/// <summary>All that a player sees at one moment, only to know whether something changes.</summary>
sealed class Glance
{
    /// <summary>Units of the interface that nobody would notice.</summary>
    const float Tremor = 3;

    /// <summary>Place and looks of each node, apart: many bob up and down, and tell something all the same.</summary>
    readonly Dictionary<(SceneObject Node, bool IsPlace), string> sights = [];

    public static Glance Now()
    {
        var glance = new Glance();
        foreach (var root in World.Roots) glance.Add(root);
        return glance;
    }

    /// <summary>What comes or goes changes that which holds it.</summary>
    public IEnumerable<(SceneObject Node, bool IsPlace)> ChangedSince(Glance earlier) =>
        earlier.sights.Where(was => sights.TryGetValue(was.Key, out string? now) && now != was.Value).Select(was => was.Key);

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

        var place = node.IsRect ? node.Transform.LocalPosition / Tremor : node.Transform.Position;
        sights[(node, true)] = $"{place.X:0} {place.Y:0} {place.Z:0}";
        sights[(node, false)] = $"{shown.ToHashCode()} {Look.Of(node.Components)}";
    }
}
