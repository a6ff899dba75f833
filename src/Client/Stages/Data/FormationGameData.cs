using static cspb.BattleformationTp;

namespace Dizi.Game.Data;

/// <summary>
/// The client's copy of the camp: the cells of the board, and the bag with the soldiers that aren't placed. The board shows either the
/// attack or the arena's defence. Some changes are shown before the server has confirmed them.
/// </summary>
public sealed partial class FormationGameData : SessionIns<FormationGameData>
{
    /// <summary>The heights of the cells' objects, by their rows.</summary>
    static readonly float[] rowHeights = [.27f, .30f, .33f, .36f, .39f, .41f, .44f];

    Dictionary<int, int> attackBag = [], defenseBag = [];
    int[] unlockValues = [];

    public event Action? OnFormationChanged, OnBagChanged;

    /// <summary>Fired when two cards in the bag have merged, with the army id of the result.</summary>
    public event Action<int>? OnBagComposed;

    /// <summary>Fired with the cell on which a unit from the bag has been placed, or a dragged soldier has merged.</summary>
    public event Action<int>? OnFormationDeploy, OnFormationComposed;

    /// <summary>Fired when a unit has moved from the board to the bag, with its cell and its id, or that of the merged soldier.</summary>
    public event Action<int, long>? OnFormationDismiss;

    /// <summary>Fired when a unit has been dragged from the first cell to the second without merging.</summary>
    public event Action<int, int>? OnFormationExchanged;

    public BattleformationTp ContextType { get; set; }

    /// <summary>The cells by position id; null before <see cref="GetFormation"/> creates them.</summary>
    public TBaseArmyFormation[]? Formation { get; private set; }

    /// <summary>Number of cards in the bag for each army id.</summary>
    public Dictionary<int, int> FormationBag => ContextType == BftDefault ? attackBag : defenseBag;

    public int FormationBagDefenseCount => defenseBag.Count;

    /// <summary>The cells as last confirmed by the server: the id of the unit, 0 if the cell is empty, or -1 if it is locked.</summary>
    public List<long>? CurrDefaultPos { get; private set; }

    /// <inheritdoc cref="CurrDefaultPos"/>
    public List<long>? CurrDefensePos { get; private set; }

    public int BagCapacity => 100;
    public int MaxSoldierLevel => MetaConfig.Army_MaxStar;
    public int FormationGridMax => ArmyConfig.PlayerArmyRowCellNum * ArmyConfig.PlayerArmyColCellNum;

    /// <summary>Number of cells on the board with soldiers, not counting heroes.</summary>
    public int SoldierCount => Soldiers.Count();

    /// <summary>Whether there are enough soldiers on the board for their positions to matter.</summary>
    public bool HasPlacementChoice => SoldierCount >= 4;

    /// <summary>Whether there is room for another soldier, on the board or in the camp.</summary>
    public bool HasRoom => HasFormationEmpty() || GetFormationBagSoldierCount() < BagCapacity;

    IEnumerable<TBaseArmyFormation> OccupiedCells => GetFormation().Where(cell => cell.armyId != 0);

    IEnumerable<TBaseArmyFormation> Soldiers => OccupiedCells.Where(cell => !cell.IsHero);

    /// <summary>Empties the board and requests its contents from the server.</summary>
    public void InitFormation()
    {
        foreach (var (posId, cell) in GetFormation().Index()) cell.ReConstruct(0, posId, isDeploy: true);
        unlockValues = [.. GetFormation().Select(cell => TableSet.Current.CellUnlockValue(RowOf(cell.posId), ColumnOf(cell.posId)))];
        attackBag = [];
        defenseBag = [];
        CurrDefaultPos = null;
        CurrDefensePos = null;
        ContextType = BftDefault;
        pendingMoves = 0;
        Subscribe();
        RequestInfo(BftDefault);
    }

    public void DisposeFormation()
    {
        foreach (var cell in Formation ?? []) cell.Dispose();
        Formation = null;
    }

    public TBaseArmyFormation[] GetFormation() =>
        Formation ??= [.. Enumerable.Range(0, FormationGridMax).Select(posId => new TBaseArmyFormation(0, posId, isDeploy: true))];

    public TBaseArmyFormation? GetMatrixByPosId(int posId) => GetFormation().ElementAtOrDefault(posId);
    public bool HasFormationEmpty() => GetFormation().Any(cell => cell is { isUnLock: true, armyId: 0 });

