using Game.Sprite;

namespace Game.Level;

/// <summary>One use of a skill: whose it is, how hard it strikes, and from where it goes which way.</summary>
public readonly record struct SkillCast(TActor Source, CR8Skill Skill, int Hurt, Vector3 Forward, Vector3 Place);
