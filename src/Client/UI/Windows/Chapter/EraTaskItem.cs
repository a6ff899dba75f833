namespace UI;

/// <summary>One task in the era window: how far it is, and the button that leads to it or claims it.</summary>
public sealed class EraTaskItem : UIGridItem
{
    public Text Des = null!, Process = null!;
    public Slider ProgressSlider = null!;
    public SceneObject Mask = null!, BtnGoto = null!, BtnReward = null!;
    public Image Icon = null!;

    bool clickedReward;

    /// <summary>The progress in red letters, or in green once it has reached the goal.</summary>
    public static string Marked(long progress, long goal) => $"<color={(progress < goal ? "#B02A1F" : "#3C6830")}>{progress}</color>";

    public override void InitData(object? data)
    {
        if (data is not R8Quest { ConfigData: { } row } task) return;

        long progress = task.status;
        clickedReward = false;
        Des.Value = task.GetDes();
        Process.Value = $"{Marked(progress, row.Count)}/{row.Count}";
        ProgressSlider.Value = (float)progress / Math.Max(1, row.Count);
        Mask.Active = task.state == QuestState.QuestStateFinish;
        BtnGoto.Active = task.state == QuestState.QuestStateGoOn;
        BtnReward.Active = task.state == QuestState.QuestStateReward;
        UIHelper.SetImage(Icon, row.Icon, "EraTaskIcon", asyncMode: false);
        BtnGoto.OnClick(() => GoTo(task));
        BtnReward.OnClick(() => Claim(task));
    }

    static void GoTo(R8Quest task)
    {
        if (TryGoOnInTree((Deed)task.ConfigData!.QuestType)) return;

        PopupManager.I.ClosePopup<UIEra>();
        task.TaskGoTo();
    }

    /// <summary>
    /// A research that is under way can be sped up from here. On a broad page the tree of technologies stands beside the tasks: to lead there
    /// would change nothing, so the player is led to what he can do in it.
    /// </summary>
    public static bool TryGoOnInTree(Deed deed)
    {
        if (deed is not (Deed.Research or Deed.SpeedUps)) return false;
        if (PopupManager.I.FindPopup<UIEra>() is not { } page) return false;

        if (deed == Deed.SpeedUps && Research.Techs.GetTechLevelUpInfo(0) is { } running)
        {
            Research.Of(running.techTp).OpenSpeedUp();
            return true;
        }

        if (!page.ShowsTreeBesideTasks) return false;

        // One that must wait says for what.
        var next = Research.Techs.All
            .Where(tech => tech.Type != TechType.Castle && tech.NextRow != null && (tech.MeetsConditions || deed == Deed.Research))
            .MinBy(tech => (!tech.MeetsConditions, tech.IsRunning, tech.CurLevel));
        next?.OpenLevelUp();
        return next != null;
    }

    void Claim(R8Quest task)
    {
        if (clickedReward) return;

        clickedReward = true;
        ChapterTaskGameData.I.GetChapterQuestReward(task.cfgID);
    }
}
