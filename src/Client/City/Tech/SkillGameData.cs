using Game.Level;

namespace Game.Data;

/// <summary>
/// The technologies with the soldier levels that they allow. Also stores soldier skills that can be upgraded, but there are none: the
/// server doesn't send any, and no skill has a price in the tables.
/// </summary>
public sealed class SkillGameData : SessionIns<SkillGameData>
{
    readonly Dictionary<int, TechData> techs = [];
    readonly SortedDictionary<int, SkillData> skills = [];
    Dictionary<int, int>? skillCostMap;

    /// <summary>Whether the server's list has arrived.</summary>
    public bool IsInited { get; private set; }

    /// <summary>The technologies by type. Until the server's list has arrived, they are all locked and at their highest level.</summary>
    public Dictionary<int, TechData> MTechs
    {
        get
        {
            if (techs.Count > 0) return techs;

            foreach (var row in CH<CR8Tech>.RawList())
            {
                techs.TryAdd(row.Type, new TechData(row.Type));
                techs[row.Type].AddData(row);
            }

            return techs;
        }
    }

    /// <summary>The level up to which the castle trains soldiers.</summary>
    public int MaxTrainingLevel => Math.Max(1, MTechs.GetValueOrDefault(TechType.Castle)?.TrainLv ?? 1);

    int CastleLevel => MTechs.GetValueOrDefault(TechType.Castle)?.Level ?? 0;

    /// <summary>Stores the complete list from the server.</summary>
    public void SetSkillData(List<Technology> records)
    {
        int before = IsInited ? CastleLevel : int.MaxValue;
        SetOwnTechs(records);
        IsInited = true;
        if (CastleLevel > before) OnCastleUpgraded();
    }

    public void SetOwnTechs(List<Technology> records)
    {
        foreach (var record in records) MTechs.GetValueOrDefault(record.type)?.Take(record);
    }

    public TechData? UpdateTechLevel(Technology? t)
    {
        if (t == null || !MTechs.TryGetValue(t.type, out var tech)) return null;

        bool castleRose = t.type == TechType.Castle && t.level > tech.Level;
        tech.Take(t);
        if (castleRose) OnCastleUpgraded();
        EventMgr.FireEvent(TEventType.RefreshTech);
        return tech;
    }

    /// <summary>Stores a soldier skill. Replaces the previous record of the same type.</summary>
    public SkillData? UpdateSkillLevel(Technology? t)
    {
        if (t == null) return null;

        var skill = new SkillData(t);
        skills[t.type] = skill;
        return skill;
    }

    /// <summary>The skills of a type of soldiers, in ascending order of quality.</summary>
    public List<SkillData> GetSkillsByType(int type) => [.. skills.Values.Where(skill => skill.SoldierType == type)];

    public SkillData? GetEquipedSkill(int type) => GetSkillsByType(type).Find(skill => skill.Skill.isEquipped);

    public SkillData? GetSkillByCate(int cate, int quality) =>
        skills.Values.FirstOrDefault(skill => skill.Meta is { } row && row.Category == cate && row.Quality == quality);

    /// <summary>Maps each item to the first skill whose upgrade it pays for.</summary>
    public void InitSkillCostMap()
    {
        skillCostMap = [];
        foreach (var row in CH<CR8Skill>.RawList())
            if (row.UpgradeCost is [var item, ..]) skillCostMap.TryAdd(item.Id, row.Id);
    }

    /// <summary>The player's skill whose upgrade is paid for with the item.</summary>
    public SkillData? GetSkillDataByCostItemID(int itemId)
    {
        if (skillCostMap == null) InitSkillCostMap();
        if (!skillCostMap!.TryGetValue(itemId, out int rowId)) return null;

        return skills.Values.FirstOrDefault(skill => skill.Skill.cfgID == rowId);
    }

    public CR8Skill? GetSkillCfgByItemId(int itemId) => GetSkillDataByCostItemID(itemId)?.Meta;

    public int GetSkillLevel(int itemId) => GetSkillDataByCostItemID(itemId)?.Skill.level ?? 0;

    public int GetSkillQuality(int itemId) => GetSkillCfgByItemId(itemId)?.Quality ?? 0;

    /// <summary>The player's amount of the asset that the skill's upgrade costs.</summary>
    public long GetCurSkillItem(int itemId) => CostOf(itemId) is { } cost ? PlayerAssetsMgr.I.GetAssetCountByTypID(cost.Typ, cost.Id) : 0;

    public int GetSkillLevelCost(int itemId) => CostOf(itemId)?.Val ?? 0;

    public int GetSkillDiatanceType(int skillId) => CH<CR8Skill>.I(skillId)?.DistanceType ?? 0;

    CValTypId_isi? CostOf(int itemId) => GetSkillCfgByItemId(itemId)?.UpgradeCost.FirstOrDefault();

    static void OnCastleUpgraded()
    {
        GameLevelManager.I.Soldier?.RefreshAllTrainSoldier();
        EventMgr.FireEvent(TEventType.MainCitySkillLevelUp);
        GameLevelManager.I.Soldier?.RefreshAllComposeSoldier();
    }
}
