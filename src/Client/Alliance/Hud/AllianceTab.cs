namespace UI;

public sealed partial class UIMainPopup
{
    public enum ChatState { World, Alliance, Private, CrossServer }

    [PopupField("content/MenuRoot/Menu/Alliance")] public AllianceTab AllianceTab;
}

/// <summary>The alliance and the chat: their news, the daily points, and which chat the button stands for.</summary>
public sealed class AllianceTab(SceneObject root) : MenuTab(root)
{
    /// <summary>Lets <see cref="ChangeAllianceState"/> switch from the world's chat to the alliance's, or back.</summary>
    public const int ToggleChat = -1;

    [PopupField("Defualt/redPoint/Num")] Text taskBtnRedNum;
    [PopupField("Selected/redPoint/Num")] Text taskSelectedRedNum;
    [PopupField("Selected/icon")] SceneObject allianceIcon;
    [PopupField("Selected/iconWorld")] SceneObject chatIcon;
    [PopupField("Selected/Name")] Text chosenName;
    [PopupField("Selected/Slider")] Slider allianceTaskPointSlider;
    [PopupField("Selected/Slider/fill/TxtNum")] Text allianceTaskPointNum;

    UIMainPopup.ChatState currChatState = UIMainPopup.ChatState.Alliance;
    int shownNews;

    public override float OtherSounds => AudioConst.AUDIO_CHANNEL_VOLUME_TIME;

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
        // The chat opens before the alliance.
        bool isOpen = IsUnlocked || (NamesChat(data) && MenuOepnUtils.ChatOpenState);
        currChatState = UIMainPopup.ChatState.Alliance;
        if (!OnClickALlliance(data) || !isOpen) return false;

