namespace Skeln;

/// <summary>
/// Callbacks for every frame and every second. Except for labels, their argument is a number of seconds of game time.
/// Changes made during a pass are applied after it, in order. A key keeps its first callback until that is removed.
/// </summary>
public static class FrameUpdateMgr
{
    static readonly Pass fixedPass = new();
    static readonly Pass labelPass = new();
    static readonly Pass latePass = new();
    static readonly Pass secondPass = new();
    static readonly Pass renderPass = new();
    static readonly Pass[] passes = [fixedPass, labelPass, latePass, secondPass, renderPass];

    static readonly LabelCycle labels = new();

    /// <summary>Seconds that the once-per-second callbacks haven't covered yet.</summary>
    static float uncoveredSeconds;

    internal static int HandlerCount => passes.Sum(pass => pass.Count);

    /// <summary>Removes all callbacks.</summary>
    public static void Init()
    {
        foreach (var pass in passes) pass.Clear();
    }

    /// <summary>Calls the handler every frame, before those of <see cref="RegisterFixedUpdate"/>.</summary>
    public static void RegisterRenderingUpdate(object listener, Action<float> handler) => renderPass.Add(listener, handler);
    public static void UnregisterRenderingUpdate(object listener) => renderPass.Remove(listener);

    /// <summary>Calls the handler every frame, in a second pass. Unrelated to physics steps.</summary>
    public static void RegisterFixedUpdate(string name, Action<float> handler) => fixedPass.Add(name, handler);
    public static void UnregisterFixedUpdate(string name) => fixedPass.Remove(name);

    /// <summary>Calls the handler late in every frame, before drawing.</summary>
    public static void RegisterLateUpdate(object listener, Action<float> handler) => latePass.Add(listener, handler);
    public static void UnregisterLateUpdate(object listener) => latePass.Remove(listener);

    /// <summary>Calls the handler once per second. Calls missed during a long frame are made up for, one per frame.</summary>
    public static void RegisterPerSecondFunListUpdate(object listener, Action<float> handler) => secondPass.Add(listener, handler);
    public static void UnregisterPerSecondFunListUpdate(object listener) => secondPass.Remove(listener);

    /// <summary>For labels that alternate between two contents. The handler gets the alpha and the index of the current one.</summary>
    public static void RegisterLabelUpdate(string name, Action<float, int> handler) =>
        labelPass.Add(name, fade => handler(fade, labels.Label));

    public static void UnregisterLabelUpdate(string name) => labelPass.Remove(name);

    /// <summary>Removes the listener from all passes.</summary>
    public static void Unregister(object listener)
    {
        foreach (var pass in passes) pass.Remove(listener);
    }

    /// <summary>Applies pending changes now, except those of the pass that is currently running.</summary>
    public static void CompletePendingCommands() => FinishTodoList();

    public static long gGetFrameCount() => renderPass.RunCount;
    public static long gGetFixedFrameCount() => fixedPass.RunCount;
    public static long gGetLateFrameCount() => latePass.RunCount;

    public static void RenderingUpdate(float deltaTime)
    {
        FinishTodoList();
        Run(renderPass, deltaTime);
        Run(labelPass, labels.Alpha);
        labels.Advance(deltaTime);
        UpdateSeconds(deltaTime);
    }

    public static void FixedUpdate(float deltaTime) => Run(fixedPass, deltaTime);

    public static void LateUpdate(float deltaTime) => Run(latePass, deltaTime);

    static void UpdateSeconds(float deltaTime)
    {
        if (uncoveredSeconds > 1)
        {
            Run(secondPass, uncoveredSeconds);
            uncoveredSeconds--;
        }

        uncoveredSeconds += deltaTime;
    }

    static void Run(Pass pass, float argument)
    {
        pass.InvokeAll(argument);
        FinishTodoList();
    }

    static void FinishTodoList()
    {
        foreach (var pass in passes) pass.ApplyChanges();
    }

    sealed class Pass
    {
        readonly Dictionary<object, Action<float>> handlers = new(ListenerComparer.Instance);

        /// <summary>Pending changes. An entry without a handler removes the key.</summary>
        readonly List<(object Key, Action<float>? Handler)> changes = [];

        bool isRunning;

        public int Count => handlers.Count;

        /// <summary>Number of times that the pass has run.</summary>
        public long RunCount { get; private set; }

        public void Add(object key, Action<float> handler) => changes.Add((key, handler));
        public void Remove(object key) => changes.Add((key, null));

        public void InvokeAll(float argument)
        {
            RunCount++;
            isRunning = true;
            foreach (var handler in handlers.Values)
            {
                try
                {
                    handler(argument);
                }
                catch (Exception e)
                {
                    D.Error(e);
                }
            }

            isRunning = false;
        }

        public void ApplyChanges()
        {
            if (isRunning) return;

            foreach (var (key, handler) in changes)
            {
                if (handler == null)
                    handlers.Remove(key);
                else
                    handlers.TryAdd(key, handler);
            }

            changes.Clear();
        }

        public void Clear()
        {
            handlers.Clear();
            changes.Clear();
            RunCount = 0;
        }
    }
}
