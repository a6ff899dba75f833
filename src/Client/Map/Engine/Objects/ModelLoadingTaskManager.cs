using System.Diagnostics;

namespace Skeln.Map;

/// <summary>
/// Creates models over several frames: as many per frame as the time limit allows, but at least one. An object has at most one task.
/// </summary>
public sealed class ModelLoadingTaskManager
{
    static readonly ObjectPool<LinkedListNode<ModelLoadingTask>> nodePool = new(1000, static () => new(null!));

    readonly LinkedList<ModelLoadingTask> tasks = [];
    readonly Dictionary<int, LinkedListNode<ModelLoadingTask>> containedTasks = [];
    double loadTimeMSThresholdForOneFrame = 2;

    public int count => tasks.Count;

    /// <summary>Adds a task. Among tasks with the same priority, the newest runs first.</summary>
    /// <returns>False if the object already has a task. The new one is dropped then.</returns>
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
        if (containedTasks.TryGetValue(taskID, out var node)) RemoveTask(node).OnDestroy();
    }

    /// <summary>Sets the time per frame, with a minimum of one millisecond.</summary>
    public void SetLoadingTimeThreshold(int timeInMS) => loadTimeMSThresholdForOneFrame = Math.Max(1, timeInMS);

    public void Update()
    {
        long start = Stopwatch.GetTimestamp();
        while (tasks.First is { } node)
        {
            // Removes the task from the queue first, because its callback may request another model for the same object.
            var task = RemoveTask(node);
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
        while (tasks.First is { } node) RemoveTask(node).OnDestroy();
    }

    ModelLoadingTask RemoveTask(LinkedListNode<ModelLoadingTask> node)
    {
        var task = node.Value;
        containedTasks.Remove(task.id);
        tasks.Remove(node);
        node.Value = null!;
        nodePool.Release(node);
        return task;
    }
}
