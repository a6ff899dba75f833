namespace UI;

/// <summary>The race of stages: the best three on their blocks, the others in a list, the player at the foot.</summary>
public sealed class UIActivityPassLevelRank(SceneObject root) : UIActivityModule<ActivityPassLevelRankModule>(root)
{
    const RankType ByStage = RankType.RankTypeStage;

    [PopupField("Top/Item1")] PodiumPlace first;
    [PopupField("Top/Item2")] PodiumPlace second;
    [PopupField("Top/Item3")] PodiumPlace third;
    [PopupField("Canvas/ScrollView")] ScrollViewPro scrollViewPro;
    [PopupField("Buttom/Item")] EventRankRow ownRow;

    protected override void OnInit()
    {
        scrollViewPro.onInitializeItem = OnInitRankItem;
        foreach (var place in (PodiumPlace[])[first, second, third]) place.OnClick(Visit);
    }

    protected override void OnRefresh()
    {
        foreach (var (index, place) in new[] { first, second, third }.Index()) place.Show(data.Top3RanksItems.ElementAtOrDefault(index), ByStage);

        scrollViewPro.maxNum = data.RanksItems.Count;
        scrollViewPro.refresh_list();

        var ranking = Data.GetActvRankById(ActId);
        ownRow.ShowOwn(ranking?.selfPos ?? 0, ranking?.selfScore ?? 0);
    }

    static void Visit(RankItem? rank)
    {
        if (rank != null) UIOtherPlayerData.Open(rank.ID);
    }

    /// <param name="index">From 1.</param>
    void OnInitRankItem(SceneObject row, int index)
    {
        if (data.RanksItems.ElementAtOrDefault(index - 1) is { } rank) new EventRankRow(row.Child("Item")).Show(rank);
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

    List<ActvRankReward> Steps => (Data as UIActivityPassLevelRankRewardData)?.actvRankRewards ?? [];

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Title/CloseBtn").OnClick(() => Close());
        scrollViewPro.onInitializeItem = OnInitRankItem;
    }

    protected override void OnPreShown()
    {
        scrollViewPro.maxNum = Steps.Count;
        scrollViewPro.refresh_list();
    }

    void OnInitRankItem(SceneObject row, int index)
    {
        if (Steps.ElementAtOrDefault(index - 1) is not { } step) return;

        ShowPlaces(row.Child("Item"), step, index);
        var rewards = step.display;
        UIHelper.FillList(row.Child("Item/Reward/Content"), rewards.Count, func: (place, cell, _) => new ItemNewWidget(cell).SetData(rewards[place]));
    }

    /// <summary>The first three steps wear medals.</summary>
    public static void ShowPlaces(SceneObject row, ActvRankReward step, int index)
    {
        const int medals = 3;
        for (int medal = 1; medal <= medals; medal++) row.Child($"Icon{medal}").Active = medal == index;
        row.Get<Text>("NumText").Value = index <= medals ? "" : step.fromRank == step.toRank ? $"{step.fromRank}" : $"{step.fromRank}-{step.toRank}";
    }
}
