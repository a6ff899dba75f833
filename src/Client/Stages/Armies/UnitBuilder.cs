using Dizi.Game.Sprite;
using static Dizi.Game.Sprite.SpriteConfig;

namespace Dizi;

/// <summary>Creates units from their army row and their owner, and puts them in their places.</summary>
public static class UnitBuilder
{
    /// <param name="id">The army id, or the id of the owner's hero.</param>
    public static SpriteData Soldier(long id, CArmy cfg, IPlayerArmyData owner)
    {
        var data = Plain(cfg, owner);
        data.HeroID = id;
        if (data.IsHero && owner.GetHeroById(id) is { } hero)
            data.heroSkill = SpriteHeroSkillData.CreateSpriteHeroSkillData(id, cfg, hero.SkillLevel);

        Train(data, owner.GetPlayerCityLevel());
        return data;
    }

    /// <summary>The strength of a summon is a share of its summoner's.</summary>
    public static SpriteData Summon(CArmy cfg, SpriteData summoner, CSummon shares)
    {
        var data = Plain(cfg, summoner.SourcePlayerArmyData);
        data.IsSummon = true;
        SetStrength(data, Share(SPRITE_MAX_HP, shares.MaxHp), Share(SPRITE_ATK, shares.Atk), Share(SPRITE_DEF, shares.Def));
        return data;

        long Share(int type, long share) => summoner.GetAttribute(type) * share / ArmyFormationUtils.Whole;
    }

    /// <summary>Sets health, attack and defence to their current values. A soldier's depend on the city level or the stage.</summary>
    public static void Train(SpriteData data, int cityLevel)
    {
        var cfg = data.ArmyTable;
        var owner = data.SourcePlayerArmyData;
        if (!data.IsHero)
            SetStrength(data, ScaleByLevel(SPRITE_MAX_HP, cfg.MaxHp), ScaleByLevel(SPRITE_ATK, cfg.Atk), ScaleByLevel(SPRITE_DEF, cfg.Def));
        else if (owner.GetHeroById(data.HeroID) is { } hero)
            SetStrength(data, ScaleForBoard(hero, hero.Hp), ScaleForBoard(hero, hero.Attack), hero.Defense);

        int ScaleByLevel(int type, int value) => owner is PlayerLevelArmyData level
            ? ArmyFormationUtils.GetArmyLevelAttribute(type, value, level.Rules, cfg.ArmyType)
            : ArmyFormationUtils.GetArmyPlayerAttribute(type, value, cityLevel, cfg.ArmyType);

        // Heroes are made stronger on the board, since soldiers grow faster there by merging.
        static long ScaleForBoard(HeroData hero, long figure) =>
            CH<CR8HeroLv>.I(hero.Level) is { } level ? figure * level.BoardShare / 100 : figure;
    }

    /// <summary>Returns a registered unit with this data. Reuses an idle one of the same type if possible.</summary>
    public static TActor Create(SpriteData data) =>
        data.IsHero ? SpriteFactory.CreateSprite<THero>(data)! : SpriteFactory.CreateSprite<TActor>(data)!;

    /// <summary>Heals the unit and puts it in its place, facing the camera. It can't move until the caller enables that.</summary>
    public static void Place(TActor unit, Vector3 pos, SoliderAreaEnum area, Vector3 rotation)
    {
        unit.tran.Position = pos;
        unit.Reset(pos, area);

        // Otherwise, the unit would jump there once more at the end of the frame, when its cell may have moved on.
        unit.MoveComp.Update();
        unit.MoveComp.Enable(false);
        unit.AnimComp.SetAnimRotation(rotation);
        UnitScaling.Resize(unit);
    }

    /// <summary>Creates data without the strength, which <see cref="SetStrength"/> adds.</summary>
    static SpriteData Plain(CArmy cfg, IPlayerArmyData owner)
    {
        var (camp, source, template) =
            owner.IsFromSelf() ? (SpriteCampEnum.CAMP_SELF, SpriteSourceType.Player, cfg.SelfTemplate)
            : owner.IsFromLevel() ? (SpriteCampEnum.CAMP_ENEMY, SpriteSourceType.Level, cfg.EnemyTemplate)
            : (SpriteCampEnum.CAMP_ENEMY, SpriteSourceType.Image, cfg.OtherPlayerTemplate);

        var data = new SpriteData(cfg.ArmyType, camp, source)
        {
            ArmyTable = cfg,
            SourcePlayerArmyData = owner,
            TemplatePath = BattleAssets.PathOf(template),
            commonAttackId = cfg.Common,
            skillId = cfg.Skill,
            Row = -1,
            Col = -1,
        };

        data.SetAttribute(SPRITE_MIN_ATK_RANGE, cfg.AtkRangeMin);
        data.SetAttribute(SPRITE_MAX_ATK_RANGE, cfg.AtkRangeMax);
        data.SetAttribute(SPRITE_SHOOT_SPEED, cfg.ShootSpeed);
        data.SetAttribute(SPRITE_ARMOR_BREAK, cfg.ArmorBreak);
        data.SetAttribute(SPRITE_PREWAR_MOVE_SPEED, cfg.BeginSpeed);
        data.SetAttribute(SPRITE_MOVE_SPEED, cfg.MidSpeed);
        data.SetAttribute(SPRITE_MOVE_SPEED_ACC, cfg.Acceleration);
        data.SetAttribute(SPRITE_MOVE_SPEED_MAX, cfg.MaxSpeed);
        data.SetAttribute(SPRITE_MIN_ATK_RANGE_RANDOM_MOVE_TYPE, cfg.RndMoveType);

        return data;
    }

    static void SetStrength(SpriteData data, long health, long attack, long defense)
    {
        data.SetAttribute(SPRITE_MAX_HP, ArmyFormationUtils.Scaled(health));
        data.SetAttribute(SPRITE_CURR_HP, ArmyFormationUtils.Scaled(health));
        data.SetAttribute(SPRITE_ATK, ArmyFormationUtils.Scaled(attack));
        data.SetAttribute(SPRITE_DEF, ArmyFormationUtils.Scaled(defense));
    }
}
