using Dizi;
using Dizi.Game.Data;
using Dizi.UI;

namespace UI;

public sealed class UIArenaMainData : PopupData;

/// <summary>The arena: its season, the top ten, the player's place, and buttons for a fight and for their defence.</summary>
[Popup("Arena/UIArenaMain")]
public sealed class UIArenaMain : HistoricPopupLayer
{
    const int PodiumSize = 3;
    const int MaxListedRank = 10;

    readonly ArenaVisit visit = new();
    readonly Dictionary<SceneObject, ArenaRow> rows = [];

    [PopupField("Root/TopBar/over_txt")] SceneObject seasonOverTx;
    [PopupField("Root/ScrollView/Viewport/Content")] UIGrid scrollViewGrid;
    [PopupField("Root/ScrollView/meRank/Items/Item")] ArenaRow myRankItem;
    [PopupField("Root/ScrollView/meRank/Items/Item/Power/PowerText")] Text ownPoints;
    [PopupField("Root/Goals/list")] SkelnLoopListView goalList;
    [PopupField("Root/Down/Challenge_button")] SceneObject challengeBtn;
    [PopupField("Root/Down/Recoro_button/Red_node")] SceneObject recordBtnRedPoint;
    [PopupField("Root/Down/Lineuo_button/Red_node")] SceneObject defendFormationBtnRedPoint;
    [PopupField("Root/Down/Des")] SceneObject downWaitNode;
    [PopupField("Root/Down/Des/time")] Text newSeasonOpenTimeTx;
    [PopupField("Root/Down/ChallengeTimesNode")] SceneObject challengeTimesNode;

    ArenaBar bar = null!;
    ArenaFightCost purse = null!;
    ArenaGoals goals = null!;
    UITop3Item[] top3List = [];

    /// <summary>The <see cref="MainTabs.Watch"/> of the pending request for opponents; null if there is none.</summary>
    Func<bool>? isAwaitingOpponents;

    /// <summary>The same for the last request for the player's defence.</summary>
    Func<bool>? isAwaitingDefence;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;

    static ArenaGameData Arena => ArenaGameData.I;

    protected override void OnLoad()
    {
        bar = new ArenaBar(sceneObject.Child("Root/TopBar"), sceneObject.Child("Root/TipsMask"));
        purse = new ArenaFightCost(challengeTimesNode, countPath: "txt", buyPath: "txt/icon_jia");
        goals = new ArenaGoals(goalList);
        top3List = [.. UIHelper.NumberedNodes(sceneObject, "Root/Centre/top", PodiumSize).Select(node => new UITop3Item(node))];

        challengeBtn.OnClick(OnClickChallenge, unless: Reason.WhilePending<ArenaRefreshChallengerAck>);
        sceneObject.Child("Root/Down/Recoro_button").OnClick(OnClickRankReport);
        sceneObject.Child("Root/Down/Lineuo_button").OnClick(OnClickEmbattle, unless: Reason.None);
    }

    protected override void OnShown()
    {
        visit.Subscribe(this);
        bar.HideChestTips();
        isAwaitingOpponents = null;
        Every(1, OnPerSecondUpdate);
        RankNewMgr.I.ReqRankList(RankTypePlayerArena);
        UpdateAll();
        goalList.MovePanelToItemIndex(0);
    }

    [PopupEvent(TEventType.ArenaRankUpdate)]
    [PopupEvent(TEventType.ArenaPlayerDataNtf)]
    void UpdateAll()
    {
        UpdateTop3();
        SetRankList();
        myRankItem.ShowOwn(ownPoints);
        UpdateAsset();
        UpdateRedPoint();
        OnPerSecondUpdate();
        ShowGoals();
    }

