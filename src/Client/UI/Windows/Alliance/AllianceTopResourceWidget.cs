namespace UI;

/// <summary>The counter of the player's alliance coins.</summary>
public sealed class AllianceTopResourceWidget(SceneObject root) : UIWidgetBase(root)
{
    BtnCostWidget counter = null!;

    public override bool SetData()
    {
        Clear();
        EventMgr.RegisterEvent(TEventType.RefreshAssetAck, Show, this);
        Show();
        return true;
    }

    public override void Clear() => EventMgr.UnregisterEvent(TEventType.RefreshAssetAck, this);

    protected override void OnInit()
    {
        counter = new(rootObj);
        counter.SetBtnClickCallBack(ClickCoinAdd);
    }

    void Show()
    {
        const int coins = CfgConst.AllianceCoinId;
        counter.SetData(new VMData(coins, PlayerAssetsMgr.I.GetVMCount(coins)), checkMoney: false);
    }

    /// <summary>Shows how to earn more coins: by donating or, once every technology is finished, by helping members.</summary>
    static void ClickCoinAdd() => PopupManager.I.ShowPanel<UIComplementPop>(new UIComplementPopData
    {
        popShowEnum = UIComplementPopEnum.Silver,
        datas = [PlayerBuffHelper.AreAllianceTechsComplete
            ? new(UIComplementPopItemEnum.Alliance, ShopBtnTypeEnum.Desc, OpenHelps) { Name = LocalizationMgr.Get("Alliance_Help_Title") }
            : new(UIComplementPopItemEnum.AllianceDonate, ShopBtnTypeEnum.Desc, UIAllianceShopTech.OpenDonations)],
    });

    static void OpenHelps()
    {
        PopupManager.I.ClosePopup<UIComplementPop>();
        PopupManager.I.ShowPanel<UIUnionHelpPanel>();
    }
}
