namespace Game.Data;

public sealed partial class HeroData
{
    Dictionary<int, HeroSkillData> skills = [];
    CR8Hero? skillsRow;

    /// <summary>The skills by id. They keep their cooldowns when the hero gains a star.</summary>
    public Dictionary<int, HeroSkillData> HeroSkillDatas
    {
        get
        {
            if (HeroCfg == null || skillsRow == HeroCfg) return skills;

            skillsRow = HeroCfg;
            skills = HeroCfg.SkillUnlock.Where(id => id > 0).Distinct().ToDictionary(id => id, GetOrCreateSkill);
            return skills;

            HeroSkillData GetOrCreateSkill(int id) => skills.GetValueOrDefault(id) ?? new() { id = id, Active = id == SkillId };
        }
    }

    /// <summary>The id of the active skill.</summary>
    public int SkillId => HeroCfg?.ActiveSkill ?? 0;

    public int SkillLevel => CH<CR8HeroLv>.I(Level)?.SkillLevel is [var level, ..] ? level : 1;

    /// <summary>When the active skill was last used, in milliseconds of server time; 0 for never or after a reset.</summary>
    public long SkillTime => HeroSkillDatas.GetValueOrDefault(SkillId)?.ResetTime ?? 0;

    public bool InSkillCD
    {
        get
        {
            if (SkillTime <= 0 || GetSkillCfg() is not { Cd: >= 1 } skill) return false;

            long secondsSince = (GameTime.Time - SkillTime) / 1000;
            return secondsSince < (int)skill.Cd;
        }
    }

    public CR8Skill? GetSkillCfg() => SkillId > 0 ? CH<CR8Skill>.I(SkillId) : null;

    public bool MaxSkillLevel() => HeroSkillDatas.Values.All(skill => skill.MaxLevel(out _));

    public void UpdateSkillTime(int skillId, long time) => HeroSkillDatas.GetValueOrDefault(skillId)?.ResetTime = time;

    public void SetHeroSkill(IReadOnlyDictionary<int, long> lastUses)
    {
        foreach (var (skillId, time) in lastUses) UpdateSkillTime(skillId, time);
    }

    public void SetHeroSkill(HeroData other)
    {
        foreach (var (id, theirs) in other.HeroSkillDatas)
        {
            if (HeroSkillDatas.TryGetValue(id, out var own))
            {
                own.ResetTime = theirs.ResetTime;
                own.level = theirs.level;
            }
        }
    }

    public sealed class HeroSkillData
    {
        public int id;
        public bool Active;
        public int level;

        /// <summary>The last use, in milliseconds of server time; 0 for never or after a reset.</summary>
        public long ResetTime;

        public bool MaxLevel(out int maxLevel)
        {
            maxLevel = CH<CR8SkillUpgrade>.RawList()
                .Where(row => row.SkillId == id)
                .Select(row => row.Level)
                .DefaultIfEmpty()
                .Max();
            return level >= maxLevel;
        }
    }
}
