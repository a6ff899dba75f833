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

    /// <summary>The chosen kinds, in their order.</summary>
    static List<int> Chosen => [.. MetaConfig.OfflineRallyType.Where(type => Rallies.rallyStates[type])];

    protected override void OnStart() => resetTimeBtn.OnClick(() =>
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
        OnStatus();

        // Their time may run out before the player's eyes.
        Every(1, () =>
        {
            if (doingGa.Active != Rallies.IsAutoRallying) RefreshData();
        });
    }

    [PopupEvent(TEventType.AutoRallyInfoRefresh)]
    void OnStatus()
    {
        if (Rallies is { RallyAutoStatus: not null, IsAutoRallying: false } && !Rallies.rallyStates.ContainsValue(true)) ChooseAll();
        RefreshData();
    }

    /// <summary>What a player who hasn't chosen any kind begins with.</summary>
    static void ChooseAll()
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
        var whole = TimeSpan.FromHours(MetaConfig.AutomaticRallyEffectiveTime);
        string wholeText = UIStringUtils.CommonFormatTime((long)whole.TotalMilliseconds);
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

    /// <summary>Stops the rallies, since another choice of kinds needs another start.</summary>
    static void Choose(int type, bool isChosen)
    {
        Rallies.rallyStates[type] = isChosen;
        if (Rallies.IsAutoRallying) Send(enable: false);
    }

    static void Send(bool enable) => MessageMgr.SendOnce(new RallyAutoUpdateReq { enable = enable, targetTypes = Chosen });
}
