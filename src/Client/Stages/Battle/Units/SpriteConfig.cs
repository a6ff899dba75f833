namespace Dizi.Game.Sprite;

/// <summary>The ids of a unit's attributes, and the kinds of units.</summary>
public static class SpriteConfig
{
    public const int SPRITE_CURR_HP = 101;
    public const int SPRITE_MAX_HP = 102;
    public const int SPRITE_ATK = 103;
    /// <summary>Twice the distance from which the unit can strike, apart from the radii of both units.</summary>
    public const int SPRITE_MAX_ATK_RANGE = 104;
    /// <summary>If its target is closer than this, the unit stands still while it reloads.</summary>
    public const int SPRITE_MIN_ATK_RANGE = 105;
    /// <summary>Milliseconds between two attacks.</summary>
    public const int SPRITE_SHOOT_SPEED = 106;
    public const int SPRITE_DEF = 107;
    public const int SPRITE_PREWAR_MOVE_SPEED = 108;
    public const int SPRITE_MOVE_SPEED = 109;
    public const int SPRITE_MOVE_SPEED_ACC = 110;
    public const int SPRITE_MOVE_SPEED_MAX = 111;
    public const int SPRITE_MIN_ATK_RANGE_RANDOM_MOVE_TYPE = 120;
    /// <summary>Share by which the protection of the target's defence is reduced, in ten-thousandths.</summary>
    public const int SPRITE_ARMOR_BREAK = 121;

    public const int SPRITE_TARGET_AROUND_RANDOM_MOVE = 1;
    public const int SPRITE_SELF_AROUND_RANDOM_MOVE = 2;

    public const int SPRITE_TYPE_NONE = 0;
    public const int SPRITE_TYPE_GIANT = 12;
    public const int SPRITE_TYPE_DWARF = 101;
    public const int SPRITE_TYPE_ARCHER = 102;
    public const int SPRITE_TYPE_ORC = 103;
    public const int SPRITE_TYPE_GOBLINS = 104;
    public const int SPRITE_TYPE_FIRE_MASTER = 105;
    public const int SPRITE_TYPE_TOU_SHI_CHE = 106;
    public const int SPRITE_TYPE_WOLF_KNIGHT = 107;
    public const int SPRITE_TYPE_OGRE = 108;
    public const int SPRITE_TYPE_ASSASSIN = 109;
    public const int SPRITE_TYPE_ICE_MASTER = 110;
    public const int SPRITE_TYPE_PALADIN = 111;
    public const int SPRITE_TYPE_ASSASSIN_HERO = 220;

    public static bool IsShortRangeSprite(int attackType) => attackType == 1;
    public static bool IsLongRangeSprite(int attackType) => attackType == 2;
}
