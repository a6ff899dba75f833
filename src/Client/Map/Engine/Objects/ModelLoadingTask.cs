using System.Diagnostics;

namespace Skeln.Map;

/// <summary>The model of one object of the map, to be made when a frame has room for it.</summary>
public abstract class ModelLoadingTask
{
    /// <summary>The object's.</summary>
    public int id { get; private set; }

    /// <summary>Lower ones load first.</summary>
    public float priority { get; private set; }

    Action<ModelBase?, bool>? mLoadFinishedCallback;

    /// <summary>Without a word when the object has gone meanwhile.</summary>
    public void Load()
    {
        if (Map.currentMap?.FindObject(id) is not IMapObjectData data) return;

        var model = LoadImpl(data);
        mLoadFinishedCallback!(model, model != null);
    }

    /// <summary>Back to its pool.</summary>
    public abstract void OnDestroy();

    protected abstract ModelBase? LoadImpl(IMapObjectData data);

    protected void Init(int taskID, Action<ModelBase?, bool> loadFinishedCallback, float taskPriority)
    {
        id = taskID;
        priority = taskPriority;
        mLoadFinishedCallback = loadFinishedCallback;
    }
}

public sealed class MapObjectModelLoadingTask : ModelLoadingTask
{
    static readonly ObjectPool<MapObjectModelLoadingTask> mPool = new(1000, static () => new());

    int mLOD;

    public static MapObjectModelLoadingTask Require(int taskID, Action<ModelBase?, bool> loadFinishedCallback, float priority, int lod)
    {
        var task = mPool.Require();
        task.Init(taskID, loadFinishedCallback, priority);
        task.mLOD = lod;
        return task;
    }

    public override void OnDestroy() => mPool.Release(this);

    protected override ModelBase? LoadImpl(IMapObjectData data) => data.GetModelTemplate() is { } template
        ? ReusableModel.Require(template, mLOD, data.GetPosition(), data.GetScale(), data.GetRotation())
        : null;
}

public sealed class GroupLODModelLoadingTask : ModelLoadingTask
{
    static readonly ObjectPool<GroupLODModelLoadingTask> mPool = new(1000, static () => new());

    int mNewLOD;
    bool mIsGroupLeader;
    ModelLODGroup? mGroup;

    public static GroupLODModelLoadingTask Require(
        int taskID, Action<ModelBase?, bool> loadFinishedCallback, float priority, int lod, ModelLODGroup? group, bool isGroupLeader)
    {
        var task = mPool.Require();
        task.Init(taskID, loadFinishedCallback, priority);
        task.mNewLOD = lod;
        task.mGroup = group;
        task.mIsGroupLeader = isGroupLeader;
        return task;
    }

    public override void OnDestroy() => mPool.Release(this);

    protected override ModelBase? LoadImpl(IMapObjectData data) => data.GetModelTemplate() is { } template
        ? GroupLODModel.Require(template, mNewLOD, mGroup, mIsGroupLeader, data.GetPosition(), data.GetScale(), data.GetRotation())
        : null;
}

public sealed class CrossfadeModelLoadingTask : ModelLoadingTask
{
    static readonly ObjectPool<CrossfadeModelLoadingTask> mPool = new(1000, static () => new());

    int mCurLOD, mNewLOD;
    float mLowerHeight, mUpperHeight;
    bool mKeepOldLOD;

    public static CrossfadeModelLoadingTask Require(
        int taskID, Action<ModelBase?, bool> loadFinishedCallback, float priority, int curLOD, int newLOD, float lowerHeight, float upperHeight,
        bool keepOldLOD)
    {
        var task = mPool.Require();
        task.Init(taskID, loadFinishedCallback, priority);
        task.mCurLOD = curLOD;
        task.mNewLOD = newLOD;
        task.mLowerHeight = lowerHeight;
        task.mUpperHeight = upperHeight;
        task.mKeepOldLOD = keepOldLOD;
        return task;
    }

    public override void OnDestroy() => mPool.Release(this);

    protected override ModelBase? LoadImpl(IMapObjectData data) => data.GetModelTemplate() is { } template
        ? CrossfadeModel.Require(
            template, mCurLOD, mNewLOD, mLowerHeight, mUpperHeight, mKeepOldLOD, data.GetPosition(), data.GetScale(), data.GetRotation())
        : null;
}

/// <summary>Makes the models that can wait, in each frame as many as its time allows, and at least one. An object waits for one at most.</summary>
public sealed class ModelLoadingTaskManager
{
    static readonly ObjectPool<LinkedListNode<ModelLoadingTask>> mNodePool = new(1000, static () => new(null!));

    readonly LinkedList<ModelLoadingTask> mTasks = [];
    readonly Dictionary<int, LinkedListNode<ModelLoadingTask>> mContainedTasks = [];
    double mLoadTimeMSThresholdForOneFrame = 2;

    public int count => mTasks.Count;

    /// <summary>Among equals the newest comes first.</summary>
    /// <returns>False when the object waits already: then the new task is dropped.</returns>
    public bool AddTask(ModelLoadingTask task)
    {
        if (ContainsTask(task.id))
        {
            task.OnDestroy();
            return false;
        }

        var node = mNodePool.Require();
        node.Value = task;
        mContainedTasks[task.id] = node;

        var next = mTasks.First;
        while (next != null && next.Value.priority < task.priority) next = next.Next;
        if (next == null) mTasks.AddLast(node);
        else mTasks.AddBefore(next, node);
        return true;
    }

    public bool ContainsTask(int taskID) => mContainedTasks.ContainsKey(taskID);

    public void CancelTask(int taskID)
    {
        if (mContainedTasks.TryGetValue(taskID, out var node)) TakeOut(node).OnDestroy();
    }

    /// <summary>No less than a millisecond.</summary>
    public void SetLoadingTimeThreshold(int timeInMS) => mLoadTimeMSThresholdForOneFrame = Math.Max(1, timeInMS);

    public void Update()
    {
        long start = Stopwatch.GetTimestamp();
        while (mTasks.First is { } node)
        {
            // First, since whoever hears of the model may ask for the next one.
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
            if (Stopwatch.GetElapsedTime(start).TotalMilliseconds >= mLoadTimeMSThresholdForOneFrame) return;
        }
    }

    public void OnDestroy()
    {
        while (mTasks.First is { } node) TakeOut(node).OnDestroy();
    }

    ModelLoadingTask TakeOut(LinkedListNode<ModelLoadingTask> node)
    {
        var task = node.Value;
        mContainedTasks.Remove(task.id);
        mTasks.Remove(node);
        node.Value = null!;
        mNodePool.Release(node);
        return task;
    }
}
