namespace Logic;

/// <summary>Who gathers for the player at a point, and how much that is by now.</summary>
public sealed class GatherPair
{
    readonly GatherInfoAck gatherInfo;

    public GatherPair(LGatherableNpc gather, EntityInfo collector, GatherInfoAck answer)
    {
        gatherInfo = answer;
        var detail = answer.detail;
        long maxLoad = LGatherInfo.GatheringOf(collector)?.maxLoad ?? 0;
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

    /// <summary>What is left at the point. A unit belongs there until the troop has all of it.</summary>
    public int ReserveCount => (int)Math.Ceiling(gatherInfo.Gather);

    /// <summary>What the troop will have gathered once it is full or the point is empty.</summary>
    public int MostCount => (int)gatherInfo.MaxUseLoad;

    /// <summary>What the troop has gathered.</summary>
    public int UseCount => (int)gatherInfo.Current;

    /// <summary>How much is gathered in a millisecond.</summary>
    public double Speed => gatherInfo.Speed / 1000;

    /// <summary>In milliseconds. The server's times say it more exactly than the amounts, which are whole.</summary>
    public long GatherRemainTime => Math.Max(0, Math.Min(gatherInfo.detail.endTs, gatherInfo.detail.fullTs) - GameTime.Time);

    /// <summary>Counts what has been gathered. Nobody gathers during a fight.</summary>
    public void SecondTick()
    {
        if (gatherInfo.IsInBattle) return;

        // The computer may have slept since the last one.
        gatherInfo.UpdateCount = Math.Max(0, (GameTime.Time - gatherInfo.detail.lastTs) / 1000);
        double more = gatherInfo.Speed * gatherInfo.UpdateCount;
        gatherInfo.Gather = Math.Max(0, gatherInfo.OriginalGather - more);
        gatherInfo.Current = Math.Min(gatherInfo.MaxUseLoad, gatherInfo.OriginalCurrent + more);
    }

    static long AmountOf(List<TypIDVal> amounts, int resource) => amounts.Find(amount => amount.ID == resource)?.val ?? 0;
}
