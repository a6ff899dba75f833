using Game.Effect;
using Game.Fight.Buff;
using Game.Sprite;
using Game.Sprite.Fight;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Fight.Skill;

public enum SkillTargetTypeEnum { NONE, ENEMY, FRIEND, Self, Call }

public enum SkillTriggerModeEnum { NONE, AttackCount, Probability, Replace, Active }

public enum SkillAttackRangeTypeEnum { SINGLE_ATTACK = 1, GROUP_ATTACK, RECT_GROUP_ATTACK }

public enum DiatanceTypeEnum { Far = 1, Short }

/// <summary>
/// A skill of an actor, or its plain attack. Ranged skills hit when their projectile arrives, and melee skills after a short delay.
/// </summary>
public abstract class TBaseSkill
{
    const int VoicePercent = 15;

    /// <summary>Value of Type2 for projectiles that are launched even if the target has died. No skill in the table has it.</summary>
    const int UninterruptibleShot = 4;

    readonly Action<int, object?, object?> onArrived;

    // Seconds until the next steps of the current use; null for steps that are done or not needed.
    float? untilLaunch;
    float? untilFlight;
    float? untilHit;
    float? untilHitSound;

    TActor? target;
    EffectInfo? castEffect;

    protected TBaseSkill(TActor owner, CR8Skill row)
    {
        actor = owner;
        Row = row;
        onArrived = (_, hit, _) => OnFlyEffectMoveEndCallBack((TActor)hit!);
    }

    public CR8Skill Row { get; }

    protected TActor actor { get; }

    static float Speed => AdEventGameData.I.OriginTimes;

    static bool IsAudible => MainTabs.IsAtBoard;

    /// <summary>Uses the skill. Without a target, there is no direct hit, and projectiles fly where the actor is facing.</summary>
    public virtual void Trigger(TActor? aimedAt)
    {
        target = aimedAt;
        SkillLog.Use(actor, Row, aimedAt);
        SkillUtils.NewSkillBullet(actor, Row, aimedAt);
        if (Row.CastBuff > 0 && Row.Target == (int)SkillTargetTypeEnum.Self)
            actor.FightComp.BuffData.AddBuff(Row.CastBuff, default, null);
        ShowLaunch();
        if (target != null) PrepareHit();
    }

    /// <summary>Uses the skill at a position, and starts its buff there.</summary>
    public void TriggerCastBuffByCall(Vector3 worldPos)
    {
        if (Row.Target != (int)SkillTargetTypeEnum.Call || Row.CastBuff < 1) return;

        SkillLog.Use(actor, Row, null);
        untilLaunch = Row.LaunchDelay / Speed;
        BuffUtils.AddNoTargetBuffLogic(Row.CastBuff, new(FightManager.GetHeroHurt(actor), worldPos), actor);
    }

    public void Update(float seconds)
    {
        if (CountDown(ref untilLaunch, seconds)) PlayCastEffect();
        if (CountDown(ref untilFlight, seconds)) PlayFlyEffect();
        if (CountDown(ref untilHitSound, seconds)) PlayHitSound();
        if (CountDown(ref untilHit, seconds)) HitNearby();
    }

    public void Reset()
    {
        untilLaunch = null;
        untilFlight = null;
        untilHit = null;
        untilHitSound = null;
        target = null;
        castEffect?.ResetEffect();
        EffectManager.I.RecycleEffectInfo(castEffect);
        castEffect = null;
    }

    /// <summary>Called when the skill hits an actor.</summary>
    protected abstract void SkillCalculateHurt(TActor hit);

    /// <summary>Returns true once, when the time is up.</summary>
    static bool CountDown(ref float? left, float seconds)
    {
        left -= seconds;
        if (left is null or > 0) return false;

        left = null;
        return true;
    }

    /// <summary>Whether the target is a soldier who has left the tower or is being dragged.</summary>
    static bool HasLeftTower(TActor hit)
    {
        if (!hit.Data.IsSolider) return false;

        return !hit.Data.IsOnTower || Map.MapManager.I.Operation?.DragingActor == hit;
    }

    static void Play(List<int> sounds)
    {
        int sound = RandomUtils.RandomOne(sounds);
        if (sound != 0) GameAudio.PlayAudioInQ5R8(sound);
    }

    void ShowLaunch()
    {
        untilLaunch = Row.LaunchDelay / Speed;
        foreach (float delay in Row.LaunchCameraAni)
            if (delay > 0) CameraShakeUtils.ShakeCamera(delay);

        if (!IsAudible) return;

        PlayBBSound();
        PlayLaunchSound();
    }

    void PrepareHit()
    {
        if (Row.DistanceType == (int)DiatanceTypeEnum.Short)
        {
            untilHit = Row.HitDelay;
            untilHitSound = Row.HitSoundDelay;
        }
        else
        {
            untilFlight = Row.CastDelay / Speed;
        }
    }

    /// <summary>Occasionally plays a line spoken by the attacker.</summary>
    void PlayBBSound()
    {
        if (RandomUtils.Range(1, 101) <= VoicePercent) Play(Row.BBSound);
    }

    void PlayLaunchSound() => Play(Row.LaunchSound);

    void PlayHitSound()
    {
        if (IsAudible) Play(Row.HitSound);
    }

    void PlayCastEffect()
    {
        if (Row.LaunchEffects < 1) return;

        bool isAtMuzzle = Row.Direction == 1;
        castEffect ??= EffectManager.I.CreateEffectInfo(Row.LaunchEffects);
        castEffect.PlayEffect(actor, isAtMuzzle ? actor.FightComp.GetFireStartPos() : actor.WorldPos, autoDestory: false);
        if (!isAtMuzzle || actor.Figure.Alive is not { } figure) return;

        var turn = Quaternion.FromEuler(FightConfig.SPRITE_SOLDIER_ATTACK_ANGLE(actor.AnimComp.AnimDirection));
        castEffect.Tran.Alive?.Rotation = figure.Transform.Rotation * turn;
    }

    /// <summary>
    /// Launches the projectile, unless one of the two has died in the meantime or the attacker is being moved. For exceptions, see
    /// <see cref="UninterruptibleShot"/>.
    /// </summary>
    void PlayFlyEffect()
    {
        if (Row.CastEffects < 1 || actor.Data.IsDie || target is not { IsActive: true } aimedAt) return;
        if (Row.Type2 != UninterruptibleShot && (aimedAt.Data.IsDie || !actor.FightComp.IsCanFight)) return;

        EffectManager.I.GetIdleEffectInfo(Row.CastEffects, Row.HitEffects)
            .PlayEffect(actor, aimedAt, actor.FightComp.GetFireStartPos(), null, onArrived);
    }

    void OnFlyEffectMoveEndCallBack(TActor hit)
    {
        PlayHitSound();
        if (FightManager.I.IsFightEnd) return;

        SkillCalculateHurt(hit);
        if (Row.Target == (int)SkillTargetTypeEnum.FRIEND) actor.FightComp.UpdateTarget();
    }

    void HitNearby()
    {
        if (target is not { IsActive: true } hit || HasLeftTower(hit)) return;

        if (Row.HitEffects > 0)
            EffectManager.I.GetIdleEffectInfo(Row.HitEffects).PlayEffect(hit, hit.WorldPos);
        SkillCalculateHurt(hit);
    }
}
