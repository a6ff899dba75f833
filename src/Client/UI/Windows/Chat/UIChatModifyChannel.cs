namespace UI;

public sealed class UIChatModifyChannelData : UIData
{
    /// <summary>The room to change; null for a new one.</summary>
    public ChatRoom? Room;
}

/// <summary>
/// Creates or edits one of the alliance's chat rooms: its name, and the rights of each rank. The highest rank has all rights.
/// </summary>
public sealed class UIChatModifyChannel : UIBase
{
    /// <summary>Maximum width of the name, in average lower-case letters.</summary>
    const int InputLimit = 24;

    const string Board = "CentreOther/Board/";

    static readonly (string Row, RoomAuthority Right)[] rights =
        [("canRead", RoomAuthority.read), ("canPost", RoomAuthority.write), ("moderation", RoomAuthority.modify)];

    [PopupField(Board + "Content/textInput/sp_input_di")] InputField inputField;
    [PopupField(Board + "TitleBar/TxtTitle")] Text titleText;
    [PopupField(Board + "Content/btnCreate/UniformText/txt1")] Text btnText;

    public override string assetPath => "Chat/q5/modifyChannel";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    ChatRoom? Room => (InitData as UIChatModifyChannelData)?.Room;

    public static void ShowCreateRoomPopup() => WndMgr.Show<UIChatModifyChannel>(new UIChatModifyChannelData());

    public static void ShowModifyRoomPopup(ChatRoom room) => WndMgr.Show<UIChatModifyChannel>(new UIChatModifyChannelData { Room = room });

    protected override void OnLoad()
    {
        sceneObject.Child(Board + "Content/btnCreate").OnClick(Save);
        inputField.Changed = name =>
        {
            if (UIHelper.LimitStringWithDisplayLength(name, InputLimit, out string? limited))
                inputField.Value = limited ?? "";
        };
    }

    protected override void OnShown()
    {
        titleText.Value = LocalizationMgr.Get(Room == null ? "Chat_room_new" : "Chat_rooms");
        btnText.Value = LocalizationMgr.Get("MENU_confirm_cap");
        inputField.Value = Room?.title ?? "";

        var ranks = Room == null ? null : LChatRoomMgr.GetAuthInfoByRoomData(Room);
        foreach (var (row, right) in rights)
        {
            for (int rank = 1; rank < UIChatUtils.Highest; rank++)
            {
                int own = rank;
                bool isAllowed = ranks?[right].Contains(UIChatUtils.RowOf(rank)) == true;
                ToggleOf(row, rank).Show(isAllowed, isOn => Follow(own, isOn));
            }
        }
    }

    [PopupEvent(TEventType.AllianceExiting)]
    void OnAllianceLeft() => CloseSelf();

    Toggle ToggleOf(string row, int rank) => sceneObject.Get<Toggle>($"{Board}Content/{row}/rows/R{rank}");

    /// <summary>Keeps a rank's rights consistent: granting any right also grants reading, and removing one removes them all.</summary>
    void Follow(int rank, bool isOn)
    {
        if (isOn)
        {
            ToggleOf("canRead", rank).On = true;
            return;
        }

        foreach (var (row, _) in rights) ToggleOf(row, rank).On = false;
    }

    void Save()
    {
        string name = inputField.Value.Trim();
        if (name == "")
        {
            FloatTips.FloatKey("Chat_room_nameless");
            return;
        }

        var readers = RanksIn("canRead");
        var writers = RanksIn("canPost");
        var moderators = RanksIn("moderation");
        if (Room == null)
            LChatRoomMgr.I.CreateUnionChatRoom(readers, writers, moderators, name);
        else
            LChatRoomMgr.I.EditChatRoom(Room.roomName, readers, writers, moderators, name);
        CloseSelf();
    }

    List<int> RanksIn(string row) =>
        [.. Enumerable.Range(1, UIChatUtils.Highest).Where(rank => rank == UIChatUtils.Highest || ToggleOf(row, rank).On)
            .Select(UIChatUtils.RowOf)];
}
