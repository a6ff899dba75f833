namespace Game.Sprite;

/// <summary>Types of actors in the merge field, and the keys of their attributes.</summary>
public static class SpriteConfig
{
    public const int SPRITE_TYPE_MONSTER = 1;
    public const int SPRITE_TYPE_BOSS = 2;
    public const int SPRITE_TYPE_TOWER_SOLIDER = 3;
    public const int SPRITE_TYPE_HERO = 4;
    public const int SPRITE_TYPE_SUMMON = 5;
    public const int SPRITR_TYPE_DRAGON = 6;

    public const int SPRITE_CURR_HP = 101;
    public const int SPRITE_MAX_HP = 102;
    public const int SPRITE_ATK = 103;

    /// <summary>In thousandths of a world unit. Only used for soldiers and the dragon.</summary>
    public const int SPRITE_ATK_RANGE = 104;

    /// <summary>Milliseconds from one attack to the next.</summary>
    public const int SPRITE_SHOOT_SPEED = 105;

    /// <summary>In thousandths of a world unit per second.</summary>
    public const int SPRITE_MOVE_SPEED = 107;

    /// <summary>Gold that the player gets for killing the monster.</summary>
    public const int SPRITE_MONSTER_MONEY = 108;

    /// <summary>Factor for a soldier's attack, from the barracks.</summary>
    public const int SPRITE_ATTACK_EVOPARAM = 110;
}
