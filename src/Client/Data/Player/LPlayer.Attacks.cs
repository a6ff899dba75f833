namespace Logic;

// Attacks on the player's city and their alliance's areas, and the alert for them.
public sealed partial class LPlayer
{
    readonly List<long> attackIds = [];

    /// <summary>Arrival times of the current attacks in milliseconds, by attack id.</summary>
    public Dictionary<long, long> AttackDataDic { get; } = [];

    /// <summary>Attacks for which the player has turned off the alert.</summary>
    public List<long> CloseAttackDataLst { get; } = [];

    /// <summary>The ids of the current attacks. Each access refills and returns the same list, so don't keep it.</summary>
    public List<long> AttackDataLst
    {
        get
        {
            attackIds.Clear();
            attackIds.AddRange(AttackDataDic.Keys);
            return attackIds;
        }
    }

    public bool IsContainsCloseId(long attackTroopId) => CloseAttackDataLst.Contains(attackTroopId);

    /// <summary>Switches the alert of one attack on or off. The caller announces it.</summary>
    public void SwitchAttackData(long attackTroopId, bool state)
    {
        if (state)
            CloseAttackDataLst.Remove(attackTroopId);
        else if (!IsContainsCloseId(attackTroopId))
            CloseAttackDataLst.Add(attackTroopId);
    }

    /// <summary>Whether there is an attack to warn about.</summary>
    /// <param name="count">Number of all attacks, including silenced ones.</param>
    /// <param name="filterClose">Whether to ignore silenced attacks.</param>
    public bool GetAttackAlertState(out int count, bool filterClose = false)
    {
        count = AttackDataDic.Count;
        int silenced = filterClose ? CloseAttackDataLst.Count(AttackDataDic.ContainsKey) : 0;
        return count > silenced;
    }

    void InitAttacks()
    {
        AttackDataDic.Clear();
        MessageMgr.RegisterMsg<WatchTowerNtf>(this, OnWatchTowerNtf);
        MessageMgr.RegisterMsg<WatchTowerAck>(this, _ => { }, silentRefusal: true);
    }

    void OnWatchTowerNtf(WatchTowerNtf notice)
    {
        // An attacker who returns may have the same id. The alert was only turned off for the attack that has already arrived.
        CloseAttackDataLst.RemoveAll(id => AttackDataDic.TryGetValue(id, out long arrival) && HasArrived(arrival));

        AttackDataDic.Clear();
        SCommon.TableMerge(AttackDataDic, notice.watchTowers);

        // An empty notice must not reset the alerts that the player has turned off.
        if (AttackDataDic.Count > 0) CloseAttackDataLst.RemoveAll(id => !AttackDataDic.ContainsKey(id));
        EventMgr.FireEvent(TEventType.PlayerAttackAlert);
    }

    /// <summary>Also true for attacks that arrive within the next second, since the clocks may differ slightly.</summary>
    static bool HasArrived(long time) => time - GameTime.Time < 1000;
}
