namespace Logic;

/// <summary>A number of soldiers of one type, whose row must exist. The initial number is at least 1.</summary>
public sealed class SoldierData(long count, int configID)
{
    readonly CSoldier cfg = TableSet.Current.Get<CSoldier>(configID);

    public long Count { get; set => field = Math.Max(value, 0); } = Math.Max(count, 1);
    public int ID => cfg.Id;
    public int Category => cfg.Category;
    public string Name => LocalizationMgr.Get(cfg.Name);
    public string Desc => LocalizationMgr.Get(cfg.LCDescTxt());
    public int Lv => cfg.Lvl;
    public int ShowLv => cfg.DisplayLvl;
    public int DisplayKey => cfg.DisplayKey;
    public int SortOrder => cfg.DisplayOrder;
    public int HospitalOrder => cfg.HospitalPriority;
    public float MarchSpeed => cfg.Speed;
    public int OilConsumePerHour => 0;

    public bool CanLvUp() => true;
    public COpArgs_sissi? GetTrainRequirement() => cfg.TrainRequirement;
    public List<CValTypId_isi> GetStatus() => cfg.Status;
    public CValTyp_fs GetSoldierStat(int index) => cfg.SoldierStat[index];
}
