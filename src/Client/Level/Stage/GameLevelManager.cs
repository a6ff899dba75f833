using Game.Fight.Buff;
using Game.Map;
using Game.Sprite;

namespace Game.Level;

/// <summary>All that lives in the field during a visit: the monsters of the level, the soldiers, and their share of each frame.</summary>
public sealed class GameLevelManager : SessionIns<GameLevelManager>
{
    readonly GameLevelDrop _gameLevelDrop = new();

    GameLevel? _level;

    /// <summary>Null outside of a visit, like <see cref="GetLevel"/>.</summary>
    public PlayerSoldier? Soldier { get; private set; }

    public FightHero? Hero { get; private set; }

    public FightSummon? Summon { get; private set; }

    public GameLevel? GetLevel() => _level;

    public void Init(int level)
    {
        Soldier = new();
        Soldier.UpdateLevelInfo(level);
        _level = new();
        _level.InitGameLevel(level);
        Hero = new();
        Hero.InitHero();
        Summon = new();
        GameInstance.Home.Alive?.ActiveDragon();
        _gameLevelDrop.Init();
        FrameUpdateMgr.RegisterLateUpdate(this, Update);
    }

    public void Dispose()
    {
        FrameUpdateMgr.UnregisterLateUpdate(this);
        _gameLevelDrop.Dispose();
        _level?.Dispose();
        Soldier?.ClearSoldier();
        Hero?.Dispose();
        ClearSkills();
        _level = null;
        Soldier = null;
        Hero = null;
        Summon = null;
    }

    public void StartLevel() => _level?.StartLevel();

    /// <summary>Clears the field, and lines up the wave of that level.</summary>
    public void ResetAllSprite(int level)
    {
        _level?.ResetAllMonster(level);
        ClearSkills();
        Soldier?.ResetAllSoldier();
        Hero?.ResetAllHero();
        GameInstance.Home.Alive?.ResetDragon();
    }

    /// <summary>The first monsters are through the door.</summary>
    public void OnDoorReached() => _level?.UpdateEnterMapDoorSpriteCount();

    /// <summary>Only what has been killed pays, and may end the level.</summary>
    public void OnMonsterFallen(TMonster monster, bool isKill)
    {
        if (isKill && !monster.Data.IsAdEventMonster)
            LAdventure.I.Process.OnKill(monster.Data.SpriteId, 1, monster.Data.GetAttribute(SpriteConfig.SPRITE_MONSTER_MONEY));
        if (isKill && Game.Data.GameData.I.LevelData.IsBossGameLevel) _gameLevelDrop.BossDie(monster.WorldPos);
        if (isKill && monster.Data.IsAdEventMonster) AdEventGameMgr.I.CheckRewardEvent();

        if (isKill || monster.Data.IsAdEventMonster) _level?.UpdateMonsterAliveCount();
    }

    /// <summary>One step of the whole field.</summary>
    public void Update(float seconds)
    {
        if (seconds <= 0) return;

        _level?.Update(seconds);
        SpriteManager.I.Update(seconds);
        Hero?.Update(seconds);
        Summon?.Update(seconds);
        BulletMgr.I.Update(seconds);
        HitBoxMgr.I.Update(seconds);
        BuffManager.I.Update(seconds);
    }

    protected override void OnSessionEnd() => Dispose();

    /// <summary>Nothing that skills have set going outlasts the level.</summary>
    void ClearSkills()
    {
        Summon?.Clear();
        BulletMgr.I.Clear();
        HitBoxMgr.I.Clear();
        BuffManager.I.Clear();
    }
}
