namespace UI;

/// <summary>A task in the era window with its progress, and a button that leads to it or claims it.</summary>
public sealed class EraTaskItem : UIGridItem
{
    public Text Des, Process;
    public Slider ProgressSlider;
    public SceneObject Mask, BtnGoto, BtnReward;
    public Image Icon;

    bool clickedReward;

    public override void InitData(object? data)
    {
        if (data is not R8Quest { ConfigData: { } row } task) return;

        Des.Value = task.GetDes();
        UIHelper.SetImage(Icon, row.Icon, "EraTaskIcon", asyncMode: false);
        Process.Value = ColorText.OfProgress(task.status, row.Count);
        ProgressSlider.Value = (float)task.status / Math.Max(1, row.Count);
        Mask.Active = task.state == QuestStateFinish;

        BtnGoto.Active = task.state == QuestStateGoOn;
        BtnGoto.OnClick(() => GoTo(task), unless: () => TaskUtils.GetLockReason(row));

        clickedReward = false;
        BtnReward.Active = task.state == QuestStateReward;
        BtnReward.OnClick(() => Claim(task));
    }

    static void GoTo(R8Quest task)
    {
        if (RunningClick.IsClaiming) return;

        PopupManager.I.ClosePopup<UIEra>();
        task.TaskGoTo();
    }

    void Claim(R8Quest task)
    {
        if (clickedReward) return;

        clickedReward = true;
        UIHelper.ShowFlyEffect(CH<CReward>.I(task.ConfigData!.RewardId)?.Rewards(), BtnReward.Transform);
        ChapterTaskGameData.I.GetChapterQuestReward(task.cfgID);
    }
}
