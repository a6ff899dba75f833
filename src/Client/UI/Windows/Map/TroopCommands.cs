namespace UI.TroopPopup;

/// <summary>A command that the player can give for a troop on the map.</summary>
public abstract class TroopCommand(long troopId)
{
    protected long m_troopID { get; } = troopId;

    public abstract int IconId { get; }

    public abstract void OnCall();
}

public sealed class AttackCommand(long troopId) : TroopCommand(troopId)
{
    public override int IconId => 15110248;

    public override void OnCall() => March(m_troopID, "Castle_Protection_Attack");

    /// <param name="leaving">Closes the window with the button for the attack.</param>
    public static void March(long target, string question = ShieldWarning.QuestionWithTimes, Action? leaving = null) =>
        ShieldWarning.Before(() => MarchOrders.Give(new MarchArgs { targetId = target, act = MarchActAttack }, leaving), question);
}

public sealed class ScoutCommand(long troopId) : TroopCommand(troopId)
{
    public override int IconId => 15110267;

    public override void OnCall() =>
        ShieldWarning.Before(() => LRecon.I.LaunchScout(m_troopID, force: false), "Castle_Protection_Scout", ButtonColorGroup.GreenBlue);
}

/// <summary>Starts a rally against the troop.</summary>
public sealed class RallyAttackCommand(long troopId) : TroopCommand(troopId)
{
    public override int IconId => 15110268;

    public override void OnCall()
    {
        if (MenuOepnUtils.CheckFuncOpenState("UnlockUnionRally", isShowFalseTips: true))
            ShieldWarning.Before(SelectRallyDelay);
    }

    /// <summary>Moves the camera to the troop, then lets the player select the rally's waiting time.</summary>
    void SelectRallyDelay()
    {
        if (!RallyOrders.CheckExists(m_troopID)) return;

        var place = LMapEntityManager.I.GetEntityInfo(m_troopID)!.CurrentPosition;
        RMap.LookAt(place, () => WndMgr.Show<UIRallyConfirm>(new UIRallyConfirmArgs { EntityId = m_troopID }));
    }
}

public sealed class JoinRallyCommand(long troopId) : TroopCommand(troopId)
{
    public override int IconId => 15110266;

    public override void OnCall() => MarchOrders.Give(new MarchArgs { targetId = m_troopID, act = MarchActJoinRally });
}

/// <summary>Makes the troop stay where it is.</summary>
public sealed class StationCommand(long troopId) : TroopCommand(troopId)
{
    public override int IconId => 15110249;
    public override void OnCall() => LMapEntityPlayerTroop.RequestStopMarch(m_troopID);
}

/// <summary>Recalls the troop or, if it is a rally, the player's own troop in it.</summary>
public sealed class ReCallCommand(long troopId) : TroopCommand(troopId)
{
    public override int IconId => 15110250;

    public override void OnCall()
    {
        var rally = LMapEntityManager.I.GetEntityInfo(m_troopID)?.RallyTroop;
        LMapEntityPlayerTroop.RequestRecallMarch(rally?.PlayerSelfTroop?.ID ?? m_troopID);
    }
}

/// <summary>Determines the commands for a troop or a rally.</summary>
public static class TroopCommandsFilter
{
    enum Side { Self, Ally, Enemy }

    public static List<TroopCommand> Of(EntityInfo? troop)
    {
        if (troop is null or { PlayerTroop: null, RallyTroop: null } || troop.IsInBattle()) return [];

        var side = SideOf(troop);
        if (troop.IsMoving)
            return Marching(troop.ID, side, CH<CMarchType>.I(troop.position.move.marchTypeId));

        return troop.PlayerTroop != null ? Standing(troop.ID, side) : StandingRally(troop.ID, side);
    }

    static Side SideOf(EntityInfo troop)
    {
        if (troop.IsPlayerSelfOwned || troop.RallyTroop?.ContainsPlayerSelfTroop == true) return Side.Self;
        return troop.IsAlly ? Side.Ally : Side.Enemy;
    }

    static List<TroopCommand> Marching(long id, Side side, CMarchType? march)
    {
        List<TroopCommand> commands = [];
        if (march == null) return commands;

        if (side == Side.Self && march.Camp > 0) commands.Add(new StationCommand(id));
        if (side == Side.Self && march.CallBack > 0) commands.Add(new ReCallCommand(id));
        if (side == Side.Ally && march.Join > 0) commands.Add(new JoinRallyCommand(id));
        if (side == Side.Enemy && march.Attack > 0) commands.Add(new AttackCommand(id));
        if (side == Side.Enemy && march.Rally > 0) commands.Add(new RallyAttackCommand(id));
        return commands;
    }

    static List<TroopCommand> Standing(long id, Side side) => side switch
    {
        Side.Self => [new ReCallCommand(id)],
        Side.Enemy => [new ScoutCommand(id), new AttackCommand(id)],
        _ => [],
    };

    static List<TroopCommand> StandingRally(long id, Side side) => side switch
    {
        Side.Self => [new ReCallCommand(id)],
        Side.Ally => [new JoinRallyCommand(id)],
        _ => [new ScoutCommand(id), new AttackCommand(id), new RallyAttackCommand(id)],
    };
}
