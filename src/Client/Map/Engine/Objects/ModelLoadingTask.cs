namespace Skeln.Map;

/// <summary>Makes the model of one object of the map when a frame has time to spare.</summary>
public abstract class ModelLoadingTask
{
    /// <summary>The object's id.</summary>
    public int id { get; private set; }

    /// <summary>Tasks with a lower number load first.</summary>
    public float priority { get; private set; }

    Action<ModelBase?, bool>? loadFinishedCallback;

    /// <summary>Makes the model, and tells the callback. Does nothing if the object has gone meanwhile.</summary>
    public void Load()
    {
        if (Map.currentMap?.FindObject(id) is not IMapObjectData data) return;

        var model = LoadImpl(data);
        loadFinishedCallback!(model, model != null);
    }

    /// <summary>Returns the task to its pool.</summary>
    public abstract void OnDestroy();

    protected abstract ModelBase? LoadImpl(IMapObjectData data);

    protected void Init(int taskID, Action<ModelBase?, bool> loadFinishedCallback, float taskPriority)
    {
        id = taskID;
        priority = taskPriority;
        this.loadFinishedCallback = loadFinishedCallback;
    }
}

public sealed class MapObjectModelLoadingTask : ModelLoadingTask
{
    static readonly ObjectPool<MapObjectModelLoadingTask> pool = new(1000, static () => new());

    int lod;

    public static MapObjectModelLoadingTask Require(int taskID, Action<ModelBase?, bool> loadFinishedCallback, float priority, int lod)
    {
        var task = pool.Require();
        task.Init(taskID, loadFinishedCallback, priority);
        task.lod = lod;
        return task;
    }

    public override void OnDestroy() => pool.Release(this);

    protected override ModelBase? LoadImpl(IMapObjectData data) => data.GetModelTemplate() is { } template
        ? ReusableModel.Require(template, lod, data.GetPosition(), data.GetScale(), data.GetRotation())
        : null;
}

public sealed class GroupLODModelLoadingTask : ModelLoadingTask
{
    static readonly ObjectPool<GroupLODModelLoadingTask> pool = new(1000, static () => new());

    int newLOD;
    bool isGroupLeader;
    ModelLODGroup? group;

    public static GroupLODModelLoadingTask Require(
        int taskID, Action<ModelBase?, bool> loadFinishedCallback, float priority, int lod, ModelLODGroup? group, bool isGroupLeader)
    {
        var task = pool.Require();
        task.Init(taskID, loadFinishedCallback, priority);
        task.newLOD = lod;
        task.group = group;
        task.isGroupLeader = isGroupLeader;
        return task;
    }

    public override void OnDestroy() => pool.Release(this);

    protected override ModelBase? LoadImpl(IMapObjectData data) => data.GetModelTemplate() is { } template
        ? GroupLODModel.Require(template, newLOD, group, isGroupLeader, data.GetPosition(), data.GetScale(), data.GetRotation())
        : null;
}

public sealed class CrossfadeModelLoadingTask : ModelLoadingTask
{
    static readonly ObjectPool<CrossfadeModelLoadingTask> pool = new(1000, static () => new());

    int curLOD, newLOD;
    float lowerHeight, upperHeight;
    bool keepOldLOD;

    public static CrossfadeModelLoadingTask Require(
        int taskID, Action<ModelBase?, bool> loadFinishedCallback, float priority, int curLOD, int newLOD, float lowerHeight,
        float upperHeight, bool keepOldLOD)
    {
        var task = pool.Require();
        task.Init(taskID, loadFinishedCallback, priority);
        task.curLOD = curLOD;
        task.newLOD = newLOD;
        task.lowerHeight = lowerHeight;
        task.upperHeight = upperHeight;
        task.keepOldLOD = keepOldLOD;
        return task;
    }

    public override void OnDestroy() => pool.Release(this);

    protected override ModelBase? LoadImpl(IMapObjectData data) => data.GetModelTemplate() is { } template
        ? CrossfadeModel.Require(
            template, curLOD, newLOD, lowerHeight, upperHeight, keepOldLOD, data.GetPosition(), data.GetScale(), data.GetRotation())
        : null;
}