        Hud.SetChatMsgVisible(false);
        return true;
    }

    public override void OnClickedAgain(UIData? data)
    {
        if (data is not UIChatData chat)
            ChangeAllianceState(ToggleChat);
        else if (chat.IsToAlliance)
            LAllianceMgr.I.ShowAllianceMain(Hud.Name);
        else
            WndMgr.Show<UIChat>(chat);
    }

    /// <summary>
    /// Takes a <see cref="UIMainPopup.ChatState"/> that the chat has chosen, or <see cref="ToggleChat"/>, which the chat is then told of.
    /// </summary>
    [PopupEvent(TEventType.ChangeChatTypeByChatMenu)]
    public void ChangeAllianceState(int stateIndex)
    {
        if (PopupManager.I.FindPopupFromPool<UIAllianceMain>() != null)
        {
            PopupManager.I.ClosePopup<UIAllianceMain>();
            PopupManager.I.ClosePopup<UIAllianceReview>();
        }

        if (PopupManager.I.IsOnTop<UIAllianceWel_q5>()) return;

        bool isToggled = stateIndex == ToggleChat;
        if (!isToggled)
            currChatState = (UIMainPopup.ChatState)stateIndex;
        else if (currChatState == UIMainPopup.ChatState.World)
            currChatState = UIMainPopup.ChatState.Alliance;
        else
            currChatState = UIMainPopup.ChatState.World;

        RefreshAllianceTaskPoint();
        if (currChatState != UIMainPopup.ChatState.Alliance) ShowPlace(isAlliance: false);
        if (isToggled)
            EventMgr.FireEvent(TEventType.ChangeChatTypeByMainMenu, GetTab(currChatState));
    }

    [PopupEvent(TEventType.AllianceInfoChange)]
    [PopupEvent(TEventType.GetUnionMessageAck)]
    [PopupEvent(TEventType.UnionTechNtf)]
    [PopupEvent(TEventType.UnionGiftInfoAck)]
    [PopupEvent(TEventType.UnionAltarAck)]
    [PopupEvent(TEventType.UnionAltarCollectAck)]
    [PopupEvent(TEventType.UpdateDailyQuestProgress)]
    [PopupEvent(TEventType.ChestChangeNtf)]
    [PopupEvent(TEventType.QuestChangeNtf)]
    [PopupEvent(TEventType.MilestoneRewardAck)]
    public void OnTaskRedPointRefresh()
    {
        shownNews = CountAllianceNews();
        ShowCount(taskBtnRedNum, Tab == Key ? 0 : shownNews);
        ShowCount(taskSelectedRedNum, Tab == Key ? shownNews : 0);
        RefreshAllianceTaskPoint();
    }

    /// <summary>Shows the points towards the daily chest and, once that is claimed, towards the weekend's.</summary>
    [PopupEvent(TEventType.QuestInfoAck)]
    public void RefreshAllianceTaskPoint()
    {
        if (currChatState != UIMainPopup.ChatState.Alliance) return;

        ShowPlace(isAlliance: true);
        var (points, goal, _) = LPlayer.I.IsPlayerInUnion() ? NextChestPoints() : default;
        allianceTaskPointSlider.Value = goal > 0 ? (float)points / goal : 0;
        allianceTaskPointNum.Value = $"{Math.Min(points, goal)}/{goal}";
    }

    public override void OnTab() => OnTaskRedPointRefresh();

    public override void OnTabLeft(string tab, string next)
    {
        if (tab == ALLIANCE) PopupManager.I.ClearAllDialog();
    }

    /// <summary>Follows news that come and go by themselves: donations grow, gifts run out, and the player looks at them.</summary>
    public override void OnSecond()
    {
        if (CountAllianceNews() != shownNews) OnTaskRedPointRefresh();
    }

    protected override void OnLoad() => RefreshAllianceTab();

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

    /// <summary>The points of the alliance's tasks towards the last chest of the day, and then of the week.</summary>
    public static (int Points, int Goal, bool IsDailyClaimed) NextChestPoints()
    {
        var tasks = TaskGameData.I;
        var dailyChests = tasks.GetChestDatasByType((int)AllianceTaskEnum.Day);
        bool isDailyClaimed = dailyChests?.TrueForAll(chest => chest.state == DailyChestType.ChestStateReward) == true;

        int kind = (int)(isDailyClaimed ? AllianceTaskEnum.Week : AllianceTaskEnum.Day);
        int goal = CH<CNewQuestChest>.RawList().Where(row => row.ChestType == kind).Max(row => row.NeedQuestPoint);
        return (tasks.GetIntegralByType(kind), goal, isDailyClaimed);
    }

    static bool NamesChat(UIData? data) =>
        data is UIChatData { CurrChatTab: ChatTabs.World or ChatTabs.Alliance or ChatTabs.PrivateChat or ChatTabs.CrossServer };

    /// <summary>The tab says where the player is: at home in the alliance, or in everybody's chat.</summary>
    void ShowPlace(bool isAlliance)
    {
        allianceIcon.Active = isAlliance;
        chatIcon.Active = !isAlliance;
        chosenName.Value = LocalizationMgr.Get(isAlliance ? "HUD_alliance" : "HUD_chat");
        allianceTaskPointSlider.SceneObject.Active = false;
    }

    /// <summary>Opens the chat, or the alliance where the data asks for no chat. False when neither has opened.</summary>
    bool OnClickALlliance(UIData? data)
    {
        bool namesChat = NamesChat(data);
        if (!namesChat && !IsOpenOrSayWhy(UnlockKey)) return false;

        Hud.CloseMenu();
        if (namesChat || data is not UIChatData) return WndMgr.Show<UIChat>(namesChat ? data : null).Showed;

        LAllianceMgr.I.ShowAllianceMain(Hud.Name);
        return true;
    }

    [PopupEvent(TEventType.AllianceJoining)]
    [PopupEvent(TEventType.AllianceExitSuccess)]
    [PopupEvent(TEventType.UpdateDailyQuestChestProgress)]
    void RefreshAllianceTab()
    {
        RefreshAllianceTaskPoint();
        OnTaskRedPointRefresh();
    }
}
