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
            var rank = data.Top3RanksItems.ElementAtOrDefault(index);
            place.Show(rank, ByStage, emptyScore: 0);
            place.IsMarked = rank?.ID == LPlayer.I.PlayerID;
            var prize = ranking?.rankRewards.Find(step => step.fromRank <= index + 1 && index + 1 <= step.toRank);
            FillRewards(rootObj.Child($"Top/Item{index + 1}/Prizes"), prize?.display ?? []);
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
    public static void ShowPlaces(SceneObject row, ActvRankReward step, int index)
    {
        const int medals = 3;
        bool isSingle = step.fromRank == step.toRank;
        for (int medal = 1; medal <= medals; medal++)
            row.Child($"Icon{medal}").Active = isSingle && medal == index;
        row.Get<Text>("NumText").Value = !isSingle ? $"{step.fromRank}-{step.toRank}"
            : index > medals ? $"{step.fromRank}"
            : "";
    }
}
