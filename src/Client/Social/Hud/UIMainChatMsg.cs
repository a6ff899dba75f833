using Game.Level;

namespace UI;

/// <summary>When the main screen shows its line of chat: for a new message, never, always.</summary>
public enum MainChatMsgState { Open, Close, Forever }

/// <summary>
/// The chat on the main screen: a button, and beside it a bubble with the latest line, which folds up after a while. Either leads to the
/// chat.
/// </summary>
public sealed class UIMainChatMsg : UIBase
{
    /// <summary>The bubble is no reader: it shows who is talking, and about what.</summary>
    const int maxCharacterCount = 20;

    /// <summary>Beside the menu of a wide screen the bubble covers nothing, so it says more.</summary>
    const int mostBesideMenu = 70;

    const string Opening = "ChatMsgState1";
    const string Folding = "ChatMsgState2";

    [PopupField("Root/ChatButton")] SceneObject chatBtnRoot;
    [PopupField("Root/ChatButton")] Animation chatBtnRootAnim;
    [PopupField("Root/ChatButton/Msg/Bg")] SceneObject bubble;
    [PopupField("Root/ChatButton/Msg/Bg")] Animation chatMsgAnim;
    [PopupField("Root/ChatButton/Msg/Bg/lab")] SkelnRichText chatMsgTxt;

    bool isOpen;
    bool isNeedPlayAnim;

    /// <summary>In seconds of real time; null while the bubble stays.</summary>
    float? foldsAt;

    string lastMsgChannel = "";
    string latest = "";

    /// <summary>What the player has chosen in the settings.</summary>
    public static MainChatMsgState ChosenState => (MainChatMsgState)LSetting.I.GetSettingValue(LSetting.NotifiSettingType.ChatMsg);

    /// <summary>When a bubble folds that opens now; null if it stays.</summary>
    float? FoldingTime => ChosenState == MainChatMsgState.Forever ? null : Clock.RealTime + MetaConfig.ChatMassageShowTime;

    public override string assetPath => "MainChatMsg/UIMainChatMsg";

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    public override EUIResCacheTypeEnum UICahceType => EUIResCacheTypeEnum.IMMEDIATELY;

    public override bool SyncLoad => true;

    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.MainScreen | WindowTraits.Uncounted;

    public SceneObject ChatButton => chatBtnRoot;

    public SceneObject? OpenBubble => isOpen ? bubble : null;

    /// <summary>Shows or hides all of it. The button pops in when it comes back.</summary>
    public void SetState(bool state)
    {
        if (isNeedPlayAnim) chatBtnRootAnim.Play();
        isNeedPlayAnim = !state;
        SetVisable(state);
    }

    /// <summary>
    /// The chat stays away while it is locked, and during a visit to the field, where it would lie over a place for soldiers.
    /// </summary>
    public void SetVisable(bool state)
    {
        if (!state || (MenuOepnUtils.ChatOpenState && !FieldVisit.I.IsOn))
            WndMgr.SetPanelVisible(this, state);
    }

    /// <summary>Lies in the main screen, not above what covers it; in a wide one on the menu's belt.</summary>
    public void RefreshLayer()
    {
        if (UIMainPopup.I?.canvas.Alive is { } hud && canvas.Alive is { } own)
        {
            own.SortingLayer = hud.SortingLayer;
            own.SortingOrder = Screen.IsWide ? HudMenu.BesideMenu : hud.SortingOrder;
        }
    }

    /// <summary>Called when the player has chosen whether new lines open the bubble, and whether it folds.</summary>
    public void ChatMsgState(MainChatMsgState state)
    {
        if (state == MainChatMsgState.Close)
            PutAway();
        else if (isOpen)
            foldsAt = FoldingTime;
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
        if (Clock.RealTime >= foldsAt) PutAway();
    }

    [PopupEvent(TEventType.ScreenArranged)]
    void OnReshaped()
    {
        RefreshLayer();
        ShowLatest();
    }

    [PopupEvent(TEventType.ChatReceiveNewMsgWithAdditionalDataReady)]
    void OnNewMessage(string channel, WrapedMessage message)
    {
        if (ChosenState == MainChatMsgState.Close) return;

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
        foldsAt = FoldingTime;
        if (!isOpen) chatMsgAnim.Play(Opening);
        isOpen = true;
    }

    /// <summary>Writes as much of the latest line as this screen has room for.</summary>
    void ShowLatest()
    {
        string shown = LimitText(latest);
        chatMsgTxt.Value = shown.Length < latest.Length ? $"{shown.TrimEnd()}…" : shown;
    }

    void PutAway()
    {
        foldsAt = null;
        if (isOpen) chatMsgAnim.Play(Folding);
        isOpen = false;
    }

    /// <summary>
    /// About 20 letters, or as many as there is room for. Emoji and links to places count as several of them, and are never cut.
    /// </summary>
    internal static string LimitText(string text)
    {
        const int emojiWidth = 4;
        const int placeWidth = 10;
        int room = Screen.IsWide ? mostBesideMenu : maxCharacterCount;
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

        // Some letters have two units. They are left out rather than cut through.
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

    /// <summary>Leads to the talk that the open bubble shows; without one to World.</summary>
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
