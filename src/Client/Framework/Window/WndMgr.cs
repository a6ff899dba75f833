namespace UI;

/// <summary>
/// Creates, caches and stacks the UIBase windows by name. The default name is that of the class.
/// Proxies are long-lived windows such as the main screen.
/// </summary>
public static class WndMgr
{
    const int FirstOrder = 1000;

    /// <summary>The windows by name, including the proxies.</summary>
    static readonly Dictionary<string, UIBase> uIs = [];

    static readonly Dictionary<string, UIBase> proxyUIs = [];

    /// <summary>Names of the windows in the stack. The last one is on top.</summary>
    static readonly List<string> names = [];
    static int order = FirstOrder;

    /// <summary>Null outside the game, and until the main screen has loaded.</summary>
    public static IMainScreen? MainScreen
    {
        get
        {
            foreach (var window in proxyUIs.Values)
                if (window is IMainScreen screen && window.IsLoaded) return screen;
            return null;
        }
    }

    /// <summary>The open windows of the main tabs. The last one is on top.</summary>
    public static IReadOnlyList<SceneUI> TabWindows => [.. names.Select(Get).OfType<SceneUI>().Where(window => window.Showed)];

    /// <summary>Whether a hand is showing the player where to click.</summary>
    public static bool IsPointing => uIs.Values.Any(window => window.IsShow && window.Traits.HasFlag(WindowTraits.Points));

    public static void Initialize()
    {
        ResetOrder();
        MessageMgr.OnBeforeNotify -= UIHelper.LocalizeAckErrorCodeAndShowItByFloatTips;
        MessageMgr.OnBeforeNotify += UIHelper.LocalizeAckErrorCodeAndShowItByFloatTips;
    }

    public static void ResetOrder() => order = FirstOrder;

    /// <summary>Advances the counter for sorting orders and returns the new value.</summary>
    public static int GetOrder(int offset) => order += offset;

    public static void SetOrder(int value)
    {
        if (value >= 0) order = value;
    }

    public static T Show<T>(UIData? data = null) where T : UIBase, new() => Show<T>("", data);

    /// <summary>Shows a window, which may still be loading on return. If it is already shown, it keeps its place in the stack.</summary>
    public static T Show<T>(string name, UIData? data = null) where T : UIBase, new()
    {
        name = Name<T>(name);
        if (Get<T>(name) is { IsDestroyed: false } window)
        {
            if (!window.Showed || !names.Contains(name)) Push(name, window);
            window.ResetInitData(data);
            window.Show();
        }
        else
        {
            if (GetTopStackUI() is { PopPanelType: EPopPanelType.PopUpExclusive } exclusive)
                Hide(exclusive.Name);

            window = new T();
            uIs[name] = window;
            Push(name, window);
            window.Initialize(name, data);
        }

        if (!window.Showed) return window;
        if (!window.Traits.HasFlag(WindowTraits.NeverTop)) Columns.CloseReplaced(null, typeof(T));

        EventMgr.FireEvent(TEventType.ShowUI, name, window);
        EventMgr.FireEvent(TEventType.UIOpening, name);
        return window;
    }

    /// <summary>Hides the window of that name or, without a name, the top one. Returns false if there is no such window.</summary>
    public static bool Hide(string name = "")
    {
        if (names.Count == 0) return false;
        if (name == "") name = names[^1];
        if (Get(name) is not { } window) return false;

        DoHide(window, isPop: false);
        return true;
    }

    public static T? Hide<T>(string name = "") where T : UIBase
    {
        var window = Get<T>(name);
        if (window != null) DoHide(window, isPop: false);
        return window;
    }

    /// <summary>
    /// Hides all windows except the given classes or, if there are none, the main screen. Those with <see cref="WindowTraits.StaysUp"/>
    /// are kept as well.
    /// </summary>
    public static void HideAll(params IReadOnlyList<Type> excludeHideType)
    {
        if (names.Count == 0) return;

        bool keepsMainScreen = excludeHideType.All(type => type.IsAssignableTo(typeof(IMainScreen)));
        foreach (var window in uIs.Values.ToArray())
        {
            bool isKept = keepsMainScreen ? window.Traits.HasFlag(WindowTraits.MainScreen) : excludeHideType.Contains(window.GetType());
            if (!isKept && !window.Traits.HasFlag(WindowTraits.StaysUp)) DoHide(window, isPop: false);
        }

        MainScreen?.ShowMenu();
    }

