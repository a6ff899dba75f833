/*
 * Keeps the alliance tab in step with the chat and the player's membership. _currChatState is the
 * shared state: the chat sets it through ChangeAllianceState, a click on the tab flips it, and
 * only the flip is reported back to the chat. Joining and leaving run through OnAllianceJoining
 * and OnAllianceExitSuccess, which refresh points, dots, help button and the move-city tip
 * together. The counts are worked out afresh from game data on each refresh, so callers only need
 * to say that something changed.
 */
using Game.Data;
using Q5;
using static UI.MainMenuConst;

namespace UI;

// The alliance tab: its dots, its daily points, which chat it stands for, and what follows joining and leaving.
public sealed partial class UIMainPopup
{
    /// <summary>
    /// The chat sends these as plain ints that are cast back, so the order matters: 0 is World and
    /// 3 is CrossServer.
    /// </summary>
    public enum ChatState { World, Alliance, Private, CrossServer }

    /// <summary>For <see cref="ChangeAllianceState"/>: from the world's chat to the alliance's, or back.</summary>
    public const int ToggleChat = -1;

    const string AlliancePath = MenuPath + "/Alliance";
    const int AllianceHelpSwitch = 17, DailyChest = 1;

    /// <summary>
    /// Shows the news count while another tab is open; its twin under Selected takes over on the
    /// alliance tab.
    /// </summary>
    [PopupField(AlliancePath + "/Defualt/redPoint/Num")] Text _taskBtnRedNum;
    [PopupField(AlliancePath + "/Selected/redPoint/Num")] Text _taskSelectedRedNum;
    [PopupField(AlliancePath + "/Selected/icon")] SceneObject _allianceIcon;
    [PopupField(AlliancePath + "/Selected/iconWorld")] SceneObject _worldIcon;
    [PopupField(AlliancePath + "/Selected/Slider")] Slider _allianceTaskPointSlider;
    [PopupField(AlliancePath + "/Selected/Slider/fill/TxtNum")] Text _allianceTaskPointNum;
    [PopupField("content/Right_Buttom/MassAndAlliacne/AllianceHelpBtn/red/Text")] Text allianceHelpRedPointNum;

    ChatState _currChatState = ChatState.Alliance;

    public bool isNeedShowUnionMoveCityTips { get; private set; }

    public bool canUnionInviteTimer { get; private set; }

    /// <summary>
    /// Built from the current ids at each use, so the stored answer belongs to one player in one
    /// alliance.
    /// </summary>
    static string MoveCityTipKey => $"UnionMoveCity_{LPlayer.I.PlayerID}_{LPlayer.I.UnionID}";

    /// <summary>
    /// A value outside the enum falls through to the world tab.
    /// </summary>
    public static ChatTabs GetTab(ChatState state) => state switch
    {
        ChatState.Alliance => ChatTabs.Alliance,
        ChatState.Private => ChatTabs.PrivateChat,
        ChatState.CrossServer => ChatTabs.CrossServer,
        _ => ChatTabs.World,
    };

    /// <summary>Takes a <see cref="ChatState"/> that the chat has chosen, or <see cref="ToggleChat"/>, which the chat is then told of.</summary>
    public void ChangeAllianceState(int stateIndex)
    {
        if (PopupManager.I.FindPopupFromPool<UIAllianceMain>() != null)
        {
            Close<UIAllianceMain>();
            Close<UIAllianceReview>();
        }
        // While this window is open the chat state stays as it was, and no event is fired.
        if (PopupManager.I.FindPopup<UIAllianceWel_q5>() != null) return;

        // Anything but World flips to World, so a toggle from Private or CrossServer does not lead
        // to Alliance.
        var toggled = _currChatState == ChatState.World ? ChatState.Alliance : ChatState.World;
        _currChatState = stateIndex == ToggleChat ? toggled : (ChatState)stateIndex;
        RefreshAllianceTaskPoint();
        // Private and CrossServer have no icon of their own here, so the one shown before stays.
        if (_currChatState == ChatState.World) ShowChatIcon(_worldIcon);
        // A choice that came from the chat is not sent back to it, which keeps the two from
        // calling each other in a loop.
        if (stateIndex == ToggleChat) EventMgr.FireEvent(TEventType.ChangeChatTypeByMainMenu, GetTab(_currChatState));
    }

