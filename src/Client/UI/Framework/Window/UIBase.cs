using Game.Map;
using Skeln.Map;

namespace UI;

/// <summary>
/// A window of the older framework, shown and hidden through <see cref="WndMgr"/>. Hooks in order: OnInit, then OnLoad when the
/// template is there; OnPreShown, RegisterEvent and OnShown at each show; UnregisterEvent and OnHidden at each hide; OnDestroyed.
/// </summary>
public abstract partial class UIBase : AllocatedObject
{
    protected UIWidget? mWidgetBase;

    int PanelStartOrder;
    WindowMotion? motion;

    protected UIBase() { }

    /// <summary>For a window that its owner keeps, usually around the object that the data names. It is shown at once.</summary>
    protected UIBase(UIData data)
    {
        Initialize(data.name, data);
        Show();
    }

    /// <summary>Raised when the template has loaded and is shown; hiding forgets the handlers.</summary>
    public event Action? UILoaded;

    /// <summary>Raised once, at the next hide.</summary>
    public event Action? UIHided;

    /// <summary>The template, such as "Hero/UIHeroMain".</summary>
    public abstract string assetPath { get; }

    /// <summary>The key under which the manager knows the window.</summary>
    public string Name { get; private set; } = "";

    public UIData? InitData { get; private set; }

    /// <summary>The root. It is null until the template has loaded, but never inside OnLoad and the hooks after it.</summary>
    public SceneObject sceneObject { get; private set; } = null!;

    public RectTransform rectTransform => sceneObject.RectTransform;

    public Canvas? canvas { get; private set; }

    public PopupEffectConfigurator? popupEffect { get; private set; }

    /// <summary>Meant to be shown, also while the template is still loading.</summary>
    public bool Showed { get; private set; }

    public bool IsLoading { get; private set; }

    public bool IsLoaded { get; private set; }

    public bool IsDestroyed { get; private set; }

    public bool InitWithLoadedObj => InitData?.sceneObject != null;

    /// <summary>Loaded ahead: it runs no show hook until it is shown again.</summary>
    public bool IsPreUI { get; set; }

    /// <summary>Off: an overlay, drawn over everything that cameras draw.</summary>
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

    /// <summary>Off: the window stays in sight over full-screen popups.</summary>
    public virtual bool UseDefaultUIRoot => true;

    /// <summary>Off: the back key only calls <see cref="Pop"/>.</summary>
    public virtual bool HideIfPop => true;

    /// <summary>The back key does nothing while this window is on top.</summary>
    public virtual bool MissIfPop => false;

    public virtual bool HideOnZoom => false;

    public virtual bool ResponseZoom => false;

    /// <summary>Keeps the map from being dragged while the window is shown.</summary>
    public virtual bool IsDisableDrag { get; set; }

    /// <summary>Lets <see cref="Refresh"/> run when the template has loaded.</summary>
    public virtual bool DirtyFlag { get; set; }

    public virtual bool BottomMiddle { get; set; }

    public virtual int PanelId { get; set; }

    /// <summary>Calls <see cref="Update"/> every frame, until the window is hidden.</summary>
    public bool UpdateEnable
    {
        get;
        set
        {
            if (field == value) return;

            field = value;
            if (value)
                FrameUpdateMgr.RegisterRenderingUpdate(this, Update);
            else
                FrameUpdateMgr.UnregisterRenderingUpdate(this);
        }
    }

    public static void AddListener(EventTriggerType type, SceneObject? target, UIEvent handler) => target.AddListener(type, handler);

    public static void AddRemoveListener(EventTriggerType type, SceneObject? target, UIEvent handler) => target.SetListener(type, handler);

    public static void RemoveListener(EventTriggerType type, SceneObject? target) => target.RemoveListeners(type);

    /// <summary>Adds to the listener that the template has put on the child, and gives the child; null without one.</summary>
    public SceneObject? AddListener(EventTriggerType type, string childPath, UIEvent handler) =>
        GetChild(childPath).AddToListener(type, handler);

