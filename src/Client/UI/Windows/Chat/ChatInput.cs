namespace UI;

/// <summary>The row to write in. What can't be sent stays there, and what was begun in one channel never comes into another.</summary>
public sealed class ChatInput(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>In widths of a small letter.</summary>
    public const int ChatChannelInputLimit = 280, PostChannelInputLimit = 500;

    /// <summary>In pixels, of a picture's longer side.</summary>
    const int LargestPicture = 1280;

    /// <summary>In seconds. A shorter press says nothing.</summary>
    const float ShortestRecording = .5f;

    [PopupField("inputRoot/row/lab_describe")] SkelninputField inputField;
    [PopupField("inputRoot/row/UnInputeableObj")] Text unInputeableTxt;
    [PopupField("inputRoot/row/lab_describe/PlaceHolder")] Text hint;
    [PopupField("btn_send")] SceneObject sendBtnObj;
    [PopupField("btn_send_world")] SceneObject sendBtnObjWorld;

    /// <summary>What was begun elsewhere, by channel.</summary>
    readonly Dictionary<string, string> drafts = [];

    string channel = "";
    int mostLetters = ChatChannelInputLimit;
    float recordingSince;
    Tween? recordingEnd;

    /// <summary>What stands in the row, as it is sent.</summary>
    public string Words => WordsIn(inputField.Value);

    /// <summary>Takes what the player has written, and says whether it has gone out.</summary>
    public Func<string, bool> Sending { get; set; } = _ => false;

    public Action<PayloadType, byte[]> SendingFile { get; set; } = (_, _) => { };

    /// <summary>What the player says is recorded from now on, or no longer.</summary>
    public Action<bool> Recording { get; set; } = _ => { };

    /// <summary>An empty channel takes the row away.</summary>
    public void Open(string channelId, bool isCrossServer) => Open(channelId, isCrossServer, ChatChannelInputLimit, "Chat_Input_Text");

    public void OpenForPosts() =>
        Open(LFeedHelper.liveFeedMainChannel, isCrossServer: false, PostChannelInputLimit, "Feed_write");

    /// <summary>The talk that is open goes on under that name, with what the player has begun to write.</summary>
    public void Rename(string channelId) => channel = channelId;

    /// <summary>A muted player reads here until when.</summary>
    public void SetInputeable(bool active)
    {
        inputField.SceneObject.Active = active;
        unInputeableTxt.SceneObject.Active = !active;
        if (!active) unInputeableTxt.Value = MuteNotice;
    }

    public void Write(string words) => inputField.Value += words;

    public void Empty() => inputField.Value = "";

    /// <summary>These words have gone out there, whatever the player looks at by now. Others stay.</summary>
    public void Empty(string channelId, string words)
    {
        if (channelId != channel)
        {
            if (WordsIn(drafts.GetValueOrDefault(channelId, "")) == words) drafts.Remove(channelId);
        }
        else if (Words == words)
        {
            Empty();
        }
    }

    public static string MuteNotice => LocalizationMgr.Format("Player_Message_Report_Notice", "", LSocialReportMgr.I.FormateMuteTime);

    protected override void OnInit()
    {
        inputField.Changed = OnChanged;
        inputField.PictureOf = EmojiPacks.PictureOf;
        inputField.Entered = Send;
        sendBtnObj.OnClick(Send);
        rootObj.Child("btn_capture").OnClick(ChoosePicture);
        rootObj.Child("btn_voice").AddListener(EventTriggerType.Down, (_, _) => Record());
        rootObj.Child("btn_voice").AddListener(EventTriggerType.Up, (_, _) => EndRecord());
    }

    /// <summary>Pictures as tags, the first place as a link.</summary>
    static string WordsIn(string typed) => UIChatHelper.TryGetPosInput(EmojiPacks.FromTyped(typed));

    void Open(string channelId, bool isCrossServer, int limit, string hintKey)
    {
        DropRecording();
        rootObj.Active = channelId != "";
        sendBtnObj.Active = !isCrossServer;
        sendBtnObjWorld.Active = isCrossServer;
        (mostLetters, hint.Value) = (limit, LocalizationMgr.Get(hintKey));
        if (channelId == "" || channelId == channel) return;

        drafts[channel] = inputField.Value;
        channel = channelId;
        inputField.Value = drafts.GetValueOrDefault(channelId, "");
    }

    /// <summary>Too long a text is cut, and the tag of a picture becomes the picture.</summary>
    void OnChanged(string text)
    {
        string words = EmojiPacks.FromTyped(text);
        string typed = EmojiPacks.ToTyped(UIHelper.LimitStringWithDisplayLength(words, mostLetters, out string? limited)
            ? limited ?? ""
            : words);
        if (typed != text) inputField.Value = typed;
    }

    /// <summary>There are words, and the player may write. If not, the game says so.</summary>
    /// <inheritdoc cref="MayWrite"/>
    public bool IsReady(Action then)
    {
        bool isEmpty = LChatMessageMgr.WithoutTags(Words) == "";
        if (isEmpty) FloatTips.FloatKey("MAIL_neet_content");
        return !isEmpty && MayWrite(then);
    }

    public void Send()
    {
        // An empty row is refused below, and isn't worth a name.
        if (inputField.Value != "" && !MayWrite(Send)) return;

        if (Sending(Words)) Empty();
    }

    /// <summary>The player isn't muted and has a name. If not, a toast says until when, or the game asks for the name.</summary>
    /// <param name="then">Follows once the name is saved.</param>
    public static bool MayWrite(Action then) => !UIChatHelper.IsMuted() && OwnName.IsChosenOrAsk(then);

    async void ChoosePicture()
    {
        if (!MayWrite(ChoosePicture)) return;

        try
        {
            if (await OwnPictures.Choose(LargestPicture, LargestPicture, isCut: false) is { } picture)
                SendingFile(PayloadType.ImageType, picture);
        }
        catch (Exception fault) when (fault is PlatformNotSupportedException or IOException or UnauthorizedAccessException)
        {
            D.Warning("No picture could be chosen: {0}", fault.Message);
            FloatTips.FloatKey("Picture_none");
        }
    }

    void Record()
    {
        if (!MayWrite(() => { })) return;

        recordingSince = Clock.RealTime;
        if (AudioRecorder.TryStartRecording())
            ShowRecording(true);
        else
            FloatTips.FloatKey("Chat_no_microphone");
    }

    /// <summary>
    /// Nobody hears what the player was saying when the row went away: the button, out of sight, never learns that it was let go.
    /// </summary>
    public void DropRecording()
    {
        if (!AudioRecorder.IsRecording) return;

        ShowRecording(false);
        AudioRecorder.EndRecording();
    }

    void EndRecord()
    {
        if (!AudioRecorder.IsRecording) return;

        ShowRecording(false);
        var sound = AudioRecorder.AudioClipToByteArray(AudioRecorder.EndRecording());
        if (Clock.RealTime - recordingSince < ShortestRecording)
            FloatTips.FloatKey("Chat_voice_hold");
        else if (sound != null)
            SendingFile(PayloadType.AudioType, sound);
    }

    /// <summary>Once the message is full it waits for the button to be let go, and no further word gets into it.</summary>
    void ShowRecording(bool isOn)
    {
        recordingEnd?.Kill();
        Recording(isOn);
        if (isOn) recordingEnd = rootObj.After(AudioRecorder.MaxRecordTime, () => Recording(false));
    }
}
