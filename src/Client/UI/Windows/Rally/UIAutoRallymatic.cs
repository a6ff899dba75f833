namespace UI;

/// <summary>
/// Lets the strongest line-up at home join the alliance's rallies by itself, for some hours and against the chosen kinds.
/// </summary>
[Popup("Mass/New/UIMassAutomatic")]
public sealed class UIAutoRallymatic : BasePopup
{
    /// <summary>The names of the kinds that can be chosen, in their order.</summary>
    static readonly string[] monsters = ["Rally_Monster_Name", "Nest_Guard_text_1", "Summoned_monsters"];

    [PopupField("Root/Button")] SceneObject resetTimeBtn;
    [PopupField("Root/Button/green")] SceneObject doingGa;
    [PopupField("Root/Button/Text")] Text btnText;
    [PopupField("Root/Rank/Text")] Text rankText;
    [PopupField("Root/Time/Text")] TimeUpdateText endTime;
    [PopupField("Root/Type/Grid")] UIGrid typeGrid;

    public override bool PopBackEnabled => true;

    static RallyGameData Rallies => RallyGameData.I;

    protected override void OnStart()
    {
        resetTimeBtn.OnClick(() =>
        {
            if (Rallies.RallyAutoStatus != null) Send(enable: !Rallies.IsAutoRallying);
        });
    }

    protected override void OnOpenStart()
    {
        MessageMgr.Send(new RallyAutoPanelReq());
        RefreshData();

        // Their time may run out before the player's eyes.
        Every(1, () =>
        {
            if (doingGa.Active != Rallies.IsAutoRallying) RefreshData();
        });
    }

    [PopupEvent(TEventType.AutoRallyInfoRefresh)]
    void RefreshData()
    {
        bool isRunning = Rallies.IsAutoRallying;
        doingGa.Active = isRunning;
        btnText.Value = LocalizationMgr.Get(isRunning ? "Rally_Opening" : "Rally_Open");
        btnText.Color = Theme.Color(isRunning ? "cream" : "ink");
        if (Rallies.RallyAutoStatus is not { } status) return;

        rankText.Value = $"{Math.Max(1, status.rank)}";
        var whole = TimeSpan.FromHours(MetaConfig.AutomaticRallyEffectiveTime);
        string wholeText = UIStringUtils.CommonFormatTime((long)whole.TotalMilliseconds);
        endTime.InitEndTime(isRunning ? status.endingTime : 0, defaultText: wholeText);
        ChooseAllAtFirst();
        ShowKinds();
    }

    /// <summary>Chooses all kinds for a player who hasn't chosen any.</summary>
    static void ChooseAllAtFirst()
    {
        var chosen = Rallies.rallyStates;
        if (Rallies.IsAutoRallying || chosen.ContainsValue(true)) return;

        foreach (int type in MetaConfig.OfflineRallyType) chosen[type] = true;
    }

    void ShowKinds()
    {
        typeGrid.Clear();
        foreach (var (place, type) in MetaConfig.OfflineRallyType.Index())
        {
            var tab = typeGrid.AddItem<SkelnTab>();
            tab.TabTag = $"{type}";
            tab.On = Rallies.rallyStates.GetValueOrDefault(type);
            tab.SceneObject.Get<Text>("Text").Value = LocalizationMgr.Get(monsters[place]);
            tab.onTabClick = OnKindClicked;
        }
    }

    /// <summary>Stops the rallies, since another choice of kinds needs another start.</summary>
    void OnKindClicked(SkelnTab tab, PointerData data)
    {
        if (Rallies.IsAutoRallying) Send(enable: false);
    }

    void Send(bool enable)
    {
        foreach (var tab in typeGrid.MList.Select(item => item.Get<SkelnTab>()))
            Rallies.rallyStates[int.Parse(tab.TabTag)] = tab.On;

        List<int> types = [.. MetaConfig.OfflineRallyType.Where(type => Rallies.rallyStates[type])];
        if (enable && types is [])
            FloatTips.FloatKey("Rally_Auto_no_kind");
        else
            MessageMgr.SendOnce(new RallyAutoUpdateReq { enable = enable, targetTypes = types });
    }
}
