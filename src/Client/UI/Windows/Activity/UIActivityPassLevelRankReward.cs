namespace UI;

public sealed class UIActivityPassLevelRankRewardData : PopupData
{
    public long activityId;
    public List<ActvRankReward> actvRankRewards = [];
}

/// <summary>Rewards for each place in a race.</summary>
[Popup("Activity/UIActivityPassLevelRankReward")]
public sealed class UIActivityPassLevelRankReward : HistoricPopup
{
    [PopupField("Root/Canvas/ScrollView")] ScrollViewPro scrollViewPro;

    protected override void OnPreShown()
    {
        var steps = (Data as UIActivityPassLevelRankRewardData)?.actvRankRewards ?? [];
        scrollViewPro.SetRows(steps.Count, (row, index) => Fill(row, steps[index], index + 1));
    }

    static void Fill(SceneObject row, ActvRankReward step, int place)
    {
        ShowRanks(row.Child("Item"), step, place);
        UIActivityModule.FillRewards(row.Child("Item/Reward/Content"), step.display);
    }

    /// <summary>Shows a step's places. The first three have medals, unless a step covers several places.</summary>
    /// <param name="place">Position of the step in the list, from 1.</param>
    public static void ShowRanks(SceneObject row, ActvRankReward step, int place)
    {
        bool isSingle = step.fromRank == step.toRank;
        bool hasMedal = isSingle && place <= RankMedals.Count;
        string places = isSingle ? $"{step.fromRank}" : $"{step.fromRank}-{step.toRank}";
        RankMedals.Show(row, hasMedal ? place : 0);
        row.Get<Text>("NumText").Value = hasMedal ? "" : places;
    }
}
