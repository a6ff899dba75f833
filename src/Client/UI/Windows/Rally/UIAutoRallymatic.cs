namespace UI;

/// <summary>
/// Lets the strongest line-up at home join the alliance's rallies automatically, for a few hours and only against the selected targets.
/// </summary>
[Popup("Mass/New/UIMassAutomatic")]
public sealed class UIAutoRallymatic : BasePopup
{
    /// <summary>Text keys of the target types, in display order.</summary>
    static readonly string[] monsters = ["Rally_Monster_Name", "Nest_Guard_text_1", "Summoned_monsters"];

    [PopupField("Root/Button")] SceneObject toggleButton;
    [PopupField("Root/Button/green")] SceneObject doingGa;
    [PopupField("Root/Button/Text")] Text btnText;
    [PopupField("Root/Rank/Text")] Text rankText;
    [PopupField("Root/Time/Text")] TimeUpdateText endTime;
    [PopupField("Root/Type/Grid")] UIGrid typeGrid;

    public override bool PopBackEnabled => true;

    static RallyGameData Rallies => RallyGameData.I;

    /// <summary>The selected target types, in display order.</summary>
    static List<int> Chosen => [.. MetaConfig.OfflineRallyType.Where(type => Rallies.rallyStates[type])];

    protected override void OnStart() => toggleButton.OnClick(() =>
    {
        if (Rallies.RallyAutoStatus == null) return;

        if (Rallies.IsAutoRallying)
            Send(enable: false);
        else if (Chosen is [])
            FloatTips.FloatKey("Rally_Auto_no_kind");
        else
            Send(enable: true);
    });

    protected override void OnOpenStart()
    {
        MessageMgr.Send(new RallyAutoPanelReq());
        OnStatusChanged();

        // The automatic rallies may end while the window is open.
        Every(1, () =>
        {
            if (doingGa.Active != Rallies.IsAutoRallying) RefreshData();
        });
    }

    [PopupEvent(TEventType.AutoRallyInfoRefresh)]
    void OnStatusChanged()
    {
        if (Rallies is { RallyAutoStatus: not null, IsAutoRallying: false } && !Rallies.rallyStates.ContainsValue(true)) SelectAll();
        RefreshData();
    }

    static void SelectAll()
    {
        foreach (int type in MetaConfig.OfflineRallyType) Rallies.rallyStates[type] = true;
    }

    void RefreshData()
    {
        bool isRunning = Rallies.IsAutoRallying;
        doingGa.Active = isRunning;
        btnText.Value = LocalizationMgr.Get(isRunning ? "Rally_Opening" : "Rally_Open");
        btnText.Color = Theme.Color(isRunning ? "cream" : "ink");
        if (Rallies.RallyAutoStatus is not { } status) return;

        rankText.Value = $"{Math.Max(1, status.rank)}";
        var duration = TimeSpan.FromHours(MetaConfig.AutomaticRallyEffectiveTime);
        string wholeText = UIStringUtils.CommonFormatTime((long)duration.TotalMilliseconds);
        endTime.InitEndTime(isRunning ? status.endingTime : 0, defaultText: wholeText);
        ShowKinds();
    }

    void ShowKinds()
    {
        typeGrid.Clear();
        foreach (var (place, type) in MetaConfig.OfflineRallyType.Index())
        {
            var tab = typeGrid.AddItem<SkelnTab>();
            tab.On = Rallies.rallyStates.GetValueOrDefault(type);
            tab.SceneObject.Get<Text>("Text").Value = LocalizationMgr.Get(monsters[place]);
            tab.onTabClick = (clicked, _) => Choose(type, clicked.On);
        }
    }

    /// <summary>
    /// Selects or deselects a target type. Stops the automatic rallies, which the player can then restart with the new selection.
    /// </summary>
    static void Choose(int type, bool isChosen)
    {
        Rallies.rallyStates[type] = isChosen;
        if (Rallies.IsAutoRallying) Send(enable: false);
    }

    static void Send(bool enable) => MessageMgr.SendOnce(new RallyAutoUpdateReq { enable = enable, targetTypes = Chosen });
}
