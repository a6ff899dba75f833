namespace UI;

/// <summary>
/// The row to write in. What can't be sent stays there, and words that were begun in one channel never come into another. A place or
/// picture does: it stands above the row, and the player chooses whom to show it.
/// </summary>
public sealed partial class ChatInput(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>The longest texts. The same number limits their width, in small letters, and their bytes of UTF-8.</summary>
    public const int ChatChannelInputLimit = 280, PostChannelInputLimit = 500;

    [PopupField("inputRoot/row/lab_describe")] SkelninputField inputField;
    [PopupField("inputRoot/row/UnInputeableObj")] Text muteNoticeText;
    [PopupField("inputRoot/row/lab_describe/PlaceHolder")] Text hint;
    [PopupField("btn_send")] SceneObject sendBtnObj;
    [PopupField("btn_send_world")] SceneObject sendBtnObjWorld;

    /// <summary>What was begun elsewhere, by channel.</summary>
    readonly Dictionary<string, string> drafts = [];

    string channel = "";
    int mostLetters = ChatChannelInputLimit;

    /// <summary>What stands in the row, as it is sent.</summary>
    public string Words => WordsIn(inputField.Value);

    public string? ReasonAgainstSending => held == null && LChatMessageMgr.WithoutTags(Words) == "" ? "MAIL_neet_content" : null;

    /// <summary>Takes what the player has written, and says whether it has gone out.</summary>
    public Func<string, bool> Sending { get; set; } = _ => false;

    public static string MuteNotice => LocalizationMgr.Format("Player_Message_Report_Notice", "", LSocialReportMgr.I.FormateMuteTime);

    /// <summary>The player isn't muted and has a name. If not, a toast says until when, or the game asks for the name.</summary>
    /// <param name="then">Follows once the name is saved.</param>
    public static bool MayWrite(Action then) => UIChatHelper.MaySpeakOrSayWhy() && OwnName.IsChosenOrAsk(then);

    /// <summary>Opens the row for a channel. An empty one hides it.</summary>
    public void Open(string channelId, bool isCrossServer) => Open(channelId, isCrossServer, ChatChannelInputLimit, "Chat_Input_Text");

    public void OpenForPosts() =>
        Open(LFeedHelper.liveFeedMainChannel, isCrossServer: false, PostChannelInputLimit, "Feed_write");

    /// <summary>Carries the open talk on under another name, with what the player has begun to write.</summary>
    public void Rename(string channelId) => channel = channelId;

    /// <summary>Lets the player write, or shows him until when he is muted.</summary>
    public void SetInputeable(bool active)
    {
        inputField.SceneObject.Active = active;
        muteNoticeText.SceneObject.Active = !active;
        if (!active) muteNoticeText.Value = MuteNotice;
    }

    /// <summary>Adds a picture from the drawer. Whoever has clicked it types on behind it.</summary>
    public void Write(string words)
    {
        inputField.Value += EmojiPacks.ToTyped(words);
        Focus();
    }

    /// <summary>Gives the row the keyboard.</summary>
    public void Focus() => inputField.Focus();

    public void Empty() => inputField.Value = "";

    /// <summary>Removes words that have gone out: from the row, or from what was begun in a channel that the player has left.</summary>
    public void ForgetSent(string channelId, string words)
    {
        bool isOpen = channelId == channel;
        string written = isOpen ? Words : WordsIn(drafts.GetValueOrDefault(channelId, ""));
        if (written != words) return;

        if (isOpen)
            Empty();
        else
            drafts.Remove(channelId);
    }

    public void Send()
    {
        if (!MayWrite(Send)) return;

        bool isSent = Shared is { } shared ? SendingShared(shared) : Sending(Words);
        if (!isSent) return;

        Empty();
        Hold(null);
    }

    protected override void OnInit()
    {
        inputField.Check = Admit;
        inputField.Changed = OnChanged;
        inputField.PictureOf = EmojiPacks.PictureOf;
        inputField.Entered = PressSendButton;
        sendBtnObj.OnClick(Send, unless: () => ReasonAgainstSending);
        share.Child("DropBtn").OnClick(() => Hold(null));
        rootObj.Child("btn_capture").OnClick(ChoosePicture);
        rootObj.Child("btn_voice").AddListener(EventTriggerType.Down, (_, _) => Record());
        rootObj.Child("btn_voice").AddListener(EventTriggerType.Up, (_, _) => EndRecord());
    }

    /// <summary>Does at Enter what a click on the button beside the row does. The channel of all servers has a button of its own.</summary>
    void PressSendButton()
    {
        var button = sendBtnObjWorld.Active ? sendBtnObjWorld : sendBtnObj;
        button.Find<IClickHandler>()?.OnPointerClick(new());
    }

    /// <summary>Pictures as tags, the first place as a link.</summary>
    static string WordsIn(string typed) => UIChatHelper.TryGetPosInput(EmojiPacks.FromTyped(typed));

    void Open(string channelId, bool isCrossServer, int limit, string hintKey)
    {
        DropRecording();
        rootObj.Active = channelId != "";
        sendBtnObj.Active = !isCrossServer;
        sendBtnObjWorld.Active = isCrossServer;
        mostLetters = limit;
        hint.Value = LocalizationMgr.Get(hintKey);
        if (channelId == "" || channelId == channel) return;

        drafts[channel] = inputField.Value;
        channel = channelId;
        inputField.Value = drafts.GetValueOrDefault(channelId, "");
    }

    /// <summary>Refuses a letter for which the text has too many bytes already. Of a picture only the width counts.</summary>
    char Admit(string text, int place, char typed)
    {
        bool isPicture = EmojiPacks.PictureOf(typed) != null;
        bool isTooMuch = !isPicture && UIHelper.ExceedByteLimitWithUTF8Encoding($"{text}{typed}", mostLetters);
        return isTooMuch ? '\0' : typed;
    }

    /// <summary>Cuts too long a text, and turns the tag of a picture into the picture.</summary>
    void OnChanged(string text)
    {
        string words = EmojiPacks.FromTyped(text);
        if (UIHelper.LimitStringWithDisplayLength(words, mostLetters, out string? limited)) words = limited ?? "";

        string typed = EmojiPacks.ToTyped(words);
        if (typed != text) inputField.Value = typed;
    }
}
