using static cspb.ArenaChallengerTp;
using FormationGameData = Dizi.Game.Data.FormationGameData;

namespace UI;

public sealed class UIArenaChallengeData : PopupData;

/// <summary>Three opponents to choose from: a weaker one, a stronger one and an unknown one.</summary>
[Beside(typeof(UIArenaMain))]
[Popup("Arena/UIArenaChallenge")]
public sealed class UIArenaChallenge : HistoricPopupLayer
{
    const int OpponentCount = 3;

    /// <summary>Minimum time between two uses of the button for other opponents, in milliseconds.</summary>
    const long RefreshCd = 5000;

    [PopupField("Root/TopBar/button_switch/Text")] Text refreshEnemyTx;
    [PopupField("Root/Down/me_rank/Items/Item")] ArenaRow myRankItem;
    [PopupField("Root/Down/me_rank/Items/Item/Rank/PowerText")] Text ownPoints;
    [PopupField("Root/Down/me_rank/Items/Item/Power/PowerText")] Text ownPower;
    [PopupField("Root/Down/ChallengeTimesNode")] SceneObject challengeTimesNode;

    readonly ArenaChallengeStarter desk = new(ArenaEntry.EnterFight);

    ArenaBar bar = null!;
    ArenaFightCost purse = null!;
    UIEnemyItem leftEnemyItem = null!, rightEnemyItem = null!;
    FightButton unknownEnemyItem = null!;

    /// <summary>When the button for other opponents was last used, in milliseconds of server time; 0 if never.</summary>
    long lastRefreshTime;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;

    static ArenaGameData Arena => ArenaGameData.I;

    long RefreshTimeLeft => lastRefreshTime + RefreshCd - GameTime.Time;

    protected override void OnLoad()
    {
        bar = new ArenaBar(sceneObject.Child("Root/TopBar"), sceneObject.Child("Root/TipsMask"));
        purse = new ArenaFightCost(challengeTimesNode, countPath: "num", buyPath: "button");
        leftEnemyItem = new UIEnemyItem(sceneObject.Child("Root/Centre/left"));
        rightEnemyItem = new UIEnemyItem(sceneObject.Child("Root/Centre/right"));
        unknownEnemyItem = new FightButton(sceneObject.Child("Root/Centre/centre/sp_icon"));

        ShowWinKeys("left", MetaConfig.Arena_Challenge_Win_keys_Weak_Rival);
        ShowWinKeys("right", MetaConfig.Arena_Challenge_Win_keys_Strong_Rival);
        ShowWinKeys("centre", MetaConfig.Arena_Challenge_Win_keys_Unknown_Rival);
        sceneObject.Child("Root/TopBar/button_switch").OnClick(OnClickRefreshEnemy, unless: () => ArenaClock.ReasonNotToFight);
    }

    protected override void OnShown()
    {
        desk.Open();
        bar.HideChestTips();
        Every(1, OnPerSecondUpdate);
        UpdateEnemies();
        UpdateMyRankItem();
        UpdateAsset();
        UpdateRedPoint();
        OnPerSecondUpdate();
        RequestOpponents();
    }

    /// <summary>Requests opponents if there are none, as at the start of a new season.</summary>
    [PopupEvent(TEventType.ArenaPlayerDataNtf)]
    void RequestOpponents()
    {
        if (Arena.ChallengerList is []) MessageMgr.SendOnce(new ArenaRefreshChallengerReq());
    }

    /// <summary>Shows the three opponents. If the list has any other length, keeps the current ones.</summary>
    [PopupEvent(TEventType.ArenaRefreshChallengerAck)]
    void UpdateEnemies()
    {
        if (Arena.ChallengerList is not [var weaker, var stronger, _]) return;

        leftEnemyItem.Show(weaker);
        rightEnemyItem.Show(stronger);
        leftEnemyItem.Fight.Show(() => OnSelectEnemy(ACT_WEAK));
        rightEnemyItem.Fight.Show(() => OnSelectEnemy(ACT_STRONGER));
        unknownEnemyItem.Show(() => OnSelectEnemy(ACT_UNKNOW));
    }

