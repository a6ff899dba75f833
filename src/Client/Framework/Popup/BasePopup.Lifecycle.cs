namespace DeepUI;

enum PopupHook
{
    DataReady, OpenStart, OpenComplete, ShowStart, ShowComplete, BackComplete, HideStart, HideComplete, CloseStart, CloseComplete,
}

// Members that the framework calls, not the individual popups.
public abstract partial class BasePopup
{
    (TEventType Type, Delegate Handler)[] eventListens = [];
    Action<Context, bool>? onCloseCallback;
    WindowMotion motion = null!;

    /// <summary>Scroll areas with the initial position of their content.</summary>
    (ScrollArea Area, Vector2 Start)[] scrollPositions = [];

    Context? closedContext;

    /// <summary>Set while the popup is being hidden or closed. Completes that immediately instead of waiting for the animation.</summary>
    internal Action? FinishLeaving { get; set; }

    internal bool IsActive => SceneObject != null && motion.IsPresent;

    /// <summary>Whether the popup is closed but still visible, until its closing clip has ended.</summary>
    internal bool IsLeaving => SceneObject != null && motion.IsLeaving;

    /// <summary>True right after the popup has appeared, when a click outside it can't have been meant to close it.</summary>
    internal bool HasJustOpened => motion.HasJustOpened;

    /// <summary>Binds an instance of the template. If it doesn't fit the class, logs the reason and returns false.</summary>
    internal bool Init(SceneObject root) => Guard(() =>
    {
        SetUpRoot(root);
        BindDeclared(root);
        BindCloseButtons(() => Close());
        OnInit();
    });

    void SetUpRoot(SceneObject root)
    {
        sceneObject = root;
        if (root.Find<CanvasGroup>() == null)
            Log.Warning($"[{root.Name}] Missing CanvasGroup Component, Interaction Will Not Be Interrupted While Popping.");
        canvasGroup = root.GetOrAdd<CanvasGroup>();
        popupEffect = root.Find<PopupEffectConfigurator>();

        canvas = root.Get<Canvas>();
        canvas.Mode = CanvasMode.Camera;
        canvas.Camera = GameInstance.UICamera;

        Animation = OnAnimationInit();
        motion = new WindowMotion(root, playClips: Animation == null);
        scrollPositions = [.. root.AllBelow<ScrollArea>(inactive: true).Where(CanResetScroll)
            .Select(area => (area, area.Content.AnchoredPosition))];
    }

    void BindDeclared(SceneObject root)
    {
        var declared = Declarations.Of(GetType());
        if (declared.Popup?.AutoReference != false) declared.BindFields(this, root);
        if (declared.Popup?.AutoListen != false) eventListens = declared.BindEvents(this);
        eventListens = [.. eventListens, .. declared.ClosingEvents.Select(type => (type, (Delegate)End))];
    }

    /// <summary>Closes the popup, along with other requests for it that wait below other popups and would make it reappear.</summary>
    void End()
    {
        PopupManager.I.CloseCovered(this);
        Close();
    }

    /// <summary>Prepares the popup for its first opening. If that fails, logs the reason and returns false.</summary>
    internal bool Start() => Guard(() =>
    {
        if (Context != null) canvas.SortingLayer = Context.SortingLayerID;
        canvas.SortingOrder = 0;

        OnDataReady();
        IsInitReady = true;
        OnStart();

        SortEffectRenderer(SceneObject);
        foreach (var sorter in pendingConfigurators)
            sorter.InitSorting(canvas.SortingLayer, canvas.SortingOrder);
        pendingConfigurators.Clear();
    });

    /// <summary>Runs a hook. Exceptions are logged and the transition continues, so that the popup can still be closed.</summary>
    internal void Run(PopupHook hook) => Guard(hook switch
    {
        PopupHook.DataReady => OnDataReady,
        PopupHook.OpenStart => OnOpenStart,
        PopupHook.OpenComplete => OnOpenComplete,
        PopupHook.ShowStart => OnShowStart,
        PopupHook.ShowComplete => OnShowComplete,
        PopupHook.BackComplete => OnBackComplete,
        PopupHook.HideStart => OnHideStart,
        PopupHook.HideComplete => OnHideComplete,
        PopupHook.CloseStart => OnCloseStart,
        _ => OnCloseComplete,
    });

    /// <summary>
    /// Scrolls back to the start, so that new content doesn't appear halfway down. Lists only do so when they are next filled.
    /// </summary>
    internal void ResetScroll()
    {
        foreach (var (area, start) in scrollPositions)
        {
            if (area == null || area.Unbounded) continue;

            area.Stop();
            area.Content.AnchoredPosition = start;
        }

        foreach (var list in sceneObject.AllBelow<IRowList>(inactive: true)) list.ResetsOnNextFill = true;
    }

    internal void SetActive(bool active)
    {
        if (active)
            motion.Enter();
        else
            motion.HideImmediately();
    }

    /// <summary>Makes the popup inactive immediately, although it stays visible for its closing clip.</summary>
    internal void Leave() => motion.Leave();

    internal void SetOrderDistance(float distance) => canvas.PlaneDistance = distance;

    internal void SetCloseFunction(Action<Context, bool>? onClose) => onCloseCallback = onClose;

    internal void PauseSystemEvents() => canvasGroup.Alive?.Touchable = false;

    internal void ResumeSystemEvents() => canvasGroup.Alive?.Touchable = !motion.IsLeaving;

    internal void BeforeOpen()
    {
        foreach (var (type, handler) in eventListens) BindEvent(type, handler);
    }

    internal void AfterClose()
    {
        closedContext = Context;
        Context = null;
        StopUpdates();
        foreach (var type in eventBinding) UnregisterEvent(type);
        eventBinding.Clear();
    }

    internal void Dispose()
    {
        closedContext = null;
        foreach (var (trigger, type, handler) in eventTriggers) trigger.RemoveListener(type, handler);
        eventTriggers.Clear();
        Guard(OnDispose);
        StopUpdates();
        EventMgr.UnregisterEvent(this);
        Declarations.Of(GetType()).DestroyWidgets(this);
        motion.Destroy();
    }

    /// <summary>Excludes lists, which return to the start when they are filled, and pages, which manage their own position.</summary>
    static bool CanResetScroll(ScrollArea area) =>
        area.Content != null && area.SceneObject.Find<IRowList>() == null && area.SceneObject.Find<ITurnHandler>() == null;

    internal bool Guard(Action step)
    {
        try
        {
            step();
            return true;
        }
        catch (Exception error)
        {
            Declarations.Report(this, error);
            return false;
        }
    }
}
