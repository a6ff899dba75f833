namespace UI;

public sealed class UIPowerItemData : PopupData
{
    /// <summary>The item that gives what is to be refilled.</summary>
    public CItem? item;
}

/// <summary>The parts that the template of the refill names.</summary>
public sealed class UIPhysicalPower : Component
{
    public Text TextTitle, TextTime, TextProgress, TextDesc, TextCount, TextPrice;
    public Slider Progress;
    public Image Icon;
}

/// <summary>Refills stamina or rally horns: with the item that the player holds, or for diamonds.</summary>
[Popup("MainCity/UIPhysicalPower")]
public sealed class UIPhysicalPowerPop : HistoricPopup
{
    [PopupField("")] UIPhysicalPower parts;
    [PopupField("Root/Time")] SceneObject clock;
    [PopupField("Root/Sign")] Image sign;
    [PopupField("Root/Content/Right")] SceneObject advert;
    [PopupField("Root/Content/Left/Buttom/Advertising/Num/Icon")] SceneObject diamond;

    /// <summary>The item whose purchases the server has told. Until then nobody knows what the next one costs.</summary>
    int pricedItem;

    public override int PanelId { get; set; } = 35;
    public override bool PopBackEnabled => true;

    CItem Item => ((UIPowerItemData)InitData!).item!;

    /// <summary>The row of <see cref="CRecover"/> that grows.</summary>
    int Refilled => Item.CategoryParam.Effect[0].Id;

    long Held => PlayerAssetsMgr.I.GetItemCountByID(Item.Id);

    bool IsPriced => pricedItem == Item.Id;

    string? WhyNot => Held == 0 && IsPriced && !PhysicalPowerMgr.I.CanBuyPhysicalPower() ? "System_PowerBuy_Erro" : null;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Content/Left").OnClick(Refill, unless: () => WhyNot);
        advert.Child("BG").OnClick(() =>
            AdTimingMgr.I.Play("PhysicalPower", _ => AdShopMgr.I.BuyAdItem(ShopLogicConfig.Physical_AdID)));
    }

    protected override void OnPreShown()
    {
        parts.TextTitle.Value = PhysicalPowerMgr.I.GetTitle(Item.Id);
        UIHelper.SetImage(parts.Icon, Item.StandardIcon);
        UIHelper.SetImage(sign, CH<CRecover>.I(Refilled)?.DisplayKey ?? 0);

        AskForPrice();
        ShowOffer();
        ShowAdvert();
        ShowTime();
        Every(1, ShowTime);
    }

    /// <summary>Asks what the next one costs. The price rises with each purchase, and begins anew with the day.</summary>
    [PopupEvent(TEventType.DayBegun)]
    void AskForPrice()
    {
        int item = Item.Id;
        pricedItem = 0;
        PhysicalPowerMgr.I.GetPowerBuyNum(item, answer => OnPurchases(item, answer));
    }

    [PopupEvent(TEventType.UseItemAck)]
    [PopupEvent(TEventType.RefreshItemAck)]
    void ShowOffer()
    {
        var refill = PhysicalPowerMgr.I;
        parts.TextDesc.Value = string.Format(refill.GetDesc(Item.Id), Item.CategoryParam.Effect[0].Val);
        diamond.Active = Held == 0;
        parts.TextCount.Value =
            Held > 0 ? $"X {Held}"
            : IsPriced ? $"{Math.Max(0, refill.DataCount - refill.getBuyNum())}/{refill.DataCount}"
            : "";
        parts.TextPrice.Value =
            Held > 0 ? LocalizationMgr.Get("System_Aprecovery_Txet_3")
            : IsPriced ? $"{refill.GetPrice()}"
            : "";
        LackColor.Show(parts.TextPrice, () => Held == 0 && !PlayerAssetsMgr.I.HasDiamonds(refill.GetPrice()));
    }

    /// <summary>Shows the second way to a refill, an advert, where there are any.</summary>
    [PopupEvent(TEventType.ShopModuleRefresh)]
    void ShowAdvert()
    {
        var group = AdShopGameData.I.GetAdGroupData(AdShopGameData.I.GetGroupId(ShopLogicConfig.Physical_AdID));
        advert.Active = group != null;
        if (group == null) return;

        advert.Get<Text>("Title").Value = LocalizationMgr.Format("System_Aprecovery_Txet_2", MetaConfig.AddEnergy[0].Val);
        advert.Get<Text>("Num").Value = $"{group.GetAdLeftTime()}/{group.GetMaxAdCount()}";
        advert.Get<Text>("Buttom/Advertising/Num").Value = LocalizationMgr.Get("System_Aprecovery_Txet_4");
    }

    [PopupEvent(TEventType.RefreshRecoverAck)]
    void ShowTime()
    {
        PlayerAssetsMgr.I.GetShowItem(Refilled, out long current, out long most);
        parts.TextProgress.Value = $"{current}/{most}";
        parts.Progress.Value = most > 0 ? (float)current / most : 0;
        clock.Active = PlayerAssetsMgr.I.RestoreActionTotalTime > 0;
        parts.TextTime.Value = UIHelper.GetFormatTime(PlayerAssetsMgr.I.RestoreActionTotalTime);
    }

    /// <summary>Remembers what the next purchase costs, even if the window has been closed meanwhile.</summary>
    void OnPurchases(int item, object answer)
    {
        if (TimesIn(answer) is not { } times) return;

        PhysicalPowerMgr.I.setBuyNum(times, item);
        pricedItem = item;
        if (IsShow) ShowOffer();
    }

    static int? TimesIn(object answer) => answer switch
    {
        GetPhyPowerBuyAck { errCode: ErrCodeSuccess } stamina => stamina.Times,
        AddPhyPowerBuyAck { errCode: ErrCodeSuccess } stamina => stamina.Times,
        RallyHornBuyTimesAck horns => horns.times,
        RallyHornAddAck { err: ErrCodeSuccess } horns => horns.times,
        _ => null,
    };

    void Refill()
    {
        if (Held > 0)
        {
            PlayerAssetsMgr.I.UseItem(new ItemData(Item.Id, 1));
            return;
        }

        if (!IsPriced || PhysicalPowerMgr.IsBuying) return;

        int item = Item.Id;
        object? opening = Data;
        UIHelper.CostGoldToDo(Buy, PhysicalPowerMgr.I.GetPrice(), openComfirmBtn: true);

        void Buy() => PhysicalPowerMgr.I.PowerBuy(item, answer => OnBought(item, opening, answer));
    }

    /// <param name="opening">The data of the window when the player agreed. By now he may have closed it and opened it again.</param>
    void OnBought(int item, object? opening, object answer)
    {
        OnPurchases(item, answer);
        if (TimesIn(answer) != null) FloatTips.FloatKey("Gift_monthcard_tips_02");
        if (Data == opening) Close();
    }
}
