namespace UI;

/// <summary>The player's private talks, the latest first.</summary>
public sealed class UIChatPrivateListCanvas : Component
{
    public SkelnLoopListView cellScroll = null!;
    public SceneObject noItemGa = null!, deleteAllBtn = null!;

    const float ButtonHeight = 108;

    static readonly TEventType[] changes =
    [
        TEventType.ContactListUpdate, TEventType.OnChatRoomNtf, TEventType.OnChatRoomDelNtf, TEventType.RedPointNumChange,
        TEventType.OpenEntryChanged,
    ];

    List<ChatRoom> customRooms = [];

    public void RefreshList()
    {
        customRooms = LChatRoomMgr.I.GetCustomRoom();
        cellScroll.SetRows(
            customRooms, (row, room) => row.Get<UIChatPrivateListCanvasItem>().InitData(room), resetPos: false);
        noItemGa.Active = customRooms.Count == 0;
        deleteAllBtn.Active = customRooms.Count > 1;
        var listPlace = cellScroll.SceneObject.RectTransform;
        listPlace.OffsetMin = listPlace.OffsetMin with { Y = deleteAllBtn.Active ? ButtonHeight : 0 };
    }

    protected override void OnEnable()
    {
        deleteAllBtn.OnClick(AskToDeleteAll);
        foreach (var change in changes) EventMgr.RegisterEvent(change, RefreshList, this);
        RefreshList();
    }

    protected override void OnDisable() => EventMgr.UnregisterEvent(this);

    void AskToDeleteAll() => UIHelper.OpenConfirmPop(
        DeleteAll, null, LocalizationMgr.Get("Buying_Confirm_Tips_Title"), LocalizationMgr.Get("Chat_Delete_text"), true,
        OpenSecondEnum.PrivateChatDel);

    /// <summary>They are only put out of sight, until somebody speaks there again.</summary>
    void DeleteAll()
    {
        foreach (var room in customRooms) Hide(room);
        EventMgr.FireEvent(TEventType.ContactListUpdate);
    }

    internal static void Hide(ChatRoom room)
    {
        var hidden = LChatRoomMgr.I.ChatRedPointIngore.list;
        if (!hidden.Contains(room.roomName)) hidden.Add(room.roomName);
        LChatRoomMgr.I.SavePrefers();
        LChatMessageMgr.I.ClearUnRead(room.roomName);
        LSocialRedPoint.I.SocialRedPointModule.RemoveNodeFromTree(room.roomName);
    }
}

/// <summary>One of the talks.</summary>
public sealed class UIChatPrivateListCanvasItem : Component
{
    /// <summary>In seconds: a talk that is older is deleted, a newer one only put out of sight.</summary>
    const long DelChatRoomDay = 24 * 3600;

    public SceneObject delBtn = null!, headInfoGa = null!, chosenMark = null!;
    public Text targetInfoName = null!, mTimeText = null!;
    public RedPoint_PrivateChat redPoint = null!;

    PlayerIconWidget? playerIconWidget;
    ChatRoom? shown;

    public void InitData(ChatRoom room)
    {
        shown = room;
        RoomLook.Show(room, targetInfoName, mTimeText, playerIconWidget ??= new(headInfoGa));
        redPoint.InitRoomID(room.roomName);
        chosenMark.Active = WndMgr.Get<UIChat>()?.CurrentChannel == room.roomName;
        SceneObject.OnClick(() => WndMgr.Get<UIChat>()?.UpdatePrivateChannel(room));
        delBtn.OnClick(() => UIHelper.OpenConfirmPop(
            () => Delete(room), null, LocalizationMgr.Get("Buying_Confirm_Tips_Title"), LocalizationMgr.Get("Chat_Delete"), true,
            OpenSecondEnum.PrivateChatDel));
    }

    protected override void OnEnable() => FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ =>
    {
        if (shown != null) RoomLook.ShowTime(shown, mTimeText);
    });

    protected override void OnDisable() => FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);

    static void Delete(ChatRoom room)
    {
        if (room.CreateTimeOrLastMsgTime > GameTime.Time / 1000 - DelChatRoomDay)
            UIChatPrivateListCanvas.Hide(room);
        else
            LChatRoomMgr.I.DeleteChatRoom(room.roomName);
        EventMgr.FireEvent(TEventType.ContactListUpdate);
    }
}

