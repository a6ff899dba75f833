namespace Logic;

/// <summary>The active buffs. May include expired ones. Percentages are in hundredths of a percent: 10000 is 100%.</summary>
public sealed partial class BuffMgr : SessionIns<BuffMgr>
{
    /// <summary>Stands for any id.</summary>
    public const long Any = -1;

    internal const string Percent = "percent";

    readonly OrderedDictionary<long, Buff> buffList = [];
    Dictionary<int, List<int>> buffPropertyToCategory = [];

    /// <summary>Buffs with a limited duration.</summary>
    public IEnumerable<Buff> TimedBuffs => buffList.Values.Where(buff => buff.durationMs > 0);

    public void Init()
    {
        buffList.Clear();
        buffPropertyToCategory.Clear();
        MessageMgr.RegisterMsg<BuffNtf>(this, OnChanged);
        MessageMgr.RegisterMsg<BuffListAck>(this, OnCategories);
        MessageMgr.RegisterMsg<BuffDeleteNtf>(this, OnEnded);
    }

    public void GetBuff() => MessageMgr.Send(new BuffListReq { categories = CH<CBuffCategory>.RawList().ConvertAll(row => row.Id) });

    public Buff? FindBuffByToID(int cfgID, long toID, long fromID = Any) =>
        buffList.Values.FirstOrDefault(buff => buff.cfgID == cfgID && buff.toID == toID && (fromID == Any || buff.fromID == fromID));

    public BuffInfo ComputeBuffCategoryInfo(int categoryID, long toID = Any)
    {
        var ofReceiver = buffList.Values.Where(buff => toID == Any || buff.toID == toID);
        var ofCategory = ofReceiver.Where(buff => CH<CBuff>.I(buff.cfgID)?.Category == categoryID);
        return new(categoryID, ofCategory.Sum(buff => buff.value));
    }

    /// <summary>The sums of the categories that act on a property; null if none is known.</summary>
    public List<BuffInfo>? GetBuffCategoryByAttr(BuffProperty buffProp, long toID = Any) =>
        buffPropertyToCategory.GetValueOrDefault((int)buffProp)?.ConvertAll(category => ComputeBuffCategoryInfo(category, toID));

    /// <summary>A value with the buffs on its property applied.</summary>
    public float GetAttrResult(BuffProperty buffProp, double baseValue) =>
        GetBuffCategoryByAttr(buffProp) is { } sums ? BuffPropertyComputer.Compute(buffProp, sums, baseValue) : (float)baseValue;

    public static bool IsBuffCategoryContainDisplayLabel(CBuffCategory category, string label) => category.DisplayLabels.Contains(label);

    /// <summary>In display order.</summary>
    public List<CBuffCategory> GetBuffCategoriesByDisplayLabel(string label) =>
        [.. CH<CBuffCategory>.RawList().Where(row => IsBuffCategoryContainDisplayLabel(row, label)).OrderBy(row => row.DisplayOrder)];

    public List<BuffDataInfo> GetBuffCategoryStatisticByDisplayLabel(string label) =>
        GetBuffCategoriesByDisplayLabel(label)
            .ConvertAll(row => new BuffDataInfo(row.Id, ComputeBuffCategoryInfo(row.Id).value, row.ValFormat));

    public long GetCfgTotalPowerVal(IEnumerable<CValTypId_isi> status) =>
        status.Where(entry => entry.Typ == StatusType.Power).Sum(entry => (long)entry.Val);

    void OnChanged(BuffNtf notice)
    {
        foreach (var buff in notice.buffs)
        {
            Unknown.RowOrReport<CBuff>(buff.cfgID);
            buffList[buff.ID] = buff;
        }

        EventMgr.FireEvent(TEventType.UpdateBuffNtf, notice.buffs);
    }

    void OnEnded(BuffDeleteNtf notice)
    {
        foreach (long id in notice.ids) buffList.Remove(id);
        EventMgr.FireEvent(TEventType.UpdateBuffDeleteNtf, notice.ids);
    }

    void OnCategories(BuffListAck answer) => buffPropertyToCategory = (
        from entry in answer.BuffMapProperty.DistinctBy(entry => entry.Category)
        from property in entry.Properties
        group entry.Category by property).ToDictionary(categories => categories.Key, categories => categories.ToList());

    /// <param name="value">The sum of the category's buffs.</param>
    public sealed record BuffInfo(int category, int value);

    /// <param name="cfgID">The category's id.</param>
    public sealed record BuffDataInfo(int cfgID, int val, CTypPrecision_si? valFormat)
    {
        public string DisplayValue =>
            valFormat?.Typ == Percent ? (val / 100.0).ToString($"F{valFormat.Precision}") + "%" : $"{val}";
    }

    public sealed record BuffDisplaySortInfo(Buff info, int displayOrder);
}
