namespace UI;

/// <summary>
/// A window of the older framework, shown and hidden through <see cref="WndMgr"/>. Hooks in order: OnInit; OnLoad when the template is
/// loaded; OnPreShown, RegisterEvent and OnShown each time it is shown; UnregisterEvent and OnHidden each time it is hidden; OnDestroyed.
/// </summary>
public abstract partial class UIBase : WindowBase
{
    (TEventType Type, Delegate Handler)[] eventListens = [];
    int panelStartOrder;
    WindowMotion? motion;

    protected UIBase() { }

    /// <summary>Creates a window that its owner keeps instead of <see cref="WndMgr"/>, and shows it.</summary>
    protected UIBase(UIData data)
    {
        Initialize(data.name, data);
        Show();
    }

    /// <summary>Raised when the template has loaded. Hiding the loaded window removes the handlers.</summary>
    public event UILoadedEvent? UILoaded;

    /// <summary>Raised once, the next time the loaded window is hidden.</summary>
    public event UIHideEvent? UIHided;

    /// <summary>The template, such as "Hero/UIHeroMain".</summary>
    public abstract string assetPath { get; }

    /// <summary>The window's key in <see cref="WndMgr"/>.</summary>
    public string Name { get; private set; } = "";

    public UIData? InitData { get; private set; }

    public Canvas? canvas { get; private set; }

    /// <summary>Whether the window is supposed to be visible, even if its template is still loading.</summary>
    public bool Showed { get; private set; }

    public bool IsLoading => state == State.Loading;

    public bool IsLoaded => state == State.Loaded;

    public bool IsDestroyed => state == State.Destroyed;

    public bool InitWithLoadedObj => InitData?.sceneObject != null;

    /// <summary>If true, loading the template runs no show hooks.</summary>
    public bool IsPreUI { get; set; }

    /// <summary>If false, the window is an overlay, drawn on top of everything that cameras draw.</summary>
    public bool IsScreenSpaceCamera { get; set; } = true;

    public virtual bool IsShow => sceneObject != null && Showed && (!LFullScreen || sceneObject.Find<CanvasGroup>()?.Alpha > 0);

    public virtual EPopPanelType PopPanelType { get; set; }

    public virtual bool LFullScreen => PopPanelType == EPopPanelType.FullScreen;

    public virtual EUIResCacheTypeEnum UICahceType { get; set; }

    public virtual ESortingOrder SortingOrder { get; set; }

    public virtual int SortingLayer => CustomSortingLayer.LeftoverPopup;

    /// <summary>With automatic sorting, the distance to the previous window's order.</summary>
    public virtual int OrderOffset { get; set; } = 200;

    public virtual int CanvasOrder { get => canvas.Alive?.SortingOrder ?? 0; set => canvas.Alive?.SortingOrder = value; }

    /// <summary>Whether the window is shown on the dialog layer if a popup is already open.</summary>
    public virtual bool IsPopup => false;

    public virtual bool SyncLoad => false;

    /// <summary>Whether the template is one of the stages' own.</summary>
    public virtual bool IsDiziPanel => false;

    /// <summary>If false, the window isn't hidden with the others when a full-screen popup covers them.</summary>
    public virtual bool UseDefaultUIRoot => true;

    /// <summary>If false, the back key only calls <see cref="Pop"/> instead of hiding the window.</summary>
    public virtual bool HideIfPop => true;

    /// <summary>If true, the back key neither hides the window nor calls <see cref="Pop"/>.</summary>
    public virtual bool MissIfPop => false;

    public virtual bool HideOnZoom => false;

    public virtual bool ResponseZoom => false;

    /// <summary>Whether the merge field ignores touches while the window is shown.</summary>
    public virtual bool IsDisableDrag { get; set; }

    /// <summary>Whether to call <see cref="Refresh"/> once the template has loaded.</summary>
    public virtual bool DirtyFlag { get; set; }

    public virtual bool BottomMiddle { get; set; }

    public virtual WindowTraits Traits => WindowTraits.None;

    public static void AddListener(EventTriggerType type, SceneObject? target, UIEvent handler) => target.AddListener(type, handler);

    public void ResetInitData(UIData? data) => InitData = data;

