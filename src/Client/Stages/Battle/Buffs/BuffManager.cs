namespace Dizi.Game.Sprite.Fight;

/// <summary>Manages all buffs of the battle: adds, refreshes or refuses them, and removes them when they expire.</summary>
public sealed class BuffManager : SessionIns<BuffManager>
{
    readonly List<TBaseBuffInfo> buffs = [];
    int lastUniqueId;

    /// <summary>
    /// Adds a buff to the owner, or refreshes it if it is from the same sender. Buffs from different senders add up, to the limit in the
    /// table.
    /// </summary>
    public void AddBuff(TActor sender, TActor owner, int buffId)
    {
        if (CH<CArmyBuff>.I(buffId) is not { } row)
        {
            BattleAssets.Report($"can not find buffCfg , buffId = {buffId}");
            return;
        }

        if (IsExistBuff(sender, owner, buffId) is { } present)
        {
            present.FlushBuffTime();
            return;
        }

        bool isFull = row.MaxSuperpose > 0 && GetOwnerBuffListByBuffId(owner, buffId).Count >= row.MaxSuperpose;
        if (owner.IsGone || isFull) return;

        bool hurtsOverTime = row.BuffType == (int)BuffEffectTypeEnum.ContinuousDamage;
        int uniqueId = ++lastUniqueId;
        var buff = hurtsOverTime
            ? new TContinuousDamageBuffInfo(sender, owner, row, uniqueId)
            : new TBaseBuffInfo(sender, owner, row, uniqueId);
        Apply(buff);
    }

    public TBaseBuffInfo? IsExistBuff(TActor sender, TActor owner, int buffId) =>
        owner.FightComp.BuffData.Buffs.FirstOrDefault(buff => buff.sender == sender && buff.buffId == buffId);

    public List<TBaseBuffInfo> GetOwnerBuffListByBuffId(TActor owner, int buffId) =>
        [.. owner.FightComp.BuffData.Buffs.Where(buff => buff.buffId == buffId)];

    public List<TBaseBuffInfo> GetOwnerBuffListByBuffType(TActor owner, BuffEffectTypeEnum type) =>
        [.. owner.FightComp.BuffData.Buffs.Where(buff => buff.Type == type)];

    public List<TBaseBuffInfo> GetBuffListByBuffId(int buffId) => buffs.FindAll(buff => buff.isActive && buff.buffId == buffId);

    public void RemoveBuffByUniqueId(int uniqueId) => End(buff => buff.uniqueId == uniqueId);

    /// <summary>Removes the buffs of a fallen sender, except for those that outlast it, as all in the table do.</summary>
    public void RemoveBuffBySender(TActor sender) => End(buff => buff.sender == sender && buff.buffCfg.IsRemoveByCreatorDie > 0);

    /// <summary>Ends all buffs.</summary>
    public void Reset() => End(_ => true);

    internal void Update(float seconds)
    {
        foreach (var buff in buffs) buff.Update(seconds);
        buffs.RemoveAll(buff => !buff.isActive);
    }

    void Apply(TBaseBuffInfo buff)
    {
        buffs.Add(buff);
        buff.owner.FightComp.BuffData.AddBuff(buff);
    }

    void End(Predicate<TBaseBuffInfo> which)
    {
        foreach (var buff in buffs.FindAll(which)) buff.Remove();
        buffs.RemoveAll(buff => !buff.isActive);
    }
}
