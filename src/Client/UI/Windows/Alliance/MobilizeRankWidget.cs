namespace UI;

/// <summary>The page of the alliances' round that ranks members and alliances by points. A button turns to what the places bring.</summary>
public sealed class MobilizeRankWidget(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>With the gap above it.</summary>
    const float OwnRowHeight = 172;

    [PopupField("Tab")] UITabWidget tabs;
    [PopupField("Tab/SwitchBtn")] BtnIconChangeWidget switchBtn;
    [PopupField("Buttom")] MobilizeRankItemWidget ownRow;
    [PopupField("ScrollView")] SkelnLoopListView list;
    [PopupField("Nobody")] SceneObject nobody;

    RankType curRankType = RankTypePlayerMobilize;

    /// <summary>What the places bring is shown instead of who has them.</summary>
    bool curRankIsReward;

    static AllianceMobilizeGameData Round => AllianceMobilizeGameData.I;

    /// <summary>The alliance whose members are ranked; 0 in the ranking of all alliances.</summary>
    long Owner => curRankType == RankTypePlayerMobilize ? LPlayer.I.UnionID : 0;

    List<RankItem> Entries =>
        RankNewMgr.I.GetAllRankItems(curRankType, Owner).FindAll(entry => HasPlace(entry, curRankType));

    /// <summary>Begins with the members.</summary>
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

        var ownBand = own == null ? null : Round.GetSelftRewardsDataByType(own.place, curRankType);
        ownRow.SetData(ownBand == null ? null : ownBand with { selfIsInRank = HasPlace(own!, curRankType) });
    }

    void ShowEntries(RankItem? own, bool resetPos)
    {
        var entries = Entries;
        list.SetRows(entries, row => new MobilizeRankItemWidget(row), (row, entry) => row.SetData(entry, curRankType), resetPos);
        nobody.Active = entries is [];
        ownRow.SetData(own, curRankType);
    }

    /// <summary>False for an alliance with few points, which isn't paid for a place either.</summary>
    internal static bool HasPlace(RankItem entry, RankType type) =>
        type != RankTypeUnionMobilize || AllianceMobilizeMgr.IsInMobilizeRank(entry.score);

    protected override void OnInit()
    {
        tabs.SetClickCallBack(chosen => ShowRanking((int)chosen[0] == 1 ? RankTypePlayerMobilize : RankTypeUnionMobilize));
        switchBtn.SetBtnClickCallBack(Turn);
    }

    void ShowRanking(RankType type)
    {
        curRankType = type;
        SetData(resetPos: true);
    }

    void Turn()
    {
        curRankIsReward = !curRankIsReward;
        switchBtn.SetData(isNormal: !curRankIsReward);
        SetData(resetPos: true);
    }
}

/// <summary>A place with who has it, or with what it brings.</summary>
public sealed class MobilizeRankItemWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("RankBg")] RankBgWidget rankBg;
    [PopupField("Info")] RankInfoWidget info;
    [PopupField("Rank")] RankIconWidget rank;
    [PopupField("Reward")] RewardsWidget reward;

    public void SetData(RankItem? entry, RankType type)
    {
        SetRootVisible(entry != null);
        if (entry == null) return;

        rankBg.SetData(entry.place);
        rank.SetData(MobilizeRankWidget.HasPlace(entry, type) ? entry.place : 0);
        reward.SetRootVisible(false);
        info.SetRootVisible(true);
        info.SetData(entry, type);
    }

    public void SetData(MobilizeRankData? band)
    {
        SetRootVisible(band != null);
        if (band == null) return;

        rankBg.SetData(band.minPlace);
        rank.SetData(band.minPlace, band.maxPlace);
        info.SetRootVisible(false);
        reward.SetRootVisible(true);
        bool isOutOfRank = band.isSelf && !band.selfIsInRank;
        reward.SetData(isOutOfRank ? [] : band.rewards, isOutOfRank ? LocalizationMgr.Get("Alliance_Challenge_NotInRank") : "");
    }
}

/// <summary>The band behind a row, which has the colour of a medal for the first three.</summary>
public sealed class RankBgWidget(SceneObject root) : UIWidgetBase(root)
{
    static readonly string[] medals = ["gold", "steel", "clay"];

    [PopupField("TopThreeColor")] Image medalBand;
    [PopupField("BGColor")] Image plainBand;

    public void SetData(int rank)
    {
        plainBand.Enabled = rank > medals.Length;
        if (!plainBand.Enabled) Theme.Recolor(medalBand, medals.ElementAtOrDefault(rank - 1) ?? "cream");
    }
}

/// <summary>Who has a place: a member with his picture, or an alliance with its flag.</summary>
public sealed class RankInfoWidget(SceneObject root) : UIWidgetBase(root)
{
    const string Nothing = "Rank_text_1";

    [PopupField("Name")] Text nameText;
    [PopupField("Alliance")] Text tagText;
    [PopupField("Num")] Text scoreText;
    [PopupField("IconAllianceSymbol_q5")] SceneObject flag;
    [PopupField("Head_q5")] SceneObject head;

    HeadIconWidget icon = null!;

    public void SetData(RankItem item, RankType type)
    {
        bool isAlliance = type == RankTypeUnionMobilize;
        flag.Active = isAlliance;
        head.Active = !isAlliance;
        nameText.Value = RankNewMgr.GetName(item, type, needAllianceNickName: false);
        tagText.Value = RankNewMgr.GetAllianceNickName(item);
        scoreText.Value = item.score == 0 ? LocalizationMgr.Get(Nothing) : $"{item.score}";
        if (isAlliance)
            UIHelper.SetAllianceFlag(flag, RankNewMgr.GetAllianceFlag(item));
        else
            RankNewMgr.ShowHead(icon, item);
    }

    protected override void OnInit() => icon = new(head);
}

/// <summary>A row of rewards, or a text in their place.</summary>
public sealed class RewardsWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Desc")] Text descText;

    ItemNewWidget[] cells = [];

    public void SetData(IReadOnlyList<TypIDVal> rewards, string desc)
    {
        UIHelper.FillSlots(cells, rewards, (cell, reward) => cell.SetData(reward));
        descText.Enabled = desc != "";
        descText.Value = desc;
    }

    protected override void OnInit() =>
        cells = [.. rootObj.Children.Where(child => child != descText.SceneObject).Select(child => new ItemNewWidget(child))];
}
