namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/ChatButton")] public HudChat Chat;

    /// <inheritdoc cref="HudChat.SetChatBtnState"/>
    public void SetChatBtnState(bool state) => Chat.SetChatBtnState(state);

    public void SetChatMsgVisible(bool visible) => Chat.SetVisable(visible);

    /// <summary>Called when the player has chosen how new lines are shown here.</summary>
    public void ChatMsgState(MainChatMsgState state) => Chat.Line?.ChatMsgState(state);
}

/// <summary>The way into the chat: the line with the latest message, and a button in its place.</summary>
public sealed class HudChat(SceneObject root) : HudPart(root)
{
    /// <summary>Whether the line was there when the screen was last emptied.</summary>
    bool comesBack;

    /// <summary>A window of its own, so that it can stay in sight where the main screen is hidden.</summary>
    public UIMainChatMsg? Line => WndMgr.GetProxy<UIMainChatMsg>();

    public void SetVisable(bool visible) => Line?.SetVisable(visible);

    /// <summary>The line stands in for the button, which is never shown.</summary>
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
        bool hasPlace = Hud.Content is { IsShown: true, HasCorners: true } && Tab is not (ALLIANCE or HERO);
        if (!hasPlace || Line is not { IsShow: true } line || WndMgr.IsUIShow<UIChat>()) return;

        line.SetState(MenuOepnUtils.ChatOpenState && !IsBeingAnnounced("UnlockChatBtn"));
    }

    public override void Clear() => WndMgr.RemoveProxy(nameof(UIMainChatMsg));

    public override void OnContent(bool isShown)
    {
        if (!isShown) comesBack = Line?.ChatButton.Alive is { Active: true };
        if (comesBack) Line!.SetState(isShown);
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
        if (!IsTutorialDone || !IsOpenOrSayWhy("UnlockChatBtn")) return;

        WndMgr.Show<UIChat>();
        LeaveMenuAndGuide();
    }
}
