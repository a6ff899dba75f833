namespace DeepUI;

/// <summary>
/// Manages one level of popups, with a stack of requests per pipeline and one loaded popup per class. Only the top of the current pipeline
/// is displayed; on a wide screen, a list and its details can stay visible as well. Locks use real time, so popups also work while the game
/// is paused.
/// </summary>
public abstract partial class PopupController : Component
{
    protected const float LockSeconds = 2;

    /// <summary>The requests of each pipeline, by its name.</summary>
    readonly Dictionary<string, List<Context>> stacks = [];

    readonly List<BasePopup> activePopups = [];
    readonly List<BasePopup> ticked = [];
    readonly Queue<Action> tickCallbackQueue = [];
    int sortingLayerID;
    float maskDistance;
    int keyCounter;
    string currentPipeline = "";

    /// <summary>Called with whether the view behind the level should be visible, even if that hasn't changed.</summary>
    public Action<bool>? OnEmptyStateChange { get; set; }

    public bool AnyPopup => PopupStack.Count > 0;
    public Context? Top => PopupStack.LastOrDefault();
    public bool AnyRequiresAnswer => PopupStack.Exists(static context => context.RequiresAnswer);

    internal IReadOnlyList<Context> Requests => PopupStack;

    internal Columns Columns { get; set; } = null!;

    /// <summary>The requests of the current pipeline; the last is the top.</summary>
    protected List<Context> PopupStack => stacks[currentPipeline];

    protected Dictionary<Type, BasePopup> PopupPool { get; } = [];

    /// <summary>
    /// Distance between the camera and covered popups. All popups of a level have the same sorting order, so the active one is placed
    /// nearer to the camera instead.
    /// </summary>
    protected float SubsidiaryPlanDistance { get; private set; }

    protected float ActionPlanDistance { get; private set; }

    /// <summary>The popup of the top request; null while it is still loading or appearing.</summary>
    BasePopup? TopShown => PopupStack is [.., { WillShow: 0 } top] ? FindPopupFromPool(top.ClassType) : null;

    public void Init(int sortingLayer, float planDistanceOffset, bool loadAtOnce, string defaultPipeline)
    {
        sortingLayerID = sortingLayer;
        syncLoad = loadAtOnce;
        maskDistance = planDistanceOffset;
        SubsidiaryPlanDistance = planDistanceOffset - 10;
        ActionPlanDistance = planDistanceOffset - 20;
        currentPipeline = defaultPipeline;
        stacks[defaultPipeline] = [];
        InitMasks();
    }

    public void RegistryPipelines(IEnumerable<string> pipelines)
    {
        foreach (string pipeline in pipelines) stacks.TryAdd(pipeline, []);
    }

    /// <summary>
    /// <paramref name="onComplete"/> is called with true once the popup is displayed, or with false if the request has to wait or fails.
    /// Don't rely on it if the popup may be closed or covered before it appears.
    /// </summary>
    public void ShowPopup(Type classType, object? data, string? pipeline, Priority priority, Action<bool>? onComplete, object[] args)
    {
        var stack = StackOf(pipeline, "Unregistered Pipeline ");
        var context = CreateContext(classType, data, args);
        var covered = stack.LastOrDefault();
        int place = priority switch
        {
            Priority.High => stack.Count,
            Priority.Normal => Math.Max(0, stack.Count - 1),
            _ => 0,
        };
        stack.Insert(place, context);

        if (stack == PopupStack && stack[^1] == context)
            ShowTop(stack, covered, onComplete ?? (_ => { }));
        else
            onComplete?.Invoke(false);
    }

    /// <summary>Closes the topmost request of the class, covered or not.</summary>
    public bool ClosePopup<T>(Action? onComplete = null) =>
        CloseFound(PopupStack, PopupStack.FindLast(context => context.ClassType == typeof(T)), onComplete);

    /// <summary>Closes the topmost request of the class whose data is this object.</summary>
    public bool ClosePopup<T>(object data, Action? onComplete, string? pipeline)
    {
        var stack = StackOf(pipeline, "Unregistered SceneName ");
        var found = stack.FindLast(context => context.ClassType == typeof(T) && context.Data == data);
        if (found == null) D.Error($"Can Not Find Context {typeof(T)} Binding {data}");
        return CloseFound(stack, found, onComplete);
    }

