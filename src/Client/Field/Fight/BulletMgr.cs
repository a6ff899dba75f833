using Game.Effect;
using Game.Sprite;
using Skeln.Map;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Level;

/// <summary>One use of a skill: whose it is, how hard it strikes, and from where it goes which way.</summary>
public readonly record struct SkillCast(TActor Source, CR8Skill Skill, int Hurt, Vector3 Forward, Vector3 Place);

/// <summary>What flies through the field and strikes whom it meets.</summary>
public sealed class BulletMgr : SessionIns<BulletMgr>
{
    readonly List<TBullet> allBullet = [];

    internal int Count => allBullet.Count;

    /// <summary>One bullet for each row of the group.</summary>
    public void SpawnGroup(int group, SkillCast cast)
    {
        foreach (var row in CH<CR8BulltGroup>.RawList())
            if (row.GroupId == group) allBullet.Add(new(row, cast));
    }

    public void Update(float seconds)
    {
        // Those that burst may add others.
        for (int i = 0; i < allBullet.Count; i++) allBullet[i].Update(seconds);
        allBullet.RemoveAll(static bullet => bullet.IsOver);
    }

    /// <summary>Shows their ways for one frame.</summary>
    /// <param name="seconds">So far ahead; 0 is to the end.</param>
    public void DrawWays(float seconds)
    {
        foreach (var bullet in allBullet) bullet.DrawWay(seconds);
    }

    public void Clear()
    {
        foreach (var bullet in allBullet) bullet.Dispose();
        allBullet.Clear();
    }

    protected override void OnSessionEnd() => Clear();
}

public enum BulletType { Time = 1, Space, Duration }

/// <summary>One of them. It carries a hit box along, and may burst into others where it ends.</summary>
public sealed class TBullet
{
    readonly CR8BulltGroup cfg;
    readonly SkillCast cast;
    readonly Vector3 velocity;
    Vector3 place;
    float untilStart, left;
    EffectInfo? effectInfo;
    THitBox? hitBox;

    public TBullet(CR8BulltGroup row, SkillCast from)
    {
        cfg = row;
        cast = from;
        var direction = Vector3.TransformNormal(from.Forward, Matrix4x4.CreateRotationY(-row.AngleOffset * MathF.PI / 180));
        velocity = direction * row.Speed * AdEventGameData.I.OriginTimes;
        place = from.Place + StartOffset(row, direction);
        (untilStart, left) = (row.CastDelay, row.Time);
        IsOver = row.BulletType == (int)BulletType.Time || row.CastEffects < 1;
    }

    public bool IsOver { get; private set; }

    public void Update(float seconds)
    {
        if (IsOver || (untilStart -= seconds) > 0) return;
        if (effectInfo == null) Start();

        place += velocity * seconds;
        effectInfo!.Tran.Alive?.Position = place;
        hitBox?.UpdatePos(place);
        left -= seconds;

        bool hasMet = cfg.BulletType == (int)BulletType.Space && hitBox is { HasStruck: true };
        if (left <= 0 || hasMet) Burst();
    }

    public void DrawWay(float seconds) =>
        GizmosTools.DrawLine(place, place + velocity * (seconds > 0 ? Math.Min(seconds, left) : left));

    public void Dispose()
    {
        IsOver = true;
        effectInfo?.HideAndDestory();
        effectInfo = null;
        hitBox?.Dispose();
        hitBox = null;
    }

    static Vector3 StartOffset(CR8BulltGroup row, Vector3 direction)
    {
        if (row.PositionOffset is not [var across, var away]) return default;
        if (row.BornType != 1) return row.Speed > 0 ? new(across, 0, away) : direction * (1 + Math.Max(0, across) + Math.Max(0, away));

        // Somewhere in the field, wherever the one stands who throws it.
        var middle = MapManager.I.MapInfo_.Alive?.MapBattleCenter.Position ?? default;
        return middle + new Vector3(RandomUtils.Range(-across, across), 0, RandomUtils.Range(-away, away));
    }

    void Start()
    {
        effectInfo = EffectManager.I.GetIdleEffectInfo(cfg.CastEffects);
        effectInfo.PlayEffect(place, autoDestory: false);
        if (velocity != default) effectInfo.Tran.Alive?.LookAt(place + velocity);
        if (CH<CR8ImpactBox>.I(cfg.ImpactID) is { } box)
            hitBox = HitBoxMgr.I.SpawnHitBox(box, cast with { Place = place }, left > 0 ? left : box.LiveTmie);
    }

    void Burst()
    {
        Dispose();
        TryTriggerSubBullet();
    }

    void TryTriggerSubBullet()
    {
        if (cfg.SubBulletGroupID > 0)
            BulletMgr.I.SpawnGroup(cfg.SubBulletGroupID, cast with { Place = place });
    }
}
