namespace UI;

public sealed class UIArenaRankData : PopupData;

/// <summary>The season's ranking, with the daily and end-of-season rewards for each place.</summary>
[Beside(typeof(UIArenaMain))]
[Popup("Arena/UIArenaRank")]
public sealed class UIArenaRank : HistoricPopupLayer
{
    const string Content = "Root/Animation/content/";
    const int MaxEntries = 100;

    readonly ArenaVisit visit = new();

    [PopupField(Content + "Tab/Content")] SkelnTabGroup tabs;
    [PopupField(Content + "list1")] SkelnLoopListView rankLoopListView;
    [PopupField(Content + "list2")] SkelnLoopListView dailyRewardLoopListView;
    [PopupField(Content + "list3")] SkelnLoopListView seasonRewardLoopListView;
    [PopupField(Content + "list1/sp_di/Item")] RankedPlayer myRankItem;

    TAB_TYPE curTabType = TAB_TYPE.RANK;

    public enum TAB_TYPE { RANK = 1, DAILY_REWARD, SEASON_REWARD }

    public sealed class UIArenaRandData : PopupData
    {
        /// <summary>A <see cref="TAB_TYPE"/>.</summary>
        public int OpenTab;
    }

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;

    protected override void OnLoad()
    {
        foreach (var tab in Enum.GetValues<TAB_TYPE>())
            tabs.SceneObject.Get<SkelnTab>($"{(int)tab}").AddTabClickEvent(() => OnTabClick((int)tab));
        FillPrizes(dailyRewardLoopListView, CH<CArenaDailyReward>.RawList());
        FillPrizes(seasonRewardLoopListView, CH<CArenaSeasonReward>.RawList());
    }

    protected override void OnShown()
    {
        visit.Subscribe(this);
        int tab = (InitData as UIArenaRandData)?.OpenTab ?? (int)TAB_TYPE.RANK;
        tabs.SetDefaultTabOn($"{tab}");
        OnTabClick(tab);
        UpdateRanking();
    }

    public void OnTabClick(int id)
    {
        curTabType = (TAB_TYPE)id;
        rankLoopListView.SceneObject.Active = curTabType == TAB_TYPE.RANK;
        dailyRewardLoopListView.SceneObject.Active = curTabType == TAB_TYPE.DAILY_REWARD;
        seasonRewardLoopListView.SceneObject.Active = curTabType == TAB_TYPE.SEASON_REWARD;
    }

    [PopupEvent(TEventType.ArenaRankUpdate)]
    void UpdateRanking()
    {
        myRankItem.ShowOwn();
        var entries = RankNewMgr.I.GetAllRankItems(RankTypePlayerArena, 0, MaxEntries);
        rankLoopListView.SetRows(
            entries, root => new RankedPlayer(root.Child("items")), (row, entry) => row.Show(entry, visit.Ask));
    }

    static void FillPrizes<T>(SkelnLoopListView list, IReadOnlyList<T> bands) where T : IPrizeBand =>
        list.SetRows(bands, root => new RankPrizeRow(root.Child("items")), (row, band) => row.Show(band));

    sealed class RankedPlayer(SceneObject root) : UIWidgetBase(root)
    {
        [PopupField("Rankicon")] SceneObject medals;
        [PopupField("RankText")] Text place;
        [PopupField("name")] Text label;
        [PopupField("Power/BG/PowerText")] Text points;
        [PopupField("Flag/Icon")] Image flag;
        [PopupField("Head_q5")] SceneObject head;

        RankSign sign = null!;
        PlayerIconWidget? portrait;

        public void Show(RankItem rank, Action<RankItem> onHead)
        {
            sign.Show(rank.place, $"{rank.place}");
            points.Value = $"{rank.score}";
            ArenaRankDisplay.ShowName(label, rank);
            ArenaRankDisplay.ShowFlag(flag, rank);

            portrait ??= new PlayerIconWidget(head);
            RankNewMgr.ShowAvatar(portrait, rank);
            portrait.AddListener(EventTriggerType.Click, (_, _) => onHead(rank));
        }

        public void ShowOwn()
        {
            var own = RankNewMgr.I.GetSelfRank(RankTypePlayerArena);
            sign.Show(medal: 0, ArenaRankDisplay.OwnRankText(own));
            points.Value = $"{own?.score ?? 0}";
            if (own == null)
                label.Value = UIHelper.PlainName(LPlayer.I.PlayerName);
            else
                ArenaRankDisplay.ShowName(label, own);
            ArenaRankDisplay.ShowFlag(flag, own);
            head.GetOrAdd<SelfHeadIconCompent>();
        }

        protected override void OnInit() => sign = new RankSign(medals, place);
    }

    sealed class RankPrizeRow(SceneObject root) : UIWidgetBase(root)
    {
        [PopupField("Rankicon")] SceneObject medals;
        [PopupField("RankText")] Text place;

        RankSign sign = null!;
        PrizeCells prizes = null!;

        public void Show(IPrizeBand band)
        {
            bool isOnePlace = band.Rank[0] == band.Rank[1];
            sign.Show(isOnePlace ? band.Rank[0] : 0, LocalizationMgr.Get(band.RewardGrade));
            prizes.Show(band.Reward);
        }

        protected override void OnInit()
        {
            sign = new RankSign(medals, place);
            prizes = new PrizeCells(rootObj.Child("Content"));
        }
    }
}
