namespace DeepUI;

public sealed class UIRewardPopData : PopupData
{
    public string title = "";
    public List<RewardItemPopData> rewardsDatas = [];
}

/// <summary>Shows the rewards for each range of ranks.</summary>
[Popup("Public/UIRewardPop")]
public sealed class UIRewardPop : TitledListPopup
{
    protected override void Fill()
    {
        var data = Data as UIRewardPopData ?? new();
        Show(data.title, data.rewardsDatas.Count, root => new RewardPopItemWidget(root), (row, i) => row.SetData(data.rewardsDatas[i]));
    }
}

public sealed class RewardPopItemWidget(SceneObject? root) : UIWidgetBase(root)
{
    [PopupField("Rank")] RankIconWidget rankIconWidget;
    [PopupField("Reward")] ItemScrollWidget rewardsWidget;

    public void SetData(RewardItemPopData? data)
    {
        if (data == null) return;

        rankIconWidget.SetData(data.minRank, data.maxRank);
        if (data.cfgRewards is { Count: > 0 })
            rewardsWidget.SetData(data.cfgRewards.Where(IsShown).ToList());
        else
            rewardsWidget.SetData(data.rewards);
    }

    /// <summary>False for unknown items and those of the class "chronicle", which are left out.</summary>
    static bool IsShown(CValTypId_isi reward) => reward.Typ != "item" || CH<CItem>.I(reward.Id) is { Class: not "chronicle" };
}
