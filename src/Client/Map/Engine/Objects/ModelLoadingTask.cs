/*
 * Defers the creation of a model: a request is stored as a pooled task, and the model is made when
 * Load runs. A static Require takes a task from its class's pool, Init sets the shared values, and
 * the subclass adds its own. Load then looks up the object by id, LoadImpl gets its template, and
 * Make takes a model of the fitting kind. Whoever holds the task calls OnDestroy exactly once,
 * after loading or instead of it, and must not touch it afterwards.
 */
namespace Skeln.Map;

/// <summary>Creates the model of one object on the map when the <see cref="ModelLoadingTaskManager"/> gets to it.</summary>
public abstract class ModelLoadingTask
{
    Action<ModelBase?, bool>? loadFinishedCallback;

    /// <summary>The object's id.</summary>
    public int id { get; private set; }

    /// <summary>Tasks with a lower number load first.</summary>
    public float priority { get; private set; }

    /// <summary>Creates the model and calls the callback. Does nothing if the object has been removed in the meantime.</summary>
    public void Load()
    {
        if (Map.currentMap?.FindObject(id) is not IMapObjectData data) return;

        var model = LoadImpl(data);
        // The flag is false, and the model null, if the object has no template at this moment. The
        // receiver takes over the model and has to release it.
        loadFinishedCallback!(model, model != null);
    }

    /// <summary>Returns the task to its pool.</summary>
    public abstract void OnDestroy();

    protected abstract ModelBase? LoadImpl(IMapObjectData data);

    /// <summary>
    /// A pooled task still has the values of its last use, so each Require has to set all of them
    /// again.
    /// </summary>
    protected void Init(int taskID, Action<ModelBase?, bool> loadFinishedCallback, float taskPriority)
    {
        id = taskID;
        priority = taskPriority;
        this.loadFinishedCallback = loadFinishedCallback;
    }
}

/// <summary>Creates a model from the object's template. Tasks of the same class share a pool.</summary>
public abstract class TemplateLoadingTask<TTask> : ModelLoadingTask where TTask : TemplateLoadingTask<TTask>, new()
{
    static readonly ObjectPool<TTask> pool = new(1000, static () => new());

    /// <summary>
    /// The cast holds as long as each subclass passes itself as TTask, which also gives each one
    /// its own static pool.
    /// </summary>
    public sealed override void OnDestroy() => pool.Release((TTask)this);

    protected static TTask Require(int taskID, Action<ModelBase?, bool> loadFinishedCallback, float priority)
    {
        var task = pool.Require();
        task.Init(taskID, loadFinishedCallback, priority);
        return task;
    }

    /// <summary>
    /// The template is read now and not at the request, so a change made while the task was waiting
    /// is respected.
    /// </summary>
    protected sealed override ModelBase? LoadImpl(IMapObjectData data) =>
        data.GetModelTemplate() is { } template ? Make(template, data) : null;

    protected abstract ModelBase Make(ModelTemplate template, IMapObjectData data);
}

public sealed class MapObjectModelLoadingTask : TemplateLoadingTask<MapObjectModelLoadingTask>
{
    int lod;

    public static MapObjectModelLoadingTask Require(int taskID, Action<ModelBase?, bool> loadFinishedCallback, float priority, int lod)
    {
        var task = Require(taskID, loadFinishedCallback, priority);
        task.lod = lod;
        return task;
    }

    /// <summary>
    /// The level was fixed by the request, but the placement is the object's current one.
    /// </summary>
    protected override ModelBase Make(ModelTemplate template, IMapObjectData data) =>
        ReusableModel.Require(template, lod, data.GetPosition(), data.GetScale(), data.GetRotation());
}

public sealed class GroupLODModelLoadingTask : TemplateLoadingTask<GroupLODModelLoadingTask>
{
    int newLOD;
    bool isGroupLeader;
    ModelLODGroup? group;

    public static GroupLODModelLoadingTask Require(
        int taskID, Action<ModelBase?, bool> loadFinishedCallback, float priority, int lod, ModelLODGroup? group, bool isGroupLeader)
    {
        var task = Require(taskID, loadFinishedCallback, priority);
        task.newLOD = lod;
        task.group = group;
        task.isGroupLeader = isGroupLeader;
        return task;
    }

    /// <summary>
    /// A member that its leader replaces still gets a model, only without a scene object. For
    /// example, with a combined group at level 2, a non-leader loading level 2 shows nothing, yet
    /// the callback reports success.
    /// </summary>
    protected override ModelBase Make(ModelTemplate template, IMapObjectData data) =>
        GroupLODModel.Require(template, newLOD, group, isGroupLeader, data.GetPosition(), data.GetScale(), data.GetRotation());
}

public sealed class CrossfadeModelLoadingTask : TemplateLoadingTask<CrossfadeModelLoadingTask>
{
    int curLOD, newLOD;
    float lowerHeight, upperHeight;
    bool keepOldLOD;

    public static CrossfadeModelLoadingTask Require(
        int taskID, Action<ModelBase?, bool> loadFinishedCallback, float priority, int curLOD, int newLOD, float lowerHeight,
        float upperHeight, bool keepOldLOD)
    {
        var task = Require(taskID, loadFinishedCallback, priority);
        task.curLOD = curLOD;
        task.newLOD = newLOD;
        task.lowerHeight = lowerHeight;
        task.upperHeight = upperHeight;
        task.keepOldLOD = keepOldLOD;
        return task;
    }

    /// <summary>
    /// Both levels and the height range stem from the request, so a later zoom doesn't alter them
    /// here.
    /// </summary>
    protected override ModelBase Make(ModelTemplate template, IMapObjectData data) => CrossfadeModel.Require(
        template, curLOD, newLOD, lowerHeight, upperHeight, keepOldLOD, data.GetPosition(), data.GetScale(), data.GetRotation());
}
