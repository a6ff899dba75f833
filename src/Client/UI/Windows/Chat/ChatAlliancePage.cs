namespace UI;

/// <summary>
/// The alliance's home with its chat, and its members beside them if there is room. Players without an alliance can join one here.
/// </summary>
sealed class ChatAlliancePage(SceneObject root) : WindowPart<UIChat>(root)
{
    /// <summary>Delay in seconds after which it is clear which windows have opened or closed.</summary>
    const float MembersDelay = .01f;

    [PopupField("middle")] SceneObject middleRoot;
    [PopupField("middle/JoinAllicenBtn")] SceneObject joinAllianceBtn;
    [PopupField("middle_left")] AllianceHome home;
    [PopupField("SetBtn")] SceneObject setBtn;

    /// <summary>Whether the player has closed the member list. Closing another window then doesn't reopen it.</summary>
    bool hasClosedMembers;

    public bool IsOpen => Window.CurrentTab == ChatTabs.Alliance;

    public bool ShowsHome => IsOpen && LPlayer.I.IsPlayerInUnion();

    public void Open()
    {
        bool isMember = LPlayer.I.IsPlayerInUnion();
        joinAllianceBtn.Active = !isMember;
        setBtn.Active = isMember;
        if (!isMember) return;

        home.Open();
        Window.Room.UpdateCurrentChannel(LChatRoomMgr.I.SelfUnionChatRoomID, Window.Room.NormalChatCanvas);
    }

    public void Close()
    {
        middleRoot.Active = true;
        home.SetRootVisible(false);
        joinAllianceBtn.Active = false;
        setBtn.Active = false;
    }

    /// <inheritdoc cref="AllianceHome.SetBottomInset"/>
    public void SetBottomInset(float height) => home.SetBottomInset(height);

    /// <inheritdoc cref="AllianceHome.CloseTopmost"/>
    public bool CloseTopmost() => home.CloseTopmost();

    /// <summary>Called when the window's layout has changed.</summary>
    public void Arrange()
    {
        if (ShowsHome && home.rootObj.Active) home.Arrange();
    }

    /// <summary>
    /// On a wide screen, opens the member list beside the page, or the list of alliances for a player without one. Closes both when the
    /// page isn't open.
    /// </summary>
    public void UpdateMembersPanel()
    {
        hasClosedMembers = false;
        if (!IsOpen)
        {
            PopupManager.I.ClosePopup<UIAllianceMain>();
            PopupManager.I.ClosePopup<UIAllianceList_q5>();
        }
        else if (Screen.IsWide)
        {
            NTimer.CountDown(MembersDelay, OpenMembers);
        }
    }

    void OpenMembers()
    {
        bool isInSight = Window.IsShow && MainTabs.Current == ALLIANCE && IsOpen;
        if (!isInSight || PopupManager.I.AnyPopup) return;

        if (ShowsHome)
            AllianceNavigation.OpenMembers();
        else if (MenuOepnUtils.CheckFuncOpenState("UnlockUnionBtn"))
            PopupManager.I.ShowPanel<UIAllianceList_q5>();
    }

    protected override void OnLoad()
    {
        joinAllianceBtn.OnClick(
            () => LAllianceMgr.I.ShowAllianceMain(Window.Name), unless: () => MenuOepnUtils.GetLockReason("UnlockUnionBtn"));
        setBtn.OnClick(AllianceNavigation.OpenSettings);
        home.MenuToggled = isOpen => middleRoot.Active = !isOpen;
        home.ChatTopChanged = top =>
        {
            var canvasRect = Window.Room.NormalChatCanvas.RectTransform;
            canvasRect.OffsetMax = canvasRect.OffsetMax with { Y = -top };
        };
    }

    protected override void OnShown()
    {
        Every(1, OnSecond);
        ShowBoardNews();
    }

    void OnSecond()
    {
        if (IsOpen) home.OnSecond();
    }

    /// <summary>Shows a red dot on the settings button, which leads to the message board, if the board has new posts.</summary>
    [PopupEvent(TEventType.GetUnionMessageAck)]
    [PopupEvent(TEventType.UnionBoardRead)]
    void ShowBoardNews() => setBtn.Child("redpoint").Active = AllianceMsgBoardGameData.I.HaveSelfUnionNewMsg;

    [PopupEvent(TEventType.AllianceJoinSuccess)]
    [PopupEvent(TEventType.AllianceExitSuccess)]
    void OnAllianceChanged()
    {
        PopupManager.I.ClosePopup<UIAllianceWel_q5>();
        if (!IsOpen) return;

        Window.ShowPage();
        UpdateMembersPanel();
    }

    /// <summary>Called when the alliance's room has arrived, for example after the player has joined an alliance.</summary>
    [PopupEvent(TEventType.ChatGetAllUnionCustomRooms)]
    void OnAllianceRoomChanged()
    {
        if (Window.IsShow && IsOpen && Window.CurrentChannel != (LChatRoomMgr.I.SelfUnionChatRoomID ?? ""))
            Window.ShowPage();
    }

    /// <summary>
    /// Reopens the member list when the window that replaced it has closed. Players without an alliance get the list of alliances after
    /// closing the welcome window or the question for their name.
    /// </summary>
    [PopupEvent(TEventType.HideUI)]
    void OnWindowClosed(string name, WindowBase window)
    {
        if (ShowsHome)
            OnWindowClosedAtHome(window);
        else if (IsOpen && window is UIAllianceWel_q5 or UIPlayerReName)
            UpdateMembersPanel();
    }

    void OnWindowClosedAtHome(WindowBase window)
    {
        if (window is UIAllianceMain)
        {
            // Another window may be about to replace the list.
            NTimer.CountDown(MembersDelay, () => hasClosedMembers = !PopupManager.I.AnyPopup);
        }
        else if (window is HistoricPopup && !hasClosedMembers)
        {
            UpdateMembersPanel();
        }
    }
}
