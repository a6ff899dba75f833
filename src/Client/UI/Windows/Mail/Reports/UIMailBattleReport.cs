namespace UI;

public sealed class UIMailBattleReportPara : UIMailDetailPara
{
    /// <summary>Whether the report was shared in a chat. If so, it can only be read.</summary>
    public bool shared;

    /// <summary>One-line summary for the card in the chat.</summary>
    public string shareTittle => BattleReport.Headline(mailData);
}

/// <summary>Report of a fight, with both sides, their losses and the spoils. The reader is on the left.</summary>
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
    [PopupField("Root/Share")] SceneObject shareButton;

    OpenLetter letter = null!;
    AllianceShare share = null!;

    /// <summary>Height reserved for the buttons at the bottom of the template.</summary>
    float buttonAreaHeight;

    public override bool PopBackEnabled => true;

    UIMailBattleReportPara Para => (UIMailBattleReportPara)InitData!;

    MailData Mail => Para.mailData;

    protected override void OnLoad()
    {
        buttonAreaHeight = content.OffsetMin.Y;
        letter = new(
            previous: sceneObject.Child("Root/pre"), next: sceneObject.Child("Root/next"), keep: sceneObject.Child("Root/Collect"),
            keptMark: sceneObject.Child("Root/Collect/Text/Icon2"), delete: sceneObject.Child("Root/Delete"),
            close: () => Close(), SwitchTo);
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

        letter.Show(Mail, Para.shared);
        timeText.Value = Mail.formatTime;
        place.InitData(report.Place.Units.X, report.Place.Units.Z);

        ShowSides(report);
        ShowTroops(myTroops, report.Mine, report.Theirs);
        ShowTroops(otherTroops, report.Theirs, report.Mine);
        ShowSpoils(report);
        soldiers.InitData(report.LossInfo, report.IsAttacker, Para.shared ? null : Mail.mailID);

        // A shared report has no buttons, so use the same margin at the bottom as at the sides.
        float roomBelow = Para.shared ? content.OffsetMin.X : buttonAreaHeight;
        content.OffsetMin = content.OffsetMin with { Y = roomBelow };
        scroll.Normalized = new(0, 1);
        shareButton.Active = !Para.shared;
    }

    protected override void OnHidden()
    {
        letter.Hide();
        rewardGrid.Clear();
    }

    void ShowSides(BattleReport report)
    {
        // The stronger side's bar takes the full width. The weaker side's bar has a minimum width, to stay readable.
        long strongest = Math.Max(1, Math.Max(report.Mine.Power, report.Theirs.Power));
        mySide.InitData(report.Mine, report.IsAttacker, report.Result != BattleResultEnum.Faild, strongest);
        otherSide.InitData(report.Theirs, !report.IsAttacker, report.Result != BattleResultEnum.Win, strongest);
    }

    /// <summary>
    /// Shows the troops of one side. If the enemy has a single troop, those with an advantage over its soldiers are marked.
    /// </summary>
    static void ShowTroops(UIGrid grid, ReportSide side, ReportSide enemies)
    {
        grid.Clear();
        int enemyKind = enemies.ShownTroops.ToList() is [var only] ? only.Soldiers : 0;
        foreach (var (troop, stat, soldiers) in side.ShownTroops)
        {
            bool isStronger = TableSet.IsStrongAgainst(soldiers, enemyKind);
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
        noReward.Value = LocalizationMgr.Get(report.IsPVE ? "Mail_War_Report_Guard_Prizes" : noPlunder);
        noReward.SceneObject.Active = spoils is [];

        rewardGrid.Clear();
        foreach (var spoil in spoils)
            rewardGrid.AddItem<CommonItem>().InitData(new CommonItem.ItemData(spoil));
    }

    [PopupEvent(TEventType.MailListChange)]
    void OnListChanged()
    {
        if (letter.IsDeleted)
            Close();
        else
            letter.ShowButtons();
    }

    [PopupEvent(TEventType.ChatGetAllUnionCustomRooms)]
    void OnRoomsReceived() => share.OnRoomsReceived();

    void SwitchTo(MailData next)
    {
        Close();
        UIMail.OpenMail(next);
    }
}
