namespace Dizi.Game.Sprite;

/// <summary>
/// Manages the timing of a hero's skill. The player's button or the automatic mode requests it with <see cref="ReadyAttack"/>. The hero's
/// AI then performs it, and calls <see cref="UseSkillAction"/>. All times are in seconds of game time.
/// </summary>
public sealed class SpriteHeroSkillData
{
    /// <summary>When the skill was last used, or when the fight started.</summary>
    double coolDownStart;
    double skillEndTime;
    bool isRequested;
    bool hasBeenUsed;

    public SpriteHeroSkillData(long heroId, int baseSkillId, int skillLevel, int startCdMs, int skillCdMs)
    {
        if (skillLevel < 1)
        {
            Log.Error($"英雄技能等级获取错误 skillId={baseSkillId} level={skillLevel}");
            skillLevel = 1;
        }

        HeroID = heroId;
        SkillID = baseSkillId + skillLevel;
        StartCD = startCdMs / 1000f;
        SkillCD = skillCdMs / 1000f;
        SkillAni = CH<CArmySkill>.I(SkillID)?.Ani ?? "";
    }

    public long HeroID { get; }
    public int SkillID { get; }
    public string SkillAni { get; }

    /// <summary>Cool-down before the first use in a fight.</summary>
    public float StartCD { get; }
    public float SkillCD { get; }
    public bool AutoPlay { get; set; }

    float CoolDown => hasBeenUsed ? SkillCD : StartCD;

    /// <summary>Returns null if the row has no hero skill.</summary>
    public static SpriteHeroSkillData? CreateSpriteHeroSkillData(long heroId, CArmy army, int skillLevel) =>
        army.HeroSkill < 1 ? null : new(heroId, army.HeroSkill, skillLevel, army.StartCd, army.SkillCd);

    /// <summary>Starts the first cool-down of a fight.</summary>
    public void Reset()
    {
        isRequested = false;
        hasBeenUsed = false;
        coolDownStart = Clock.ExactTime;
        skillEndTime = 0;
    }

    /// <summary>Returns the start and the duration of the current cool-down.</summary>
    public (float Start, float Total) GetSkillTime() => ((float)coolDownStart, CoolDown);

    /// <summary>Requests the skill. Returns false if it is cooling down, has already been requested, or is being performed.</summary>
    public bool ReadyAttack()
    {
        if (InSuperArmor() || !Clock.HasReached(coolDownStart + CoolDown)) return false;

        isRequested = true;
        return true;
    }

    public bool IsReadyAttack() => isRequested;

    public void UseSkillAction(float actionTime)
    {
        isRequested = false;
        hasBeenUsed = true;
        coolDownStart = Clock.ExactTime;
        skillEndTime = Clock.ExactTime + actionTime;
    }

    public bool InActionTime() => !Clock.HasReached(skillEndTime);

    /// <summary>Whether the hero can't be frozen, stunned or pushed. This lasts from the request to the end of the action.</summary>
    public bool InSuperArmor() => isRequested || InActionTime();
}
