namespace UI;

public sealed class UIOtherPlayerIdData : PopupData
{
    public long PlayerID;

    /// <summary>Called once, when the profile closes.</summary>
    public Action? closeCallback;
}

/// <summary>Another player's profile and the possible actions.</summary>
[Beside(typeof(UIRanking), typeof(UIChat), typeof(UIArenaMain), typeof(UIFriendList), typeof(UIActivityMain))]
[Popup("Player/UiOtherPlayerMain")]
public sealed class UIOtherPlayerData : HistoricPopupLayer
{
    const string Info = "Content/Content/Info/";
    const string Buttons = "Content/Content/Buttom/";
    const string Left = "Content/Content/Left/", Right = "Content/Content/Right/";

    [PopupField("Content/Content")] SceneObject content;
    [PopupField("Content/HeroSkeletal")] SceneObject figureStand;
    [PopupField(Info + "Head/Head_q5")] PlayerIconWidget head;
    [PopupField(Info + "Name")] Text playerName;
    [PopupField(Info + "LevelText")] Text cityLevel;
    [PopupField(Info + "ThroneIcon")] Image office;
    [PopupField(Left + "Damage/Num")] Text power;
    [PopupField(Left + "Stage/Title/Num")] Text stage;
    [PopupField(Right + "ID/IDTitle/ID")] Text idText;
    [PopupField(Right + "ID/Flag")] Image nation;
    [PopupField(Right + "Alliance/AllianceNameTitle")] Text allianceName;
    [PopupField(Right + "Alliance/IconAllianceSymbol_q5")] SceneObject allianceFlag;
    [PopupField(Right + "Alliance/AllianceIconLine")] SceneObject noAlliance;
    [PopupField("Content/Content/Dealings")] Dealings dealings;
    [PopupField(Buttons + "AddAllianceBtn")] SceneObject inviteButton;
    [PopupField(Buttons + "AddBtn/Text")] Text friendText;
    [PopupField(Buttons + "VisitBtn")] SceneObject visitButton;
    [PopupField(Buttons + "ShieldBtn")] Image blockButton;
    [PopupField(Buttons + "ShieldBtn/Label/Text")] Text blockText;

    long playerID;

    /// <summary>Null until the server has answered, so that no action can affect the player shown before.</summary>
    UnifyPlayerInfo? playerData;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;
    public override bool LFullScreen => true;

    public override bool PopBackEnabled => true;

    public override bool IsSeeThrough => true;

    bool CanRemoveFriend => Screen.IsWide && LFriend.I.IsFriend(playerID);

    /// <summary>
    /// Shows a player's profile. For the user's own id, closes all panels and opens their own profile, except during the tutorial.
    /// </summary>
    /// <param name="overPanels">True if the caller is a panel itself.</param>
    public static void Open(long playerId, bool overPanels = false)
    {
        var person = new UIOtherPlayerIdData { PlayerID = playerId };
        if (playerId == LPlayer.I.PlayerID)
            OpenOwn();
        else if (overPanels)
            PopupManager.I.ShowPanel<UIOtherPlayerData>(person);
        else
            PopupManager.I.ShowLayer<UIOtherPlayerData>(person);
    }

    static void OpenOwn()
    {
        if (GuideMgr.I.IsGuideDone)
            PopupManager.I.ClearAllPanel(_ => PopupManager.I.ShowLayer<UIPlayerMain>());
    }

    protected override void OnLoad()
    {
        const string friends = "OpenConnects", alliance = "UnlockUnionBtn";
        BindButton(Info + "SystemInfoBtn", ShowDetails);
        BindButton(Left + "Damage", ShowDetails);
        BindButton(Buttons + "SendBtn", UIWriteMail.WriteTo, "UnlockMailBtn");
        BindButton(Buttons + "CallOnBtn", StartChat, "UnlockChatBtn");
        BindButton(Buttons + "AddBtn", ToggleFriend, friends, player => CanRemoveFriend ? null : LFriend.I.ReasonAgainst(player.ID));
        BindButton(Buttons + "VisitBtn", Visit, friends);
        BindButton(Buttons + "ShieldBtn", ToggleBlock, friends);
        BindButton(Buttons + "AllianceInfoBtn", ShowAlliance, alliance, player => player.unionID == 0 ? "PLAYER_no_alliance" : null);
        BindButton(Buttons + "AddAllianceBtn", Invite, alliance, _ => LAllianceMgr.I.ReasonNotToInvite);

        head.OnPictureClick(UiPlayerInfoIcon.Enlarge);
    }

    /// <param name="unlockKey">Key of the rule that unlocks the feature.</param>
    /// <param name="against">Returns another reason why the action isn't possible for this player, if any.</param>
    void BindButton(
        string button, Action<UnifyPlayerInfo> act, string? unlockKey = null, Func<UnifyPlayerInfo, string?>? against = null) =>
        sceneObject.Child(button).OnClick(() => act(playerData!), unless: () => ReasonAgainst(unlockKey, against));

    string? ReasonAgainst(string? unlockKey, Func<UnifyPlayerInfo, string?>? against)
    {
        if (playerData == null) return "";

        string? closed = unlockKey == null ? null : MenuOepnUtils.GetLockReason(unlockKey);
        return closed ?? against?.Invoke(playerData);
    }

    protected override void OnPreShown()
    {
        playerID = (InitData as UIOtherPlayerIdData)?.PlayerID ?? 0;
        playerData = null;
        figureStand.Active = false;
        content.Active = false;
        if (playerID == 0) return;

        LPlayer.I.TargetPlayerBaseReq(playerID, forceUpdate: true);
        dealings.Ask(playerID);
        MessageMgr.RegisterMsg<UnifyPlayerInfosAck>(this, Follow);
    }

