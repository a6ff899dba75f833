namespace Skeln.Map;

/// <summary>An object on the map, with its position, size and model.</summary>
public interface IPlacedObjectData
{
    int GetEntityID();

    /// <summary>0 for none.</summary>
    int GetModelTemplateID();

    string GetAssetPath(int lod);

    /// <summary>Returns the area that the object covers on the ground.</summary>
    Rect GetBounds();

    Vector3 GetPosition();
    Vector3 GetScale();
    Quaternion GetRotation();
    void SetPosition(Vector3 pos);
    void SetScale(Vector3 scale);
    void SetRotation(Quaternion rotation);

    bool IsObjActive();

    /// <returns>Whether the state has changed.</returns>
    bool SetObjActive(bool active);
}

/// <summary>An object in one of the map's layers, whether it is visible or not.</summary>
public interface IMapObjectData : IPlacedObjectData
{
    bool IsDynamicEntity();
    ModelTemplate? GetModelTemplate();
    void OnHide();
    void OnShow();

    /// <summary>Called when the object's model is ready.</summary>
    void OnInit(SceneObject? sceneObject);

    void OnZoomChange(float zoom);

    /// <summary>Whether the object's visibility doesn't depend on the view.</summary>
    bool IgnoreViewport();

    bool HasFlag(ObjectFlag flag);
    void SetFlag(ObjectFlag flag);
    void AddFlag(ObjectFlag flag);
    void RemoveFlag(ObjectFlag flag);
    ObjectFlag GetFlag();

    /// <summary>0 for none.</summary>
    int GetModelLODGroupID();
}

public abstract class MapObjectData(int id, ObjectFlag flag) : BaseObject(id, flag), IMapObjectData
{
    bool isActive;

    public override void OnDestroy() { }

    public virtual bool IsDynamicEntity() => false;
    public int GetEntityID() => id;
    public virtual bool IgnoreViewport() => false;
    public virtual void OnInit(SceneObject? sceneObject) { }
    public virtual void OnZoomChange(float zoom) { }
    public virtual void OnHide() { }
    public virtual void OnShow() { }
    public bool HasFlag(ObjectFlag bits) => HasObjectFlag(bits);
    public void SetFlag(ObjectFlag bits) => SetObjectFlag(bits);
    public void AddFlag(ObjectFlag bits) => AddObjectFlag(bits);
    public void RemoveFlag(ObjectFlag bits) => RemoveObjectFlag(bits);
    public ObjectFlag GetFlag() => flag;
    public virtual int GetModelLODGroupID() => 0;
    public bool IsObjActive() => isActive;

    public bool SetObjActive(bool active)
    {
        bool changes = isActive != active;
        isActive = active;
        return changes;
    }

    public abstract ModelTemplate? GetModelTemplate();
    public abstract int GetModelTemplateID();
    public abstract string GetAssetPath(int lod);
    public abstract Rect GetBounds();
    public abstract Vector3 GetPosition();
    public abstract Vector3 GetScale();
    public abstract Quaternion GetRotation();
    public abstract void SetPosition(Vector3 pos);
    public abstract void SetScale(Vector3 scale);
    public abstract void SetRotation(Quaternion rotation);
}
