namespace Skeln.Map;

/// <summary>The view of one object, whether the object is visible or not.</summary>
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

    /// <summary>Moves the model to the current place of its object.</summary>
    public void Place(IMapObjectData at)
    {
        SetPosition(at.GetPosition());
        SetRotation(at.GetRotation());
        SetScale(at.GetScale());
    }

    public virtual void SetActive(bool active) => model?.active = active;
    public abstract void SetZoom(float zoom, bool lodChanged);

    /// <summary>Replaces the model. If one is still being loaded, the loading is cancelled.</summary>
    public void SetModel(ModelBase? newModel)
    {
        Map.currentMap?.loadingTaskManager.CancelTask(objectDataID);
        model?.Release();
        model = newModel;
        newModel?.transform.Alive?.SceneObject.SetParent(layerView.root, keepPlace: false);
    }

    /// <summary>Creates a new model for this level.</summary>
    public void Refresh(int lod)
    {
        // The old model must go first: this cancels the object's loading task, and creating a new model may start another one.
        SetModel(null);
        model = CreateModelInternal(lod);
        transform.Alive?.SceneObject.SetParent(layerView.root, keepPlace: false);
        Place(data);
    }

    public virtual void OnDestroy() => SetModel(null);

    protected abstract ModelBase CreateModelInternal(int lod);

    /// <summary>Notifies the object and all listeners that the model is ready.</summary>
    protected void OnModelReady(SceneObject? shown)
    {
        Data.OnInit(shown);
        Map.currentMap?.OnMapSceneObjectLoaded(layerView.layerData, objectDataID, shown);
    }
}
