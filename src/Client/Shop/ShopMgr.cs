namespace Logic;

/// <summary>Initializes managers of the shop, and opens its windows.</summary>
public sealed class ShopMgr : SessionIns<ShopMgr>
{
    public const string UnlockKey = "Unlock_Shop_1";

    const string OffersKey = "Enter_game_pop_up_gift";

    public void InitData()
    {
        AdShopMgr.I.InitData();
        MonthCardMgr.I.InitData();
        ItemStoreMgr.I.InitData();
        GiftMgr.I.InitData();
        TreasureMgr.I.InitData();
        GrouthFundMgr.I.InitData();
        PopGiftMgr.I.InitData();
        TreasureDetailMgr.I.InitData();
        AdEventGameMgr.I.InitData();

        // The bag's red dot may still be turned off, waiting for an answer that was lost with the connection.
        EventMgr.RegisterEvent(TEventType.ReconnectSuccess, () => ShopBagMgr.I.EnableSyncRedInfo(true), this);

        // The server then sends the player's cards and chests, so their managers must already be listening.
        MessageMgr.Send(new ShopReq());
        DayChangeWatcher.I.InitData();
    }

    /// <inheritdoc cref="DayChangeWatcher.OnDayStarted"/>
    public void AcrossTheDay() => DayChangeWatcher.I.OnDayStarted();

    /// <summary>
    /// Requests the contents of a reward. This also claims the gift of a monster defeated in the field. The callback must check whether the
    /// player still wants to see the contents.
    /// </summary>
    public void OnMakeRewardReq(int rewardId, Action<List<TypIDVal>> onAnswer) => MessageMgr.Ask(
        new MakeRewardReq { rewardId = rewardId }, answer =>
        {
            if (answer.err == ErrCodeSuccess) onAnswer(answer.assets);
        }, silentRefusal: true);

    public void ShowTreasureBoxPop(ShopItemData chest)
    {
        PopupManager.I.ShowPanel<UITreasurePop>(new UITreasurePopData { treasureData = chest });
        ShopBIMgr.SendPopPanelBI($"{chest.CfgId}");
    }

    /// <summary>
    /// Parses the tabs of a page from a row of <see cref="CR8Common"/>, in the form "id,order,name,icon[,info];…". After a "#", the row can
    /// contain the info for all tabs that have none of their own.
    /// </summary>
    public List<UITabData> ParseTabInfo(int rowId)
    {
        string[] halves = (CH<CR8Common>.I(rowId)?.Value ?? "").Split('#');
        List<UITabData> tabs = [];
        foreach (string entry in halves[0].Split(';', StringSplitOptions.RemoveEmptyEntries))
        {
            if (entry.Split(',') is not [var id, var order, var name, var icon, .. var info])
            {
                D.Error($"ui tab data is error: {rowId}");
                break;
            }

            tabs.Add(new()
            {
                id = int.Parse(id),
                order = int.Parse(order),
                name = name,
                icon = icon,
                info = info.FirstOrDefault() ?? halves.ElementAtOrDefault(1) ?? "",
            });
        }

        return [.. tabs.OrderBy(tab => tab.order)];
    }

    public bool CheckCostEnough(VMData? price) => price?.Cfg != null && PlayerAssetsMgr.I.GetVMCount(price.Cfg.Id) >= price.Count;

    /// <param name="tab">None for the one at the last selected index.</param>
    /// <param name="isSingle">Whether to show only that page, without the tabs of the others.</param>
    public void OpenGiftPanel(ShopTabEnum tab, bool isSingle = false)
    {
        if (!MenuOepnUtils.CheckFuncOpenState(UnlockKey, isShowFalseTips: true)) return;

        if (tab != ShopTabEnum.None && !GiftTabs.Has(tab))
        {
            FloatTips.FloatNotOpenYet();
            return;
        }

        Open<UIGiftPop>(new UIGiftData { tabModule = tab, isSingle = isSingle });
    }

    /// <summary>Opens the bag or the item store. All other tabs are pages of the gift centre.</summary>
    /// <param name="isScrollEnd">Whether to scroll to the end of the page.</param>
    /// <param name="item">The item to select.</param>
    public void OpenShopPanel(ShopTabEnum tabModule, bool isScrollEnd, ItemData? item = null)
    {
        if (tabModule is not (ShopTabEnum.Bag or ShopTabEnum.ItemStore))
        {
            OpenGiftPanel(tabModule);
            return;
        }

        if (!MenuOepnUtils.CheckFuncOpenState(UnlockKey, isShowFalseTips: true)) return;

        Open<UIShopPop>(new UIShopData { tabModule = tabModule, isScrollEnd = isScrollEnd, item = item?.Cfg });
    }

    /// <summary>
    /// Called when the clouds have parted. Offers are shown after a login, but not after a change of scene, and never on top of an open
    /// window. If the player was away, the news about that comes first.
    /// </summary>
    public void CheckLoginOpenPanel()
    {
        if (AdEventGameMgr.I.changeSceneRet || PopupManager.I.AnyPopup || !GuideMgr.I.IsGuideDone) return;

        if (!AbsenceReport.I.Welcome(then: OpenOffer)) OpenOffer();
    }

    static void Open<T>(PopupData data) where T : BasePopup
    {
        PopupManager.I.ClearAllPanel();
        ShopBIMgr.SendOpenShopBI();
        if (!PopupManager.I.UpdateData<T>(data)) PopupManager.I.ShowLayer<T>(data);
    }

    static void OpenOffer()
    {
        if (PopupManager.I.AnyPopup || !MenuOepnUtils.CheckFuncOpenState(OffersKey)) return;

        AdShopGameData.I.SaveUnlockedRows();
        AutoOpenMgr.I.AutoOpenLogic();
    }
}
