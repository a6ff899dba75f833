namespace Dizi.Game.Data;

public enum RecallResult { Success, NothingToRecall, BagFull }

// What the player does with board and bag, merges aside. Each returns at once; the server's answer completes it.
public sealed partial class FormationGameData
{
    const int AnyEmptyCell = -1;

    /// <summary>The formation of the screen that is open.</summary>
    static BattleformationTp EditedType => InputHandleDataLocator.I.Current?.GetFormationType() ?? BattleformationTp.BftDefault;

    /// <summary>Places a card or hero from the bag. On an equal soldier it merges, unless that is ruled out.</summary>
    public bool BagToFormation(long bagId, int posId, bool disableCompose = false)
    {
        if (GetMatrixByPosId(posId) is not { isUnLock: true } cell) return false;

        bool merge = bagId == cell.armyId;
        if (merge && (disableCompose || !CanMergeArmyTruely(cell.armyId))) return false;

        Deploy(bagId, posId, merge);
        return true;
    }

    /// <summary>Lets the server pick the cell.</summary>
    public bool TryBagToFormationEmpty(long bagId)
    {
        if (!HasFormationEmpty()) return false;

        Deploy(bagId, AnyEmptyCell, merge: false);
        return true;
    }

    /// <summary>The last unit stays, and a full bag takes none; the player is told so.</summary>
    public bool FormationToBag(int posId)
    {
        if (GetMatrixByPosId(posId) is not { isUnLock: true } cell) return false;

        if (GetFormationCount() < 2)
        {
            TellThatOneMustStay();
            return false;
        }

        if (!HasRoomFor([cell]))
        {
            BoardFeedback.Refuse(LocalizationMgr.Get("Army_Gain_tips_2"));
            return false;
        }

        dismissed[posId] = cell.id;
        cell.ClearSoldiers();
        GameAudio.PlayAudioInQ5R8(AudioID.BattlePrepareTroopsDrop);
        MessageMgr.Send(new FormationDismissReq { pos = posId, tp = EditedType });
        return true;
    }

    /// <summary>Moves a unit to an empty cell, or lets two change places.</summary>
    public bool ExchangeMatrixByPosId(int srcPosId, int dstPosId)
    {
        var cells = GetFormation();
        bool isAllowed = cells[srcPosId].isUnLock && cells[dstPosId].isUnLock;
        if (isAllowed) (cells[srcPosId], cells[dstPosId]) = (cells[dstPosId], cells[srcPosId]);

        cells[srcPosId].UpdateSoldiers(srcPosId);
        cells[dstPosId].UpdateSoldiers(dstPosId);
        if (!isAllowed) return false;

        // A soldier that is still flying in would be awaited in its old cell.
        cells[srcPosId].SetActive(true);
        cells[dstPosId].SetActive(true);
        OnFormationExchanged?.Invoke(srcPosId, dstPosId);
        Move(srcPosId, dstPosId);
        return true;
    }

    /// <summary>Calls all units but one back to the bag.</summary>
    public RecallResult RecallFormationSoldiers()
    {
        TBaseArmyFormation[] leaving = [.. Taken.Skip(1)];
        if (leaving is []) return RecallResult.NothingToRecall;
        if (!HasRoomFor(leaving)) return RecallResult.BagFull;

        GameAudio.PlayAudioInQ5R8(AudioID.BattlePrepareTroopsDrop);
        MessageMgr.Send(new FormationRecallReq { tp = EditedType });
        return RecallResult.Success;
    }

    public void FormationRecyleSoldier(int posId) => MessageMgr.Send(new FormationRecycleReq { pos = posId });

    public void CampRecycleSoldier(int armyId) => MessageMgr.Send(new CampRecycleReq { ID = armyId });

    /// <summary>Heroes need no place in the bag, and neither does anybody who leaves the arena's defence.</summary>
    bool HasRoomFor(TBaseArmyFormation[] leaving)
    {
        int soldiers = ContextType == BattleformationTp.BftDefault ? leaving.Count(cell => !cell.IsHero) : 0;
        return soldiers == 0 || GetFormationBagSoldierCount() + soldiers <= BagCapacity;
    }

    internal static void TellThatOneMustStay() => BoardFeedback.Refuse(LocalizationMgr.Get("ui_toast_none"));

    static void Deploy(long bagId, int posId, bool merge)
    {
        if (merge)
            AudioMgr.Instance.PlaySound(GameAudioID.compound_succeend);
        else
            GameAudio.PlayAudioInQ5R8(AudioID.BattlePrepareTroopsDrop);
        MessageMgr.Send(new FormationDeployReq { ID = bagId, pos = posId, merge = merge, tp = EditedType });
    }
}
