using System.Diagnostics;

namespace Dizi.Game.Utils;

/// <summary>Spreads calls over several frames. Code that uses this must also call <see cref="Update"/>.</summary>
public static class QueueAction
{
    static readonly List<Entry> entries = [];
    static int nextId;

    /// <summary>Queues another call of the callback. All waiting calls of the same callback have the same id.</summary>
    /// <param name="durtion">Seconds of real time after which an update makes no more of these calls.</param>
    public static int AddCallback<T1>(Action<T1> fun, T1 arg1, float durtion) => Add(fun, () => fun(arg1), durtion);

    /// <inheritdoc cref="AddCallback{T1}"/>
    public static int AddCallback<T1, T2>(Action<T1, T2> fun, T1 arg1, T2 arg2, float durtion) => Add(fun, () => fun(arg1, arg2), durtion);

    /// <inheritdoc cref="AddCallback{T1}"/>
    public static int AddCallback<T1, T2, T3>(Action<T1, T2, T3> fun, T1 arg1, T2 arg2, T3 arg3, float durtion) =>
        Add(fun, () => fun(arg1, arg2, arg3), durtion);

    public static void RemoveCallback(Delegate fun) => entries.RemoveAll(entry => entry.Callback == fun);
    public static void RemoveCallback(int id) => entries.RemoveAll(entry => entry.Id == id);
    public static void Clear() => entries.Clear();

    /// <summary>Processes the callbacks in turn, and stops after the first one that has no calls left.</summary>
    public static void Update()
    {
        for (int i = 0; i < entries.Count; i++)
        {
            var entry = entries[i];
            long start = Stopwatch.GetTimestamp();
            while (entry.Calls.TryDequeue(out var call))
            {
                call();
                if (Stopwatch.GetElapsedTime(start).TotalSeconds >= entry.Seconds) break;
            }

            if (entry.Calls.Count > 0) continue;

            entries.Remove(entry);
            return;
        }
    }

    static int Add(Delegate fun, Action call, float seconds)
    {
        var queued = entries.Find(entry => entry.Callback == fun);
        if (queued == null)
        {
            queued = new Entry(nextId++, fun);
            entries.Add(queued);
        }

        queued.Calls.Enqueue(call);
        queued.Seconds = seconds;
        return queued.Id;
    }

    sealed record Entry(int Id, Delegate Callback)
    {
        public Queue<Action> Calls { get; } = [];
        public float Seconds { get; set; }
    }
}
