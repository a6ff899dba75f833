namespace DeepUI;

/// <summary>
/// A window of the popup framework. Each class has one instance per level, which serves all requests, so fill it from <see cref="Data"/>
/// every time it opens. Hooks in order: OnInit once, OnDataReady, OnStart once, OnOpenStart, OnOpenComplete; OnHide… when another popup
/// hides it, then OnDataReady and OnShow… when it is visible again; OnCloseStart, OnCloseComplete.
/// </summary>
public abstract partial class BasePopup : WindowBase
{
    readonly List<EventTrigger> eventTriggers = [];
    readonly HashSet<TEventType> eventBinding = [];
    readonly List<PopupEffectConfigurator> pendingConfigurators = [];
    CanvasGroup canvasGroup = null!;

    /// <summary>The root of the template's instance.</summary>
    public SceneObject SceneObject => sceneObject;

    public Transform Transform => SceneObject.Transform;

    public Canvas canvas { get; private set; } = null!;

    /// <summary>
    /// A transition that the hooks wait for. If null, the template's opening and closing clips play without delaying the hooks.
    /// </summary>
    public IPopupAnimation? Animation { get; set; }

    /// <summary>The request being served. If it was created with arguments instead of data, the data is built when this is set.</summary>
    public Context? Context
    {
        get;
        internal set
        {
            IsDirty = field != value;
            field = value;
            if (value is { Data: null, mArgs.Length: > 0 }) value.Refresh(CreateContextData());
        }
    }

    /// <summary>
    /// Unless the popup is destroyed on closing, available until the closing clip has ended, since a list may still be filling its rows.
    /// </summary>
    public object? Data => (Context ?? (IsLeaving ? closedContext : null))?.Data;

    /// <summary>Whether the popup now serves a different request than the last time it was displayed.</summary>
    public bool IsDirty { get; protected set; } = true;

    public bool IsInitReady { get; private set; }

    /// <summary>The template, if the class has no <see cref="PopupAttribute"/> that names it.</summary>
    public virtual string AssetPath => "";

    /// <summary>Destroys the popup when its last request closes, instead of keeping it for the next. Clearing the level keeps it.</summary>
    public virtual bool DisposeOnClose => false;

    /// <summary>Whether a click outside the popup closes it.</summary>
    public virtual bool PopBackEnabled => false;

    /// <summary>Whether the back key does nothing while the popup is on top.</summary>
    public virtual bool IgnoresBackKey => this is IRequiresAnswer;

    public virtual PopupOverlayType OverlayType => PopupOverlayType.Mask;

    /// <summary>Whether a <see cref="ClipPopupAnimation"/> also plays on closing.</summary>
    public virtual bool PopCloseAnim => false;

    /// <summary>Whether the view behind a layer stays visible.</summary>
    public virtual bool IsSeeThrough => false;

    /// <summary>Replaces existing handlers of the same type, unless <paramref name="append"/> is set.</summary>
    public static EventTriggerListener? AddListener(EventTriggerType type, SceneObject? target, UIEvent handler, bool append = false) =>
        append ? target.AddListener(type, handler) : target.SetListener(type, handler);

    public static EventTriggerListener? AddClickListener(SceneObject? target, UIEvent handler) =>
        target.SetListener(EventTriggerType.Click, handler);

    public static EventTriggerListener? RemoveClickListener(SceneObject? target) => target.RemoveListeners(EventTriggerType.Click);

    public static SceneObject? GetChild(Transform transform, string path) => transform.SceneObject.FindChild(path);

    public static T GetComponent<T>(Transform transform, string path) where T : class => transform.SceneObject.Get<T>(path);

    /// <summary>
    /// Closes the request, even while another popup covers it. Further calls do nothing. If <paramref name="stopPropagation"/> is set, a
    /// panel or dialog below stays hidden.
    /// </summary>
    public void Close(bool stopPropagation = false)
    {
        if (Context == null || onCloseCallback is not { } close) return;

        onCloseCallback = null;
        close(Context, stopPropagation);
    }

    /// <summary>Registers an event handler until the popup closes.</summary>
    public void BindEvent(TEventType type, Delegate handler)
    {
        RegisterEvent(type, handler);
        eventBinding.Add(type);
    }

    /// <summary>Replaces all handlers of that type on the target. The new one is removed when the popup is disposed.</summary>
    public void BindListener(EventTriggerType type, SceneObject? target, UIEvent handler)
    {
        var trigger = target.SetListener(type, handler);
        if (trigger == null) return;

        eventTriggers.RemoveAll(bound => bound.Trigger == null || (bound.Trigger == trigger && bound.Type == type));
        eventTriggers.Add(new(trigger, type, handler));
    }

    public void BindClickListener(SceneObject? target, UIEvent handler) => BindListener(EventTriggerType.Click, target, handler);

    public void BindClickListener(SceneObject? target, Action handler) => BindClickListener(target, (_, _) => handler());

    /// <summary>Applies the popup's sorting to the node's effects, if it has a <see cref="PopupEffectConfigurator"/>.</summary>
    public void SortEffectRenderer(SceneObject target)
    {
        var sorter = target.Find<PopupEffectConfigurator>();
        if (sorter == null) return;

        if (IsInitReady)
            sorter.InitSorting(canvas.SortingLayer, canvas.SortingOrder);
        else
            pendingConfigurators.Add(sorter);
    }

    /// <summary>Called every frame while the popup is active. Overrides must call the base method.</summary>
    public virtual void Update(float deltaTime) => (Animation as IPopupTimedAnimation)?.Update(deltaTime);

    /// <summary>
    /// Called for the back key or a click outside the popup. If the close button does more than close, override this to match.
    /// </summary>
    protected internal virtual void OnBack() => Close();

    protected virtual IPopupAnimation? OnAnimationInit() => null;

    /// <summary>Builds the data of a request that was created with arguments, from <see cref="Context.mArgs"/>.</summary>
    protected virtual object? CreateContextData() => null;

    /// <summary>Called when the template is loaded and the declared fields are filled. There is no data yet.</summary>
    protected virtual void OnInit() => mWidgetBase = SceneObject.Find<UIWidget>();

    /// <summary>Runs once, before the first opening: bind the clicks here.</summary>
    protected virtual void OnStart() { }

    /// <summary>Runs before every display, opening or re-show. Also runs when the popup is preloaded, without data.</summary>
    protected virtual void OnDataReady() { }

    protected virtual void OnOpenStart() { }

    protected virtual void OnOpenComplete() { }

    protected virtual void OnShowStart() { }

    protected virtual void OnShowComplete() { }

    /// <summary>Called on the layer level when a popup of another class that covered this one has closed.</summary>
    protected virtual void OnBackComplete() { }

    protected virtual void OnHideStart() { }

    protected virtual void OnHideComplete() { }

    protected virtual void OnCloseStart() { }

    protected virtual void OnCloseComplete() { }

    protected virtual void OnDispose() { }

    readonly record struct EventTrigger(EventTriggerListener Trigger, EventTriggerType Type, UIEvent Action);
}

/// <summary>
/// Marks a popup that the player must answer to continue. Neither the back key nor <see cref="PopupManager.ClearAllDeepUI"/> closes it.
/// </summary>
public interface IRequiresAnswer;

/// <summary>The same as a <see cref="BasePopup"/>. Despite the name, the caller chooses the level.</summary>
public abstract class BasePopupLayer : BasePopup;
