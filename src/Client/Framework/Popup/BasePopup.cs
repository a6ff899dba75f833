namespace DeepUI;

/// <summary>
/// A window of the popup framework. One object of each class serves all requests on its level, so fill it from <see cref="Data"/> at
/// every opening. Hooks in order: OnInit once, OnDataReady, OnStart once, OnOpenStart, OnOpenComplete; OnHide… when it is covered and
/// OnDataReady, OnShow… when it is back; OnCloseStart, OnCloseComplete.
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

    /// <summary>A transition that the hooks wait for. Without one, the template's opening and closing clips play beside them.</summary>
    public IPopupAnimation? Animation { get; set; }

    /// <summary>The request that the popup serves. One that was made by class gets its data here.</summary>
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

    /// <summary>Known until the closing clip has ended: a list may still roll on, and fill its rows.</summary>
    public object? Data => (Context ?? (IsLeaving ? closedContext : null))?.Data;

    /// <summary>The popup has served another request since it last showed this one.</summary>
    public bool IsDirty { get; protected set; } = true;

    public bool IsInitReady { get; private set; }

    /// <summary>The template, where the class has no <see cref="PopupAttribute"/> that names it.</summary>
    public virtual string AssetPath => "";

    /// <summary>Destroys the popup when its last request closes, instead of keeping it for the next.</summary>
    public virtual bool DisposeOnClose => false;

    /// <summary>Lets a click beside the popup close it.</summary>
    public virtual bool PopBackEnabled => false;

    /// <summary>The back key does nothing while the popup is on top.</summary>
    public virtual bool IgnoresBackKey => this is IMustBeAnswered;

    public virtual PopupOverlayType OverlayType => PopupOverlayType.Mask;

    /// <summary>Lets <see cref="Animation"/> play on closing too.</summary>
    public virtual bool PopCloseAnim => false;

    /// <summary>
    /// Leaves the view behind a layer in sight. Sheets that don't fill their column do so on a wide screen, where nobody takes them for a
    /// page.
    /// </summary>
    public virtual bool IsSeeThrough => false;

    /// <summary>Replaces the handlers of that kind, unless told to append.</summary>
    public static EventTriggerListener? AddListener(EventTriggerType type, SceneObject? target, UIEvent handler, bool append = false) =>
        append ? target.AddListener(type, handler) : target.SetListener(type, handler);

    public static EventTriggerListener? AddClickListener(SceneObject? target, UIEvent handler) =>
        target.SetListener(EventTriggerType.Click, handler);

    public static EventTriggerListener? RemoveClickListener(SceneObject? target) => target.RemoveListeners(EventTriggerType.Click);

    public static SceneObject? GetChild(Transform transform, string path) => transform.SceneObject.FindChild(path);

    public static T GetComponent<T>(Transform transform, string path) where T : class => transform.SceneObject.Get<T>(path);

    /// <summary>
    /// Closes the request, once, even while another popup covers it. With <paramref name="stopPropagation"/> the one under it stays hidden.
    /// </summary>
    public void Close(bool stopPropagation = false)
    {
        if (Context == null || onCloseCallback is not { } close) return;

        onCloseCallback = null;
        close(Context, stopPropagation);
    }

    /// <summary>Hears an event until the popup closes.</summary>
    public void BindEvent(TEventType type, Delegate handler)
    {
        RegisterEvent(type, handler);
        eventBinding.Add(type);
    }

    /// <summary>Makes this the one handler of its kind on the target, until the popup is disposed.</summary>
    public void BindListener(EventTriggerType type, SceneObject? target, UIEvent handler)
    {
        var trigger = target.SetListener(type, handler);
        if (trigger == null) return;

        eventTriggers.RemoveAll(bound => bound.Trigger == null || (bound.Trigger == trigger && bound.Type == type));
        eventTriggers.Add(new(trigger, type, handler));
    }

    public void BindClickListener(SceneObject? target, UIEvent handler) => BindListener(EventTriggerType.Click, target, handler);

    public void BindClickListener(SceneObject? target, Action handler) => BindClickListener(target, (_, _) => handler());

    /// <summary>Sorts the effects of a part that was added to the popup together with it.</summary>
    public void SortEffectRenderer(SceneObject target)
    {
        var sorter = target.Find<PopupEffectConfigurator>();
        if (sorter == null) return;

        if (IsInitReady)
            sorter.InitSorting(canvas.SortingLayer, canvas.SortingOrder);
        else
            pendingConfigurators.Add(sorter);
    }

    /// <summary>Runs in every frame while the popup is active. Overrides call the base.</summary>
    public virtual void Update(float deltaTime) => (Animation as IPopupTimedAnimation)?.Update(deltaTime);

    /// <summary>Called by the back key or a click beside the popup. Where the cross does more than close, both do the same.</summary>
    protected internal virtual void OnBack() => Close();

    protected virtual IPopupAnimation? OnAnimationInit() => null;

    /// <summary>Builds the data of a request that was made by class, from <see cref="Context.mArgs"/>.</summary>
    protected virtual object? CreateContextData() => null;

    /// <summary>Called when the template is loaded and the declared fields are filled. There is no data yet.</summary>
    protected virtual void OnInit() => mWidgetBase = SceneObject.Find<UIWidget>();

    /// <summary>Runs once, before the first opening: bind the clicks here.</summary>
    protected virtual void OnStart() { }

    /// <summary>Runs before every display, opening or re-show.</summary>
    protected virtual void OnDataReady() { }

    protected virtual void OnOpenStart() { }

    protected virtual void OnOpenComplete() { }

    protected virtual void OnShowStart() { }

    protected virtual void OnShowComplete() { }

    /// <summary>Called on the layer level when the popup that covered this one has gone.</summary>
    protected virtual void OnBackComplete() { }

    protected virtual void OnHideStart() { }

    protected virtual void OnHideComplete() { }

    protected virtual void OnCloseStart() { }

    protected virtual void OnCloseComplete() { }

    protected virtual void OnDispose() { }

    readonly record struct EventTrigger(EventTriggerListener Trigger, EventTriggerType Type, UIEvent Action);
}

/// <summary>Marks a popup without which the player could not go on: neither the back key nor clearing its level takes it away.</summary>
public interface IMustBeAnswered;

/// <summary>Marks a popup that fills the screen. The level is still the caller's choice.</summary>
public abstract class BasePopupLayer : BasePopup;
