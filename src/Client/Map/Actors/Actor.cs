namespace Skeln.Act;

/// <summary>Determines the speed of an animation.</summary>
public enum SpeedControlType
{
    /// <summary>The factors of both types, multiplied.</summary>
    SCT_CONSTANT,

    /// <summary>Only the factor of this type.</summary>
    SCT_SHOW_TIME,
}

/// <summary>
/// A named object in the world. Its node can be moved, rotated and hidden while the model below it is still loading. Animators and
/// renderers are looked up when a model has been loaded.
/// </summary>
public sealed partial class Actor(string name)
{
    Animator[] animators = [];
    Renderer[] renderers = [];

    /// <summary>Path of the model; "" if it wasn't loaded from one.</summary>
    string modelPath = "";

    public string Name { get; private set; } = name;

    /// <summary>Null before the loading and after the unloading.</summary>
    public SceneObject? ActorNode { get; private set; }

    /// <summary>The model; null if it isn't loaded. For an actor without a model, the node itself.</summary>
    public SceneObject? Model { get; private set; }

    public Transform? transform => ActorNode == null ? null : ActorNode.Transform;

    /// <summary>Whether the actor has a node. Its model may still be loading.</summary>
    public bool IsLoaded => ActorNode != null;

    public float BodyRadius { get; set; } = 2.5f;

    /// <summary>Called when the model has been loaded and placed.</summary>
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
    /// <param name="cache">Cache that may contain a used model of the same kind; null to load the model without it.</param>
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

    /// <summary>Uses an object of the scene as the model, and keeps its position.</summary>
    public void LoadWithSceneObject(SceneObject model)
    {
        ActorNode = new SceneObject(Name);
        ActorNode.Transform.Position = model.Transform.Position;
        Receive(model);
    }

    public void ChangeDisplay(string assetPath)
    {
        modelPath = assetPath;
        if (Model != ActorNode) Model.Alive?.Destroy();
        Receive(ResourceMgr.LoadSceneObject(assetPath));
    }

    /// <param name="cache">Can receive the model for later use. Null to destroy it.</param>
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

    /// <summary>Makes the actor face that direction. Does nothing if the vector's length is almost 0.</summary>
    public void SetDirection(Vector3 direction)
    {
        if (ActorNode.Alive is { } node && direction.LengthSquared() > 1e-6f)
            node.Transform.LookAt(node.Transform.Position + direction);
    }

    /// <inheritdoc cref="Common.FindObjInChild"/>
    public SceneObject? FindInModel(string childName) => Model.Alive is { } model ? Common.FindObjInChild(model, childName) : null;

    /// <summary>
    /// Adds a handler for pointer events. The model needs something that can be touched, such as a canvas with a graphic. The handler is
    /// removed together with the node.
    /// </summary>
    public void AddListener(EventTriggerType type, UIEvent handler) => ActorNode.Alive.AddListener(type, handler);

    /// <summary>Removes one handler, or all of that type when none is named.</summary>
    public void RemoveListener(EventTriggerType type, UIEvent? handler = null) =>
        ActorNode.Alive?.Find<EventTriggerListener>().Alive?.RemoveListener(type, handler);

    /// <summary>Enables or disables pointer events. The handlers remain registered.</summary>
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
        model.Transform.LocalEuler = IsTiltedBack(model.Name) ? new(45, 0, 0) : default;
        model.Active = true;
        animators = model.AllBelow<Animator>();
        renderers = model.AllBelow<Renderer>();
        OnAssetLoad?.Invoke(model);
    }

    /// <summary>Whether the model is tilted back to face the map's camera. Characters are recognised by their names.</summary>
    static bool IsTiltedBack(string model) => model.Contains("Hero") || model.Contains("Enemy") || model.Contains("Soldier");
}
