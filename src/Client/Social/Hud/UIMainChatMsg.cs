using Game.Level;

namespace UI;

/// <summary>How long the main screen shows a new chat message: for a while, not at all, or until the player clicks it.</summary>
public enum MainChatMsgState { Open, Close, Forever }

/// <summary>
/// The chat on the main screen. It consists of a button and a bubble with the latest message. Both open the chat window.
/// </summary>
public sealed class UIMainChatMsg : UIBase
{
    /// <summary>Length limit for the text in the bubble.</summary>
    const int maxCharacterCount = 20;

    /// <summary>Length limit on wide screens.</summary>
    const int maxLettersBesideMenu = 70;

    const string Opening = "ChatMsgState1";
    const string Folding = "ChatMsgState2";

    [PopupField("Root/ChatButton")] SceneObject chatBtnRoot;
    [PopupField("Root/ChatButton")] Animation chatBtnRootAnim;
    [PopupField("Root/ChatButton/Msg/Bg")] SceneObject bubble;
    [PopupField("Root/ChatButton/Msg/Bg")] Animation chatMsgAnim;
    [PopupField("Root/ChatButton/Msg/Bg/lab")] SkelnRichText chatMsgTxt;

    bool isOpen;
    bool isNeedPlayAnim;

    /// <summary>When the bubble folds away, in seconds of real time; null if it stays or is closed.</summary>
    float? collapseTime;

    string lastMsgChannel = "";
    string latest = "";

    /// <summary>The player's choice in the settings.</summary>
    public static MainChatMsgState SelectedState => (MainChatMsgState)LSetting.I.GetSettingValue(LSetting.NotifiSettingType.ChatMsg);

    /// <summary>When a bubble that opens now will fold away; null if it stays.</summary>
    float? NextCollapseTime => SelectedState == MainChatMsgState.Forever ? null : Clock.RealTime + MetaConfig.ChatMassageShowTime;

    public override string assetPath => "MainChatMsg/UIMainChatMsg";

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    public override EUIResCacheTypeEnum UICahceType => EUIResCacheTypeEnum.IMMEDIATELY;

    public override bool SyncLoad => true;

    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.MainScreen | WindowTraits.Uncounted;

    public SceneObject ChatButton => chatBtnRoot;

    public SceneObject? OpenBubble => isOpen ? bubble : null;

    /// <summary>Shows or hides the button and the bubble. Plays an animation when the button reappears.</summary>
    public void SetState(bool state)
    {
        if (isNeedPlayAnim) chatBtnRootAnim.Play();
        isNeedPlayAnim = !state;
        SetVisable(state);
    }

    /// <summary>
    /// Only shows the chat if it is unlocked and the player isn't visiting the field, where it would cover a place for soldiers.
    /// </summary>
    public void SetVisable(bool state)
    {
        if (!state || (MenuOepnUtils.ChatOpenState && !FieldVisit.I.IsOn))
            WndMgr.SetPanelVisible(this, state);
    }

    /// <summary>Puts the chat on the main screen's layer, so that windows cover it; on wide screens, on top of the menu bar.</summary>
    public void RefreshLayer()
    {
        if (UIMainPopup.I?.canvas.Alive is { } hud && canvas.Alive is { } own)
        {
            own.SortingLayer = hud.SortingLayer;
            own.SortingOrder = Screen.IsWide ? HudMenu.AboveMenuOrder : hud.SortingOrder;
        }
    }

    /// <summary>Called when the player has changed whether new messages open the bubble and whether it folds away.</summary>
    public void ChatMsgState(MainChatMsgState state)
    {
        if (state == MainChatMsgState.Close)
            PutAway();
        else if (isOpen)
            collapseTime = NextCollapseTime;
    }

    protected override void OnLoad()
    {
        sceneObject.GetOrAdd<CanvasGroup>();
        bubble.OnClick(OpenMenu);
        sceneObject.Child("Root/ChatButton/Button").OnClick(OpenMenu);
    }

