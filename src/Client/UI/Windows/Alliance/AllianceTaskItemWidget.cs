namespace UI;

/// <summary>One task, with the button that leads to it or claims its points.</summary>
public sealed class AllianceTaskItemWidget(SceneObject root, Action<SceneObject> onClaimed) : UIWidgetBase(root)
{
    [PopupField("Items/name")] Text nameText;
    [PopupField("Items/Check")] SceneObject checkImg;
    [PopupField("Items/RewardGrid/item/Icon")] Image icon;
    [PopupField("Items/RewardGrid/item/Text")] Text points;
    [PopupField("Items/ButtonYe")] SceneObject getBtn;
    [PopupField("Items/ButtonBlu")] SceneObject goBtn;

    public void SetData(R8Quest task)
    {
        var row = CH<CNewQuestCommon>.I(task.cfgID)!;
        UIHelper.SetImage(icon, "fx/star", "Common");
        points.Value = $"{row.QuestPoint}";
        nameText.Value = LocalizationMgr.Format(row.LcDesc, row.Count) + UIHelper.Aside($"{Math.Min(task.status, row.Count)}/{row.Count}");

        goBtn.Active = task.state == QuestStateGoOn;
        getBtn.Active = task.state == QuestStateFinish;
        checkImg.Active = task.state == QuestStateReward;
        goBtn.OnClick(() => GoTo(row));
        getBtn.OnClick(() => Claim(row), unless: Reason.None);
    }

    static void GoTo(CNewQuestCommon row)
    {
        if (RunningClick.IsClaiming) return;

        PopupManager.I.ClosePopup<UIDailyTask>();
        TaskUtils.GoTo(row.QuestType, []);
    }

    void Claim(CNewQuestCommon row)
    {
        TaskMgr.I.DailyQuestRewardReq(row.Id);
        onClaimed(icon.SceneObject);
    }
}
