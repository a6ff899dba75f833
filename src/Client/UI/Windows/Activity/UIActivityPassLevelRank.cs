namespace UI;

/// <summary>The stage race: the top three on the podium, the others in a list, and the player's own place at the bottom.</summary>
public sealed class UIActivityPassLevelRank(SceneObject root) : UIActivityModule<ActivityPassLevelRankModule>(root)
{
    [PopupField("Top/Item1")] PodiumPlace first;
    [PopupField("Top/Item2")] PodiumPlace second;
    [PopupField("Top/Item3")] PodiumPlace third;
    [PopupField("Canvas/ScrollView")] ScrollViewPro scrollViewPro;
    [PopupField("Buttom/Item")] EventRankRow ownRow;

    PodiumPlace[] podium = [];

    protected override void OnInit()
    {
        podium = [first, second, third];
        foreach (var place in podium) place.OnClick(OpenProfile);
    }

    protected override void OnRefresh()
    {
        var ranking = Data.GetActvRankById(ActId);
        ShowPodium(ranking?.rankRewards ?? []);
        scrollViewPro.SetRows(data.RanksItems, (row, rank) => new EventRankRow(row.Child("Item")).Show(rank), resetPos: false);
        ownRow.ShowOwn(ranking?.selfPos, ranking?.selfScore ?? 0);
    }

    /// <summary>Shows the top three with their rewards.</summary>
    void ShowPodium(List<ActvRankReward> prizes)
    {
        foreach (var (index, place) in podium.Index())
        {
            int number = index + 1;
            var rank = data.Top3RanksItems.ElementAtOrDefault(index);
            place.Show(rank, RankTypeStage, emptyScore: 0);
            place.IsMarked = rank?.ID == LPlayer.I.PlayerID;

            var prize = prizes.Find(step => step.fromRank <= number && number <= step.toRank);
            FillRewards(rootObj.Child($"Top/Item{number}/Prizes"), prize?.display ?? []);
        }
    }

    static void OpenProfile(RankItem? rank)
    {
        if (rank != null) UIOtherPlayerData.Open(rank.ID, overPanels: true);
    }
}

public sealed class UIActivityPassLevelBanner(SceneObject root) : UIActivityBanner(root);
