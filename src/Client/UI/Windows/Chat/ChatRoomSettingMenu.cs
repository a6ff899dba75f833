/*
 * Lets the player manage one private room, whose name Open stores and the other methods use to
 * look up or change the room. Changes and member requests go out through LChatRoomMgr, and the
 * results come back as popup events that refresh the menu. Opening first empties the member list
 * and then requests it, so the heads appear only once OnGetChatRoomPlayerInfo calls ListMembers.
 */
namespace UI;

/// <summary>Menu of a private room, for changing its name, seeing and inviting members, and leaving.</summary>
public sealed class ChatRoomSettingMenu(SceneObject root) : UIWidgetBase(root)
{
    const int MaxNameLength = UIChatHelper.MaxRoomNameLength;
    const string Members = "ScrollView/Viewport/Content/";

    /// <summary>
    /// Holds only the cloned items, so clearing them leaves the invite entry in the same container
    /// untouched.
    /// </summary>
    readonly List<SceneObject> heads = [];

    [PopupField("Top/InputText/Num")] InputField editChatRoomNameField;
    [PopupField("Bottom/BtnQuit")] SceneObject quitButton;
    [PopupField(Members + "AddNew/BtnAdd")] SceneObject inviteButton;
    [PopupField("ItemToClone/Player")] SceneObject memberItemToClone;

    List<UnifyPlayerInfo> roomMemberInfos = [];
    string roomName = "";

    /// <summary>
    /// Looked up again on each read, so a change of owner takes effect at once. False if the room
    /// is unknown, because null never equals the player's ID.
    /// </summary>
    bool IsOwner => LChatRoomMgr.I.GetRoomInfo(roomName)?.CustomOwnerID == LPlayer.I.PlayerID;

    /// <summary>Opens the menu if the room already exists on the server.</summary>
    public void Open(string room)
    {
        if (LChatRoomMgr.I.GetRoomInfo(room) is not { } info || !LChatRoomMgr.I.IsPrivateChatCustomRoom(room))
            return;

        // Must be set before UpdateQuitButton, since IsOwner looks the room up by this name.
        roomName = info.roomName;
        editChatRoomNameField.Value = info.title;
        UpdateQuitButton();
        rootObj.Active = true;
        // Removes the heads of the previously opened room while the new list is on its way.
        ListMembers([]);
        LChatRoomMgr.I.RequestChatRoomMemberInfo(roomName);
    }

    public void Close() => rootObj.Active = false;

    protected override void OnInit()
    {
        rootObj.Child("Top/BtnClose").OnClick(Close);
        rootObj.Child("blackBG").OnClick(Close);
        inviteButton.OnClick(Invite);
        quitButton.OnClick(Leave);
        editChatRoomNameField.Ended = Rename;
    }

    /// <summary>
    /// Labels the button for leaving the room or, as its owner, closing it. The player may become the owner while the menu is open.
    /// </summary>
    [PopupEvent(TEventType.OnChatRoomNtf)]
    void UpdateQuitButton() =>
        quitButton.FindBelow<Text>()!.Value = LocalizationMgr.Get(IsOwner ? "SOCIAL_disband_cap" : "SOCIAL_leave_cap");

    [PopupEvent(TEventType.OnGetChatRoomPlayerInfo)]
    void ListMembers(List<UnifyPlayerInfo> members)
    {
        roomMemberInfos = members;
        // Hidden while the list is empty, so that Invite can't run before the current members are
        // known.
        inviteButton.Active = members is not [];
        foreach (var head in heads) head.Destroy();
        heads.Clear();
        foreach (var member in members)
        {
            // The button sits in Content/AddNew, so two steps up is Content, the container of the
            // list.
            var item = memberItemToClone.Clone(inviteButton.Parent!.Parent!);
            item.Active = true;
            new PlayerIconWidget(item.Child("Head")).InitData(member.head);
            UIHelper.ShowPlayerInfoMenuWhenClickHead(item.Child("Head"), member.ID);
            heads.Add(item);
        }
    }

    [PopupEvent(TEventType.OnChatRoomChangeNameAck)]
    void OnRenamed(ChatRoomChangeNameAck answer)
    {
        if (answer.errCode == ErrCodeSuccess) FloatTips.FloatKey("TIP_change_room_name_success");
    }

    void Rename(string name)
    {
        // Leaving the field without a change sends no request.
        if (name == LChatRoomMgr.I.GetRoomInfo(roomName)?.title) return;

        switch (UIInputUtils.CheckTextLegal(name, 1, MaxNameLength, UIInputUtils.AllianceNameRegular))
        {
            case UIInputUtils.Valid: LChatRoomMgr.I.ChangeChatRoomTitle(roomName, name); break;
            case UIInputUtils.Rejected: FloatTips.FloatKey("UNION_illegal_word_short_tip"); break;
            default: FloatTips.FloatMsg(LocalizationMgr.Format("UNION_length_limit_less_greater_short_tip", 1, MaxNameLength)); break;
        }
    }

    void Invite() => SendMailFilter.ShowFilter(
        [SendMailFilterTabType.Recent, SendMailFilterTabType.Alliance],
        chosen =>
        {
            LChatRoomMgr.I.InviteChatRoomMember(roomName, [.. chosen.Select(receiver => receiver.id)]);
            // Inviting doesn't change the heads shown here, so the list is requested again and
            // rebuilt by ListMembers.
            LChatRoomMgr.I.RequestChatRoomMemberInfo(roomName);
        },
        [.. roomMemberInfos.Select(member => member.ID)]);

    void Leave()
    {
        // Checked at the click rather than taken from the label, so the current owner disbands the
        // room and anyone else only leaves it.
        if (IsOwner)
            LChatRoomMgr.I.DeleteChatRoom(roomName);
        else
            LChatRoomMgr.I.QuitChatRoom(roomName);
        Close();
    }
}
