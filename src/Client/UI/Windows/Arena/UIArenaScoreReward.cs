namespace UI;

public sealed class UIArenaScoreRewardData : PopupData;

/// <summary>The rewards for points. What can be claimed stands first, what was claimed last.</summary>
[Beside(typeof(UIArenaMain))]
[Popup("Arena/UIArenaAward")]
public sealed class UIArenaScoreReward : HistoricPopupLayer
{
    [PopupField("Root/Animation/content/list")] SkelnLoopListView loopListView;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;

    static ArenaGameData Arena => ArenaGameData.I;

    protected override void OnShown()
    {
        MessageMgr.RegisterMsg<ArenaGetScoreRewardAck>(this, OnArenaGetScoreRewardAck);
        UpdateUI();
        loopListView.MovePanelToItemIndex(0);
    }

    /// <summary>A held defence brings points too, and a new season takes them.</summary>
    [PopupEvent(TEventType.ArenaPlayerDataNtf)]
    void UpdateUI()
    {
        var rows = CH<CArenaPointReward>.RawList()
            .OrderByDescending(IsClaimable)
            .ThenBy(row => Arena.IsGetScoreReward(row.Id))
            .ThenBy(row => row.Id)
            .ToList();
        loopListView.SetRows(
            rows.Count, root => new GoalRow(root.Child("items")), (row, index) => row.SetData(rows[index]), resetPos: false);
    }

    static bool IsClaimable(CArenaPointReward row) => !Arena.IsGetScoreReward(row.Id) && Arena.HistoryHighScore >= row.Point;

    /// <summary>A row takes the look of a claimed one at the click, so a refusal draws it again.</summary>
    void OnArenaGetScoreRewardAck(ArenaGetScoreRewardAck answer)
    {
        if (answer.err != ErrCode.ErrCodeSuccess || CH<CArenaPointReward>.I(answer.Index) is not { } row)
        {
            UpdateUI();
            return;
        }

        var rewards = CH<CReward>.I(row.Reward)!.View.ConvertAll(GameUtils.ConvertType);
        PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = rewards, flyAssets = true, callBack = UpdateUI });
    }

    sealed class GoalRow(SceneObject root) : UIWidgetBase(root)
    {
        [PopupField("des")] Text goal;
        [PopupField("num")] Text progress;
        [PopupField("ButtonYe")] SceneObject claim;
        [PopupField("Check")] SceneObject tick;

        PrizeCells prizes = null!;

        public void SetData(CArenaPointReward row)
        {
            bool isReached = Arena.HistoryHighScore >= row.Point;
            goal.Value = LocalizationMgr.Format("Arena_Points_Reward_Conditions", row.Point);
            progress.Value = $"<color={(isReached ? "#3C6830" : "#B02A1F")}>{Arena.HistoryHighScore}</color>/{row.Point}";
            prizes.Show(row.Reward);

            ShowClaimed(Arena.IsGetScoreReward(row.Id));
            foreach (var image in claim.AllBelow<Image>(inactive: true)) image.Grey = !isReached;
            claim.Get<Image>().Touchable = isReached;
            claim.OnClick(() =>
            {
                ShowClaimed(true);
                Arena.SendArenaGetScoreRewardReq(row.Id);
            });
        }

        protected override void OnInit() => prizes = new PrizeCells(rootObj.Child("Content"));

        void ShowClaimed(bool isClaimed) => (claim.Active, tick.Active) = (!isClaimed, isClaimed);
    }
}
