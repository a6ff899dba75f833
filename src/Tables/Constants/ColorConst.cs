/*
 * Keeps two kinds of values apart: integers from 1 to 7 that select a style, and actual colours.
 * Of256 turns channel values into the fractions that Color takes. The names ending in OLD are
 * colours, although they resemble those of the integer styles, so the two cannot be interchanged.
 */
namespace Game.Config;

/// <summary>Styles of damage numbers, and colours.</summary>
public static class ColorConst
{
    public const int DEFAULT_HURT_COLOR = 1;
    public const int DEFAULT_CRIT_COLOR = 2;
    public const int RANGE_HURT_COLOR = 3;
    public const int BUFF_SLOW_DOWN_COLOR = 4;
    public const int BUFF_POISON_COLOR = 5;
    public const int MAP_DEFAULT_HURT_COLOR = 6;
    public const int MAP_DEFAULT_Self_HURT_COLOR = 7;

    public static readonly Color DEFAULT_HURT_COLOR_OLD = Of256(255, 241, 17);
    /// <summary>
    /// Built directly, because Of256(255, 255, 255) would give 0.996 per channel instead of exactly
    /// 1.
    /// </summary>
    public static readonly Color DEFAULT_CRIT_COLOR_OLD = new(1, 1, 1);
    public static readonly Color RANGE_HURT_COLOR_OLD = Of256(251, 65, 68);
    public static readonly Color BUFF_SLOW_DOWN_SPRITE_COLOR = Of256(95, 186, 231);
    public static readonly Color BUFF_POISON_SPRITE_COLOR = Of256(117, 236, 128);
    public static readonly Color DEFAULT_SPRITE_COLOR = new(1, 1, 1);
    public static readonly Color DEFAULT_TEXT_RED = Of256(245, 82, 82);
    public static readonly Color TEXT_LOCKED = Of256(245, 180, 36);
    /// <summary>
    /// The title shades are darker in every channel than the text shades of the same hero colour
    /// below.
    /// </summary>
    public static readonly Color HERO_GREEN_TITLE = Of256(22, 126, 37);
    public static readonly Color HERO_BLUE_TITLE = Of256(49, 87, 145);
    public static readonly Color HERO_PURPLE_TITLE = Of256(102, 22, 126);
    public static readonly Color HERO_ORANGE_TITLE = Of256(126, 59, 22);
    public static readonly Color HERO_GREEN_TEXT = Of256(155, 255, 150);
    public static readonly Color HERO_BLUE_TEXT = Of256(158, 202, 255);
    public static readonly Color HERO_PURPLE_TEXT = Of256(255, 150, 253);
    public static readonly Color HERO_ORANGE_TEXT = Of256(249, 207, 95);

    /// <summary>
    /// The float divisor matters: integer division would turn every channel below 256 into 0.
    /// Example: 128 becomes 0.5.
    /// </summary>
    static Color Of256(int red, int green, int blue) => new(red / 256f, green / 256f, blue / 256f);
}
