namespace LocalServer;

/// <summary>Temporary bonuses.</summary>
sealed class BuffFeature(TableSet tables, PropertyFeature properties)
{
    public BuffListAck List(Player player, BuffListReq request)
    {
        if (player.Buffs.Active.Count > 0) player.Send(new BuffNtf { buffs = [.. player.Buffs.Active] });

        var categories = request.categories.Select(tables.Find<CBuffCategory>).OfType<CBuffCategory>()
            .Select(row => new BuffCategoryProperty { Category = row.Id, Properties = [.. row.AffectAtomProperty] });
        return new() { BuffMapProperty = [.. categories] };
    }

    /// <summary>Adds a buff. If one with the same row and strength is already active, that one is extended instead.</summary>
    public void Add(Player player, int buffId, int value, TimeSpan duration)
    {
        var buffs = player.Buffs;
        var buff = buffs.Active.Find(active => active.cfgID == buffId && active.value == value);
        if (buff == null)
        {
            buff = new Buff { ID = ++buffs.LastId, cfgID = buffId, value = value, toID = player.Id, endTs = player.NowMilliseconds };
            buffs.Active.Add(buff);
        }

        buff.durationMs += (long)duration.TotalMilliseconds;
        buff.endTs += (long)duration.TotalMilliseconds;
        player.Schedule(new BuffEnded(buff.ID), buff.endTs);
        player.Send(new BuffNtf { buffs = [buff] });
        properties.Refresh(player);
    }

    public void OnEnded(Player player, BuffEnded ended)
    {
        player.Buffs.Active.RemoveAll(buff => buff.ID == ended.Id);
        player.Send(new BuffDeleteNtf { ids = [ended.Id] });
        properties.Refresh(player);
    }

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        foreach (var buff in player.Buffs.Active)
        {
            var category = tables.Find<CBuffCategory>(tables.Find<CBuff>(buff.cfgID)?.Category ?? 0);
            foreach (int property in category?.AffectAtomProperty ?? []) sum.Add(property, buff.value);
        }
    }
}

sealed record BuffEnded(long Id) : PlayerEvent;

sealed class Buffs
{
    public List<Buff> Active { get; } = [];
    public long LastId { get; set; }
}

static class BuffSection
{
    extension(Player player)
    {
        public Buffs Buffs => player.Section<Buffs>();
    }
}
