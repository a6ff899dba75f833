using UI.Utils;

namespace UI.TroopPopup;

/// <summary>Something that the player can order about a troop on the map.</summary>
public abstract class TroopCommand(long troopId)
{
    protected long m_troopID { get; } = troopId;

    public abstract int IconId { get; }

    public abstract void OnCall();
}

public sealed class AttackCommand(long troopId) : TroopCommand(troopId)
{
    public override int IconId => 15110248;

    /// <summary>It costs the player's own shield, so that is asked first.</summary>
    public override void OnCall()
    {
        if (!MenuOepnUtils.CheckFuncOpenState("UnlockUnionBtn", isShowFalseTips: true)) return;

        if (!LPlayer.I.ShieldOpen)
        {
            March();
            return;
        }

        UIMsgBox.Push(
            EMsgBoxType.two, LocalizationMgr.Get("MENU_warning_cap"), LocalizationMgr.Get("Castle_Protection_Attack"),
            new MsgBoxBtnParam(LocalizationMgr.Get("MENU_confirm_cap"), March), new MsgBoxBtnParam(LocalizationMgr.Get("MENU_cancel_cap")));
    }

    void March()
    {
        UIMainPopup.I?.StartDispatchTroop(new MarchArgs { targetId = m_troopID, act = MarchAct.MarchActAttack });
        LMapEntityManager.I.SetLock(m_troopID, true);
    }
}

/// <summary>The troop stays where it is.</summary>
public sealed class StationCommand(long troopId) : TroopCommand(troopId)
{
    public override int IconId => 15110249;
    public override void OnCall() => LMapEntityPlayerTroop.RequestStopMarch(m_troopID);
}

/// <summary>The troop comes home.</summary>
public sealed class ReCallCommand(long troopId) : TroopCommand(troopId)
{
    public override int IconId => 15110250;
    public override void OnCall() => LMapEntityPlayerTroop.RequestRecallMarch(m_troopID);
}

/// <summary>What may be ordered about a troop: that depends on whose it is, and while it marches on the kind of its march.</summary>
public static class TroopCommandsFilter
{
    public static List<TroopCommand> Of(EntityInfo? troop)
    {
        if (troop?.PlayerTroop == null || troop.IsInBattle()) return [];

        var march = troop.IsMoving ? CH<CMarchType>.I(troop.position.move.marchTypeId) : null;
        if (troop.IsPlayerSelfOwned) return march == null && !troop.IsMoving ? [new ReCallCommand(troop.ID)] : Own(troop.ID, march);

        bool mayAttack = !troop.IsAlly && (!troop.IsMoving || march?.Attack > 0);
        return mayAttack ? [new AttackCommand(troop.ID)] : [];
    }

    static List<TroopCommand> Own(long id, CMarchType? march)
    {
        List<TroopCommand> commands = [];
        if (march?.Camp > 0) commands.Add(new StationCommand(id));
        if (march?.CallBack > 0) commands.Add(new ReCallCommand(id));
        return commands;
    }
}
