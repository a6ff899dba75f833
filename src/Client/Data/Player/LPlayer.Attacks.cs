namespace Logic;

// The attacks on the player that are under way, and the alert that warns of them.
public sealed partial class LPlayer
{
    readonly List<long> attackIds = [];

    /// <summary>When the attacks under way arrive, by the id of the attacking troop.</summary>
    public Dictionary<long, long> AttackDataDic { get; } = [];

    /// <summary>The attacks whose alert the player has switched off.</summary>
    public List<long> CloseAttackDataLst { get; } = [];

    /// <summary>The ids of the attacking troops. The map reads this in every frame, so the list is reused: don't keep it.</summary>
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

    /// <summary>Whether there is an attack to warn of.</summary>
    /// <param name="count">All attacks, silenced ones too.</param>
    /// <param name="filterClose">Doesn't warn of silenced attacks.</param>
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
        // An attacker who comes again may have the same id. The switch was for the attack that has arrived.
        CloseAttackDataLst.RemoveAll(id => AttackDataDic.TryGetValue(id, out long arrival) && HasArrived(arrival));

        AttackDataDic.Clear();
        SCommon.TableMerge(AttackDataDic, notice.watchTowers);

        // An empty notice doesn't lose the player's switches.
        if (AttackDataDic.Count > 0) CloseAttackDataLst.RemoveAll(id => !AttackDataDic.ContainsKey(id));
        EventMgr.FireEvent(TEventType.PlayerAttackAlert);
    }

    /// <summary>What arrives within a second counts, too: the clocks may differ a little.</summary>
    static bool HasArrived(long time) => time - GameTime.Time < 1000;
}
