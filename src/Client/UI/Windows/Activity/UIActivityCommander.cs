namespace UI;

/// <summary>
/// Six races on six days, each with rewards for points. The ranking has its own window; a broad page also shows today's ranking beside the
/// rewards.
/// </summary>
public sealed class UIActivityCommander(SceneObject root) : UIActivityModule<ActivityCommanderModule>(root)
{
    const int StageCount = 6;

    [PopupField("Top/RankNum/Title/Num")] Text rankNum;
    [PopupField("Top/ScoreNum/Num")] Text scoreNum;
    [PopupField("TimeTips")] Text timeTips;
    [PopupField("UIActivityCommonTask")] SceneObject taskRoot;
    [PopupField("UIActivityCommonTask/ScrollView")] CardList taskList;
    [PopupField("Ranking")] SceneObject ranking;
    [PopupField("Ranking/List")] ScrollViewPro rankList;
    [PopupField("Ranking/Own")] EventRankRow ownRow;

    List<UICommanderStage> stages = null!;
    Transform? clicked;

    /// <summary>Whether today's race is over and the next one has been requested.</summary>
    bool hasRequestedNext;

    public override void UpdateSecond()
    {
        stages.ForEach(stage => stage.ShowTime());
        ShowPhase();
        bool hasNext = data.stage is > 0 and < StageCount;
        if (!hasNext || hasRequestedNext || !data.GetCommanderStageIsEnd(data.stage)) return;

        hasRequestedNext = true;
        Data.ReqActvInfo(ActId);
    }

    protected override void OnInit()
    {
        stages = [.. UIHelper.NumberedNodes(rootObj, "Top/Stage/Stage", StageCount).Select(node => new UICommanderStage(node))];
        rootObj.Child("Top/Info").OnClick(ShowPoints);
    }

    protected override void OnRefresh()
    {
        hasRequestedNext = false;
        ShowRank();
        foreach (var (index, stage) in stages.Index())
        {
            if (data.GetCommanderStageCfg(index + 1) is { } row)
                stage.SetDataByCfg(row, isCur: row.StageID == data.stage);
        }

        var quests = data.curStageData?.quests ?? [];
        var inOrder = quests.OrderBy(quest => data.GetCommanderQuestCfg(quest.CfgID)?.DIsplayID).ToArray();
        taskList.SetRows(inOrder, FillTask, resetPos: false);
        ShowPhase();
    }

    [PopupEvent(TEventType.ActvRankListAck)]
    void ShowRank()
    {
        if (!isShow || data.curStageData is not { } today) return;

        var places = Data.GetActvRankByStageId(ActId, today.stage);
        long score = Math.Max(places?.selfScore ?? 0, today.Score);
        rankNum.Value = places is { selfPos: > 0 } ? $"{places.selfPos}" : "-";
        scoreNum.Value = $"{score}";

        var ranks = places?.items ?? [];
        rankList.SetRows(ranks, (row, rank) => new EventRankRow(row.Child("Item")).Show(rank), resetPos: false);
        ownRow.ShowOwn(places?.selfPos ?? 0, score);
    }

    [PopupEvent(TEventType.TakeQuestRewardAck)]
    void OnTakeQuestRewardAck(List<TypIDVal> rewards, long actId)
    {
        if (actId == ActId) UIHelper.ShowFlyEffect(rewards, clicked.Alive);
    }

    /// <summary>Shows the tasks, or a countdown before the races and between their end and the event's closing.</summary>
    void ShowPhase()
    {
        var brief = ActivityData.Brief;
        var (key, until) = brief.CurrentState switch
        {
            ActivityState.ForeCast => ("Actv_Commander_BeginningTips", brief.ForeCastTime),
            ActivityState.End => ("Actv_Commander_EndingTips", brief.CloseTime),
            _ => ("", 0),
        };

        bool isOn = key == "";
        taskRoot.Active = isOn;
        ranking.Active = isOn && Columns.IsBroad(rootObj);
        timeTips.SceneObject.Active = !isOn;
        if (!isOn)
            timeTips.Value = LocalizationMgr.Format(key, UIHelper.GetFormatTime(until - GameTime.Time));
    }

