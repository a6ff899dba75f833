using Game.Sprite;
using static Game.Sprite.SpriteConfig;

namespace Game.Level;

/// <summary>A requested summon: its table row, its attack, and the position of the hero.</summary>
public readonly record struct SummonParam(CR8Summon cfg, int atk, Vector3 pos);

/// <summary>The creatures that heroes have summoned to the merge field.</summary>
public sealed class FightSummon
{
    const int BesideHero = 1;
    const int RandomInField = 2;

    readonly List<TSummon> summonList = [];

    /// <summary>Summons that haven't appeared yet, and the remaining delay in seconds.</summary>
    readonly List<(SummonParam Call, float Left)> called = [];

    public IReadOnlyList<TSummon> GetSummonList() => summonList;

    public void CreateSummon(SummonParam param) => called.Add((param, param.cfg.BornDelay));

    public void Update(float seconds)
    {
        for (int i = called.Count - 1; i >= 0; i--)
        {
            var (call, left) = called[i];
            called[i] = (call, left - seconds);
            if (left > seconds) continue;

            called.RemoveAt(i);
            Appear(call);
        }

        summonList.RemoveAll(static summon => summon.Data.IsDie);
    }

    public void Clear()
    {
        called.Clear();
        foreach (var summon in summonList)
            if (!summon.Data.IsDie) summon.StateComp.Die(isKill: false);
        summonList.Clear();
    }

    /// <summary>Called when the speed of the field has changed.</summary>
    public void UpdateMoveAndShootSpeed()
    {
        foreach (var summon in summonList)
        {
            SetSpeed(summon.Data, summon.Cfg);
            summon.UpdateSpeed();
        }
    }

    void Appear(SummonParam call)
    {
        var row = call.cfg;
        var data = new SpriteData(SPRITE_TYPE_SUMMON, row.Id, 0) { ModelId = row.Model };
        data.SetAttribute(SPRITE_ATK, call.atk);
        data.SetAttribute(SPRITE_ATK_RANGE, row.AtkDistance);
        SetSpeed(data, row);

        var summon = SpriteManager.I.CreateSprite<TSummon>(data);
        summon.Reset(PositionOf(row, call.pos));
        summonList.Add(summon);
    }

    static void SetSpeed(SpriteData data, CR8Summon row)
    {
        int times = AdEventGameData.I.OriginTimes;
        data.SetAttribute(SPRITE_MOVE_SPEED, (int)(row.Spd * 1000) * times);
        data.SetAttribute(SPRITE_SHOOT_SPEED, row.AtkSpeed * 1000 / times);
    }

    static Vector3 PositionOf(CR8Summon row, Vector3 hero)
    {
        var middle = hero;
        if (row.BornType == RandomInField && MapManager.I.MapInfo_.Alive is { } map) middle = map.MapBattleCenter.Position;
        if (row.PositionOffset is not [var x, var z]) return middle;

        return row.BornType switch
        {
            BesideHero => middle + new Vector3(x, 0, z),
            RandomInField => middle + new Vector3(RandomUtils.Range(-x, x), 0, RandomUtils.Range(-z, z)),
            _ => middle,
        };
    }
}
