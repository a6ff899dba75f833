namespace UI;

/// <summary>The alliance's rallies, and on a second page the battles that go on.</summary>
[Beside(typeof(UIChat))]
[ClosesAt(TEventType.AllianceExiting)]
[Popup("Mass/New/UIMassList", Level = UIWidgetType.WT_Layer)]
public sealed class UIRallyList : HistoricPopupLayer
{
    const int MonsterSearch = 2, SecondsBetweenQuestions = 10;

    [PopupField("Root/NoneTips")] Text noneTips;
    [PopupField("Root/NoBattles")] SceneObject noBattles;
    [PopupField("Root/Tab/tabs/tab1")] SkelnTab tab1;
    [PopupField("Root/AutomaticBtn")] AutoRallyButton autoRally;
    [PopupField("Root/MassList1")] ScrollViewPro battleListScroll;
    [PopupField("Root/BattleReport")] ScrollViewPro battleHistoryScroll;

    readonly Dictionary<SceneObject, UIRallyListItem> items = [];
    List<RallyBattleItemData> battleItemDatas = [];

    public override bool PopBackEnabled => true;

    public override bool IsSeeThrough => Screen.IsWide;

    protected override void OnLoad()
    {
        noneTips.Value = LocalizationMgr.Get("Alliance_Auto_Rally_Guide");
        sceneObject.Child("Root/NoneTips/CommonBtn").OnClick(() => PopupManager.I.ShowPanel<UIAutoRallymatic>());
        sceneObject.Child("Root/RecordBtn").OnClick(() => PopupManager.I.ShowPanel<UIRallyListBattleRecordPanel>());
        sceneObject.Child("Root/MassBtn").OnClick(() =>
        {
            Hide();
            TaskUtils.JumpToWorld(MonsterSearch, -1);
        });
        tab1.Changed += _ => ShowWhetherEmpty();
    }

    protected override void OnShown()
    {
        tab1.On = true;
        RallyGameData.I.RequestRallyList();
        AllianceWarRecordGameData.I.ReqPvpInfo();
        if (RallyTargets.CanRallyByItself) MessageMgr.Send(new RallyAutoPanelReq());
        ShowRallies();
        ShowBattles();
        battleListScroll.tweenToIndex(0);
        battleHistoryScroll.tweenToIndex(0);
        int seconds = 0;
        Every(1, () =>
        {
            foreach (var item in items.Values) item.RefreshTime();

            // Nobody tells when a battle begins or ends.
            if (++seconds % SecondsBetweenQuestions == 0) AllianceWarRecordGameData.I.ReqPvpInfo();
        });
    }

    [PopupEvent(TEventType.AllianceRallyDataUpdate)]
    void ShowRallies()
    {
        battleItemDatas = [.. RallyGameData.I.GetAllRally().Select(rally => new RallyBattleItemData(rally)).Order()];
        battleListScroll.SetRows(battleItemDatas, (cell, battle) => FillRally(cell, battle.data), resetPos: false);
        ShowWhetherEmpty();
    }

    [PopupEvent(TEventType.PvpInfoAck)]
    void ShowBattles()
    {
        var battles = AllianceWarRecordGameData.I.GoingOn();
        battleHistoryScroll.SetRows(battles,
            (cell, battle) => cell.Get<UIRallyBattleHistoryItem>("item").RefreshData(battle.ToRecord()), resetPos: false);
        ShowWhetherEmpty();
    }

    void ShowWhetherEmpty()
    {
        noneTips.SceneObject.Active = tab1.On && battleItemDatas.Count == 0;
        noBattles.Active = !tab1.On && AllianceWarRecordGameData.I.GoingOn() is [];
    }

    void FillRally(SceneObject cell, Rally rally)
    {
        if (!items.TryGetValue(cell, out var item)) items[cell] = item = cell.Get<UIRallyListItem>("Item");
        item.RefreshTroop(rally);
    }
}

