namespace Game.Data;

// March orders, and the server's answers to them.
public sealed partial class LineUpGameData
{
    /// <summary>Indices of the line-ups whose march orders haven't been answered yet, the oldest first.</summary>
    readonly Queue<int> pendingMarches = [];

    /// <summary>The line-up whose march is being prepared, and the callback for the answer.</summary>
    (long Lineup, Action<MarchPreparedAck>? Callback) marchPrepared;

    /// <summary>The line-up that would defend the city now; null if none at home has soldiers.</summary>
    public Lineup? StrongestAtHome => LineUpDataList
        .Where(lineup => !IsAway(lineup) && HasSoldiers(lineup))
        .MaxBy(lineup => lineup.combatPower);

    static bool IsAnswerPending => MessageMgr.IsAnswerPending(typeof(NewTroopAck));

    /// <summary>
    /// Whether the line-up is outside the city for any reason. True from the moment it is sent out, before the server confirms it.
    /// </summary>
    public static bool IsAway(Lineup lineup) =>
        (LineupState)lineup.state is >= LineupStateOutCity and <= LineupStateReturning
        || (IsAnswerPending && I.pendingMarches.Contains(lineup.index));

    /// <summary>Uses a loop, since a query would allocate memory on each call.</summary>
    public static bool HasSoldiers(Lineup lineup)
    {
        foreach (var (_, count) in lineup.soldiers)
            if (count > 0) return true;
        return false;
    }

    public void SendOut(NewTroopReq order)
    {
        if (!IsAnswerPending) pendingMarches.Clear();
        pendingMarches.Enqueue(order.lineupIndex);
        MessageMgr.Send(order);
    }

    /// <param name="callback">Receives the answer, unless it is a refusal. Replaces any callback that is still waiting.</param>
    public void GetMarchPrepared(long lineupID, Action<MarchPreparedAck>? callback)
    {
        marchPrepared = (lineupID, callback);
        MessageMgr.Send(new MarchPreparedReq { troopId = lineupID });
    }

    /// <summary>Called when the server has answered a march order. If it was refused, the line-up counts as being at home again.</summary>
    void OnSentOut(NewTroopAck answer)
    {
        pendingMarches.TryDequeue(out _);
        if (answer.errCode != ErrCodeSuccess) EventMgr.FireEvent(TEventType.RefreshLineData, false, AllLineups);
    }

    void OnMarchPrepared(MarchPreparedAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        try
        {
            // The player may have selected another line-up in the meantime, whose answer hasn't arrived yet.
            var pending = marchPrepared;
            if (answer.troopId == pending.Lineup)
            {
                pending.Callback?.Invoke(answer);
                if (marchPrepared == pending) marchPrepared = default;
            }
        }
        catch (Exception error)
        {
            D.Error(error);
        }

        EventMgr.FireEvent(TEventType.OnMarchPreparedAck, answer);
    }
}
