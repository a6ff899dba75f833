namespace UI;

/// <summary>The letter shown in a window, with buttons to go to the previous or next one, to keep it and to delete it.</summary>
sealed class OpenLetter
{
    /// <summary>Letters shown in any window, since a report can be open above another letter.</summary>
    static readonly List<MailData> openLetters = [];

    readonly SceneObject previous, next, keep, keptMark, delete;
    readonly Action close;
    readonly Action<MailData> turnTo;

    bool isShared;

    /// <param name="turnTo">Shows the previous or next letter.</param>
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

    /// <summary>The letter. It stays set after the window has closed, for requests that are still in progress.</summary>
    public MailData Mail { get; private set; } = null!;

    /// <summary>Whether the letter has been deleted, which the list beside it can also do.</summary>
    public bool IsDeleted => !isShared && LMail.I.Find(Mail.mailID) == null;

    /// <summary>The mailbox that contains the letter and its neighbours, even if the letter's template specifies a different one.</summary>
    MailBoxCacheController? Box => LMail.I.GetMailBoxCacheController(Mail.Box);

    public static bool IsOpen(MailData mail) => openLetters.Contains(mail);

    /// <param name="shared">Whether the letter was shared in a chat. If so, it can only be read.</param>
    public void Show(MailData mail, bool shared = false)
    {
        openLetters.Remove(Mail);
        openLetters.Add(mail);
        Mail = mail;
        isShared = shared;
        EventMgr.FireEvent(TEventType.OpenEntryChanged);
        ShowButtons();
    }

    /// <summary>Called when the window closes.</summary>
    public void Hide()
    {
        openLetters.Remove(Mail);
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
        if (Mail.HasUnclaimedGifts)
        {
            FloatTips.FloatKey("Mail_Reward_Cant_Delete");
            return;
        }

        LMail.I.DelMailReq([Mail.mailID]);
        close();
    }
}
