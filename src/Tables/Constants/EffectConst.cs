/*
 * Names effect rows from 1204 to 1219, leaving out 1212, and adds two vectors. The ids must match
 * the table's rows; the vectors are static readonly because a struct such as Vector3 cannot be a
 * constant.
 */
namespace Game.Config;

/// <summary>Rows of <see cref="CR8Effects"/> for effects in the merge field and on the map.</summary>
public static class EffectConst
{
    public const int MAP_COMPOSE = 1204;
    public const int MAP_EGG = 1205;
    public const int MAP_SELECCT = 1206;
    public const int MAP_SOLDIER_BRON = 1207;
    public const int UI_SELECT = 1208;
    public const int MAP_DEFEAT = 1209;
    public const int MAP_WIN = 1210;
    public const int MAP_LAND_GET = 1211;
    public const int MAP_SOLDIER_MOVE = 1213;
    public const int MAP_TA_ZHIYIN = 1214;
    public const int MAP_SOLDIER_SELECT = 1215;
    public const int CITY_ENEMY_DIE_EFFECT = 1216;
    public const int CITY_FIRE_EFFECT = 1217;
    public const int FORT_BUILD_EFFECT = 1218;
    public const int FORT_REPAIRING_EFFECT = 1219;

    /// <summary>
    /// Enlarges x and y equally and leaves z at 1, so the effect keeps its proportions in the
    /// plane.
    /// </summary>
    public static readonly Vector3 FIGHT_END_EFFECT_SCALE = new(135, 135, 1);

    public static readonly Vector3 MAP_COMPOSE_TOWER_EFFEST = Vector3.Zero;
}
