namespace Logic;

// Rewards in letters, which are claimed from the game server
public sealed partial class LMail
{
    /// <summary>Start point of the animation for the rewards.</summary>
    Transform? attachmentReqBtnPos;

    public void GetAttachmentReq(long mailID, Transform btnPos)
    {
        attachmentReqBtnPos = btnPos;
        MessageMgr.SendOnce(new GetAttachmentReq { mailID = mailID }, answer =>
        {
            if (answer.errCode == ErrCodeMailAlreadyCollected) OnAlreadyClaimed(mailID);
        });
    }

    /// <summary>Claims all rewards in a mailbox, and marks its letters as read.</summary>
    public void GetAttachmentAllReq(MailBoxType boxID, Transform btnPos)
    {
        attachmentReqBtnPos = btnPos;
        if (GetMailBoxCacheController(boxID) is not { } box) return;

        // Make the list now: when the answer arrives, the mail service may already have marked them as claimed.
        List<MailData> gifts = [.. box.Mails.Where(mail => mail.HasUnclaimedGifts)];
        MessageMgr.SendOnce(new GetAttachmentAllReq { boxID = boxID }, _ => OnBoxClaimed(box, gifts));
    }

    void SubscribeToGifts() => MessageMgr.RegisterMsg<GetAttachmentAck>(this, OnLettersClaimed);

    void OnLettersClaimed(GetAttachmentAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        foreach (long id in answer.mailIds)
            foreach (var box in mailBoxData.Values) box.GetMail(id, mail => OnClaimed([mail]));
    }

    /// <summary>Called if the rewards turn out to be claimed already, for instance because the answer to the claim was lost.</summary>
    void OnAlreadyClaimed(long mailID)
    {
        if (Find(mailID) is not { } mail) return;

        mail.isGetAttachment = true;
        MarkRead(mail);
        NotifyChanged([mail.Box]);
    }

    void OnBoxClaimed(MailBoxCacheController box, List<MailData> gifts)
    {
        foreach (var mail in box.Mails.Except(gifts).Where(mail => !mail.isRead)) MarkRead(mail);
        if (gifts is [])
        {
            NotifyChanged([box.m_MailType]);
            MailBoxListReq();
        }
        else
        {
            OnClaimed(gifts);
        }
    }

    void OnClaimed(List<MailData> mails)
    {
        var gifts = mails.SelectMany(mail => mail.Rewards)
            .GroupBy(gift => (gift.typ, gift.ID))
            .Select(same => new TypIDVal { typ = same.Key.typ, ID = same.Key.ID, val = same.Sum(gift => gift.val) });
        UIHelper.ShowFlyEffect(gifts, attachmentReqBtnPos.Alive);

        foreach (var mail in mails)
        {
            mail.isGetAttachment = true;
            MarkRead(mail);
        }

        EventMgr.FireEvent(TEventType.MailAttachmentChange);
        EventMgr.FireEvent(TEventType.NumMailUnreadChanged);
        MailBoxListReq();
    }
}
