namespace Skeln.Map;

/// <summary>A queue of actions, which can also be found by their keys.</summary>
public sealed class FrameActionQueue(string debugName)
{
    /// <summary>Nodes are reused, so that a moving camera doesn't cause allocations.</summary>
    static readonly ObjectPool<LinkedListNode<FrameAction>> nodePool = new(1000, () => new(null!));

    readonly LinkedList<FrameAction> actions = [];
    readonly Dictionary<long, LinkedListNode<FrameAction>> actionMap = [];

    public string debugName { get; } = debugName;
    public IReadOnlyCollection<FrameAction> frameActions => actions;

    internal FrameAction? First => actions.First?.Value;

    public LinkedListNode<FrameAction>? Find(long key) => actionMap.GetValueOrDefault(key);

    /// <summary>An earlier action with the same key still runs, but can't be found by it any more.</summary>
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

    internal bool RemoveByType(FrameActionType type)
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

    internal void RemoveByOwner(object owner)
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

    /// <summary>Runs one step of the first action. If it throws, the action is dropped, so that it can't block those behind it.</summary>
    internal void RunFirst(long frame)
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
