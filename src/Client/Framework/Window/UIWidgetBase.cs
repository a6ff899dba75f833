namespace UI;

/// <summary>A reusable piece of a window, bound to a node supplied by its owner.</summary>
public abstract class UIWidgetBase : AllocatedObject
{
    /// <summary>Fills the declared fields and runs <see cref="OnInit"/>, unless the root is missing.</summary>
    protected UIWidgetBase(SceneObject? root)
    {
        if (root == null) return;

        rootObj = root;
        Bind();
    }

    /// <summary>Null if the widget was made without a root.</summary>
    public SceneObject rootObj { get; private set; } = null!;

    /// <summary>Whether the widget has been moved to another root.</summary>
    public bool IsReset { get; private set; }

    /// <summary>Binds the widget to another copy of the same nodes.</summary>
    public void OnChangeRoot(SceneObject? root)
    {
        if (root == null) return;

        rootObj = root;
        IsReset = true;
        Clear();
        Bind();
        ResetObjData();
    }

    public virtual void SetRootVisible(bool visible) => rootObj.Alive?.Active = visible;

    public void SetRootScale(Vector3 scale) => rootObj.Alive?.Transform.LocalScale = scale;

    /// <summary>Returns null if the node is missing. For a node that must exist, use <c>rootObj.Child</c>.</summary>
    public SceneObject? GetChild(string path) => rootObj.Alive?.FindChild(path);

    public T? GetComponent<T>(string path) where T : class => rootObj.Alive?.Find<T>(path);

    /// <summary>Drops the widget's event handlers, but keeps the root.</summary>
    public virtual void Destroy()
    {
        Clear();
        EventMgr.UnregisterEvent(this);
        Declarations.Of(GetType()).DestroyWidgets(this);
        destroy();
    }

    public virtual bool SetData() => true;

    public virtual void Clear() { }

    public virtual void ResetObjData() { }

    public virtual void OnShow() { }

    public virtual void OnVisible() { }

    public virtual void OnUpdate(float deltaTime) { }

    /// <summary>
    /// Runs inside the base constructor: field initializers have run by then, the body of the widget's own constructor hasn't. Runs again
    /// for a new root.
    /// </summary>
    protected virtual void OnInit() { }

    /// <summary>Returns the component from the first path that has one.</summary>
    protected T? FindFirst<T>(params ReadOnlySpan<string> paths) where T : class
    {
        foreach (string path in paths)
            if (GetComponent<T>(path) is { } found) return found;
        return null;
    }

    /// <summary>Registers the widget for its declared events.</summary>
    private protected virtual void SubscribeToEvents()
    {
        foreach (var (type, handler) in Declarations.Of(GetType()).BindEvents(this))
            EventMgr.RegisterEvent(type, handler, this);
    }

    void Bind()
    {
        Declarations.Of(GetType()).BindFields(this, rootObj);
        SubscribeToEvents();
        OnInit();
    }
}

public sealed class UIObjWidget(SceneObject? root) : UIWidgetBase(root);