/// <summary>A rally in the list: its target, who has joined, how strong they are together and how long it waits.</summary>
public sealed class UIRallyListItem : SkelnLoopListViewItem
{
    const int Places = 5;

    readonly List<UIRallyListPlayerItem> uiGaterPlayerItems = [];
    Rally troopData = new();

    /// <summary>The newest record; the last one once the rally is over.</summary>
    public Rally TroopData => troopData = RallyGameData.I.GetRallyInfo(troopData.rallyTroopID) ?? troopData;

    protected override void OnCreate()
    {
        base.OnCreate();
        SceneObject.Child("Button").OnClick(() => Open(RallyTroopTabs.Troop));
        for (int place = 1; place <= Places; place++)
        {
            var slot = SceneObject.Child($"PlayerInfo/Group/Item{place}");
            slot.Child("Add").OnClick(() => Open(RallyTroopTabs.Troop));
            uiGaterPlayerItems.Add(new(slot));
        }
        foreach (string picture in (string[])["Paint", "CityPaint", "Guard_head", "SummonPaint"])
            SceneObject.Child($"LeftInfo/{picture}").OnClick(() => Open(RallyTroopTabs.Reward));
    }

    public void RefreshTroop(Rally rally)
    {
        troopData = rally;
        foreach (var (place, slot) in uiGaterPlayerItems.Index())
            slot.Refresh(rally.troops.ElementAtOrDefault(place));

        long power = rally.troops.Sum(troop => troop.combatPower);
        SceneObject.Get<Text>("Power/Text").Value = ResourceUtils.GetResourceShowStr(power);
        SceneObject.Get<Text>("PlayerInfo/TeamName").Value =
            LocalizationMgr.Format("Rally_Initiator_team", UIHelper.PlainName(rally.LeaderName));
        ShowDistance(rally);
        ShowButton(rally);
        ShowTarget(rally, power);
        RefreshTime();
    }

    public void RefreshTime()
    {
        var rally = TroopData;
        long left = Math.Max(0, rally.EndTime - GameTime.Time);
        SceneObject.Get<Text>("Time/TimeText").Value = UIHelper.GetFormatTime(left);

        var (key, color) = StateOf(rally);
        var state = SceneObject.Get<Text>("PlayerInfo/TeamName/State");
        state.Value = key == "" ? "" : $"[{LocalizationMgr.Get(key)}]";
        state.Color = color;
    }

    static (string Key, Color Color) StateOf(Rally rally) => rally.rallyState switch
    {
        RallyStateReady when rally.troops.Count >= Places => ("Rally_Status_Wait_Go", ColorConst.HERO_BLUE_TEXT),
        RallyStateIdle or RallyStateReady => ("UNION_status_rallying", ColorConst.HERO_ORANGE_TEXT),
        RallyStateWaiting => ("UNION_status_waiting", ColorConst.HERO_BLUE_TEXT),
        RallyStateMarching => ("UNION_status_marching", ColorConst.HERO_BLUE_TEXT),
        RallyStateBattling => ("UNION_status_fighting", ColorConst.HERO_BLUE_TEXT),
        _ => ("", ColorConst.HERO_BLUE_TEXT),
    };

    void Open(RallyTroopTabs tab) => PopupManager.I.ShowPanel<UIRallyTroop>(new UIRallyTroopData { tab = tab, rally = TroopData });

