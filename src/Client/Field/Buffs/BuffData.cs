using Game.Fight.Buff;
using static Game.Fight.Buff.BuffTypeEnum;

namespace Game.Sprite;

/// <summary>
/// The buffs on one actor. What they change is asked for when it is needed and never written into the actor, so nothing has to be undone
/// when one of them ends.
/// </summary>
public sealed class BuffData(TActor actor)
{
    // What the column BuffRepeat says of a buff that the actor has already. Any other value begins it anew.
    const int AlwaysAnother = 1;
    const int LeavesActive = 2;

    readonly List<TBaseBuff> buffList = [];
    readonly Queue<float> generalAttackHurtMultipleBuffVal = [];

    /// <summary>How many are on the actor.</summary>
    public int Count => buffList.Count;

    /// <summary>The share by which it strikes harder.</summary>
    public float AttackBuffVal => Strongest(AddAttack);

    /// <summary>The share by which it strikes faster.</summary>
    public float AttackSpeedBuffVal => Strongest(AddAttackSpeed);

    /// <summary>What its skills reach farther around their target, in world units.</summary>
    public float AttackRangeBuffVal => Sum(AddAttackRange);

    /// <summary>What each blow that it takes is multiplied by; 0 for none.</summary>
    public float HurtMultipleBuffVal => Sum(AddDamage);

    /// <summary>The share of its pace that is left.</summary>
    public float MoveFactor => IsStunned ? 0 : 1 - Strongest(Ice);

    public bool IsFrozen => ContainBuffType(IceFrozen);

    /// <summary>Whether the actor can neither walk nor strike.</summary>
    public bool IsStunned => IsFrozen || ContainBuffType(Dizzy);

    /// <summary>The time of the game until which nobody can lift the actor.</summary>
    public float DragCD { get; set; }

    public bool CanDrag => !IsFrozen && Clock.HasReached(DragCD);

    /// <summary>Adds the buff of that row, or begins it anew if it is there already.</summary>
    public void AddBuff(int buffId, BuffParameter parameter, TActor? attacker)
    {
        if (CH<CR8Buff>.I(buffId) is not { } row) return;

        var buff = row.BuffRepeat == AlwaysAnother ? null : FindBuff(buffId);
        if (buff != null && row.BuffRepeat == LeavesActive) return;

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
        DropEnded();
    }

    public void Update(float seconds)
    {
        if (buffList.Count == 0) return;

        // A blow may be the actor's last, which ends all of them.
        for (int i = 0; i < buffList.Count; i++) buffList[i].Update(seconds);
        DropEnded();
    }

    /// <summary>Ends all of them: the actor has fallen, or the level is over.</summary>
    public void Reset()
    {
        generalAttackHurtMultipleBuffVal.Clear();
        DragCD = 0;
        if (buffList.Count == 0) return;

        for (int i = 0; i < buffList.Count; i++) buffList[i].RemoveBuff();
        DropEnded();
    }

    public int CheckAttackBuff(int hurt) => (int)((1 + AttackBuffVal) * hurt);

    public int CheckHurtMultipleBuff(int hurt)
    {
        float factor = HurtMultipleBuffVal;
        return factor > 0 ? (int)(factor * hurt) : hurt;
    }

    /// <summary>Lets the next blow count that many times as much.</summary>
    public void AddMultiple(float factor) => generalAttackHurtMultipleBuffVal.Enqueue(factor);

    /// <summary>Uses up the next factor; 0 if there is none.</summary>
    public float GetGeneralAttackHurtMultipleBuff() => generalAttackHurtMultipleBuffVal.TryDequeue(out float factor) ? factor : 0;

    void DropEnded()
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

    /// <summary>Lets the actor show and feel what is on it now.</summary>
    void Apply()
    {
        actor.UpdateSpeed();
        actor.AnimComp.FreezeFrame = IsStunned;
        if (!actor.Data.IsHero) actor.VisibleColor = ColorOfBuffs();
    }

    Color ColorOfBuffs()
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
        float most = 0;
        foreach (var buff in buffList)
            if (buff.IsActive && buff.BuffType == type) most = Math.Max(most, buff.Row.BuffParam1);
        return most;
    }
}
