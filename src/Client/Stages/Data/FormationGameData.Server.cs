using static cspb.BattleformationTp;

namespace Dizi.Game.Data;

// Handles the server's notices and answers. Refusals are ignored here, since the server sends new lists with them.
public sealed partial class FormationGameData
{
    /// <summary>
    /// Answers that can change the board while the player sees it. This doesn't include the answer to a move, since a move is shown
    /// immediately.
    /// </summary>
    static readonly Type[] boardAnswerTypes =
    [
        typeof(RandomSoliderAck), typeof(CampAutoComposeAck), typeof(FormationDeployAck), typeof(FormationDismissAck),
        typeof(FormationRecallAck), typeof(FormationRecycleAck),
    ];

    /// <summary>Units that are on their way to the bag, or that result from merging them there, by the cell that they have left.</summary>
    readonly Dictionary<int, long> dismissed = [];

    /// <summary>Number of moves and merges that are already shown on the board, but haven't been answered yet.</summary>
    int pendingMoves;

    /// <summary>The latest edit of the arena's defence, even if it is over; null before the first one.</summary>
    DefenseEdit? defenseEdit;

    /// <summary>Whether the arena is waiting for the defence in order to show it.</summary>
    bool shouldAnnounceDefense;

    /// <summary>Whether one of these answers is still missing. A fight would begin with the old army.</summary>
    public static bool IsBoardPending => Array.Exists(boardAnswerTypes, MessageMgr.IsAnswerPending);

    /// <summary>
    /// Whether the player has just returned all units but one to the bag. Merging all soldiers then puts them back on the board, even if
    /// there is nothing to merge.
    /// </summary>
    public bool HasRecalledAll { get; private set; }

    /// <summary>
    /// Setting this starts or ends an edit of the defence. Returns true once that edit has changed something. The game only starts edits,
    /// and never undoes them.
    /// </summary>
    public bool NeedUndoLocalEdit
    {
        get => defenseEdit is { HasChanged: true };
        set
        {
            defenseEdit = value ? new DefenseEdit(CurrDefensePos) : null;
            if (value && CurrDefensePos is null) RequestDefenseFormationInfo(false);
        }
    }

    /// <param name="openDefenseFormation">Whether the arena should show the defence when it arrives.</param>
    public void RequestDefenseFormationInfo(bool openDefenseFormation)
    {
        shouldAnnounceDefense = openDefenseFormation;
        RequestInfo(BftDefense);
    }

    public void UndoDefenseFormationEdit()
    {
        defenseEdit?.Undo();
        defenseEdit = null;
    }

    static void RequestInfo(BattleformationTp type)
    {
        MessageMgr.Send(new CampInfoReq { tp = type });
        MessageMgr.Send(new FormationInfoReq { tp = type });
    }

    void Subscribe()
    {
        MessageMgr.RegisterMsg<CampInfoNtf>(this, OnCampReceived);
        MessageMgr.RegisterMsg<BattleFormationNtf>(this, OnFormationReceived);
        MessageMgr.RegisterMsg<FormationRecallAck>(this, OnRecalled);
        MessageMgr.RegisterMsg<FormationRecycleAck>(this, OnCellRecycled);
        MessageMgr.RegisterMsg<FormationDeployAck>(this, OnDeployed);
        MessageMgr.RegisterMsg<FormationDismissAck>(this, OnDismissed);
        MessageMgr.RegisterMsg<FormationComposeAck>(this, OnMoved);
        MessageMgr.RegisterMsg<CampRecycleAck>(this, OnCardRecycled);
        MessageMgr.RegisterMsg<CampComposeAck>(this, OnCardsMerged);
        EventMgr.RegisterEvent(TEventType.ReconnectResetLogic, OnReconnected, this);
    }

    /// <summary>Moves that were made without a connection are lost. The server sends the lists of the attack by itself.</summary>
    void OnReconnected()
    {
        pendingMoves = 0;
        if (ContextType == BftDefense) RequestInfo(BftDefense);
    }

    void OnCampReceived(CampInfoNtf notice)
    {
        if (notice.tp == BftDefense)
        {
            defenseBag = notice.info.soldiers;
            OnBagChanged?.Invoke();
            EventMgr.FireEvent(TEventType.DefenseCampInfoNtf, notice.info);
        }
        else if (notice.tp == BftDefault)
        {
            attackBag = notice.info.soldiers;
            foreach (int armyId in attackBag.Keys) HeroGameData.I.UpdateSoliderOwner(armyId, isOwn: true);
            OnBagChanged?.Invoke();
        }
    }

    void OnFormationReceived(BattleFormationNtf notice)
    {
        // Ignore the list: the board is only set up once the stage is known, and then requests a new one.
        if (!LAdventure.I.IsAdventureAckBack)
        {
            defenseEdit = null;
            return;
        }

        if (notice.tp == BftDefault) HasRecalledAll = false;
        if (!UpdateFormationData(notice.info.List, notice.tp)) return;

        OnBagChanged?.Invoke();
        if (notice.tp == BftDefense)
        {
            EventMgr.FireEvent(TEventType.DefenseBattleFormationNtf, notice.info.List);
            if (shouldAnnounceDefense) EventMgr.FireEvent(TEventType.ArenaDefenseFormation);
            shouldAnnounceDefense = false;
        }

        EventMgr.FireEvent(TEventType.PlayerBattleFormationNtf);
    }

    void OnRecalled(FormationRecallAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        if (answer.tp == BftDefault) HasRecalledAll = true;
        UpdateFormationData(answer.info.List, answer.tp);
    }

