using System.Diagnostics;

namespace Skeln.Map;

/// <summary>
/// Queues of work that is spread over several frames. Each frame runs them in order until its time is used up, but at least one step.
/// </summary>
public sealed class FrameActionManager
{
    readonly List<FrameActionQueue> actionQueue = [];
    long frameStart = Stopwatch.GetTimestamp();

    long updateCount;

    /// <summary>In milliseconds.</summary>
    public long maxExecuteTimePerFrame { get; set; } = MapModule.frameActionMaxExecuteTime;

    public int actionQueueCount => actionQueue.Count;

    /// <summary>The number of steps run since the start of the last <see cref="Update"/>.</summary>
    public int executedActionCount { get; private set; }

    /// <summary>Adds a queue, unless there is already one with this name.</summary>
    /// <returns>The index of the queue.</returns>
    public int AddQueue(string debugName)
    {
        int existing = actionQueue.FindIndex(queue => queue.debugName == debugName);
        if (existing >= 0) return existing;

        actionQueue.Add(new(debugName));
        return actionQueue.Count - 1;
    }

    public FrameActionQueue? GetActionQueue(int index) => (uint)index < actionQueue.Count ? actionQueue[index] : null;
    public FrameActionQueue? FindActionQueue(string name) => actionQueue.Find(queue => queue.debugName == name);

    public void AddAction(int queueIndex, FrameAction action, bool addFirst) => actionQueue[queueIndex].Add(action, addFirst);

    /// <summary>Adds the actions one by one, so <paramref name="addFirst"/> reverses their order.</summary>
    public void AddActions(int queueIndex, List<FrameAction> actions, bool addFirst)
    {
        foreach (var action in actions) AddAction(queueIndex, action, addFirst);
    }

    public void InsertFrameAction(int queueIndex, LinkedListNode<FrameAction> pos, FrameAction action) =>
        actionQueue[queueIndex].Insert(pos, action);

    public void PromoteAction(int queueIndex, LinkedListNode<FrameAction> pos) => actionQueue[queueIndex].Promote(pos);
    public bool HasAction(int queueIndex, long key) => FindActionPos(queueIndex, key) != null;
    public FrameAction? FindAction(int queueIndex, long key) => FindActionPos(queueIndex, key)?.Value;
    public LinkedListNode<FrameAction>? FindActionPos(int queueIndex, long key) => actionQueue[queueIndex].Find(key);
    public bool RemoveAction(int queueIndex, long key) => actionQueue[queueIndex].Remove(key);

    /// <summary>Removes all actions of this type, except those in the middle of their work.</summary>
    /// <returns>Whether any were removed.</returns>
    public bool RemoveActionsOfType(int queueIndex, FrameActionType type) => actionQueue[queueIndex].RemoveByType(type);

    /// <summary>Removes all actions with this <see cref="FrameAction.owner"/>, even those that have started.</summary>
    public void RemoveActionsByOwner(object owner)
    {
        foreach (var queue in actionQueue) queue.RemoveByOwner(owner);
    }

    public void Update()
    {
        frameStart = Stopwatch.GetTimestamp();
        executedActionCount = 0;
        foreach (var queue in actionQueue)
        {
            if (Execute(queue)) break;
        }

        updateCount++;
    }

    /// <summary>Runs a single queue for the rest of the frame's time, but at least one step.</summary>
    public void UpdateQueue(int i)
    {
        Execute(actionQueue[i]);
        updateCount++;
    }

    /// <summary>Drops all actions. Called when the map is unloaded.</summary>
    public void OnDestroy()
    {
        foreach (var queue in actionQueue) queue.Clear();
    }

    /// <returns>Whether the frame's time is used up.</returns>
    bool Execute(FrameActionQueue queue)
    {
        while (queue.First is { } head)
        {
            // An action that stays in the queue only finishes one round per update.
            if (head.executeTimeStamp == updateCount) return false;

            executedActionCount++;
            queue.RunFirst(updateCount);
            if (Stopwatch.GetElapsedTime(frameStart).TotalMilliseconds >= maxExecuteTimePerFrame) return true;
        }

        return false;
    }
}
