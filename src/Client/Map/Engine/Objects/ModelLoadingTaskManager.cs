using System.Diagnostics;

namespace Skeln.Map;

/// <summary>
/// Makes models that can wait, in each frame as many as its time allows, and at least one. An object has one task at most.
/// </summary>
public sealed class ModelLoadingTaskManager
{
    static readonly ObjectPool<LinkedListNode<ModelLoadingTask>> nodePool = new(1000, static () => new(null!));

    readonly LinkedList<ModelLoadingTask> tasks = [];
    readonly Dictionary<int, LinkedListNode<ModelLoadingTask>> containedTasks = [];
    double loadTimeMSThresholdForOneFrame = 2;

    public int count => tasks.Count;

    /// <summary>Adds a task. Among those with the same priority the newest loads first.</summary>
    /// <returns>False if the object has a task already. Then the new one is dropped.</returns>
    public bool AddTask(ModelLoadingTask task)
    {
        if (ContainsTask(task.id))
        {
            task.OnDestroy();
            return false;
        }

        var node = nodePool.Require();
        node.Value = task;
        containedTasks[task.id] = node;

        var next = tasks.First;
        while (next != null && next.Value.priority < task.priority) next = next.Next;
        if (next == null)
            tasks.AddLast(node);
        else
            tasks.AddBefore(next, node);
        return true;
    }

    public bool ContainsTask(int taskID) => containedTasks.ContainsKey(taskID);

    public void CancelTask(int taskID)
    {
        if (containedTasks.TryGetValue(taskID, out var node)) TakeOut(node).OnDestroy();
    }

    /// <summary>Sets the time for each frame, which is at least a millisecond.</summary>
    public void SetLoadingTimeThreshold(int timeInMS) => loadTimeMSThresholdForOneFrame = Math.Max(1, timeInMS);

    public void Update()
    {
        long start = Stopwatch.GetTimestamp();
        while (tasks.First is { } node)
        {
            // The task leaves the queue first, since its callback may ask for another model of the same object.
            var task = TakeOut(node);
            try
            {
                task.Load();
            }
            catch (Exception exception)
            {
                Log.Error(exception);
            }

            task.OnDestroy();
            if (Stopwatch.GetElapsedTime(start).TotalMilliseconds >= loadTimeMSThresholdForOneFrame) return;
        }
    }

    public void OnDestroy()
    {
        while (tasks.First is { } node) TakeOut(node).OnDestroy();
    }

    ModelLoadingTask TakeOut(LinkedListNode<ModelLoadingTask> node)
    {
        var task = node.Value;
        containedTasks.Remove(task.id);
        tasks.Remove(node);
        node.Value = null!;
        nodePool.Release(node);
        return task;
    }
}
