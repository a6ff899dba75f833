using static cspb.BattleformationTp;

namespace Dizi.Game.Data;

/// <summary>
/// The client's copy of the camp: the cells of the board and the bag of soldiers who wait. It shows the attack or the arena's defence.
/// Some changes show at once, but the server's lists have the last word.
/// </summary>
public sealed partial class FormationGameData : SessionIns<FormationGameData>
{
    /// <summary>The heights of the cells' objects, by their rows.</summary>
    static readonly float[] rowHeights = [.27f, .30f, .33f, .36f, .39f, .41f, .44f];

    Dictionary<int, int> attackBag = [], defenseBag = [];
    int[] unlockValues = [];

    public event Action? OnFormationChanged, OnBagChanged;

    /// <summary>Fired when two cards of the bag have become one, with its army id.</summary>
    public event Action<int>? OnBagComposed;

    /// <summary>Fired when somebody has been placed, or has merged, with the cell.</summary>
    public event Action<int>? OnFormationDeploy, OnFormationComposed;

    /// <summary>Fired when a unit has gone from its cell into the bag, with both.</summary>
    public event Action<int, long>? OnFormationDismiss;

    /// <summary>Fired when a unit has been dragged from the first cell to the second.</summary>
    public event Action<int, int>? OnFormationExchanged;

    public BattleformationTp ContextType { get; set; }

    /// <summary>The cells by position id; null until they are first needed.</summary>
    public TBaseArmyFormation[]? Formation { get; private set; }

    /// <summary>How many cards of each army id wait.</summary>
    public Dictionary<int, int> FormationBag => ContextType == BftDefault ? attackBag : defenseBag;

    public int FormationBagDefenseCount => defenseBag.Count;

    /// <summary>The server's last list: a unit, 0 for an empty cell, -1 for a locked one.</summary>
    public List<long>? CurrDefaultPos { get; private set; }

    /// <inheritdoc cref="CurrDefaultPos"/>
    public List<long>? CurrDefensePos { get; private set; }

    public int BagCapacity => 100;
    public int MaxSoldierLevel => MetaConfig.Army_MaxStar;
    public int FormationGridMax => ArmyConfig.PlayerArmyRowCellNum * ArmyConfig.PlayerArmyColCellNum;

    /// <summary>How many cells soldiers hold on the board.</summary>
    public int SoldierCount => Soldiers.Count();

    /// <summary>Enough soldiers stand on the board for it to matter who stands where.</summary>
    public bool HasChoiceOfPlaces => SoldierCount >= 4;

    /// <summary>One more soldier has a place, on the board or in the camp.</summary>
    public bool HasRoom => HasFormationEmpty() || GetFormationBagSoldierCount() < BagCapacity;

    IEnumerable<TBaseArmyFormation> Taken => GetFormation().Where(cell => cell.armyId != 0);

    IEnumerable<TBaseArmyFormation> Soldiers => Taken.Where(cell => !cell.IsHero);

    /// <summary>Empties the board and asks the server for it.</summary>
    public void InitFormation()
    {
        foreach (var (posId, cell) in GetFormation().Index()) cell.ReConstruct(0, posId, isDeploy: true);
        unlockValues = [.. GetFormation().Select(cell => TableSet.Current.CellUnlockValue(RowOf(cell.posId), ColumnOf(cell.posId)))];
        attackBag = [];
        defenseBag = [];
        CurrDefaultPos = null;
        CurrDefensePos = null;
        ContextType = BftDefault;
        movesUnderWay = 0;
        Listen();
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

    /// <summary>A soldier waits in the camp while a cell is free.</summary>
    public bool CanPlaceSoldier() => GetFormationBagSoldierCount() > 0 && HasFormationEmpty();

    public int GetFormationCount() => Taken.Count();
    public int GetFormationUnitCount() => Taken.Sum(cell => cell.soliderCount);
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
        return Taken.Sum(cell => cell.IsHero
            ? PlayerArmyData.SelfPlayer.GetHeroById(cell.id)?.LevelPower ?? 0
            : points.ElementAtOrDefault(cell.level - 1));
    }

    /// <summary>The height of a cell's object.</summary>
    public float GetFormationPos(int posId)
    {
        int row = RowOf(posId);
        return rowHeights[row > 0 && row < rowHeights.Length ? row : 0];
    }

    /// <summary>The stage after which each cell opens, or 10000 plus the era in which it does.</summary>
    public int[] GetFormationUnlockLv() => unlockValues;

    /// <summary>The unlock value of the cells that open next; 0 when all are open.</summary>
    public int GetNextUnlockLv(int currLevel, int currEraLevel)
    {
        return unlockValues.Where(IsToCome).DefaultIfEmpty().Min();

        bool IsToCome(int value) => value < TerrainGridLevel.ChapterBaseCfgId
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

    /// <summary>Fills the cells from what is known of that formation.</summary>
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