    [PopupEvent(TEventType.ArenaRankUpdate)]
    void UpdateMyRankItem()
    {
        myRankItem.ShowOwn(ownPoints);
        ownPower.Value = UIStringUtils.ExchangeValue(FormationGameData.I.GetFormationSoldiersPower());
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    void UpdateAsset()
    {
        bar.ShowKeys();
        purse.Show();
        foreach (var fight in new[] { leftEnemyItem.Fight, rightEnemyItem.Fight, unknownEnemyItem })
            fight.ShowPrice();
    }

    [PopupEvent(TEventType.ArenaUpdateRedPoint)]
    void UpdateRedPoint() => bar.RefreshPrizeDot();

    void OnPerSecondUpdate()
    {
        bool isRunning = ArenaClock.Current == ArenaClock.Phase.Running;
        challengeTimesNode.Active = isRunning;
        bar.ShowTime(isRunning ? ArenaClock.UntilEnd : LocalizationMgr.Get("Arena_Season_Finish_Desc"));
        if (isRunning) purse.ShowTime();

        string refresh = LocalizationMgr.Get("Alliance_Challenge_Refresh_Btn");
        long secondsLeft = (RefreshTimeLeft + 999) / 1000;
        refreshEnemyTx.Value = secondsLeft > 0 ? $"{refresh}({secondsLeft})" : refresh;
    }

    void OnClickRefreshEnemy()
    {
        if (RefreshTimeLeft > 0) return;

        lastRefreshTime = GameTime.Time;
        MessageMgr.Send(new ArenaRefreshChallengerReq());
        OnPerSecondUpdate();
    }

    void OnSelectEnemy(ArenaChallengerTp kind)
    {
        int index = (int)kind;
        if (Arena.ChallengerList.Count != OpponentCount || !ArenaTickets.EnsureCanPay()) return;

        Arena.ChallengerIndex = index;
        desk.Ask(new ArenaPlayerBattleInfo(Arena.ChallengerList[index], index));
    }

    void ShowWinKeys(string opponent, IReadOnlyList<Cfg.ConstConfig.CValTypId_isi> keys) =>
        sceneObject.Get<Text>($"Root/Centre/{opponent}/key_di/Text").Value = $"x{keys[0].Val}";

    /// <summary>Starts the fight. Shows the price if the fight isn't free.</summary>
    sealed class FightButton(SceneObject root)
    {
        readonly Text ticketsNumTx = root.Get<Text>("num");

        public void Show(Action fight)
        {
            ShowPrice();

            // While new opponents are being requested, the ones shown may no longer be available.
            root.OnClick(fight, unless: () => Reason.WhilePending<ArenaRefreshChallengerAck>() ?? ArenaClock.ReasonNotToFight);
        }

        public void ShowPrice()
        {
            ticketsNumTx.SceneObject.Active = !ArenaTickets.IsNextFree;
            ticketsNumTx.Value = "X1";
        }
    }

    sealed class UIEnemyItem(SceneObject root)
    {
        readonly SceneObject heroSkeletalNode = root.Child("hero_skeletal");
        readonly Image nationFlagIcon = root.Get<Image>("FlagAndName/Icon");
        readonly Text nameTx = root.Get<Text>("FlagAndName/name");
        readonly Text powerTx = root.Get<Text>("FlagAndName/pawer/num");
        readonly Text scoreTx = root.Get<Text>("FlagAndName/rank/num");

        public FightButton Fight { get; } = new(root.Child("FlagAndName/sp_icon"));

        public void Show(ArenaChallenger opponent)
        {
            var hero = CH<CR8Hero>.I(opponent.head?.heroID ?? 0);
            HeroFigure.Show(heroSkeletalNode, hero, hero?.BustIcon3);
            UIHelper.SetNation(nationFlagIcon, opponent.nationalFlag);
            nameTx.Value = UIHelper.PlainName(opponent.head?.name ?? "");
            powerTx.Value =
                UIStringUtils.ExchangeValue(ArenaGameData.GetArenaPlayerPower(opponent.pos, opponent.heros, opponent.cityLevel));
            scoreTx.Value = $"{opponent.score}";
        }
    }
}
