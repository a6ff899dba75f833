namespace UI;

/// <summary>Details of the player's own profile: battle statistics and the power of each line-up.</summary>
[Beside(typeof(UIPlayerMain))]
[Popup("Player/UiPlayerInfo")]
public sealed class UIPlayerInfo_Q5 : HistoricPopup
{
    [PopupField("Root/Content")] SceneObject content;
    [PopupField("Root/Content/Power")] UIGrid lineUps;

    public override bool PopBackEnabled => true;

    protected override void OnLoad() =>
        content.Get<SelfHeadIconCompent>("Top/Head/Head_q5").SelfIconWidget.OnPictureClick(UiPlayerInfoIcon.Enlarge);

    protected override void OnPreShown()
    {
        var player = LPlayer.I;
        ShowPlayer();
        ShowBattles(player.WinNums, player.LoseNums, player.KillNums, player.ScoutNums);

        // The statistics from the login may be outdated.
        player.TargetPlayerBaseReq(player.PlayerID, forceUpdate: true);
    }

    [PopupEvent(TEventType.PlayerChangeName)]
    [PopupEvent(TEventType.PlayerPowerChange)]
    [PopupEvent(TEventType.GameLevelChange)]
    [PopupEvent(TEventType.RefreshLineData)]
    void ShowPlayer()
    {
        var player = LPlayer.I;
        Show("Top/Name", player.PlayerName);
        Show("Top/LevelText", LocalizationMgr.Get("Skill_title_Level") + player.GetMainCityLevel());
        Show("Top/Power/Num", player.TotalPower);
        Show("Top/Kill/Num", $"{TableSet.Current.Stage(LevelGameData.I.CurrGameLevel).Id}");
        ShowLineUps();
    }

    [PopupEvent(TEventType.PlayerTargetPlayerBase)]
    void OnPlayerReceived(UnifyPlayerInfo record)
    {
        if (record.ID == LPlayer.I.PlayerID)
            ShowBattles(record.winNum, record.loseNum, record.killNum, record.scoutNum);
    }

    void ShowBattles(long won, long buildingsLost, long kills, long scouted)
    {
        Show("BattleStats/BattlesWon/Num", $"{won}");
        Show("BattleStats/BuildingLost/Num", $"{buildingsLost}");
        Show("BattleStats/TotalKills/Num", $"{kills}");
        Show("BattleStats/ScoutingTimes/Num", $"{scouted}");
    }

    void Show(string path, long amount) => Show(path, UIStringUtils.ExchangeCostValue(amount));

    void Show(string path, string value) => content.Get<Text>(path).Value = value;

    void ShowLineUps()
    {
        var all = LineUpGameData.I;
        lineUps.Clear();
        foreach (var (index, place) in all.lockedList.Index())
        {
            if (all.GetLineUpDataByIndex(place) is { } lineup)
                lineUps.AddItem<UIPlayerInfoTroopPowerItem>().InitData(index + 1, lineup);
        }

        lineUps.SceneObject.Active = all.lockedList.Exists(place => all.GetLineUpDataByIndex(place) != null);
    }
}

/// <summary>A line-up with its power, and a button that explains it.</summary>
public sealed class UIPlayerInfoTroopPowerItem : UIGridItem
{
    public Text tittle, power;
    public SceneObject helpBtn;

    /// <param name="index">Number of the line-up, from 1.</param>
    public void InitData(int index, Lineup lineup)
    {
        tittle.Value = LocalizationMgr.Format("Troops_Setting_Troop", index);
        power.Value = UIStringUtils.ExchangeCostValue(lineup.combatPowerMax);
        helpBtn.OnClick(() => UIHeroPowerInfo.OpenForLineUp(index, lineup),
            unless: () => lineup.heroes is [] ? "Troops_Setting_Tips9" : null);
    }
}
