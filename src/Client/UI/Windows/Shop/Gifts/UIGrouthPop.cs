namespace UI;

/// <summary>
/// Offers the growth fund to a player who has already reached some of its steps, and shows the diamonds they would receive.
/// </summary>
[Popup("Shop/UIGrowthFund")]
public sealed class UIGrouthPop : HistoricPopup
{
    [PopupField("Root/Content/Num")] Text count;
    [PopupField("Root/Button")] BtnDescWidget btn;

    public override bool PopBackEnabled => true;

    protected override void OnPreShown()
    {
        count.Value = UIStringUtils.ExchangeCostValue(GrouthFundMgr.I.GetFundDiamondCount());
        if (GrouthFundMgr.I.GetGrouthFundGift() is not { } fund) return;

        btn.SetPrice(fund);
        btn.SetBtnClickCallBack(() => GiftMgr.I.Buy(fund, isBought =>
        {
            if (!isBought) return;

            GrouthFundMgr.I.GetGrowthGundInfo();
            Close();
        }));
    }
}
