using RedPointManager = GameEngine.RedPointManager;

namespace DeepUI;

public interface IHistoricPopup
{
    int CanvasOrder { get; set; }
}

/// <summary>
/// A popup with the hooks of a UIBase window: OnLoad and SetStaticText once; RegisterEvent, OnPreShown and OnShown each time it opens, or
/// returns to an earlier request; OnHidden and UnregisterEvent each time it closes; OnDestroyed. None of them run when another popup
/// covers it.
/// </summary>
public abstract class HistoricPopup : BasePopupLayer, IHistoricPopup, IHasParts
{
    WindowPart[] parts = [];

    /// <summary>Raised once, after <see cref="OnLoad"/>.</summary>
    public event UILoadedEvent? UILoaded;

    /// <summary>Raised once, after the next close.</summary>
    public event UIHideEvent? UIHided;

    /// <summary>The class name, sent with the events <see cref="TEventType.ShowUI"/> and <see cref="TEventType.HideUI"/>.</summary>
    public string Name => GetType().Name;

    public PopupData? InitData => Data as PopupData;

    /// <summary>True from the start of the opening to the end of the close, covered or not.</summary>
    public bool Showed { get; private set; }

    public bool IsLoaded => SceneObject != null;

    public bool IsScreenSpaceCamera { get; set; }

    public virtual bool IsShow => Showed && (!LFullScreen || SceneObject.Get<CanvasGroup>().Alpha != 0);

    public virtual bool LFullScreen => false;

    /// <summary>Determined by the framework. The setter only logs a warning.</summary>
    public virtual int CanvasOrder { get => canvas.SortingOrder; set => Log.Warning($"Modify Canvas Order {value}"); }

    /// <summary>Whether the merge field ignores touches once the popup is visible again after another one has covered it.</summary>
    public virtual bool IsDisableDrag { get; set; }

    /// <summary>For information only, since the mask depends on <see cref="BasePopup.OverlayType"/>.</summary>
    public virtual EPopPanelType PopPanelType { get; set; }

    /// <summary>Lets <see cref="Refresh"/> run after <see cref="OnLoad"/>.</summary>
    public virtual bool DirtyFlag { get; set; }

    public void Hide() => Close();

    public virtual void Refresh() { }

    protected virtual void OnLoad() { }

    protected virtual void SetStaticText() { }

    protected virtual void RegisterEvent() { }

    protected virtual void OnPreShown() { }

    protected virtual void OnShown() { }

    protected virtual void OnHidden() { }

    protected virtual void UnregisterEvent() { }

    /// <summary>Called when the close is complete, for callbacks that open the next window.</summary>
    protected virtual void OnClosed() { }

    protected virtual void OnDestroyed() { }

    /// <summary>For the window's own event wiring. The framework doesn't call it.</summary>
    protected virtual void AddListener() { }

    /// <inheritdoc cref="AddListener()"/>
    protected virtual void RemoveListener() { }

    protected sealed override void OnInit()
    {
        base.OnInit();
        WindowTemplates.FitResolution(SceneObject);
    }

    protected sealed override void OnStart()
    {
        OnLoad();
        parts = FindParts<WindowPart>();
        foreach (var part in parts) part.Load(this);
        SetStaticText();
        PopupEffectConfigurator.ResetOrderLayer(SceneObject);
        if (DirtyFlag) Refresh();

        var loaded = UILoaded;
        UILoaded = null;
        loaded?.Invoke();
    }

    protected sealed override void OnOpenStart()
    {
        Showed = true;
        RegisterEvent();
        OnPreShown();
    }

    protected sealed override void OnOpenComplete()
    {
        InitData?.onShown?.Invoke(this);
        EventMgr.FireEvent(TEventType.ShowUI, Name, this);
        foreach (var part in parts) part.Show();
        OnShown();
        if (RedPointManager.exists()) RedPointManager.getSingletonPtr().touch(GetType().FullName!);
    }

    protected sealed override void OnShowStart()
    {
        if (IsDirty)
        {
            OnOpenStart();
            OnOpenComplete();
            IsDirty = false;
        }

        if (IsDisableDrag) EventMgr.FireEvent(TEventType.FieldCovered, true);
    }

    protected sealed override void OnHideComplete() => ReleaseField();

    protected sealed override void OnCloseStart()
    {
        EventMgr.FireEvent(TEventType.HideUI, Name, this);
        EventMgr.UnregisterEvent(this);
        foreach (var part in parts) part.Hide();
        OnHidden();
    }

    protected sealed override void OnCloseComplete()
    {
        UnregisterEvent();
        Showed = false;
        UpdateEnable = false;
        ReleaseField();

        var hidden = UIHided;
        UIHided = null;
        hidden?.Invoke();
        OnClosed();
    }

    protected sealed override void OnDispose() => OnDestroyed();

    void ReleaseField()
    {
        if (IsDisableDrag) EventMgr.FireEvent(TEventType.FieldCovered, false);
    }
}

/// <summary>The same as a <see cref="HistoricPopup"/>. Despite the name, the caller chooses the level.</summary>
public abstract class HistoricPopupLayer : HistoricPopup;
