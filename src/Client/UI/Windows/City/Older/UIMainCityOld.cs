namespace UI;

/// <summary>The older city, with six buildings and its own buttons. Nothing opens it.</summary>
public sealed class UIMainCityOld : CityScene
{
    [PopupField("Root/Head")] MainHeadWidget headWidget;
    [PopupField("Root/Head/Power")] SceneObject powerObj;
    [PopupField("Root/ShopBtn")] BtnIconWidget shopWidget;
    [PopupField("Root/MailBtn")] SceneObject mailBtn;
    [PopupField("Root/MailBtn/RedPoint")] SceneObject mailBtnRedPoint;
    [PopupField("Root/MailBtn/RedPoint/Text")] Text mailBtnRedPointNum;
    [PopupField("Root/ActivityBtn")] SceneObject activityBtnRoot;
    [PopupField("Root/ActivityBtn/RedPoint")] SceneObject activityRedPoint;
    [PopupField("Root/ActivityBtn/RedPoint/Text")] Text activityRedNum;

    public override string assetPath => "MainCity/UIMainCityOld";

    public void SetActivtyBtnRootState(bool state) =>
        activityBtnRoot.Active = state && MenuOepnUtils.ActivityCenterOpenState && LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Activity);

    protected override void OnLoad()
    {
        headWidget.SetClickHead(_ => OnClickHead());
        shopWidget.SetBtnClickCallBack(() => ShopMgr.I.OpenShopPanel(ShopTabEnum.None, isScrollEnd: false));
        mailBtn.OnClick(OnClickHead);
        activityBtnRoot.OnClick(() => UIActivityMain.Open(null));
    }

    protected override void OnShown()
    {
        EventMgr.RegisterEvent(TEventType.RefreshAssetAck, RefreshData, this);
        EventMgr.RegisterEvent(TEventType.PlayerPowerChange, RefreshData, this);
        RefreshData();
    }

    void RefreshData()
    {
        var player = LPlayer.I;
        powerObj.Active = player.TotalPower != 0;

        headWidget.ShowPlayer();
        shopWidget.SetData(UIStringUtils.ExchangeCostValue(PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Diamond)));

        int letters = LMail.I.GetMailRedPointNum();
        int events = ActivityMgr.I.GetRedNum();
        mailBtn.Active = letters > 0 && MenuOepnUtils.CheckFuncOpenState("UnlockMailBtn");
        mailBtnRedPoint.Active = letters > 0;
        mailBtnRedPointNum.Value = $"{letters}";
        activityRedPoint.Active = events > 0;
        activityRedNum.Value = $"{events}";
        SetActivtyBtnRootState(true);
    }

    static void OnClickHead()
    {
        if (WndMgr.IsUIShow<UIChat>()) return;

        PopupManager.I.ShowLayer<UIPlayerMain>();
        EventMgr.FireEvent(TEventType.HideTriggerGuide, "");
    }
}
