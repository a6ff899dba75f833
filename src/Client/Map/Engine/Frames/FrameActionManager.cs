using System.Diagnostics;

namespace Skeln.Map;

/// <summary>
/// Queues of work that is spread over frames. Each frame runs them in order until its time is used up; that is looked at after a step, so
/// that at least one is done.
/// </summary>
public sealed class FrameActionManager
{
    readonly List<FrameActionQueue> actionQueue = [];
    long frameStart = Stopwatch.GetTimestamp();
    long currentTimeStamp;

    /// <summary>Milliseconds.</summary>
    public long maxExecuteTimePerFrame { get; set; } = MapModule.frameActionMaxExecuteTime;

    public int actionQueueCount => actionQueue.Count;

    /// <summary>Steps done in this frame.</summary>
    public int executedActionCount { get; private set; }

    /// <returns>The queue's index. A name that is known gives the queue that has it.</returns>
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

    /// <summary>One after the other, so that at the head they end up the other way round.</summary>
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

    /// <summary>Those that have begun go on.</summary>
    public bool RemoveActionsOfType(int queueIndex, FrameActionType type) => actionQueue[queueIndex].RemoveOfType(type);

    /// <summary>Also those that have begun.</summary>
    public void RemoveActionsOf(object owner)
    {
        foreach (var queue in actionQueue) queue.RemoveOf(owner);
    }

    public void Update()
    {
        frameStart = Stopwatch.GetTimestamp();
        executedActionCount = 0;
        foreach (var queue in actionQueue)
            if (Execute(queue)) break;

        currentTimeStamp++;
    }

    /// <summary>One queue, out of turn.</summary>
    public void UpdateQueue(int i)
    {
        Execute(actionQueue[i]);
        currentTimeStamp++;
    }

    /// <summary>With their map all that still waits goes.</summary>
    public void OnDestroy()
    {
        foreach (var queue in actionQueue) queue.Clear();
    }

    /// <returns>Whether the frame's time is used up.</returns>
    bool Execute(FrameActionQueue queue)
    {
        while (queue.First is { } head)
        {
            // One that stays, and was done in this frame already.
            if (head.executeTimeStamp == currentTimeStamp) return false;

            executedActionCount++;
            queue.DoFirst(currentTimeStamp);
            if (Stopwatch.GetElapsedTime(frameStart).TotalMilliseconds >= maxExecuteTimePerFrame) return true;
        }

        return false;
    }
}

/// <summary>Actions in their order, to be found again by their key.</summary>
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

    /// <summary>An earlier action with the same key still runs, but can't be found any more.</summary>
    internal void Add(FrameAction action, bool addFirst)
    {
        var node = NodeFor(action);
        if (addFirst) actions.AddFirst(node);
        else actions.AddLast(node);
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

    /// <summary>One step of the action at the head. One that throws is dropped, or it would stop all that waits behind it.</summary>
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

        // It may have removed itself, or put something before itself.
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
