namespace GameState;

/// <summary>Decides anew how to enter, from the authorization that is in hand.</summary>
public sealed class GSRelogin : GSBase<HLAuth>
{
    public override IYieldObject Prepare()
    {
        Prepared = true;
        return base.Prepare();
    }

    public override IYieldObject Enter()
    {
        EventMgr.FireEvent(TEventType.AuthLogin, true, ErrCodeSuccess, LoginMgr.I.NowAuthAck, false);
        return base.Enter();
    }
}
