using Dizi.Game.Sprite;
using static Dizi.Game.Sprite.SpriteAnimStateEnum;
using static Dizi.Game.Sprite.SpriteDirectionEnum;

namespace Dizi.Game.Utils;

/// <summary>Helpers for a unit's animations. The western directions are mirrored from the eastern ones.</summary>
public static class AnimUtils
{
    /// <summary>Returns the eastern direction that a western one mirrors. Other directions are returned unchanged.</summary>
    public static SpriteDirectionEnum Drawn(SpriteDirectionEnum direction) => direction switch
    {
        NW => NE,
        W => E,
        SW => SE,
        _ => direction,
    };

    public static AnimInfo GetSpriteAnimInfo(SpriteAnimStateEnum state, SpriteDirectionEnum direction) =>
        new((int)state + (int)Drawn(direction) * 100, new(Drawn(direction) == direction ? 1 : -1, 1, 1));

    /// <summary>Converts a name from the skill table. Unknown names stand for standing still.</summary>
    public static SpriteAnimStateEnum GetAniStateEnumByAniName(string name) => name switch
    {
        "move" => ANIM_MOVE,
        "swing" => ANIM_SWING,
        "die" => ANIM_DIE,
        "fight" => ANIM_ATTACK,
        "skill01" => ANIM_SKILL_01,
        _ => ANIM_STAND,
    };

    /// <summary>The hash is the same for a direction and its mirror image.</summary>
    public readonly record struct AnimInfo(int animNameHash, Vector3 scale);
}
