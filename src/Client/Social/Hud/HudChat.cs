using UI.Utils;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/ChatButton")] public HudChat Chat;

    /// <inheritdoc cref="HudChat.SetChatBtnState"/>
    public void SetChatBtnState(bool state) => Chat.SetChatBtnState(state);

    [Later("Chat")] public void SetChatMsgVisible(bool visible) { }
    [Later("Chat")] public void ChatMsgState(MainChatMsgState state) { }
}

/// <summary>The way into the chat: the line with the latest message, and a button in its place.</summary>
public sealed class HudChat(SceneObject root) : HudPart(root)
{
    /// <summary>The line was there when the screen was last emptied.</summary>
    bool comesBack;

    [Later("Chat")] UIMainChatMsg? mainChatMsg => null;

    public void SetVisable(bool visible) => mainChatMsg?.SetVisable(visible);

    /// <summary>The line stands in for the button, which is never shown.</summary>
    public void SetChatBtnState(bool state)
    {
        rootObj.Active = false;
        if (mainChatMsg is { IsShow: true }) mainChatMsg.SetState(state);
    }

    [PopupEvent(TEventType.GameLevelChange)]
    [PopupEvent(TEventType.EraLevelUpAck)]
    public override void Refresh()
    {
        mainChatMsg?.RefreshLayer();
        bool hasLine = mainChatMsg is { IsShow: true } && !WndMgr.IsUIShow<UIChat>() && Tab is not (ALLIANCE or HERO);
        if (hasLine && !IsBeingAnnounced("UnlockChatBtn")) mainChatMsg!.SetState(MenuOepnUtils.ChatOpenState);
    }

    public override void OnContent(bool isShown)
    {
        if (!isShown) comesBack = mainChatMsg?.ChatButton.Alive is { Active: true };
        if (comesBack) mainChatMsg!.SetState(isShown);
    }

    protected override void OnLoad()
    {
        if (!Q5R8Config.I.OpenOldHUDMenu) rootObj.Child("Button").OnClick(OnClickMainChat);
    }

    protected override void OnShown()
    {
        if (LPlayer.I.IsPlayerInUnion()) LChatRoomMgr.I.RequestAllUnionChatRoom();
    }

    protected override void OnHidden() => mainChatMsg?.SetVisable(false);

    void OnClickMainChat()
    {
        if (!IsTutorialDone || !IsOpenOrSayWhy("UnlockChatBtn")) return;

        WndMgr.Show<UIChat>();
        LeaveMenuAndGuide();
    }
}