    public void OnTaskRedPointRefresh()
    {
        // Outside an alliance both labels get 0, whatever news the data still holds.
        int count = LPlayer.I.IsPlayerInUnion() ? CountAllianceNews() : 0;
        ShowCount(_taskBtnRedNum, curBtnKey == ALLIANCE ? 0 : count);
        ShowCount(_taskSelectedRedNum, curBtnKey == ALLIANCE ? count : 0);
    }

    /// <summary>The points towards the daily chest and, once that is claimed, towards the weekend's.</summary>
    public void RefreshAllianceTaskPoint()
    {
        if (_currChatState != ChatState.Alliance) return;

        ShowChatIcon(_allianceIcon);
        // Without an alliance the goal is 0; the check on the next line keeps that from becoming a
        // division by zero.
        var (points, goal) = LPlayer.I.IsPlayerInUnion() ? NextChestPoints(GameData.I.QuestData) : (0, 0);
        _allianceTaskPointSlider.Value = goal > 0 ? (float)points / goal : 0;
        // The text stops at the goal: 120 points towards 100 read "100/100".
        _allianceTaskPointNum.Value = $"{Math.Min(points, goal)}/{goal}";
    }

    public void CheckUnionHelpState()
    {
        bool isOn = LSwitchMgr.I.IsFunctionOpen(AllianceHelpSwitch);
        // With the switch off the requests count as 0, which clears the button and its number as
        // well as the root.
        int requests = isOn ? LAllianceHelp.I.HelpListCount : 0;
        SetAllianceHelpSpeedupRootState(isOn && LPlayer.I.IsPlayerInUnion());
        SetAllianceHelpBtnState(requests > 0);
        ShowCount(allianceHelpRedPointNum, requests);
        OnUpdateRightSidebarBtnsShow();
    }

    /// <summary>Whether the player is still to be asked to move to the alliance. It is kept on this device.</summary>
    public void SetShowUnionMoveCityTipsState(bool state)
    {
        isNeedShowUnionMoveCityTips = state;
        // The answer is stored before the tip is checked, so it outlives the session even when the
        // tip cannot show now.
        GamePlayerPrefs.Set(MoveCityTipKey, state ? 1 : 0);
        CheckShowUnionMoveCityTips();
    }

    public void SetCanUnionInviteTimerState(bool state)
    {
        canUnionInviteTimer = state;
        ResetUnionInviteTimer();
    }

    public void CheckShowUnionMoveCityTips()
    {
        // The tip needs all three: a pending question, an alliance and the world map. The leader
        // and the open alliance tab only prevent a new tip; one already shown is left alone.
        if (!isNeedShowUnionMoveCityTips || !LPlayer.I.IsPlayerInUnion() || WorldSwitchMgr.I.ShowWorldType != WorldTypeEnum.WORLD)
            WndMgr.Hide<UIUnionMoveCityTips>();
        else if (LAllianceMgr.I.GetUnionLeaderId() != LPlayer.I.PlayerID && curBtnKey != ALLIANCE)
            WndMgr.Show<UIUnionMoveCityTips>();
    }

    static int CountAllianceNews()
    {
        var data = GameData.I;
        // Gifts, join requests and mobilization add their full numbers, while altar, message board
        // and donations add one each: 3 gifts, 2 requests and new messages make 6. Requests count
        // only for those who may answer them.
        int count = data.AllianceGiftData.TotalRedPoint;
        if (LAllianceMgr.I.HavePermission(AlliancePermissionEnum.UpdateJoinApply)) count += LAllianceMgr.I.GetUnionApplies().Count;
        if (AllianceMobilizeMgr.I.IsCanOpenMobilize(false)) count += data.AllianceMobilizeData.GetMobilizeRedCount();
        if (LAllianceAltar.I.OnceRedPoint) count++;
        if (data.AllianceData.MessageBoardData.HaveSelfUnionNewMsg) count++;
        if (PlayerBuffHelper.GetAllianceTechDonateNum() > 0) count++;
        return count;
    }

