using ArenaGameData = Game.Data.ArenaGameData;

namespace UI;

/// <summary>Rewards for arena points. Claimable ones come first, claimed ones last.</summary>
sealed class ArenaGoals(SkelnLoopListView list)
{
    static ArenaGameData Arena => ArenaGameData.I;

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
    /// Shows the rewards, even if the player has closed the window in the meantime. After a refusal, redraws the rows, since the clicked
    /// one already looks claimed.
    /// </summary>
    void OnClaimed(ArenaGetScoreRewardAck answer)
    {
        if (answer.err != ErrCodeSuccess || CH<CArenaPointReward>.I(answer.Index) is not { } row)
        {
            Show();
            return;
        }

        var rewards = CH<CReward>.I(row.Reward)!.View.ConvertAll(GameUtils.ConvertType);

        // As a panel, it would hide the panel with the goals, which would block the next claim.
        PopupManager.I.ShowDialog<UIGetRewardList>(new UIGetRewardListData
        {
            rewards = rewards,
            callBack = Show,
            beside = UIGetRewardList.ClaimNext(button => button.Name == "ButtonYe" && !Refusal.IsBlocked(button)),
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
