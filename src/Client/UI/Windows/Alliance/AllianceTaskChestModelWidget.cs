namespace UI;

/// <summary>A row of chests above a progress bar.</summary>
public sealed class AllianceTaskChestModelWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Slider")] Slider slider;
    [PopupField("ChestGrid")] SceneObject grid;

    List<Chest> shown = [];

    public void SetData(List<Chest> chestList, AllianceTaskEnum type)
    {
        shown = chestList;
        if (chestList is not [.., var last] || CH<CNewQuestChest>.I(last.chestId) is not { } lastRow) return;

        int points = TaskGameData.I.GetIntegralByType((int)type);
        slider.Value = (float)points / lastRow.NeedQuestPoint;
        foreach (var (node, chest) in grid.Children.Zip(chestList))
            Fill(node, chest, CH<CNewQuestChest>.I(chest.chestId)!, points);
    }

    public void ShowOpening(int chestId)
    {
        int place = shown.FindIndex(chest => chest.chestId == chestId);
        if (place >= 0) grid.Children[place].Child("ui_baoxiang_renwu_dakai").Active = true;
    }

    static void Fill(SceneObject node, Chest chest, CNewQuestChest row, int points)
    {
        bool isWaiting = chest.state == DailyChestType.ChestStateFinish;
        bool isOpened = chest.state == DailyChestType.ChestStateReward;
        node.Get<Text>("Level/Text").Value = $"{row.NeedQuestPoint}";
        node.Child("Point").Active = points >= row.NeedQuestPoint;
        node.Child("PointBlack").Active = points < row.NeedQuestPoint;

        node.Child("ChestOpen").Active = !isOpened;
        node.Child("ChestClose").Active = isOpened;
        UIHelper.SetImage(node.Get<Image>("ChestOpen"), row.DisplayKey, "NewItem");
        UIHelper.SetImage(node.Get<Image>("ChestClose"), row.DisplayKey, "Alliance");

        node.Child("Red").Active = isWaiting;
        node.Child("ui_baoxiang_renwu_loop").Active = isWaiting;
        node.Child("ui_baoxiang_renwu_dakai").Active = false;

        node.OnClick(() =>
        {
            if (isOpened)
                FloatTips.FloatKey("Quest_Chest_Already_Got");
            else if (isWaiting)
                TaskMgr.I.ChestRewardReq(chest.chestId);
            else
                ShopMgr.I.OnMakeRewardReq(row.RewardId, rewards => ShowContent(node, row, rewards));
        });
    }

    static void ShowContent(SceneObject node, CNewQuestChest row, List<TypIDVal> rewards)
    {
        if (node.Alive is not { IsActiveInScene: true }) return;

        UIBubbleTipsMgr.I.ShowTip(new()
        {
            title = LocalizationMgr.Get("Daily_Quest_Chest_Tips_Title"),
            desc = LocalizationMgr.Format("Daily_Quest_Chest_Tips_Desc", row.NeedQuestPoint),
            pos = node.Transform.Position,
            PosOffset = new(0, -80, 0),
            arrowDir = ArrowDir.Top,
            itemsServerData = rewards,
            refTransform = node.Transform,
        });
    }
}
