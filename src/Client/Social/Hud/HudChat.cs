namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/ChatButton")] public HudChat Chat;

    /// <inheritdoc cref="HudChat.SetChatBtnState"/>
    public void SetChatBtnState(bool state) => Chat.SetChatBtnState(state);

    public void SetChatMsgVisible(bool visible) => Chat.SetVisable(visible);

    /// <summary>Called when the player has changed the setting for new messages on the main screen.</summary>
    public void ChatMsgState(MainChatMsgState state) => Chat.Line?.ChatMsgState(state);
}

/// <summary>The chat on the main screen, with the latest message and a button.</summary>
public sealed class HudChat(SceneObject root) : HudPart(root)
{
    /// <summary>Whether the chat was visible when the main screen's content was last hidden.</summary>
    bool wasShown;

    /// <summary>A separate window; null if it doesn't exist.</summary>
    public UIMainChatMsg? Line => WndMgr.GetProxy<UIMainChatMsg>();

    public void SetVisable(bool visible) => Line?.SetVisable(visible);

    /// <summary>Shows or hides <see cref="Line"/>, and hides the original button.</summary>
    public void SetChatBtnState(bool state)
    {
        rootObj.Active = false;
        if (Line is { IsShow: true }) Line.SetState(state);
    }

    [PopupEvent(TEventType.GameLevelChange)]
    [PopupEvent(TEventType.EraLevelUpAck)]
    public override void Refresh()
    {
        Line?.RefreshLayer();
        bool hasPlace = Hud.Content is { IsShown: true, ShowsCornerButtons: true } && Tab is not (ALLIANCE or HERO);
        if (!hasPlace || Line is not { IsShow: true } line || WndMgr.IsUIShow<UIChat>()) return;

        line.SetState(MenuOepnUtils.ChatOpenState && !IsAnnouncementPending("UnlockChatBtn"));
    }

    public override void Clear() => WndMgr.RemoveProxy(nameof(UIMainChatMsg));

    public override void OnContentToggled(bool isShown)
    {
        if (!isShown) wasShown = Line?.ChatButton.Alive is { Active: true };
        if (wasShown) Line!.SetState(isShown);
    }

    protected override void OnLoad()
    {
        WndMgr.AddProxy<UIMainChatMsg>();
        if (!Q5R8Config.I.OpenOldHUDMenu) rootObj.Child("Button").OnClick(OnClickMainChat);
    }

    protected override void OnShown()
    {
        if (LPlayer.I.IsPlayerInUnion()) LChatRoomMgr.I.RequestAllUnionChatRoom();
    }

    protected override void OnHidden() => Line?.SetVisable(false);

    void OnClickMainChat()
    {
        if (!IsTutorialDone || !CheckIsOpen("UnlockChatBtn")) return;

        WndMgr.Show<UIChat>();
        LeaveMenuAndGuide();
    }
}
