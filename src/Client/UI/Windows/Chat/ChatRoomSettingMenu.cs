using UI.Utils;

namespace UI;

/// <summary>The menu of a private room: its name, who is in it, whom to ask in, and the way out.</summary>
public sealed class ChatRoomSettingMenu(SceneObject root) : UIWidgetBase(root)
{
    const int LongestName = 20;
    const string Members = "ScrollView/Viewport/Content/";

    readonly List<SceneObject> heads = [];

    [PopupField("Top/InputText/Num")] InputField m_EditChatRoomNameField;
    [PopupField("Bottom/BtnQuit")] SceneObject quitButton;
    [PopupField(Members + "AddNew/BtnAdd")] SceneObject m_AddMemberListener;
    [PopupField("ItemToClone/Player")] SceneObject m_MemberItemToClone;

    List<UnifyPlayerInfo> m_RoomMemberInfos = [];
    string roomName = "", m_CurrentRoomName = "";

    /// <summary>Only a room that the server knows has a menu.</summary>
    public void Open(string room)
    {
        if (LChatRoomMgr.I.GetRoomInfo(room) is not { } info || !LChatRoomMgr.I.IsPrivateChatCustomRoom(room)) return;

        roomName = info.roomName;
        m_CurrentRoomName = info.title;
        m_EditChatRoomNameField.Value = info.title;
        quitButton.FindBelow<Text>()!.Value = LocalizationMgr.Get(info.CustomOwnerID == LPlayer.I.PlayerID ? "SOCIAL_disband_cap" : "SOCIAL_leave_cap");
        rootObj.Active = true;
        ListMembers([]);
        LChatRoomMgr.I.RequestChatRoomMemberInfo(roomName);
    }

    public void Close() => rootObj.Active = false;

    protected override void OnInit()
    {
        rootObj.Child("Top/BtnClose").OnClick(Close);
        rootObj.Child("blackBG").OnClick(Close);
        m_AddMemberListener.OnClick(Invite);
        quitButton.OnClick(Leave);
        m_EditChatRoomNameField.Ended = Rename;
    }

    [PopupEvent(TEventType.OnGetChatRoomPlayerInfo)]
    void ListMembers(List<UnifyPlayerInfo> members)
    {
        m_RoomMemberInfos = members;
        m_AddMemberListener.Active = members is not [];
        foreach (var head in heads) head.Destroy();
        heads.Clear();
        foreach (var member in members)
        {
            var item = m_MemberItemToClone.Clone(m_AddMemberListener.Parent!.Parent!);
            item.Active = true;
            new PlayerIconWidget(item.Child("Head")).InitData(member.head);
            heads.Add(item);
        }
    }

    [PopupEvent(TEventType.OnChatRoomChangeNameAck)]
    void OnRenamed(ChatRoomChangeNameAck answer)
    {
        if (answer.errCode == ErrCode.ErrCodeSuccess) FloatTips.FloatKey("TIP_change_room_name_success");
    }

    void Rename(string name)
    {
        if (name == m_CurrentRoomName) return;

        m_CurrentRoomName = name;
        switch (UIInputUtils.CheckTextLegal(name, 1, LongestName, UIInputUtils.AllianceNameRegular))
        {
            case 0: LChatRoomMgr.I.ChangeChatRoomTitle(roomName, name); break;
            case 3: FloatTips.FloatKey("UNION_illegal_word_short_tip"); break;
            default: FloatTips.FloatMsg(LocalizationMgr.Format("UNION_length_limit_less_greater_short_tip", 1, LongestName)); break;
        }
    }

    void Invite() => SendMailFilter.ShowFilter(
        [SendMailFilterTabType.Recent, SendMailFilterTabType.Alliance],
        chosen =>
        {
            LChatRoomMgr.I.InviteChatRoomMember(roomName, [.. chosen.Select(receiver => receiver.id)]);
            LChatRoomMgr.I.RequestChatRoomMemberInfo(roomName);
        },
        [.. m_RoomMemberInfos.Select(member => member.ID)]);

    void Leave()
    {
        if (LChatRoomMgr.I.GetRoomInfo(roomName) is { } room && room.CustomOwnerID == LPlayer.I.PlayerID)
            LChatRoomMgr.I.DeleteChatRoom(roomName);
        else
            LChatRoomMgr.I.QuitChatRoom(roomName);
        Close();
    }
}
