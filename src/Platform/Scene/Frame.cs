using System.Collections.Concurrent;
using System.Reflection;

namespace Platform;

/// <summary>Runs the steps of a frame in order. All of them run even if the clock's scale is 0.</summary>
static class Frame
{
    static readonly CallList starting = new(Callback.Start), updating = new(Callback.Update);
    static readonly CallList animating = new(Callback.Animate), late = new(Callback.LateUpdate);
    static readonly Dictionary<Type, Callback> overridden = [];
    static readonly ConcurrentQueue<Action> posted = new();

    static readonly Vector2 firstSize = new(Screen.DesignWidth, Screen.DesignHeight);

    /// <summary>The screen size that was last announced to the components.</summary>
    static Vector2 reportedSize = firstSize;

    public static void Run()
    {
        // Actions posted during this frame wait for the next one.
        int postedBefore = posted.Count;

        if (Changes.Apply(ref reportedSize, Screen.Size))
        {
            World.Notify(Callback.Reshape);
            Canvas.FitAll();
        }

        Input.Step();
        Physics.Step();

        starting.Drain();
        updating.Run();

        while (postedBefore-- > 0 && posted.TryDequeue(out var action)) Guard(action);
        Waiters.Resume();

        Crowd.Step();
        animating.Run();
        Tween.StepAll();

        // Objects created so far in this frame are started before they are first drawn.
        starting.Drain();
        late.Run();

        World.Sweep();
        Canvas.UpdateAll();
        Host.Draw();

        Waiters.ResumeAtEndOfFrame();
    }

    /// <summary>Runs the action on the main thread in the next frame, just before the routines. May be called on any thread.</summary>
    public static void Post(Action action) => posted.Enqueue(action);

    /// <summary>Runs code of the game. An exception is logged and only ends this call.</summary>
    public static void Guard(Action? action)
    {
        try
        {
            action?.Invoke();
        }
        catch (Exception exception)
        {
            Log.Error(exception);
        }
    }

    /// <summary>The same for a handler with data, which avoids a closure.</summary>
    public static void Guard<T, TData>(T handler, TData data, Action<T, TData> call)
    {
        try
        {
            call(handler, data);
        }
        catch (Exception exception)
        {
            Log.Error(exception);
        }
    }

    /// <summary>Adds a component to those of the given lists whose callback its class overrides.</summary>
    public static void Register(Component component, Callback lists)
    {
        lists &= Overridden(component.GetType()) & ~component.Listed;
        component.Listed |= lists;
        if ((lists & Callback.Start) != 0) starting.Add(component);
        if ((lists & Callback.Update) != 0) updating.Add(component);
        if ((lists & Callback.Animate) != 0) animating.Add(component);
        if ((lists & Callback.LateUpdate) != 0) late.Add(component);
    }

    public static void Reset()
    {
        foreach (var list in new[] { starting, updating, animating, late }) list.Clear();
        posted.Clear();
        Waiters.Clear();
        Physics.Reset();
        reportedSize = firstSize;
    }

    /// <summary>
    /// Returns which of the callbacks below a class overrides. OnUpdate and OnLateUpdate include Start, which registers the component for
    /// them.
    /// </summary>
    public static Callback Overridden(Type type)
    {
        if (overridden.TryGetValue(type, out var found)) return found;

        if (Overrides("OnStart")) found |= Callback.Start;
        if (Overrides("OnUpdate")) found |= Callback.Start | Callback.Update;
        if (Overrides("OnLateUpdate")) found |= Callback.Start | Callback.LateUpdate;
        if (Overrides(nameof(Component.OnAnimate))) found |= Callback.Animate;
        if (Overrides("OnTriggerEnter", typeof(Collider))) found |= Callback.TriggerEnter;
        if (Overrides("OnTriggerExit", typeof(Collider))) found |= Callback.TriggerExit;
        overridden[type] = found;
        return found;

        bool Overrides(string name, params Type[] parameters) =>
            type.GetMethod(name, BindingFlags.Instance | BindingFlags.NonPublic, parameters)?.DeclaringType != typeof(Component);
    }

    /// <summary>
    /// The components that get one callback, in the order in which they were added. Those no longer running are removed on their turn.
    /// </summary>
    sealed class CallList(Callback callback)
    {
        readonly List<Component> members = [];

        public void Add(Component component) => members.Add(component);
        public void Clear() => members.Clear();

        /// <summary>Calls all members. Components added meanwhile wait for the next frame.</summary>
        public void Run()
        {
            int count = members.Count, kept = 0;
            for (int i = 0; i < count; i++)
            {
                var member = members[i];
                if (member.IsRunning)
                {
                    members[kept++] = member;
                    member.Call(callback);
                }
                else
                {
                    member.Listed &= ~callback;
                }
            }

            members.RemoveRange(kept, count - kept);
        }

        /// <summary>Calls all members once, including those added meanwhile, and clears the list.</summary>
        public void Drain()
        {
            for (int i = 0; i < members.Count; i++)
            {
                members[i].Listed &= ~callback;
                if (members[i].IsRunning) members[i].Call(callback);
            }

            members.Clear();
        }
    }
}
