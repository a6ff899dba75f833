namespace UI;

public sealed class UITreasurePopData : PopupData
{
    public ShopItemData treasureData = null!;
}

/// <summary>Sells one or ten chests, and shows their possible contents.</summary>
[OverTab(HERO)]
[Beside(typeof(UIGiftPop), typeof(UIVip))]
[Popup("Shop/UiShopTreasureChestPop")]
public sealed class UITreasurePop : HistoricPopup
{
    const int tenCount = 10;

    [PopupField("Root/Title/TitleText")] Text titleText;
    [PopupField("Root/Chest/Icon")] Image iconImg;
    [PopupField("Root/Things")] SceneObject things;
    [PopupField("Root/Sure/Count")] Text count;
    [PopupField("Root/Sure/CountDesc")] Text countDesc;
    [PopupField("Root/Buttons/LeftBtn")] ShopBtnWidget oneBtn;
    [PopupField("Root/Buttons/RightBtn")] ShopBtnWidget tenBtn;

    public override bool PopBackEnabled => true;

    ShopItemData Chest => ((UITreasurePopData)InitData!).treasureData;

    protected override void OnPreShown()
    {
        var chest = Chest;
        titleText.Value = LocalizationMgr.Get(chest.D_Cfg.GoodsName);
        UIHelper.SetImage(iconImg, CH<CItem>.I(chest.D_Cfg.MinorCost.Id)?.StandardIcon ?? "");

        var odds = TreasureDetailMgr.I.GetDetailDataByType((TreasureTypeEnum)chest.D_Cfg.GoodsID)?.Icons ?? [];
        UIHelper.FillList(things, odds, ShowChance);

        count.Value = chest.D_ChestCfg?.BaseReward ?? "";
        countDesc.Value = LocalizationMgr.Get(chest.D_ChestCfg?.BaseDesc) ?? "";
        ShowPrices();
    }

    /// <summary>Closes the window if the chest has become free in the list, so that the player doesn't pay for it.</summary>
    [PopupEvent(TEventType.ShopModuleRefresh)]
    void OnListChanged()
    {
        if (Chest.D_Cfg.Interval > 0 && TreasureMgr.I.IsDrawCardFreeTime()) Close();
    }

    static void ShowChance(SceneObject cell, CR8ProbabilityTipsIcon chance)
    {
        var item = new TypIDVal { typ = Cfg.AssetType.Item, ID = chance.ItemID, val = 1 };
        UIItemNewUtils.SetData(cell.Child("Item"), item, needCount: false);
        cell.Get<Text>("Chance").Value = chance.DetailPro;
    }

    /// <summary>
    /// Updates the prices whenever the player's balance has changed, for example after a purchase from the list beside this window.
    /// </summary>
    [PopupEvent(TEventType.RefreshAssetAck)]
    void ShowPrices()
    {
        SetUpButton(oneBtn, 1);
        SetUpButton(tenBtn, tenCount);
    }

    void SetUpButton(ShopBtnWidget button, int chests)
    {
        var chest = Chest;
        var price = chest.PriceOf(chests);
        button.SetMoneyBtnData(price);
        button.SetBtnClickCallBack(() =>
        {
            Close();
            ShopBIMgr.SendShopBI($"{chest.CfgId}", isTen: chests == tenCount);
            TreasureMgr.I.ShopBuy(new DrawCardBtnData { cfgId = chest.CfgId, shopServerId = chest.Id, count = chests, vmData = price });
        });
    }
}
