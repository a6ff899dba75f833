namespace Logic;

// Battle reports: their logs, which are stored on the game server, and the power of the troops
public sealed partial class LMail
{
    readonly Dictionary<long, BReportLog> battleLog = [];

    /// <summary>Returns the combat power of a troop, or its other power value if the report doesn't contain that.</summary>
    public static long GetPower(MCBLITroopStat stat) => stat.combatPower != 0 ? stat.combatPower : stat.power;

    /// <inheritdoc cref="GetPower(MCBLITroopStat)"/>
    public static long GetPower(MCBITroopInfo? troop) => troop is { combatPower: not 0 } ? troop.combatPower : troop?.power ?? 0;

    public BReportLog? GetMailBattleLog(long id) => battleLog.GetValueOrDefault(id);

    /// <summary>Fires <see cref="TEventType.MailNewBattleLog"/> when the log arrives.</summary>
    public void BReportLogReq(long id) => MessageMgr.Send(new BReportLogReq { ID = id });

    void SubscribeToReports() => MessageMgr.RegisterMsg<BReportLogAck>(this, OnBattleLog);

    void OnBattleLog(BReportLogAck answer)
    {
        if (answer.log is not { } log) return;

        battleLog[log.ID] = log;
        EventMgr.FireEvent(TEventType.MailNewBattleLog, log);
    }
}
