using Game.Level;
using Game.Sprite.Fight;

namespace Logic;

// The effects of an offer on the field, and how they end.
public sealed partial class AdEventGameMgr
{
    const int CoinMonster = 1000007, GiftMonster = 1000008;

    readonly BorrowedSkin look = new();

    public void GetProp(int addCount) => AddMonsters(GiftMonster, addCount);

    public void SummonCoinEnemy(int addCount) => AddMonsters(CoinMonster, addCount);

    /// <summary>Adds a temporary hero to the field, or removes them.</summary>
    public void SummonHero(int heroId, bool addOrDestroy) => GameLevelManager.I.Hero?.CreatTemporaryHero(heroId, addOrDestroy);

    /// <summary>Does nothing while the alliance's help speeds the field up, unless <paramref name="isReset"/> is set.</summary>
    public void AdEventSpeedUp(int offset, bool isReset)
    {
        if (isReset || !IsHelpSpeeding) SpeedGame(offset, isReset);
    }

    public void SpeedGame(int offset, bool isReset)
    {
        Current.OriginTimes = isReset ? 1 : offset + 1;
        GameLevelManager.I.GetLevel()?.UpdateMonsterInfo(PropTypeEnum.MONSTER_MOVE_SPEED);
        GameLevelManager.I.Soldier?.UpdateSoldierInfo(PropTypeEnum.SOLDIER_ATTACK_SPEED_ADD);
        GameLevelManager.I.Hero?.UpdateHeroMoveAndShootSpeed();
        GameLevelManager.I.Summon?.UpdateMoveAndShootSpeed();
        GameInstance.Home.Alive?.homeDragon.UpdateDragon();
    }

    /// <summary>Changes the field's skin temporarily.</summary>
    public void ChangeScene(int sceneID) => look.Apply(sceneID);

    /// <inheritdoc cref="BorrowedSkin.Return"/>
    public void RestoreScene() => look.Return();

    static void AddMonsters(int monsterId, int count)
    {
        Current.OriginAddMonsterCount = count;
        Current.OriginAddMonsterID = monsterId;
        GameLevelManager.I.GetLevel()?.AddMonsterByAdEvent(monsterId);
    }

    static bool SpawnsMonsters(CEvents row) => (AdEventEnum)row.Type is AdEventEnum.SummonCoinEnemy or AdEventEnum.GetProp;

    void ApplyEffect(CEvents row)
    {
        switch ((AdEventEnum)row.Type)
        {
            case AdEventEnum.SummonCoinEnemy:
                SummonCoinEnemy(row.Param1);
                break;
            case AdEventEnum.GetProp:
                GetProp(row.Param1);
                break;
            case AdEventEnum.SummonHero:
                SummonHero(row.Param1, addOrDestroy: true);
                break;
            case AdEventEnum.JumpOffImmediately:
                Current.IsJumpLevel = true;
                FightManager.I.LevelEnd(isWin: true);
                break;
            case AdEventEnum.challengeGame:
                FieldVisit.I.Enter();
                break;
            case AdEventEnum.SpeedGame:
                // The alliance's help may have started since the offer was made. The accepted offer takes precedence.
                SpeedGame(row.Param1, isReset: false);
                break;
            case AdEventEnum.ChangeScene:
                ChangeScene(row.Param1);
                break;
        }
    }

    void End(CEvents row)
    {
        switch ((AdEventEnum)row.Type)
        {
            case AdEventEnum.SummonCoinEnemy or AdEventEnum.GetProp:
                int defeatedCount = GameLevelManager.I.GetLevel()?.GetAdEventAddCountReward() ?? 0;
                OnAdEventEndReq(row.Id, succeed: true, row.Type, defeatedCount);
                break;
            case AdEventEnum.SummonHero:
                SummonHero(row.Param1, addOrDestroy: false);
                break;
            case AdEventEnum.JumpOffImmediately:
                LevelGameData.I.NextGameLevel();
                break;
            case AdEventEnum.SpeedGame:
                AdEventSpeedUp(0, isReset: true);
                break;
            case AdEventEnum.ChangeScene:
                look.ReturnBehindClouds();
                break;
        }
    }
}
