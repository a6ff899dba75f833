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

    public abstract void Release();
}

/// <summary>An instance of a template out of the map's pool.</summary>
public sealed class ReusableModel : ModelBase
{
    static readonly ObjectPool<ReusableModel> mPool = new(1000, () => new());

    string mTemplatePath = "";

    public static ReusableModel Require(ModelTemplate template, int lod, Vector3 position, Vector3 scale, Quaternion rotation)
    {
        var model = mPool.Require();
        model.mTemplatePath = template.GetLODTemplatePath(lod);
        model.sceneObject = Map.currentMap!.view.reusableSceneObjectPool.Require(model.mTemplatePath, position, scale, rotation);
        return model;
    }

    public override void Release()
    {
        Map.currentMap?.view.reusableSceneObjectPool.Release(mTemplatePath, sceneObject);
        sceneObject = null;
        mPool.Release(this);
    }
}

/// <summary>Nothing to be seen: for a hidden object, or one whose model is on its way.</summary>
public sealed class ModelPlaceholder : ModelBase
{
    static readonly ObjectPool<ModelPlaceholder> mPool = new(1000, () => new());

    public static ModelPlaceholder Require() => mPool.Require();

    public override void Release() => mPool.Release(this);
}