    protected override void OnArranged() => ShowPhase();

    void FillTask(SceneObject row, CommanderQuest quest)
    {
        if (data.GetCommanderQuestCfg(quest.CfgID) is not { } cfg) return;

        long score = data.curStageData!.Score;
        var state = QuestState.Of(isClaimed: quest.State == (int)QuestStateReward, isDone: score >= cfg.Count);
        var line = new EventTaskLine(row.Child("Item"));
        line.Show(LocalizationMgr.Format(cfg.QuestDes, cfg.Count), $"{score}", $"{cfg.Count}", state, cfg.DisplayReward);
        line.OnClaim(button =>
        {
            clicked = button.Transform;
            Data.ReqTakeQuestReward(ActId, quest.CfgID, data.stage);
        });

        if (TaskTypeOf(cfg.StageID) is { } place)
            line.OnGo(() => TaskUtils.GoTo(place));
        else
            line.HideGoButton();
    }

    /// <summary>Where points for a race are earned, as a task type. Null for the merging race, whose tasks have no "Go" button.</summary>
    static int? TaskTypeOf(int stage) => stage switch
    {
        1 => 502, // the monsters on the map
        2 => 505, // resources on the map
        3 => 9999, // the city
        4 => 202, // the heroes
        6 => 601, // the map
        _ => null,
    };

    void ShowPoints()
    {
        if (data.GetCommanderStageCfg(data.stage) is not { } stage) return;

        PopupManager.I.ShowPanel<UIActivityCommanderScore>(new UIActivityCommanderScoreData
        {
            datas = [.. stage.ScoreIDs.Select(data.GetCommanderScoreCfg).OfType<CommanderScoreCfg>()],
        });
    }
}

/// <summary>The race of one of the six days: its name and, if it is today's, the time left.</summary>
public sealed class UICommanderStage(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Green")] SceneObject greenState;
    [PopupField("Gray")] SceneObject gray;
    [PopupField("Title")] Text numTitle;
    [PopupField("Time")] Text timeTitle;
    [PopupField("Time/Text")] Text time;

    CommanderStageCfg? cfg;

    public void SetDataByCfg(CommanderStageCfg cfg, bool isCur)
    {
        this.cfg = cfg;
        greenState.Active = isCur;
        timeTitle.SceneObject.Active = isCur;
        numTitle.SceneObject.Active = !isCur;
        numTitle.Value = LocalizationMgr.Get(cfg.ActvCommanderStageNmae1);
        timeTitle.Value = LocalizationMgr.Get(cfg.ActvCommanderStageNmae2);
        ShowTime();
    }

    public void ShowTime()
    {
        if (cfg != null) time.Value = UIHelper.GetFormatTime(Math.Max(0, cfg.EndTime - GameTime.Time));
    }

    protected override void OnInit() => gray.OnClick(() =>
    {
        if (cfg == null) return;

        UIBubbleTipsMgr.I.ShowTip(
            LocalizationMgr.Get(cfg.ActvCommanderStageNmae1), LocalizationMgr.Get(cfg.ActvCommanderStageNmae3), 0, gray.Transform);
    });
}

/// <summary>Banner of the races. Clicking its rewards opens the rankings.</summary>
public sealed class UIActivityCommanderBanner(SceneObject root) : UIActivityBanner(root)
{
    protected override bool HasRankRewards => true;

    protected override void OnRewardItemClick()
    {
        if (ActivityData.Content.GetModule((int)ActivityType.Commander) is ActivityCommanderModule commander)
        {
            PopupManager.I.ShowPanel<UIActivityCommanderRankReward>(
                new UIActivityCommanderRankRewardData { activityId = ActId, stage = commander.stage });
        }
    }
}
