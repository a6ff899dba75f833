namespace UI;

/// <summary>The chest that the points of the road open.</summary>
public sealed class UIActivityKingRoadBanner(SceneObject root) : UIActivityBanner<ActivityKingRoadBannerModule>(root)
{
    /// <summary>The looks of the chest: shut, ready, open.</summary>
    const int States = 3;

    const int GiftRows = 5, GiftsInRow = 2;

    [PopupField("Num")] Text chestNum;
    [PopupField("Chest")] SceneObject chest;
    [PopupField("Tip")] SceneObject rewardTipRoot;
    [PopupField("Tip/BG/Time")] SceneObject endTime;
    [PopupField("cont2")] SceneObject cont2Root;
    [PopupField("cont2/Title")] Text cont2Title;
    [PopupField("cont2/Desc")] Text cont2Desc;
    [PopupField("cont2/Num")] Text cont2ChestNum;
    [PopupField("cont2/Slider_integral")] Slider cont2Progress;
    [PopupField("cont2/Info")] SceneObject cont2TipObj;
    [PopupField("cont2/skin")] SceneObject cont2Skin;
    [PopupField("cont2/skin/red")] SceneObject cont2SkinRed;

    bool IsReady => !data.IsRewarded && data.ChestCount >= ActivityData.FinalRewardPoint;

    /// <summary>Closes the tip at any press.</summary>
    public override void Update(float deltaTime)
    {
        if (Input.PointerDown) HideTip();
    }

    protected override void OnInit()
    {
        base.OnInit();
        chest.OnClick(OnChestInfo);
        cont2TipObj.OnClick(ShowRules);
        cont2Skin.OnClick(() => ShopSkinMgr.I.OpenShopSkinPanel(ShopSkinEnum.externalEventSkin, 0));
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

        // This run also leads to the looks of events, and has a bar for the points.
        ShowSecondLayout(ActivityData.Brief.ConfigId == ActivityID.KingsRoad);

        var shown = QuestState.Of(data.IsRewarded, IsReady);
        for (int state = 0; state < States; state++)
            chest.Child($"State{state + 1}").Active = state == (int)shown;
        ShowOwnChest();
    }

    /// <summary>Shows the pictures that an event may have for its chest: one while it is shut, and one when it is open.</summary>
    void ShowOwnChest()
    {
        if (data.FinalRewardIcon is not [var shut, var open]) return;

        for (int state = 0; state < States; state++)
            UIHelper.SetImage(chest.Get<Image>($"State{state + 1}/Icon"), state == (int)QuestStateReward ? open : shut, "Activity");
    }

    [PopupEvent(TEventType.RefreshSkinRed)]
    void RefreshSkinRed() => cont2SkinRed.Active = ShopSkinMgr.I.GetSkinRedCount() > 0;

    void ShowSecondLayout(bool isSecond)
    {
        cont2Root.Active = isSecond;
        foreach (var first in (SceneObject[])[title.SceneObject, desc.SceneObject, chestNum.SceneObject.Parent!])
            first.Active = !isSecond;
        tipObj.Active &= !isSecond;
        if (!isSecond) return;

        cont2Title.Value = title.Value;
        cont2Desc.Value = desc.Value;
        cont2ChestNum.Value = chestNum.Value;
        cont2Progress.Value = data.IsRewarded ? 1 : data.ChestCount / (float)ActivityData.FinalRewardPoint;
        RefreshSkinRed();
    }

    [PopupEvent(TEventType.ActvCalQuestScoreUpdateNtf)]
    void OnScore(ActvCalQuestScoreUpdateNtf notice)
    {
        if (Data.GetActvCalendarById(notice.actvID) is not { } road) return;

        road.score = notice.score;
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
        TypIDVal[][] lines = [.. data.FinalReward.Chunk(GiftsInRow)];
        UIHelper.FillSlots(
            UIHelper.NumberedNodes(rewardTipRoot, "BG/Reward", GiftRows), lines,
            (row, gifts) => UIHelper.FillSlots(UIHelper.NumberedNodes(row, "Item", GiftsInRow), gifts, ShowGift));
    }

    static void ShowGift(SceneObject cell, TypIDVal gift)
    {
        UIItemUtils.SetSingleReward(cell.Child("sp_icon_item"), gift, addTipsEvent: false);
        cell.Get<Text>("Text").Value = RewardLook.Of(gift.typ, gift.ID).Name;
    }
}
