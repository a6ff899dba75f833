namespace UI;

public sealed class UIMailBattleReportPara : UIMailDetailPara
{
    /// <summary>The report was shared in a chat, and can only be read.</summary>
    public bool shared;

    /// <summary>One line for the card in the chat.</summary>
    public string shareTittle => BattleReport.Headline(mailData);
}

/// <summary>One fight: both sides face to face, what it cost them, and what it brought. The reader stands at the left.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIMail), typeof(UIChat))]
[Popup("Mail/UIMailReport")]
public sealed partial class UIMailBattleReport : HistoricPopup
{
    const string Page = "Root/Content/Scroll View/Viewport/Content/";
    const string Rewards = Page + "Mail_Report_Reward/";

    [PopupField("Root/Content")] RectTransform content;
    [PopupField("Root/Content/Scroll View")] ScrollArea scroll;
    [PopupField(Page + "Top/Time")] Text timeText;
    [PopupField(Page + "Top/Title/Line/Location")] PosText place;
    [PopupField(Page + "Mail_Report_Info/Left")] UIMailBattleReportPlayerInfo mySide;
    [PopupField(Page + "Mail_Report_Info/Right")] UIMailBattleReportPlayerInfo otherSide;
    [PopupField(Page + "Mail_Report_Combat_Data")] UIMailBattleReportBattleInfo_Soldier soldiers;
    [PopupField(Page + "Mail_Report_Hero/LeftTeam")] UIGrid myTroops;
    [PopupField(Page + "Mail_Report_Hero/RightTeam")] UIGrid otherTroops;
    [PopupField(Page + "Mail_Report_Reward")] SceneObject rewardSection;
    [PopupField(Rewards + "Title")] Text rewardTitle;
    [PopupField(Rewards + "ScrollView/Viewport/Content")] UIGrid rewardGrid;
    [PopupField(Rewards + "NoReward")] Text noReward;
    [PopupField("Root/pre")] SceneObject previousButton;
    [PopupField("Root/next")] SceneObject nextButton;
    [PopupField("Root/Share")] SceneObject shareButton;
    [PopupField("Root/Delete")] SceneObject deleteButton;
    [PopupField("Root/Collect")] SceneObject keepButton;
    [PopupField("Root/Collect/Text/Icon2")] SceneObject keptMark;

    AllianceShare share = null!;

    /// <summary>The height that the template leaves free for the buttons below.</summary>
    float buttonRoom;

    /// <summary>The report that is open.</summary>
    public static MailData? Shown
    {
        get;
        private set
        {
            field = value;
            EventMgr.FireEvent(TEventType.OpenEntryChanged);
        }
    }

    public override bool PopBackEnabled => true;

    UIMailBattleReportPara Para => (UIMailBattleReportPara)InitData!;

    MailData Mail => Para.mailData;

    MailBoxCacheController? Box => LMail.I.GetMailBoxCacheController(Mail.Box);

    protected override void OnLoad()
    {
        buttonRoom = content.OffsetMin.Y;
        previousButton.OnEachClick(() => Step(-1));
        nextButton.OnEachClick(() => Step(1));
        deleteButton.OnClick(Delete);
        keepButton.OnClick(() => LMail.I.ToggleKept(Mail));
        share = new(() => Mail.mailID, () => UIChatHelper.ShareMail(Para), () => PopupManager.I.ClearAllLayer());
        share.Bind(shareButton);
    }

    protected override void OnShown()
    {
        if (BattleReport.Read(Mail) is not { } report)
        {
            FloatTips.FloatKey("MAIL_empty_mailbox");
            Close();
            return;
        }

        Shown = Mail;
        timeText.Value = Mail.formatTime;
        place.InitData(report.Place.Units.X, report.Place.Units.Z);

        ShowSides(report);
        ShowTroops(myTroops, report.Mine, report.Theirs);
        ShowTroops(otherTroops, report.Theirs, report.Mine);
        ShowSpoils(report);
        soldiers.InitData(report.LossInfo, report.IsAttacker, Para.shared ? null : Mail.mailID);

        // A shared report has no buttons, so the page ends as near to the rim as at the sides.
        float roomBelow = Para.shared ? content.OffsetMin.X : buttonRoom;
        content.OffsetMin = content.OffsetMin with { Y = roomBelow };
        scroll.Normalized = new(0, 1);
        ShowButtons();
    }

