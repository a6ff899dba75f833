using Game.Fight.Buff;
using Game.Sprite;
using LevelGameData = Game.Data.LevelGameData;

namespace Game.Level;

/// <summary>Updates the actors and skills in the merge field during a visit.</summary>
public sealed class GameLevelManager : SessionIns<GameLevelManager>
{
    readonly GameLevelDrop gameLevelDrop = new();

    GameLevel? wave;

    /// <summary>Null outside of a visit, like the other three parts.</summary>
    public PlayerSoldier? Soldier { get; private set; }

    public FightHero? Hero { get; private set; }

    public FightSummon? Summon { get; private set; }

    public GameLevel? GetLevel() => wave;

    public void Init(int level)
    {
        Soldier = new();
        Soldier.UpdateLevelInfo(level);

        wave = new();
        wave.InitGameLevel(level);

        Hero = new();
        Hero.InitHero();

        Summon = new();
        GameInstance.Home.Alive?.ActiveDragon();
        gameLevelDrop.Init();
        FrameUpdateMgr.RegisterLateUpdate(this, Update);
    }

    public void Dispose()
    {
        FrameUpdateMgr.UnregisterLateUpdate(this);
        gameLevelDrop.Dispose();
        wave?.Dispose();
        Soldier?.ClearSoldier();
        Hero?.Dispose();
        ClearSkills();
        wave = null;
        Soldier = null;
        Hero = null;
        Summon = null;
    }

    public void StartLevel()
    {
        wave?.StartLevel();
        GameInstance.Home.Alive?.ActiveDragon();
    }

    /// <summary>Resets the field and creates the monsters of that level.</summary>
    public void ResetAllSprite(int level)
    {
        wave?.ResetAllMonster(level);
        ClearSkills();
        Soldier?.ResetAllSoldier();
        Hero?.ResetAllHero();
        GameInstance.Home.Alive?.ResetDragon();
    }

    /// <summary>Called when a monster has come through the door.</summary>
    public void OnDoorReached() => wave?.UpdateEnterMapDoorSpriteCount();

    /// <summary>Called when a monster has been killed. The last monster ends the level.</summary>
    public void OnMonsterKilled(TMonster monster)
    {
        if (monster.Data.IsAdEventMonster)
            AdEventGameMgr.I.CheckRewardEvent();
        else
            LAdventure.I.Process.OnKill(monster.Data.SpriteId, 1, monster.Data.GetAttribute(SpriteConfig.SPRITE_MONSTER_MONEY));

        if (LevelGameData.I.IsBossGameLevel) gameLevelDrop.BossDie(monster.WorldPos);

        wave?.UpdateMonsterAliveCount();
    }

    /// <summary>Runs once per frame.</summary>
    public void Update(float seconds)
    {
        if (seconds <= 0) return;

        wave?.Update(seconds);
        SpriteManager.I.Update(seconds);
        Hero?.Update(seconds);
        Summon?.Update(seconds);
        BulletMgr.I.Update(seconds);
        HitBoxMgr.I.Update(seconds);
        BuffManager.I.Update(seconds);
    }

    protected override void OnSessionEnd() => Dispose();

    /// <summary>Removes all summons, projectiles, hit boxes and buffs at positions, at the end of a level or visit.</summary>
    void ClearSkills()
    {
        Summon?.Clear();
        BulletMgr.I.Clear();
        HitBoxMgr.I.Clear();
        BuffManager.I.Clear();
        Effect.EffectManager.I.EndFlights();
    }
}
