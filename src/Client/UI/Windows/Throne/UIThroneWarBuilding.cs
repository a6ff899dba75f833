using Occupation = UI.BuildingOccupyStateEnum;

namespace UI;

/// <summary>The throne, with its holder and king, and the actions available in the current phase of the war.</summary>
[Popup("KingWar/UIKingWar")]
[OverTab(WORLD, ClosesOn = CloseTriggers.TabClicked)]
public sealed class UIThroneWarBuilding : BasePopup
{
    const string Sheet = "Root/BG/";
    const string Alliance = Sheet + "Content/Alliance/";
    const string King = Sheet + "Content/Player/";
    const string Buttons = Sheet + "Button/";

    [PopupField(Sheet + "Top/InfoBtn")] SceneObject infoButton;
    [PopupField(Sheet + "Content/Icon/Img")] Image picture;
    [PopupField(Sheet + "Content/Icon/Buttom")] SceneObject powerBlock;
    [PopupField(Sheet + "Content/Icon/Buttom/Attack/Num")] Text power;
    [PopupField(Alliance + "Name")] Text allianceName;
    [PopupField(Alliance + "AllianceIconLine")] SceneObject noAlliance;
    [PopupField(Alliance + "IconAllianceSymbol_q5")] SceneObject flag;
    [PopupField(King + "Name")] Text kingName;
    [PopupField(King + "Head_q5")] SceneObject kingHead;
    [PopupField(Sheet + "Time/OnlyTime")] SceneObject held;
    [PopupField(Sheet + "Time/OnlyTime/Text")] Text heldText;
    [PopupField(Sheet + "Time/MemberTime")] SceneObject garrison;
    [PopupField(Sheet + "Time/MemberTime/Time/Text")] Text garrisonTitle;
    [PopupField(Sheet + "Time/MemberTime/Member/Text")] Text garrisonCount;
    [PopupField(Buttons + "RankBtn")] SceneObject rankButton;
    [PopupField(Buttons + "AttackBtn")] SceneObject attackButton;
    [PopupField(Buttons + "AssistanceBtn")] SceneObject helpButton;
    [PopupField(Buttons + "ManageBtn")] SceneObject manageButton;

    ThroneCityInfo? throneCityInfo;

    public override bool PopBackEnabled => true;
    public override PopupOverlayType OverlayType => PopupOverlayType.None;

    protected override void OnStart()
    {
        kingHead.OnClick(ShowKingProfile);
        infoButton.OnClick(() => UIActivityRules.Explain("KingWar_Activity_Building_Name", "KingWar_Activity_Tips"));
        rankButton.OnClick(() => PopupManager.I.ShowDialog<UIActivityThroneWarRank>());
        attackButton.OnClick(Attack, unless: GetAttackRefusal);
        helpButton.OnClick(() => PopupManager.I.ShowPanel<UIThroneWarTroopList>(throneCityInfo));
        manageButton.OnClick(() => PopupManager.I.ShowPanel<UIThroneWarKingManage>());
    }

    protected override void OnOpenStart()
    {
        throneCityInfo = Data as ThroneCityInfo;
        if (throneCityInfo != null) Show(throneCityInfo);
    }

    [PopupEvent(TEventType.EntityUpdate)]
    void OnEntityUpdate(EntityInfo entity)
    {
        bool isThrone = throneCityInfo is { entityID: > 0 } && entity.ID == throneCityInfo.entityID;
        if (!isThrone || entity.ThroneCity is not { } throne) return;

        throneCityInfo = throne;
        Show(throne);
    }

    void Show(ThroneCityInfo throne)
    {
        if (throne.BuildingCfg is { DisplayKey: not 0 } row)
            UIHelper.SetImage(picture, row.DisplayKey, "ThroneWar");

        ShowHolder(throne);
        ShowKing(throne);
        ShowFight(throne);
        ShowButtons(throne);
    }

    void ShowHolder(ThroneCityInfo throne)
    {
        bool isTaken = throne.IsHaveAllianceOccupy || throne.IsHaveAllianceOccupying;
        powerBlock.Active = isTaken;
        power.Value = UIStringUtils.ExchangeValue(throne.power);
        flag.Active = isTaken;
        noAlliance.Active = !isTaken;
        if (isTaken) UIHelper.SetAllianceFlag(flag, throne.currOccupy?.flag ?? 0);
        allianceName.Value = isTaken
            ? LThroneWar.NameOf(throne.currOccupy?.name, throne.currOccupy?.nickName)
            : LocalizationMgr.Get("Player_infos_file_null");
    }

    void ShowKing(ThroneCityInfo throne)
    {
        kingHead.Active = throne.IsHaveKing;
        kingName.Value = LThroneWar.KingOf(throne);
        if (throne.IsHaveKing) new PlayerIconWidget(kingHead).InitData(throne.king.head);
    }

    void ShowFight(ThroneCityInfo throne)
    {
        bool isFoughtFor = throne.BuildingOccupyState is Occupation.Battle or Occupation.SelfOccupy or Occupation.OtherOccupy;
        garrison.Active = isFoughtFor && throne.IsDefendedByUs;
        held.Active = isFoughtFor && !throne.IsDefendedByUs;
        heldText.Value = LocalizationMgr.Get("KingWar_Occupy_Desc");
        garrisonTitle.Value = LocalizationMgr.Get("Union_War_Para5");
        garrisonCount.Value = $"{throne.troops.Count}/{throne.BuildingCfg?.NumberLimit ?? 0}";
    }

    void ShowButtons(ThroneCityInfo throne)
    {
        bool isBattle = throne.actStatus == ThroneActStatusBattle;
        manageButton.Active = !isBattle;
        rankButton.Active = isBattle;
        helpButton.Active = isBattle && throne.IsDefendedByUs;
        attackButton.Active = isBattle && !throne.IsDefendedByUs;
    }

    void ShowKingProfile()
    {
        if (throneCityInfo is { IsHaveKing: true } throne) UIOtherPlayerData.Open(throne.king.ID);
    }

    /// <summary>Why the player can't attack; null if they can. The window closes in either case.</summary>
    Reason? GetAttackRefusal()
    {
        string? reason = throneCityInfo == null ? null : LThroneWar.ReasonAgainst(throneCityInfo);
        return reason == null ? null : new Reason(reason, () => Close());
    }

    void Attack()
    {
        Close();
        if (throneCityInfo is { } throne) LThroneWar.I.MarchTo(throne);
    }
}
