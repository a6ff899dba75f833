namespace UI;

/// <summary>Friend requests, friends and blocked players, each below a title that can be collapsed.</summary>
[Popup("Player/UIFriendList")]
public sealed class UIFriendList : BasePopup
{
    readonly Section[] sections =
    [
        new(UIFriendItemType.ApplyItem, "CONTACTS_Pending Invite", () => LFriend.I.MyApplyList.ConvertAll(request => request.summary)),
        new(UIFriendItemType.FriendItem, "CONTACTS_Contact", () => LFriend.I.MyFriends.ConvertAll(friend => friend.summary))
        {
            Most = MetaConfig.FriendMaxNum,
        },
        new(UIFriendItemType.BlackItem, "CONTACTS_Blocked", () => LFriend.I.MyBlackList.ConvertAll(player => player.summary))
        {
            Most = MetaConfig.MaxBlockPlayerNum,
        },
    ];

    [PopupField("Root/List")] SkelnLoopListView loopListView;

    /// <summary>Rows of the list from top to bottom. The player is null for a section's title.</summary>
    List<(Section Section, PlayerSummary? Player)> rows = [];

    public enum UIFriendItemType { ApplyTittle, ApplyItem, FriendTittle, FriendItem, BlackTittle, BlackItem }

    public override bool PopBackEnabled => true;

    protected override void OnOpenStart()
    {
        foreach (var section in sections) section.IsOpen = true;
        RefreshData();
        LFriend.I.GetData();
    }

    [PopupEvent(TEventType.FriendsListRefresh)]
    [PopupEvent(TEventType.FriendApplyListRefresh)]
    [PopupEvent(TEventType.FriendBlackListRefresh)]
    void RefreshData()
    {
        rows = [];
        foreach (var section in sections)
        {
            rows.Add((section, null));
            if (section.IsOpen)
                rows.AddRange(section.Players.Select(player => (section, (PlayerSummary?)player)));
        }

        loopListView.SetItems(rows.Count, CreateRow, resetPos: false);
    }

    SkelnLoopListViewItem CreateRow(SkelnLoopListView list, int index)
    {
        var (section, player) = rows[index];
        var row = list.NewListViewItem(player == null ? "Template" : "Member")!;
        if (player == null)
            row.SceneObject.Get<UIFriendTitleItem>().Show(section, Fold);
        else
            row.SceneObject.Get<UIFriendItem>().Show(section.Kind, player, () => Close());
        return row;

        void Fold()
        {
            section.IsOpen = !section.IsOpen;
            RefreshData();
        }
    }

    public sealed class Section(UIFriendItemType kind, string title, Func<List<PlayerSummary>> players)
    {
        public UIFriendItemType Kind => kind;
        public string Title => LocalizationMgr.Get(title);
        public List<PlayerSummary> Players => players();

        /// <summary>Maximum number of players; 0 for no limit.</summary>
        public float Most { get; init; }

        public bool IsOpen { get; set; } = true;
    }
}

/// <summary>Title of a section. The one for requests also has a button for the search.</summary>
public sealed class UIFriendTitleItem : Component
{
    public Text title, count;
    public SceneObject addBtn, countObj, expandObj;
    public Image expand;

    public void Show(UIFriendList.Section section, Action onFold)
    {
        var players = section.Players;
        title.Value = section.Title;
        count.Value = $"{players.Count}/{section.Most}";
        countObj.Active = section.Most > 0;
        addBtn.Active = section.Kind == UIFriendList.UIFriendItemType.ApplyItem;
        addBtn.OnClick(() => PopupManager.I.ShowPanel<UISearchFriend>());
        expand.Enabled = !section.IsOpen;
        expandObj.Active = players is not [];
        expandObj.OnClick(onFold);
    }
}

/// <summary>A player in the list, with the actions for their section.</summary>
public sealed class UIFriendItem : Component
{
    public SceneObject headIcon, btnAgreen, btnRefuse, btnDelete, btnChat;
    public Text mName, mPower;

    static float lastClickTime;

    PlayerIconWidget? iconWidget;

    public void Show(UIFriendList.UIFriendItemType kind, PlayerSummary player, Action close)
    {
        mName.Value = UIHelper.PlainName(UIHelper.Tagged(player.unionID == 0 ? "" : player.unionNickName, player.head.name));
        mPower.Value = UIStringUtils.ExchangeCostValue(player.power);
        iconWidget ??= new(headIcon);
        iconWidget.InitData(player.head);
        headIcon.OnClick(() => ShowMenu(player));
        SceneObject.OnClick(() => OpenProfileOrMenu(player));
        ShowButtons(kind, player, close);
    }

    void ShowButtons(UIFriendList.UIFriendItemType kind, PlayerSummary player, Action close)
    {
        bool isRequest = kind == UIFriendList.UIFriendItemType.ApplyItem;
        btnAgreen.Active = isRequest;
        btnRefuse.Active = isRequest;
        btnChat.Active = kind == UIFriendList.UIFriendItemType.FriendItem;
        btnDelete.Active = kind == UIFriendList.UIFriendItemType.BlackItem;

        Bind(btnAgreen, () => LFriend.I.FriendApplyOptReq(player.playerId, RelationOpt.ApplyAccept));
        Bind(btnRefuse, () => LFriend.I.FriendApplyOptReq(player.playerId, RelationOpt.ApplyRefuse));
        Bind(btnDelete, () => LFriend.I.UnMutePlayerReq(player.playerId));
        btnChat.OnClick(() =>
        {
            if (UIChat.StartChatWithSomeone(player)) close();
        });
    }

    /// <summary>
    /// Sets the handler of a button that removes the row. Ignores the second click of a double click, since the next row moves up.
    /// </summary>
    static void Bind(SceneObject button, Action answer) => button.OnClick(() =>
    {
        if (UIHelper.CheckClick(ref lastClickTime)) answer();
    });

    /// <summary>Opens the player's profile beside the list on a wide screen, otherwise the menu.</summary>
    void OpenProfileOrMenu(PlayerSummary player)
    {
        if (Screen.IsWide)
            UIOtherPlayerData.Open(player.playerId, overPanels: true);
        else
            ShowMenu(player);
    }

    void ShowMenu(PlayerSummary player) => PopupManager.I.ShowDialog<UIPlayerHeadPop>(new UIPlayerHeadPopData
    {
        headTarget = headIcon.Transform,
        playerData = UIChat.PrivateChatData.Of(player),
    });
}