    /// <summary>False when the request isn't in the current stack.</summary>
    public bool ClosePopup(Context context) => PopupStack.Contains(context) && CloseFound(PopupStack, context, null);

    /// <inheritdoc cref="PopupManager.CloseCovered"/>
    internal void CloseCovered(BasePopup popup)
    {
        if (FindPopupFromPool(popup.GetType()) != popup) return;

        foreach (var context in PopupStack.FindAll(context => context.ClassType == popup.GetType() && context != popup.Context))
            ClosePopup(context);
    }

    /// <summary>
    /// Closes popups from the top as long as their class matches, but no more than were open before, in case a closing one opens another.
    /// </summary>
    public void CloseTopWhile(Predicate<Type> isMeant)
    {
        for (int left = PopupStack.Count; left > 0 && PopupStack is [.., var top] && isMeant(top.ClassType); left--)
            ClosePopup(top);
    }

    /// <summary>
    /// Handles the back key or, without <paramref name="force"/>, a click outside the popup. Returns true even if the popup refuses to
    /// close, and false if there is none or it is still loading or appearing.
    /// </summary>
    public bool PopBack(bool force)
    {
        if (TopShown is not { } popup) return false;

        bool isHeard = force ? !popup.IgnoresBackKey : popup.PopBackEnabled;
        if (isHeard && !popup.ClickMarked<BackKey>()) popup.OnBack();
        return true;
    }

    /// <summary>Passes the Enter key to the top popup. Returns false if there is none, or if it is still loading or appearing.</summary>
    public bool Enter()
    {
        if (TopShown is not { } popup) return false;

        popup.OnEnter(); // The popup may close now, but the one below must not get the same key press.
        return true;
    }

    /// <summary>Returns the popup of that class if it is on top.</summary>
    public BasePopup? FindPopup(Type? type) => PopupStack.LastOrDefault()?.ClassType == type ? FindPopupFromPool(type) : null;

    /// <summary>The loaded popup of that class, shown or not.</summary>
    public BasePopup? FindPopupFromPool(Type? type) => type == null ? null : PopupPool.GetValueOrDefault(type);

    public int FindPopupCountExceptType(Type? type)
    {
        int count = FindPopup(type) != null ? -1 : 0;
        foreach (var context in PopupStack)
            if (PopupPool.ContainsKey(context.ClassType)) count++;
        return count;
    }

    /// <summary>
    /// Drops the requests of the current pipeline, but keeps their popups loaded. Popups that the player must answer stay, unless
    /// <paramref name="all"/> is set.
    /// </summary>
    public void ClearAllPopup(Action<bool>? onComplete, bool all = false)
    {
        var stack = PopupStack;
        if (stack is [.., var top] && ShouldStay(top))
        {
            DropAll(stack, ShouldStay);
            onComplete?.Invoke(true);
        }
        else
        {
            PutAway(stack, onComplete, () => DropAll(stack, ShouldStay));
        }

        bool ShouldStay(Context context) => !all && context.RequiresAnswer;
    }

    /// <summary>Hides the current pipeline and switches to another one, which <see cref="ReleaseAllPopup"/> then displays.</summary>
    public void PackageAllPopup(string targetPipeline, Action<bool>? onComplete, bool clear)
    {
        var stack = PopupStack;
        if (StackOf(targetPipeline, "Unregistered SceneName ") == stack)
        {
            onComplete?.Invoke(true);
            return;
        }

        currentPipeline = targetPipeline;
        PutAway(stack, onComplete, () =>
        {
            HideMasks();
            if (clear) stack.Clear();
        });
    }

    /// <summary>Displays the top of the current pipeline in the level's next update.</summary>
    public void ReleaseAllPopup(Action<bool>? onComplete)
    {
        UIMgr.ShowUIRoot();
        CallNextTick(() => CheckPopupStackForLoad(PopupStack, onComplete ?? (_ => { })));
    }

