namespace Logic;

/// <summary>Starts all that the shop is made of, and opens its windows.</summary>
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

        // The answer may have been lost for which somebody has stopped the bag's dot.
        EventMgr.RegisterEvent(TEventType.ReconnectSuccess, () => ShopBagMgr.I.EnableSyncRedInfo(true), this);

        // The server tells what the player holds when all of them listen.
        MessageMgr.Send(new ShopReq());
        DayWatch.I.InitData();
    }

    /// <inheritdoc cref="DayWatch.BeginDay"/>
    public void AcrossTheDay() => DayWatch.I.BeginDay();

    /// <summary>Asks what is in a reward. Whoever shows it looks first whether the player still wants to know.</summary>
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
    /// Reads the tabs of a page from a row of <see cref="CR8Common"/>: "id,order,name,icon[,info];…", and after a "#" the info of all
    /// others.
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

    /// <param name="tab">None shows the page that was last open.</param>
    /// <param name="isSingle">Shows that page alone, without the tabs of the others.</param>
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

    /// <summary>Shows the bag or the item store. All other tabs are pages of the gift centre.</summary>
    /// <param name="isScrollEnd">Shows the last rows of the page.</param>
    /// <param name="item">Chosen from the start.</param>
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
    /// Called when the clouds have parted. Offers come with those of a login, not with those that hide a change of scene, and never over an
    /// open window. A player who was away reads first what has happened.
    /// </summary>
    public void CheckLoginOpenPanel()
    {
        if (AdEventGameMgr.I.changeSceneRet || PopupManager.I.AnyPopup || !GuideMgr.I.IsGuideDone) return;

        if (!Homecoming.I.Welcome(then: OpenOffer)) OpenOffer();
    }

    static void Open<T>(PopupData data) where T : BasePopup
    {
        PopupManager.I.ClearAllPanel();
        ShopBIMgr.SendOpenShopBI();
        if (!PopupManager.I.Refill<T>(data)) PopupManager.I.ShowLayer<T>(data);
    }

    static void OpenOffer()
    {
        if (PopupManager.I.AnyPopup || !MenuOepnUtils.CheckFuncOpenState(OffersKey)) return;

        AdShopGameData.I.NoteOpenRows();
        AutoOpenMgr.I.AutoOpenLogic();
    }
}
