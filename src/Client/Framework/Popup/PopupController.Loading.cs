namespace DeepUI;

public abstract partial class PopupController
{
    /// <summary>A request to be displayed. It may have to wait for the template of its class.</summary>
    sealed record StackContext(List<Context> Stack, Context Context, Action<bool> Callback);

    /// <summary>Classes that are being loaded, with the requests waiting for them.</summary>
    readonly Dictionary<Type, List<StackContext>> pendingNodePool = [];
    bool syncLoad;

    /// <summary>Loads and starts a popup before it is first requested. Does nothing if it is already loaded or loading.</summary>
    public void PreLoadPopup<T>(Action<bool>? onComplete) where T : BasePopup
    {
        if (PopupPool.ContainsKey(typeof(T)) || !pendingNodePool.TryAdd(typeof(T), [])) return;

        LoadPopupFromResource(typeof(T), popup =>
        {
            if (popup != null && pendingNodePool[typeof(T)].Count == 0)
            {
                popup.Context = CreateContext(typeof(T), null, []);
                if (!Start(popup)) popup = null;
            }

            OnLoaded(typeof(T), popup);
            onComplete?.Invoke(popup != null);
        });
    }

    protected bool IsLoading(Context context) =>
        pendingNodePool.TryGetValue(context.ClassType, out var waiting) && waiting.Exists(entry => entry.Context == context);

    /// <summary>Displays a request, after loading its template if there is no loaded popup of its class.</summary>
    protected void LoadPopup(List<Context> stack, Context context, Action<bool> onComplete)
    {
        CompleteLeaving(context);
        bool isUnderWay = context.WillShow > Clock.RealTime || IsLoading(context);
        if (!stack.Contains(context) || isUnderWay || IsOnDisplay(context))
        {
            onComplete(context.WillShow == 0 && IsOnDisplay(context));
            return;
        }

        context.WillShow = Clock.RealTime + LockSeconds;
        var request = new StackContext(stack, context, onComplete);
        if (PopupPool.TryGetValue(context.ClassType, out var popup))
        {
            Present(popup, request);
            return;
        }

        // While a popup is loading, the mask usually prevents the player from pressing the same button again.
        UpdateMasks();
        if (pendingNodePool.TryAdd(context.ClassType, [request]))
            LoadPopupFromResource(context.ClassType, loaded => OnLoaded(context.ClassType, loaded));
        else
            pendingNodePool[context.ClassType].Add(request);
    }

    /// <summary>Displays the top of the stack, unless it is already visible or about to be.</summary>
    protected void CheckPopupStackForLoad(List<Context> stack, Action<bool> onComplete)
    {
        if (stack != PopupStack || stack is not [.., var top])
        {
            onComplete(true);
        }
        else if (top.WillShow > Clock.RealTime || IsOnDisplay(top))
        {
            D.Log("CheckPopupStackForLoad 已在显示中 {0}", top.className);
            onComplete(true);
        }
        else
        {
            D.Log("CheckPopupStackForLoad 开始显示 {0}", top.className);
            LoadPopup(stack, top, onComplete);
        }
    }

    internal bool IsOnDisplay(Context context) =>
        FindPopupFromPool(context.ClassType) is { IsActive: true } popup && popup.Context == context && context.WillHide == 0;

    void CancelLoading(Context context) =>
        pendingNodePool.GetValueOrDefault(context.ClassType)?.RemoveAll(entry => entry.Context == context);

    void LoadPopupFromResource(Type classType, Action<BasePopup?> onLoaded)
    {
        if (Make(classType) is not { } popup)
        {
            onLoaded(null);
            return;
        }

        var declaration = Declarations.Of(classType).Popup;
        string name = declaration?.AssetPath is { Length: > 0 } declared ? declared : popup.AssetPath;
        WindowTemplates.Load(WindowTemplates.PathOf(name), syncLoad || declaration?.LoadSynchronously == true, root =>
        {
            if (this == null)
            {
                root.Alive?.Destroy();
                return;
            }

            if (root == null) D.Error($"LoadPopupFromResource Failure {classType}");
            onLoaded(root != null && AddToPool(popup, root) ? popup : null);
        });
    }

    /// <summary>Creates the popup. If its constructor fails, logs the reason and returns null.</summary>
    static BasePopup? Make(Type classType)
    {
        try
        {
            return (BasePopup)Activator.CreateInstance(classType, nonPublic: true)!;
        }
        catch (Exception error)
        {
            D.Error($"{classType.Name} can't be created: {error.InnerException ?? error}");
            return null;
        }
    }

    bool AddToPool(BasePopup popup, SceneObject root)
    {
        root.SetParent(SceneObject, keepPlace: false);
        bool fits = popup.Init(root);
        root.Active = false;
        if (fits)
            PopupPool[popup.GetType()] = popup;
        else
            root.Destroy();
        return fits;
    }

    void OnLoaded(Type classType, BasePopup? popup)
    {
        pendingNodePool.Remove(classType, out var waiting);
        foreach (var request in waiting!)
        {
            if (popup != null && PopupPool.ContainsKey(classType))
                Present(popup, request);
            else
                Fail(request);
        }

        if (waiting.Count == 0) UpdateOverlay();
    }

    void Present(BasePopup popup, StackContext request)
    {
        UpdateOverlay();
        popup.Context = request.Context;
        popup.SetOrderDistance(ActionPlanDistance);
        if (popup.IsInitReady)
        {
            if (!request.Context.Exposure) popup.ResetScroll();
            popup.Animation?.Reset();
            popup.Run(PopupHook.DataReady);
        }

        ActivePopupNode(popup);
        if (popup.IsInitReady || Start(popup))
            DisplayPopup(request.Stack, request.Context, popup, request.Callback);
        else
            Fail(request);
    }

    bool Start(BasePopup popup)
    {
        if (popup.Start()) return true;

        Dispose(popup);
        return false;
    }

    /// <summary>Removes a request whose popup couldn't be loaded or started. The popup below it is shown again.</summary>
    void Fail(StackContext request)
    {
        request.Context.WillShow = 0;
        ClosePopup(request.Stack, request.Context, null, stopPropagation: false);
        request.Callback(false);
    }

    void Dispose(BasePopup popup)
    {
        popup.FinishLeaving?.Invoke();
        PopupPool.Remove(popup.GetType());
        activePopups.Remove(popup);
        popup.Dispose();
    }
}