    /// <summary>Hides the window through the manager, which updates its stack and notifies other windows.</summary>
    public void CloseSelf() => WndMgr.Hide(WndMgr.Get(Name) == this ? Name : GetType().Name);

    public void Show()
    {
        Showed = true;
        if (sceneObject == null) return;

        OnPreShown();
        if (!Showed) return;

        motion!.Enter();
        InitShowOrder();
        if (HideOnZoom) RegisterEvent(TEventType.MapZoomed, CloseSelf);
        foreach (var (type, handler) in eventListens) RegisterEvent(type, handler);
        RegisterEvent();
        BeginShow();
        OnShown();
    }

    public void Hide(bool isClearAll = false)
    {
        if (!Showed) return;

        Showed = false;
        if (sceneObject == null) return;

        ReleaseZoom();
        UnregisterEvent();
        StopUpdates();
        UILoaded = null;

        if (isClearAll || InitWithLoadedObj)
            motion!.HideImmediately();
        else
            motion!.Leave();

        RevertOrder();
        if (IsDisableDrag) EventMgr.FireEvent(TEventType.FieldCovered, false);

        var hidden = UIHided;
        UIHided = null;
        hidden?.Invoke();
        OnHidden(isClearAll);
    }

    /// <summary>Cached windows are only destroyed if <paramref name="isHideAll"/> is set.</summary>
    public void Destroy(bool isHideAll = false)
    {
        if (IsDestroyed || (UICahceType == EUIResCacheTypeEnum.CACHE && !isHideAll)) return;

        ReleaseZoom();
        if (IsLoaded) OnDestroyed();
        Discard();
        destroy();
    }

    /// <summary>If the sorting order was assigned automatically, subtracts the step for this window from the manager's counter.</summary>
    public void RevertOrder()
    {
        if (panelStartOrder != 0) WndMgr.SetOrder(WndMgr.GetOrder(0) - OrderOffset);
        panelStartOrder = 0;
    }

    public virtual void Refresh() { }

    /// <summary>Handles the back key.</summary>
    public virtual void Pop() { }

    /// <summary>
    /// Closes an element that has opened on top of the page, which the back key does first. Returns false if there is none.
    /// </summary>
    public virtual bool CloseExpanded() => ClickMarked<BackKey>();

    /// <summary>Runs before the template is loaded.</summary>
    protected virtual void OnInit() { }

    /// <summary>Called when the template is loaded and the declared fields are filled. Bind clicks here.</summary>
    protected virtual void OnLoad() { }

    protected virtual void OnPreShown() { }

    protected virtual void RegisterEvent() { }

    protected virtual void OnShown() { }

    protected virtual void SetStaticText() { }

    /// <summary>Runs in every frame while <see cref="WindowBase.UpdateEnable"/> is on.</summary>
    protected virtual void Update(float deltaTime) { }

    protected sealed override void OnUpdate(float deltaTime) => Update(deltaTime);

    /// <summary>Drops all of the window's event handlers.</summary>
    protected virtual void UnregisterEvent() => EventMgr.UnregisterEvent(this);

    protected virtual void OnHidden(bool isClearAll) { }

    protected virtual void OnDestroyed() { }

    /// <summary>For the window's own event wiring. The framework doesn't call it.</summary>
    protected virtual void AddListener() { }

    /// <inheritdoc cref="AddListener()"/>
    protected virtual void RemoveListener() { }

    private protected virtual void BeginShow()
    {
        InitData?.onShown?.Invoke(this);
        SetStaticText();
        if (IsDisableDrag) EventMgr.FireEvent(TEventType.FieldCovered, true);
    }

    protected virtual void InitShowOrder()
    {
        RevertOrder();
        bool isAutomatic = SortingOrder == ESortingOrder.Auto;
        if (isAutomatic) panelStartOrder = WndMgr.GetOrder(OrderOffset);

        bool isOverPopups = IsPopup && PopupManager.I.AnyPopup;
        Sort(isOverPopups ? CustomSortingLayer.Dialog : SortingLayer, isAutomatic ? panelStartOrder : (int)SortingOrder);
    }

    protected void Sort(int layer, int order)
    {
        if (canvas == null) return;

        canvas.SortingLayer = layer;
        canvas.SortingOrder = order;
        popupEffect.Alive?.InitSorting(layer, order);
    }
}
