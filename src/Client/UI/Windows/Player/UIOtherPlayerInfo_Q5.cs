namespace UI;

public sealed class UIOtherPlayerData_Q5 : PopupData
{
    public UnifyPlayerInfo? PlayerInfo;
}

/// <summary>Another player's power and battle statistics, from the data that their profile has loaded.</summary>
[Beside(typeof(UIOtherPlayerData))]
[Popup("Player/UiOtherPlayerInfo")]
public sealed class UIOtherPlayerInfo_Q5 : HistoricPopup
{
    [PopupField("Root/Content")] SceneObject content;
    [PopupField("Root/Content/Top/Head/Head_q5")] PlayerIconWidget head;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;
    public override bool PopBackEnabled => true;

    protected override void OnLoad() => head.OnPictureClick(UiPlayerInfoIcon.Enlarge);

    protected override void OnPreShown()
    {
        if ((InitData as UIOtherPlayerData_Q5)?.PlayerInfo is not { } player) return;

        head.InitData(player.head);
        Write("Top/Name", UIHelper.PlainName(player.head?.name));
        Write("Top/LevelText", LocalizationMgr.Get("Skill_title_Level") + player.cityLevel);
        Write("Top/Power/PowerNum", player.powers.Sum(kind => kind.val));
        Write("Top/Kill/KillNum", player.adventureLevel);
        Write("Power/HeroPower/Num", PowerOf(PowerConst.HERO_POWER));
        Write("Power/ReserachPower/Num", PowerOf(PowerConst.SCIENCE_POWER));
        Write("Power/UnitsPower/Num", PowerOf(PowerConst.SOLDIER_POWER));
        Write("BattleStats/BattlesWon/Num", player.winNum);
        Write("BattleStats/BuildingLost/Num", player.loseNum);
        Write("BattleStats/TotalKills/Num", player.killNum);
        Write("BattleStats/ScoutingTimes/Num", player.scoutNum);

        long PowerOf(int kind) => player.powers.Where(power => power.cfgID == kind).Sum(power => power.val);
    }

    void Write(string path, long number) => Write(path, $"{number}");

    void Write(string path, string text) => content.Get<Text>(path).Value = text;
}
