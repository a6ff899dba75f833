namespace UI;

/// <summary>Button that opens the rallies. Shows the number of line-ups in one of the rallies, and the number of rallies.</summary>
public sealed class UIRallyTroopTips
{
    SceneObject? root;
    Text countTxt = null!, redNumTxt = null!;
    SceneObject redNumRoot = null!;
    string? eventName;
    int news;

    /// <summary>Whether the button is hidden while there are no rallies.</summary>
    bool hidesWithoutRallies;

    /// <summary>
    /// Whether this is the button on the main screen. If so, the red dot only counts rallies, and hiding the button also hides the bar
    /// around it, unless others are visible there. On other buttons, the dot also counts the alliance's ongoing battles against players.
    /// </summary>
    public bool isMainBtn;

    public bool Visable => root.Alive is { Active: true };

    public int GetShowRedNum => redNumRoot.Alive is { Active: true } ? news : 0;

    /// <param name="listener">Name under which the button registers for events. Must be unique for each button.</param>
    /// <param name="hide">Whether the button is hidden while there are no rallies.</param>
    public void Init(SceneObject? button, string listener, bool hide)
    {
        if (button == null) return;

        root = button;
        eventName = listener;
        hidesWithoutRallies = hide;
        countTxt = button.Get<Text>("Text");
        redNumRoot = button.Child("redPoint");
        redNumTxt = button.Get<Text>("redPoint/Num");
        button.OnClick(() => PopupManager.I.ShowLayer<UIRallyList>(), unless: () => MenuOepnUtils.RallyLockReason);
        EventMgr.RegisterEvent(TEventType.AllianceRallyDataUpdate, OnRalliesChanged, listener);
        Refresh();
    }

    public void Refresh()
    {
        if (root == null) return;

        var rallies = RallyGameData.I.GetAllRally();
        if (hidesWithoutRallies) SetVisable(rallies.Count > 0);

        // Prefer a rally that is still gathering troops.
        var shown = rallies.Find(rally => rally.rallyState == RallyStateReady) ?? rallies.FirstOrDefault();
        int places = TableSet.MaxRallyLineups;
        countTxt.SceneObject.Active = shown != null || !hidesWithoutRallies;
        countTxt.Value = shown == null ? LocalizationMgr.Get("UNION_main_union_war") : $"{Math.Min(shown.troops.Count, places)}/{places}";

        news = isMainBtn ? rallies.Count : RallyGameData.I.CountWars();
        redNumRoot.Active = news > 0;
        redNumTxt.Value = $"{news}";
    }

    public void SetVisable(bool state)
    {
        if (root == null || root.Parent is not { } bar) return;

        if (state) bar.Active = true;
        root.Active = state;
        if (!state && isMainBtn && !bar.Children.Any(child => child.Active)) bar.Active = false;
    }

    public void ResetNull() => root = null;

    public void Dispose()
    {
        if (eventName != null) EventMgr.UnregisterEvent(TEventType.AllianceRallyDataUpdate, eventName);
        eventName = null;
    }

    void OnRalliesChanged()
    {
        Refresh();
        EventMgr.FireEvent(TEventType.RefreshMainUIRightSidebar);
    }
}