    /// <summary>
    /// Shows the rewards on a broad page; otherwise, they have their own window. Hides rewards and ranking while another window covers the
    /// right half.
    /// </summary>
    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void ShowGoals()
    {
        bool isBroad = Columns.IsBroad(sceneObject);
        bool hasRoom = isBroad && !Columns.IsAtLeft(sceneObject);
        sceneObject.Child("Root/ScrollView").Parent!.Active = hasRoom || !isBroad;
        sceneObject.Child("Root/Goals").Active = hasRoom;
        if (hasRoom) goals.Show();
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    void UpdateAsset()
    {
        bar.ShowKeys();
        purse.Show();
    }

    [PopupEvent(TEventType.ArenaUpdateRedPoint)]
    void UpdateRedPoint()
    {
        bar.RefreshPrizeDot();
        recordBtnRedPoint.Active = Arena.CheckHaveNewRecord();
        defendFormationBtnRedPoint.Active = Arena.CheckHaveHeroCanPutOnTeam() || Arena.CheckHaveSoldierCanPutOnTeam();
    }

    void UpdateTop3()
    {
        var entries = RankNewMgr.I.GetRankItems(RankTypePlayerArena, showTop: true);
        foreach (var (index, place) in top3List.Index())
            place.Show(entries.ElementAtOrDefault(index), visit.Ask);
    }

    void SetRankList()
    {
        scrollViewGrid.Clear();
        foreach (var rank in RankNewMgr.I.GetRankItems(RankTypePlayerArena, showTop: false).Take(MaxListedRank - PodiumSize))
        {
            var item = scrollViewGrid.AddItem();
            rows.GetOrAdd(item, node => new ArenaRow(node)).Show(rank, item.Get<Text>("Power/PowerText"), visit.Ask);
        }
    }

    void OnPerSecondUpdate()
    {
        var phase = ArenaClock.Current;
        bool isRunning = phase == ArenaClock.Phase.Running;
        bool isWaiting = phase == ArenaClock.Phase.Waiting;
        bar.ShowTime(isRunning ? ArenaClock.UntilEnd : null);

        challengeBtn.Active = isRunning;
        challengeTimesNode.Active = isRunning;
        if (isRunning) purse.ShowTime();

        seasonOverTx.Active = isWaiting;
        downWaitNode.Active = isWaiting;
        if (isWaiting) newSeasonOpenTimeTx.Value = ArenaClock.UntilNextSeason;
    }

    void OnClickChallenge()
    {
        if (!ArenaTickets.EnsureCanPay() || !ArenaEntry.EnsureBoardFree()) return;

        isAwaitingOpponents = MainTabs.Watch();
        MessageMgr.SendOnce(new ArenaRefreshChallengerReq());
    }

    [PopupEvent(TEventType.ArenaRefreshChallengerAck)]
    void OnArenaRefreshChallengerAck()
    {
        if (isAwaitingOpponents?.Invoke() == true) PopupManager.I.ShowLayer<UIArenaChallenge>();
        isAwaitingOpponents = null;
    }

    void OnClickRankReport()
    {
        if (ArenaEntry.EnsureBoardFree()) PopupManager.I.ShowPanel<UIArenaBattleReport>();
    }

    /// <summary>Requests the player's defence and opens it when it has arrived.</summary>
    void OnClickEmbattle()
    {
        if (!ArenaEntry.EnsureBoardFree()) return;

        isAwaitingDefence = MainTabs.Watch();
        FormationGameData.I.RequestDefenseFormationInfo(true);
    }

    [PopupEvent(TEventType.ArenaDefenseFormation)]
    void OnArenaDefenseFormation()
    {
        if (isAwaitingDefence?.Invoke() != true) return;

        GameLevelMgr.I.playerArmy.SwitchPlayerArmy(BattleformationTp.BftDefense);
        ArenaEntry.EnterField(UIArenaBattleDataType.Defense);
    }

    /// <summary>One of the top three players, with the figure of their hero.</summary>
    sealed class UITop3Item(SceneObject root)
    {
        readonly SceneObject heroSkeletalNode = root.Child("hero_skeletal");
        readonly SceneObject flagAndNameNode = root.Child("FlagAndName");
        readonly SceneObject touchNode = root.Child("TouchNode");
        readonly Image nationFlagIcon = root.Get<Image>("FlagAndName/Icon");
        readonly Text nameTx = root.Get<Text>("FlagAndName/name");
        readonly Text rankTx = root.Get<Text>("FlagAndName/sp_di/num");

        public void Show(RankItem? rank, Action<RankItem> onClick)
        {
            flagAndNameNode.Active = rank != null;
            touchNode.Active = rank != null;
            var hero = CH<CR8Hero>.I(RankNewMgr.GetHeroIdFromMeta(rank));
            HeroFigure.Show(heroSkeletalNode, hero, hero?.BustIcon3);
            if (rank == null) return;

            rankTx.Value = $"{rank.score}";
            ArenaRankDisplay.ShowName(nameTx, rank);
            ArenaRankDisplay.ShowFlag(nationFlagIcon, rank);
            touchNode.OnClick(() => onClick(rank));
        }
    }
}
