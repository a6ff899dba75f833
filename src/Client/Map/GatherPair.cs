namespace Logic;

/// <summary>Progress of one of the player's troops that is gathering resources.</summary>
public sealed class GatherPair
{
    readonly GatherInfoAck gatherInfo;

    public GatherPair(LGatherableNpc gather, EntityInfo collector, GatherInfoAck answer)
    {
        gatherInfo = answer;
        var detail = answer.detail;
        long maxLoad = LGatherInfo.GatherInfoOf(collector)?.maxLoad ?? 0;
        long before = detail.got.Sum(load => load.val);

        answer.OriginalGather = AmountOf(detail.remains, gather.RssId);
        answer.Gather = answer.OriginalGather;
        answer.OriginalCurrent = AmountOf(detail.cur, gather.RssId);
        answer.Current = answer.OriginalCurrent;

        answer.Speed = 1000 * (detail.speed.Find(speed => speed.ID == gather.RssId)?.val ?? 0);
        answer.CanUseLoad = Math.Max(0, maxLoad - before);
        answer.MaxUseLoad = Math.Min(answer.CanUseLoad, answer.Gather + answer.Current);
        answer.IsInBattle = collector.IsInBattle();
    }

    /// <summary>Amount left at the resource point, rounded up.</summary>
    public int ReserveCount => (int)Math.Ceiling(gatherInfo.Gather);

    /// <summary>Amount that the troop will have gathered there when it is full or the resource point is empty.</summary>
    public int MaxCount => (int)gatherInfo.MaxUseLoad;

    /// <summary>Amount that the troop has gathered at this resource point so far.</summary>
    public int UseCount => (int)gatherInfo.Current;

    /// <summary>Amount gathered per millisecond.</summary>
    public double Speed => gatherInfo.Speed / 1000;

    /// <summary>In milliseconds.</summary>
    public long GatherRemainTime => Math.Max(0, Math.Min(gatherInfo.detail.endTs, gatherInfo.detail.fullTs) - GameTime.Time);

    public void SecondTick()
    {
        if (gatherInfo.IsInBattle) return;

        // Don't count the calls, since the computer may have been asleep in the meantime.
        gatherInfo.UpdateCount = Math.Max(0, (GameTime.Time - gatherInfo.detail.lastTs) / 1000);
        double more = gatherInfo.Speed * gatherInfo.UpdateCount;
        gatherInfo.Gather = Math.Max(0, gatherInfo.OriginalGather - more);
        gatherInfo.Current = Math.Min(gatherInfo.MaxUseLoad, gatherInfo.OriginalCurrent + more);
    }

    static long AmountOf(List<TypIDVal> amounts, int resource) => amounts.Find(amount => amount.ID == resource)?.val ?? 0;
}
