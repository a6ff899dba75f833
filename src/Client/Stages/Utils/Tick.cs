namespace Dizi.Game.Utils;

/// <summary>
/// Runs callbacks every frame or at intervals. Code that uses this must call the update methods. A callback that is added during an update
/// first runs in the next one.
/// </summary>
public static class Tick
{
    static readonly TickItemList updates = new(), lateUpdates = new(), fixedUpdates = new(), timed = new();
    static long pass;
    static int nextId;

    /// <summary>Speed of game time. Throws if it is set to 0.</summary>
    public static float TimeScale
    {
        get => Clock.Scale;
        set => Clock.Scale = value != 0 ? value : throw new ArgumentOutOfRangeException(nameof(value), "不能设置为0");
    }

    public static float ReciprocalTimeScale => 1 / Clock.Scale;

    /// <summary>The real time of the last <see cref="Update"/>.</summary>
    public static float RealtimeSinceStartup { get; private set; }

    /// <summary>The real time between the last two calls of <see cref="Update"/>.</summary>
    public static float RealDeltaTime { get; private set; }

    public static void AddUpdate(Action fun) => updates.AddOnce(fun);
    public static void AddLateUpdate(Action fun) => lateUpdates.AddOnce(fun);
    public static void AddFixUpdate(Action fun) => fixedUpdates.AddOnce(fun);
    public static void RemoveUpdate(Action fun) => updates.Remove(fun);
    public static void RemoveLateUpdate(Action fun) => lateUpdates.Remove(fun);
    public static void RemoveFixUpdate(Action fun) => fixedUpdates.Remove(fun);

    /// <summary>
    /// Each interval, in seconds, is measured from the last call. If the repeat count is 0, the callback runs until it is removed.
    /// </summary>
    /// <returns>An id for <see cref="RemoveCallback(int)"/>.</returns>
    public static int AddCallback(Action fun, float interval, uint repeat = 0, bool ignoreTimeScale = true) =>
        timed.GetFreeItem().Start(fun, interval, repeat, ignoreTimeScale);

    public static int AddDelayCallback(Action fun, float interval, bool ignoreTimeScale = true) =>
        AddCallback(fun, interval, 1, ignoreTimeScale);

    public static void RemoveCallback(Action fun) => timed.Remove(fun);
    public static void RemoveCallback(int id) => timed.Recycle(timed.Find(item => item.Id == id));

    public static void Update()
    {
        RealDeltaTime = Clock.RealTime - RealtimeSinceStartup;
        RealtimeSinceStartup = Clock.RealTime;
        Run(updates, timed);
    }

    public static void LateUpdate() => Run(lateUpdates);
    public static void FixedUpdate() => Run(fixedUpdates);

    static void Run(params ReadOnlySpan<TickItemList> lists)
    {
        pass++;
        foreach (var list in lists) list.Do();
    }

    sealed class TickItem : ReuseItem
    {
        float interval, lastTime;
        uint runsLeft;
        bool usesRealTime;
        long lastPass;

        public int Id { get; private set; }
        public Action? Callback { get; private set; }

        float Now => usesRealTime ? Clock.RealTime : Clock.Time;

        public int Start(Action fun, float seconds = 0, uint repeat = 0, bool ignoreTimeScale = true)
        {
            Callback = fun;
            interval = seconds;
            runsLeft = repeat;
            usesRealTime = ignoreTimeScale;
            lastTime = Now;
            lastPass = pass;
            return Id = nextId++;
        }

        public override void OnRecycle()
        {
            base.OnRecycle();
            Callback = null;
        }

        /// <summary>Runs the callback if it is due, but at most once per update.</summary>
        public void CheckDo(TickItemList list)
        {
            if (Callback is not { } fun || lastPass == pass || Now - lastTime < interval) return;

            lastTime = Now;
            lastPass = pass;
            bool isLastRun = runsLeft == 1;
            if (runsLeft > 0) runsLeft--;
            if (isLastRun) list.Recycle(this);
            fun();
        }
    }

    sealed class TickItemList : ReuseList<TickItem>
    {
        public void AddOnce(Action fun)
        {
            if (Find(item => item.Callback == fun) is null) GetFreeItem().Start(fun);
        }

        public void Remove(Action fun) => Recycle(Find(item => item.Callback == fun));

        public void Do()
        {
            for (int i = 0; i < Count; i++)
            {
                var item = this[i];
                item.CheckDo(this);

                // If items were recycled, the list may have shrunk and this item may have moved. In this case, start again from the
                // beginning. Callbacks that have already run in this update are skipped.
                bool hasMoved = i >= Count || this[i] != item;
                if (hasMoved) i = -1;
            }
        }
    }
}
