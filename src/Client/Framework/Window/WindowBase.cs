namespace DeepUI;

/// <summary>
/// Common base of the windows of both frameworks: an instance of a template, access to its nodes, events and a frame update.
/// </summary>
public abstract class WindowBase : AllocatedObject
{
    protected UIWidget? mWidgetBase;
    NTimer.Timer? ticker;

    private protected WindowBase() { }

    /// <summary>The root node. Null until the template has loaded, and after the window was destroyed.</summary>
    public SceneObject sceneObject { get; private protected set; } = null!;

    public RectTransform rectTransform => sceneObject.RectTransform;

    public PopupEffectConfigurator? popupEffect { get; private protected set; }

    public virtual int PanelId { get; set; }

    /// <summary>Calls <see cref="OnUpdate"/> every frame, until the window closes.</summary>
    public bool UpdateEnable
    {
        get;
        set
        {
            if (field == value) return;

            field = value;
            if (value)
                FrameUpdateMgr.RegisterRenderingUpdate(this, OnUpdate);
            else
                FrameUpdateMgr.UnregisterRenderingUpdate(this);
        }
    }

    /// <summary>Called for the Enter key. Clicks the visible node that the template has marked with an <see cref="EnterKey"/>.</summary>
    protected internal virtual void OnEnter() => ClickMarked<EnterKey>();

    /// <summary>Clicks the first visible node that has the mark. Returns false if there is none.</summary>
    internal bool ClickMarked<TMark>() where TMark : Component
    {
        if (sceneObject.Alive?.AllBelow<TMark>() is not [var marked, ..]) return false;

        marked.SceneObject.Find<IClickHandler>()?.OnPointerClick(new());
        return true;
    }

    /// <summary>Called with new data for a loaded window. If it is null, the window must show the current state of everything.</summary>
    protected internal virtual void OnDataUpdated(object? data) { }

    public static void AddRemoveListener(EventTriggerType type, SceneObject? target, UIEvent handler) => target.SetListener(type, handler);

    public static EventTriggerListener? RemoveListener(EventTriggerType type, SceneObject? target) => target.RemoveListeners(type);

    /// <summary>Returns null if the node is missing. For a node that must exist, use <c>sceneObject.Child</c>.</summary>
    public SceneObject? GetChild(string path, SceneObject? parent = null) => (parent.Alive ?? sceneObject).Alive?.FindChild(path);

    public T? GetComponent<T>(string path, SceneObject? parent = null) where T : class => GetChild(path, parent).Alive?.Find<T>();

    public T? getWidget<T>() where T : UIWidget => mWidgetBase as T;

    /// <summary>
    /// Adds a handler if the template has put a listener on the child. Returns the child, or null if there is no listener.
    /// </summary>
    public SceneObject? AddListener(EventTriggerType type, string childPath, UIEvent handler) =>
        GetChild(childPath).AddToListener(type, handler);

    public void RemoveListener(EventTriggerType type, string childPath) => GetChild(childPath).RemoveListeners(type);

    /// <summary>Registers an event handler until the window closes or, for a plain <see cref="BasePopup"/>, until it is disposed.</summary>
    public void RegisterEvent(TEventType type, Delegate handler) => EventMgr.RegisterEvent(type, handler, this);

    /// <inheritdoc cref="RegisterEvent(TEventType, Delegate)"/>
    public void RegisterEvent(TEventType type, Action handler) => EventMgr.RegisterEvent(type, handler, this);

    public void UnregisterEvent(TEventType type) => EventMgr.UnregisterEvent(type, this);

    protected virtual void OnUpdate(float deltaTime) { }

    /// <summary>Repeats an action at an interval in game time until the window closes. Each window can only have one.</summary>
    protected void Every(float seconds, Action step) => NTimer.TickNoPool(ref ticker, NTimer.INF, seconds, step);

    /// <summary>The parts among the declared fields.</summary>
    private protected TPart[] FindParts<TPart>() where TPart : WindowPart =>
        [.. Declarations.Of(GetType()).WidgetsOf(this).OfType<TPart>()];

    /// <summary>
    /// Stops frame updates and the repeated action, and removes handlers of server messages. Called when the window closes.
    /// </summary>
    private protected void StopUpdates()
    {
        UpdateEnable = false;
        NTimer.SafeDestroy(ref ticker);
        MessageMgr.UnregisterMsg(this);
    }

    /// <summary>Makes the close buttons close the window, unless its hooks give them another handler.</summary>
    private protected void BindCloseButtons(Action close)
    {
        foreach (var button in sceneObject.AllBelow<CloseButton>(inactive: true))
            button.SceneObject.OnClick(close);
    }
}

/// <summary>Marks a template node that closes the window when clicked.</summary>
public sealed class CloseButton : Component;

/// <summary>Marks the template node that the Enter key clicks. It should continue without spending or deleting anything.</summary>
public sealed class EnterKey : Component;

/// <summary>Marks a template node that the back key clicks, if it is visible, instead of closing the window.</summary>
public sealed class BackKey : Component;

public delegate void UILoadedEvent();

public delegate void UIHideEvent();
