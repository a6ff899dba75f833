using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Skill;

namespace Dizi.Tests;

/// <summary>Table rows with round numbers. The skill, its effect box and the striker share the id 1; a dummy is a target.</summary>
static class Rows
{
    public const int Striker = 1, Dummy = 2;
    public const int Shield = 101001, Archer = 102001, Fire = 105001, Catapult = 106001, Rider = 107001, Surgeon = 111001;

    public static CArmy Army(int id, Action<CArmy>? change = null) => Changed(change, new()
    {
        Id = id, ArmyType = id, Quality = 1, MaxHp = 10000, Atk = 1000, ShootSpeed = 1000, AtkRangeMax = 8, AtkRangeMin = 4,
        BeginSpeed = 40, MidSpeed = 40, MaxSpeed = 40, CollisionR = .2f, AvoidValue = 1, Common = 1, SelfColor = "FFFFFF",
        EnemyColor = "FFFFFF", SelfTemplate = "Models/shield1.template", OtherPlayerTemplate = "Models/shield1.template",
    });

    public static CArmySkill Skill(int id, Action<CArmySkill>? change = null) =>
        Changed(change, new() { Id = id, Ani = "fight", ActionTime = .5f, ReleaseType = 2, RealseTime = [0], EffectBox = [id] });

    public static CArmySkillEffectBox Box(int id, EffectTypeEnum type, float[] numbers, Action<CArmySkillEffectBox>? change = null) =>
        Changed(
            change, new() { Id = id, Offset = [0, 0], TargetCamp = 4, TargetLim = 1, EffectType = (int)type, EffectParams = [.. numbers] });

    public static CArmySkillEffectBox Hit(int id, float ratio = 10000, Action<CArmySkillEffectBox>? change = null) =>
        Box(id, EffectTypeEnum.NORMAL_HURT, [ratio], change);

    extension(TActor unit)
    {
        public int Health => unit.Data.GetAttribute(SpriteConfig.SPRITE_CURR_HP);
        public int Lost => unit.Data.GetAttribute(SpriteConfig.SPRITE_MAX_HP) - unit.Health;
        public Vector3 Place => unit.MoveComp.WorldPos;
    }

    static T Changed<T>(Action<T>? change, T row)
    {
        change?.Invoke(row);
        return row;
    }
}
