namespace UI;

/// <summary>Base class of toasts and banners. They are drawn on top of everything, ignore touches and are loaded synchronously.</summary>
public abstract class TipsWindow : UIBase
{
    public override ESortingOrder SortingOrder => ESortingOrder.FloatTips;

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    public override bool UseDefaultUIRoot => false;

    public override bool SyncLoad => true;

    /// <summary>These windows are only shown once, so they must stay open when the player is taken to another tab.</summary>
    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted | WindowTraits.StaysUp;

    /// <summary>Shows and returns the only window of that class. It is created on first use, and again after a restart.</summary>
    public static T Get<T>() where T : TipsWindow, new()
    {
        var window = WndMgr.GetProxy<T>();
        if (window?.sceneObject == null) window = WndMgr.AddProxy<T>();
        if (!window.Showed) window.Show();
        return window;
    }

    protected override void OnInit() => IsScreenSpaceCamera = false;
}