/// <summary>Above an open talk: with whom it is.</summary>
public sealed class UIChatPrivateItemDetail : Component
{
    public Text mTimeText = null!, mName = null!;
    public SceneObject HeadQ5 = null!, btnBack = null!;

    PlayerIconWidget? playerIconWidget;

    string roomName = "";

    public void InitData(ChatRoom room)
    {
        roomName = room.roomName;
        RoomLook.Show(room, mName, mTimeText, playerIconWidget ??= new(HeadQ5));
    }

    /// <summary>It may have got another name, or a new line.</summary>
    protected override void OnEnable()
    {
        EventMgr.RegisterEvent(TEventType.OnChatRoomNtf, Refresh, this);
        EventMgr.RegisterEvent(TEventType.ChatReceiveNewMsg, Refresh, this);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => Refresh());
    }

    protected override void OnDisable()
    {
        EventMgr.UnregisterEvent(this);
        FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);
    }

    void Refresh()
    {
        if (LChatRoomMgr.I.GetRoomInfo(roomName) is { } room) InitData(room);
    }
}

/// <summary>How many lines of a private room the player hasn't seen; without a room, of all of them.</summary>
public sealed class RedPoint_PrivateChat : Component
{
    public SceneObject redPointGa = null!;

    string roomID = "";

    public void InitRoomID(string room)
    {
        roomID = room;
        RefreshData();
    }

    protected override void OnEnable()
    {
        EventMgr.RegisterEvent(TEventType.RedPointNumChange, RefreshData, this);
        EventMgr.RegisterEvent(TEventType.OnChatRoomNtf, RefreshData, this);
        EventMgr.RegisterEvent(TEventType.ContactListUpdate, RefreshData, this);
        RefreshData();
    }

    protected override void OnDisable() => EventMgr.UnregisterEvent(this);

    void RefreshData()
    {
        int count = roomID == "" ? LChatRoomMgr.I.GetCustomRoom().Sum(room => UnreadIn(room.roomName)) : UnreadIn(roomID);
        if (roomID != "" && count > 0 && LChatRoomMgr.I.ChatRedPointIngore.list.Remove(roomID))
            LChatRoomMgr.I.SavePrefers();

        redPointGa.Active = count > 0;
        SceneObject.Get<Text>().Value = count > 0 ? $"{count}" : "";
    }

    static int UnreadIn(string room) => LChatMessageMgr.I.ChatRoomUnReadMsgDic.GetValueOrDefault(room)?.num ?? 0;
}

/// <summary>How a private room introduces itself: by its title, or else by the other one in it.</summary>
static class RoomLook
{
    public static void Show(ChatRoom room, Text name, Text time, PlayerIconWidget head)
    {
        var other = room.GetTarget() ?? room.members.FirstOrDefault();
        if (other != null) head.InitData(other.head);
        bool isForSeveral = room.members.Count > 2;
        name.Value = room.title != "" ? Text.Plain(room.title)
            : isForSeveral ? Text.Plain(NameOfAll(room))
            : other == null ? ""
            : NameOf(other);
        ShowTime(room, time);
    }

    /// <summary>Since when nobody has spoken there.</summary>
    public static void ShowTime(ChatRoom room, Text time)
    {
        long passed = Math.Max(1, GameTime.Time / 1000 - room.CreateTimeOrLastMsgTime);
        time.Value = LocalizationMgr.Format("Alliance_Member_Last_Online_Text", SCommon.Seconds2Text(passed));
    }

    static string NameOf(PlayerSummary player) =>
        UIHelper.PlainName(UIHelper.Tagged(player.unionNickName, player.head.name));

    /// <summary>Two have asked others in, and everybody must see who reads along.</summary>
    static string NameOfAll(ChatRoom room) => UIChatHelper.GetDefaultPrivateChatRoomName(
        room.members.Where(member => member.playerId != LPlayer.I.PlayerID)
            .Select(member => new UIWriteMail.Receiver { id = member.playerId, name = member.head.name }));
}
