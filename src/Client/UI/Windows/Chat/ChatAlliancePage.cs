namespace UI;

/// <summary>
/// The alliance's home with its talk, and its members beside both where there is room. A player without an alliance finds the way into one.
/// </summary>
sealed class ChatAlliancePage(SceneObject root) : WindowPart<UIChat>(root)
{
    /// <summary>In seconds: until the page and the button of the main menu have changed.</summary>
    const float MembersDelay = .01f;

    [PopupField("middle")] SceneObject middleRoot;
    [PopupField("middle/JoinAllicenBtn")] SceneObject joinAllianceBtn;
    [PopupField("middle_left")] AllianceHome home;
    [PopupField("SetBtn")] SceneObject setBtn;

    /// <summary>The player has closed the members, and wants their room for the talk until he opens the page again.</summary>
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

    /// <inheritdoc cref="AllianceHome.EndAbove"/>
    public void EndAbove(float height) => home.EndAbove(height);

    /// <inheritdoc cref="AllianceHome.CloseTopmost"/>
    public bool CloseTopmost() => home.CloseTopmost();

    /// <summary>Called when the page has become broader or narrower.</summary>
    public void Arrange()
    {
        if (ShowsHome && home.rootObj.Active) home.Arrange();
    }

    /// <summary>Opens the members, or all that one could join, beside their page, where there is room, and closes them with it.</summary>
    public void FitMembers()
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
            AllianceDoors.OpenMembers();
        else if (MenuOepnUtils.CheckFuncOpenState("UnlockUnionBtn"))
            PopupManager.I.ShowPanel<UIAllianceList_q5>();
    }

    protected override void OnLoad()
    {
        joinAllianceBtn.OnClick(
            () => LAllianceMgr.I.ShowAllianceMain(Window.Name), unless: () => MenuOepnUtils.WhyClosed("UnlockUnionBtn"));
        setBtn.OnClick(AllianceDoors.OpenSettings);
        home.MenuToggled = isOpen => middleRoot.Active = !isOpen;
        home.TalkMoved = top =>
        {
            var talk = Window.Room.NormalChatCanvas.RectTransform;
            talk.OffsetMax = talk.OffsetMax with { Y = -top };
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

    /// <summary>Puts a dot on the settings, which lead to the board, while that has news.</summary>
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
        FitMembers();
    }

    /// <summary>Called when the rooms are known or have changed, as after the player has joined or left an alliance.</summary>
    [PopupEvent(TEventType.ChatGetAllUnionCustomRooms)]
    void OnAllianceRoom()
    {
        if (Window.IsShow && IsOpen && Window.CurrentChannel != (LChatRoomMgr.I.SelfUnionChatRoomID ?? ""))
            Window.ShowPage();
    }

    /// <summary>
    /// Brings the members back when the window that stood in their place has closed. A player without an alliance sees those that he could
    /// join, once he has closed the welcome or the question for his name.
    /// </summary>
    [PopupEvent(TEventType.HideUI)]
    void OnWindowClosed(string name, WindowBase window)
    {
        if (ShowsHome)
            OnClosedBesideHome(window);
        else if (IsOpen && window is UIAllianceWel_q5 or UIPlayerReName)
            FitMembers();
    }

    void OnClosedBesideHome(WindowBase window)
    {
        if (window is UIAllianceMain)
        {
            // Another window may be about to take their place.
            NTimer.CountDown(MembersDelay, () => hasClosedMembers = !PopupManager.I.AnyPopup);
        }
        else if (window is HistoricPopup && !hasClosedMembers)
        {
            FitMembers();
        }
    }
}
