namespace UI;

/// <summary>
/// A part of a window: a widget that lives along with it and reaches the others through it. Hooks in order: OnInit; OnLoad, when the other
/// parts are there too; OnShown and OnHidden at each show and hide; Clear. Declared events reach the part while the window is shown.
/// The parts are called in no particular order.
/// </summary>
public abstract class WindowPart<TWindow>(SceneObject? root) : WindowPart(root) where TWindow : WindowBase, IHasParts
{
    /// <summary>The window that it is a part of; not yet there in OnInit.</summary>
    protected TWindow Window { get; private set; } = null!;

    private protected sealed override void Join(WindowBase window) => Window = (TWindow)window;
}

/// <summary>Marks a window that loads, shows and hides its parts.</summary>
public interface IHasParts;

/// <summary>What a window sees of its parts, whatever window they are made for.</summary>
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
        base.HearEvents();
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

    /// <summary>Repeats a step after every so many seconds of game time, until the window closes. A part has one such step.</summary>
    protected void Every(float seconds, Action step) => NTimer.TickNoPool(ref ticker, NTimer.INF, seconds, step);

    /// <summary>Called once, when the other parts are there, too: bind the clicks here.</summary>
    protected virtual void OnLoad() { }

    protected virtual void OnShown() { }

    protected virtual void OnHidden() { }

    private protected abstract void Join(WindowBase window);

    /// <summary>Events wait until the window is shown.</summary>
    private protected sealed override void HearEvents() { }
}
