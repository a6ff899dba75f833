namespace UI;

// Which window a letter opens in.
public sealed partial class UIMail
{
    /// <summary>Opens a letter and marks it as read. Reports that are too old to show say so and stay as they are.</summary>
    public static void OpenMail(MailData mail)
    {
        if (IsTooOld(mail))
        {
            UIMsgBox.Explain("Mail_Overdue_Mail_Tips");
            return;
        }

        if (IsBattleReport(mail))
            PopupManager.I.ShowPanel<UIMailBattleReport>(new UIMailBattleReportPara { mailData = mail });
        else if (!PopupManager.I.Refill<UIMailDetail>(new UIMailDetailPara { mailData = mail }))
            PopupManager.I.ShowPanel<UIMailDetail>(new UIMailDetailPara { mailData = mail });

        if (!mail.isRead) Mail.ReadMailReq(mail);
    }

    /// <summary>Opens the latest letter of the page, where the list has room beside it. One that the player writes there stays.</summary>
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

        CloseStory();
        PopupManager.I.ClosePopup<UIMailBattleReport>();
        if (IsBattleReport(latest)) PopupManager.I.ClosePopup<UIMailDetail>();
        OpenMail(latest);
    }

    /// <summary>Closes the windows with details of a fight, which end with the letter about it.</summary>
    internal static void CloseStory()
    {
        PopupManager.I.ClosePopup<UIMailReport_Loss>();
        PopupManager.I.ClosePopup<UIMailReport_Buff>();
        PopupManager.I.ClosePopup<UIMailBattleTroopStat>();
        PopupManager.I.ClosePopup<UIMailBattleLog>();
    }

    /// <summary>Whether the letter stands open beside the list, which marks its row.</summary>
    internal static bool StandsBeside(MailData mail) => Screen.IsWide && OpenLetter.IsInSight(mail);

    static bool IsTooOld(MailData mail) => MailFormatter.oldBattleReport.Contains(mail.title.mailCfgID);

    /// <summary>
    /// Reports about gathering and scouting are letters like any other. A fight has its own window, whatever box tells of it.
    /// </summary>
    internal static bool IsBattleReport(MailData mail)
    {
        var modules = mail.content.items;
        bool isReport = mail.Home is MailBoxTypeReport or MailBoxTypeFoldReport || modules.Exists(module => module.battleInfo != null);
        bool isAboutGathering = MailFormatter.GatherReports.Contains(mail.title.mailCfgID);
        return isReport && !isAboutGathering && !modules.Exists(IsOfLetters);

        static bool IsOfLetters(MailModule module) =>
            module.mailModuleCfgID is MailModuleKind.Text || MailFormatter.IsScoutSection(module.mailModuleCfgID);
    }
}
