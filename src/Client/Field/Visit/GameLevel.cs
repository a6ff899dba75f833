using Game.Sprite;
using Game.Sprite.Fight;

namespace Game.Level;

/// <summary>The monsters of one level.</summary>
public sealed class GameLevel
{
    /// <summary>The number of monsters that set out before there is a gap in the line.</summary>
    const int FirstGroupSize = 5;

    readonly List<TMonster> monsterList = [];
    readonly List<TMonster> adEventAddMonsterList = [];

    /// <summary>The next monsters to set out, and the remaining delay in seconds at normal speed.</summary>
    readonly List<(TMonster Monster, float Left)> waiting = [];

    List<CR8Stage> stageList = [];
    int enterMapDoorSpriteCount;

    /// <summary>Creates the monsters of that level at their starting point.</summary>
    public void InitGameLevel(int level)
    {
        stageList = Cfg.C.CR8Stage.GetComposeList(level);
        monsterList.Clear();
        adEventAddMonsterList.Clear();
        foreach (var row in stageList)
        {
            for (int i = 0; i < row.MonsterNum; i++) CreateMonster(row, row.MonsterID, isGuest: false);
        }

        AddMonsterByAdEvent(AdEventGameData.I.OriginAddMonsterID);
    }

    /// <summary>Opens the door and sends the monsters, one after another.</summary>
    public void StartLevel()
    {
        enterMapDoorSpriteCount = 0;
        MapManager.I.PlayOpenMapDoorAnim();
        waiting.Clear();
        for (int i = 0; i < monsterList.Count; i++)
        {
            int gap = i < FirstGroupSize ? 0 : 1;
            waiting.Add((monsterList[i], MetaConfig.MonsterTimeSpan * (i + 1 + gap)));
        }
    }

    /// <summary>Adds special monsters to the current wave. Does nothing in boss levels.</summary>
    public void AddMonsterByAdEvent(int monsterId)
    {
        int count = AdEventGameData.I.OriginAddMonsterCount;
        if (count == 0 || LevelGameData.I.IsBossGameLevel || stageList is []) return;

        adEventAddMonsterList.Clear();
        for (int i = 1; i <= count; i++)
        {
            var guest = CreateMonster(stageList[0], monsterId, isGuest: true);
            guest.ShowReward(true);
            adEventAddMonsterList.Add(guest);
            if (!FightManager.I.IsFightEnd) waiting.Add((guest, MetaConfig.MonsterTimeSpan * i));
        }

        if (enterMapDoorSpriteCount < monsterList.Count) MapManager.I.PlayOpenMapDoorAnim();
    }

    /// <summary>Returns the number of special monsters that were killed or have reached the home, and clears the list.</summary>
    public int GetAdEventAddCountReward()
    {
        int defeatedCount = adEventAddMonsterList.Count(guest => !guest.IsStanding);
        adEventAddMonsterList.Clear();
        return defeatedCount;
    }

    /// <summary>Called when a monster has come through the door. Closes the door after the last one.</summary>
    public void UpdateEnterMapDoorSpriteCount()
    {
        enterMapDoorSpriteCount++;
        if (enterMapDoorSpriteCount == monsterList.Count) MapManager.I.PlayCloseMapDoorAnim();
    }

    /// <summary>Ends the level with a victory if no monster is left.</summary>
    public void UpdateMonsterAliveCount()
    {
        if (!monsterList.Exists(monster => monster.IsStanding)) FightManager.I.LevelEnd(isWin: true);
    }

    /// <summary>Removes all monsters and creates those of that level.</summary>
    public void ResetAllMonster(int level)
    {
        Dispose();
        InitGameLevel(level);
    }

    /// <summary>Called when one of the player's bonuses or the speed of the field has changed.</summary>
    public void UpdateMonsterInfo(PropTypeEnum kind)
    {
        if (kind == PropTypeEnum.MONSTER_MOVE_SPEED) UpdateMonsterMoveSpeed();
        if (kind == PropTypeEnum.MONSTER_HP_REDUCE) UpdateMonsterMaxHp();
    }

    public void Update(float seconds)
    {
        for (int i = 0; i < waiting.Count; i++)
        {
            var (monster, left) = waiting[i];
            left -= seconds * AdEventGameData.I.OriginTimes;
            waiting[i] = (monster, left);
            if (left <= 0 && monster is { IsActive: true, Data.IsDie: false }) monster.StartMove();
        }

        waiting.RemoveAll(static entry => entry.Left <= 0);
    }

    public void Dispose()
    {
        waiting.Clear();
        foreach (var monster in monsterList) SpriteManager.I.SetIdleSprite(monster);
        monsterList.Clear();
    }

    void UpdateMonsterMoveSpeed()
    {
        foreach (var (monster, row) in LivingMonsters())
        {
            SpritePropUtils.UpdateMonsterSpeed(monster.Data, monster.Stage, row);
            monster.UpdateSpeed();
        }
    }

    void UpdateMonsterMaxHp()
    {
        foreach (var (monster, row) in LivingMonsters())
        {
            int maxHp = SpritePropUtils.GetMonsterMaxHp(monster.Data, monster.Stage, row);
            monster.Data.SetAttribute(SpriteConfig.SPRITE_MAX_HP, maxHp);
            monster.UpdateHpBar();
        }
    }

    IEnumerable<(TMonster Monster, CR8Monster Row)> LivingMonsters() =>
        from monster in monsterList
        let row = CH<CR8Monster>.I(monster.Data.SpriteId)
        where !monster.Data.IsDie && row != null
        select (monster, row);

    TMonster CreateMonster(CR8Stage stage, int monsterId, bool isGuest)
    {
        var row = CH<CR8Monster>.I(monsterId)!;
        var data = new SpriteData(row.Type, row.Id, row.BuffType) { ModelId = row.ModelKey, IsAdEventMonster = isGuest };
        SpritePropUtils.UpdateMonsterDate(data, stage, row);

        var monster = SpriteManager.I.CreateSprite<TMonster>(data);
        monster.Stage = stage;
        monster.Reset(MapManager.I.GetMapMonsterSpawnPos());
        monsterList.Add(monster);
        return monster;
    }
}
