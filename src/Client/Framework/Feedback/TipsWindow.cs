namespace UI;

/// <summary>
/// What toasts and banners share: they lie over everything, take no touches, and are there the moment they are asked for.
/// </summary>
public abstract class TipsWindow : UIBase
{
    public override ESortingOrder SortingOrder => ESortingOrder.FloatTips;

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    public override bool UseDefaultUIRoot => false;

    public override bool SyncLoad => true;

    /// <summary>Each is shown once, and mustn't go when the player is led to another tab.</summary>
    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted | WindowTraits.StaysUp;

    /// <summary>The one window of that class, shown; it is made at its first use and after a restart.</summary>
    public static T Get<T>() where T : TipsWindow, new()
    {
        var window = WndMgr.GetProxy<T>();
        if (window?.sceneObject == null) window = WndMgr.AddProxy<T>();
        if (!window.Showed) window.Show();
        return window;
    }

    protected override void OnInit() => IsScreenSpaceCamera = false;
}
