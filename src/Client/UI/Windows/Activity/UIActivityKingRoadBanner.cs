namespace UI;

/// <summary>Banner with the chest that is opened with the event's points.</summary>
public sealed class UIActivityKingRoadBanner(SceneObject root) : UIActivityBanner<ActivityKingRoadBannerModule>(root)
{
    /// <summary>Number of the chest's states: shut, ready and open.</summary>
    const int StateCount = 3;

    const int GiftRows = 5, GiftsPerRow = 2;

    [PopupField("Num")] Text chestNum;
    [PopupField("Chest")] SceneObject chest;
    [PopupField("Tip")] SceneObject rewardTipRoot;
    [PopupField("Tip/BG/Time")] SceneObject endTime;
    [PopupField("cont2")] SecondLayout second;

    bool IsReady => !data.IsRewarded && data.ChestCount >= ActivityData.FinalRewardPoint;

    /// <summary>Closes the tooltip when the player presses anywhere.</summary>
    public override void Update(float deltaTime)
    {
        if (Input.PointerDown) HideTip();
    }

    protected override void OnInit()
    {
        base.OnInit();
        chest.OnClick(OnChestInfo);
        second.rootObj.Child("Info").OnClick(ShowRules);
        rewardTipRoot.OnClick(HideTip);
        endTime.Active = false;
        HideTip();
    }

    protected override void OnRefresh()
    {
        base.OnRefresh();
        chestNum.Value = data.IsRewarded
            ? LocalizationMgr.Get("Gift_monthcard_btn_02")
            : $"{data.ChestCount}/{ActivityData.FinalRewardPoint}";
        ShowSecondLayout(ActivityData.Brief.ConfigId == ActivityID.KingsRoad);

        var shown = QuestState.Of(data.IsRewarded, IsReady);
        for (int state = 0; state < StateCount; state++)
            chest.Child($"State{state + 1}").Active = state == (int)shown;
        ShowOwnChest();
    }

    /// <summary>Shows the event's own chest pictures, if it has any: one for the shut chest and one for the open one.</summary>
    void ShowOwnChest()
    {
        if (data.FinalRewardIcon is not [var shut, var open]) return;

        for (int state = 0; state < StateCount; state++)
            UIHelper.SetImage(chest.Get<Image>($"State{state + 1}/Icon"), state == (int)QuestStateReward ? open : shut, "Activity");
    }

    void ShowSecondLayout(bool isSecond)
    {
        second.rootObj.Active = isSecond;
        foreach (var first in (SceneObject[])[title.SceneObject, desc.SceneObject, chestNum.SceneObject.Parent!])
            first.Active = !isSecond;
        tipObj.Active &= !isSecond;
        if (!isSecond) return;

        float share = data.IsRewarded ? 1 : data.ChestCount / (float)ActivityData.FinalRewardPoint;
        second.Show(title.Value, desc.Value, chestNum.Value, share);
    }

    [PopupEvent(TEventType.ActvCalQuestScoreUpdateNtf)]
    void OnScoreChanged(ActvCalQuestScoreUpdateNtf notice)
    {
        if (isShow && notice.actvID == ActId) OnRefresh();
    }

    void OnChestInfo()
    {
        if (IsReady)
            Data.ReqActvCalChestReward(ActId);
        else
            ShowTip();
    }

    void HideTip() => rewardTipRoot.Active = false;

    void ShowTip()
    {
        rewardTipRoot.Active = true;
        TypIDVal[][] lines = [.. data.FinalReward.Chunk(GiftsPerRow)];
        UIHelper.FillSlots(
            UIHelper.NumberedNodes(rewardTipRoot, "BG/Reward", GiftRows), lines,
            (row, gifts) => UIHelper.FillSlots(UIHelper.NumberedNodes(row, "Item", GiftsPerRow), gifts, ShowGift));
    }

    static void ShowGift(SceneObject cell, TypIDVal gift)
    {
        UIItemUtils.SetSingleReward(cell.Child("sp_icon_item"), gift, addTipsEvent: false);
        cell.Get<Text>("Text").Value = RewardLook.Of(gift.typ, gift.ID).Name;
    }

    /// <summary>Layout of the banner with a progress bar and a link to the event skins.</summary>
    sealed class SecondLayout(SceneObject root) : UIWidgetBase(root)
    {
        [PopupField("Title")] Text title;
        [PopupField("Desc")] Text desc;
        [PopupField("Num")] Text points;
        [PopupField("Slider_integral")] Slider progress;
        [PopupField("skin/red")] SceneObject skinDot;

        public void Show(string title, string desc, string points, float share)
        {
            this.title.Value = title;
            this.desc.Value = desc;
            this.points.Value = points;
            progress.Value = share;
            ShowSkinDot();
        }

        protected override void OnInit() =>
            rootObj.Child("skin").OnClick(() => ShopSkinMgr.I.OpenShopSkinPanel(ShopSkinEnum.externalEventSkin, 0));

        [PopupEvent(TEventType.RefreshSkinRed)]
        void ShowSkinDot() => skinDot.Active = ShopSkinMgr.I.GetSkinRedCount() > 0;
    }
}
