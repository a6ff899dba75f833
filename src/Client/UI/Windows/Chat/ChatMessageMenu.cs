namespace UI;

/// <summary>
/// What one can do with somebody's line. A long press on it opens the menu; on an own line only for those who may pin it.
/// </summary>
public sealed class ChatMessageMenu(SceneObject root) : UIWidgetBase(root)
{
    static readonly Vector2 fromLine = new(80, -80);

    WrapedMessage? line;
    string speaker = "";

    public bool IsOpen => rootObj.Active;

    public void Open(WrapedMessage line, string speaker, SceneObject bubble)
    {
        // A picture, a voice or a card has no words to copy or to pin.
        bool hasWords = line.rawMessage.payload?.textPayloadValue != null;
        bool canPin = hasWords && MayPin(line.rawMessage.from);
        if (line.isSelfSend && !canPin) return;

        this.line = line;
        this.speaker = speaker;
        rootObj.Active = true;
        rootObj.Child("copyBtn").Active = hasWords;
        rootObj.Child("reportBtn").Active = !line.isSelfSend;
        rootObj.Child("pinBtn").Active = canPin;
        rootObj.Transform.Position = bubble.Transform.Position;
        rootObj.RectTransform.AnchoredPosition += fromLine;
    }

    public void Close() => rootObj.Active = false;

    /// <summary>Once a frame: a press beside the menu takes it away.</summary>
    public void Watch()
    {
        if (rootObj.Active && Input.PointerDown && !UIHelper.IsUnderPointer(rootObj.RectTransform)) Close();
    }

    protected override void OnInit()
    {
        rootObj.Child("copyBtn").OnClick(Copy);
        rootObj.Child("reportBtn").OnClick(Report);
        rootObj.Child("pinBtn").OnClick(Pin);
    }

    /// <summary>Whoever looks after the room.</summary>
    public static bool MayPin(string room) => LChatRoomMgr.I.GetRoomInfo(room) is { } info
        && (info.isCustom
            ? info.CustomOwnerID == LPlayer.I.PlayerID
            : LChatRoomMgr.IsUnionOrHordeRoom(info) && LChatRoomMgr.IsManagerOfRoom());

    void Pin()
    {
        if (line != null) UIChatPinMessagePopUp.ShowPinMessagePopUp(line.rawMessage.from, line);
        Close();
    }

    void Copy()
    {
        if (line?.rawMessage.payload?.textPayloadValue?.content is { } words) App.Clipboard = words;
        Close();
    }

    void Report()
    {
        if (line != null) LSocialReportMgr.I.ReportPlayer(line.SenderID, speaker);
        Close();
    }
}
