namespace UI;

/// <summary>
/// Input row of the chat. Text that can't be sent stays in it, and each channel has its own draft. An attached location or picture, by
/// contrast, stays above the row when the player switches channels, so that they can choose where to send it.
/// </summary>
public sealed partial class ChatInput(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>Length limits. The same number limits the size in UTF-8 bytes and the display width, in letters such as "a".</summary>
    public const int ChatChannelInputLimit = 280, PostChannelInputLimit = 500;

    [PopupField("inputRoot/row/lab_describe")] SkelninputField inputField;
    [PopupField("inputRoot/row/UnInputeableObj")] Text muteNoticeText;
    [PopupField("inputRoot/row/lab_describe/PlaceHolder")] Text hint;
    [PopupField("btn_send")] SceneObject sendBtnObj;
    [PopupField("btn_send_world")] SceneObject sendBtnObjWorld;

    /// <summary>Unsent text of the other channels, by channel.</summary>
    readonly Dictionary<string, string> drafts = [];

    string channel = "";
    int maxLength = ChatChannelInputLimit;

    /// <summary>The text in the row, in the format in which it is sent.</summary>
    public string Words => ToMessageText(inputField.Value);

    public string? ReasonNotToSend => held == null && LChatMessageMgr.WithoutTags(Words) == "" ? "MAIL_neet_content" : null;

    /// <summary>Sends the player's text. Returns whether it has been sent.</summary>
    public Func<string, bool> Sending { get; set; } = _ => false;

    public static string MuteNotice => LocalizationMgr.Format("Player_Message_Report_Notice", "", LSocialReportMgr.I.FormateMuteTime);

    /// <summary>Whether the player may write. If not, a toast says for how long they are muted, or they are asked for their name.</summary>
    /// <param name="then">Called once the name has been saved.</param>
    public static bool EnsureCanWrite(Action then) => UIChatHelper.CheckCanSpeak() && OwnName.EnsureChosen(then);

    /// <summary>Opens the row for a channel. An empty id hides it.</summary>
    public void Open(string channelId, bool isCrossServer) => Open(channelId, isCrossServer, ChatChannelInputLimit, "Chat_Input_Text");

    public void OpenForPosts() =>
        Open(LFeedHelper.liveFeedMainChannel, isCrossServer: false, PostChannelInputLimit, "Feed_write");

    /// <summary>Changes the id of the open channel, and keeps the draft.</summary>
    public void Rename(string channelId) => channel = channelId;

    /// <summary>Enables the input, or shows until when the player is muted.</summary>
    public void SetInputeable(bool active)
    {
        inputField.SceneObject.Active = active;
        muteNoticeText.SceneObject.Active = !active;
        if (!active) muteNoticeText.Value = MuteNotice;
    }

    /// <summary>Appends an emoji from the drawer. The player can continue typing after it.</summary>
    public void Write(string text)
    {
        inputField.Value += EmojiPacks.ToInputText(text);
        Focus();
    }

    /// <summary>Gives the row the keyboard focus.</summary>
    public void Focus() => inputField.Focus();

    public void Empty() => inputField.Value = "";

    /// <summary>
    /// Removes text that has been sent from the row, or from the draft if the player has left the channel. Text changed since then stays.
    /// </summary>
    public void RemoveSentText(string channelId, string text)
    {
        bool isOpen = channelId == channel;
        string written = isOpen ? Words : ToMessageText(drafts.GetValueOrDefault(channelId, ""));
        if (written != text) return;

        if (isOpen)
            Empty();
        else
            drafts.Remove(channelId);
    }

    public void Send()
    {
        if (!EnsureCanWrite(Send)) return;

        bool isSent = Shared is { } shared ? SendingShared(shared) : Sending(Words);
        if (!isSent) return;

        Empty();
        Attach(null);
    }

    protected override void OnInit()
    {
        inputField.Check = FilterInput;
        inputField.Changed = OnChanged;
        inputField.PictureOf = EmojiPacks.PictureOf;
        inputField.Submitted = PressSendButton;
        sendBtnObj.OnClick(Send, unless: () => ReasonNotToSend);
        share.Child("DropBtn").OnClick(() => Attach(null));
        rootObj.Child("btn_capture").OnClick(ChoosePicture);
        rootObj.Child("btn_voice").AddListener(EventTriggerType.Down, (_, _) => Record());
        rootObj.Child("btn_voice").AddListener(EventTriggerType.Up, (_, _) => FinishRecording());
    }

    /// <summary>Enter acts like the send button. The channel for all servers has its own.</summary>
    void PressSendButton()
    {
        var button = sendBtnObjWorld.Active ? sendBtnObjWorld : sendBtnObj;
        button.Find<IClickHandler>()?.OnPointerClick(new());
    }

    /// <summary>Converts emojis to tags, and the first location to a link.</summary>
    static string ToMessageText(string typed) => UIChatHelper.TryGetPosInput(EmojiPacks.FromInputText(typed));

    void Open(string channelId, bool isCrossServer, int limit, string hintKey)
    {
        CancelRecording();
        rootObj.Active = channelId != "";
        sendBtnObj.Active = !isCrossServer;
        sendBtnObjWorld.Active = isCrossServer;
        maxLength = limit;
        hint.Value = LocalizationMgr.Get(hintKey);
        if (channelId == "" || channelId == channel) return;

        drafts[channel] = inputField.Value;
        channel = channelId;
        inputField.Value = drafts.GetValueOrDefault(channelId, "");
    }

    /// <summary>Rejects a character if the text would have too many bytes. The game's own emojis are only limited by their width.</summary>
    char FilterInput(string text, int place, char typed)
    {
        bool isPicture = EmojiPacks.PictureOf(typed) != null;
        bool isTooMuch = !isPicture && UIHelper.ExceedByteLimitWithUTF8Encoding($"{text}{typed}", maxLength);
        return isTooMuch ? '\0' : typed;
    }

    /// <summary>Truncates text that is too long, and replaces emoji tags with emojis.</summary>
    void OnChanged(string text)
    {
        string message = EmojiPacks.FromInputText(text);
        if (UIHelper.LimitStringWithDisplayLength(message, maxLength, out string? limited)) message = limited ?? "";

        string typed = EmojiPacks.ToInputText(message);
        if (typed != text) inputField.Value = typed;
    }
}
