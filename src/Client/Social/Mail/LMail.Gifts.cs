namespace Logic;

// What letters bring, the logs of battles and the search for players: all that the game server answers.
public sealed partial class LMail
{
    readonly Dictionary<long, BReportLog> battleLog = [];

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

    /// <summary>What a troop was worth. Old reports only know the smaller number.</summary>
    public static long GetPower(MCBLITroopStat stat) => stat.combatPower != 0 ? stat.combatPower : stat.power;

    /// <inheritdoc cref="GetPower(MCBLITroopStat)"/>
    public static long GetPower(MCBITroopInfo? troop) => troop is { combatPower: not 0 } ? troop.combatPower : troop?.power ?? 0;

    public BReportLog? GetMailBattleLog(long id) => battleLog.GetValueOrDefault(id);

    public void BReportLogReq(long id) => MessageMgr.Send(new BReportLogReq { ID = id });

    /// <summary>The answer comes with the event <see cref="TEventType.MailQueryPlayerName"/>.</summary>
    public void QueryPlayerReq(string name) => MessageMgr.Send(new QueryPlayerReq { name = name });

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
        if (gifts is not [])
        {
            OnClaimed(gifts);
            return;
        }

        EventMgr.FireEvent(TEventType.MailListChange, new[] { answer.boxID }.AsEnumerable());
        AskForCounts();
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
        AskForCounts();
    }

    void AskForCounts()
    {
        EventMgr.FireEvent(TEventType.NumMailUnreadChanged);
        MailBoxListReq();
    }

    void OnBattleLog(BReportLogAck answer)
    {
        if (answer.log is not { } log) return;

        battleLog[log.ID] = log;
        EventMgr.FireEvent(TEventType.MailNewBattleLog, log);
    }

    static void OnPlayerFound(QueryPlayerAck answer) => EventMgr.FireEvent(TEventType.MailQueryPlayerName, answer.queryName, answer.result);
}
