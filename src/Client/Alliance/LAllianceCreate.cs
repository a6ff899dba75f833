namespace Logic;

/// <summary>Founding an alliance.</summary>
public sealed class LAllianceCreate : SessionIns<LAllianceCreate>
{
    /// <summary>Kinds of texts that the server can check.</summary>
    public const int Tag = 1, Name = 2, Text = 3;

    /// <summary>Whether the player is founding an alliance. They then aren't told that they have joined it.</summary>
    public bool IsCreating { get; private set; }

    public void Init()
    {
        // The answer may have been lost with the connection.
        IsCreating = false;
        MessageMgr.RegisterMsg<CheckUnionCreateStrAck>(
            this, ack => EventMgr.FireEvent(TEventType.AllianceCreateCheck, ack.typ, ack.checkRet), silentRefusal: true);
        MessageMgr.RegisterMsg<CreateUnionAck>(this, OnCreateUnionAck);
    }

    public void CheckUnionCreateStrReq(string str, int typ) => MessageMgr.Send(new CheckUnionCreateStrReq { str = str, typ = typ });

    public void CreateUnionReq(string nickName, string name, string manifesto, UnionFlagInfo flag, bool needApply, int lang, int limitLv)
    {
        IsCreating = true;
        LAllianceMain.I.RequestAndOpenHome(new CreateUnionReq
        {
            nickName = nickName,
            name = name,
            manifesto = manifesto,
            flag = LAllianceMgr.Table2UnionFlag(flag),
            needApply = needApply,
            lang = lang,
            limitLv = limitLv,
        });
    }

    void OnCreateUnionAck(CreateUnionAck answer)
    {
        IsCreating = false;
        bool isDone = answer.errCode == ErrCodeSuccess;
        EventMgr.FireEvent(TEventType.AllianceCreate, isDone);
        if (!isDone) return;

        FloatTips.FloatKey("MAIL_union_create_title");
        if (LAllianceMain.I.ShouldOpenHome()) LAllianceMain.ShowHome();
    }
}
