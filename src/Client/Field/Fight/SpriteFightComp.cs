namespace Game.Sprite.Fight;

/// <summary>How an actor fights: whom it is after, its skills and its buffs. Each kind decides for itself when to strike.</summary>
public abstract class SpriteFightComp(TActor owner)
{
    public TActor? target { get; protected set; }

    public bool IsValidTarget => target is { IsActive: true, Data.IsDie: false };

    public SkillData SkillData { get; } = new(owner);

    public BuffData BuffData { get; } = new(owner);

    /// <summary>False while the player carries the actor.</summary>
    public virtual bool IsCanFight => true;

    /// <summary>Nothing holds it to its place.</summary>
    public bool CanDrag => BuffData.CanDrag;

    protected TActor actor => owner;

    protected float AttackTimeInterval =>
        actor.Data.GetUnits(SpriteConfig.SPRITE_SHOOT_SPEED) / (1 + BuffData.AttackSpeedBuffVal);

    public void Init() => SkillData.InitSkillInfo();

    /// <summary>Forgets the target, and ends what skills and buffs have begun.</summary>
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

    /// <summary>Called when the target of a blow has fallen.</summary>
    public virtual void OnTargetFallen() => target = null;

    /// <summary>Called when a flying hit has arrived. The next one may go elsewhere.</summary>
    public void UpdateTarget() => target = null;

    /// <summary>Takes a blow. Only those who have a health bar are hurt.</summary>
    public virtual void Hurt(int hurt, int color, TActor? attacker) { }

    /// <summary>Called when what held the actor up is over.</summary>
    public virtual void WalkOn() { }

    /// <summary>Lets a blow strike harder now and then.</summary>
    protected static (int Hurt, int Color, bool IsCrit) RollCrit(int hurt, int color) =>
        Utils.RandomUtils.IsInRandomRange(0f, 100f, MetaConfig.CritPercent)
            ? ((int)(MetaConfig.CritDamagePercent / 100 * hurt), ColorConst.DEFAULT_CRIT_COLOR, true)
            : (hurt, color, false);
}