    /// <summary>
    /// With an unclaimed daily chest that needs 100 and 40 points so far, the result is (40, 100).
    /// Once it is claimed, the weekend's points and goal are returned instead. No chests give (0,
    /// 0).
    /// </summary>
    static (int Points, int Goal) NextChestPoints(QuestGameData quests)
    {
        var daily = (Points: 0, Goal: 0);
        int weekendGoal = 0;
        bool isDailyClaimed = false;
        foreach (var chest in quests.Chests)
        {
            // A chest without a config row has no known type or goal, so it is passed over.
            if (CH<CQuestChest>.I(chest.chestId) is not { } row) continue;

            // Every type other than the daily one counts as the weekend's; if there are several,
            // the last sets the goal.
            if (row.ChestType != DailyChest)
                weekendGoal = row.NeedQuestPoint;
            else if (chest.state == DailyChestType.ChestStateReward)
                isDailyClaimed = true;
            else
                daily = (quests.DailyIntegral, row.NeedQuestPoint);
        }
        return isDailyClaimed ? (quests.WeekendIntegral, weekendGoal) : daily;
    }

    void ShowChatIcon(SceneObject icon)
    {
        _allianceIcon.Active = icon == _allianceIcon;
        _worldIcon.Active = icon == _worldIcon;
        _allianceTaskPointSlider.SceneObject.Active = false;
    }

    /// <summary>Donations that have filled up call for the player.</summary>
    void CheckRefreshTechRedPoint()
    {
        if (!LPlayer.I.IsPlayerInUnion()) return;

        PlayerAssetsMgr.I.GetAllianceTechShowAction(out long points, out long most);
        // Below the limit nothing is recounted here.
        if (points >= most) OnTaskRedPointRefresh();
    }

    /// <summary>Opens the chat, or the alliance where the data asks for no chat. False when neither has opened.</summary>
    bool OnClickALlliance(UIData? data)
    {
        // Only these four tabs count as naming a chat. Chat data with any other tab leads to the
        // alliance window, and no chat data at all opens the chat with null.
        bool namesChat = data is UIChatData { CurrChatTab: ChatTabs.World or ChatTabs.Alliance or ChatTabs.PrivateChat or ChatTabs.CrossServer };
        // A named chat skips the alliance's unlock check.
        if (!namesChat && !IsOpenOrSayWhy("UnlockUnionBtn")) return false;

        CloseMenu();
        if (namesChat || data is not UIChatData) return WndMgr.Show<UIChat>(namesChat ? data : null).Showed;

        LAllianceMgr.I.ShowAllianceMain(Name);
        return true;
    }

    void ALllianceClick(UIData? data)
    {
        if (data is not UIChatData chat)
            ChangeAllianceState(ToggleChat);
        else if (chat.IsToAlliance)
            LAllianceMgr.I.ShowAllianceMain(Name);
        else
            WndMgr.Show<UIChat>(chat);
    }

    void OnAllianceJoining()
    {
        SetShowUnionMoveCityTipsState(true);
        RefreshAllianceTab();
        CheckUnionHelpState();
    }

    void OnAllianceExitSuccess()
    {
        RefreshAllianceTab();
        SetShowUnionMoveCityTipsState(false);
        SetCanUnionInviteTimerState(true);
        CheckUnionHelpState();
        // The tips are null once ClearMainFlush has run.
        rallyTroopTips?.Refresh();
    }

    void RefreshAllianceTab()
    {
        RefreshAllianceTaskPoint();
        OnTaskRedPointRefresh();
    }
}
