namespace Logic;

/// <summary>Says that mail has come, once the player has nothing else to read.</summary>
public sealed class MailNotice : SessionIns<MailNotice>
{
    /// <summary>The player hasn't been told yet: mail often comes with a battle's result, and the toast would lie over that.</summary>
    bool hasNewMail;

    public void Init()
    {
        EventMgr.RegisterEvent(TEventType.MailNewMail, OnNewMail, this);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => Tell());
    }

    void OnNewMail(IEnumerable<MailBoxType>? boxes)
    {
        hasNewMail |= boxes?.Any(box => box != MailBoxType.MailBoxTypeSent) == true;
        Tell();
    }

    void Tell()
    {
        if (!hasNewMail) return;

        bool isInSight = PopupManager.I.FindPopup<UIMail>() != null;
        if (!isInSight && (!UIHelper.CheckUIOpenCountExceptUIMain() || FloatTips.UIInstance.CurrentText != null)) return;

        if (!isInSight) FloatTips.FloatKey("TIP_get_mail");
        hasNewMail = false;
    }
}
