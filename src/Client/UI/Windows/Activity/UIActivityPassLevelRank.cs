namespace UI;

/// <summary>The race of stages: the best three on their blocks, the others in a list, the player at the foot.</summary>
public sealed class UIActivityPassLevelRank(SceneObject root) : UIActivityModule<ActivityPassLevelRankModule>(root)
{
    const RankType ByStage = RankTypeStage;

    [PopupField("Top/Item1")] PodiumPlace first;
    [PopupField("Top/Item2")] PodiumPlace second;
    [PopupField("Top/Item3")] PodiumPlace third;
    [PopupField("Canvas/ScrollView")] ScrollViewPro scrollViewPro;
    [PopupField("Buttom/Item")] EventRankRow ownRow;

    protected override void OnInit()
    {
        foreach (var place in (PodiumPlace[])[first, second, third]) place.OnClick(Visit);
    }

    protected override void OnRefresh()
    {
        var ranking = Data.GetActvRankById(ActId);
        foreach (var (index, place) in new[] { first, second, third }.Index())
        {
            int number = index + 1;
            var rank = data.Top3RanksItems.ElementAtOrDefault(index);
            place.Show(rank, ByStage, emptyScore: 0);
            place.IsMarked = rank?.ID == LPlayer.I.PlayerID;
            var prize = ranking?.rankRewards.Find(step => step.fromRank <= number && number <= step.toRank);
            FillRewards(rootObj.Child($"Top/Item{number}/Prizes"), prize?.display ?? []);
        }

        var ranks = data.RanksItems;
        scrollViewPro.SetRows(ranks, (row, rank) => new EventRankRow(row.Child("Item")).Show(rank), resetPos: false);

        ownRow.ShowOwn(ranking?.selfPos, ranking?.selfScore ?? 0);
    }

    static void Visit(RankItem? rank)
    {
        if (rank != null) UIOtherPlayerData.Open(rank.ID, overPanels: true);
    }
}

public sealed class UIActivityPassLevelBanner(SceneObject root) : UIActivityBanner(root);

public sealed class UIActivityPassLevelRankRewardData : PopupData
{
    public long activityId;
    public List<ActvRankReward> actvRankRewards = [];
}

/// <summary>What the places of a race bring.</summary>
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
        ShowPlaces(row.Child("Item"), step, place);
        UIActivityModule.FillRewards(row.Child("Item/Reward/Content"), step.display);
    }

    /// <summary>The first three steps wear medals, unless they are for several places.</summary>
    /// <param name="number">Where the step stands in the list, from 1.</param>
    public static void ShowPlaces(SceneObject row, ActvRankReward step, int number)
    {
        bool isSingle = step.fromRank == step.toRank;
        bool hasMedal = isSingle && number <= PlaceMedals.Count;
        string places = isSingle ? $"{step.fromRank}" : $"{step.fromRank}-{step.toRank}";
        PlaceMedals.Show(row, hasMedal ? number : 0);
        row.Get<Text>("NumText").Value = hasMedal ? "" : places;
    }
}
