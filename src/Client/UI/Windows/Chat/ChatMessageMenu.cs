namespace UI;

/// <summary>
/// Menu of actions for a message, opened by a long press. On the player's own messages, it only opens if they may pin them.
/// </summary>
public sealed class ChatMessageMenu(SceneObject root) : UIWidgetBase(root)
{
    static readonly Vector2 menuOffset = new(80, -80);

    WrapedMessage? line;
    string speaker = "";

    public bool IsOpen => rootObj.Active;

    public void Open(WrapedMessage pressedLine, string speakerName, SceneObject bubble)
    {
        // Pictures, voice messages and cards have no text to copy or pin.
        bool hasWords = pressedLine.rawMessage.payload?.textPayloadValue != null;
        bool canPin = hasWords && LChatPinMessage.CanPin(pressedLine.rawMessage.from);
        if (pressedLine.isSelfSend && !canPin) return;

        line = pressedLine;
        speaker = speakerName;
        rootObj.Active = true;
        rootObj.Child("copyBtn").Active = hasWords;
        rootObj.Child("reportBtn").Active = !pressedLine.isSelfSend;
        rootObj.Child("pinBtn").Active = canPin;
        rootObj.Transform.Position = bubble.Transform.Position;
        rootObj.RectTransform.AnchoredPosition += menuOffset;
    }

    public void Close() => rootObj.Active = false;

    /// <summary>Called every frame. Closes the menu when the player presses outside it.</summary>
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

    void Pin()
    {
        if (line != null) UIChatPinMessagePopUp.ShowPinMessagePopUp(line.rawMessage.from, line);
        Close();
    }

    void Copy()
    {
        if (line?.rawMessage.payload?.textPayloadValue?.content is { } text)
            App.Clipboard = UIChatHelper.WithoutPosLink(text);
        Close();
    }

    void Report()
    {
        if (line != null) LSocialReportMgr.I.ReportPlayer(line.SenderID, speaker);
        Close();
    }
}
