namespace UI;

/// <summary>The player's own profile, with buttons for everything related to it.</summary>
[Popup("Player/UiPlayerMain")]
public sealed partial class UIPlayerMain : HistoricPopupLayer
{
    const string Info = "Content/Content/Info/", Left = "Content/Content/Left/", Right = "Content/Content/Right/";

    [PopupField("Content/HeroSkeletal")] SceneObject figureStand;
    [PopupField(Info + "Name")] Text playerName;
    [PopupField(Info + "LevelText")] Text cityLevel;
    [PopupField(Info + "RenameBtn/Price")] SceneObject renamePrice;
    [PopupField(Info + "ThroneIcon")] Image office;
    [PopupField(Left + "Stage/Num")] Text stage;
    [PopupField(Left + "Damage/Num")] Text power;
    [PopupField(Right + "ID/Num")] Text playerId;
    [PopupField(Right + "ID/Flag/Img")] Image flag;
    [PopupField(Right + "Alliance/Num")] Text allianceName;
    [PopupField(Right + "Alliance/IconAllianceSymbol_q5")] SceneObject allianceFlag;
    [PopupField(Right + "Alliance/AllianceIconLine")] SceneObject noAlliance;
    [PopupField(Right + "Energy/Slider")] Slider stamina;
    [PopupField(Right + "Energy/Slider/Text")] Text staminaText;

    public override bool PopBackEnabled => true;

    public override bool IsSeeThrough => true;

    static LPlayer Player => LPlayer.I;

    protected override void OnLoad() => BindButtons();

    protected override void OnPreShown()
    {
        Player.UnLockAvatarListReq();
        ShowBadges();
        ShowPlayer();
    }

    /// <summary>Opens the details beside the window if there is room, and keeps the stamina display up to date.</summary>
    protected override void OnShown()
    {
        Every(1, ShowStamina);
        if (Screen.IsWide) ShowDetails();
    }

    protected override void RegisterEvent()
    {
        TEventType[] changes =
        [
            TEventType.PlayerChangeName, TEventType.PlayerChangeAvatar, TEventType.PlayerChangeNationalFlag,
            TEventType.PlayerChangeHeroSkeletal, TEventType.RefreshAssetAck, TEventType.PlayerPowerChange,
            TEventType.AllianceInfoChange, TEventType.AllianceExitSuccess, TEventType.GameLevelChange,
        ];
        foreach (var change in changes) RegisterEvent(change, ShowPlayer);

        TEventType[] news =
        [
            TEventType.NumMailUnreadChanged, TEventType.FriendApplyListRefresh, TEventType.RefreshSkinRed, TEventType.AIHelpTip,
        ];
        foreach (var item in news) RegisterEvent(item, ShowBadges);
    }

    void ShowPlayer()
    {
        playerId.Value = $"{Player.PlayerID}";
        playerName.Value = Player.PlayerName;
        stage.Value = $"{TableSet.Current.Stage(LevelGameData.I.CurrGameLevel).Id}";
        power.Value = ResourceUtils.GetResourceShowStr(Player.TotalPower);
        cityLevel.Value = LocalizationMgr.Get("Skill_title_Level") + Player.GetMainCityLevel();
        if (CH<CNationFlag>.I(Player.NationalFlag) is { } nation)
            UIHelper.SetImage(flag, nation.DisplayKey, "Flag");

        office.Enabled = Player.ThroneWarPositionId > 0;
        if (office.Enabled) LThroneWar.I.UpdatePositionIcon(office, Player.ThroneWarPositionId);

        ShowRenamePrice();
        ShowStamina();
        ShowAlliance();
        HeroFigure.Show(figureStand, CH<CR8Hero>.I(Player.PlayerInfoHeroModelId));
    }

    void ShowRenamePrice()
    {
        int price = MetaConfig.Player_change_name_cost;
        bool isFree = Player.FreeChangeNameTimes > 0;
        renamePrice.Child("Diamond").Active = !isFree;

        var label = renamePrice.Get<Text>("Cost");
        label.Value = isFree ? LocalizationMgr.Get("BUILDING_free") : $"{price}";
        ShortageColor.Show(label, !isFree && !PlayerAssetsMgr.I.HasDiamonds(price));
    }

    void ShowStamina()
    {
        PlayerAssetsMgr.I.GetShowAction(out long current, out long max);
        stamina.Value = max > 0 ? (float)current / max : 0;
        staminaText.Value = $"{current}/{max}";
    }

    void ShowAlliance()
    {
        var alliance = LAllianceMgr.I;
        bool isMember = Player.IsPlayerInUnion();
        allianceFlag.Active = isMember;
        noAlliance.Active = !isMember;
        allianceName.Value = isMember
            ? UIHelper.Tagged(alliance.GetUnionNickName(), alliance.GetUnionName(), isApart: true)
            : "";
        if (isMember) UIHelper.SetAllianceFlag(allianceFlag, alliance.GetUnionFlag());
    }
}
