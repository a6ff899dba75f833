namespace UI;

public sealed class UIRankingData : PopupData
{
    public RankType rankType;
    public long rankTypeId;
    public bool allianceFlag;
}

/// <summary>A ranking: the top three on the podium, the others in a list, and the player's own place at the bottom.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat))]
[Popup("RankingList/UIRank")]
public sealed class UIRanking : HistoricPopupLayer
{
    const int PodiumSize = 3;

    /// <summary>Ranking type of each tab in the world rankings.</summary>
    static readonly RankType[] tabTypeToRankType = [RankTypeUnionPower, RankTypePower, RankTypeStage, RankTypeUnionStage];

    /// <summary>Ranking type of each tab in the alliance rankings.</summary>
    static readonly RankType[] allianceTabTypeToRankType = [RankTypeUnionPower, RankTypeUnionWarPoint];

    readonly Dictionary<SceneObject, RankListItemData> rows = [];

    [PopupField("Root/Content/Tab/tabs")] SkelnTabGroup worldTabs;
    [PopupField("Root/Content/Tab_alliance/tabs")] SkelnTabGroup allianceTabs;
    [PopupField("Root/Content/Title")] SceneObject title;
    [PopupField("Root/TipContent")] SceneObject tip;
    [PopupField("Root/Content/NoneTips")] SceneObject noneTips;
    [PopupField("Root/Content/Personal/Top/1")] PodiumPlace first;
    [PopupField("Root/Content/Personal/Top/2")] PodiumPlace second;
    [PopupField("Root/Content/Personal/Top/3")] PodiumPlace third;
    [PopupField("Root/Content/Personal/Grid/Canvas/ScrollView")] ScrollViewPro list;
    [PopupField("Root/Content/Personal/Buttom")] RankListItemData ownRow;
    [PopupField("Root/TopResource")] TopResourceWidget resources;
    [PopupField("Root/AllianceDiamond")] SceneObject allianceCoins;

    List<RankItem> entries = [];
    RankType nowRankType;

    /// <summary>Whether the player has asked for their own place and its page hasn't arrived yet.</summary>
    bool isSeekingOwnRank;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;

    public override bool LFullScreen => true;

    public override bool PopBackEnabled => IsSeeThrough;

    public override bool IsSeeThrough => Screen.IsWide;

    static RankNewMgr Rankings => RankNewMgr.I;

    UIRankingData Opened => InitData as UIRankingData ?? new UIRankingData { rankType = RankTypePower };

    /// <summary>Whether the window was opened only for the ranking of alliance members by war points.</summary>
    bool IsMemberRanking => Opened.rankType == RankTypeUnionWarPoint;

    bool IsWorldRanking => !IsMemberRanking && !Opened.allianceFlag;

    /// <summary>Alliance whose members are ranked by war points; 0 for all other rankings.</summary>
    long Owner => nowRankType == RankTypeUnionWarPoint ? LPlayer.I.UnionID : 0;

    protected override void OnLoad()
    {
        BindTabs(worldTabs, tabTypeToRankType);
        BindTabs(allianceTabs, allianceTabTypeToRankType);
        foreach (var place in new[] { first, second, third }) place.OnClick(OpenProfile);
        ownRow.OnClick(_ => ScrollToOwnRank());

        title.Child("Tip").OnClick(() => tip.Active = true);
        tip.Child("Black").OnClick(() => tip.Active = false);
    }

    protected override void OnPreShown()
    {
        title.Active = IsMemberRanking;
        tip.Active = false;
        ShowCurrencies();
        resources.SetData();
        allianceCoins.Active = !IsWorldRanking;
        ShowAllianceCoins();
        ShowTabs();
        Switch(Opened.rankType);
    }

    protected override void OnHidden() => isSeekingOwnRank = false;

