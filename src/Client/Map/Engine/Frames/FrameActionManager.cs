using System.Diagnostics;

namespace Skeln.Map;

/// <summary>
/// Holds queues of work that is spread over frames. Each frame runs them in order until its time is used up, but does at least one step.
/// </summary>
public sealed class FrameActionManager
{
    readonly List<FrameActionQueue> actionQueue = [];
    long frameStart = Stopwatch.GetTimestamp();
    long currentTimeStamp;

    /// <summary>In milliseconds.</summary>
    public long maxExecuteTimePerFrame { get; set; } = MapModule.frameActionMaxExecuteTime;

    public int actionQueueCount => actionQueue.Count;

    /// <summary>How many steps have been done in this frame.</summary>
    public int executedActionCount { get; private set; }

    /// <summary>Adds a queue, unless there is one of that name.</summary>
    /// <returns>The queue's index.</returns>
    public int AddQueue(string debugName)
    {
        int known = actionQueue.FindIndex(queue => queue.debugName == debugName);
        if (known >= 0) return known;

        actionQueue.Add(new(debugName));
        return actionQueue.Count - 1;
    }

    public FrameActionQueue? GetActionQueue(int index) => (uint)index < actionQueue.Count ? actionQueue[index] : null;
    public FrameActionQueue? FindActionQueue(string name) => actionQueue.Find(queue => queue.debugName == name);

    public void AddAction(int queueIndex, FrameAction action, bool addFirst) => actionQueue[queueIndex].Add(action, addFirst);

    /// <summary>Adds the actions one by one, so <paramref name="addFirst"/> turns their order round.</summary>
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

    /// <summary>Removes all actions of a type but those that have begun.</summary>
    public bool RemoveActionsOfType(int queueIndex, FrameActionType type) => actionQueue[queueIndex].RemoveOfType(type);

    /// <summary>Removes all actions of a layer, also those that have begun.</summary>
    public void RemoveActionsOf(object owner)
    {
        foreach (var queue in actionQueue) queue.RemoveOf(owner);
    }

    public void Update()
    {
        frameStart = Stopwatch.GetTimestamp();
        executedActionCount = 0;
        foreach (var queue in actionQueue)
        {
            if (Execute(queue)) break;
        }

        currentTimeStamp++;
    }

    /// <summary>Runs one queue out of turn.</summary>
    public void UpdateQueue(int i)
    {
        Execute(actionQueue[i]);
        currentTimeStamp++;
    }

    /// <summary>Drops all actions, for when their map goes.</summary>
    public void OnDestroy()
    {
        foreach (var queue in actionQueue) queue.Clear();
    }

    /// <returns>Whether the frame's time is used up.</returns>
    bool Execute(FrameActionQueue queue)
    {
        while (queue.First is { } head)
        {
            // An action that stays in the queue has had its turn in this frame.
            if (head.executeTimeStamp == currentTimeStamp) return false;

            executedActionCount++;
            queue.DoFirst(currentTimeStamp);
            if (Stopwatch.GetElapsedTime(frameStart).TotalMilliseconds >= maxExecuteTimePerFrame) return true;
        }

        return false;
    }
}

/// <summary>Holds actions in their order, and finds them by their key.</summary>
public sealed class FrameActionQueue(string debugName)
{
    /// <summary>Shared by all queues, so that a moving camera makes no garbage.</summary>
    static readonly ObjectPool<LinkedListNode<FrameAction>> nodePool = new(1000, () => new(null!));

    readonly LinkedList<FrameAction> actions = [];
    readonly Dictionary<long, LinkedListNode<FrameAction>> actionMap = [];

    public string debugName { get; } = debugName;
    public IReadOnlyCollection<FrameAction> frameActions => actions;

    internal FrameAction? First => actions.First?.Value;

    public LinkedListNode<FrameAction>? Find(long key) => actionMap.GetValueOrDefault(key);

    /// <summary>An earlier action with the same key will still be done, but can't be found any more.</summary>
    internal void Add(FrameAction action, bool addFirst)
    {
        var node = NodeFor(action);
        if (addFirst)
            actions.AddFirst(node);
        else
            actions.AddLast(node);
    }

    internal void Insert(LinkedListNode<FrameAction> pos, FrameAction action) => actions.AddAfter(pos, NodeFor(action));

    internal void Promote(LinkedListNode<FrameAction> pos)
    {
        actions.Remove(pos);
        actions.AddFirst(pos);
    }

    internal bool Remove(long key)
    {
        if (!actionMap.TryGetValue(key, out var node)) return false;

        Release(node);
        return true;
    }

    internal bool RemoveOfType(FrameActionType type)
    {
        bool any = false;
        for (var node = actions.Last; node != null;)
        {
            var checkedNode = node;
            var action = node.Value;
            node = node.Previous;
            if (action.IsRunning || action.type != type) continue;

            Release(checkedNode);
            any = true;
        }

        return any;
    }

    internal void RemoveOf(object owner)
    {
        for (var node = actions.First; node != null;)
        {
            var checkedNode = node;
            node = node.Next;
            if (checkedNode.Value.owner == owner) Release(checkedNode);
        }
    }

    internal void Clear()
    {
        while (actions.First is { } node) Release(node);
    }

    /// <summary>Does one step of the action at the head. If it throws it is dropped, or it would stop all that waits behind it.</summary>
    internal void DoFirst(long frame)
    {
        var node = actions.First!;
        var action = node.Value;
        bool done, stays;
        try
        {
            done = action.Do();
            stays = done && action.keepAlive;
        }
        catch (Exception exception)
        {
            Log.Error(exception);
            done = true;
            stays = false;
        }

        // The action may have removed itself from the queue.
        if (!done || node.List != actions || node.Value != action) return;

        if (!stays)
        {
            Release(node);
            return;
        }

        action.executeTimeStamp = frame;
        actions.Remove(node);
        actions.AddLast(node);
    }

    LinkedListNode<FrameAction> NodeFor(FrameAction action)
    {
        var node = nodePool.Require();
        node.Value = action;
        actionMap[action.key] = node;
        return node;
    }

    void Release(LinkedListNode<FrameAction> node)
    {
        var action = node.Value;
        long key = action.key;
        if (actionMap.GetValueOrDefault(key) == node) actionMap.Remove(key);

        actions.Remove(node);
        node.Value = null!;
        nodePool.Release(node);
        action.OnDestroy();
    }
}
