using Dizi.Game.Sprite;

namespace Dizi
{
    [Later("Formation")]
    public static class GameConfig
    {
        public const float UPDATE_TARGET_POS_INTERAL_TIME = 1, FIND_NEW_TARGET_INTERAL_TIME = 5, PRE_WAR_AI_CHECK_ARRIVE_TARGET_DIS = 1;
        public const float FIGHT_END_DELAY_SHOW_EFFECT_TIME = 1, ARENA_FIGHT_END_DELAY_SHOW_EFFECT_TIME = 2, AGENT_AVOIDANCE_PRIORITY_DIS_MAX = 20;
        public const int AGENT_AVOIDANCE_PRIORITY_MOVE_MIN = 10, AGENT_AVOIDANCE_PRIORITY_MOVE_MAX = 40, AGENT_AVOIDANCE_PRIORITY_ATTACK = 30;

        public static int BATTLE_SOUND_FX_SOURCE_PLAYING_MAX_INS => 2;

        public static bool ValidateBattleAreaPos(Vector3 startPos, Vector3 endPos, out Vector3 posOut)
        {
            posOut = endPos;
            return true;
        }
    }

    [Later("Formation")]
    public static class ArmyConfig
    {
        public const int PlayerArmyRowCellNum = 7, PlayerArmyColCellNum = 7, GridCellRowNum = 3, GridCellColNum = 3;
        public const int LevelArmyRowCellNum = 21, LevelArmyColCellNum = 21;
    }

    [Later("Formation")]
    public static class ArmyFormationUtils
    {
        public static Vector3 GetLevelSoldierAreaPos(SoliderAreaEnum area, Vector3 pivot) => default;
        public static Vector3 GetPlayerSoldierAreaPos(SoliderAreaEnum area, Vector3 pivot) => default;
    }

    [Later("Formation")]
    public interface IPlayerArmyData
    {
        HeroData? GetHeroById(long heroId);
        int GetPlayerCityLevel();
        bool IsFromSelf();
        bool IsFromLevel();
    }

    [Later("Formation")]
    public class TBaseArmyFormation;

    [Later("Formation")]
    public class PlayerArmy
    {
        public void GetArmyActors(List<TActor> actors) { }
        public void UpdateSpriteAliveCount() { }
        public void SpawnRuntimeSummon(TActor owner, CSummon summonCfg, Vector3 spawnPos) { }
    }

    [Later("Formation")]
    public sealed class PlayerImageArmy : PlayerArmy;

    [Later("Formation")]
    public sealed class GameLevel
    {
        public List<TActor> actorList = [];
        public int LevelSoliderCount, StartHangUpBattleLevel, ContinuousCountHangUpBattle;
        public bool IsLevelSpecialReady, IsAutoHangUpBattle;

        public CLevel? GetLevelCfg() => null;
        public CLevelSpecialCustom? GetSpecialLevelCfg() => null;
        public void UpdateSpriteAliveCount() { }
        public void SpawnRuntimeSummon(TActor owner, CSummon summonCfg, Vector3 spawnPos) { }
    }

    [Later("Formation")]
    public sealed class FightingCamController
    {
        public static FightingCamController? I => null;

        public void Dispose() { }
    }
}

namespace Dizi.Game.Data
{
    [Later("Formation")]
    public sealed class CurrencyGameData
    {
        public int levelGold, levelExp, levelDieCount, levelDieHeroCount, totalHangUpLevelGold, totalHangUpLevelExp;
        public int PerSoldierRewardGold, PerSoldierRewardExp, PerHeroRewardGold, PerHeroRewardExp;
        public long LoseBattleTotalGold, LoseBattleTotalExp;
    }
}

namespace Game.Utils
{
    [Later("Formation")]
    public static class CameraShakeUtils
    {
        public static void ShakeCamera(float delay) { }
    }
}
