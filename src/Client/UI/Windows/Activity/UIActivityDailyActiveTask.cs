namespace UI;

/// <summary>The daily tasks. Claimed ones move to the end.</summary>
public sealed class UIActivityDailyActiveTask(SceneObject root) : UIActivityModule<ActivityDailyTaskModule>(root)
{
    [PopupField("ScrollView/Content")] SceneObject content;

    protected override void OnRefresh() =>
        UIHelper.FillList(
            content, data.tasks, (cell, task) => new DailyActiveTaskWidget(cell).SetData(task, ActId));

    [PopupEvent(TEventType.ActvQuestRewardAck)]
    void OnClaimed(List<TypIDVal> rewards, long actId)
    {
        if (actId == ActId) UIHelper.ShowFlyEffect(rewards);
    }
}

public sealed class DailyActiveTaskWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Title/Text")] Text title;
    [PopupField("Reward")] SceneObject rewardList;
    [PopupField("Button")] BtnDescWidget btn;
    [PopupField("Button")] Image btnImage;
    [PopupField("Check")] Image checkImg;

    static ActivityGameData Data => ActivityGameData.I;

    public void SetData(ActvQuest task, long actId)
    {
        bool isDone = task.cnt >= task.count;
        bool isClaimed = task.state == QuestStateReward;
        bool canClaim = task.state == QuestStateFinish;

        string done = UIHelper.Colored($"{Math.Min(task.cnt, task.count)}", isDone ? "good" : "bad");
        title.Value = $"{LocalizationMgr.Format(task.questDes, task.count)} {done}/{task.count}";

        UIActivityModule.FillCells(rewardList.Children, task.rewards);
        checkImg.Enabled = isClaimed;
        btn.SetRootVisible(!isClaimed);
        btn.SetData(LocalizationMgr.Get(canClaim ? "Quest_Collect_Btn" : "Quest_Go_Btn"));
        Theme.Recolor(btnImage, canClaim ? "gold" : "slate");
        btn.SetBtnClickCallBack(() =>
        {
            if (canClaim)
                Claim(task, actId);
            else if (!RunningClick.IsClaiming)
                TaskUtils.GoTo(task.questType);
        });
    }

    static void Claim(ActvQuest task, long actId)
    {
        if (Data.GetTaskResetState())
            FloatTips.FloatKey("Activity_quest_tips_001");
        else
            Data.ActvQuestRewardReq(actId, task.cfgID);
    }
}

/// <summary>Banner of the daily tasks, with a countdown to the next ones.</summary>
public sealed class UIActivityDailyActiveTaskBanner(SceneObject root) : UIActivityBanner<ActivityDailyTaskBannerModule>(root)
{
    const int ResetsDaily = 1;

    [PopupField("Time")] Text timeText;

    long nextDay;

    public override void UpdateSecond()
    {
        base.UpdateSecond();
        SetTime();
    }

    protected override void OnRefresh()
    {
        base.OnRefresh();
        timeText.SceneObject.Active = data.ResetType == ResetsDaily;
        nextDay = (GameTime.Time / TimeSpan.MillisecondsPerDay + 1) * TimeSpan.MillisecondsPerDay;
        SetTime();
    }

    void SetTime()
    {
        long left = nextDay - GameTime.Time;
        timeText.Value = left >= 0
            ? LocalizationMgr.Format("Activity_quest_time_desc_001", UIHelper.GetFormatTime(left, useDay: false))
            : LocalizationMgr.Get("Activity_quest_time_desc_002");
        if (left < 0 && !Data.GetTaskResetState()) RequestNextDay();
    }

    void RequestNextDay()
    {
        Data.SetResetState(true);
        Data.ReqActvInfo(ActId);
    }
}
