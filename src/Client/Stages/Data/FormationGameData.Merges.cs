namespace Dizi.Game.Data;

public enum BagMergeResult { Success, LevelLimit, TypeLimit, NotEnoughSoldier }

// Two matching soldiers merge into one with the next army id. There is a maximum level, and high levels also require a certain era.
public sealed partial class FormationGameData
{
    /// <summary>Whether level and era allow the merge; if not, the player is told why.</summary>
    public bool CanMergeArmyTruely(int armyId)
    {
        int level = LevelOf(armyId);
        if (CanMergeLevel(level)) return true;

        BoardFeedback.ShowRefusal(level >= MaxSoldierLevel
            ? LocalizationMgr.Get("ErrCodeHeroStarMax")
            : LocalizationMgr.Format("Age_UnlockTips_ArmyStar", CChapterReward.EraName(EraFor(level)), level + 1));
        return false;
    }

    /// <summary>Merges two cells. The caller must already have checked that they match and that the merge is allowed.</summary>
    public bool SynthesisMatrix(int srcPos, int dstPos)
    {
        if (srcPos == dstPos) return false;

        var cells = GetFormation();
        int merged = cells[srcPos].armyId + 1;
        cells[srcPos].ClearSoldiers();
        cells[dstPos].CreatNewActor(merged, dstPos);
        Move(srcPos, dstPos);
        return true;
    }

    /// <summary>Merges a soldier on the board with a matching one in the bag.</summary>
    public BagMergeResult FormationToBagMerge(int posId, int bagId)
    {
        if (GetFormationCount() < 2) return BagMergeResult.NotEnoughSoldier;
        if (GetMatrixByPosId(posId) is not { isUnLock: true } cell || cell.armyId != bagId) return BagMergeResult.TypeLimit;
        if (LevelOf(bagId) >= MaxSoldierLevel) return BagMergeResult.LevelLimit;

        dismissed[posId] = bagId + 1;
        AudioMgr.Instance.PlaySound(GameAudioID.compound_succeend);
        MessageMgr.Send(new FormationDismissReq { pos = posId, ID = bagId, merge = true, tp = EditedType });
        return BagMergeResult.Success;
    }

    public void MergeInBag(int bagId)
    {
        if (FormationBag.GetValueOrDefault(bagId) > 1 && CanMergeArmyTruely(bagId))
            MessageMgr.Send(new CampComposeReq { ID = bagId });
    }

    /// <summary>Whether the bag and the board contain a pair of this soldier that can merge, now or in a later era.</summary>
    public bool CanMerge(int soldierId) =>
        LevelOf(soldierId) < MaxSoldierLevel
            && FormationBag.GetValueOrDefault(soldierId) + EnumerateMergeableArmies(soldierId).Count() >= 2;

    /// <summary>
    /// Whether the bag and the board contain a pair that can be merged now. Also returns the latest era that any of the other pairs
    /// require, and the level that this pair would reach; 0 if no pair requires a later era.
    /// </summary>
    public bool CanMergeAuto(out int needEra, out int needSoldierLv)
    {
        int[] levels =
        [
            .. CountCards()
                .Where(card => card.Value >= 2)
                .Select(card => LevelOf(card.Key))
                .Where(level => level < MaxSoldierLevel),
        ];
        int waitingLevel = levels.Where(level => !IsEraReached(level)).DefaultIfEmpty().MaxBy(EraFor);
        needEra = waitingLevel == 0 ? 0 : EraFor(waitingLevel);
        needSoldierLv = waitingLevel == 0 ? 0 : waitingLevel + 1;
        return levels.Any(IsEraReached);
    }

    /// <summary>Returns the number of merges until there is no pair left that can be merged.</summary>
    public int CountMerges()
    {
        var cards = CountCards();
        int merges = 0;
        for (int pair = NextPair(); pair > 0; pair = NextPair())
        {
            cards[pair] -= 2;
            cards[pair + 1] = cards.GetValueOrDefault(pair + 1) + 1;
            merges++;
        }

        return merges;

        int NextPair() => cards.FirstOrDefault(card => card.Value >= 2 && CanMergeLevel(LevelOf(card.Key))).Key;
    }

