namespace UI;

/// <summary>The steps of the battle pass, each with a free and a paid reward.</summary>
public sealed class UIActivityBattlePass(SceneObject root) : UIActivityModule<ActivityBattlePassModule>(root)
{
    [PopupField("ScrollView")] SkelnLoopListView down;
    [PopupField("Track")] SkelnLoopListView across;
    [PopupField("LeftTitle/Text")] Text leftTitle;
    [PopupField("RightTitle/Text")] Text rightTitle;
    [PopupField("RightTitle/Lock")] SceneObject padlock;

    protected override void OnInit()
    {
        leftTitle.Value = LocalizationMgr.Get("Battlepass_free_brand");
        rightTitle.Value = LocalizationMgr.Get("Battlepass_pay_brand");
    }

    /// <summary>Whether the button claims something. Buttons on the paid side offer the pass until it has been bought.</summary>
    protected override bool IsClaimButton(SceneObject button)
    {
        bool isSideOpen = data.isUnlockPurchase || button.Parent?.Name == "Left";
        return button.Name == "Button" && isSideOpen && !Refusal.IsBlocked(button);
    }

    protected override void OnRefresh()
    {
        // The paid side shows "Claim" at each step even before the pass is bought.
        padlock.Active = !data.isUnlockPurchase;
        down.PickByWidth(across).SetRows(data.rewards.Count, FillStep, resetPos: false);
    }

    protected override void OnFirstFilled() => ScrollToCurrentStep();

    protected override void OnArranged()
    {
        OnRefresh();
        ScrollToCurrentStep();
    }

    [PopupEvent(TEventType.ActvBatpassRewardAck)]
    [PopupEvent(TEventType.ActvBatpassRewardsAck)]
    void OnClaimed(List<TypIDVal> rewards, long actId)
    {
        if (actId == ActId) ShowRewards(rewards);
    }

    void ScrollToCurrentStep()
    {
        if (data.stallNow > 0) down.PickByWidth(across).MovePanelToItemIndex(data.stallNow);
    }

    void FillStep(SceneObject row, int index)
    {
        var step = data.rewards[index];
        int lastStage = index == 0 ? 0 : data.rewards[index - 1].cfg.stage;
        row.Get<Text>("Text").Value = $"{step.cfg.stage}";
        row.Get<Image>("Slider/fill_rect").Fill = StepProgress(data.maxLevel, lastStage, step.cfg.stage);

        new BattlePassItemWidget(row.Child("Left")).SetData(step.cfg.free, step.isFreeReward, ClickActionOf(step, isFree: true));
        new BattlePassItemWidget(row.Child("Right")).SetData(step.cfg.purchase, step.isPurRewad, ClickActionOf(step, isFree: false));
    }

    Action? ClickActionOf(BattlePassData step, bool isFree)
    {
        bool canClaim = isFree ? step.isCanGet : step.isCanGetPure;
        if (canClaim) return () => Data.ActvBatpassRewardReq(ActId, step.cfg.cfgID, isFree);
        if (!isFree && !data.isUnlockPurchase) return () => BattlePassSale.Offer(ActId, GetInstantRewards());

        return null;
    }

    /// <summary>Paid rewards that can be claimed as soon as the pass has been bought.</summary>
    List<TypIDVal> GetInstantRewards() =>
        UIHelper.FormtRewards(data.rewards.Where(step => step.isCanGet || step.isFreeReward).SelectMany(step => step.cfg.purchase));
}

/// <summary>The free or the paid side of a step.</summary>
public sealed class BattlePassItemWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Item1")] SceneObject first;
    [PopupField("Item2")] SceneObject second;
    [PopupField("Button")] BtnDescWidget btn;
    [PopupField("Check")] Image checkImg;

    /// <param name="press">Claims the rewards or offers the pass; null if neither is possible.</param>
    public void SetData(List<TypIDVal> rewards, bool isClaimed, Action? press)
    {
        UIActivityModule.FillCells([first, second], rewards);
        checkImg.Enabled = isClaimed;
        btn.SetRootVisible(!isClaimed);
        btn.SetData(LocalizationMgr.Get("Quest_Collect_Btn"));
        btn.SetBtnClickCallBack(() => press?.Invoke(), unless: () => press == null ? "ERRCODE_actvquestcannotreward" : null);
    }
}