    /// <summary>Hides all visible windows whose class matches.</summary>
    public static void HideAll(Predicate<Type> isMeant)
    {
        foreach (var window in uIs.Values.ToArray())
            if (window.Showed && isMeant(window.GetType())) DoHide(window, isPop: false);
    }

    /// <summary>Handles the back key. Returns false if the top window doesn't take it.</summary>
    public static bool Pop()
    {
        if (names.Count == 0) return false;
        if (GetTopStackUI() is not { } window)
        {
            names.RemoveAt(names.Count - 1);
            return false;
        }

        if (window.MissIfPop) return false;

        if (window.HideIfPop)
            DoHide(window, isPop: true);
        else
            window.Pop();
        return true;
    }

    /// <summary>Destroys all windows, including cached ones.</summary>
    public static void Clear()
    {
        UIBase[] windows = [.. uIs.Values];
        uIs.Clear();
        names.Clear();
        DestroyAll(windows);
    }

    /// <summary>Creates and shows a proxy. If a cached one of that name exists, hides it and returns it instead.</summary>
    public static T AddProxy<T>(string name = "", UIData? data = null) where T : UIBase, new()
    {
        name = Name<T>(name);
        RemoveProxy(name);
        if (GetProxy<T>(name) is { IsDestroyed: false } cached) return cached;

        var window = new T();
        uIs[name] = window;
        proxyUIs[name] = window;
        Push(name, window);
        window.Initialize(name, data);
        return window;
    }

    public static T? GetProxy<T>(string name = "") where T : UIBase => (T?)proxyUIs.GetValueOrDefault(Name<T>(name));

    /// <summary>Hides the proxy. Returns true if that has destroyed it. A cached proxy stays registered.</summary>
    public static bool RemoveProxy(string name)
    {
        if (!proxyUIs.TryGetValue(name, out var window)) return false;

        window.Hide();
        window.Destroy();
        if (window.UICahceType != EUIResCacheTypeEnum.IMMEDIATELY) return false;

        Unregister(window);
        return true;
    }

    public static void RemoveAllProxy()
    {
        UIBase[] proxies = [.. proxyUIs.Values];
        proxyUIs.Clear();
        DestroyAll(proxies);
    }

    /// <summary>Preloads a popup in one of the next frames.</summary>
    public static void PreLoadUI<T>() where T : BasePopup
    {
        FrameUtil.Instance.EnqueueWork(Steps());

        static IEnumerator Steps()
        {
            PopupManager.I.PreLoadLayerPopup<T>();
            yield break;
        }
    }

    /// <summary>Returns the window, visible or not; null if it doesn't exist.</summary>
    public static UIBase? Get(string name) => uIs.GetValueOrDefault(name);

    /// <inheritdoc cref="Get(string)"/>
    public static T? Get<T>(string name = "") where T : UIBase => Get(Name<T>(name)) as T;

    /// <summary>Passes new data to a window that has loaded, visible or not.</summary>
    public static void UpdateData<T>(object? data = null) where T : UIBase
    {
        if (Get<T>() is { IsLoaded: true } window) window.OnDataUpdated(data);
    }

    /// <summary>Passes new data to the window if it is visible; otherwise opens it with that data.</summary>
    public static void ShowOrUpdate<T>(UIData data) where T : UIBase, new()
    {
        if (Get<T>() is { IsShow: true } open)
            open.OnDataUpdated(data);
        else
            Show<T>(data);
    }

    public static UIBase? Get_UIAndProxy(string name) => Get(name) ?? proxyUIs.GetValueOrDefault(name);

    public static bool IsUIShow<T>(string name = "") where T : UIBase => IsUIShowWithName(Name<T>(name));

    public static bool IsUIShowWithName(string name) => Get_UIAndProxy(name)?.IsShow == true;

    public static bool HasUIShowed() => uIs.Values.Any(window => window.IsShow);

    /// <summary>Adds everything that <see cref="TabWindows"/> depends on to the hash.</summary>
    internal static void AddTabWindows(ref HashCode state)
    {
        foreach (string name in names)
        {
            if (Get(name) is not SceneUI window) continue;

            state.Add(window);
            state.Add(window.Showed);

            // While a window is loading, there is nothing to arrange. Include the root to notice when that changes.
            state.Add(window.sceneObject);
        }
    }

