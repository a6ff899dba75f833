namespace UI;

// Selects the window for a letter.
public sealed partial class UIMail
{
    /// <summary>Opens a letter and marks it as read. For a report that is too old to display, only shows a message.</summary>
    public static void OpenMail(MailData mail)
    {
        if (IsTooOld(mail))
        {
            UIMsgBox.Explain("Mail_Overdue_Mail_Tips");
            return;
        }

        if (IsBattleReport(mail))
            PopupManager.I.ShowPanel<UIMailBattleReport>(new UIMailBattleReportPara { mailData = mail });
        else if (!PopupManager.I.UpdateData<UIMailDetail>(new UIMailDetailPara { mailData = mail }))
            PopupManager.I.ShowPanel<UIMailDetail>(new UIMailDetailPara { mailData = mail });

        if (!mail.isRead) Mail.ReadMailReq(mail);
    }

    /// <summary>
    /// Opens the page's latest letter outside the folders if there is room beside the list, unless the player is writing a letter there.
    /// </summary>
    void OpenLatest()
    {
        if (!IsShow || !Screen.IsWide || PopupManager.I.IsOnTop<UIWriteMail>()) return;

        var letters = entries.Where(entry => !entry.IsFolder).Select(entry => entry.mails[0]);
        var latest = letters.FirstOrDefault(letter => !IsTooOld(letter));
        if (latest == null)
        {
            Columns.CloseDetails(sceneObject);
            return;
        }

        CloseReportDetails();
        PopupManager.I.ClosePopup<UIMailBattleReport>();
        if (IsBattleReport(latest)) PopupManager.I.ClosePopup<UIMailDetail>();
        OpenMail(latest);
    }

    /// <summary>Closes the windows with details of a fight.</summary>
    internal static void CloseReportDetails()
    {
        PopupManager.I.ClosePopup<UIMailReport_Loss>();
        PopupManager.I.ClosePopup<UIMailReport_Buff>();
        PopupManager.I.ClosePopup<UIMailBattleTroopStat>();
        PopupManager.I.ClosePopup<UIMailBattleLog>();
    }

    /// <summary>Whether the letter is open beside the list. If so, its row is marked.</summary>
    internal static bool IsOpenBesideList(MailData mail) => Screen.IsWide && OpenLetter.IsOpen(mail);

    static bool IsTooOld(MailData mail) => MailFormatter.oldBattleReport.Contains(mail.title.mailCfgID);

    /// <summary>
    /// Whether the letter is a battle report, which has its own window regardless of its mailbox. Reports about gathering and scouting are
    /// displayed like ordinary letters.
    /// </summary>
    internal static bool IsBattleReport(MailData mail)
    {
        var modules = mail.content.items;
        bool isReport = mail.Home is MailBoxTypeReport or MailBoxTypeFoldReport || modules.Exists(module => module.battleInfo != null);
        bool isAboutGathering = MailFormatter.GatherReports.Contains(mail.title.mailCfgID);
        return isReport && !isAboutGathering && !modules.Exists(IsLetterModule);

        static bool IsLetterModule(MailModule module) =>
            module.mailModuleCfgID is MailModuleKind.Text || MailFormatter.IsScoutSection(module.mailModuleCfgID);
    }
}
