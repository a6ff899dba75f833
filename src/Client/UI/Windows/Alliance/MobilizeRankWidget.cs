namespace UI;

/// <summary>
/// Ranking page of the alliance round, for members and alliances. A button switches between the places and their rewards.
/// </summary>
public sealed class MobilizeRankWidget(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>Includes the gap above the row.</summary>
    const float OwnRowHeight = 172;

    [PopupField("Tab")] UITabWidget tabs;
    [PopupField("Tab/SwitchBtn")] BtnIconChangeWidget switchBtn;
    [PopupField("Buttom")] MobilizeRankItemWidget ownRow;
    [PopupField("ScrollView")] SkelnLoopListView list;
    [PopupField("Nobody")] SceneObject nobody;

    RankType curRankType = RankTypePlayerMobilize;

    /// <summary>Whether the rewards are shown instead of the ranking.</summary>
    bool curRankIsReward;

    static AllianceMobilizeGameData Round => AllianceMobilizeGameData.I;

    /// <summary>The alliance whose members are ranked; 0 in the ranking of all alliances.</summary>
    long Owner => curRankType == RankTypePlayerMobilize ? LPlayer.I.UnionID : 0;

    List<RankItem> Entries =>
        RankNewMgr.I.GetAllRankItems(curRankType, Owner).FindAll(entry => HasRank(entry, curRankType));

    /// <summary>Starts with the ranking of members.</summary>
    public override void OnShow()
    {
        curRankIsReward = false;
        switchBtn.SetData(isNormal: true);
        tabs.SetData([LocalizationMgr.Get("Alliance_Challenge_RankP_Title"), LocalizationMgr.Get("Alliance_Challenge_RankA_Title")]);
    }

    public void SetData(bool resetPos)
    {
        var own = RankNewMgr.I.GetSelfRank(curRankType);
        if (curRankIsReward)
            ShowRewards(own, resetPos);
        else
            ShowEntries(own, resetPos);

        var room = list.SceneObject.RectTransform;
        room.OffsetMin = room.OffsetMin with { Y = ownRow.rootObj.Active ? OwnRowHeight : 0 };
    }

    void ShowRewards(RankItem? own, bool resetPos)
    {
        var bands = curRankType == RankTypePlayerMobilize ? Round.playerRankRewards : Round.unionRankRewards;
        list.SetRows(bands, row => new MobilizeRankItemWidget(row), (row, band) => row.SetData(band), resetPos);
        nobody.Active = false;

        ownRow.SetData(own == null ? null : RewardTierOf(own));
    }

    /// <summary>
    /// Rewards for the place of the player or their alliance, or for the best places if they have none. Null until the server has sent the
    /// rewards.
    /// </summary>
    MobilizeRankData? RewardTierOf(RankItem own)
    {
        var band = Round.GetSelftRewardsDataByType(own.place, curRankType);
        return band == null ? null : band with { selfIsInRank = HasRank(own, curRankType) };
    }

    void ShowEntries(RankItem? own, bool resetPos)
    {
        var entries = Entries;
        list.SetRows(entries, row => new MobilizeRankItemWidget(row), (row, entry) => row.SetData(entry, curRankType), resetPos);
        nobody.Active = entries is [];
        ownRow.SetData(own, curRankType);
    }

    /// <summary>False for an alliance with too few points for a place and its rewards.</summary>
    internal static bool HasRank(RankItem entry, RankType type) =>
        type != RankTypeUnionMobilize || AllianceMobilizeMgr.IsInMobilizeRank(entry.score);

    protected override void OnInit()
    {
        tabs.SetClickCallBack(OnTabSelected);
        switchBtn.SetBtnClickCallBack(Turn);
    }

    /// <param name="chosen">Contains the number of the tab, from 1.</param>
    void OnTabSelected(object[] chosen)
    {
        bool isOfMembers = (int)chosen[0] == 1;
        curRankType = isOfMembers ? RankTypePlayerMobilize : RankTypeUnionMobilize;
        SetData(resetPos: true);
    }

    void Turn()
    {
        curRankIsReward = !curRankIsReward;
        switchBtn.SetData(isNormal: !curRankIsReward);
        SetData(resetPos: true);
    }
}
