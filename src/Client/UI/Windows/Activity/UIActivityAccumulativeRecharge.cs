namespace UI;

/// <summary>Milestones for the number of diamonds bought, each with a reward.</summary>
public sealed class UIActivityAccumulativeRecharge(SceneObject root) : UIActivityModule<ActivityAccumulativeRechargeModule>(root)
{
    const float Gap = 16;
    const float MinCardWidth = 200;

    [PopupField("ScrollView")] SkelnLoopListView down;
    [PopupField("Track")] SkelnLoopListView across;

    protected override void OnRefresh()
    {
        var list = down.PickByWidth(across);
        float width = Math.Max(MinCardWidth, (across.RectTransform.Size.X + Gap) / data.rewards.Count - Gap);
        list.SetRows(data.rewards.Count, (row, index) =>
        {
            if (list == across) row.RectTransform.Size = row.RectTransform.Size with { X = width };
            FillStep(row, index);
        }, resetPos: false);
    }

    protected override void OnArranged() => OnRefresh();

    [PopupEvent(TEventType.ActvRechargeRewardAck)]
    void OnClaimed(List<TypIDVal> rewards, long actId)
    {
        if (actId == ActId) UIHelper.ShowFlyEffect(rewards);
    }

    void FillStep(SceneObject row, int index)
    {
        var step = data.rewards[index];
        int lastGems = index == 0 ? 0 : data.rewards[index - 1].cfg.gem;
        bool isReached = data.cumulative >= step.cfg.gem;
        FillCells(row.Child("Reward").Children, step.cfg.rewards);

        var claim = new BtnDescWidget(row.Child("Button"));
        claim.SetRootVisible(!step.isReward);
        claim.SetData(LocalizationMgr.Get("Quest_Collect_Btn"));
        claim.SetBtnClickCallBack(
            () => Data.ActvRechargeRewardReq(ActId, step.cfg.cfgID), unless: () => isReached ? null : "ERRCODE_actvrechargecannotreward");

        row.Child("ItemOff").Active = step.isReward;
        row.Child("Arrow").Active = isReached;
        row.Get<Text>("Count").Value = UIStringUtils.ExchangeCostValue(step.cfg.gem);
        row.Get<Image>("Slider_New/fill_rect").Fill = StepProgress(data.cumulative, lastGems, step.cfg.gem);
    }
}

public sealed class UIActivityAccumulativeRechargeBanner(SceneObject root)
    : UIActivityBanner<ActivityAccumulativeRechargeBannerModule>(root)
{
    [PopupField("Diamond/Layout/Text")] Text diamondText;

    protected override void OnInit()
    {
        base.OnInit();
        rootObj.Child("Diamond/Add").OnClick(OnClickAdd);
    }

    protected override void OnRefresh()
    {
        base.OnRefresh();
        diamondText.Value = UIStringUtils.ExchangeCostValue(data.DiamondCount);
    }

    static void OnClickAdd()
    {
        PopupManager.I.ClosePopup<UIActivityMain>();

        // The first-purchase gifts contain diamonds too, plus a hero.
        ShopMgr.I.OpenGiftPanel(IcebreakingMgr.I.CheckHasIceGift() ? ShopTabEnum.IceBreak : ShopTabEnum.Diamond);
    }
}