    /// <summary>How long the player's troops would need to get there.</summary>
    void ShowDistance(Rally rally)
    {
        var distance = SceneObject.Get<Text>("PlayerInfo/Distance");
        var city = LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID);
        bool isShown = city != null && !rally.IsPlayerSelf;
        distance.SceneObject.Parent!.Active = isShown;
        if (isShown)
            distance.Value = SCommon.Seconds2HMS(MarchUtils.GetMarchTime(false, MarchUtils.GetMarchLineLength(city, rally.RallyPosition)));
    }

    void ShowButton(Rally rally)
    {
        bool hasJoined = rally.IsPlayerSelfJoined;
        bool isFull = rally.troops.Count >= Places;
        bool isLate = rally.IsClosed;
        SceneObject.Child("Button/Blue").Active = hasJoined;
        SceneObject.Child("Button/Disable").Active = !hasJoined && (isFull || isLate);
        var label = SceneObject.Get<Text>("Button/Text");
        label.SceneObject.Active = !hasJoined;
        label.Value = LocalizationMgr.Get(isLate ? StateOf(rally).Key : isFull ? "Rally_Full_Btn" : "Rally_Message_Btn");
    }

    void ShowTarget(Rally rally, long power)
    {
        var target = RallyTarget.Of(rally);
        var monster = rally.TargetDetail?.NpcTroop;
        var kind = monster?.Type;
        SceneObject.Child("LeftInfo/CityPaint").Active = monster == null;
        if (target.Picture != 0)
            UIHelper.SetImage(SceneObject.Get<Image>("LeftInfo/CityPaint/Icon"), target.Picture, "AllianceWar");
        else
            UIHelper.SetImage(SceneObject.Get<Image>("LeftInfo/CityPaint/Icon"), "building/castle_2");
        bool isSpecial = kind is Cfg.NpcType.DragonBossGuard or Cfg.NpcType.SummonBoss;
        ShowMonster("Guard_head", NpcType.DragonBossGuard);
        ShowMonster("SummonPaint", NpcType.SummonBoss);
        SceneObject.Child("LeftInfo/Paint").Active = monster != null && !isSpecial;

        var name = SceneObject.Get<Text>("LeftInfo/Name");
        name.Color = kind == NpcType.SummonBoss ? UIHelper.GetColorByQuality(monster!.Level, true) : Color.White;
        name.Value = isSpecial ? target.Name : target.Title;

        var state = SceneObject.Get<Text>("Power/Text/State");
        long strength = monster?.combatPower ?? rally.TargetDetail?.CentralCity?.power ?? 0;
        state.Value = strength == 0 ? "" : power >= strength
            ? $"<color=#24F8E2>{LocalizationMgr.Get("MAP_power_compare_5")}</color>"
            : UIHelper.Colored(LocalizationMgr.Get("MAP_power_compare_0"), "loss");

        if (rally.TargetDetail is { } there)
            SceneObject.Get<PosText>("LeftInfo/Coordinate/Line/Text").InitData((int)there.Position.X, (int)there.Position.Z);

        void ShowMonster(string picture, NpcType ofKind)
        {
            SceneObject.Child($"LeftInfo/{picture}").Active = kind == ofKind;
            if (kind == ofKind)
            {
                UIHelper.SetImage(
                    SceneObject.Get<Image>($"LeftInfo/{picture}/Icon"), CH<CR8NpcTroopClass>.I(monster!.npcTroopID)?.DisplayKey ?? 0);
            }
        }
    }
}

/// <summary>A member's head in the list. A tap shows who it is, unless it is the player himself.</summary>
public sealed class UIRallyListPlayerItem
{
    readonly SceneObject heroRoot, plus;
    readonly PlayerIconWidget playerIcon;

    public UIRallyListPlayerItem(SceneObject root)
    {
        (heroRoot, plus) = (root.Child("Head"), root.Child("Add"));
        playerIcon = new(root.Child("Head/Head_q5"));
        playerIcon.AddListener(EventTriggerType.Click, (_, _) => ShowProfile(Troop));
    }

    public RallyTroopDetail? Troop { get; private set; }

    public bool IsHaveHero => heroRoot.Active;

    public void Refresh(RallyTroopDetail? troop)
    {
        Troop = troop;
        heroRoot.Active = troop != null;
        plus.Active = troop == null;
        playerIcon.InitData(troop?.pHead);
    }

    public static void ShowProfile(RallyTroopDetail? troop)
    {
        if (troop != null && troop.ownerID != LPlayer.I.PlayerID)
            UIOtherPlayerData.Open(troop.ownerID, overPanels: true);
    }
}
