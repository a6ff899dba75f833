using Game.Sprite;

namespace Game.Level;

/// <summary>A single use of a skill: the attacker, the damage, and the position and direction where it starts.</summary>
public readonly record struct SkillCast(TActor Source, CR8Skill Skill, int Hurt, Vector3 Forward, Vector3 Place);