    void OnDeployed(FormationDeployAck answer)
    {
        if (answer.err != ErrCodeSuccess || answer.tp != ContextType) return;

        var arrived = answer.merge ? OnFormationComposed : OnFormationDeploy;
        arrived?.Invoke(answer.pos);
        TerrainMgr.I.RefreshIdleFocus();
    }

    void OnDismissed(FormationDismissAck answer)
    {
        bool wasAsked = dismissed.Remove(answer.pos, out long unit);
        if (answer.err != ErrCodeSuccess || answer.tp != ContextType) return;

        if (wasAsked) OnFormationDismiss?.Invoke(answer.pos, unit);
        TerrainMgr.I.RefreshIdleFocus();
    }

    void Move(int srcPos, int destPos)
    {
        pendingMoves++;
        MessageMgr.Send(new FormationComposeReq { srcPos = srcPos, destPos = destPos, tp = EditedType });
    }

    void OnMoved(FormationComposeAck answer)
    {
        pendingMoves--;
        if (answer.err != ErrCodeSuccess) return;

        UpdateLastList(answer.tp, answer.srcPos, answer.srcID);
        UpdateLastList(answer.tp, answer.destPos, answer.destID);
        if (pendingMoves < 1 && answer.tp == ContextType) CorrectMove(answer);
        if (answer.merge)
        {
            HeroGameData.I.UpdateSoliderOwner(answer.destID, isOwn: true);
            OnFormationComposed?.Invoke(answer.destPos);
        }

        NotifyCellsChanged();
    }

    /// <summary>
    /// Restores the result of the player's moves, if it was overwritten by a list that the server had sent before receiving them.
    /// </summary>
    void CorrectMove(FormationComposeAck answer)
    {
        if (LastList(answer.tp) is not { } units || GetFormation().Zip(units).All(IsInPlace)) return;

        var from = GetFormation()[answer.srcPos];
        var to = GetFormation()[answer.destPos];
        D.Warning($"{(answer.merge ? "阵型合成异常" : "阵型交换异常")}，"
            + $"ack[srcPos:{answer.srcPos} srcId:{answer.srcID} dstPos:{answer.destPos} dstId:{answer.destID}] "
            + $"real[srcPos:{from.posId} srcId:{from.id}-{from.armyId} dstPos:{to.posId} dstId:{to.id}-{to.armyId}]");
        FillCells(units);

        bool IsInPlace((TBaseArmyFormation Cell, long Unit) place) =>
            place.Cell.id == Math.Max(0, place.Unit) || dismissed.ContainsKey(place.Cell.posId);
    }

    void OnCellRecycled(FormationRecycleAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        AudioMgr.Instance.PlaySound(GameAudioID.ui_button_consume);
        UpdateLastList(BftDefault, answer.pos, 0);
        FillCell(GetFormation()[answer.pos], 0);
        NotifyCellsChanged();
    }

    void OnCardRecycled(CampRecycleAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        AudioMgr.Instance.PlaySound(GameAudioID.ui_button_consume);
        int left = FormationBag.GetValueOrDefault(answer.ID) - 1;
        if (left > 0)
            FormationBag[answer.ID] = left;
        else
            FormationBag.Remove(answer.ID);

        OnBagChanged?.Invoke();
        TerrainMgr.I.RefreshIdleFocus();
    }

    void OnCardsMerged(CampComposeAck answer)
    {
        if (answer.err == ErrCodeSuccess) OnBagComposed?.Invoke(answer.ID);
    }

    /// <summary>Stores a list from the server, and shows it if it is for the formation that is on the board.</summary>
    bool UpdateFormationData(List<long> units, BattleformationTp type)
    {
        if (units.Count != FormationGridMax)
        {
            D.Error("[FormationGameData] BattleFormation Data Error");
            return false;
        }

        if (type == BftDefault) CurrDefaultPos = units;
        if (type == BftDefense)
        {
            CurrDefensePos = units;
            defenseEdit?.RecordList(units);
        }

        if (type != ContextType) return true;

        FillCells(units);
        if (type == BftDefault)
        {
            foreach (var cell in OccupiedCells) HeroGameData.I.UpdateSoliderOwner(cell.id, isOwn: true);
            SaveFormation();
        }

        NotifyCellsChanged();
        return true;
    }

    /// <summary>
    /// Updates one cell in the server's last list, since the answers to moves and sales don't contain a new one. The board is filled from
    /// this list when it switches between attack and defence.
    /// </summary>
    void UpdateLastList(BattleformationTp type, int posId, long unit)
    {
        LastList(type)?[posId] = unit;
        if (type == BftDefense) defenseEdit?.RecordMove();
    }

    void NotifyCellsChanged()
    {
        GameLevelMgr.I.playerArmy?.UpdateSpriteAliveCount();
        OnFormationChanged?.Invoke();
        TerrainMgr.I.RefreshIdleFocus();
    }

    void FillCells(List<long> units)
    {
        foreach (var (cell, unit) in GetFormation().Zip(units)) FillCell(cell, unit);
        TerrainMgr.I.ShowLocks();
    }

    static void FillCell(TBaseArmyFormation cell, long unit)
    {
        cell.isUnLock = unit >= 0;
        TerrainMgr.I.SetAddEnable(cell.posId, unit == 0);
        if (unit <= 0)
            cell.ClearSoldiers();
        else if (unit != cell.id || cell.armyId == 0)
            cell.CreatNewActor(unit, cell.posId);
    }
}
