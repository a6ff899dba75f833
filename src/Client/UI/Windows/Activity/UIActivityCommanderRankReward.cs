namespace UI;

public sealed class UIActivityCommanderRankRewardData : PopupData
{
    public long activityId;

    /// <summary>Number of today's race.</summary>
    public int stage;
}

/// <summary>Rankings of today's race and of all races together, with the rewards for each place.</summary>
[Popup("Activity/UIActivityCommanderRankReward_New")]
public sealed class UIActivityCommanderRankReward : HistoricPopup
{
    /// <summary>Stage number that stands for the overall ranking.</summary>
    const int Total = 0;

    const int StageCount = 6;
    const int MaxShownRank = 999;

    /// <summary>Insets of the list when it starts right below the tabs.</summary>
    static readonly Vector4 insetsBelowTabs = new(44, 92, 44, 190);

    /// <summary>Insets of the list when it starts below the row with the player's place in each race.</summary>
    static readonly Vector4 insetsBelowRaces = new(44, 256, 44, 190);

    [PopupField("Root/Title/TitleText")] Text title;
    [PopupField("Root/BG/BG1/Tab")] SceneObject tabs;
    [PopupField("Root/BG/BG1/RankListScrollView")] ScrollViewPro rankListScrollView;
    [PopupField("Root/BG/BG1/RewardListScrollView")] ScrollViewPro rewardListScrollView;
    [PopupField("Root/BG/BG1/RankListButtom")] SceneObject rankListBottom;
    [PopupField("Root/BG/BG1/RankListButtom/Item")] EventRankRow selfItem;
    [PopupField("Root/BG/BG1/RankListTitle")] SceneObject rankListTitle;
    [PopupField("Root/BG/BG1/Tab/RewardBtn")] SceneObject rewardBtn;
    [PopupField("Root/BG/BG1/Tab/RankBtn")] SceneObject rankBtn;

    bool showsRewards, isTotal;

    UIActivityCommanderRankRewardData Race => (UIActivityCommanderRankRewardData)Data!;

    ActvRankListAck? Ranking => ActivityGameData.I.GetActvRankByStageId(Race.activityId, isTotal ? Total : Race.stage);

    protected override void OnLoad()
    {
        rewardBtn.OnClick(() => Show(rewards: true));
        rankBtn.OnClick(() => Show(rewards: false));
        tabs.Get<SkelnTab>("tab1").AddTabClickEvent(() => Turn(toTotal: false));
        tabs.Get<SkelnTab>("tab2").AddTabClickEvent(() => Turn(toTotal: true));
    }

    protected override void OnPreShown()
    {
        ActivityGameData.I.ReqActvAllStageRankList(Race.activityId, LPlayer.I.PlayerID);
        Show(rewards: false);
    }

    void Turn(bool toTotal)
    {
        // The overall ranking may have changed since the window was opened.
        if (toTotal && !isTotal)
            ActivityGameData.I.ReqActvRankList(Race.activityId, Total, LPlayer.I.PlayerID, 0, ActivityGameData.MaxRankEntries);
        isTotal = toTotal;
        Fill();
    }

    /// <summary>Switches between the ranking and its rewards. Both start with today's race.</summary>
    void Show(bool rewards)
    {
        showsRewards = rewards;
        isTotal = false;
        tabs.Find<SkelnTabGroup>().Alive?.SetDefaultTabOn("tab1");
        Fill();
    }

    [PopupEvent(TEventType.ActvRankListAck)]
    void Fill()
    {
        ShowParts();
        ShowRaceRanks();

        var ranks = Ranking?.items ?? [];
        var rewards = Ranking?.rankRewards ?? [];
        rankListScrollView.SetRows(ranks.Count, (row, index) => FillRank(row, ranks[index], index + 1), resetPos: false);
        rewardListScrollView.SetRows(rewards.Count, (row, index) => FillReward(row, rewards[index], index + 1), resetPos: false);
        selfItem.ShowOwn(Ranking?.selfPos ?? 0, Ranking?.selfScore ?? 0);
    }

    void ShowParts()
    {
        title.Value = LocalizationMgr.Get(showsRewards ? "Race_rewards" : "Rank_Btn_Text");
        rewardBtn.Active = !showsRewards;
        rankBtn.Active = showsRewards;
        rewardListScrollView.SceneObject.Active = showsRewards;
        rankListScrollView.SceneObject.Active = !showsRewards;
        rankListBottom.Active = !showsRewards;
        rankListTitle.Active = !showsRewards && isTotal;
        rankListScrollView.SceneObject.RectTransform.Place(new() { Insets = rankListTitle.Active ? insetsBelowRaces : insetsBelowTabs });
    }

    void ShowRaceRanks()
    {
        for (int stage = 1; stage <= StageCount; stage++)
            rankListTitle.Get<Text>($"Rank/Rank{stage}").Value = RankIn(stage);
    }

    string RankIn(int stage) => ActivityGameData.I.GetActvRankByStageId(Race.activityId, stage)?.selfPos switch
    {
        null or 0 => "-",
        > MaxShownRank => $"{MaxShownRank}+",
        var place => $"{place}",
    };

    static void FillRank(SceneObject row, RankItem rank, int place)
    {
        new EventRankRow(row.Child("Item")).Show(rank);
        RankMedals.Show(row.Child("Item"), place);
    }

    void FillReward(SceneObject row, ActvRankReward step, int place)
    {
        UIActivityPassLevelRankReward.ShowRanks(row.Child("Item"), step, place);
        UIHelper.FillSlots(row.Child("Item/Grid").Children, step.display, (cell, reward) =>
        {
            new ItemNewWidget(cell).SetData(reward);
            UIHelper.AddItemDrag(rewardListScrollView, cell);
        });
    }
}
