using Game.Fight.Skill;
using static Game.Sprite.SpriteConfig;

namespace Game.Sprite.Fight;

/// <summary>
/// How an actor fights. This one is that of soldiers and of the dragon: they strike the enemy who came first of all within reach, at their
/// own pace, as long as anybody is there.
/// </summary>
public class SpriteFightComp(TActor owner)
{
    SpriteTargetTrigger? targetTrigger;

    /// <summary>Seconds to the next attack; null while nobody is in reach.</summary>
    float? untilAttack;

    /// <summary>False while the player carries the actor, or while he is on his way to be merged.</summary>
    bool isCanFight = true;

    public TActor? target { get; protected set; }

    public bool IsValidTarget => target is { IsActive: true, Data.IsDie: false };

    public SkillData SkillData { get; } = new(owner);

    public BuffData BuffData { get; } = new(owner);

    /// <summary>False while the player carries the actor.</summary>
    public virtual bool IsCanFight => isCanFight;

    /// <summary>Nothing holds it to its place.</summary>
    public bool CanDrag => BuffData.CanDrag;

    protected TActor actor => owner;

    /// <summary>Nobody fights from the player's hand, or while he waits to be merged; nor does a dragon that has fallen.</summary>
    bool IsAtPost => isCanFight && (actor.Data.IsOnTower || actor.Data is { IsDragon: true, IsDie: false });

    protected float AttackTimeInterval => actor.Data.GetUnits(SPRITE_SHOOT_SPEED) / (1 + BuffData.AttackSpeedBuffVal);

    public virtual void Init()
    {
        if (!actor.Data.IsEnemy && !actor.Data.IsHero && !actor.Data.IsSummon) targetTrigger ??= new(actor);
        SkillData.InitSkillInfo();
    }

    public virtual void Reset()
    {
        ResetNoTarget();
        targetTrigger?.ClearAllTarget();
    }

    public virtual void Dispose() => SkillData.Dispose();

    /// <summary>Lets the actor fight, or takes him off his post. Then he forgets what he was about to do, and his buffs end.</summary>
    public void UpdateCanFight(bool canFight)
    {
        isCanFight = canFight;
        if (!canFight) ResetNoTarget();
    }

    public virtual void Update(float seconds)
    {
        SkillData.Update(seconds);
        BuffData.Update(seconds);
        if (targetTrigger is not { } reach || !IsAtPost) return;
        if (BuffData.IsStunned)
        {
            UpdateAttack(false);
            return;
        }

        reach.Radius = actor.Data.GetUnits(SPRITE_ATK_RANGE);
        if (reach.Update()) target = null;

        bool hasEnemies = reach.targetList.Count > 0;
        if (hasEnemies != untilAttack.HasValue) UpdateAttack(hasEnemies);
        if (untilAttack is not { } left) return;

        untilAttack = left - seconds;
        if (untilAttack <= 0) Attack();
    }

    /// <summary>Begins to attack, or ends it.</summary>
    public void UpdateAttack(bool attack)
    {
        if (attack && isCanFight)
        {
            untilAttack = 0;
        }
        else if (untilAttack != null)
        {
            untilAttack = null;
            if (!actor.Data.IsDie) actor.StateComp.Stand();
        }
    }

    /// <summary>Decides whom to strike, and with what.</summary>
    public void AttackLogic()
    {
        if (!IsValidTarget) target = FindAttackTarget();
        if (target is not { } enemy || !isCanFight)
        {
            UpdateAttack(false);
            return;
        }

        var (mode, index) = SkillUtils.SoldierSkillTriggerLogic(SkillData);
        if (enemy is TMonster monster && !actor.Data.IsDragon) monster.FightComp.StartToCounterAttack(actor);

        untilAttack = AttackTimeInterval;
        if (mode == (int)SkillTriggerModeEnum.NONE)
            actor.StateComp.Attack(mode, index, enemy);
        else
            actor.StateComp.Skill(mode, index, enemy);
    }

    /// <summary>Where a shot leaves the actor as it faces now. An enemy's shot comes out of its figure.</summary>
    public Vector3 GetFireStartPos()
    {
        if (actor.Figure.Alive is not { } figure) return actor.WorldPos;
        if (actor.Data.IsEnemy) return figure.Transform.Position;

        // The figure itself is mirrored when it looks to the west, so the muzzle is a point of what it stands in.
        var muzzle = Vector3.Transform(
            FightConfig.SPRITE_SOLDIER_ATTACK_OFFSET(actor.AnimComp.AnimDirection), figure.Transform.LocalRotation);
        return figure.SceneObject.Parent!.Transform.ToWorld(figure.Transform.LocalPosition + muzzle);
    }

    /// <summary>Strikes once more, at once. The next blow still comes when it is due.</summary>
    public void AttackForce()
    {
        if (!IsAtPost || BuffData.IsStunned) return;

        if (!IsValidTarget) target = FindAttackTarget();
        if (target is { } enemy) actor.StateComp.Strike(enemy);
    }

    /// <summary>Called when the target has fallen. The next enemy is struck at once.</summary>
    public virtual void OnTargetFallen()
    {
        target = null;
        if (untilAttack != null) AttackLogic();
    }

    /// <summary>Called when a flying hit has arrived. The next one may go elsewhere.</summary>
    public void UpdateTarget() => target = null;

    /// <summary>Takes a blow. Only who has a health bar is hurt.</summary>
    public virtual void Hurt(int hurt, int color, TActor? attacker) { }

    /// <summary>Called when what held the actor up is over.</summary>
    public virtual void WalkOn() { }

    /// <summary>Lets a blow strike harder now and then.</summary>
    protected static (int Hurt, int Color, bool IsCrit) RollCrit(int hurt, int color) =>
        Utils.RandomUtils.IsInRandomRange(0f, 100f, MetaConfig.CritPercent)
            ? ((int)(MetaConfig.CritDamagePercent / 100 * hurt), ColorConst.DEFAULT_CRIT_COLOR, true)
            : (hurt, color, false);

    void ResetNoTarget()
    {
        UpdateAttack(false);
        SkillData.Reset();
        BuffData.Reset();
        target = null;
    }

    TActor? FindAttackTarget()
    {
        foreach (var enemy in targetTrigger?.targetList ?? [])
            if (!enemy.Data.IsDie) return enemy;
        return null;
    }

    void Attack()
    {
        if (actor.StateComp.IsInSkill)
            untilAttack = AttackTimeInterval;
        else
            AttackLogic();
    }
}
