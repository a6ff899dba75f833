namespace Logic;

/// <summary>Says that mail has come, once the player has nothing else to read.</summary>
public sealed class MailNotice : SessionIns<MailNotice>
{
    /// <summary>
    /// What the player hasn't been told yet: mail often comes with a battle's result, and the toast would lie over that. Reports that
    /// go to a folder aren't counted at the mail button, so they are told as what they are.
    /// </summary>
    bool hasNewMail, hasNewReport;

    public void Init()
    {
        EventMgr.RegisterEvent(TEventType.MailNewMail, OnNewMail, this);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => Tell());
    }

    void OnNewMail(IEnumerable<MailBoxType>? boxes)
    {
        foreach (var box in boxes ?? [])
        {
            hasNewReport |= box == MailBoxType.MailBoxTypeFoldReport;
            hasNewMail |= box is not (MailBoxType.MailBoxTypeSent or MailBoxType.MailBoxTypeFoldReport);
        }
        Tell();
    }

    void Tell()
    {
        if (!hasNewMail && !hasNewReport) return;

        bool isInSight = PopupManager.I.FindPopup<UIMail>() != null;
        if (!isInSight && !UIHelper.CheckUIOpenCountExceptUIMain()) return;

        if (!isInSight) FloatTips.FloatKey(hasNewMail ? "TIP_get_mail" : "TIP_get_report");
        hasNewMail = hasNewReport = false;
    }
}
