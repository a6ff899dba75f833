using Skeln.Act;

namespace Render;

/// <summary>
/// An object on the map that consists of a single actor and is created from named values: "ID", "EntityID", "IsPlayerSelf" and "ZoomValue".
/// Derived classes can add event handlers and behaviour.
/// </summary>
public class RNodeActorBase
{
    readonly string id = "";
    bool active = true;

    public RNodeActorBase(IReadOnlyDictionary<string, object>? data)
    {
        if (data == null || !data.TryGetValue("ID", out object? name))
        {
            D.Log("RNodeActorBase RNodeActorBase data or data.id nil");
            return;
        }

        id = name as string ?? "";
        EntityID = Read("EntityID", -1L);
        IsPlayerSelf = Read("IsPlayerSelf", false);
        Zoom = Read("ZoomValue", 1f);
        RegistFunc();
        MsgRegist();

        T Read<T>(string key, T ifMissing) => data.TryGetValue(key, out object? value) && value is T typed ? typed : ifMissing;
    }

    public long EntityID { get; }
    public bool IsPlayerSelf { get; }
    public float Zoom { get; set; }
    public Actor? Actor { get; private set; }

    /// <summary>The path of the model; "" for a node without one.</summary>
    protected string ResPath { get; init; } = "";

    protected virtual bool IsSyncLoad => false;

    public bool Active
    {
        get => active;
        set
        {
            if (value == active) return;

            active = value;
            if (Actor == null) D.Log("RNodeActorBase.SetActive actor is nil. ");
            Actor?.SetActive(value);
        }
    }

    public Vector3 Position
    {
        get => ActorFor("GetPosition")?.Position ?? default;
        set => ActorFor("SetPosition")?.Position = value;
    }

    public Vector3 LocalPosition
    {
        get => Actor?.LocalPosition ?? default;
        set => ActorFor("SetLocalPosition")?.LocalPosition = value;
    }

    /// <summary>The place of the model in its node.</summary>
    public Vector3 InternalLocalPosition
    {
        get => Actor?.Model.Alive?.Transform.LocalPosition ?? default;
        set => ActorFor("SetPositionOffset")?.Model.Alive?.Transform.LocalPosition = value;
    }

    public Vector3 Scale
    {
        get => Actor?.Scale ?? default;
        set => ActorFor("SetScale")?.Scale = value;
    }

    public SceneObject? Parent
    {
        get;
        set
        {
            field = value;
            ActorFor("SetParent")?.SetParent(value);
        }
    }

    public Transform? Transform => ActorFor("GetTransform")?.transform;

    public string GetID() => id;
    public string GetSymbolicID() => id;
    public Actor? GetObject() => Actor;

    public void SetPositionXYZ(float x, float y, float z) => Position = new(x, y, z);
    public void SetLocalPositionXYZ(float x, float y, float z) => LocalPosition = new(x, y, z);
    public void SetInternalLocalPositionXYZ(float x, float y, float z) => InternalLocalPosition = new(x, y, z);
    public void SetScaleXYZ(float x, float y, float z) => Scale = new(x, y, z);

    /// <summary>Returns the actor itself, regardless of the name.</summary>
    public Transform? FindChildNode(string nodeName) => Actor?.transform;

    public virtual void Init()
    {
        if (id != "")
            Actor = ActorMgr.CreateActor(id, ResPath, isAsync: !IsSyncLoad, useCache: false);
        else
            D.Log("RNodeActorBase Init nil id or resPath");
        OnLoad();
    }

    public void Destroy()
    {
        ActorMgr.DestroyActor(id, useCache: false);
        Actor = null;
        MsgUnRegist();
        UnRegistFunc();
    }

    public void Show() => Active = true;
    public void Hide() => Active = false;

    public void PlayAnimation(string name)
    {
        if (Actor == null) D.Log("RNodeActorBase PlayAnimation actor nil");
        Actor?.PlayAnimation(name);
    }

    public void LookDirection(Vector3 direction) => Actor?.SetDirection(direction);
    public void LookAt(Vector3 position) => Actor?.SetDirection(position - Actor.Position);

    public virtual void Update(float deltaTime) { }
    public virtual void LateUpdate(float deltaTime) { }

    protected virtual void OnLoad() => OnStart();
    protected virtual void OnStart() { }
    protected virtual void RegistFunc() { }
    protected virtual void UnRegistFunc() { }
    protected virtual void MsgRegist() { }
    protected virtual void MsgUnRegist() { }

    /// <summary>Returns the actor for a call. If there is none, logs the name of the call.</summary>
    Actor? ActorFor(string order)
    {
        if (Actor == null) D.Log("RNodeActorBase  {0} actor不存在", order);
        return Actor;
    }
}
