namespace Skeln.Map;

/// <summary>Shows an object on the map. Most models come from a pool, so they mustn't be used after <see cref="Release"/>.</summary>
public abstract class ModelBase
{
    /// <summary>The scene object of the model; null if it shows nothing.</summary>
    public SceneObject? sceneObject { get; protected set; }

    public Transform? transform => sceneObject.Alive?.Transform;

    public virtual bool active
    {
        get => sceneObject.Alive is { Active: true };
        set => sceneObject.Alive?.Active = value;
    }

    protected static SceneObjectPool Instances => Map.currentMap!.view.reusableSceneObjectPool;

    public abstract void Release();

    /// <param name="layer">0 to keep the current one.</param>
    public void SetSceneObjectLayer(int layer)
    {
        if (layer != 0 && sceneObject.Alive is { } shown && shown.Layer != layer)
            Utils.SetLayerRecursively(shown, layer);
    }

    /// <summary>Returns an instance to the map's pool, unless the map has been unloaded.</summary>
    protected static void ReturnToPool(string path, SceneObject? instance) =>
        Map.currentMap?.view.reusableSceneObjectPool.Release(path, instance.Alive);
}

/// <summary>Shows an instance of a template from the map's pool. Models of the same class share a pool, too.</summary>
public abstract class TemplateModel<TModel> : ModelBase where TModel : TemplateModel<TModel>, new()
{
    static readonly ObjectPool<TModel> pool = new(1000, static () => new());

    string templatePath = "";

    public sealed override void Release()
    {
        ReturnToPool(templatePath, sceneObject);
        sceneObject = null;
        pool.Release((TModel)this);
    }

    /// <summary>Returns a model that doesn't show anything yet.</summary>
    protected static TModel Require() => pool.Require();

    protected void Show(ModelTemplate template, int lod, Vector3 position, Vector3 scale, Quaternion rotation)
    {
        templatePath = template.GetLODTemplatePath(lod);
        sceneObject = Instances.Require(templatePath, position, scale, rotation);
    }
}

public sealed class ReusableModel : TemplateModel<ReusableModel>
{
    public static ReusableModel Require(ModelTemplate template, int lod, Vector3 position, Vector3 scale, Quaternion rotation)
    {
        var model = Require();
        model.Show(template, lod, position, scale, rotation);
        return model;
    }
}

/// <summary>Shows an object that may belong to a group. At the level of a combined group, only the leader is visible.</summary>
public sealed class GroupLODModel : TemplateModel<GroupLODModel>
{
    public static GroupLODModel Require(
        ModelTemplate template, int lod, ModelLODGroup? group, bool isLeader, Vector3 position, Vector3 scale, Quaternion rotation)
    {
        var model = Require();
        bool isReplacedByLeader = group is { combineModels: true } && group.lod == lod && !isLeader;
        if (!isReplacedByLeader) model.Show(template, lod, position, scale, rotation);
        return model;
    }
}

/// <summary>Shows nothing, for example while an object is hidden or its model is still being loaded.</summary>
public sealed class ModelPlaceholder : ModelBase
{
    static readonly ObjectPool<ModelPlaceholder> pool = new(1000, () => new());

    public static ModelPlaceholder Require() => pool.Require();

    public override void Release() => pool.Release(this);
}