    protected override void OnShown() => UpdateEnable = true;

    protected override void Update(float deltaTime)
    {
        if (Clock.RealTime >= collapseTime) PutAway();
    }

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnScreenLayoutChanged()
    {
        RefreshLayer();
        ShowLatest();
    }

    [PopupEvent(TEventType.ChatReceiveNewMsgWithAdditionalDataReady)]
    void OnNewMessage(string channel, WrapedMessage message)
    {
        if (SelectedState == MainChatMsgState.Close) return;

        bool isToShow = message.SenderID >= 0 && !message.isSelfSend && !LSocialReportMgr.I.IsPlayerBlocked(message.SenderID);
        if (!isToShow || message.rawMessage.payload?.textPayloadValue?.content is not { Length: > 0 } text)
            return;

        lastMsgChannel = channel;
        SetChatMsg(UIChatHelper.ConvertToDisplayText(text));
    }

    void SetChatMsg(string text)
    {
        latest = text;
        ShowLatest();
        collapseTime = NextCollapseTime;
        if (!isOpen) chatMsgAnim.Play(Opening);
        isOpen = true;
    }

    /// <summary>Shows as much of the latest message as fits on this screen.</summary>
    void ShowLatest()
    {
        string shown = LimitText(latest);
        chatMsgTxt.Value = shown.Length < latest.Length ? $"{shown.TrimEnd()}…" : shown;
    }

    void PutAway()
    {
        collapseTime = null;
        if (isOpen) chatMsgAnim.Play(Folding);
        isOpen = false;
    }

    /// <summary>
    /// Truncates a text to about 20 letters, or more on a wide screen. Tags of emoji and links count as several letters and are never cut.
    /// </summary>
    internal static string LimitText(string text)
    {
        const int emojiWidth = 4;
        const int placeWidth = 10;
        int room = Screen.IsWide ? maxLettersBesideMenu : maxCharacterCount;
        int end = 0;
        foreach (System.Text.RegularExpressions.Match tag in SkelnRichText.TagRegex.Matches(text))
        {
            int lettersBefore = tag.Index - end;
            if (lettersBefore >= room) break;

            bool isPlace = tag.Groups[1].Value is ['-', _, ..];
            room = Math.Max(0, room - lettersBefore - (isPlace ? placeWidth : emojiWidth));
            end = tag.Index + tag.Length;
        }

        end = Math.Min(end + room, text.Length);

        // Don't split a surrogate pair.
        bool cutsLetter = end > 0 && end < text.Length && char.IsHighSurrogate(text[end - 1]);
        return text[..(cutsLetter ? end - 1 : end)];
    }

    static ChatTabs TabOf(ChatRoom? room) => room switch
    {
        { groupType: ChatRoomType.union } => ChatTabs.Alliance,
        { isCustom: true } => ChatTabs.PrivateChat,
        { groupType: ChatRoomType.crossServer } => ChatTabs.CrossServer,
        _ => ChatTabs.World,
    };

    /// <summary>Opens the conversation shown in the bubble, or the world chat if the bubble is closed.</summary>
    void OpenMenu()
    {
        if (!GuideMgr.I.IsGuideDone || !MenuOepnUtils.CheckFuncOpenState("UnlockChatBtn", isShowFalseTips: true))
            return;

        var room = isOpen ? LChatRoomMgr.I.GetRoomInfo(lastMsgChannel) : null;
        var tab = TabOf(room);
        PutAway();
        if (UIMainPopup.I is not { } hud) return;

        hud.TrySwitch(ALLIANCE, new UIChatData
        {
            CurrentTabKey = hud.GetMainUICurrState(),
            CurrChatTab = tab,
            privateRoom = tab == ChatTabs.PrivateChat ? room!.roomName : "",
        });
        hud.CloseMenu();
    }
}
