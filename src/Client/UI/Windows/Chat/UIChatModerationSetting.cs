namespace UI;

/// <summary>The alliance's chat rooms, and which ranks may read, write and moderate in them.</summary>
public sealed class UIChatModerationSetting : UIBase
{
    /// <summary>Config row with the maximum number of rooms per alliance.</summary>
    const int MaxRoomsRow = 10135075;

    [PopupField("animation/allianceInfo/name")] Text allianceName;
    [PopupField("animation/allianceInfo/power")] Text alliancePower;
    [PopupField("animation/allianceInfo/members")] Text allianceMembers;
    [PopupField("animation/allianceIcon")] SceneObject unionFlagRoot;
    [PopupField("animation/addChannel")] SceneObject addChannelRoot;
    [PopupField("animation/scroll_view")] ScrollViewPro scrollViewPro;

    public override string assetPath => "Chat/q5/chatRoomSetting";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    static List<ChatRoom> Rooms => LChatRoomMgr.I.AllUnionCustomRooms;

    protected override void OnLoad()
    {
        sceneObject.Child("animation/buttons/btnManageMember").OnClick(() =>
        {
            CloseSelf();
            AllianceNavigation.OpenMembers();
        });
        sceneObject.Child("animation/addChannel/btnAddChannel").OnClick(UIChatModifyChannel.ShowCreateRoomPopup);
        sceneObject.Child("animation/addChannel/btn_Add").OnClick(UIChatModifyChannel.ShowCreateRoomPopup);
    }

    protected override void OnShown()
    {
        if (LAllianceMgr.I.GetUnionInfo() is { } alliance)
        {
            allianceName.Value = alliance.Name;
            alliancePower.Value = LocalizationMgr.Format("UNION_power", PublicFunc.FormatNumberThousandsInteger(alliance.Power));
            allianceMembers.Value = LocalizationMgr.Format("UNION_member_num", alliance.Num, alliance.MaxNum);
            UIHelper.SetAllianceFlag(unionFlagRoot, alliance.Flag);
        }

        ListRooms();
        RequestRooms();
    }

    [PopupEvent(TEventType.ChatGetAllUnionCustomRooms)]
    void ListRooms()
    {
        addChannelRoot.Active = Rooms.Count < (CH<CConstConfig>.I(MaxRoomsRow)?.Val ?? 0);
        scrollViewPro.SetRows(Rooms, Show, resetPos: false);
    }

    [PopupEvent(TEventType.ChatCreateCustomChatRoomAck)]
    [PopupEvent(TEventType.ChatDeleteCustomChatRoomAck)]
    [PopupEvent(TEventType.ChatSetChatRoomAuthAck)]
    static void RequestRooms() => LChatRoomMgr.I.RequestAllUnionChatRoom();

    [PopupEvent(TEventType.AllianceExiting)]
    void OnAllianceLeft() => CloseSelf();

    static void Show(SceneObject item, ChatRoom room)
    {
        item.Get<Text>("channel").Value = room.title == "" ? LocalizationMgr.Get("Chat_Channel_Alliance") : Text.Plain(room.title);
        item.Child("Cont1/Lock").Active = !LChatRoomMgr.GetSelfAuthInRoom(room).HasFlag(RoomAuthority.read);
        item.Child("btnRemove").Active = room.isCustom;
        item.Child("btnRemove").OnClick(() => LChatRoomMgr.I.DeleteUnionChatRoom(room.roomName));

        var ranks = LChatRoomMgr.GetAuthInfoByRoomData(room);
        ShowRanks("rows/canRead", RoomAuthority.read);
        ShowRanks("rows/canPost", RoomAuthority.write);
        ShowRanks("rows/moderation", RoomAuthority.modify);

        void ShowRanks(string cell, RoomAuthority right)
        {
            int[] numbers = [.. ranks[right].Select(UIChatUtils.RankOf).Order()];
            UIHelper.FillSlots(
                item.Child(cell + "/rows").Children, numbers, (mark, number) => mark.Get<Text>("text").Value = $"{number}");
            item.Child(cell).OnClick(() => UIChatModifyChannel.ShowModifyRoomPopup(room), isAllowed: room.isCustom);
        }
    }
}