    public void RemoveListener(EventTriggerType type, string childPath) => GetChild(childPath).RemoveListeners(type);

    /// <summary>Null when it is missing; for a node that must be there, use <c>sceneObject.Child</c>.</summary>
    public SceneObject? GetChild(string path) => sceneObject.Alive?.FindChild(path);

    public T? GetComponent<T>(string path) where T : class => sceneObject.Alive?.Find<T>(path);

    public T? getWidget<T>() where T : UIWidget => mWidgetBase as T;

    /// <summary>Hears an event until the window is hidden.</summary>
    public void RegisterEvent(TEventType type, Action<object[]> handler) => EventMgr.RegisterEvent(type, handler, this);

    public void UnregisterEvent(TEventType type) => EventMgr.UnregisterEvent(type, this);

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
        MapMgr.ZoomChangeEvent -= OnZoomChanged;
        if (HideOnZoom) MapMgr.ZoomChangeEvent += OnZoomChanged;
        RegisterEvent();
        OnShown();
    }

    public void Hide(bool isClearAll = false)
    {
        if (!Showed) return;

        Showed = false;
        if (sceneObject == null) return;

        ReleaseZoom();
        UnregisterEvent();
        UpdateEnable = false;
        UILoaded = null;
        MapMgr.ZoomChangeEvent -= OnZoomChanged;
        if (isClearAll || InitWithLoadedObj)
            motion!.Vanish();
        else
            motion!.Leave();
        RevertOrder();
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
        if (PanelStartOrder != 0) WndMgr.SetOrder(WndMgr.GetOrder(0) - OrderOffset);
        PanelStartOrder = 0;
    }

    public virtual void Refresh() { }

    /// <summary>The back key was pressed while this window was on top.</summary>
    public virtual void Pop() { }

    /// <summary>Before the template is loaded.</summary>
    protected virtual void OnInit() { }

    /// <summary>The template is there and the declared fields are filled: bind the clicks here.</summary>
    protected virtual void OnLoad() { }

    protected virtual void OnPreShown() { }

    protected virtual void RegisterEvent() { }

    /// <summary>Overriding ones call base.</summary>
    protected virtual void OnShown()
    {
        InitData?.onShown?.Invoke(this);
        SetStaticText();
        if (IsDisableDrag) MapManager.I.CanDragOnMap(false);
    }

    protected virtual void SetStaticText() { }

    protected virtual void Update(float deltaTime) { }

    /// <summary>Drops all of the window's event handlers.</summary>
    protected virtual void UnregisterEvent() => EventMgr.UnregisterEvent(this);

    /// <summary>Overriding ones call base.</summary>
    protected virtual void OnHidden(bool isClearAll)
    {
        if (IsDisableDrag) MapManager.I.CanDragOnMap(true);
        var due = UIHided;
        UIHided = null;
        due?.Invoke();
    }

    protected virtual void OnDestroyed() { }

    /// <summary>A place for a window's own wiring; only the window itself calls it.</summary>
    protected virtual void AddListener() { }

    /// <inheritdoc cref="AddListener()"/>
    protected virtual void RemoveListener() { }

    protected virtual void InitShowOrder()
    {
        RevertOrder();
        int order = SortingOrder == ESortingOrder.Auto ? PanelStartOrder = WndMgr.GetOrder(OrderOffset) : (int)SortingOrder;
        Sort(IsPopup && PopupManager.I.AnyPopup ? CustomSortingLayer.Dialog : SortingLayer, order);
    }

    protected void Sort(int layer, int order)
    {
        if (canvas == null) return;

        canvas.SortingLayer = layer;
        canvas.SortingOrder = order;
        popupEffect.Alive?.InitSorting(layer, order);
    }

    void OnZoomChanged(float zoom) => WndMgr.Hide();
}