    /// <summary>Whether the camp has a soldier, and the board a free cell.</summary>
    public bool CanPlaceSoldier() => GetFormationBagSoldierCount() > 0 && HasFormationEmpty();

    public int GetFormationCount() => OccupiedCells.Count();
    public int GetFormationUnitCount() => OccupiedCells.Sum(cell => cell.soliderCount);
    public int GetFormationBagSoldierCount() => FormationBag.Values.Sum();
    public List<TBaseArmyFormation> GetHeroArmyListFormation() => [.. GetFormation().Where(cell => cell.IsHero)];
    public List<long> GetHeroIdListFormation() => GetHeroArmyListFormation().ConvertAll(cell => cell.id);
    public int GetHeroCountFormation() => GetFormation().Count(cell => cell.IsHero);
    public bool IsFormationHero(long heroId) => GetFormation().Any(cell => cell.IsHero && cell.id == heroId);
    public List<FormationData> GetFormationDataDefault() =>
        [.. GetFormation().Select(cell => new FormationData { PosId = cell.posId, ArmyId = cell.armyId })];

    /// <summary>Fills the list with an army id for every card of the bag.</summary>
    public void GetFormationBagSoldiers(List<int> soldiers)
    {
        soldiers.Clear();
        foreach (var (armyId, count) in FormationBag)
            soldiers.AddRange(Enumerable.Repeat(armyId, Math.Max(0, count)));
    }

    public long GetFormationSoldiersPower()
    {
        var points = TableSet.Current.SoldierPoints(LPlayer.I.GetMainCityLevel());
        return OccupiedCells.Sum(cell => cell.IsHero
            ? PlayerArmyData.SelfPlayer.GetHeroById(cell.id)?.LevelPower ?? 0
            : points.ElementAtOrDefault(cell.level - 1));
    }

    /// <summary>The height of a cell's object.</summary>
    public float GetFormationPos(int posId)
    {
        int row = RowOf(posId);
        return rowHeights[row > 0 && row < rowHeights.Length ? row : 0];
    }

    /// <summary>For each cell, the stage that has to be won to unlock it, or 10000 plus the era that unlocks it.</summary>
    public int[] GetFormationUnlockLv() => unlockValues;

    /// <summary>Returns the unlock value of the cells that will be unlocked next; 0 if all are unlocked.</summary>
    public int GetNextUnlockLv(int currLevel, int currEraLevel)
    {
        return unlockValues.Where(IsStillLocked).DefaultIfEmpty().Min();

        bool IsStillLocked(int value) => value < TerrainGridLevel.ChapterBaseCfgId
            ? value >= currLevel
            : value > currEraLevel + TerrainGridLevel.ChapterBaseCfgId;
    }

    /// <summary>Opens and locks the cells by stage and era, without waiting for the server.</summary>
    public void SyncFormationLock()
    {
        if (CurrDefaultPos is null) return;

        var progress = LevelGameData.I;
        foreach (var cell in Formation ?? [])
            cell.isUnLock = TableSet.Current.IsCellOpen(RowOf(cell.posId), ColumnOf(cell.posId), progress.CurrGameLevel, progress.CurrEra);
    }

    public void SaveFormation()
    {
        ServerGameData.I.UpdataFormationData(GetFormationDataDefault());
        GameLevelMgr.I.playerArmy?.SyncArmyFormation();
    }

    public void ClearFormationArmy(IEnumerable<TBaseArmyFormation> cells)
    {
        foreach (var cell in cells) cell.ClearSoldiers();
    }

    /// <summary>Fills the cells from the last list for that formation.</summary>
    public TBaseArmyFormation[] ResetFormationArmy(BattleformationTp formationType)
    {
        FillCells(LastList(formationType) ?? []);
        OnFormationChanged?.Invoke();
        TerrainMgr.I.RefreshIdleFocus();
        return GetFormation();
    }

    List<long>? LastList(BattleformationTp type) => type == BftDefense ? CurrDefensePos : CurrDefaultPos;

    static int RowOf(int posId) => posId / ArmyConfig.PlayerArmyColCellNum;
    static int ColumnOf(int posId) => posId % ArmyConfig.PlayerArmyColCellNum;
}