    void ShowTabs()
    {
        worldTabs.SceneObject.Parent!.Active = IsWorldRanking;
        allianceTabs.SceneObject.Parent!.Active = !IsWorldRanking && !IsMemberRanking;

        var (tabs, types) = IsWorldRanking ? (worldTabs, tabTypeToRankType) : (allianceTabs, allianceTabTypeToRankType);
        int tab = Array.IndexOf(types, Opened.rankType) + 1;
        tabs.SetDefaultTabOn($"tab{tab}");
    }

    void ShowAllianceCoins()
    {
        long coins = PlayerAssetsMgr.I.GetVMCount(CfgConst.AllianceCoinId);
        allianceCoins.Get<Text>("Coin/Layout/Text").Value = ResourceUtils.GetResourceShowStr(coins);
    }

    /// <summary>Shows gold and diamonds above the world rankings, but not on a wide screen.</summary>
    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void ShowCurrencies() => resources.SetRootVisible(IsWorldRanking && !Screen.IsWide);

    /// <summary>Closes an alliance ranking when the player leaves the alliance.</summary>
    [PopupEvent(TEventType.AllianceExiting)]
    void OnAllianceLeft()
    {
        if (!IsWorldRanking) Close();
    }

    void BindTabs(SkelnTabGroup group, RankType[] types)
    {
        foreach (var (index, type) in types.Index())
            group.SceneObject.Get<SkelnTab>($"tab{index + 1}").AddTabClickEvent(() => Switch(type));
    }

    void Switch(RankType type)
    {
        nowRankType = type;
        isSeekingOwnRank = false;
        Rankings.Refresh(type, Owner);
        Fill();
        list.index = 1;
    }

    [PopupEvent(TEventType.RankListAck)]
    void OnRankListAck(RankType type, long owner)
    {
        if (type != nowRankType || owner != Owner) return;

        Fill();
        if (isSeekingOwnRank) ScrollToOwnRank();
    }

    void Fill()
    {
        var podium = Rankings.GetRankItems(nowRankType, showTop: true, Owner);
        first.Show(podium.ElementAtOrDefault(0), nowRankType);
        second.Show(podium.ElementAtOrDefault(1), nowRankType);
        third.Show(podium.ElementAtOrDefault(2), nowRankType);

        entries = Rankings.GetRankItems(nowRankType, showTop: false, Owner);
        list.SetRows(entries.Count, (row, index) => FillRow(row, entries[index], index + 1), resetPos: false);
        noneTips.Active = podium is [];
        ownRow.ShowOwn(Rankings.GetSelfRank(nowRankType), nowRankType);
    }

    /// <param name="number">Position of the row in the list, from 1.</param>
    void FillRow(SceneObject view, RankItem rank, int number)
    {
        if (!rows.TryGetValue(view, out var row))
        {
            row = new RankListItemData(view);
            row.OnClick(OpenProfile);
            rows[view] = row;
        }

        row.Show(rank, nowRankType);
        row.SetColor(rank.ID == Rankings.GetSelfRank(nowRankType)?.ID ? "gold" : "cream");
        Rankings.ReqMore(nowRankType, Owner, PodiumSize + number);
    }

    /// <summary>Scrolls to the player's own place, loading further pages until the one with that place has arrived.</summary>
    void ScrollToOwnRank()
    {
        const int lastShownPlace = 1000;
        isSeekingOwnRank = false;
        if (Rankings.GetSelfRank(nowRankType) is not { place: > 0 and <= lastShownPlace } own) return;

        int loadedCount = PodiumSize + entries.Count;
        if (own.place <= loadedCount)
            list.showIndex = Math.Max(1, own.place - PodiumSize);
        else
            isSeekingOwnRank = Rankings.ReqMore(nowRankType, Owner, loadedCount);
    }

    void OpenProfile(RankItem? rank)
    {
        if (rank == null) return;

        if (!RankNewMgr.IsPlayerRanking(nowRankType))
            UIAllianceInfoPop.Open(rank.ID, this);
        else
            UIOtherPlayerData.Open(rank.ID, overPanels: Screen.IsWide);
    }
}
