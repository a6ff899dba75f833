namespace UI;

public sealed class UIPowerItemData : PopupData
{
    /// <summary>An item that refills the required resource.</summary>
    public CItem? item;
}

/// <summary>Template references of the window.</summary>
public sealed class UIPhysicalPower : Component
{
    public Text TextTitle, TextTime, TextProgress, TextDesc, TextCount, TextPrice;
    public Slider Progress;
    public Image Icon;
}

/// <summary>Refills stamina or rally horns, with an item from the player's bag or for diamonds.</summary>
[Popup("MainCity/UIPhysicalPower")]
public sealed class UIPhysicalPowerPop : HistoricPopup
{
    [PopupField("")] UIPhysicalPower parts;
    [PopupField("Root/Time")] SceneObject clock;
    [PopupField("Root/Sign")] Image sign;
    [PopupField("Root/Content/Right")] SceneObject advert;
    [PopupField("Root/Content/Left/Buttom/Advertising/Num/Icon")] SceneObject diamond;

    public override int PanelId { get; set; } = 35;
    public override bool PopBackEnabled => true;

    static PhysicalPowerMgr Refills => PhysicalPowerMgr.I;

    CItem Item => ((UIPowerItemData)InitData!).item!;

    /// <summary>Id of the <see cref="CRecover"/> row that is refilled.</summary>
    int RecoverRowId => Item.CategoryParam.Effect[0].Id;

    /// <summary>An item from the player's bag that refills the same resource; null if there is none.</summary>
    ItemData? Held => PlayerAssetsMgr.I.GetItemsGranting(AssetType.Recover, RecoverRowId).FirstOrDefault();

    bool IsPriceKnown => Refills.IsPriceKnown(Item.Id);

    string? BuyRefusal => Held == null && IsPriceKnown && !Refills.CanBuyPhysicalPower() ? "System_PowerBuy_Erro" : null;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Content/Left").OnClick(Refill, unless: () => BuyRefusal);
        advert.Child("BG").OnClick(() =>
            AdTimingMgr.I.Play("PhysicalPower", _ => AdShopMgr.I.BuyAdItem(ShopLogicConfig.Physical_AdID)));
    }

    protected override void OnPreShown()
    {
        parts.TextTitle.Value = Refills.GetTitle(Item.Id);
        UIHelper.SetImage(sign, CH<CRecover>.I(RecoverRowId)?.DisplayKey ?? 0);

        RequestPrice();
        ShowOffer();
        ShowAdvert();
        ShowTime();
        Every(1, ShowTime);
    }

    [PopupEvent(TEventType.DayStarted)]
    void RequestPrice() => Refills.GetPowerBuyNum(Item.Id, onReceived: OnPriceReceived);

    void OnPriceReceived()
    {
        if (IsShow) ShowOffer();
    }

    [PopupEvent(TEventType.UseItemAck)]
    [PopupEvent(TEventType.RefreshItemAck)]
    void ShowOffer()
    {
        var held = Held;
        var offered = held?.Cfg ?? Item;
        UIHelper.SetImage(parts.Icon, offered.StandardIcon);
        parts.TextDesc.Value = string.Format(Refills.GetDesc(Item.Id), offered.CategoryParam.Effect[0].Val);
        diamond.Active = held == null;
        if (held != null)
            Write($"X {held.Count}", LocalizationMgr.Get("System_Aprecovery_Txet_3"));
        else if (IsPriceKnown)
            Write($"{Math.Max(0, Refills.DataCount - Refills.getBuyNum())}/{Refills.DataCount}", $"{Refills.GetPrice()}");
        else
            Write("", "");
        ShortageColor.Show(parts.TextPrice, () => Held == null && !PlayerAssetsMgr.I.HasDiamonds(Refills.GetPrice()));

        void Write(string count, string price)
        {
            parts.TextCount.Value = count;
            parts.TextPrice.Value = price;
        }
    }

    /// <summary>Shows the alternative of watching an advert. It stays hidden, since adverts are turned off.</summary>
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
        PlayerAssetsMgr.I.GetShowItem(RecoverRowId, out long current, out long max);
        parts.TextProgress.Value = $"{current}/{max}";
        parts.Progress.Value = max > 0 ? (float)current / max : 0;
        clock.Active = PlayerAssetsMgr.I.RestoreActionTotalTime > 0;
        parts.TextTime.Value = UIHelper.GetFormatTime(PlayerAssetsMgr.I.RestoreActionTotalTime);
    }

    void Refill()
    {
        if (Held is { } held)
        {
            PlayerAssetsMgr.I.UseItem(new ItemData(held.ConfigID, 1));
            return;
        }

        if (!IsPriceKnown || PhysicalPowerMgr.IsBuying) return;

        int item = Item.Id;
        object? opening = Data;
        UIHelper.CostGoldToDo(Buy, Refills.GetPrice(), openComfirmBtn: true);

        void Buy() => Refills.PowerBuy(item, isBought => OnAnswered(isBought, opening));
    }

    /// <param name="opening">The window's data when the player clicked. They may have closed and reopened the window since.</param>
    void OnAnswered(bool isBought, object? opening)
    {
        if (isBought)
        {
            OnPriceReceived();
            FloatTips.FloatKey("Gift_monthcard_tips_02");
        }

        if (Data == opening) Close();
    }
}
