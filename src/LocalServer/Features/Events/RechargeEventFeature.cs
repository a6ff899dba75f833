namespace LocalServer;

/// <summary>The diamonds in bought packs unlock gifts.</summary>
sealed class RechargeEventFeature(TableSet tables, EventCalendarFeature calendar, AssetFeature assets, HeroFeature heroes)
    : EventOfKind(tables, calendar, assets, heroes)
{
    /// <summary>Key of the count of bought diamonds.</summary>
    const int Bought = 0;

    public override EventKind Kind => EventKind.Recharge;

    public ActvRechargeRewardAck Claim(Player player, ActvRechargeRewardReq request)
    {
        var err = Claim(player, request.actvID, request.cfgID, out var granted);
        return new() { err = err, actvID = request.actvID, rewards = granted };
    }

    public void OnPackBought(Player player, PackBought bought)
    {
        foreach (var run in Running(player))
        {
            ProgressOf(player, run).Count(Bought, bought.Diamonds);
            Notify(player, run);
        }
    }

    public override IEnumerable<EventPrize> Waiting(Player player, EventRun run, int day) => Reached(player, run)
        .Where(step => !ProgressOf(player, run).Claimed.Contains(step.ID))
        .Select(step => new EventPrize(step.ID, GoodsOf(step.Reward)));

    public override IMessage Describe(Player player, EventRun run) => new ActvTmplRechargeNtf
    {
        actvID = run.Id,
        contentID = run.Row.ContentId,
        cumulative = (int)Diamonds(player, run),
        ri = [.. Reached(player, run)
            .Select(step => new RechargeInfo { cfgID = step.ID, isReward = ProgressOf(player, run).Claimed.Contains(step.ID) })],
        cfg = [.. Steps(run).Select(Describe)],
    };

    static long Diamonds(Player player, EventRun run) => ProgressOf(player, run).Counts.GetValueOrDefault(Bought);

    RechargeCfg Describe(CActvCumulativeRecharge step) =>
        new() { cfgID = step.ID, gem = step.Gem, rewards = ShownGoodsOf(step.Reward) };

    IEnumerable<CActvCumulativeRecharge> Steps(EventRun run) =>
        Tables.All<CActvCumulativeRecharge>().Where(step => step.ContentID == run.Row.ContentId).OrderBy(step => step.Gem);

    IEnumerable<CActvCumulativeRecharge> Reached(Player player, EventRun run)
    {
        long diamonds = Diamonds(player, run);
        return Steps(run).Where(step => step.Gem <= diamonds);
    }
}
