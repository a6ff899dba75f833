namespace UI;

/// <summary>Finds a player by id, and sends them a friend request.</summary>
[Popup("Player/UISearchFriend")]
public sealed class UISearchFriend : BasePopup
{
    [PopupField("Root/Input")] InputField inputText;
    [PopupField("Root/ScrollView/Viewport/Content")] UIGrid friendGrid;

    public override bool PopBackEnabled => true;

    protected override void OnStart()
    {
        inputText.Submitted = Search;
        sceneObject.Child("Root/SearchBtn").OnClick(Search);
    }

    protected override void OnOpenStart()
    {
        friendGrid.Clear();
        inputText.Value = "";
        inputText.Focus();
    }

    void Search()
    {
        if (long.TryParse(inputText.Value, out long id))
            MessageMgr.Send(new PlayerQueryReq { targetId = id });
        else
            FloatTips.FloatKey("FriendSearchIDError");
    }

    [PopupEvent(TEventType.FriendsSearchRefresh)]
    void FriendSearch(PlayerSummary found)
    {
        friendGrid.Clear();
        friendGrid.AddItem().Get<UISearchFriendItem>().InitData(found);
    }

    [PopupEvent(TEventType.FriendsListRefresh)]
    [PopupEvent(TEventType.FriendApplyListRefresh)]
    void OnFriendsChanged()
    {
        foreach (var item in friendGrid.SceneObject.AllBelow<UISearchFriendItem>()) item.ShowState();
    }
}

/// <summary>The player who was found. If they are already a friend, or a request is pending, a note replaces the button.</summary>
public sealed class UISearchFriendItem : UIGridItem
{
    public SceneObject headIcon, btn_add, btn_added;
    public Text mName, mPower, mcheckText;

    PlayerIconWidget? iconWidget;
    long playerId;

    public override void InitData(object? data)
    {
        if (data is not PlayerSummary player) return;

        playerId = player.playerId;
        mName.Value = UIHelper.PlainName(player.head.name);
        mPower.Value = UIStringUtils.ExchangeCostValue(player.power);
        iconWidget ??= new(headIcon);
        iconWidget.InitData(player.head);

        ShowState();
        btn_add.OnClick(() => LFriend.I.AddFriend(playerId));
    }

    public void ShowState()
    {
        bool isFriend = LFriend.I.IsFriend(playerId);
        bool wantsToBe = LFriend.I.IsApply(playerId);
        bool isKnown = isFriend || wantsToBe || LFriend.I.HasRequested(playerId);
        btn_add.Active = !isKnown && playerId != LPlayer.I.PlayerID;
        btn_added.Active = isKnown;

        string state = isFriend ? "CONTACTS_Added"
            : wantsToBe ? "CONTACTS_Asked"
            : "CONTACTS_Requested";
        mcheckText.Value = LocalizationMgr.Get(state);
    }
}
