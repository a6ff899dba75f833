using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi;

/// <summary>Constants of the battle, and the values of <see cref="GamePlayConfig"/> for the current stage and board.</summary>
public static class GameConfig
{
    public const float GAME_TIME_MILLISECOND_TO_SECOND = .001f;
    public const float CHECK_ATTACK_INTERAL_TIME = .2f;
    public const float UPDATE_TARGET_POS_INTERAL_TIME = 1;
    public const float SPRITE_DIE_TIME = .1f;
    public const float FIGHT_END_DELAY_SHOW_EFFECT_TIME = 1;
    public const float ARENA_FIGHT_END_DELAY_SHOW_EFFECT_TIME = 2;
    public const float PRE_WAR_AI_CHECK_ARRIVE_TARGET_DIS = 1;
    public const float FIND_NEW_TARGET_INTERAL_TIME = 5;
    public const int AGENT_AVOIDANCE_PRIORITY_DEFAULT = 50;
    public const int AGENT_AVOIDANCE_PRIORITY_MOVE_MIN = 10;
    public const int AGENT_AVOIDANCE_PRIORITY_MOVE_MAX = 40;
    public const int AGENT_AVOIDANCE_PRIORITY_ATTACK = 30;
    public const float AGENT_AVOIDANCE_PRIORITY_DIS_MAX = 20;
    public const int FIGHT_CARD_MONEY = 1000;
    public const int DRAD_CARD_BY_GOLD = 300;
    public const int ORANGE_CARD_RARITY = 5;

    /// <summary>Whether the whole board is shown, instead of only its inner 5 x 5 cells.</summary>
    public static bool ShowRange7X7 { get; set; } = true;

    public static Vector3 MAIN_CAMERA_DEFAULT_POS =>
        Array.Find(Asset.levelCameraDefaultDatas, band => LevelGameData.I.CurrGameLevel < band.levelUpper)?.pos ?? default;

    public static Vector3 MAIN_CAMERA_DEFAULT_EULER => Asset.cameraDefaultEuler;
    public static Vector3 MAIN_CAMERA_FORMATION_POS => ShowRange7X7 ? Asset.cameraFormationPos : Asset.cameraFormationPos5X5;
    public static Vector3 MAIN_CAMERA_FORMATION_EULER => ShowRange7X7 ? Asset.cameraFormationEuler : Asset.cameraFormationEuler5X5;
    public static Vector3 SOLDIER_FORMATION_BAG_EULER => Asset.soldierFormationBagEuler;
    public static Vector4 BATTLE_CAMERA_DRAG_SCREEN_BORDER => Asset.cameraDragScreenBorder;
    public static int BATTLE_SOUND_FX_SOURCE_PLAYING_MAX_INS => Asset.soundPlayingMaxInstances;
    public static Vector3 BATTLE_SPAWN_FLAG_INIT_POS => Vector3.Transform(Asset.spawnFlagInitPos, SceneMatrix);
    public static Vector3 TUTOR_SWAPN_FLAG_POS => BATTLE_SPAWN_FLAG_INIT_POS;
    public static Matrix4x4 SceneMatrix => Asset.sceneMatrix;

    static GamePlayConfig Asset => field = field.Alive ?? Content.Load<GamePlayConfig>("Assets/Res/config/GamePlayConfig.asset")!;

    /// <summary>Whether a point is in the battle area or on its border. The height is ignored.</summary>
    public static bool ValidateBattleAreaPos(Vector3 posIn) => ValidateBattleAreaPos(posIn, out _);

    /// <inheritdoc cref="ValidateBattleAreaPos(Vector3)"/>
    /// <param name="posOut">The nearest point of the area.</param>
    public static bool ValidateBattleAreaPos(Vector3 posIn, out Vector3 posOut)
    {
        var inside = Vector2.Clamp(posIn.XZ, Asset.BattleArea.Min, Asset.BattleArea.Max);
        posOut = new(inside.X, posIn.Y, inside.Y);
        return posOut == posIn;
    }

    /// <summary>
    /// Whether a path ends in the battle area. If not, it is cut off at the border, or at its start if that is already outside.
    /// </summary>
    public static bool ValidateBattleAreaPos(Vector3 startPos, Vector3 endPos, out Vector3 posOut)
    {
        if (ValidateBattleAreaPos(endPos, out posOut)) return true;

        var allowed = posOut - startPos;
        var delta = endPos - startPos;
        float share = ValidateBattleAreaPos(startPos) ? Math.Min(Share(allowed.X, delta.X), Share(allowed.Z, delta.Z)) : 0;
        posOut = startPos + delta * share;
        return false;

        static float Share(float part, float whole) => whole == 0 ? 1 : part / whole;
    }
}
