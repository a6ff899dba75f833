namespace UI;

/// <summary>The tasks of the King's Road event, by day and group.</summary>
public sealed class UIActivityKingRoad(SceneObject root) : UIActivityModule<ActivityKingRoadModule>(root)
{
    const int Days = 5;
    const int GroupCount = 3;

    /// <summary>Class of the tasks that count gathered resources.</summary>
    const int Gathering = 505;

    /// <summary>Item that represents the points for the chest on the banner.</summary>
    const int RoadPoint = 5000001;

    [PopupField("UIActivityCommonTask")] SceneObject lists;

    List<UIActivityKingRoadDayItem> dayItems = null!, daySubItems = null!;

    /// <summary>The selected day and group, from 1.</summary>
    int curParentTabId = 1, curSubTabId = 1;

    /// <summary>Day for which <see cref="UpdateSecond"/> last requested the tasks.</summary>
    int requestedDay;

    public override void UpdateSecond()
    {
        int day = 1 + (int)((GameTime.Time - ActivityData.Brief.StartTime) / TimeSpan.MillisecondsPerDay);
        if (day <= data.curDay || day > Days || day == requestedDay) return;

        requestedDay = day;
        Data.ReqActvInfo(ActId);
    }

    protected override void OnInit()
    {
        dayItems = [.. Enumerable.Range(1, Days)
            .Select(day => new UIActivityKingRoadDayItem(rootObj.Child($"Top/Tab1/View/Content/tab{day}"), day, OnDaySelected))];
        daySubItems = [.. Enumerable.Range(1, GroupCount)
            .Select(group => new UIActivityKingRoadDayItem(rootObj.Child($"Top/Tab2/View/Content/tab{group}"), group, OnGroupSelected))];
    }

    /// <summary>Whether the button claims something. The pay button does if it has no diamond icon, which means a free gift.</summary>
    protected override bool IsClaimButton(SceneObject button)
    {
        bool isFreeGift = button.Name == "PayBtn" && !button.Child("Icon").Active;
        return isFreeGift || base.IsClaimButton(button);
    }

    protected override void OnArranged() => OnRefresh();

    protected override void OnOpened()
    {
        bool wantsSecond = ActivityMgr.I.OpenKingTreasureSecondDayPageMark;
        ActivityMgr.I.OpenKingTreasureSecondDayPageMark = false;
        curParentTabId = wantsSecond ? Math.Min(2, data.curDay) : data.curDay;
        curSubTabId = 1;
    }

    protected override void OnRefresh()
    {
        ShowDays();
        ShowGroups();
    }

    void ShowDays()
    {
        foreach (var item in dayItems)
        {
            var groups = data.GetCalendarStageCfgByStage(item.Number);
            var quests = groups.SelectMany(group => data.GetStageData(group.stageID2));
            string? nameKey = groups.FirstOrDefault()?.ActvCommanderStageName1;
            item.Show(nameKey, quests, data, IsOpen(item.Number), isChosen: item.Number == curParentTabId);
        }
    }

    /// <summary>Shows the selected group of the day. A wide page shows all groups side by side, below their names.</summary>
    void ShowGroups()
    {
        bool showsAll = Columns.IsBroad(rootObj);
        var today = data.GetCalendarStageCfgByStage(curParentTabId);
        foreach (var item in daySubItems)
        {
            string? nameKey = today.ElementAtOrDefault(item.Number - 1)?.ActvCommanderStageName2;
            item.Show(nameKey, QuestsOf(item.Number), data, isOpen: true, showsAll || item.Number == curSubTabId);
        }

        foreach (var (index, list) in lists.Children.Index())
        {
            list.Active = index == 0 || showsAll;
            if (list.Active) FillList(list.Get<CardList>(), QuestsOf(showsAll ? index + 1 : curSubTabId));
        }

        IEnumerable<CalendarQuest> QuestsOf(int group) => data.GetStageData(today.ElementAtOrDefault(group - 1)?.stageID2 ?? 0);
    }

    [PopupEvent(TEventType.ActvCalQuestRewardAck)]
    [PopupEvent(TEventType.ActvCalQuestExchangeItemsAck)]
    [PopupEvent(TEventType.ActvCalChestRewardAck)]
    void OnClaimed(List<TypIDVal> rewards, long actId)
    {
        if (actId == ActId) ShowRewards(rewards);
    }

    bool IsOpen(int day) => day <= data.curDay || ActivityMgr.AreAllDaysOpen;

    /// <summary>Shows a day, or says when it opens.</summary>
    void OnDaySelected(int day)
    {
        if (!IsOpen(day))
        {
            long startTime = ActivityData.Brief.StartTime + (day - 1) * TimeSpan.MillisecondsPerDay;
            FloatTips.FloatMsg(MenuOepnUtils.WaitText(startTime - GameTime.Time));
        }
        else if (day != curParentTabId)
        {
            curParentTabId = day;
            curSubTabId = 1;
        }

        OnRefresh();
    }

    void OnGroupSelected(int group)
    {
        curSubTabId = group;
        OnRefresh();
    }

    void FillList(CardList list, IEnumerable<CalendarQuest> quests)
    {
        CalendarQuest[] inOrder = [.. quests
            .OrderBy(quest => quest.state.Order)
            .ThenBy(quest => data.GetCalendarQuestCfg(quest.cfgID)!.displayID)];
        list.SetRows(inOrder, FillTask, resetPos: false);
    }

