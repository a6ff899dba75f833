namespace Platform;

/// <summary>All living objects, by their roots, and what is about to be destroyed.</summary>
static class World
{
    static readonly List<(EngineObject Thing, double Due)> doomed = [];

    /// <summary>In order of arrival. Templates are not among them.</summary>
    public static List<SceneObject> Roots { get; } = [];

    public static void Doom(EngineObject thing, float after) => doomed.Add((thing, Clock.ExactTime + after));

    /// <summary>Destroys what is due, and whatever that dooms in turn.</summary>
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

    /// <summary>Tells every running component what concerns them all.</summary>
    public static void Tell(Callback news) => Tell(news, [.. Roots]);

    /// <summary>Tells those below some nodes.</summary>
    public static void Tell(Callback news, params SceneObject[] nodes)
    {
        foreach (var component in nodes.SelectMany(node => node.AllBelow<Component>()).ToArray())
            if (component.IsRunning) component.Call(news);
    }

    public static void Clear()
    {
        foreach (var root in Roots.ToArray()) root.DestroyNow();

        // Last callbacks may have made new objects.
        foreach (var root in Roots.ToArray()) root.DestroyNow();
        Roots.Clear();
        doomed.Clear();
    }
}
