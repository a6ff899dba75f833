namespace Skeln;

/// <summary>Named routines and delayed calls.</summary>
public sealed partial class RoutineMgr : Component
{
    const int RoutineWarningLimit = 1000;

    static readonly Dictionary<string, RoutineProxy> routineMap = [];
    static RoutineMgr? instance;

    static RoutineMgr Instance => instance.Alive ?? new SceneObject(nameof(RoutineMgr)).Add<RoutineMgr>();

    /// <summary>
    /// Runs the routine up to its first wait, and replaces a routine of the same name. It can yield null, a <see cref="Wait"/>, an
    /// <see cref="IYieldObject"/>, or another routine to run first. The result can itself be yielded, to wait for the end.
    /// </summary>
    /// <param name="owner">The routine ends when this object is destroyed.</param>
    /// <param name="errcb">Called if the routine throws, which ends it.</param>
    public static Routine StartRoutine(
        IEnumerator steps, string? name = null, EngineObject? owner = null, RoutineErrorCallback? errcb = null)
    {
        var manager = Instance;
        if (routineMap.Count > RoutineWarningLimit) Log.Warning("Routine数量太多!");
        if (string.IsNullOrEmpty(name)) name = Common.GetUniqueName("AnonymousRoutine");
        if (HasRoutine(name))
        {
            Log.Warning($"{name}, 失败!");
            StopRoutine(name);
        }

        var proxy = new RoutineProxy(name, steps, owner.Alive ?? manager, errcb);
        routineMap[name] = proxy;
        return ((Component)manager).StartRoutine(proxy.SafeRoutine());
    }

    public static bool HasRoutine(string name) => routineMap.ContainsKey(name);
    public static void StopRoutine(string? name) => StopRoutine(FindRoutine(name));
    public static void StopRoutine(RoutineProxy? cp) => cp?.Finish();
    public static void SuspendRoutine(string name) => FindRoutine(name)?.isRunning = false;
    public static void ResumeRoutine(string name) => FindRoutine(name)?.isRunning = true;

    public static void StopAllRoutines()
    {
        foreach (var proxy in routineMap.Values) proxy.Finish();
    }

    protected override void OnCreate()
    {
        instance = this;
        SceneObject.KeepOnLoad();
        SceneObject.GetOrAdd<PerformanceMgr>();
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(instance, this)) StopAllRoutines();
    }

    static RoutineProxy? FindRoutine(string? name) => name == null ? null : routineMap.GetValueOrDefault(name);

    public sealed class RoutineProxy(string name, IEnumerator body, EngineObject owner, RoutineErrorCallback? errorCb)
    {
        /// <summary>The body of the routine, and on top of it the nested routines that it has yielded.</summary>
        readonly Stack<IEnumerator> steps = new([body]);
        object? awaited;
        bool finished;

        public bool isFinished => finished || owner == null;

        /// <summary>False while suspended.</summary>
        public bool isRunning { get; internal set; } = true;

        bool IsWaiting => awaited is IYieldObject pending && !pending.IsDone();

        public void Finish()
        {
            finished = true;
            if (FindRoutine(name) == this) routineMap.Remove(name); // The name may already belong to a successor.
        }

        internal IEnumerator SafeRoutine()
        {
            while (TryAdvance()) yield return awaited;
            Finish();
        }

        bool TryAdvance()
        {
            try
            {
                if (!isFinished && isRunning && !IsWaiting) Advance();
                return !isFinished;
            }
            catch (Exception e)
            {
                Log.Error(e);
                Finish();
                errorCb?.Invoke();
                return false;
            }
        }

        void Advance()
        {
            while (!isFinished && steps.TryPeek(out var current))
            {
                if (!current.MoveNext())
                {
                    steps.Pop();
                    continue;
                }

                awaited = current.Current;
                if (awaited is not IEnumerator inner) return;

                steps.Push(inner);
            }

            finished = true;
        }
    }
}

public delegate void RoutineErrorCallback();

/// <summary>An object that a managed routine can yield to wait until <see cref="IsDone"/> returns true.</summary>
public interface IYieldObject
{
    bool IsDone();
}
