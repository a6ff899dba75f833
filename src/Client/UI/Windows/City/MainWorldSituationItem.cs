using static Logic.MainWorldSituationState;

namespace UI;

/// <summary>A chapter of the chronicle, with its goal, progress and rewards, and the currently possible action.</summary>
public sealed class MainWorldSituationItem : Component
{
    // The title, with different frames depending on the state.
    public Text _titleText, _titleDes;
    public Image _titleBg;
    public SceneObject _titleBg_notOpen, _titleBg_underway, _titleBg_completed, _titleBg_unfinished;

    // Progress towards the goal.
    public Slider _taskSlider;
    public Text _taskSliderDes;

    // The rewards.
    public Text _rewardTitle;
    public SceneObject _rewardObj, _rewardParent, _rewardItem, _rewardRank;
    public SceneObject _rewardStyle1, _rewardStyle2;

    // Footer, which is different for each state.
    public SceneObject _state_UnActive, _state_Active, _state_CanGet, _state_Get, _state_Over;
    public Text _unActiveDes, _activeTimeDes, _overDes, _overTime1, _overTime2;
    public SceneObject _getBtn, _state_RankBtn, _state_RankBtn_UnActive;

    // Event unlocked by the chapter.
    public SceneObject _head_Obj, _head_Info, _head_Btn, _head_isLock, _head_UnLock;
    public Image _head_icon;
    public Text _head_Des;

    /// <summary>Type of goal whose amount is its parameter instead of its count.</summary>
    const int ParamCountedTargetType = 10;

    WorldSituationData? showData;

    WorldSituationData Chapter => showData!;

    public void RefreshShowData(WorldSituationData chapter)
    {
        showData = chapter;
        ShowTaskInfo();
        ChangeShowByState(chapter.State);
        RefreshHead(chapter.State);
        RefreshShowGrid();
        RefreshCountdown();
    }

    protected override void OnCreate()
    {
        _getBtn.OnClick(ClickGetRewardBtn);
        _state_RankBtn.OnClick(ClickRankBtn);
        _state_RankBtn_UnActive.OnClick(() => FloatTips.FloatKey("chronicle_txt_12"));
        _rewardRank.OnClick(ClickRewardRankBtn);
        _head_Info.OnClick(ClickBossInfo);
        _head_Btn.OnClick(ClickBossInfo);
    }

    protected override void OnEnable() => FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => RefreshCountdown());

    protected override void OnDisable() => FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);

    void ShowTaskInfo()
    {
        var row = Chapter.Row;
        int goal = Math.Max(1, row.TargetType == ParamCountedTargetType ? row.Params : row.Count);
        int progress = Math.Min(Chapter.Progress, goal);
        _taskSlider.Value = (float)progress / goal;
        _taskSliderDes.Value = $"{progress}/{goal}";

        _titleText.Value = LocalizationMgr.Get(row.Name);
        _titleDes.Value = LocalizationMgr.Format(row.Des, row.Count, row.Params);
        UIHelper.SetImage(_titleBg, row.Banner);

        _rewardTitle.Value = row.CollectionType switch
        {
            1 => LocalizationMgr.Get("Chronicle_All_Reward_Label"),
            2 => LocalizationMgr.Get("Chronicle_Alliance_Reward_Label"),
            3 => LocalizationMgr.Get("Chronicle_No1_Reward_Label"),
            _ => "",
        };
    }

    void ChangeShowByState(MainWorldSituationState state)
    {
        _titleBg_notOpen.Active = state == UnActive;
        _titleBg_underway.Active = state == Active;
        _titleBg_completed.Active = state is CanGet or Get;
        _titleBg_unfinished.Active = state == Over;

        _state_UnActive.Active = state == UnActive;
        _state_Active.Active = state == Active;
        _state_CanGet.Active = state == CanGet;
        _state_Get.Active = state == Get;
        _state_Over.Active = state == Over;

        bool hasRanking = !string.IsNullOrEmpty(Chapter.Row.ViewDes);
        _state_RankBtn.Active = hasRanking && state > UnActive;
        _state_RankBtn_UnActive.Active = hasRanking && state == UnActive;
        _rewardRank.Active = Chapter.Rewards.Count > 1;

        string finished = Chapter.FinishTime > 0 ? UIStringUtils.FormatTimestamp(Chapter.FinishTime) : "";
        _overTime1.Value = finished;
        _overTime2.Value = finished;
    }

    /// <summary>Shows the event that the chapter unlocks, if any, beside the rewards, which then have less room.</summary>
    void RefreshHead(MainWorldSituationState state)
    {
        var boss = Chapter.Event;
        _head_Obj.Active = boss != null;
        _rewardStyle2.Active = boss != null;
        _rewardStyle1.Active = boss == null;
        _rewardObj.SetParent(boss == null ? _rewardStyle1 : _rewardStyle2, keepPlace: false);
        if (boss == null) return;

        bool isReached = state is CanGet or Get or Over;
        _head_isLock.Active = !isReached;
        _head_UnLock.Active = isReached;
        _head_Des.Value = LocalizationMgr.Format(boss.UnlockName, boss.EventParam1);
        UIHelper.SetImage(_head_icon, boss.UnlockShow);
    }

    void RefreshShowGrid()
    {
        // The last entry is the reward for the lowest ranks. A separate list contains those for all ranks.
        var rewards = CH<CReward>.I(Chapter.Rewards.LastOrDefault()?.RewardId ?? 0)?.Rewards() ?? [];
        UIHelper.FillList(_rewardParent, rewards, (node, reward) =>
        {
            var cell = new BagItemNewWidget(node);
            cell.SetData(reward);
            cell.SetEffectVisible(Chapter.State == CanGet);
        });
    }

    void RefreshCountdown()
    {
        if (showData is { State: Active })
            _activeTimeDes.Value = UIStringUtils.SecondsToFormatTimeHHMMSS(Math.Max(0, showData.EndTime - GameTime.Time) / 1000);
    }

    void ClickGetRewardBtn()
    {
        int needed = Chapter.Row.CollectionLimit;
        if (LSkill.I.GetMainCityLevel() < needed)
            FloatTips.FloatMsg(LocalizationMgr.Format("Chronicle_Reward_Lv", needed));
        else
            WorldSituationMgr.I.CTS_GetServerHistoryReward(Chapter.Row.Id);
    }

    void ClickBossInfo()
    {
        if (Chapter.Event is { EventParam1: > 0 } boss)
            PopupManager.I.ShowPanel<UIMainWorldSituationBoss>(new MainWorldSituationBossData { eventID = boss.Id });
    }

    void ClickRankBtn() => WorldSituationMgr.I.CTS_GetServerHistoryRank(Chapter.Row.Id, LocalizationMgr.Get(Chapter.Row.ViewDes));

    void ClickRewardRankBtn() =>
        PopupManager.I.ShowPanel<UIMainWorldSituationRewardRank>(new UIMainWorldSituationRewardRankData { rankList = Chapter.Rewards });
}
