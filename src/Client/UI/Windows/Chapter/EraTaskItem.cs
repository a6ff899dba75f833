namespace UI;

/// <summary>One task in the era window: how far it is, and the button that leads to it or claims it.</summary>
public sealed class EraTaskItem : UIGridItem
{
    public Text Des, Process;
    public Slider ProgressSlider;
    public SceneObject Mask, BtnGoto, BtnReward;
    public Image Icon;

    bool clickedReward;

    /// <summary>The progress in red letters, or in green once it has reached the goal.</summary>
    public static string Marked(long progress, long goal)
    {
        string color = progress < goal ? "#B02A1F" : "#3C6830";
        return $"<color={color}>{progress}</color>";
    }

    public override void InitData(object? data)
    {
        if (data is not R8Quest { ConfigData: { } row } task) return;

        Des.Value = task.GetDes();
        UIHelper.SetImage(Icon, row.Icon, "EraTaskIcon", asyncMode: false);
        Process.Value = $"{Marked(task.status, row.Count)}/{row.Count}";
        ProgressSlider.Value = (float)task.status / Math.Max(1, row.Count);
        Mask.Active = task.state == QuestStateFinish;

        BtnGoto.Active = task.state == QuestStateGoOn;
        BtnGoto.OnClick(() => GoTo(task));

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
        ChapterTaskGameData.I.GetChapterQuestReward(task.cfgID);
    }
}
