namespace UI;

/// <summary>Base class of toasts and banners. They are drawn above all popups and loaded synchronously.</summary>
public abstract class TipsWindow : UIBase
{
    public override ESortingOrder SortingOrder => ESortingOrder.FloatTips;

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    public override bool UseDefaultUIRoot => false;

    public override bool SyncLoad => true;

    /// <summary>A toast must stay visible when the player is taken to another tab.</summary>
    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted | WindowTraits.StaysUp;

    /// <summary>Shows and returns the only window of that class. It is created if necessary.</summary>
    public static T Get<T>() where T : TipsWindow, new()
    {
        var window = WndMgr.GetProxy<T>();
        if (window?.sceneObject == null) window = WndMgr.AddProxy<T>();
        if (!window.Showed) window.Show();
        return window;
    }

    protected override void OnInit() => IsScreenSpaceCamera = false;
}
