using Game.Sprite.Fight;

namespace Game.Sprite;

/// <summary>A creature summoned by a hero's skill. Fights on its own for several seconds and can't be hurt.</summary>
public sealed class TSummon : TActor
{
    public TSummon() => NavMoveComp = new(this);

    public NavMeshMoveComp NavMoveComp { get; }

    public CR8Summon Cfg => CH<CR8Summon>.I(Data.SpriteId)!;

    /// <summary>Remaining lifetime in seconds.</summary>
    public float Life { get; private set; }

    public override void Reset(Vector3 pos)
    {
        Life = Cfg.SurvivalTime;
        base.Reset(pos);
        NavMoveComp.SetMoveTargetPos(pos, warp: true);
        UpdateSpeed();
        if (Cfg.BornAni == 1) PlayMotion("soldier_bron");
        if (Cfg.Born > 0) Effect.EffectManager.I.GetIdleEffectInfo(Cfg.Born).PlayEffect(this, pos);
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        Life -= seconds;
        if (Life <= 0) StateComp.Die(isKill: false);
    }

    public override void OnFallen(bool isKill)
    {
        if (Cfg.Dead > 0) Effect.EffectManager.I.GetIdleEffectInfo(Cfg.Dead).PlayEffect(this, WorldPos);
        SpriteManager.I.SetIdleSprite(this);
    }

    protected override float WalkingSpeed { set => NavMoveComp.Speed = value; }

    protected override SpriteFightComp NewFightComp() => new SpriteSummonFightComp(this);
}
