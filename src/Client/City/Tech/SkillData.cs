using Game.Fight.Skill;

namespace Game.Data;

/// <summary>One skill of a soldier type.</summary>
public sealed class SkillData
{
    const int Unlocked = 2;

    public SkillData(Technology record) => SetSkill(record);

    public Technology Skill { get; private set; } = null!;

    /// <summary>True from when the skill is unlocked until its next update.</summary>
    public bool IsNew { get; set; }

    public int SoldierType => Skill.type / 10;
    public int Quality => Skill.type % 10;
    public CR8Skill? Meta => CH<CR8Skill>.I(Skill.cfgID);
    public bool IsLocked => Skill.state != Unlocked && Skill.level < 2;
    public bool IsOpen => Meta?.Open == 1;
    public int Power => Meta is { } row ? CR8Skill.GetPower(row.Id, row, Skill.level) : 0;

    /// <summary>The skill's value, expressed in soldier levels.</summary>
    public float CurrSoldierLevel => GainPerLevel * Skill.level;

    public bool IsCanUpgradeOrUnlock
    {
        get
        {
            if (Meta is not { } row || Skill.level >= LSkill.I.GetMainCityLevel()) return false;

            bool canPay = PlayerAssetsMgr.I.HaveAssets(row.UpgradeCost) == "";
            return canPay && SkillUtils.CanUpgradeSkillByConfig(row) == 0;
        }
    }

    internal float GainPerLevel => Meta is { } row ? SkillUtils.GetSkillUpGradeFac(row) : 0;

    public void SetSkill(Technology t) => SetData(t, isNew: false);

    public void SetData(Technology t, bool isNew)
    {
        Skill = t;
        IsNew = isNew;
        Unknown.RowOrReport<CR8Skill>(t.cfgID);
    }
}

/// <summary>Sorts skills by the gain from their next level and then by quality, both in descending order.</summary>
public sealed class SkillDataComparer : IComparer<SkillData>
{
    public int Compare(SkillData? x, SkillData? y) => (y?.GainPerLevel, y?.Meta?.Quality).CompareTo((x?.GainPerLevel, x?.Meta?.Quality));
}