    public static UIBase? GetTopStackUI() => GetStackUIBuyIndex(0);

    /// <summary>Returns the topmost visible window, not counting mere overlays.</summary>
    public static UIBase? GetTopStackShowUI() => names.Select(Get)
        .LastOrDefault(window => window is { Showed: true } && !window.Traits.HasFlag(WindowTraits.NeverTop));

    /// <summary>Whether the player sees that screen without any window or popup on top.</summary>
    public static bool IsOnTop<TScreen>() => !PopupManager.I.AnyPopup && GetTopStackShowUI() is TScreen;

    /// <summary>
    /// Whether a window with a <see cref="EPopPanelType.Mask"/> is above this one. The tutorial's pointing hand doesn't count.
    /// </summary>
    public static bool IsDarkened(string name) => names.SkipWhile(other => other != name).Skip(1).Select(Get)
        .Any(over => over is { Showed: true, PopPanelType: EPopPanelType.Mask } && !over.Traits.HasFlag(WindowTraits.Points));

    /// <summary>Returns the window at that distance from the top of the stack; 0 is the top.</summary>
    public static UIBase? GetStackUIBuyIndex(int index) => index >= 0 && index < names.Count ? Get(names[^(index + 1)]) : null;

    public static int GetShowUICount() => names.Count;

    public static IReadOnlyList<string> GetShowUIName() => names;

    public static IReadOnlyDictionary<string, UIBase> GetShowUI() => uIs;

    public static List<UIBase> GetShowUIs() => [.. uIs.Values.Where(window => window.Showed)];

    public static bool IsAnyFullSceenPopup() => names.Exists(name => Get(name)?.LFullScreen == true);

    /// <summary>Returns the number of visible windows, not counting this class and overlays.</summary>
    public static int FindPopupCountExceptType<T>()
    {
        int count = 0;
        foreach (var (name, window) in uIs)
        {
            if (window.IsShow && name != typeof(T).Name && !window.Traits.HasFlag(WindowTraits.Uncounted))
                count++;
        }

        return count;
    }

    /// <summary>Makes a window visible, or invisible and untouchable, without actually hiding it.</summary>
    public static void SetPanelVisible(UIBase window, bool visible)
    {
        var group = window.sceneObject.Alive?.Find<CanvasGroup>();
        if (group == null) return;

        group.Alpha = visible ? 1 : 0;
        group.Touchable = visible;
    }

    /// <summary>Removes all references to a window that no longer exists.</summary>
    internal static void Unregister(UIBase window)
    {
        if (proxyUIs.GetValueOrDefault(window.Name) == window) proxyUIs.Remove(window.Name);
        if (Get(window.Name) != window) return;

        uIs.Remove(window.Name);
        names.Remove(window.Name);
    }

    static string Name<T>(string name) => string.IsNullOrEmpty(name) ? typeof(T).Name : name;

    /// <summary>
    /// Puts a window on top, but a tab's window below those that cover the tabs, since the back key must close the one that the player sees
    /// on top.
    /// </summary>
    static void Push(string name, UIBase window)
    {
        names.Remove(name);
        int place = window.Traits.HasFlag(WindowTraits.NeverTop) ? 0 : names.Count;
        while (window is SceneUI && place > 0 && LiesOverTabs(Get(names[place - 1]))) place--;
        names.Insert(place, name);
    }

    static bool LiesOverTabs(UIBase? window) =>
        window is { Showed: true, PopPanelType: EPopPanelType.PopUp or EPopPanelType.PopupNoMask };

    static void DoHide(UIBase window, bool isPop)
    {
        names.Remove(window.Name);
        if (window.UICahceType == EUIResCacheTypeEnum.IMMEDIATELY) uIs.Remove(window.Name);
        window.Hide();
        if (isPop) window.Pop();
        window.Destroy();
        EventMgr.FireEvent(TEventType.HideUI, window.Name, window);
    }

    static void DestroyAll(UIBase[] windows)
    {
        foreach (var window in windows)
        {
            window.Hide(isClearAll: true);
            window.Destroy(isHideAll: true);
        }
    }
}
