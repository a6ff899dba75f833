namespace Skeln.Map;

/// <summary>What shows an object of the map. It comes from a pool, and must not be used after <see cref="Release"/>.</summary>
public abstract class ModelBase
{
    /// <summary>Null for one that only keeps a place.</summary>
    public SceneObject? sceneObject { get; protected set; }

    public Transform? transform => sceneObject.Alive?.Transform;

    public virtual bool active
    {
        get => sceneObject.Alive is { Active: true };
        set => sceneObject.Alive?.Active = value;
    }

    protected static SceneObjectPool Instances => Map.currentMap!.view.reusableSceneObjectPool;

    public abstract void Release();

    /// <summary>0 leaves it where it is.</summary>
    public void SetSceneObjectLayer(int layer)
    {
        if (layer != 0 && sceneObject.Alive is { } shown && shown.Layer != layer)
            Utils.SetLayerRecursively(shown, layer);
    }

    /// <summary>Back to where it came from, unless the map has gone before.</summary>
    protected static void GiveBack(string path, SceneObject? instance) =>
        Map.currentMap?.view.reusableSceneObjectPool.Release(path, instance.Alive);
}

/// <summary>An instance of a template out of the map's pool.</summary>
public sealed class ReusableModel : ModelBase
{
    static readonly ObjectPool<ReusableModel> pool = new(1000, () => new());

    string templatePath = "";

    public static ReusableModel Require(ModelTemplate template, int lod, Vector3 position, Vector3 scale, Quaternion rotation)
    {
        var model = pool.Require();
        model.templatePath = template.GetLODTemplatePath(lod);
        model.sceneObject = Instances.Require(model.templatePath, position, scale, rotation);
        return model;
    }

    public override void Release()
    {
        GiveBack(templatePath, sceneObject);
        sceneObject = null;
        pool.Release(this);
    }
}

/// <summary>Nothing to be seen: for a hidden object, or one whose model is on its way.</summary>
public sealed class ModelPlaceholder : ModelBase
{
    static readonly ObjectPool<ModelPlaceholder> pool = new(1000, () => new());

    public static ModelPlaceholder Require() => pool.Require();

    public override void Release() => pool.Release(this);
}

/// <summary>One of a group of which, at the group's level, only the leader is seen.</summary>
public sealed class GroupLODModel : ModelBase
{
    static readonly ObjectPool<GroupLODModel> pool = new(1000, () => new());

    string templatePath = "";

    public static GroupLODModel Require(
        ModelTemplate template, int lod, ModelLODGroup? group, bool isLeader, Vector3 position, Vector3 scale, Quaternion rotation)
    {
        var model = pool.Require();
        model.templatePath = template.GetLODTemplatePath(lod);
        bool isStoodInFor = group is { combineModels: true } && group.lod == lod && !isLeader;
        if (!isStoodInFor)
            model.sceneObject = Instances.Require(model.templatePath, position, scale, rotation);
        return model;
    }

    public override void Release()
    {
        GiveBack(templatePath, sceneObject);
        sceneObject = null;
        pool.Release(this);
    }
}
