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

/// <summary>Shows an object by its template, at the level that comes nearest to the layer's.</summary>
public class ModelView : MapObjectView
{
    const int NoLevel = -1;

    int shownLOD = NoLevel;

    public ModelView(IMapObjectData data, MapLayerView layerView) : base(data, layerView)
    {
        LoadFinished = OnLoadFinish;
        Refresh(layerView.layerData.currentLOD);
    }

    public int currentLOD => shownLOD;

    /// <summary>The callback for tasks that make the model later.</summary>
    protected Action<ModelBase?, bool> LoadFinished { get; }

    public override void SetActive(bool active)
    {
        if (!active) shownLOD = NoLevel;
        Refresh(layerView.layerData.currentLOD);
    }

    public override void SetZoom(float zoom, bool lodChanged)
    {
        int lod = lodChanged ? CalculateLOD() : shownLOD;
        if (lod < 0 || lod == shownLOD) return;

        shownLOD = lod;
        Refresh(lod);
    }

    /// <summary>
    /// The level to show, or -1 for none. If the template lacks a coarser level, the present one stays; for a finer one the next below is
    /// taken.
    /// </summary>
    protected virtual int CalculateLOD()
    {
        int target = layerView.layerData.currentLOD;
        if (Data.GetModelTemplate() is not { } template) return NoLevel;
        if (template.ExistLOD(target) || target == shownLOD) return target;
        if (shownLOD == NoLevel) return template.GetNearestLODSmallerThan(target);
        return target > shownLOD ? shownLOD : template.GetNearestLODSmallerThan(shownLOD);
    }

    protected override ModelBase CreateModelInternal(int lod)
    {
        if (!Data.IsObjActive() || Data.GetModelTemplate() is not { } template)
            return ModelPlaceholder.Require();

        ModelBase model = Data.HasFlag(ObjectFlag.kUseRenderTextureModel)
            ? RenderTextureModel.Require(template, Data.GetPosition(), Data.GetScale(), Data.GetRotation())
            : ReusableModel.Require(template, Math.Max(lod, 0), Data.GetPosition(), Data.GetScale(), Data.GetRotation());
        OnModelReady(model.sceneObject);
        return model;
    }

    /// <summary>Makes the next change of the layer's level bring a new model in any case.</summary>
    protected void ForgetLOD() => shownLOD = NoLevel;

    /// <summary>Takes a loaded model. If there is nothing to see of it, the placeholder stays.</summary>
    void OnLoadFinish(ModelBase? loaded, bool success)
    {
        if (loaded?.sceneObject == null)
        {
            loaded?.Release();
            return;
        }

        SetModel(loaded);
        Place(Data);
        OnModelReady(loaded.sceneObject);
    }
}
