using Game.Sprite;
using static Game.Fight.Buff.BuffTypeEnum;

namespace Game.Fight.Buff;

/// <summary>Creates buffs and reuses those that have ended. Also runs the buffs that belong to a position instead of an actor.</summary>
public sealed class BuffManager : SessionIns<BuffManager>
{
    readonly Dictionary<int, Stack<TBaseBuff>> idleBuffDic = [];
    readonly List<TBaseBuff> places = [];

    /// <summary>Number of buffs at positions in the field, and number of unused ones.</summary>
    internal (int Places, int Idle) Counts => (places.Count, idleBuffDic.Values.Sum(waiting => waiting.Count));

    /// <summary>Returns null if the row's type is unknown.</summary>
    public TBaseBuff? GetBuffInfo(CR8Buff row) => IdleOf(row.Id).TryPop(out var idle) ? idle : CreateBuff(row);

    public void RecycleBuffInfo(TBaseBuff buff) => IdleOf(buff.Row.Id).Push(buff);

    /// <summary>Starts a buff at a position.</summary>
    public void AddAtPosition(CR8Buff row, BuffParameter parameter, TActor? attacker)
    {
        if (GetBuffInfo(row) is not { } buff) return;

        places.Add(buff);
        buff.AddBuff(null, parameter, attacker);
    }

    public void Update(float seconds)
    {
        // Don't use foreach: killing the last monster ends the level, which clears the list.
        for (int i = 0; i < places.Count; i++) places[i].Update(seconds);

        for (int i = places.Count - 1; i >= 0; i--)
        {
            if (places[i].IsActive) continue;

            RecycleBuffInfo(places[i]);
            places.RemoveAt(i);
        }
    }

    /// <summary>Ends the buffs at positions.</summary>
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
