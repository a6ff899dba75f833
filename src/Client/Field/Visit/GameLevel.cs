using Game.Sprite;
using Game.Sprite.Fight;

namespace Game.Level;

/// <summary>The monsters of one level, from the line-up before the door to the last that falls.</summary>
public sealed class GameLevel
{
    /// <summary>The number of monsters that set out before there is a gap in the line.</summary>
    const int FirstGroup = 5;

    readonly List<TMonster> monsterList = [];
    readonly List<TMonster> adEventAddMonsterList = [];

    /// <summary>Who is still to set out, and in how many seconds.</summary>
    readonly List<(TMonster Monster, float Left)> waiting = [];

    List<CR8Stage> stageList = [];
    int enterMapDoorSpriteCount;

    /// <summary>Lines up the wave of that level where it will come from.</summary>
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
            int gap = i < FirstGroup ? 0 : 1;
            waiting.Add((monsterList[i], MetaConfig.MonsterTimeSpan * (i + 1 + gap)));
        }
    }

    /// <summary>Lets guests join the wave at once. A boss comes alone.</summary>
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

    /// <summary>How many of the guests have fallen. They count once.</summary>
    public int GetAdEventAddCountReward()
    {
        int fallen = adEventAddMonsterList.Count(guest => !guest.IsStanding);
        adEventAddMonsterList.Clear();
        return fallen;
    }

    /// <summary>Counts a monster that is through the door. The last one shuts it.</summary>
    public void UpdateEnterMapDoorSpriteCount()
    {
        enterMapDoorSpriteCount++;
        if (enterMapDoorSpriteCount == monsterList.Count) MapManager.I.PlayCloseMapDoorAnim();
    }

    /// <summary>Ends the level as won when nobody is left.</summary>
    public void UpdateMonsterAliveCount()
    {
        if (!monsterList.Exists(monster => monster.IsStanding)) FightManager.I.LevelEnd(isWin: true);
    }

    /// <summary>Takes everybody away, and lines up that level.</summary>
    public void ResetAllMonster(int level)
    {
        Dispose();
        InitGameLevel(level);
    }

    /// <summary>Called when a bonus of the player has changed, or how fast the field runs.</summary>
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
        foreach (var (monster, row) in Living())
        {
            SpritePropUtils.UpdateMonsterSpeed(monster.Data, monster.Stage, row);
            monster.UpdateSpeed();
        }
    }

    void UpdateMonsterMaxHp()
    {
        foreach (var (monster, row) in Living())
        {
            int maxHp = SpritePropUtils.GetMonsterMaxHp(monster.Data, monster.Stage, row);
            monster.Data.SetAttribute(SpriteConfig.SPRITE_MAX_HP, maxHp);
            monster.UpdateHpBar();
        }
    }

    IEnumerable<(TMonster Monster, CR8Monster Row)> Living() =>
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
