namespace Game.Data;

// Orders to march, and what the server says to them.
public sealed partial class LineUpGameData
{
    /// <summary>The line-ups whose orders the server has yet to answer, by their places in the list, the oldest order first.</summary>
    readonly Queue<int> leaving = [];

    /// <summary>Who asked last about a march, and for which line-up.</summary>
    (long Lineup, Action<MarchPreparedAck>? Callback) marchPrepared;

    /// <summary>Who would defend the city now, and is offered first for a march. Heroes without soldiers do neither.</summary>
    public Lineup? StrongestAtHome => LineUpDataList
        .Where(lineup => !IsAway(lineup) && HasSoldiers(lineup))
        .MaxBy(lineup => lineup.combatPower);

    static bool IsAnswerDue => MessageMgr.Owes(typeof(NewTroopAck));

    /// <summary>Out of the city, for whatever purpose. A line-up that was just sent out counts, before the server says so.</summary>
    public static bool IsAway(Lineup lineup) =>
        (LineupState)lineup.state is >= LineupStateOutCity and <= LineupStateReturning
        || (IsAnswerDue && I.leaving.Contains(lineup.index));

    /// <summary>A loop, since the overview asks every second for hours, and a query would leave garbage each time.</summary>
    public static bool HasSoldiers(Lineup lineup)
    {
        foreach (var (_, count) in lineup.soldiers)
            if (count > 0) return true;
        return false;
    }

    public void SendOut(NewTroopReq order)
    {
        if (!IsAnswerDue) leaving.Clear();
        leaving.Enqueue(order.lineupIndex);
        MessageMgr.Send(order);
    }

    /// <param name="callback">Waits for the answer about this line-up, and replaces one that is still waiting.</param>
    public void GetMarchPrepared(long lineupID, Action<MarchPreparedAck>? callback)
    {
        marchPrepared = (lineupID, callback);
        MessageMgr.Send(new MarchPreparedReq { troopId = lineupID });
    }

    /// <summary>Called when the server has said whether a line-up may leave. One that may not is at home again.</summary>
    void OnSentOut(NewTroopAck answer)
    {
        leaving.TryDequeue(out _);
        if (answer.errCode != ErrCodeSuccess) EventMgr.FireEvent(TEventType.RefreshLineData, false, AllLineups);
    }

    void OnMarchPrepared(MarchPreparedAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        try
        {
            // Another line-up may have been chosen meanwhile, whose own answer is still to come.
            var asked = marchPrepared;
            if (answer.troopId == asked.Lineup)
            {
                asked.Callback?.Invoke(answer);
                if (marchPrepared == asked) marchPrepared = default;
            }
        }
        catch (Exception error)
        {
            D.Error(error);
        }

        EventMgr.FireEvent(TEventType.OnMarchPreparedAck, answer);
    }
}
