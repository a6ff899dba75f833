namespace Skeln.Map;

/// <summary>The view of one object, whether it is in sight or not.</summary>
public abstract class MapObjectView(IMapObjectData data, MapLayerView layerView)
{
    public int objectDataID { get; } = data.GetEntityID();
    public MapLayerView layerView { get; } = layerView;
    public ModelBase? model { get; private set; }
    public Transform? transform => model?.transform;
    public bool active => model?.active ?? false;

    protected IMapObjectData Data => data;

    public void SetPosition(Vector3 pos) => transform.Alive?.LocalPosition = pos;
    public void SetRotation(Quaternion rot) => transform.Alive?.Rotation = rot;
    public void SetScale(Vector3 scale) => transform.Alive?.LocalScale = scale;

    /// <summary>Moves the model to where its object stands now.</summary>
    public void Place(IMapObjectData at)
    {
        SetPosition(at.GetPosition());
        SetRotation(at.GetRotation());
        SetScale(at.GetScale());
    }

    public virtual void SetActive(bool active) => model?.active = active;
    public abstract void SetZoom(float zoom, bool lodChanged);

    /// <summary>Replaces the model. One that is still being loaded is cancelled.</summary>
    public void SetModel(ModelBase? newModel)
    {
        Map.currentMap?.loadingTaskManager.CancelTask(objectDataID);
        model?.Release();
        model = newModel;
        newModel?.transform.Alive?.SceneObject.SetParent(layerView.root, keepPlace: false);
    }

    /// <summary>Makes a new model for that level.</summary>
    public void Refresh(int lod)
    {
        // The old model goes first: this cancels the object's loading task, and making a new model may begin one.
        SetModel(null);
        model = CreateModelInternal(lod);
        transform.Alive?.SceneObject.SetParent(layerView.root, keepPlace: false);
        Place(data);
    }

    public virtual void OnDestroy() => SetModel(null);

    protected abstract ModelBase CreateModelInternal(int lod);

    /// <summary>Tells the object, and whoever else cares, that it has a model.</summary>
    protected void OnModelReady(SceneObject? shown)
    {
        Data.OnInit(shown);
        Map.currentMap?.OnMapSceneObjectLoaded(layerView.layerData, objectDataID, shown);
    }
}
