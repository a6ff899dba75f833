namespace DeepUI;

/// <summary>What the windows of both frameworks have: one instance of a template, the nodes below it, events and a frame update.</summary>
public abstract class WindowBase : AllocatedObject
{
    protected UIWidget? mWidgetBase;
    NTimer.Timer? ticker;

    private protected WindowBase() { }

    /// <summary>The root. It is null until the template has loaded, but never inside the hooks that come after that.</summary>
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

    /// <summary>Called by the Enter key. Clicks what the template has marked with an <see cref="EnterKey"/> and is in sight.</summary>
    protected internal virtual void OnEnter() => ClickMarked<EnterKey>();

    /// <summary>Clicks what the template has marked. False when none of that is in sight.</summary>
    internal bool ClickMarked<TMark>() where TMark : Component
    {
        if (sceneObject.Alive?.AllBelow<TMark>() is not [var marked, ..]) return false;

        marked.SceneObject.Find<IClickHandler>()?.OnPointerClick(new());
        return true;
    }

    /// <summary>Takes news while it is open. Without data it shows everything as it is now.</summary>
    protected internal virtual void OnRefill(object? data) { }

    public static void AddRemoveListener(EventTriggerType type, SceneObject? target, UIEvent handler) => target.SetListener(type, handler);

    public static EventTriggerListener? RemoveListener(EventTriggerType type, SceneObject? target) => target.RemoveListeners(type);

    /// <summary>Null when it is missing; for a node that must be there, use <c>sceneObject.Child</c>.</summary>
    public SceneObject? GetChild(string path, SceneObject? parent = null) => (parent.Alive ?? sceneObject).Alive?.FindChild(path);

    public T? GetComponent<T>(string path, SceneObject? parent = null) where T : class => GetChild(path, parent).Alive?.Find<T>();

    public T? getWidget<T>() where T : UIWidget => mWidgetBase as T;

    /// <summary>Adds to the listener that the template has put on the child, and gives the child; null without one.</summary>
    public SceneObject? AddListener(EventTriggerType type, string childPath, UIEvent handler) =>
        GetChild(childPath).AddToListener(type, handler);

    public void RemoveListener(EventTriggerType type, string childPath) => GetChild(childPath).RemoveListeners(type);

    /// <summary>Hears an event until the window closes; a plain <see cref="BasePopup"/> hears it until it is disposed.</summary>
    public void RegisterEvent(TEventType type, Delegate handler) => EventMgr.RegisterEvent(type, handler, this);

    /// <inheritdoc cref="RegisterEvent(TEventType, Delegate)"/>
    public void RegisterEvent(TEventType type, Action handler) => EventMgr.RegisterEvent(type, handler, this);

    public void UnregisterEvent(TEventType type) => EventMgr.UnregisterEvent(type, this);

    protected virtual void OnUpdate(float deltaTime) { }

    /// <summary>Repeats a step after every so many seconds of game time, until the window closes. A window has one such step.</summary>
    protected void Every(float seconds, Action step) => NTimer.TickNoPool(ref ticker, NTimer.INF, seconds, step);

    /// <summary>The parts among the declared fields.</summary>
    private protected TPart[] FindParts<TPart>() where TPart : WindowPart =>
        [.. Declarations.Of(GetType()).WidgetsOf(this).OfType<TPart>()];

    /// <summary>Ends frame updates, the repeated step and the handlers of server messages. Called when the display ends.</summary>
    private protected void StopUpdates()
    {
        UpdateEnable = false;
        NTimer.SafeDestroy(ref ticker);
        MessageMgr.UnregisterMsg(this);
    }

    /// <summary>Lets the close buttons close, unless the window gives them something else to do.</summary>
    private protected void BindCloseButtons(Action close)
    {
        foreach (var button in sceneObject.AllBelow<CloseButton>(inactive: true))
            button.SceneObject.OnClick(close);
    }
}

/// <summary>Marks the node of a template whose click closes the window.</summary>
public sealed class CloseButton : Component;

/// <summary>Marks the node of a template that the Enter key clicks: what leads on, and neither spends nor deletes anything.</summary>
public sealed class EnterKey : Component;

/// <summary>Marks the node of a template that hides a hint: the back key clicks it before it closes the window.</summary>
public sealed class BackKey : Component;

public delegate void UILoadedEvent();

public delegate void UIHideEvent();
