namespace LocalServer;

/// <summary>Each day on which the player is online unlocks the next gift.</summary>
sealed class SignInEventFeature(TableSet tables, EventCalendarFeature calendar, AssetFeature assets, HeroFeature heroes)
    : EventOfKind(tables, calendar, assets, heroes)
{
    public override EventKind Kind => EventKind.SignIn;

    public ActvSignInAck Claim(Player player, ActvSignInReq request)
    {
        var err = Claim(player, request.actvID, request.day, out var granted);
        return new() { errCode = err, actvID = request.actvID, awards = granted };
    }

    public override void Visit(Player player, EventRun run) => ProgressOf(player, run).Counts.TryAdd(run.DayOf(player), 1);

    public override bool IsFinished(Player player, EventRun run) =>
        Days(run).All(day => ProgressOf(player, run).Claimed.Contains(day.StageID));

    public override IEnumerable<EventPrize> Waiting(Player player, EventRun run, int day)
    {
        var progress = ProgressOf(player, run);
        return Days(run)
            .Where(gift => gift.StageID <= progress.Counts.Count && !progress.Claimed.Contains(gift.StageID))
            .Select(gift => new EventPrize(gift.StageID, [.. gift.LcActualReward]));
    }

    public override IMessage Describe(Player player, EventRun run)
    {
        var progress = ProgressOf(player, run);
        var days = Days(run).ToList();
        int reached = Math.Min(progress.Counts.Count, days.Count);
        return new ActvLoginNtf
        {
            actvID = run.Id,
            loginDays = reached,
            rewards = Enumerable.Range(1, reached).ToDictionary(day => day, progress.Claimed.Contains),
            cfgs = days.ConvertAll(day => new LoginAccCfg
            {
                cfgID = day.StageID,
                name = day.Name,
                desc = day.Desc,
                display = day.LcDisplayReward.ToRecords(),
                rewards = day.LcActualReward.ToRecords(),
            }),
        };
    }

    IEnumerable<CActvLogin> Days(EventRun run) =>
        Tables.All<CActvLogin>().Where(day => day.ContentId == run.Row.ContentId).OrderBy(day => day.StageID);
}
