namespace Platform;

/// <summary>Holds the roots of all objects in the world, and the objects that are about to be destroyed.</summary>
static class World
{
    static readonly List<(EngineObject Thing, double Due)> pendingDestroys = [];

    /// <summary>Templates aren't included.</summary>
    public static List<SceneObject> Roots { get; } = [];

    public static void ScheduleDestroy(EngineObject target, float after) => pendingDestroys.Add((target, Clock.ExactTime + after));

    /// <summary>Destroys all objects that are due, including those marked for destruction meanwhile.</summary>
    public static void Sweep()
    {
        int kept = 0;
        for (int i = 0; i < pendingDestroys.Count; i++)
        {
            var (target, due) = pendingDestroys[i];
            if (Clock.HasReached(due))
                target.DestroyNow();
            else if (!target.IsDestroyed)
                pendingDestroys[kept++] = (target, due);
        }

        pendingDestroys.RemoveRange(kept, pendingDestroys.Count - kept);
    }

    /// <summary>Calls a callback on every running component.</summary>
    public static void Notify(Callback news) => Notify(news, [.. Roots]);

    /// <summary>Calls a callback on every running component on or below the given nodes.</summary>
    public static void Notify(Callback news, params SceneObject[] nodes)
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
        pendingDestroys.Clear();
    }
}
