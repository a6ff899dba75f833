using Game.Fight.Skill;
using Game.Level;
using static Game.Data.PropTypeEnum;
using static Game.Sprite.SpriteConfig;

namespace Game.Sprite;

/// <summary>Calculates an actor's attributes from its table rows, the player's bonuses and the speed of the field.</summary>
public static class SpritePropUtils
{
    const int Thousandths = 1000;

    /// <summary>Default speed of a hero, in world units per second.</summary>
    const float DefaultHeroSpeed = 1.5f;

    /// <summary>Default time between two attacks of a hero, in seconds.</summary>
    const float DefaultHeroAttackInterval = 1.2f;

    static int Times => AdEventGameData.I.OriginTimes;

    /// <summary>1 plus the sum of the player's bonuses of this type.</summary>
    public static double GetBonusFactor(PropTypeEnum type, int subType) => 1 + PlayerGameData.I.PropData.GetPropInfo(type, subType);

    /// <summary>
    /// Returns the factors for an actor's frame rate that match its speed: one for all its animations, and an additional one for attacks.
    /// </summary>
    public static (float Frames, float Attack) GetFramePace(SpriteData data)
    {
        float frames = data.IsEnemy ? (float)(Times / GetBonusFactor(MONSTER_MOVE_SPEED, data.SpriteSubType)) : Times;
        float attack = data.IsSolider ? (float)GetBonusFactor(SOLDIER_ATTACK_SPEED_ADD, data.SpriteSubType) : 1;
        return (frames, attack);
    }

    /// <summary>Sets a soldier's attributes from its table row and the barracks, and puts it on the plot.</summary>
    public static void UpdateSoldierData(SpriteData data, CR8Soldier row, MapLandInfo land, int level)
    {
        var barracks = LEvolution.I.GetEvolutionData(row.SoldierType).ConfigData;
        float range = barracks?.AttackRange ?? row.SoldierRange;
        data.Level = level;
        data.SpriteId = row.Id;
        data.SetAttribute(SPRITE_MAX_HP, 1);
        data.SetAttribute(SPRITE_ATK, row.SoldierAtk);
        data.SetAttribute(SPRITE_ATTACK_EVOPARAM, barracks?.Attack ?? 0);
        data.SetAttribute(SPRITE_ATK_RANGE, (int)(range * MetaConfig.RangPreload * Thousandths));
        data.SetAttribute(SPRITE_SHOOT_SPEED, GetSoldierShootSpeed(row));
        MapGameData.I.UpdateMapLandInfo(land, data);
    }

    /// <summary>Time between two attacks, in milliseconds. The barracks' value takes precedence over the soldier's own.</summary>
    public static int GetSoldierShootSpeed(CR8Soldier soldier)
    {
        float seconds = LEvolution.I.GetEvolutionData(soldier.SoldierType).ConfigData?.AttackSpeed ?? soldier.SoldierSpe;
        return (int)(seconds * Thousandths / GetBonusFactor(SOLDIER_ATTACK_SPEED_ADD, soldier.SoldierType) / Times);
    }

    public static void UpdateMonsterDate(SpriteData data, CR8Stage stage, CR8Monster monster)
    {
        data.SetAttribute(SPRITE_MAX_HP, GetMonsterMaxHp(data, stage, monster));
        data.SetAttribute(SPRITE_ATK, monster.MonsterAtk + stage.MonsteAtk);
        data.SetAttribute(SPRITE_ATK_RANGE, monster.MonsterAtkDis);
        data.SetAttribute(SPRITE_MONSTER_MONEY, FieldVisit.I.GivesGold(stage.Refresh) ? stage.MonsterGold : 0);
        UpdateMonsterSpeed(data, stage, monster);
    }

    public static void UpdateMonsterSpeed(SpriteData data, CR8Stage stage, CR8Monster monster)
    {
        data.SetAttribute(SPRITE_MOVE_SPEED, GetMonsterMoveSpeed(data, stage, monster));
        data.SetAttribute(SPRITE_SHOOT_SPEED, GetMonsterAttackSpeed(monster));
    }

    /// <summary>In thousandths of a world unit per second.</summary>
    public static int GetMonsterMoveSpeed(SpriteData data, CR8Stage stage, CR8Monster monster) =>
        (int)((monster.MonsterSpd + stage.MonsterSpe) * Thousandths / GetBonusFactor(MONSTER_MOVE_SPEED, data.SpriteSubType)) * Times;

    /// <summary>Time between two attacks, in milliseconds.</summary>
    public static int GetMonsterAttackSpeed(CR8Monster monster) => monster.MonsterAtkSpd * Thousandths / Times;

    public static int GetMonsterMaxHp(SpriteData data, CR8Stage stage, CR8Monster monster) =>
        (int)((monster.MonsterHp + stage.MonsterHP) / GetBonusFactor(MONSTER_HP_REDUCE, data.SpriteSubType));

    public static void UpdateHeroDate(SpriteData data, CR8Hero hero, int level)
    {
        var figures = FightHeroData.I.GetHeroAttrData(hero.HeroAttributeId, level);
        data.Level = level;
        data.IsRanged = hero.Distance == (int)DiatanceTypeEnum.Far;
        data.SetAttribute(SPRITE_MAX_HP, figures?.HeroHP ?? 1);
        data.SetAttribute(SPRITE_ATK, figures?.HeroAtk ?? 1);
        data.SetAttribute(SPRITE_ATK_RANGE, hero.HeroRange);
        UpdateHeroSpeed(data, hero);
    }

    public static void UpdateHeroSpeed(SpriteData data, CR8Hero hero)
    {
        data.SetAttribute(SPRITE_MOVE_SPEED, GetHeroMoveSpeed(hero));
        data.SetAttribute(SPRITE_SHOOT_SPEED, GetHeroShootSpeed(hero));
    }

    static int GetHeroMoveSpeed(CR8Hero hero)
    {
        float pace = hero.InnerMoveSpeed > 0 ? hero.InnerMoveSpeed : DefaultHeroSpeed;
        return (int)(pace * Times * Thousandths);
    }

    static int GetHeroShootSpeed(CR8Hero hero)
    {
        float pause = hero.HeroSpe > 0 ? hero.HeroSpe : DefaultHeroAttackInterval;
        return (int)(pause * Thousandths) / Times;
    }

    public static void UpdateDragonDate(SpriteData data, CR8Dragon dragon)
    {
        data.SetAttribute(SPRITE_MAX_HP, 1);
        data.SetAttribute(SPRITE_ATK, dragon.Attack);
        data.SetAttribute(SPRITE_SHOOT_SPEED, (int)(dragon.Spe * Thousandths / Times));
        data.SetAttribute(SPRITE_ATK_RANGE, (int)(dragon.Range * Thousandths));
    }
}
