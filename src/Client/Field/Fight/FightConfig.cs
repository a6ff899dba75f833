using static Dizi.Game.Sprite.SpriteDirectionEnum;
using Facing = Dizi.Game.Sprite.SpriteDirectionEnum;

namespace Game.Sprite.Fight;

/// <summary>Position and angle of the actors' weapons.</summary>
public static class FightConfig
{
    /// <summary>Offset from the figure's origin to the muzzle on the screen: to the right and up.</summary>
    public static Vector3 SPRITE_SOLDIER_ATTACK_OFFSET(Facing facing) => facing switch
    {
        N => new(-.008f, .713f, 0),
        NE => new(.326f, .566f, 0),
        E => new(.399f, .326f, 0),
        SE => new(.39f, .096f, 0),
        S => new(-.014f, .034f, 0),
        W => new(-.403f, .288f, 0),
        _ => new(-.383f, .129f, 0),
    };

    /// <summary>How far the weapon is turned, in degrees. 0 points down.</summary>
    public static Vector3 SPRITE_SOLDIER_ATTACK_ANGLE(Facing facing) => new(0, 0, facing switch
    {
        N => 172,
        NE => 136,
        E => 101,
        SE => 28,
        S => -12,
        SW => -43,
        W => 265,
        _ => 214,
    });
}