    /// <summary>Updates the profile with newer data, which the server also sends by itself.</summary>
    void Follow(UnifyPlayerInfosAck ack)
    {
        if (playerData != null && ack.infos.Find(info => info.ID == playerID) is { } news && news != playerData) OnPlayerReceived(news);
    }

    protected override void OnHidden()
    {
        var shown = (UIOtherPlayerIdData)InitData!;
        var whenClosed = shown.closeCallback;
        shown.closeCallback = null;
        whenClosed?.Invoke();
    }

    [PopupEvent(TEventType.PlayerTargetPlayerBase)]
    void OnPlayerReceived(UnifyPlayerInfo? player)
    {
        if (player?.ID != playerID) return;

        playerData = player;
        figureStand.Active = true;
        content.Active = true;
        ShowPerson(player);
        ShowAllianceOf(player);
        ShowFriendship();
        ShowBlock();
    }

    /// <summary>
    /// Shows the actions for a friend. On a wide screen, they include visiting and removing them, since the friend list opens this window
    /// instead of <see cref="UIPlayerHeadPop"/>.
    /// </summary>
    [PopupEvent(TEventType.FriendsListRefresh)]
    [PopupEvent(TEventType.FriendApplyListRefresh)]
    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void ShowFriendship()
    {
        visitButton.Active = CanRemoveFriend;
        string friendKey = LFriend.I.IsFriend(playerID) ? "CONTACTS_Added" : "CONTACTS_Invite";
        friendText.Value = LocalizationMgr.Get(CanRemoveFriend ? "CONTACTS_ContactRemove" : friendKey);
    }

    [PopupEvent(TEventType.FriendBlackListRefresh)]
    void ShowBlock()
    {
        bool isBlocked = LSocialReportMgr.I.IsPlayerBlocked(playerID);
        blockButton.Grey = isBlocked;
        blockButton.SceneObject.Get<Image>("Icon").Grey = isBlocked;
        blockText.Value = LocalizationMgr.Get(isBlocked ? "Player_Block_Undo" : "CONTACTS_MUT_contact_title");
    }

    void ShowPerson(UnifyPlayerInfo player)
    {
        idText.Value = $"{player.ID}";
        stage.Value = $"{player.adventureLevel}";
        cityLevel.Value = LocalizationMgr.Get("Skill_title_Level") + player.cityLevel;
        power.Value = $"{player.powers.Sum(kind => kind.val)}";
        if (CH<CNationFlag>.I(player.nationalFlag) is { } row)
            UIHelper.SetImage(nation, row.DisplayKey, "Flag");

        office.Enabled = player.kingWarOfficial > 0;
        if (office.Enabled) LThroneWar.I.UpdatePositionIcon(office, player.kingWarOfficial);

        playerName.Value = UIHelper.PlainName(player.head?.name);
        if (player.BPInvalidTime * 1000 >= GameTime.Time)
            UIHelper.SetTextFlow(playerName);
        else
            UIHelper.ClearTextFlow(playerName);

        head.InitData(player.head);
        HeroFigure.Show(figureStand, CH<CR8Hero>.I(player.head?.heroID ?? 0));
    }

    void ShowAllianceOf(UnifyPlayerInfo player)
    {
        bool isMember = player.unionID != 0;
        allianceFlag.Active = isMember;
        noAlliance.Active = !isMember;
        allianceName.Value = isMember
            ? UIHelper.Tagged(UIHelper.PlainName(player.unionNickName), UIHelper.PlainName(player.unionName), "FDE547", isApart: true)
            : "";
        if (isMember) UIHelper.SetAllianceFlag(allianceFlag, player.unionFlag);
        inviteButton.Active = !isMember && LPlayer.I.IsPlayerInUnion() && LAllianceMgr.I.HavePermission(AlliancePermissionEnum.Invite);
    }

    static void ShowDetails(UnifyPlayerInfo player) =>
        PopupManager.I.ShowPanel<UIOtherPlayerInfo_Q5>(new UIOtherPlayerData_Q5 { PlayerInfo = player });

    static void Visit(UnifyPlayerInfo player) =>
        PopupManager.I.ShowPanel<UIPlayerVisit>(new UIPlayerVisitData { playerTargetID = player.ID });

    static void ShowAlliance(UnifyPlayerInfo player) => UIAllianceInfoPop.Open(player.unionID);

    static void Invite(UnifyPlayerInfo player) => LAllianceMgr.I.UnionInviteReq(player.ID, isBatch: false);

    static void StartChat(UnifyPlayerInfo player)
    {
        if (UIChat.StartChatWithSomeone(player)) PopupManager.I.ClearAllLayer();
    }

    void ToggleFriend(UnifyPlayerInfo player)
    {
        if (!CanRemoveFriend)
            LFriend.I.AddFriend(player.ID);
        else if (!MessageMgr.IsAnswerPending(typeof(FriendRemoveAck)))
            UIPlayerHeadPop.ConfirmRemove(() => LFriend.I.DelFriend(player.ID));
    }

    static void ToggleBlock(UnifyPlayerInfo player)
    {
        if (MessageMgr.IsAnswerPending(typeof(PlayerChatBlockAck))) return;

        var reports = LSocialReportMgr.I;
        if (reports.IsPlayerBlocked(player.ID))
        {
            reports.ReqCancelBlockPlayer(player.ID);
            return;
        }

        UIMsgBox.Confirm(
            LocalizationMgr.GetUIString("PLAYER_block_cap"), LocalizationMgr.GetUIString("Player_Block_Confirm"),
            () => reports.ReqBlockPlayer(player.ID));
    }
}
