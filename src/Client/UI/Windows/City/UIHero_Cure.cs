namespace UI;

public sealed class UIHero_CureParam : PopupData
{
    /// <summary>Index of the line-up.</summary>
    public int _index = -1;
}

/// <summary>A line-up recovering after a fight, with ways to speed this up: healing items, diamonds and, if available, adverts.</summary>
[Popup("Hero/UIHeroCure")]
public sealed class UIHero_Cure : HistoricPopup
{
    const int StandardItem = 21115001;

    [PopupField("Root/Slider")] Slider slider;
    [PopupField("Root/Slider/Text/curr")] Text percent;
    [PopupField("Root/Counting")] Text countdown;
    [PopupField("Root/ButtonGroup/TimingBtn")] SceneObject standardButton;
    [PopupField("Root/ButtonGroup/DiamondsBtn/curr")] Text diamondCost;
    [PopupField("Root/Grid")] HeroPowerCureWidget powerCureWidget;

    /// <summary>Whether the answer to a request to heal with an item or diamonds is pending.</summary>
    bool isWaiting;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Bubble;
    public override bool PopBackEnabled => true;

    static int AdvertGroup => AdShopGameData.I.GetGroupId(ShopLogicConfig.Power_AdID);

    int Index => ((UIHero_CureParam)Data!)._index;

    Lineup? LineUp => LineUpGameData.I.GetLineUpDataByIndex(Index);

    /// <summary>In milliseconds.</summary>
    long TimeLeft => Math.Max(0, (LineUp?.recoverTime ?? 0) - GameTime.Time);

    int DiamondCost => (int)MathF.Ceiling(MetaConfig.recoverVlaue * (TimeLeft / 1000));

    /// <summary>Opens the window for a line-up, or says that it has already recovered.</summary>
    public static void Open(Lineup? lineup)
    {
        if (lineup == null || lineup.recoverTime <= GameTime.Time)
            FloatTips.FloatKey("Troop_Recovery_Full_Tips");
        else
            PopupManager.I.ShowPanel<UIHero_Cure>(new UIHero_CureParam { _index = lineup.index });
    }

    protected override void OnLoad()
    {
        sceneObject.Child("CommonBG").OnClick(() => Close());
        standardButton.OnClick(
            () => UseItem(Index, StandardItem),
            unless: () => PlayerAssetsMgr.I.GetItemCountByID(StandardItem) > 0 ? null : "Troop_Recovery_Item_None");
        sceneObject.Child("Root/ButtonGroup/DiamondsBtn").OnClick(PayDiamonds);
    }

    protected override void OnShown()
    {
        isWaiting = false;
        Every(1, Tick);
        ShowItems();
        Tick();
    }

    protected override void OnHidden() => EventMgr.FireEvent(TEventType.OnCloseCureUI);

    [PopupEvent(TEventType.OnSwitchMainUI)]
    void OnTabChanged() => Close();

    [PopupEvent(TEventType.RefreshAssetAck)]
    [PopupEvent(TEventType.ShopModuleRefresh)]
    void ShowItems()
    {
        var healing = CH<CItem>.RawList().Where(row => row.Class == ConfigItemClass.item_heal);
        ItemData[] items = [.. healing.Select(row => new ItemData(row.Id, PlayerAssetsMgr.I.GetItemCountByID(row.Id)))];
        powerCureWidget.SetData(items, ChooseItem, AdShopGameData.I.GetAdGroupData(AdvertGroup), WatchAdvert);
    }

    [PopupEvent(TEventType.RefreshLineData)]
    void Tick()
    {
        if (LineUp is not { } lineup || TimeLeft == 0)
        {
            // The line-up's update arrives before the answer, which still has to show its toast.
            if (!isWaiting) Close();
            return;
        }

        slider.Value = (float)lineup.combatPower / lineup.combatPowerMax;
        percent.Value = FormattableString.Invariant($"{100 * slider.Value:f1}%");
        countdown.Value = UIStringUtils.SecondsToFormatTime((int)(TimeLeft / 1000), isHideHour: true);
        diamondCost.Value = $"{DiamondCost}";
        ShortageColor.Show(diamondCost, !PlayerAssetsMgr.I.HasDiamonds(DiamondCost));
    }

