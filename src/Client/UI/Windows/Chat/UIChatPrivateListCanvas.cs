namespace UI;

/// <summary>The player's private conversations, most recent first.</summary>
public sealed class UIChatPrivateListCanvas : Component
{
    public SkelnLoopListView cellScroll;
    public SceneObject noItemGa, deleteAllBtn;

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
        deleteAllBtn.OnClick(() => ConfirmDelete("Chat_Delete_text", DeleteAll));
        foreach (var change in changes) EventMgr.RegisterEvent(change, RefreshList, this);
        RefreshList();
    }

    protected override void OnDisable() => EventMgr.UnregisterEvent(this);

    /// <summary>Asks for confirmation before deleting conversations, unless the player has turned such questions off.</summary>
    internal static void ConfirmDelete(string questionKey, Action delete) => UIHelper.OpenConfirmPop(
        delete, title: LocalizationMgr.Get("Buying_Confirm_Tips_Title"), content: LocalizationMgr.Get(questionKey),
        openComfirmBtn: true, openSecondEnum: OpenSecondEnum.PrivateChatDel);

    /// <summary>Hides all listed conversations instead of deleting them.</summary>
    void DeleteAll()
    {
        foreach (var room in customRooms) LChatRoomMgr.I.HideRoom(room.roomName);
        EventMgr.FireEvent(TEventType.ContactListUpdate);
    }
}