    void FillTask(SceneObject row, CalendarQuest quest)
    {
        var cfg = data.GetCalendarQuestCfg(quest.cfgID)!;

        Func<long, string> write = cfg.classID == Gathering ? UIStringUtils.ExchangeCostValue : number => $"{number}";
        string done = write(Math.Min(quest.score, cfg.count));
        string count = write(cfg.count);
        string task = LocalizationMgr.Format(cfg.QuestDes, [count, .. cfg.@params]);

        var line = new EventTaskLine(row.Child("Item"));
        line.Show(task, done, count, quest.state, RewardsOf(cfg), marksRest: true);
        line.OnGo(() => TaskUtils.GoTo(TaskTypeOf(cfg.classID)));
        line.OnClaim(_ => Data.ReqActvCalQuestReward(ActId, quest.cfgID));
        ShowPrice(row.Child("Item"), quest, cfg);
        if (cfg.IsDiamondPayingQuest || ActivityData.Brief.CurrentState == ActivityState.End) line.HideGoButton();
    }

    static List<TypIDVal> RewardsOf(CalendarQuestCfg cfg)
    {
        List<TypIDVal> rewards = cfg.IsDiamondPayingQuest
            ? GameUtils.ConvertType(CH<CReward>.I(cfg.exchangeRewardId)?.View ?? [])
            : [.. cfg.rewards];
        if (cfg.point > 0) rewards.Add(new TypIDVal { typ = AssetType.Item, ID = RoadPoint, val = cfg.point });
        return rewards;
    }

    void ShowPrice(SceneObject line, CalendarQuest quest, CalendarQuestCfg cfg)
    {
        var payBtn = line.Child("PayBtn");
        payBtn.Active = cfg.IsDiamondPayingQuest && quest.state == QuestStateGoOn;
        line.Child("Num").Active = !cfg.IsDiamondPayingQuest;
        if (!payBtn.Active) return;

        payBtn.Child("Icon").Active = cfg.currentPrice > 0;
        var price = payBtn.Get<Text>("TextLowPrice");
        price.Value = cfg.currentPrice == 0 ? LocalizationMgr.Get("Shop_Btn_1") : $"{cfg.currentPrice}";
        ShortageColor.Show(price, () => !PlayerAssetsMgr.I.HasDiamonds(cfg.currentPrice));
        payBtn.Get<Text>("HighPriceBg/TextHighPrice").Value = $"{cfg.originalPrice}";
        payBtn.Child("HighPriceBg").Active = cfg.originalPrice > cfg.currentPrice;

        // Block clicks until the answer arrives: the next row may have moved to where the free gift was.
        payBtn.OnClick(
            () => UIHelper.CostGoldToDo(() => Data.ReqActvDiamondPaying(ActId, quest.cfgID), cfg.currentPrice, openComfirmBtn: true),
            unless: Reason.WhilePending<ActvCalQuestExchangeItemsAck>);
    }

    /// <summary>Maps the event's task classes to the task types that the client can navigate to.</summary>
    static int TaskTypeOf(int classID) => classID switch
    {
        201 or 801 => 202,
        101 or 205 or 206 or 207 or 301 or 302 or 304 or 305 or 401 or 402 or 504 or 505 or 506 or 507 or 508 or 602 or 2001 => classID,
        406 => 2008,
        407 => 2009,
        501 or 502 or 701 => 502,
        510 => 505,
        710 => 712,
        11 or 711 or 802 => 9999,
        _ => 2003,
    };
}

/// <summary>Tab for a day, or for a group within it.</summary>
public sealed class UIActivityKingRoadDayItem : UIWidgetBase
{
    [PopupField("On")] SceneObject on;
    [PopupField("Off")] SceneObject off;
    [PopupField("On/Text")] Text onText;
    [PopupField("Off/TextOff")] Text offText;
    [PopupField("Red/BG1")] SceneObject redNumRoot;
    [PopupField("Lock")] SceneObject lockState;
    [PopupField("Check")] SceneObject finishState;

    public UIActivityKingRoadDayItem(SceneObject tab, int number, Action<int> choose) : base(tab)
    {
        Number = number;
        tab.Get<SkelnTab>().AddTabClickEvent(() => choose(number));
    }

    public int Number { get; }

    /// <param name="nameKey">Null if the day or group doesn't exist.</param>
    public void Show(string? nameKey, IEnumerable<CalendarQuest> quests, ActivityKingRoadModule road, bool isOpen, bool isChosen)
    {
        rootObj.Active = nameKey != null;
        if (nameKey == null) return;

        var all = quests.ToList();
        bool isDone = all is not [] && all.TrueForAll(quest => quest.state == QuestStateReward);
        rootObj.Get<SkelnTab>().On = isChosen;
        on.Active = isChosen;
        off.Active = !isChosen;
        lockState.Active = !isOpen;
        finishState.Active = isDone;
        redNumRoot.Active = isOpen && all.Exists(road.IsFinished);

        string caption = isDone ? "" : LocalizationMgr.Format(nameKey, Number);
        onText.Value = caption;
        offText.Value = caption;
    }
}
