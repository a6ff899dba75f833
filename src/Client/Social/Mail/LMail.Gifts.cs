namespace Logic;

// What letters bring. It is claimed at the game server.
public sealed partial class LMail
{
    /// <summary>Where the rewards begin to fly.</summary>
    Transform? attachmentReqBtnPos;

    public void GetAttachmentReq(long mailID, Transform btnPos)
    {
        attachmentReqBtnPos = btnPos;
        MessageMgr.SendOnce(new GetAttachmentReq { mailID = mailID });
    }

    /// <summary>Claims all that a box brings, and marks its letters as read.</summary>
    public void GetAttachmentAllReq(MailBoxType boxID, Transform btnPos)
    {
        attachmentReqBtnPos = btnPos;
        MessageMgr.SendOnce(new GetAttachmentAllReq { boxID = boxID });
    }

    void HearOfGifts()
    {
        MessageMgr.RegisterMsg<GetAttachmentAck>(this, OnLettersClaimed);
        MessageMgr.RegisterMsg<GetAttachmentAllAck>(this, OnBoxClaimed);
    }

    void OnLettersClaimed(GetAttachmentAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        foreach (long id in answer.mailIds)
            foreach (var box in mailBoxData.Values) box.GetMail(id, mail => OnClaimed([mail]));
    }

    void OnBoxClaimed(GetAttachmentAllAck answer)
    {
        if (GetMailBoxCacheController(answer.boxID) is not { } box) return;

        List<MailData> gifts = [.. box.Mails.Where(mail => mail.HasGiftsWaiting)];
        foreach (var mail in box.Mails.Except(gifts).Where(mail => !mail.isRead)) MarkRead(mail);
        if (gifts is [])
        {
            TellChanged([answer.boxID]);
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
