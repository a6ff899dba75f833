namespace Game.Sprite;

/// <summary>The kinds of actors in the field, and the keys of their figures.</summary>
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

    /// <summary>In thousandths of a world unit.</summary>
    public const int SPRITE_ATK_RANGE = 104;

    /// <summary>Milliseconds from one attack to the next.</summary>
    public const int SPRITE_SHOOT_SPEED = 105;

    /// <summary>In thousandths of a world unit a second.</summary>
    public const int SPRITE_MOVE_SPEED = 107;

    /// <summary>The gold that a monster carries.</summary>
    public const int SPRITE_MONSTER_MONEY = 108;

    /// <summary>What the barracks multiply a soldier's attack by.</summary>
    public const int SPRITE_ATTACK_EVOPARAM = 110;
}
