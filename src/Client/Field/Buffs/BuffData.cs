using Game.Fight.Buff;
using static Game.Fight.Buff.BuffTypeEnum;

namespace Game.Sprite;

/// <summary>The buffs on an actor. Bonuses are calculated on demand, and never written to the actor's attributes.</summary>
public sealed class BuffData(TActor actor)
{
    // Values of BuffRepeat, for a buff that the actor already has. Any other value restarts the buff.
    const int RepeatAddsAnother = 1;
    const int RepeatKeepsActive = 2;

    readonly List<TBaseBuff> buffList = [];
    readonly Queue<float> nextDamageFactors = [];

    public int Count => buffList.Count;

    /// <summary>Attack bonus, as a fraction.</summary>
    public float AttackBuffVal => Strongest(AddAttack);

    /// <summary>Attack speed bonus, as a fraction.</summary>
    public float AttackSpeedBuffVal => Strongest(AddAttackSpeed);

    /// <summary>Increase of the radius of the actor's area skills, in world units.</summary>
    public float AttackRangeBuffVal => Sum(AddAttackRange);

    /// <summary>Factor for the damage from direct hits by soldiers, summons and the dragon on the actor; 0 if there is none.</summary>
    public float HurtMultipleBuffVal => Sum(AddDamage);

    /// <summary>Factor for the walking speed.</summary>
    public float MoveFactor => IsStunned ? 0 : 1 - Strongest(Ice);

    public bool IsFrozen => ContainBuffType(IceFrozen);

    /// <summary>Whether the actor can neither walk nor strike.</summary>
    public bool IsStunned => IsFrozen || ContainBuffType(Dizzy);

    /// <summary>Game time until which the player can't drag the actor.</summary>
    public float DragCD { get; set; }

    public bool CanDrag => !IsFrozen && Clock.HasReached(DragCD);

    /// <summary>Adds a buff. If the actor already has it, the table row decides whether to restart it, ignore it or add another.</summary>
    public void AddBuff(int buffId, BuffParameter parameter, TActor? attacker)
    {
        if (CH<CR8Buff>.I(buffId) is not { } row) return;

        var buff = row.BuffRepeat == RepeatAddsAnother ? null : FindBuff(buffId);
        if (buff != null && row.BuffRepeat == RepeatKeepsActive) return;

        if (buff == null)
        {
            buff = BuffManager.I.GetBuffInfo(row);
            if (buff == null) return;

            buffList.Add(buff);
        }

        buff.AddBuff(actor, parameter, attacker);
        Apply();
    }

    public TBaseBuff? FindBuff(int buffId)
    {
        foreach (var buff in buffList)
            if (buff.IsActive && buff.Row.Id == buffId) return buff;
        return null;
    }

    public TBaseBuff? FindBuff(BuffTypeEnum type)
    {
        foreach (var buff in buffList)
            if (buff.IsActive && buff.BuffType == type) return buff;
        return null;
    }

    public bool ContainBuffType(BuffTypeEnum type) => FindBuff(type) != null;

    /// <summary>Ends a buff before its time.</summary>
    public void RemoveBuff(TBaseBuff buff)
    {
        buff.RemoveBuff();
        RemoveExpired();
    }

    public void Update(float seconds)
    {
        if (buffList.Count == 0) return;

        // Don't use foreach: the damage may kill the actor, which ends all buffs.
        for (int i = 0; i < buffList.Count; i++) buffList[i].Update(seconds);
        RemoveExpired();
    }

    /// <summary>Ends all buffs, for example when the actor has died, the level is over or the player picks up a soldier.</summary>
    public void Reset()
    {
        nextDamageFactors.Clear();
        DragCD = 0;
        if (buffList.Count == 0) return;

        for (int i = 0; i < buffList.Count; i++) buffList[i].RemoveBuff();
        RemoveExpired();
    }

    public int CheckAttackBuff(int hurt) => (int)((1 + AttackBuffVal) * hurt);

    public int CheckHurtMultipleBuff(int hurt)
    {
        float factor = HurtMultipleBuffVal;
        return factor > 0 ? (int)(factor * hurt) : hurt;
    }

    /// <summary>Multiplies the damage of the actor's next direct hit, whether by a skill or a plain attack.</summary>
    public void QueueDamageFactor(float factor) => nextDamageFactors.Enqueue(factor);

    /// <summary>Returns the factor for the current hit and removes it; 0 if there is none.</summary>
    public float GetGeneralAttackHurtMultipleBuff() => nextDamageFactors.TryDequeue(out float factor) ? factor : 0;

    void RemoveExpired()
    {
        int before = buffList.Count;
        for (int i = before - 1; i >= 0; i--)
        {
            if (buffList[i].IsActive) continue;

            BuffManager.I.RecycleBuffInfo(buffList[i]);
            buffList.RemoveAt(i);
        }

        if (buffList.Count < before) Apply();
    }

    /// <summary>Updates the actor's speed, animation and tint.</summary>
    void Apply()
    {
        actor.UpdateSpeed();
        actor.AnimComp.FreezeFrame = IsStunned;
        if (!actor.Data.IsHero) actor.VisibleColor = GetTint();
    }

    Color GetTint()
    {
        if (ContainBuffType(Poison)) return ColorConst.BUFF_POISON_SPRITE_COLOR;
        if (ContainBuffType(Ice) || IsFrozen) return ColorConst.BUFF_SLOW_DOWN_SPRITE_COLOR;
        return Color.White;
    }

    float Sum(BuffTypeEnum type)
    {
        float sum = 0;
        foreach (var buff in buffList)
            if (buff.IsActive && buff.BuffType == type) sum += buff.Row.BuffParam1;
        return sum;
    }

    float Strongest(BuffTypeEnum type)
    {
        float maxValue = 0;
        foreach (var buff in buffList)
            if (buff.IsActive && buff.BuffType == type) maxValue = Math.Max(maxValue, buff.Row.BuffParam1);
        return maxValue;
    }
}
