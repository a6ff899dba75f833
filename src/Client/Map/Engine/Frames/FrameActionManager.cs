using System.Diagnostics;

namespace Skeln.Map;

/// <summary>
/// Queues of work that is spread over frames. Each frame runs them in order until its time is used up; that is looked at after a step, so
/// that at least one is done.
/// </summary>
public sealed class FrameActionManager
{
    readonly List<FrameActionQueue> mActionQueue = [];
    long mFrameStart = Stopwatch.GetTimestamp();
    long mCurrentTimeStamp;

    /// <summary>Milliseconds.</summary>
    public long maxExecuteTimePerFrame { get; set; } = MapModule.frameActionMaxExecuteTime;

    public int actionQueueCount => mActionQueue.Count;

    /// <summary>Steps done in this frame.</summary>
    public int executedActionCount { get; private set; }

    /// <returns>The queue's index. A name that is known gives the queue that has it.</returns>
    public int AddQueue(string debugName)
    {
        int known = mActionQueue.FindIndex(queue => queue.debugName == debugName);
        if (known >= 0) return known;

        mActionQueue.Add(new(debugName));
        return mActionQueue.Count - 1;
    }

    public FrameActionQueue? GetActionQueue(int index) => (uint)index < mActionQueue.Count ? mActionQueue[index] : null;
    public FrameActionQueue? FindActionQueue(string name) => mActionQueue.Find(queue => queue.debugName == name);

    public void AddAction(int queueIndex, FrameAction action, bool addFirst) => mActionQueue[queueIndex].Add(action, addFirst);

    /// <summary>One after the other, so that at the head they end up the other way round.</summary>
    public void AddActions(int queueIndex, List<FrameAction> actions, bool addFirst)
    {
        foreach (var action in actions) AddAction(queueIndex, action, addFirst);
    }

    public void InsertFrameAction(int queueIndex, LinkedListNode<FrameAction> pos, FrameAction action) => mActionQueue[queueIndex].Insert(pos, action);
    public void PromoteAction(int queueIndex, LinkedListNode<FrameAction> pos) => mActionQueue[queueIndex].Promote(pos);
    public bool HasAction(int queueIndex, long key) => FindActionPos(queueIndex, key) != null;
    public FrameAction? FindAction(int queueIndex, long key) => FindActionPos(queueIndex, key)?.Value;
    public LinkedListNode<FrameAction>? FindActionPos(int queueIndex, long key) => mActionQueue[queueIndex].Find(key);
    public bool RemoveAction(int queueIndex, long key) => mActionQueue[queueIndex].Remove(key);

    /// <summary>Those that have begun go on.</summary>
    public bool RemoveActionsOfType(int queueIndex, FrameActionType type) => mActionQueue[queueIndex].RemoveOfType(type);

    /// <summary>Also those that have begun.</summary>
    public void RemoveActionsOf(object owner)
    {
        foreach (var queue in mActionQueue) queue.RemoveOf(owner);
    }

    public void Update()
    {
        mFrameStart = Stopwatch.GetTimestamp();
        executedActionCount = 0;
        foreach (var queue in mActionQueue)
            if (Execute(queue)) break;

        mCurrentTimeStamp++;
    }

    /// <summary>One queue, out of turn.</summary>
    public void UpdateQueue(int i)
    {
        Execute(mActionQueue[i]);
        mCurrentTimeStamp++;
    }

    /// <summary>With their map all that still waits goes.</summary>
    public void OnDestroy()
    {
        foreach (var queue in mActionQueue) queue.Clear();
    }

    /// <returns>Whether the frame's time is used up.</returns>
    bool Execute(FrameActionQueue queue)
    {
        while (queue.First is { } head)
        {
            // One that stays, and was done in this frame already.
            if (head.executeTimeStamp == mCurrentTimeStamp) return false;

            executedActionCount++;
            queue.DoFirst(mCurrentTimeStamp);
            if (Stopwatch.GetElapsedTime(mFrameStart).TotalMilliseconds >= maxExecuteTimePerFrame) return true;
        }

        return false;
    }
}

/// <summary>Actions in their order, to be found again by their key.</summary>
public sealed class FrameActionQueue(string debugName)
{
    /// <summary>Shared by all queues, so that a moving camera makes no garbage.</summary>
    static readonly ObjectPool<LinkedListNode<FrameAction>> mNodePool = new(1000, () => new(null!));

    readonly LinkedList<FrameAction> mActions = [];
    readonly Dictionary<long, LinkedListNode<FrameAction>> mActionMap = [];

    public string debugName { get; } = debugName;
    public IReadOnlyCollection<FrameAction> frameActions => mActions;

    internal FrameAction? First => mActions.First?.Value;

    public LinkedListNode<FrameAction>? Find(long key) => mActionMap.GetValueOrDefault(key);

    /// <summary>An earlier action with the same key still runs, but can't be found any more.</summary>
    internal void Add(FrameAction action, bool addFirst)
    {
        var node = NodeFor(action);
        if (addFirst) mActions.AddFirst(node);
        else mActions.AddLast(node);
    }

    internal void Insert(LinkedListNode<FrameAction> pos, FrameAction action) => mActions.AddAfter(pos, NodeFor(action));

    internal void Promote(LinkedListNode<FrameAction> pos)
    {
        mActions.Remove(pos);
        mActions.AddFirst(pos);
    }

    internal bool Remove(long key)
    {
        if (!mActionMap.TryGetValue(key, out var node)) return false;

        Release(node);
        return true;
    }

    internal bool RemoveOfType(FrameActionType type)
    {
        bool any = false;
        for (var node = mActions.Last; node != null;)
        {
            var (checkedNode, action) = (node, node.Value);
            node = node.Previous;
            if (action.IsRunning || action.type != type) continue;

            Release(checkedNode);
            any = true;
        }

        return any;
    }

    internal void RemoveOf(object owner)
    {
        for (var node = mActions.First; node != null;)
        {
            var checkedNode = node;
            node = node.Next;
            if (checkedNode.Value.owner == owner) Release(checkedNode);
        }
    }

    internal void Clear()
    {
        while (mActions.First is { } node) Release(node);
    }

    /// <summary>One step of the action at the head. One that throws is dropped, or it would stop all that waits behind it.</summary>
    internal void DoFirst(long frame)
    {
        var node = mActions.First!;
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
        if (!done || node.List != mActions || node.Value != action) return;

        if (!stays)
        {
            Release(node);
            return;
        }

        action.executeTimeStamp = frame;
        mActions.Remove(node);
        mActions.AddLast(node);
    }

    LinkedListNode<FrameAction> NodeFor(FrameAction action)
    {
        var node = mNodePool.Require();
        node.Value = action;
        mActionMap[action.key] = node;
        return node;
    }

    void Release(LinkedListNode<FrameAction> node)
    {
        var action = node.Value;
        long key = action.key;
        if (mActionMap.GetValueOrDefault(key) == node) mActionMap.Remove(key);

        mActions.Remove(node);
        node.Value = null!;
        mNodePool.Release(node);
        action.OnDestroy();
    }
}
