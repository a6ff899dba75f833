using Game.Sprite;
using static Game.Fight.Buff.BuffTypeEnum;

namespace Game.Fight.Buff;

/// <summary>Makes buffs and keeps those that have ended for the next time. Buffs of a place it holds itself.</summary>
public sealed class BuffManager : SessionIns<BuffManager>
{
    readonly Dictionary<int, Stack<TBaseBuff>> idleBuffDic = [];
    readonly List<TBaseBuff> places = [];

    /// <summary>How many act at places of the field, and how many wait.</summary>
    internal (int Places, int Idle) Counts => (places.Count, idleBuffDic.Values.Sum(waiting => waiting.Count));

    /// <summary>Null for a row of no known kind.</summary>
    public TBaseBuff? GetBuffInfo(CR8Buff row) => IdleOf(row.Id).TryPop(out var idle) ? idle : CreateBuff(row);

    public void RecycleBuffInfo(TBaseBuff buff) => IdleOf(buff.Row.Id).Push(buff);

    /// <summary>Begins a buff of a place.</summary>
    public void AddAtPlace(CR8Buff row, BuffParameter parameter, TActor? attacker)
    {
        if (GetBuffInfo(row) is not { } buff) return;

        places.Add(buff);
        buff.AddBuff(null, parameter, attacker);
    }

    public void Update(float seconds)
    {
        // A blow may fell the last monster, and the end of the level clears the list.
        for (int i = 0; i < places.Count; i++) places[i].Update(seconds);

        for (int i = places.Count - 1; i >= 0; i--)
        {
            if (places[i].IsActive) continue;

            RecycleBuffInfo(places[i]);
            places.RemoveAt(i);
        }
    }

    /// <summary>Called when the level is over.</summary>
    public void Clear()
    {
        foreach (var buff in places)
        {
            buff.RemoveBuff();
            RecycleBuffInfo(buff);
        }

        places.Clear();
    }

    protected override void OnSessionEnd()
    {
        Clear();
        idleBuffDic.Clear();
    }

    static TBaseBuff? CreateBuff(CR8Buff row) => (BuffTypeEnum)row.BuffState switch
    {
        Poison => new Buff_101(row),
        Ice => new Buff_102(row),
        MultipleAttack => new Buff_103(row),
        BuffTypeEnum.Damage => new Buff_104(row),
        AddDamage => new Buff_105(row),
        AddAttack => new Buff_106(row),
        AddAttackSpeed => new Buff_107(row),
        AddAttackRange => new Buff_108(row),
        Swamp => new Buff_109(row),
        Kill => new Buff_110(row),
        Dizzy => new Buff_111(row),
        Burn => new Buff_112(row),
        TimerBomb => new Buff_113(row),
        Thunder => new Buff_114(row),
        IceFrozen => new Buff_115(row),
        Burning => new Buff_116(row),
        _ => null,
    };

    Stack<TBaseBuff> IdleOf(int rowId) => idleBuffDic.GetOrAdd(rowId);
}
