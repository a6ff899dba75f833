namespace Platform;

/// <summary>Holds the roots of all objects in the world, and the objects that are about to be destroyed.</summary>
static class World
{
    static readonly List<(EngineObject Thing, double Due)> doomed = [];

    /// <summary>In the order in which they were added. Templates aren't included.</summary>
    public static List<SceneObject> Roots { get; } = [];

    public static void Doom(EngineObject thing, float after) => doomed.Add((thing, Clock.ExactTime + after));

    /// <summary>Destroys all objects that are due, including those marked for destruction meanwhile.</summary>
    public static void Sweep()
    {
        int kept = 0;
        for (int i = 0; i < doomed.Count; i++)
        {
            var (thing, due) = doomed[i];
            if (Clock.HasReached(due))
                thing.DestroyNow();
            else if (!thing.IsDestroyed)
                doomed[kept++] = (thing, due);
        }

        doomed.RemoveRange(kept, doomed.Count - kept);
    }

    /// <summary>Calls a callback on every running component.</summary>
    public static void Tell(Callback news) => Tell(news, [.. Roots]);

    /// <summary>Calls a callback on every running component on or below the given nodes.</summary>
    public static void Tell(Callback news, params SceneObject[] nodes)
    {
        foreach (var component in nodes.SelectMany(node => node.AllBelow<Component>()).ToArray())
            if (component.IsRunning) component.Call(news);
    }

    public static void Clear()
    {
        foreach (var root in Roots.ToArray()) root.DestroyNow();

        // The last callbacks may have created new objects.
        foreach (var root in Roots.ToArray()) root.DestroyNow();
        Roots.Clear();
        doomed.Clear();
    }
}
