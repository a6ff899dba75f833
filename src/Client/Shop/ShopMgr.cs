using UI.Utils;

namespace Logic;

/// <summary>The way into the shop's windows.</summary>
public sealed class ShopMgr : SessionIns<ShopMgr>
{
    const string UnlockKey = "Unlock_Shop_1";

    public void InitData()
    {
        ItemStoreMgr.I.InitData();
        GiftMgr.I.InitData();
        TreasureMgr.I.InitData();
        TreasureDetailMgr.I.InitData();
    }

    public bool CheckCostEnough(VMData? price) => price?.Cfg != null && PlayerAssetsMgr.I.GetVMCount(price.Cfg.Id) >= price.Count;

    /// <param name="tab">None shows the page that was last open.</param>
    public void OpenGiftPanel(ShopTabEnum tab)
    {
        if (!MenuOepnUtils.CheckFuncOpenState(UnlockKey, isShowFalseTips: true)) return;

        if (tab != ShopTabEnum.None && !UIGiftPop.HasTab(tab))
        {
            FloatTips.FloatNotOpenYet();
            return;
        }

        PopupManager.I.ClearAllPanel();
        var data = new UIGiftData { tabModule = tab };
        if (PopupManager.I.FindPopup<UIGiftPop>() is { IsShow: true } open)
            open.SetData(data);
        else
            PopupManager.I.ShowLayer<UIGiftPop>(data);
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

        PopupManager.I.ClearAllPanel();
        var data = new UIShopData { tabModule = tabModule, isScrollEnd = isScrollEnd, item = item?.Cfg };
        if (PopupManager.I.FindPopup<UIShopPop>() is { IsShow: true } open)
            open.SetData(data);
        else
            PopupManager.I.ShowLayer<UIShopPop>(data);
    }

    public void CheckLoginOpenPanel() { }
}
