namespace Logic;

/// <summary>Sends counters of player actions to the server.</summary>
public sealed class Statistic : SessionIns<Statistic>
{
    public Statistic() => MessageMgr.RegisterMsg<UpdateCounterAck>(this, OnUpdateCounterAck);

    /// <param name="cfgID">-1 where the category has no ids.</param>
    public void MakeStatistic(int category, int value, int cfgID = -1) =>
        MessageMgr.Send(new UpdateCounterReq { category = category, value = value, cfgID = cfgID == -1 ? 0 : cfgID });

    static void OnUpdateCounterAck(UpdateCounterAck answer)
    {
        if (answer.errCode != ErrCodeSuccess)
            D.Error("Make Statistic Fail! error code is {0}", answer.errCode);
    }
}