    /// <summary>Whether a new soldier of this kind and level could immediately be merged with one on the board or in the camp.</summary>
    public bool HasPartnerFor(int armyId) =>
        CanMergeLevel(LevelOf(armyId)) && (Soldiers.Any(cell => cell.armyId == armyId) || FormationBag.GetValueOrDefault(armyId) > 0);

    /// <summary>Returns how many soldiers of this kind the player has, whatever their level.</summary>
    public int CountOfKind(CArmy army)
    {
        int onBoard = Soldiers.Count(cell => cell.cfg!.ArmyType == army.ArmyType);
        int inBag = FormationBag.Where(card => CH<CArmy>.I(card.Key)?.ArmyType == army.ArmyType).Sum(card => card.Value);
        return onBoard + inBag;
    }

    /// <summary>Whether soldiers may merge, or one in the camp is of a higher level than one on the board.</summary>
    public bool CanStrengthenFromCamp()
    {
        if (CanMergeAuto(out _, out _)) return true;

        int bestInCamp = FormationBag.Keys.Select(LevelOf).DefaultIfEmpty().Max();
        int lowestOnBoard = Soldiers.Select(cell => LevelOf(cell.armyId)).DefaultIfEmpty(MaxSoldierLevel).Min();
        return bestInCamp > lowestOnBoard;
    }

    public bool CanMergeFormationSolider() => GetMergeFormationSolider(out _, out _);

    /// <summary>Returns the first pair of matching cells, even if the player has yet to reach the era to merge it.</summary>
    public bool GetMergeFormationSolider(out int a, out int b)
    {
        (a, b) = Pairs(OccupiedCells).FirstOrDefault();
        return a != b;
    }

    /// <summary>Appends pairs of visible cells that may merge now, one pair for each army id, until the list is that long.</summary>
    public void FillIdleFocusMergeList(List<int> posList, int maxCount)
    {
        foreach (var (first, second) in IdleFocusPairs())
        {
            posList.AddRange(first, second);
            if (posList.Count >= maxCount) return;
        }
    }

    /// <summary>Returns the unlocked cells that this soldier could merge with, whatever the era.</summary>
    public IEnumerable<TBaseArmyFormation> EnumerateMergeableArmies(int armyId, int excludePosId = -1)
    {
        if (CH<CArmy>.I(armyId) is not { } row)
        {
            D.Error($"获取可合成士兵{armyId}异常");
            return [];
        }

        return row.Quality < MaxSoldierLevel
            ? OccupiedCells.Where(cell => cell.isUnLock && cell.armyId == armyId && cell.posId != excludePosId)
            : [];
    }

    public void FindMergeablePosIds(int armyId, int excludePosId, List<int> posIds) =>
        posIds.AddRange(EnumerateMergeableArmies(armyId, excludePosId).Select(cell => cell.posId));

    public void GetMergeableArmies(int armyId, int excludePosId, List<TBaseArmyFormation> armies) =>
        armies.AddRange(EnumerateMergeableArmies(armyId, excludePosId));

    bool CanMergeLevel(int level) => level < MaxSoldierLevel && IsEraReached(level);

    /// <summary>How many soldiers there are of each army id, in the bag and on the board.</summary>
    Dictionary<int, int> CountCards()
    {
        var cards = new Dictionary<int, int>(FormationBag);
        foreach (var cell in Soldiers) cards[cell.armyId] = cards.GetValueOrDefault(cell.armyId) + 1;
        return cards;
    }

    IEnumerable<(int First, int Second)> IdleFocusPairs() =>
        Pairs(OccupiedCells.Where(cell => !cell.IsHidden)).Where(pair => IsEraReached(GetFormation()[pair.First].level));

    /// <summary>Returns the first two matching cells of each army id below the maximum level, ordered by the second cell.</summary>
    IEnumerable<(int First, int Second)> Pairs(IEnumerable<TBaseArmyFormation> cells) => cells
        .Where(cell => cell.level < MaxSoldierLevel)
        .GroupBy(cell => cell.id, cell => cell.posId)
        .Where(same => same.Count() >= 2)
        .Select(same => (First: same.First(), Second: same.ElementAt(1)))
        .OrderBy(pair => pair.Second);

    static int LevelOf(int armyId) => TableSet.Current.Get<CArmy>(armyId).Quality;
    static int EraFor(int level) => TableSet.Current.EraToMerge(level);
    static bool IsEraReached(int level) => LevelGameData.I.CurrEra >= EraFor(level);
}
