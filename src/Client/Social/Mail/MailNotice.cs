using Skeln.Map;

namespace Logic;

/// <summary>Says that mail has come, once the player has nothing else to read.</summary>
public sealed class MailNotice : SessionIns<MailNotice>
{
    /// <summary>The player hasn't been told yet: mail often comes with a battle's result, and the toast would lie over that.</summary>
    bool hasNewMail;

    /// <summary>Until then the map shows how a fight has ended, and what it has brought: its report tells nothing new.</summary>
    float knownUntil;

    /// <summary>The report of a fight that comes now is none.</summary>
    public bool HasJustShownFight => Clock.Time < knownUntil;

    public void Init()
    {
        EventMgr.RegisterEvent(TEventType.MailNewMail, OnNewMail, this);
        EventMgr.RegisterEvent(TEventType.FightResultShown, OnFightResult, this);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => Tell());
    }

    void OnFightResult(Vector3 place, float seconds)
    {
        bool isInSight = MapMgr.MapCamera.Alive is { } camera
            && new Rect(0, 0, Screen.Width, Screen.Height).Contains(camera.WorldToScreen(place).XY);
        if (isInSight) knownUntil = Clock.Time + seconds;
    }

    void OnNewMail(IEnumerable<MailBoxType>? boxes)
    {
        foreach (var box in boxes ?? [])
        {
            bool tellsOfFight = box is MailBoxType.MailBoxTypeReport or MailBoxType.MailBoxTypeFoldReport;
            if (tellsOfFight && HasJustShownFight) continue;

            hasNewMail |= box != MailBoxType.MailBoxTypeSent;
        }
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
