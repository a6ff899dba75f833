namespace UI;

/// <summary>
/// The letter that a window shows, with the buttons that turn to its neighbours in the box, keep it and delete it.
/// </summary>
sealed class OpenLetter
{
    /// <summary>Those of all windows, since a report can be read over a letter.</summary>
    static readonly List<MailData> inSight = [];

    readonly SceneObject previous, next, keep, keptMark, delete;
    readonly Action close;
    readonly Action<MailData> turnTo;

    bool isShared;

    /// <param name="turnTo">Shows a neighbour.</param>
    public OpenLetter(
        SceneObject previous, SceneObject next, SceneObject keep, SceneObject keptMark, SceneObject delete, Action close,
        Action<MailData> turnTo)
    {
        this.previous = previous;
        this.next = next;
        this.keep = keep;
        this.keptMark = keptMark;
        this.delete = delete;
        this.close = close;
        this.turnTo = turnTo;

        previous.OnEachClick(() => Turn(-1));
        next.OnEachClick(() => Turn(1));
        keep.OnClick(() => LMail.I.ToggleKept(Mail));
        delete.OnClick(Delete);
    }

    /// <summary>It stays when the window closes, for what was asked about it before.</summary>
    public MailData Mail { get; private set; } = null!;

    /// <summary>The list beside the letter can delete it, too.</summary>
    public bool IsDeleted => !isShared && LMail.I.Find(Mail.mailID) == null;

    /// <summary>A letter has its neighbours in the box that holds it, wherever its template would put it.</summary>
    MailBoxCacheController? Box => LMail.I.GetMailBoxCacheController(Mail.Box);

    public static bool IsInSight(MailData mail) => inSight.Contains(mail);

    /// <param name="shared">It comes from a chat, and can only be read.</param>
    public void Show(MailData mail, bool shared = false)
    {
        inSight.Remove(Mail);
        inSight.Add(mail);
        Mail = mail;
        isShared = shared;
        EventMgr.FireEvent(TEventType.OpenEntryChanged);
        ShowButtons();
    }

    /// <summary>Called when the window closes.</summary>
    public void Hide()
    {
        inSight.Remove(Mail);
        EventMgr.FireEvent(TEventType.OpenEntryChanged);
    }

    public void ShowButtons()
    {
        int place = isShared ? -1 : Box?.GetMailListIndex(Mail.mailID) ?? -1;
        previous.Active = place > 0;
        next.Active = place >= 0 && place < Box!.NumLocalMail - 1;
        keep.Active = !isShared;
        keptMark.Active = Mail.isStar;
        delete.Active = !isShared && Mail is { canDel: true, isStar: false };
    }

    void Turn(int direction)
    {
        var neighbour = Box?.Mails.ElementAtOrDefault(Box.GetMailListIndex(Mail.mailID) + direction);
        if (neighbour != null) turnTo(neighbour);
    }

    void Delete()
    {
        if (Mail.HasGiftsWaiting)
        {
            FloatTips.FloatKey("Mail_Reward_Cant_Delete");
            return;
        }

        LMail.I.DelMailReq([Mail.mailID]);
        close();
    }
}
