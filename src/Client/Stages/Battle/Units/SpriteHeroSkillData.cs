namespace Dizi.Game.Sprite;

/// <summary>
/// The timing of a hero's skill. The player's button or the automatic use asks for it with <see cref="ReadyAttack"/>;
/// the hero's AI then performs it with <see cref="UseSkillAction"/>. All times are seconds of game time.
/// </summary>
public sealed class SpriteHeroSkillData
{
    /// <summary>When the present wait began: at the last use, or at the start of the fight.</summary>
    double lastUseTime;
    double skillEndTime;

    /// <summary>The hero is to use his skill at his next turn.</summary>
    bool isAskedFor;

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

    /// <summary>The wait before the first use of a fight.</summary>
    public float StartCD { get; }
    public float SkillCD { get; }
    public bool AutoPlay { get; set; }

    float CoolDown => hasBeenUsed ? SkillCD : StartCD;

    /// <summary>Null for a row without a hero skill.</summary>
    public static SpriteHeroSkillData? CreateSpriteHeroSkillData(long heroId, CArmy army, int skillLevel) =>
        army.HeroSkill < 1 ? null : new(heroId, army.HeroSkill, skillLevel, army.StartCd, army.SkillCd);

    /// <summary>Starts the first wait.</summary>
    public void Reset()
    {
        isAskedFor = false;
        hasBeenUsed = false;
        lastUseTime = Clock.ExactTime;
        skillEndTime = 0;
    }

    /// <summary>When the present wait began, and how long it is.</summary>
    public (float Start, float Total) GetSkillTime() => ((float)lastUseTime, CoolDown);

    /// <summary>Asks for a use. False while the skill cools down, is asked for already or is being performed.</summary>
    public bool ReadyAttack()
    {
        if (InSuperArmor() || !Clock.HasReached(lastUseTime + CoolDown)) return false;

        isAskedFor = true;
        return true;
    }

    public bool IsReadyAttack() => isAskedFor;

    public void UseSkillAction(float actionTime)
    {
        isAskedFor = false;
        hasBeenUsed = true;
        lastUseTime = Clock.ExactTime;
        skillEndTime = Clock.ExactTime + actionTime;
    }

    public bool InActionTime() => !Clock.HasReached(skillEndTime);

    /// <summary>Nothing can freeze, stun or push the hero from the request to the end of the action.</summary>
    public bool InSuperArmor() => isAskedFor || InActionTime();
}
