namespace UI;

/// <summary>A rally in the command post, with both sides, its progress, and a button to join, leave or disband it.</summary>
public sealed class UIRallyTroopItem(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Header/HeadIcon1")] SidePanel attackPanel;
    [PopupField("Header/HeadIcon2")] SidePanel defensePanel;
    [PopupField("Header/ProgressBar/Fill")] Image progressBar;
    [PopupField("Header/ProgressBar/Txt")] Text progressCD;
    [PopupField("Header/Text")] Text txtRallyCount;
    [PopupField("Header/Buttons/BtnJoin")] SceneObject joinButtonNode;
    [PopupField("Header/Buttons/BtnCancel")] SceneObject cancelButtonNode;
    [PopupField("Header/Buttons/BtnQuit")] SceneObject quitButtonNode;
    [PopupField("Container/ItemTemplate")] SceneObject troopItemTemplate;

    UIRallyRows<UIRallyPlayerTroopItem> members = null!;
    Rally rally = new();

    public void Refresh(Rally shown)
    {
        rally = shown;
        attackPanel.ShowLeader(rally);
        defensePanel.ShowTarget(rally);
        ShowButtons();
        RefreshProgress();
    }

    public void RefreshProgress()
    {
        long left = Math.Max(0, rally.EndTime - GameTime.Time);
        progressCD.Value = StateOf(rally, left);
        float duration = Math.Max(1, rally.EndTime - rally.BeginTime);
        progressBar.Fill = Math.Clamp((GameTime.Time - rally.BeginTime) / duration, 0, 1);
        txtRallyCount.Value = $"{LocalizationMgr.Get("MAIL_mail_troop_count")}: {rally.SoldierCount}/{rally.rallyMaxNum}";
        foreach (var member in members.All) member.Tick();
    }

    /// <summary>Shows the members below the rally.</summary>
    public void RefreshPlayerTroopList() => members.Fill(rally.troops, (row, troop) => row.Refresh(rally, troop));

    public void SetButtonDisplay(bool join, bool cancel, bool quit)
    {
        joinButtonNode.Active = join;
        cancelButtonNode.Active = cancel;
        quitButtonNode.Active = quit;
    }

    protected override void OnInit()
    {
        members = new(troopItemTemplate, copy => new(copy));
        joinButtonNode.OnClick(Join);
        cancelButtonNode.OnClick(() => Ask("MAIL_mail_pop_up_title", "UNION_confirm_cancel_rally", ButtonColorGroup.RedBlue, Cancel));
        quitButtonNode.OnClick(() => Ask("MAP_quit_rally", "MAP_confirm_quit_rally_desc", ButtonColorGroup.GreenBlue, Quit));
    }

    public override void Destroy()
    {
        members.Clear();
        base.Destroy();
    }

    static string StateOf(Rally rally, long left)
    {
        bool isThere = left < 1;
        return rally.rallyState switch
        {
            RallyStateMarching when isThere && rally.npcGather != null => LocalizationMgr.Get("UNION_status_gathering"),
            RallyStateMarching when isThere => LocalizationMgr.Get("UNION_status_fighting"),
            RallyStateMarching => WithTime("UNION_status_marching"),
            RallyStateWaiting => WithTime("UNION_status_waiting"),
            RallyStateReady => WithTime("UNION_status_rallying"),
            RallyStateBattling => LocalizationMgr.Get("UNION_status_fighting"),
            _ => "",
        };

        string WithTime(string key) => $"{LocalizationMgr.Get(key)} {UIHelper.GetFormatTime(left)}";
    }

    static void Ask(string title, string content, ButtonColorGroup colors, Action onConfirm) => UIMsgBox.Push(
        EMsgBoxType.two_nc, LocalizationMgr.Get(title), LocalizationMgr.Get(content),
        new(LocalizationMgr.Get("MENU_confirm_cap"), onConfirm),
        new(LocalizationMgr.Get("MENU_cancel_cap")), colors);

    void ShowButtons()
    {
        if (rally.IsOrganizer)
            SetButtonDisplay(join: false, cancel: true, quit: false);
        else if (rally.IsPlayerSelfJoined)
            SetButtonDisplay(join: false, cancel: false, quit: rally.IsCurrentStateCanKickOrQuitRally);
        else
            SetButtonDisplay(join: !rally.IsSoldierMaxReached && rally.IsCurrentStateCanJoinRally, cancel: false, quit: false);
    }

    void Join()
    {
        var order = new MarchArgs { targetId = rally.rallyTroopID, targetPosition = rally.RallyPosition, act = MarchActJoinRally };
        MarchOrders.Give(order, leaving: () => WndMgr.HideAll());
    }

    void Cancel()
    {
        LAllianceCommandPost.RequestDisbandRally(rally.rallyTroopID);
        WndMgr.Hide<UIAllianceCommandPost>();
    }

    void Quit()
    {
        if (rally.troops.Find(troop => troop.IsPlayerSelf) is { } own)
            LAllianceCommandPost.RequestLeaveRally(own.troopID);
    }
}
