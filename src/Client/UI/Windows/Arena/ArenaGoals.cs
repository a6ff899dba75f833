using ArenaGameData = Game.Data.ArenaGameData;

namespace UI;

/// <summary>The rewards for points. What can be claimed stands first, what was claimed last.</summary>
sealed class ArenaGoals(SkelnLoopListView list)
{
    static ArenaGameData Arena => ArenaGameData.I;

    /// <summary>Called whenever the player's points may have changed: a held defence brings some, a new season takes them all.</summary>
    public void Show()
    {
        var rows = CH<CArenaPointReward>.RawList()
            .OrderByDescending(IsClaimable)
            .ThenBy(row => Arena.IsGetScoreReward(row.Id))
            .ThenBy(row => row.Id)
            .ToList();
        list.SetRows(rows, root => new GoalRow(root.Child("items"), OnClaimed), (row, goal) => row.SetData(goal), resetPos: false);
    }

    static bool IsClaimable(CArenaPointReward row) => !Arena.IsGetScoreReward(row.Id) && Arena.HistoryHighScore >= row.Point;

    /// <summary>
    /// Shows the prizes, even if the player has closed the window meanwhile. After a refusal the rows are drawn anew, since the clicked one
    /// looks claimed by then.
    /// </summary>
    void OnClaimed(ArenaGetScoreRewardAck answer)
    {
        if (answer.err != ErrCodeSuccess || CH<CArenaPointReward>.I(answer.Index) is not { } row)
        {
            Show();
            return;
        }

        var rewards = CH<CReward>.I(row.Reward)!.View.ConvertAll(GameUtils.ConvertType);

        // As a panel it would hide that of the goals, and with it the next claim.
        PopupManager.I.ShowDialog<UIGetRewardList>(new UIGetRewardListData
        {
            rewards = rewards,
            callBack = Show,
            beside = UIGetRewardList.ClaimNext(button => button.Name == "ButtonYe" && !Refusal.Stops(button)),
        });
    }

    sealed class GoalRow(SceneObject root, Action<ArenaGetScoreRewardAck> onClaimed) : UIWidgetBase(root)
    {
        [PopupField("des")] Text goal;
        [PopupField("num")] Text progress;
        [PopupField("ButtonYe")] SceneObject claim;
        [PopupField("Check")] SceneObject tick;

        PrizeCells prizes = null!;

        public void SetData(CArenaPointReward row)
        {
            goal.Value = LocalizationMgr.Format("Arena_Points_Reward_Conditions", row.Point);
            progress.Value = ColorText.OfProgress(Arena.HistoryHighScore, row.Point);
            prizes.Show(row.Reward);

            ShowClaimed(Arena.IsGetScoreReward(row.Id));
            claim.OnClick(() =>
            {
                ShowClaimed(true);
                Arena.SendArenaGetScoreRewardReq(row.Id, onClaimed);
            }, unless: () => Arena.HistoryHighScore >= row.Point ? null : $"{ErrCodeArenaPointRewards}");
        }

        protected override void OnInit() => prizes = new PrizeCells(rootObj.Child("Content"));

        void ShowClaimed(bool isClaimed)
        {
            claim.Active = !isClaimed;
            tick.Active = isClaimed;
        }
    }
}
