using Game.Effect;
using Skeln.Map;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Level;

/// <summary>A projectile in the merge field. It can carry a hit box, and burst into other projectiles at the end of its flight.</summary>
public sealed class TBullet
{
    /// <summary>Value of BornType for projectiles that start at a random position around the middle of the field.</summary>
    const int RandomInField = 1;

    readonly CR8BulltGroup cfg;
    readonly SkillCast cast;
    readonly Vector3 velocity;
    Vector3 place;
    float untilStart;
    float left;
    EffectInfo? effectInfo;
    THitBox? hitBox;

    public TBullet(CR8BulltGroup row, SkillCast from)
    {
        cfg = row;
        cast = from;
        var direction = Vector3.TransformNormal(from.Forward, Matrix4x4.CreateRotationY(-row.AngleOffset * MathF.PI / 180));
        velocity = direction * row.Speed * AdEventGameData.I.OriginTimes;
        place = StartOf(row, from.Place, direction);
        untilStart = row.CastDelay;
        left = row.Time;
        IsOver = row.BulletType == (int)BulletType.Time || row.CastEffects < 1;
    }

    public bool IsOver { get; private set; }

    public void Update(float seconds)
    {
        if (IsOver) return;

        untilStart -= seconds;
        if (untilStart > 0) return;
        if (effectInfo == null) Start();

        place += velocity * seconds;
        effectInfo!.Tran.Alive?.Position = place;
        hitBox?.UpdatePos(place);
        left -= seconds;

        bool hasMet = cfg.BulletType == (int)BulletType.Space && hitBox is { HasHit: true };
        if (left <= 0 || hasMet) Burst();
    }

    /// <param name="seconds">Flight time to draw, in seconds; 0 for the entire remaining flight.</param>
    public void DrawPath(float seconds)
    {
        float shown = seconds > 0 ? Math.Min(seconds, left) : left;
        GizmosTools.DrawLine(place, place + velocity * shown);
    }

    public void Dispose()
    {
        IsOver = true;
        effectInfo?.HideAndDestory();
        effectInfo = null;
        hitBox?.Dispose();
        hitBox = null;
    }

    static Vector3 StartOf(CR8BulltGroup row, Vector3 origin, Vector3 direction)
    {
        if (row.PositionOffset is not [var across, var away]) return origin;

        if (row.BornType == RandomInField)
        {
            var middle = MapManager.I.MapInfo_.Alive?.MapBattleCenter.Position ?? default;
            return middle + new Vector3(RandomUtils.Range(-across, across), 0, RandomUtils.Range(-away, away));
        }

        if (row.Speed > 0) return origin + new Vector3(across, 0, away);

        // A projectile that doesn't move is placed ahead.
        return origin + direction * (1 + Math.Max(0, across) + Math.Max(0, away));
    }

    void Start()
    {
        effectInfo = EffectManager.I.GetIdleEffectInfo(cfg.CastEffects);
        effectInfo.PlayEffect(place, autoDestory: false);
        if (velocity != default) effectInfo.Tran.Alive?.LookAt(place + velocity);
        if (CH<CR8ImpactBox>.I(cfg.ImpactID) is not { } box) return;

        float lifeTime = left > 0 ? left : box.LiveTmie;
        hitBox = HitBoxMgr.I.SpawnHitBox(box, cast with { Place = place }, lifeTime);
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

/// <summary>What ends the flight of a projectile. Those of type Time are never launched.</summary>
public enum BulletType
{
    Time = 1,

    /// <summary>Bursts at the first enemy, or when its time is up.</summary>
    Space,

    /// <summary>Flies through all enemies until its time is up.</summary>
    Duration,
}
