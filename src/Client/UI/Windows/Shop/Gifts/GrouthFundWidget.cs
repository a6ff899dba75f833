namespace UI;

public sealed class UIGiftGrouthFund : UIGiftPopupWidget
{
    public ScrollArea SBarList;
}

/// <summary>A step of the growth fund.</summary>
public sealed class UIGrouthItem : UIGiftItem
{
    public SceneObject GoLock, BtnGet;

    public void Init(CR8GrowthFund step)
    {
        TextDesc!.Value = LocalizationMgr.Format(Style == UItemStyle.IS_Grow ? "stage_title" : step.Desc, step.Stage);
        TextCount!.Value = $"+{UIStringUtils.ExchangeCostValue(step.Gem)}";
        BtnGet.OnClick(
            () => GrouthFundMgr.I.GetGrouthFund(step.Id),
            unless: () => GrouthFundMgr.I.IsBuyGrouthGift() ? null : new Reason("", GrouthFundMgr.I.OpenGrouthPop));
        Theme.Recolor(BtnGet.Get<Image>(), "gold");
        UpdateStatus(GrouthFundMgr.I.GetStatus(step));
    }

    public void UpdateStatus(GiftStatusEnum status)
    {
        GoLock.Active = status == GiftStatusEnum.NoOpen;
        BtnGet.Active = status is GiftStatusEnum.CanGet or GiftStatusEnum.ReallyCanGet;
        GoMark!.Active = status == GiftStatusEnum.HasGot;
    }
}

/// <summary>The growth fund and its steps. If the player tries to claim a step without owning the fund, it is offered to them.</summary>
public sealed class GrouthFundWidget(SceneObject root) : UIGiftWidgetPop(root)
{
    protected override GiftTypeEnum Type => GiftTypeEnum.Grow;
    protected override SceneObject List => Parts.SBarList.Content.SceneObject;

    UIGiftGrouthFund Parts => rootObj.Get<UIGiftGrouthFund>();

    protected override void Show(List<GiftItemData> gifts)
    {
        if (gifts is [var fund, ..]) FillItem(Parts.Item!, fund);

        var steps = GrouthFundMgr.I.GetGrouthFunDataLists();
        UIHelper.FillList(List, steps, (node, step) => node.Get<UIGrouthItem>().Init(step));
    }
}
