namespace UI;

public sealed partial class UIMainPopup
{
    public enum ChatState { World, Alliance, Private, CrossServer }

    [PopupField("content/MenuRoot/Menu/Alliance")] public AllianceTab AllianceTab;
}

/// <summary>The tab for both the alliance and the chat. Shows which of them it currently stands for, and the alliance's news.</summary>
public sealed class AllianceTab(SceneObject root) : MenuTab(root)
{
    [PopupField("Defualt/redPoint/Num")] Text newsNumber;
    [PopupField("Selected/redPoint/Num")] Text selectedNewsNumber;
    [PopupField("Selected/icon")] SceneObject allianceIcon;
    [PopupField("Selected/iconWorld")] SceneObject chatIcon;
    [PopupField("Selected/Name")] Text chosenName;

    UIMainPopup.ChatState currChatState = UIMainPopup.ChatState.Alliance;
    int shownNewsCount;

    public override float SceneVolume => AudioConst.AUDIO_CHANNEL_VOLUME_TIME;

    protected override string UnlockKey => "UnlockUnionBtn";

    public static ChatTabs GetTab(UIMainPopup.ChatState state) => state switch
    {
        UIMainPopup.ChatState.Alliance => ChatTabs.Alliance,
        UIMainPopup.ChatState.Private => ChatTabs.PrivateChat,
        UIMainPopup.ChatState.CrossServer => ChatTabs.CrossServer,
        _ => ChatTabs.World,
    };

    public override bool Open(bool isClick, UIData? data)
    {
        // The chat is unlocked earlier than the alliance.
        bool isOpen = IsChatTab(data) ? IsUnlocked || MenuOepnUtils.ChatOpenState : CheckIsOpen(UnlockKey);
        if (!isOpen) return false;

        currChatState = UIMainPopup.ChatState.Alliance;
        Hud.CloseMenu();
        if (!OnClickAlliance(data)) return false;

        Hud.SetChatMsgVisible(false);
        return true;
    }

    public override void OnClickedAgain(UIData? data)
    {
        if (data is not UIChatData chat)
            ToggleChat();
        else if (chat.IsToAlliance)
            LAllianceMgr.I.ShowAllianceMain(Hud.Name);
        else
            WndMgr.Show<UIChat>(chat);
    }

    /// <param name="stateIndex">A <see cref="UIMainPopup.ChatState"/>.</param>
    [PopupEvent(TEventType.ChangeChatTypeByChatMenu)]
    public void ChangeAllianceState(int stateIndex) => TrySwitchTo((UIMainPopup.ChatState)stateIndex);

    [PopupEvent(TEventType.AllianceJoining)]
    [PopupEvent(TEventType.AllianceExitSuccess)]
    [PopupEvent(TEventType.AllianceInfoChange)]
    [PopupEvent(TEventType.GetUnionMessageAck)]
    [PopupEvent(TEventType.UnionTechNtf)]
    [PopupEvent(TEventType.UnionGiftInfoAck)]
    [PopupEvent(TEventType.UnionAltarAck)]
    [PopupEvent(TEventType.UnionAltarCollectAck)]
    [PopupEvent(TEventType.UpdateDailyQuestProgress)]
    [PopupEvent(TEventType.UpdateDailyQuestChestProgress)]
    [PopupEvent(TEventType.ChestChangeNtf)]
    [PopupEvent(TEventType.QuestChangeNtf)]
    [PopupEvent(TEventType.MilestoneRewardAck)]
    public void OnTaskRedPointRefresh()
    {
        shownNewsCount = CountAllianceNews();
        ShowCount(newsNumber, Tab == Key ? 0 : shownNewsCount);
        ShowCount(selectedNewsNumber, Tab == Key ? shownNewsCount : 0);
    }

    public override void OnTabSelected()
    {
        RefreshLabel();
        OnTaskRedPointRefresh();
    }

    public override void OnTabLeft(string tab, string next)
    {
        if (tab == ALLIANCE) PopupManager.I.ClearAllDialog();
    }

    /// <summary>Updates the count for changes without an event, such as a gift that expires.</summary>
    public override void OnSecond()
    {
        if (CountAllianceNews() != shownNewsCount) OnTaskRedPointRefresh();
    }

    protected override void OnLoad() => OnTaskRedPointRefresh();

    protected override void OnShown() => AllianceGameData.I.AlliancMsgBoardData.StartTimerReq();

    static int CountAllianceNews()
    {
        if (!LPlayer.I.IsPlayerInUnion()) return 0;

        int count = AllianceGiftGameData.I.TotalRedPoint + LAllianceMgr.I.RequestCount;
        if (AllianceMobilizeMgr.I.IsCanOpenMobilize(needTips: false))
            count += AllianceMobilizeGameData.I.GetMobilizeRedCount();
        if (LAllianceAltar.I.OnceRedPoint) count++;
        if (AllianceGameData.I.AlliancMsgBoardData.HaveSelfUnionNewMsg) count++;
        if (PlayerBuffHelper.GetAllianceTechDonateNum() > 0) count++;
        return count;
    }

    static bool IsChatTab(UIData? data) =>
        data is UIChatData { CurrChatTab: ChatTabs.World or ChatTabs.Alliance or ChatTabs.PrivateChat or ChatTabs.CrossServer };

    /// <summary>Switches the chat to the alliance page if the tab stands for the world page, otherwise to the world page.</summary>
    void ToggleChat()
    {
        bool isAtWorld = currChatState == UIMainPopup.ChatState.World;
        var next = isAtWorld ? UIMainPopup.ChatState.Alliance : UIMainPopup.ChatState.World;
        if (TrySwitchTo(next)) EventMgr.FireEvent(TEventType.ChangeChatTypeByMainMenu, GetTab(next));
    }

    /// <summary>
    /// Makes the tab stand for a page of the chat, and closes the alliance's member list. Returns false if the welcome window for players
    /// without an alliance is on top.
    /// </summary>
    bool TrySwitchTo(UIMainPopup.ChatState state)
    {
        if (PopupManager.I.FindPopupFromPool<UIAllianceMain>() != null)
        {
            PopupManager.I.ClosePopup<UIAllianceMain>();
            PopupManager.I.ClosePopup<UIAllianceReview>();
        }

        if (PopupManager.I.IsOnTop<UIAllianceWel_q5>()) return false;

        currChatState = state;
        RefreshLabel();
        return true;
    }

    /// <summary>Shows on the tab whether it stands for the alliance or for the chat.</summary>
    void RefreshLabel()
    {
        bool isAlliance = currChatState == UIMainPopup.ChatState.Alliance;
        allianceIcon.Active = isAlliance;
        chatIcon.Active = !isAlliance;
        chosenName.Value = LocalizationMgr.Get(isAlliance ? "HUD_alliance" : "HUD_chat");
    }

    /// <summary>Opens the chat, or the alliance's window for data that names no chat room. Returns false if nothing was opened.</summary>
    bool OnClickAlliance(UIData? data)
    {
        var page = data as UIChatData;
        if (page == null || IsChatTab(page)) return WndMgr.Show<UIChat>(page).Showed;

        LAllianceMgr.I.ShowAllianceMain(Hud.Name);
        return true;
    }
}
