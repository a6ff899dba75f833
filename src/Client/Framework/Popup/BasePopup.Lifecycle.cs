namespace DeepUI;

enum PopupHook
{
    DataReady, OpenStart, OpenComplete, ShowStart, ShowComplete, BackComplete, HideStart, HideComplete, CloseStart, CloseComplete,
}

// What only the controller calls.
public abstract partial class BasePopup
{
    (TEventType Type, Delegate Handler)[] eventListens = [];
    Action<Context, bool>? onCloseCallback;
    WindowMotion motion = null!;

    /// <summary>What scrolls, with the place of its content before anybody has scrolled it.</summary>
    (ScrollArea Area, Vector2 Start)[] scrolled = [];

    Context? closedContext;

    /// <summary>While the popup is being hidden or closed: completes that without waiting for its animation.</summary>
    internal Action? EndLeaving { get; set; }

    internal bool IsActive => SceneObject != null && motion.IsPresent;

    /// <summary>Closed, and in sight only until its closing clip has ended.</summary>
    internal bool IsLeaving => SceneObject != null && motion.IsLeaving;

    /// <summary>True while it is too soon for a click beside it to be meant.</summary>
    internal bool HasJustCome => motion.HasJustCome;

    /// <summary>Binds the template's instance. False, with the reason logged, when it doesn't fit the class.</summary>
    internal bool Init(SceneObject root) => Guard(() =>
    {
        Adopt(root);
        BindDeclared(root);
        BindCloseButtons(() => Close());
        OnInit();
    });

    void Adopt(SceneObject root)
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
        scrolled = [.. root.AllBelow<ScrollArea>(inactive: true).Where(IsPlain).Select(area => (area, area.Content.AnchoredPosition))];
    }

    void BindDeclared(SceneObject root)
    {
        var declared = Declarations.Of(GetType());
        if (declared.Popup?.AutoReference != false) declared.BindFields(this, root);
        if (declared.Popup?.AutoListen != false) eventListens = declared.BindEvents(this);
        eventListens = [.. eventListens, .. declared.ClosedAt.Select(type => (type, (Delegate)End))];
    }

    /// <summary>Closes it also where it waits a second time under others, or it would come back into sight there.</summary>
    void End()
    {
        PopupManager.I.DropCovered(this);
        Close();
    }

    /// <summary>False, with the reason logged, when the popup can't be used.</summary>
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

    /// <summary>A hook that throws is logged and the transition goes on, so that the popup can still be closed.</summary>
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

    /// <summary>Every scroll area begins where it stood at first, or the next thing would open as far down as the last was read.</summary>
    internal void ScrollBack()
    {
        foreach (var (area, start) in scrolled)
        {
            if (area == null || area.Unbounded) continue;

            area.Stop();
            area.Content.AnchoredPosition = start;
        }

        foreach (var list in sceneObject.AllBelow<IRowList>(inactive: true)) list.BeginsAnew = true;
    }

    internal void SetActive(bool active)
    {
        if (active)
            motion.Enter();
        else
            motion.Vanish();
    }

    /// <summary>The popup counts as inactive at once, and stays in sight for its closing clip.</summary>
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

    /// <summary>Lists begin anew when they are filled, and pages know themselves where.</summary>
    static bool IsPlain(ScrollArea area) =>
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
