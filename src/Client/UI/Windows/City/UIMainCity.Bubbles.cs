namespace UI;

// Notes above the buildings: the dragon's gift, training in the barracks, a full depot, and a new chapter of the chronicle.
public sealed partial class UIMainCity
{
    const string TouchPath = "Root/BuildingClickNode/BuildingTouch_";

    [PopupField(TouchPath + "3/DragonKingGiftTip")] SceneObject dragonRewardBubble;
    [PopupField(TouchPath + "3/endTime")] SceneObject dragonRewardCdBubble;
    [PopupField(TouchPath + "3/endTime/time")] TimeUpdateText dragonCountdown;
    [PopupField("Root/BuildingNode/Building_2/Slider")] Slider trainingProgress;
    [PopupField("Root/BuildingNode/Building_2/Slider/Time")] Text trainingTimeLeft;
    [PopupField("Root/BuildingNode/Building_2/Slider/num")] Text trainedCount;
    [PopupField(TouchPath + "8/Gif_tips/tips_di")] SceneObject resMineBubbleNode;
    [PopupField(TouchPath + "9/NewRank_tips")] SceneObject worldSituationNewRankObj;
    [PopupField(TouchPath + "9/NewRank_tips/tips_di/icon")] Image worldSituationNewRankIcon;

    DragonGift dragonGift = null!;
    TrainingBar training = null!;

    static void OnDepotOpenAck(DepotOpenAck answer)
    {
        // The player may have opened another building in the meantime.
        if (!PopupManager.I.AnyPopup) PopupManager.I.ShowPanel<UIMainResource>();
    }

    void BindBubbles()
    {
        dragonGift = new(dragonRewardBubble, dragonRewardCdBubble, dragonCountdown, MenuTab.PlayClickSound);
        training = new(trainingProgress, trainingTimeLeft, trainedCount);
        resMineBubbleNode.OnClick(() => MessageMgr.SendOnce(new DepotGetResReq()));
    }

    void RegisterMessages()
    {
        MessageMgr.RegisterMsg<DepotInfoNtf>(this, _ => RefreshViewPop());
        MessageMgr.RegisterMsg<DepotOpenAck>(this, OnDepotOpenAck);
    }

    void UpdateBubbles()
    {
        dragonGift.Refresh();
        training.Refresh();
        RefreshViewPop();
        UpdateWorldSituation();
    }

    void RefreshViewPop()
    {
        var allFull = LPlayer.I.DepotResList.Where(depot => depot.MaxValue != 0 && depot.CurValue == depot.MaxValue);
        var full = allFull.MinBy(depot => depot.ID);
        resMineBubbleNode.Active = full != null && LevelGameData.I.CurrGameLevel > MenuOepnUtils.GetFuncOpenGameLevel(MineKey);
        if (full != null) resMineBubbleNode.Get<Image>("icon").Picture = UIHelper.GetResourceIcon(full.ID);
    }

    void UpdateWorldSituation()
    {
        worldSituationNewRankObj.Active = WorldSituationMgr.I.CheckIsShowNewChapter();
        if (!worldSituationNewRankObj.Active) return;

        string icon = WorldSituationMgr.I.GetNewChapterIcon();
        if (icon != "") UIHelper.SetImage(worldSituationNewRankIcon, icon);
    }
}