    /// <summary>Destroys every loaded popup. Only the requests of other pipelines stay.</summary>
    public void DisposeAllPopup()
    {
        ClearAllPopup(null, all: true);
        foreach (var popup in PopupPool.Values.ToArray()) Dispose(popup);
    }

    /// <summary>Adds the requests to the hash, and whether their popups are visible.</summary>
    internal void AddState(ref HashCode state)
    {
        foreach (var request in PopupStack)
        {
            state.Add(request);
            state.Add(FindPopupFromPool(request.ClassType));
            state.Add(IsOnDisplay(request));
        }
    }

    /// <summary>Updates which covered popups are hidden.</summary>
    internal virtual void UpdateCoveredPopups()
    {
        foreach (var (covered, cover) in PopupStack.Zip(PopupStack.Skip(1)).Reverse().ToArray())
        {
            bool isKept = IsOnDisplay(cover) && Columns.KeepsVisible(this, covered, cover);
            if (isKept && !IsOnDisplay(covered))
                LoadPopup(PopupStack, covered, _ => { });
            else if (!isKept && IsOnDisplay(covered))
                HidePopup(covered, _ => { });
        }

        UpdateOverlay();
    }

    public void CallNextTick(Action callback) => tickCallbackQueue.Enqueue(callback);

    /// <summary>Displays the new top request over the previous one.</summary>
    protected abstract void ShowTop(List<Context> stack, Context? covered, Action<bool> onComplete);

    protected override void OnLateUpdate()
    {
        for (int due = tickCallbackQueue.Count; due > 0; due--) tickCallbackQueue.Dequeue()();

        // Iterate over a copy, since popups may open and close when an animation ends.
        ticked.Clear();
        ticked.AddRange(activePopups);
        foreach (var popup in ticked)
            if (popup.IsActive) popup.Update(Clock.Delta);
    }

    void DropAll(List<Context> stack, Predicate<Context> stays)
    {
        var dropped = stack.FindAll(context => !stays(context));
        stack.RemoveAll(dropped.Contains);
        foreach (var context in dropped.AsEnumerable().Reverse())
        {
            // Complete an earlier clearing that is still waiting for its animation. Otherwise, it would later drop popups opened after this
            // one.
            CompleteLeaving(context);
            CancelLoading(context);
            if (PopupPool.TryGetValue(context.ClassType, out var popup) && (context.Exposure || popup.Context == context))
                Drop(context, popup);
        }

        UpdateOverlay();
        CheckPopupStackForLoad(stack, _ =>
        {
            if (stack is [.., var rest]) OnDisplayed(rest);
        });
    }

    /// <summary>Runs the closing hooks of a request that was opened, with that request's own data.</summary>
    void Drop(Context context, BasePopup popup)
    {
        popup.Context = context;
        popup.Run(PopupHook.CloseStart);
        if (popup.Context != context) return; // The hook has closed or reopened the popup.

        Deactivate(popup);
        popup.Run(PopupHook.CloseComplete);
        if (popup.Context == context) popup.AfterClose();
    }

    List<Context> StackOf(string? pipeline, string complaint) =>
        stacks.GetValueOrDefault(pipeline ?? currentPipeline) ?? throw new ArgumentException(complaint + pipeline);

    Context CreateContext(Type classType, object? data, object[] args) =>
        new(classType, data, args, sortingLayerID, $"{classType.FullName}-{Clock.Time}-{keyCounter++}");

    /// <summary>Closes the request. Returns false if it is null, that is, if it wasn't found.</summary>
    bool CloseFound(List<Context> stack, Context? context, Action? onComplete)
    {
        if (context == null)
            onComplete?.Invoke();
        else
            ClosePopup(stack, context, onComplete, stopPropagation: false);
        return context != null;
    }

    void PutAway(List<Context> stack, Action<bool>? onComplete, Action whenHidden)
    {
        if (stack.Count == 0)
        {
            onComplete?.Invoke(true);
            return;
        }

        OnEmptyStateChange?.Invoke(true);
        HidePopup(stack[^1], hidden =>
        {
            whenHidden();
            onComplete?.Invoke(hidden);
        });
    }
}
