namespace UI;

/// <summary>
/// A part of a window: a widget that lives along with it and reaches the others through it. Hooks in order: OnInit; OnLoad, when the other
/// parts are there too; OnShown and OnHidden at each show and hide; Clear. Declared events reach the part while the window is shown.
/// The parts are called in no particular order.
/// </summary>
public abstract class WindowPart<TWindow>(SceneObject? root) : UIWidgetBase(root) where TWindow : WindowBase
{
    /// <summary>Not yet there in OnInit.</summary>
    protected TWindow Window { get; private set; } = null!;

    internal void Load(TWindow window)
    {
        Window = window;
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
        OnHidden();
    }

    /// <summary>Bind the clicks here.</summary>
    protected virtual void OnLoad() { }

    protected virtual void OnShown() { }

    protected virtual void OnHidden() { }

    /// <summary>Not before the window is shown.</summary>
    private protected sealed override void HearEvents() { }
}
