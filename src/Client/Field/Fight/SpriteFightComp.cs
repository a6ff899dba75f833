namespace Game.Sprite.Fight;

/// <summary>An actor's target, skills and buffs. Each subclass decides when to attack.</summary>
public abstract class SpriteFightComp(TActor owner)
{
    public TActor? target { get; protected set; }

    public bool IsValidTarget => target is { IsActive: true, Data.IsDie: false };

    public SkillData SkillData { get; } = new(owner);

    public BuffData BuffData { get; } = new(owner);

    /// <summary>False while the player drags the actor, and while a soldier is being merged or swapped automatically.</summary>
    public virtual bool IsCanFight => true;

    public bool CanDrag => BuffData.CanDrag;

    protected TActor actor => owner;

    protected float AttackTimeInterval =>
        actor.Data.GetUnits(SpriteConfig.SPRITE_SHOOT_SPEED) / (1 + BuffData.AttackSpeedBuffVal);

    public void Init() => SkillData.InitSkillInfo();

    /// <summary>Clears the target and ends all skills and buffs in progress.</summary>
    public virtual void Reset()
    {
        SkillData.Reset();
        BuffData.Reset();
        target = null;
    }

    public void Dispose() => SkillData.Dispose();

    public virtual void Update(float seconds)
    {
        SkillData.Update(seconds);
        BuffData.Update(seconds);
    }

    /// <summary>Returns where a shot starts, depending on the actor's direction. For enemies, this is the position of the figure.</summary>
    public Vector3 GetFireStartPos()
    {
        if (actor.Figure.Alive is not { } figure) return actor.WorldPos;
        if (actor.Data.IsEnemy) return figure.Transform.Position;

        // Use the parent's coordinates, because the figure itself is mirrored when it faces west.
        var muzzle = Vector3.Transform(
            FightConfig.SPRITE_SOLDIER_ATTACK_OFFSET(actor.AnimComp.AnimDirection), figure.Transform.LocalRotation);
        return figure.SceneObject.Parent!.Transform.ToWorld(figure.Transform.LocalPosition + muzzle);
    }

    /// <summary>Called when the target of an attack has died.</summary>
    public virtual void OnTargetFallen() => target = null;

    /// <summary>Called when a skill for friends has reached its target. Makes the actor choose its own target again.</summary>
    public void UpdateTarget() => target = null;

    /// <summary>Applies damage. Does nothing for actors that can't be hurt.</summary>
    public virtual void Hurt(int hurt, int color, TActor? attacker) { }

    /// <summary>Called when the actor may walk on, for example after a knock-back.</summary>
    public virtual void ResumeWalking() { }

    /// <summary>Rolls for a critical hit, which increases the damage and has its own colour.</summary>
    protected static (int Hurt, int Color, bool IsCrit) RollCrit(int hurt, int color) =>
        Utils.RandomUtils.IsInRandomRange(0f, 100f, MetaConfig.CritPercent)
            ? ((int)(MetaConfig.CritDamagePercent / 100 * hurt), ColorConst.DEFAULT_CRIT_COLOR, true)
            : (hurt, color, false);
}
