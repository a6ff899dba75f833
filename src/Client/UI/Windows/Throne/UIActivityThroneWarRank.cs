using Game.Data;

namespace UI;

/// <summary>Who has fought hardest for the throne, and what the places bring.</summary>
[Popup("Activity/UIActivityThroneWarRank")]
public sealed class UIActivityThroneWarRank : BasePopup
{
    const int Medals = 3;

    [PopupText("Root/Title/TitleText", "KingWar_Rank_Title")] Text title;
    [PopupField("Root/BG/BG1/RankListScrollView")] ScrollViewPro rankList;
    [PopupField("Root/BG/BG1/RewardListScrollView")] ScrollViewPro rewardList;
    [PopupField("Root/BG/BG1/RankListButtom")] SceneObject ownRow;
    [PopupField("Root/BG/BG1/Tab/RankBtn")] SceneObject rankButton;
    [PopupField("Root/BG/BG1/Tab/RewardBtn")] SceneObject rewardButton;

    IReadOnlyList<RankItem> ranks = [];
    IReadOnlyList<CActvRankSection> rewards = [];

    protected override void OnStart()
    {
        sceneObject.Child("Root/Title/CloseBtn").OnClick(() => Close());
        rankButton.OnClick(() => Turn(toRewards: false));
        rewardButton.OnClick(() => Turn(toRewards: true));
        rankList.onInitializeItem = FillRank;
        rewardList.onInitializeItem = FillReward;
    }

    protected override void OnOpenStart()
    {
        LThroneWar.RequestThroneWarRankInfo();
        rewards = ActivityGameData.ThroneWarRewardList;
        Turn(toRewards: false);
    }

    void Turn(bool toRewards)
    {
        rankButton.Active = rewardList.SceneObject.Active = toRewards;
        rewardButton.Active = rankList.SceneObject.Active = ownRow.Active = !toRewards;
        if (!toRewards)
        {
            ShowRanks();
            return;
        }

        rewardList.maxNum = rewards.Count;
        rewardList.refresh_list();
    }

    [PopupEvent(TEventType.ThroneWarDamageRankUpdate)]
    void ShowRanks()
    {
        ranks = RankNewMgr.I.GetAllRankItems(RankType.RankTypeKingWarDamage);
        rankList.maxNum = ranks.Count;
        rankList.refresh_list();

        var own = RankNewMgr.I.GetSelfRank(RankType.RankTypeKingWarDamage);
        ownRow.Get<Text>("Item/NumText").Value = own == null ? "999+" : $"{own.place}";
        ownRow.Get<Text>("Item/Name").Value = LPlayer.I.GetUnionPlayerName();
        ownRow.Get<Text>("Item/PowerText").Value = UIStringUtils.ExchangeCostValue(own?.score ?? 0);
        ownRow.Child("Item/Head_q5").GetOrAdd<SelfHeadIconCompent>().SelfIconWidget.RefreshData();
    }

    void FillRank(SceneObject row, int number)
    {
        if (ranks.ElementAtOrDefault(number - 1) is not { } rank) return;

        row.Child("Item/Self").Active = rank.ID == LPlayer.I.PlayerID;
        row.Get<Text>("Item/Name").Value = RankNewMgr.GetName(rank, RankType.RankTypeKingWarDamage);
        row.Get<Text>("Item/PowerText").Value = UIStringUtils.ExchangeCostValue(rank.score);
        RankNewMgr.ShowHead(new PlayerIconWidget(row.Child("Item/Head_q5")), rank);
        ShowPlace(row, rank.place, $"{rank.place}");
        RankNewMgr.I.ReqMore(RankType.RankTypeKingWarDamage, 0, number);
    }

    void FillReward(SceneObject row, int number)
    {
        if (rewards.ElementAtOrDefault(number - 1) is not { Rank: [var from, var to, ..] } section) return;

        ShowPlace(row, from, from == to ? $"{from}" : $"{from}-{to}");
        foreach (var (place, cell) in row.Child("Item/Grid").Children.Index())
        {
            cell.Active = place < section.DisplayReward.Count;
            if (cell.Active) new ItemNewWidget(cell).SetData(section.DisplayReward[place]);
        }
    }

    /// <summary>The best three wear medals instead of numbers.</summary>
    static void ShowPlace(SceneObject row, int place, string text)
    {
        row.Get<Text>("Item/NumText").Value = place <= Medals ? "" : text;
        for (int medal = 1; medal <= Medals; medal++) row.Child($"Item/Icon{medal}").Active = medal == place;
    }
}