    protected override void OnHidden()
    {
        Shown = null;
        rewardGrid.Clear();
    }

    void ShowSides(BattleReport report)
    {
        // The longer bar is as long as there is room; the shorter one never so short that nothing could be seen on it.
        long strongest = Math.Max(1, Math.Max(report.Mine.Power, report.Theirs.Power));
        bool isAttacker = report.Mine.Stats[0].isAttack;

        mySide.InitData(report.Mine, isAttacker, report.Result != BattleResultEnum.Faild, strongest);
        otherSide.InitData(report.Theirs, !isAttacker, report.Result != BattleResultEnum.Win, strongest);
    }

    /// <summary>Shows the troops of a side. Who has the better kind of soldiers is marked only if there was but one enemy.</summary>
    static void ShowTroops(UIGrid grid, ReportSide side, ReportSide enemies)
    {
        grid.Clear();
        int enemyKind = enemies.ShownTroops.ToList() is [var only] ? only.Soldiers : 0;
        foreach (var (troop, stat, soldiers) in side.ShownTroops)
        {
            bool isStronger = BattleReport.Restrains(soldiers, enemyKind);
            grid.AddItem<UIMailBattleReportTroopItem>().InitData(troop.heroes[0], stat, troop.owner ?? side.Leader, isStronger);
        }
    }

    void ShowSpoils(BattleReport report)
    {
        rewardSection.Active = report.Spoils != null;
        if (report.Spoils is not { } spoils) return;

        string plunderTitle = report.IsAttacker ? "Mail_Plunder_Winner_Title" : "Mail_Plunder_Loser_Title";
        string noPlunder = report.IsAttacker ? "Mail_War_Report_No_Res_To_Plunder" : "Mail_War_Report_No_Plundered_Resources";
        rewardTitle.Value = LocalizationMgr.Get(report.IsPVE ? "UNION_alliance_research_rewards" : plunderTitle);
        noReward.Value = LocalizationMgr.Get(noPlunder);
        noReward.SceneObject.Active = spoils is [];

        rewardGrid.Clear();
        foreach (var spoil in spoils)
            rewardGrid.AddItem<CommonItem>().InitData(new CommonItem.ItemData(spoil));
    }

    /// <summary>Closes the report when it was deleted, which the list beside it can do, too.</summary>
    [PopupEvent(TEventType.MailListChange)]
    void OnListChanged()
    {
        if (!Para.shared && LMail.I.Find(Mail.mailID) == null)
            Close();
        else
            ShowButtons();
    }

    void ShowButtons()
    {
        int index = Para.shared ? -1 : Box?.GetMailListIndex(Mail.mailID) ?? -1;
        previousButton.Active = index >= 1;
        nextButton.Active = index >= 0 && index < Box!.NumLocalMail - 1;
        keepButton.Active = !Para.shared;
        shareButton.Active = !Para.shared;
        keptMark.Active = Mail.isStar;
        deleteButton.Active = !Para.shared && !Mail.isStar;
    }

    void Step(int direction)
    {
        var next = Box?.Mails.ElementAtOrDefault(Box.GetMailListIndex(Mail.mailID) + direction);
        if (next == null) return;

        Close();
        UIMail.OpenMail(next);
    }

    [PopupEvent(TEventType.ChatGetAllUnionCustomRooms)]
    void OnRoomsKnown() => share.OnRoomsKnown();

    void Delete()
    {
        LMail.I.DelMailReq([Mail.mailID]);
        Close();
    }
}
