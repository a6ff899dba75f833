namespace UI;

/// <summary>The player's VIP level, and the progress to the next one.</summary>
public sealed class VipLevelWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Right/Title")] Text topTitle;
    [PopupField("Right/Title/Level")] Text topLevel;
    [PopupField("Right/Text1")] Text topDesc1;
    [PopupField("Right/Text2")] Text topDesc2;
    [PopupField("Right/Slider")] AddBtnBarWidget tipBar;

    public override bool SetData()
    {
        var vip = VipGameData.I;
        var own = vip.GetVipDataBuyLevel(vip.curVipLevel)!;
        topTitle.Value = LocalizationMgr.Get("Vip_level_desc");
        topLevel.Value = $"{own.vipLv}";
        topDesc1.Value = "";
        bool isTop = vip.IsMaxVipLevel();
        topDesc2.Value = isTop
            ? LocalizationMgr.Get("Vip_exp_full")
            : LocalizationMgr.Format("Vip_exp_desc", own.GetNextVipGapExp(), own.vipLv + 1);
        tipBar.SetData(
            isTop ? 1 : own.GetExpBarValue(), own.GetExpShow(), isFull: isTop, () => ShopMgr.I.OpenGiftPanel(ShopTabEnum.Diamond));
        return true;
    }
}