    /// <summary>Uses a healing item. Asks first if part of its effect would be wasted.</summary>
    void ChooseItem(int itemId)
    {
        if (isWaiting) return;

        int index = Index;
        float seconds = CH<CItem>.I(itemId)?.CategoryParamEffect(0)?.Val ?? 0;
        if (TimeLeft / 1000 >= seconds)
        {
            UseItem(index, itemId);
        }
        else
        {
            UIHelper.OpenConfirmPop(
                () => UseItem(index, itemId), title: LocalizationMgr.Get("MAIL_mail_pop_up_title"),
                content: LocalizationMgr.Get("Troop_Recovery_Item_UseTips"));
        }
    }

    void UseItem(int index, int itemId)
    {
        if (isWaiting) return;

        // The line-up may have recovered while the question was open, which also closes this window.
        if (LineUpGameData.I.GetLineUpDataByIndex(index) is not { } lineup || lineup.recoverTime <= GameTime.Time)
        {
            FloatTips.FloatKey("Troop_Recovery_Full_Tips");
            return;
        }

        isWaiting = true;
        PlayerAssetsMgr.I.UseItem(new UseItem { CfgID = itemId, count = 1, customCtx = new() { ["index"] = $"{index}" } });
    }

    void PayDiamonds()
    {
        if (isWaiting) return;

        if (!PlayerAssetsMgr.I.HasDiamonds(DiamondCost))
        {
            ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND, DiamondCost);
            return;
        }

        isWaiting = true;
        MessageMgr.Send(new RePowerDiamondReq { index = Index });
    }

    void WatchAdvert()
    {
        if (isWaiting) return;

        int index = Index;
        AdTimingMgr.I.Play(
            AdTimingConst.PowerRecover, _ => AdShopMgr.I.BuyAdItem(ShopLogicConfig.Power_AdID, index), onAdPlayFailedAction: null,
            AdvertGroup, ShopLogicConfig.Power_AdID, index);
    }

    [PopupEvent(TEventType.RePowerAdvAck)]
    void OnAdvertWatched(RePowerAdvAck answer)
    {
        if (answer.errCode == ErrCodeSuccess)
            FloatTips.FloatKey("Troop_Recovery_Success_Tips");
        else if (answer.errCode is ErrCodeLineupRePowerAdvTime or ErrCodeLineupRePowerAdvCD)
            FloatTips.FloatErrcodeMsg(answer.errCode);
        Tick();
    }

    [PopupEvent(TEventType.RePowerDiamondAck)]
    void OnPaid(RePowerDiamondAck answer) => OnAnswer(answer.errCode);

    [PopupEvent(TEventType.UseRePowerItemAck)]
    void OnItemUsed(UseItemAck answer) => OnAnswer(answer.errCode);

    /// <summary>Stops waiting for an answer, which may have been lost with the connection.</summary>
    [PopupEvent(TEventType.ReconnectSuccess)]
    void OnReconnected() => isWaiting = false;

    /// <summary>Stops waiting for an answer, and tells the player if the line-up has recovered some power.</summary>
    void OnAnswer(ErrCode err)
    {
        if (isWaiting && err == ErrCodeSuccess) FloatTips.FloatKey("Troop_Recovery_Success_Tips");
        isWaiting = false;
        Tick();
    }
}

/// <summary>The healing items, preceded by an advert if any are available. Clicking one uses it.</summary>
public sealed class HeroPowerCureWidget(SceneObject root) : UIWidgetBase(root)
{
    PowerCureItemWidget[] powerCureList = [];

    public void SetData(IReadOnlyList<ItemData> items, Action<int> use, AdShopData? adverts, Action watch)
    {
        if (adverts != null) powerCureList[0].SetAdvert(adverts, watch);
        var slots = powerCureList.Skip(adverts == null ? 0 : 1);
        UIHelper.FillSlots(slots, items, (slot, item) => slot.SetData(item, use));
    }

    protected override void OnInit() => powerCureList = [.. rootObj.Children.Select(slot => new PowerCureItemWidget(slot))];
}

public sealed class PowerCureItemWidget(SceneObject? root) : ItemNewWidget(root)
{
    public void SetAdvert(AdShopData adverts, Action watch)
    {
        SetRootVisible(true);
        Reset();
        UIHelper.SetImage(icon, "ui/play");
        SetCount($"({adverts.limit}/{adverts.GetMaxAdCount()})", needX: false);
        SetDesc(LocalizationMgr.Get("item_heal_name_21115003"));
        rootObj.OnClick(watch);
    }

    public void SetData(ItemData item, Action<int> use)
    {
        SetData(item);
        SetCount($"{item.Count}");
        SetDesc(item.GetShowTopName());
        rootObj.OnClick(() =>
        {
            if (item.Count > 0)
                use(item.ConfigID);
            else
                FloatTips.FloatKey("Map_Teleport_Noitem");
        });
    }
}
