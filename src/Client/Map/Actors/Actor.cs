namespace Skeln.Act;

/// <summary>What sets the speed of an animation.</summary>
public enum SpeedControlType
{
    /// <summary>The factor of all actors together, times the actor's own.</summary>
    SCT_CONSTANT,

    /// <summary>Only the actor's own factor.</summary>
    SCT_SHOW_TIME,
}

/// <summary>
/// Something that stands in the world: a node with its name, and below it a model that may still be loading. The node is moved, turned and
/// hidden; what the model brings along (animators, pictures) is found once, when it arrives.
/// </summary>
public sealed partial class Actor(string name)
{
    Animator[] animators = [];
    Renderer[] renderers = [];

    /// <summary>Where the model comes from; "" without one.</summary>
    string modelPath = "";

    public string Name { get; private set; } = name;

    /// <summary>Null before the loading and after the unloading.</summary>
    public SceneObject? ActorNode { get; private set; }

    /// <summary>The model; for an actor without one, the node itself.</summary>
    public SceneObject? Model { get; private set; }

    public Transform? transform => ActorNode == null ? null : ActorNode.Transform;

    /// <summary>True as soon as the loading has begun. The model may come later.</summary>
    public bool IsLoaded => ActorNode != null;

    public float BodyRadius { get; set; } = 2.5f;

    /// <summary>Called with the model when it is in its place.</summary>
    public Action<SceneObject>? OnAssetLoad { get; set; }

    public Vector3 Position
    {
        get => ActorNode == null ? default : ActorNode.Transform.Position;
        set => ActorNode.Alive?.Transform.Position = value;
    }

    public Vector3 LocalPosition
    {
        get => ActorNode == null ? default : ActorNode.Transform.LocalPosition;
        set => ActorNode.Alive?.Transform.LocalPosition = value;
    }

    public Vector3 Scale
    {
        get => ActorNode == null ? Vector3.One : ActorNode.Transform.LocalScale;
        set => ActorNode.Alive?.Transform.LocalScale = value;
    }

    public bool IsActive => Model.Alive is { Active: true };

    /// <param name="assetPath">"" for an actor without a model.</param>
    /// <param name="cache">May hold a model of that kind from an earlier use.</param>
    public void Load(string assetPath, bool isAsync, ResourceCache? cache)
    {
        ActorNode = new SceneObject(Name);
        modelPath = assetPath;
        if (assetPath == "")
        {
            Model = ActorNode;
            OnAssetLoad?.Invoke(ActorNode);
        }
        else if (!isAsync)
        {
            Receive(cache == null ? ResourceMgr.LoadSceneObject(assetPath) : cache.Load<SceneObject>(assetPath));
        }
        else if (cache != null)
        {
            cache.LoadAsync<SceneObject>(assetPath, (_, model, _, _) => Receive(model));
        }
        else
        {
            ResourceMgr.LoadSceneObjectAsync(assetPath, (_, model, _, _) => Receive(model));
        }
    }

    /// <summary>Takes an object of the scene as its model, where it stands.</summary>
    public void LoadWithSceneObject(SceneObject model)
    {
        ActorNode = new SceneObject(Name);
        ActorNode.Transform.Position = model.Transform.Position;
        Receive(model);
    }

    /// <summary>Replaces the model.</summary>
    public void ChangeDisplay(string assetPath)
    {
        modelPath = assetPath;
        if (Model != ActorNode) Model.Alive?.Destroy();
        Receive(ResourceMgr.LoadSceneObject(assetPath));
    }

    /// <param name="cache">Keeps the model for the next actor like it.</param>
    public void Unload(ResourceCache? cache)
    {
        if (cache != null && modelPath != "" && Model.Alive is { } model)
        {
            model.Active = false;
            cache.Unload(modelPath, model);
        }

        ActorNode.Alive?.Destroy();
        ActorNode = null;
        Model = null;
        animators = [];
        renderers = [];
    }

    public void SetActive(bool isActive) => ActorNode.Alive?.Active = isActive;

    public void SetParent(SceneObject? parent, bool worldPositionStays = true) => ActorNode.Alive?.SetParent(parent, worldPositionStays);

    /// <summary>Looks along a direction; a direction of no length changes nothing.</summary>
    public void SetDirection(Vector3 direction)
    {
        if (ActorNode.Alive is { } node && direction.LengthSquared() > 1e-6f)
            node.Transform.LookAt(node.Transform.Position + direction);
    }

    /// <inheritdoc cref="Common.FindObjInChild"/>
    public SceneObject? FindInModel(string childName) => Model.Alive is { } model ? Common.FindObjInChild(model, childName) : null;

    /// <summary>
    /// Listens to the pointer. The model needs something that can be touched: a canvas with a graphic. The listening ends with the node.
    /// </summary>
    public void AddListener(EventTriggerType type, UIEvent handler) => ActorNode.Alive.AddListener(type, handler);

    /// <summary>Removes one handler, or all of that type when none is named.</summary>
    public void RemoveListener(EventTriggerType type, UIEvent? handler = null) =>
        ActorNode.Alive?.Find<EventTriggerListener>().Alive?.RemoveListener(type, handler);

    /// <summary>Switches the listening to the pointer on or off. Its handlers stay meanwhile.</summary>
    public void SetEventTriggerListenerEnable(bool isEnabled) =>
        ActorNode.Alive?.Find<EventTriggerListener>().Alive?.Enabled = isEnabled;

    public void SetColor(ShaderKey key, Color color)
    {
        foreach (var renderer in renderers) renderer.Alive?.Values.Set(key, color);
    }

    internal void Rename(string newName)
    {
        Name = newName;
        ActorNode.Alive?.Name = newName;
    }

    void Receive(EngineObject? loaded)
    {
        if (loaded.Alive is not SceneObject model) return;

        if (ActorNode.Alive is not { } node)
        {
            // The actor was unloaded in the meantime.
            model.Destroy();
            return;
        }

        Model = model;
        model.SetParent(node, keepPlace: false);
        model.Transform.LocalPosition = default;
        model.Transform.LocalEuler = LeansBack(model.Name) ? new(45, 0, 0) : default;
        model.Active = true;
        animators = model.AllBelow<Animator>();
        renderers = model.AllBelow<Renderer>();
        OnAssetLoad?.Invoke(model);
    }

    /// <summary>Figures lean back, so that they face the map's camera.</summary>
    static bool LeansBack(string model) => model.Contains("Hero") || model.Contains("Enemy") || model.Contains("Soldier");
}
