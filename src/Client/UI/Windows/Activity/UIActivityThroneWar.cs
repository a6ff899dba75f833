namespace UI;

/// <summary>The throne war: the current king, and the time until the battle begins or ends.</summary>
public sealed class UIActivityThroneWar(SceneObject root) : UIActivityModule<ActivityThroneWarModule>(root)
{
    [PopupField("Title")] Text title;
    [PopupField("Desc")] Text desc;
    [PopupField("Player/NoKing")] SceneObject noKing;
    [PopupField("Player/Head_q5")] SceneObject head;
    [PopupText("Player/Title", "KingWar_Activity_Present_King")] Text kingTitle;
    [PopupField("Player/Name")] Text kingName;
    [PopupField("TimeSetBtn")] SceneObject timeButton;
    [PopupField("Time/Text")] Text timeText;
    [PopupText("RankBtn/Text", "KingWar_Rank_Btn")] Text rankText;
    [PopupField("GoBtn/Text")] Text goText;
    [PopupField("Prizes")] ScrollViewPro prizes;

    static ThroneCityInfo? Throne => ThroneWarGameData.I.ThroneWarCityInfo;

    static bool IsBattle => Throne is { actStatus: ThroneActStatusBattle };

    public override void UpdateSecond()
    {
        if (Throne is { } throne) timeText.Value = ThroneTimes.NextPhaseText(throne);
    }

    protected override void OnInit()
    {
        rootObj.Child("Player").OnClick(() => PopupManager.I.ShowPanel<UIThroneWarKingManage>());
        head.OnClick(ShowKing);
        timeButton.OnClick(SetTime, unless: GetTimeRefusal);
        rootObj.Child("RankBtn").OnClick(() => PopupManager.I.ShowDialog<UIActivityThroneWarRank>());
        rootObj.Child("GoBtn").OnClick(Go);
    }

    protected override void OnRefresh()
    {
        if (Throne is not { } throne) return;

        ShowPhase(throne);
        ShowHolder(throne);
        UpdateSecond();
        ShowPrizes();
    }

    protected override void OnArranged() => OnRefresh();

    void ShowPhase(ThroneCityInfo throne)
    {
        string phase = throne.actStatus switch
        {
            ThroneActStatusPrepare or ThroneActStatusBattleAfter => "Finish",
            ThroneActStatusBattle => "Begin",
            _ => "Prepare",
        };
        title.Value = LocalizationMgr.Get($"KingWar_Activity_{phase}_Title");
        desc.Value = LocalizationMgr.Get($"KingWar_Activity_{phase}_Subtitle");
        timeButton.Active = throne.IsCanChangePrepareTime;
        goText.Value = LocalizationMgr.Get(IsBattle ? "KingWar_Activity_Go_Btn" : "KingWar_Activity_Information_Btn");
    }

    void ShowHolder(ThroneCityInfo throne)
    {
        head.Active = throne.IsHaveKing;
        noKing.Active = !throne.IsHaveKing;
        kingName.Value = LThroneWar.KingOf(throne);
        if (throne.IsHaveKing) new PlayerIconWidget(head).InitData(throne.king.head);
    }

    /// <summary>Shows the rewards for each place. Only a wide page has room for them.</summary>
    void ShowPrizes()
    {
        prizes.SceneObject.Active = Columns.IsBroad(rootObj);
        var sections = ActivityGameData.ThroneWarRewardList;
        prizes.SetRows(sections, (row, section) => new UIActivityThroneWarRewardData(row).Show(section), resetPos: false);
    }

    [PopupEvent(TEventType.ThroneWarUpdateInfo)]
    void OnThroneChanged()
    {
        if (isShow) OnRefresh();
    }

    static Reason? GetTimeRefusal()
    {
        if (Throne is not { IsThroneWarKing: true }) return "ERRCODE_kingwarpermissiondenied";

        return Reason.WhilePending<KingWarSetOffsetAck>();
    }

    static void SetTime() => PopupManager.I.ShowPanel<UIThroneWarTimeSet>(
        new UIThroneTimeSetData { startime = Throne!.nextTs, offsetTime = ThroneWarGameData.I.ThroneWarOffsetHour });

    /// <summary>Goes to the battle if there is one, otherwise opens the king's window.</summary>
    static void Go()
    {
        if (!IsBattle)
        {
            PopupManager.I.ShowPanel<UIThroneWarKingManage>();
            return;
        }

        var place = Throne!.Pos;
        MainTabs.GoTo(WORLD, JumpToBattle, leaving: CloseWindows);

        void JumpToBattle() => RMap.JumpToEntity(place.X, place.Z);

        static void CloseWindows()
        {
            PopupManager.I.FindPopup<UIActivityMain>()?.Close();
            WndMgr.HideAll();
        }
    }

    static void ShowKing()
    {
        if (Throne is { IsHaveKing: true } throne) UIOtherPlayerData.Open(throne.king.ID);
    }
}

/// <summary>Banner of the throne war. Clicking its rewards opens the ranking.</summary>
public sealed class UIActivityThroneWarBanner(SceneObject root) : UIActivityBanner(root)
{
    protected override bool HasRankRewards => true;

    protected override void OnRewardItemClick() => PopupManager.I.ShowDialog<UIActivityThroneWarRank>();
}
