namespace UI;

/// <summary>
/// A window of the older framework, shown and hidden through <see cref="WndMgr"/>. Hooks in order: OnInit, then OnLoad when the
/// template is there; OnPreShown, RegisterEvent and OnShown at each show; UnregisterEvent and OnHidden at each hide; OnDestroyed.
/// </summary>
public abstract partial class UIBase : WindowBase
{
    (TEventType Type, Delegate Handler)[] eventListens = [];
    int panelStartOrder;
    WindowMotion? motion;

    protected UIBase() { }

    /// <summary>Makes a window that its owner keeps, usually around the object that the data names. It is shown at once.</summary>
    protected UIBase(UIData data)
    {
        Initialize(data.name, data);
        Show();
    }

    /// <summary>Raised when the template has loaded and is shown; hiding forgets the handlers.</summary>
    public event UILoadedEvent? UILoaded;

    /// <summary>Raised once, at the next hide.</summary>
    public event UIHideEvent? UIHided;

    /// <summary>The template, such as "Hero/UIHeroMain".</summary>
    public abstract string assetPath { get; }

    /// <summary>The key under which the manager knows the window.</summary>
    public string Name { get; private set; } = "";

    public UIData? InitData { get; private set; }

    public Canvas? canvas { get; private set; }

    /// <summary>Meant to be shown, even while the template is still loading.</summary>
    public bool Showed { get; private set; }

    public bool IsLoading => state == State.Loading;

    public bool IsLoaded => state == State.Loaded;

    public bool IsDestroyed => state == State.Destroyed;

    public bool InitWithLoadedObj => InitData?.sceneObject != null;

    /// <summary>Loaded ahead: it runs no show hook until it is shown again.</summary>
    public bool IsPreUI { get; set; }

    /// <summary>When off, the window is an overlay, drawn over everything that cameras draw.</summary>
    public bool IsScreenSpaceCamera { get; set; } = true;

    public virtual bool IsShow => sceneObject != null && Showed && (!LFullScreen || sceneObject.Find<CanvasGroup>()?.Alpha > 0);

    public virtual EPopPanelType PopPanelType { get; set; }

    public virtual bool LFullScreen => PopPanelType == EPopPanelType.FullScreen;

    public virtual EUIResCacheTypeEnum UICahceType { get; set; }

    public virtual ESortingOrder SortingOrder { get; set; }

    public virtual int SortingLayer => CustomSortingLayer.LeftoverPopup;

    /// <summary>How far above the windows before it an automatic order lies.</summary>
    public virtual int OrderOffset { get; set; } = 200;

    public virtual int CanvasOrder { get => canvas.Alive?.SortingOrder ?? 0; set => canvas.Alive?.SortingOrder = value; }

    /// <summary>Rises to the dialog layer while a popup is open.</summary>
    public virtual bool IsPopup => false;

    public virtual bool SyncLoad => false;

    /// <summary>The template stands among those of the formation game.</summary>
    public virtual bool IsDiziPanel => false;

    /// <summary>When off, the window stays in sight over full-screen popups.</summary>
    public virtual bool UseDefaultUIRoot => true;

    /// <summary>When off, the back key only calls <see cref="Pop"/>.</summary>
    public virtual bool HideIfPop => true;

    /// <summary>The back key does nothing while this window is on top.</summary>
    public virtual bool MissIfPop => false;

    public virtual bool HideOnZoom => false;

    public virtual bool ResponseZoom => false;

    /// <summary>Keeps the merge field from being dragged while the window is shown.</summary>
    public virtual bool IsDisableDrag { get; set; }

    /// <summary>Lets <see cref="Refresh"/> run when the template has loaded.</summary>
    public virtual bool DirtyFlag { get; set; }

    public virtual bool BottomMiddle { get; set; }

    public virtual WindowTraits Traits => WindowTraits.None;

    public static void AddListener(EventTriggerType type, SceneObject? target, UIEvent handler) => target.AddListener(type, handler);

    public void ResetInitData(UIData? data) => InitData = data;

    /// <summary>Hides the window through the manager, which keeps its stack right and tells the others.</summary>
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
            motion!.Vanish();
        else
            motion!.Leave();

        RevertOrder();
        if (IsDisableDrag) EventMgr.FireEvent(TEventType.FieldCovered, false);

        var hidden = UIHided;
        UIHided = null;
        hidden?.Invoke();
        OnHidden(isClearAll);
    }

    /// <summary>A cached window is destroyed only with <paramref name="isHideAll"/>.</summary>
    public void Destroy(bool isHideAll = false)
    {
        if (IsDestroyed || (UICahceType == EUIResCacheTypeEnum.CACHE && !isHideAll)) return;

        ReleaseZoom();
        if (IsLoaded) OnDestroyed();
        Discard();
        destroy();
    }

    /// <summary>Gives back the step that an automatic order took from the manager's counter.</summary>
    public void RevertOrder()
    {
        if (panelStartOrder != 0) WndMgr.SetOrder(WndMgr.GetOrder(0) - OrderOffset);
        panelStartOrder = 0;
    }

    public virtual void Refresh() { }

    /// <summary>Called when the back key was pressed while this window was on top.</summary>
    public virtual void Pop() { }

    /// <summary>Closes what has come up over the page, as the back key does first. False when nothing has.</summary>
    public virtual bool FoldOpenOne() => ClickMarked<BackKey>();

    /// <summary>Runs before the template is loaded.</summary>
    protected virtual void OnInit() { }

    /// <summary>Called when the template is there and the declared fields are filled: bind the clicks here.</summary>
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

    /// <summary>A place for a window's own wiring; only the window itself calls it.</summary>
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
