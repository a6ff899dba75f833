namespace Dizi.Game.Data;

public enum RecallResult { Success, NothingToRecall, BagFull }

// Placing, moving, returning and selling units. The methods return immediately, and the server's answer completes the action.
public sealed partial class FormationGameData
{
    const int AnyEmptyCell = -1;

    /// <summary>The formation that the current screen shows.</summary>
    static BattleformationTp EditedType => InputHandleDataLocator.I.Current?.GetFormationType() ?? BattleformationTp.BftDefault;

    /// <summary>
    /// Places a soldier or hero from the bag on a cell, or merges them with a matching soldier there. Returns false if the cell is locked,
    /// or if the two match, but can't merge or <paramref name="disableCompose"/> is set.
    /// </summary>
    public bool BagToFormation(long bagId, int posId, bool disableCompose = false)
    {
        if (GetMatrixByPosId(posId) is not { isUnLock: true } cell) return false;

        bool merge = bagId == cell.armyId;
        if (merge && (disableCompose || !CanMergeArmyTruely(cell.armyId))) return false;

        Deploy(bagId, posId, merge);
        return true;
    }

    /// <summary>Places a soldier or hero from the bag on an empty cell, which the server chooses.</summary>
    public bool TryBagToFormationEmpty(long bagId)
    {
        if (!HasFormationEmpty()) return false;

        Deploy(bagId, AnyEmptyCell, merge: false);
        return true;
    }

    /// <summary>Moves a unit to the bag. If it is the last one, or the bag is full, tells the player and returns false.</summary>
    public bool FormationToBag(int posId)
    {
        if (GetMatrixByPosId(posId) is not { isUnLock: true } cell) return false;

        if (GetFormationCount() < 2)
        {
            ShowLastUnitRefusal();
            return false;
        }

        if (!HasRoomFor([cell]))
        {
            BoardFeedback.ShowRefusal(LocalizationMgr.Get("Army_Gain_tips_2"));
            return false;
        }

        dismissed[posId] = cell.id;
        cell.ClearSoldiers();
        GameAudio.PlayAudioInQ5R8(AudioID.BattlePrepareTroopsDrop);
        MessageMgr.Send(new FormationDismissReq { pos = posId, tp = EditedType });
        return true;
    }

    /// <summary>Moves a unit to an empty cell, or swaps two units.</summary>
    public bool ExchangeMatrixByPosId(int srcPosId, int dstPosId)
    {
        var cells = GetFormation();
        bool isAllowed = cells[srcPosId].isUnLock && cells[dstPosId].isUnLock;
        if (isAllowed) (cells[srcPosId], cells[dstPosId]) = (cells[dstPosId], cells[srcPosId]);

        cells[srcPosId].UpdateSoldiers(srcPosId);
        cells[dstPosId].UpdateSoldiers(dstPosId);
        if (!isAllowed) return false;

        // A soldier that is still flying to its cell is hidden until it arrives there. Show it now, since it has moved on.
        cells[srcPosId].SetActive(true);
        cells[dstPosId].SetActive(true);
        OnFormationExchanged?.Invoke(srcPosId, dstPosId);
        Move(srcPosId, dstPosId);
        return true;
    }

    /// <summary>Calls all units but one back to the bag.</summary>
    public RecallResult RecallFormationSoldiers()
    {
        TBaseArmyFormation[] leaving = [.. OccupiedCells.Skip(1)];
        if (leaving is []) return RecallResult.NothingToRecall;
        if (!HasRoomFor(leaving)) return RecallResult.BagFull;

        GameAudio.PlayAudioInQ5R8(AudioID.BattlePrepareTroopsDrop);
        MessageMgr.Send(new FormationRecallReq { tp = EditedType });
        return RecallResult.Success;
    }

    public void FormationRecyleSoldier(int posId) => MessageMgr.Send(new FormationRecycleReq { pos = posId });

    public void CampRecycleSoldier(int armyId) => MessageMgr.Send(new CampRecycleReq { ID = armyId });

    /// <summary>Heroes don't need any room in the bag, and neither do units from the arena's defence.</summary>
    bool HasRoomFor(TBaseArmyFormation[] leaving)
    {
        int soldiers = ContextType == BattleformationTp.BftDefault ? leaving.Count(cell => !cell.IsHero) : 0;
        return soldiers == 0 || GetFormationBagSoldierCount() + soldiers <= BagCapacity;
    }

    internal static void ShowLastUnitRefusal() => BoardFeedback.ShowRefusal(LocalizationMgr.Get("ui_toast_none"));

    static void Deploy(long bagId, int posId, bool merge)
    {
        if (merge)
            AudioMgr.Instance.PlaySound(GameAudioID.compound_succeend);
        else
            GameAudio.PlayAudioInQ5R8(AudioID.BattlePrepareTroopsDrop);
        MessageMgr.Send(new FormationDeployReq { ID = bagId, pos = posId, merge = merge, tp = EditedType });
    }
}
