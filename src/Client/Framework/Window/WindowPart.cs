namespace UI;

/// <summary>
/// A part of a window: a widget with the same lifetime, which reaches the other parts through the window. Hooks in order: OnInit; OnLoad,
/// when the other parts exist too; OnShown and OnHidden each time the window opens and closes; Clear. Declared events reach the part while
/// the window is open. The parts are called in no particular order.
/// </summary>
public abstract class WindowPart<TWindow>(SceneObject? root) : WindowPart(root) where TWindow : WindowBase, IHasParts
{
    /// <summary>The window that the part belongs to. Not set yet in OnInit.</summary>
    protected TWindow Window { get; private set; } = null!;

    private protected sealed override void Join(WindowBase window) => Window = (TWindow)window;
}

/// <summary>Marks a window that loads, shows and hides its parts.</summary>
public interface IHasParts;

/// <summary>The members of a part that its window calls, independent of the window's type.</summary>
public abstract class WindowPart : UIWidgetBase
{
    NTimer.Timer? ticker;

    private protected WindowPart(SceneObject? root) : base(root) { }

    internal void Load(WindowBase window)
    {
        Join(window);
        OnLoad();
    }

    internal void Show()
    {
        base.SubscribeToEvents();
        OnShown();
    }

    internal void Hide()
    {
        EventMgr.UnregisterEvent(this);
        MessageMgr.UnregisterMsg(this);
        NTimer.SafeDestroy(ref ticker);
        OnHidden();
    }

    public override void Destroy()
    {
        NTimer.SafeDestroy(ref ticker);
        base.Destroy();
    }

    /// <summary>Repeats an action at an interval in game time until the window closes. Each part can only have one.</summary>
    protected void Every(float seconds, Action step) => NTimer.TickNoPool(ref ticker, NTimer.INF, seconds, step);

    /// <summary>Called once, when the other parts exist too. Bind clicks here.</summary>
    protected virtual void OnLoad() { }

    protected virtual void OnShown() { }

    protected virtual void OnHidden() { }

    private protected abstract void Join(WindowBase window);

    /// <summary>Does nothing, since events are only registered while the window is open.</summary>
    private protected sealed override void SubscribeToEvents() { }
}
