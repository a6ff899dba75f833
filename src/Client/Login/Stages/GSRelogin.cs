namespace GameState;

/// <summary>Determines again how the player enters the game, based on the existing authorization.</summary>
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
