using System.Collections.Concurrent;
using System.Reflection;

namespace Platform;

/// <summary>The order of one frame. With the clock's scale at 0 every step still runs.</summary>
static class Frame
{
    static readonly CallList starting = new(Callback.Start), updating = new(Callback.Update);
    static readonly CallList animating = new(Callback.Animate), late = new(Callback.LateUpdate);
    static readonly Dictionary<Type, Callback> overridden = [];
    static readonly ConcurrentQueue<Action> posted = new();

    static readonly Vector2 firstSize = new(Screen.DesignWidth, Screen.DesignHeight);

    /// <summary>The screen's size as all know it.</summary>
    static Vector2 toldSize = firstSize;

    public static void Run()
    {
        // What is posted during this frame waits for the next one.
        int postedBefore = posted.Count;

        if (Changes.Apply(ref toldSize, Screen.Size))
        {
            World.Tell(Callback.Reshape);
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

        // What was made in this frame gets its start before it is first seen.
        starting.Drain();
        late.Run();

        World.Sweep();
        Canvas.UpdateAll();
        Host.Draw();

        Waiters.ResumeAtEndOfFrame();
    }

    /// <summary>Runs the action on the main thread in the next frame, just before the routines. Any thread may call it.</summary>
    public static void Post(Action action) => posted.Enqueue(action);

    /// <summary>Runs foreign code; what it throws is logged and ends only that call.</summary>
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

    /// <summary>The same for a handler that gets some data, without a closure.</summary>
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

    /// <summary>Puts a component on those of the lists whose callback its class overrides.</summary>
    public static void Enlist(Component component, Callback lists)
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
        toldSize = firstSize;
    }

    /// <summary>Which of the frequent callbacks a class has any use for.</summary>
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

    /// <summary>Who gets one callback, in order of arrival. Those that stopped running drop out when their turn comes.</summary>
    sealed class CallList(Callback callback)
    {
        readonly List<Component> members = [];

        public void Add(Component component) => members.Add(component);
        public void Clear() => members.Clear();

        /// <summary>Calls everybody; whoever joins meanwhile waits for the next frame.</summary>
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

        /// <summary>Calls everybody once, those who join meanwhile too, and forgets them.</summary>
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
