namespace Dizi.Game.Sprite.Skill;

/// <summary>What an effect box does to each unit it reaches.</summary>
public enum EffectTypeEnum { NONE, REPEL, NORMAL_HURT, ADD_BUFF, HEAL, SUMMON, SUCK_BLOOD, SPEED_HURT }

/// <summary>Shape of the area in which a box finds its targets. It is placed at the unit on which the box is played.</summary>
public enum SkillAttackRangeStyleEnum { SINGLE_ACTOR, FORWARD_RECT, SURROUND_RECT, SURROUND_CIRCLE, SECTOR_AREA }

/// <summary>The camp in which a box finds its targets. All values but the last stand for the caster's own, including the caster.</summary>
public enum SkillTargetTypeEnum { ME = 1, SELF_INCLUDE_ME, SELF_EXCLUDE_ME, ENEMY }

/// <summary>The units that a skill is aimed at. NONE stands for the caster's current target.</summary>
public enum SkillAttackTargetTypeEnum { NONE, SELF, SELF_GROUP_RANDOM_N, ENEMY_GROUP_RANDOM_N, SELF_GROUP_LOWHP_N, ENEMY_GROUP_LOWHP_N }

/// <summary>Conditions for a special effect to follow its box.</summary>
public enum SpeAtkTriggerCondTypeEnum { NONE, COMMON_ATK_TIMES, FIRST_FEW_ATK_TIMES, GREATER_EQUAL_MOVE_SPEED, CERTAINTY, MAKE_KILL }

/// <summary>The units on which a special effect plays its boxes.</summary>
public enum InheritTargetEnum { UnitsHit, AimedUnit, OwnTargets }

public enum SkillCalculateHurtTriggerTypeEnum { BULLET_TRIGGER, TIME_TRIGGER }
