namespace Dizi.Game.Sprite.Skill;

/// <summary>What an effect box does to each unit it reaches.</summary>
public enum EffectTypeEnum { NONE, REPEL, NORMAL_HURT, ADD_BUFF, HEAL, SUMMON, SUCK_BLOOD, SPEED_HURT }

/// <summary>The shape in which a box gathers units, laid on the unit that the skill aims at.</summary>
public enum SkillAttackRangeStyleEnum { SINGLE_ACTOR, FORWARD_RECT, SURROUND_RECT, SURROUND_CIRCLE, SECTOR_AREA }

/// <summary>The camp from which a box gathers. All but the last mean the caster's own, the caster included.</summary>
public enum SkillTargetTypeEnum { ME = 1, SELF_INCLUDE_ME, SELF_EXCLUDE_ME, ENEMY }

/// <summary>Whom a skill aims at; NONE is the caster's present target.</summary>
public enum SkillAttackTargetTypeEnum { NONE, SELF, SELF_GROUP_RANDOM_N, ENEMY_GROUP_RANDOM_N, SELF_GROUP_LOWHP_N, ENEMY_GROUP_LOWHP_N }

/// <summary>When a special effect follows its box.</summary>
public enum SpeAtkTriggerCondTypeEnum { NONE, COMMON_ATK_TIMES, FIRST_FEW_ATK_TIMES, GREATER_EQUAL_MOVE_SPEED, CERTAINTY, MAKE_KILL }

/// <summary>Tells on whom a special effect plays its boxes.</summary>
public enum InheritTargetEnum { UnitsHit, AimedUnit, OwnTargets }

public enum SkillCalculateHurtTriggerTypeEnum { BULLET_TRIGGER, TIME_TRIGGER }
