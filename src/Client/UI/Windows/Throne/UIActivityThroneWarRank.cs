namespace UI;

/// <summary>Ranking of the throne war, with the rewards for each place.</summary>
[Beside(typeof(UIActivityMain))]
[Popup("Activity/UIActivityThroneWarRank")]
public sealed class UIActivityThroneWarRank : BasePopup
{
    [PopupText("Root/Title/TitleText", "KingWar_Rank_Title")] Text title;
    [PopupField("Root/BG/BG1/RankListScrollView")] ScrollViewPro rankList;
    [PopupField("Root/BG/BG1/RewardListScrollView")] ScrollViewPro rewardList;
    [PopupField("Root/BG/BG1/Nobody")] SceneObject emptySign;
    [PopupField("Root/BG/BG1/RankListButtom")] SceneObject ownRow;
    [PopupField("Root/BG/BG1/Tab/RankBtn")] SceneObject rankButton;
    [PopupField("Root/BG/BG1/Tab/RewardBtn")] SceneObject rewardButton;

    protected override void OnStart()
    {
        rankButton.OnClick(() => Turn(toRewards: false));
        rewardButton.OnClick(() => Turn(toRewards: true));
    }

    protected override void OnOpenStart()
    {
        LThroneWar.RequestThroneWarRankInfo();
        Turn(toRewards: false);
    }

    void Turn(bool toRewards)
    {
        rankButton.Active = toRewards;
        rewardButton.Active = !toRewards;
        rewardList.SceneObject.Active = toRewards;
        rankList.SceneObject.Active = !toRewards;
        ownRow.Active = !toRewards;
        if (toRewards)
            ShowRewards();
        else
            ShowRanks();
    }

    void ShowRewards()
    {
        emptySign.Active = false;
        var sections = ActivityGameData.ThroneWarRewardList;
        rewardList.SetRows(sections, (row, section) => new UIActivityThroneWarRewardData(row).Show(section), resetPos: false);
    }

    [PopupEvent(TEventType.ThroneWarDamageRankUpdate)]
    void ShowRanks()
    {
        var ranks = RankNewMgr.I.GetAllRankItems(RankTypeKingWarDamage);
        rankList.SetRows(ranks.Count, (row, index) =>
        {
            new UIActivityThroneWarRankData(row).Show(ranks[index]);
            RankNewMgr.I.ReqMore(RankTypeKingWarDamage, 0, index + 1);
        }, resetPos: false);

        emptySign.Active = rankList.SceneObject.Active && ranks.Count == 0;

        var own = RankNewMgr.I.GetSelfRank(RankTypeKingWarDamage);
        new UIActivityThroneWarRankData(ownRow).ShowOwn(own);
    }
}

/// <summary>A player's place in the war, or the user's own.</summary>
public sealed class UIActivityThroneWarRankData(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Item/Self")] SceneObject self;
    [PopupField("Item/NumText")] Text place;
    [PopupField("Item/Name")] Text playerName;
    [PopupField("Item/PowerText")] Text damage;
    [PopupField("Item/Head_q5")] SceneObject head;

    public void Show(RankItem rank)
    {
        self.Active = rank.ID == LPlayer.I.PlayerID;
        playerName.Value = RankNewMgr.GetName(rank, RankTypeKingWarDamage);
        damage.Value = UIStringUtils.ExchangeCostValue(rank.score);
        RankNewMgr.ShowAvatar(new PlayerIconWidget(head), rank);
        RankOrMedal.Show(rootObj, place, rank.place, $"{rank.place}");
    }

    /// <param name="own">Null if the player isn't in the ranking.</param>
    public void ShowOwn(RankItem? own)
    {
        place.Value = own == null ? "999+" : $"{own.place}";
        playerName.Value = LPlayer.I.GetUnionPlayerName();
        damage.Value = UIStringUtils.ExchangeCostValue(own?.score ?? 0);
        head.GetOrAdd<SelfHeadIconCompent>().SelfIconWidget.RefreshData();
    }
}

/// <summary>Rewards for a range of places.</summary>
public sealed class UIActivityThroneWarRewardData(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Item/NumText")] Text places;
    [PopupField("Item/Grid")] SceneObject prizes;

    public void Show(CActvRankSection section)
    {
        var (from, to) = (section.Rank[0], section.Rank[1]);
        RankOrMedal.Show(rootObj, places, from, from == to ? $"{from}" : $"{from}-{to}");
        UIHelper.FillSlots(prizes.Children, section.DisplayReward, (cell, reward) => new ItemNewWidget(cell).SetData(reward));
    }
}

file static class RankOrMedal
{
    /// <summary>Shows a place. The top three have medals instead of numbers.</summary>
    public static void Show(SceneObject row, Text number, int place, string text)
    {
        number.Value = place <= RankMedals.Count ? "" : text;
        RankMedals.Show(row.Child("Item"), place);
    }
}
