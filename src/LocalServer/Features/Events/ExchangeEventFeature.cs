namespace LocalServer;

/// <summary>Winning stages earns tokens, which can be exchanged for goods. They are lost when the event closes.</summary>
sealed class ExchangeEventFeature(TableSet tables, EventCalendarFeature calendar, AssetFeature assets, HeroFeature heroes)
    : EventOfKind(tables, calendar, assets, heroes)
{
    const int Token = 5000002;
    const int MaxTokensAtOnce = 3, MaxTokensPerDay = 60;
    const int MaxExchangesAtOnce = 999;

    /// <summary>The counts contain the number of exchanges by offer id and, from this key on, the tokens found on each day.</summary>
    const int FirstDayKey = 1000;

    public override EventKind Kind => EventKind.Exchange;

    public ActvExchangeAck? Exchange(Player player, ActvExchangeReq request)
    {
        if (Find(player, request.actvID) is not { } run) return new() { errCode = ErrCodeActvAlreadyEnd, actvID = request.actvID };
        if (!TryBeginPurchase(player, run)) return null;

        var answer = new ActvExchangeAck { actvID = request.actvID, errCode = TryExchange(player, run, request, out var offer) };
        if (answer.errCode == ErrCodeSuccess)
        {
            ProgressOf(player, run).Count(offer!.Id, request.times);
            answer.awards = [.. Assets.Grant(player, offer.Changeitem.Times(request.times))];
        }

        Notify(player, run);
        return answer;
    }

    public void OnStageWon(Player player, StageWon _)
    {
        foreach (var run in Running(player))
        {
            int today = FirstDayKey + run.DayOf(player);
            var progress = ProgressOf(player, run);
            long left = MaxTokensPerDay - progress.Counts.GetValueOrDefault(today);
            long found = Math.Min(left, player.Random.Next(1, MaxTokensAtOnce + 1));
            if (found <= 0) continue;

            progress.Count(today, found);
            Assets.Grant(player, Amount.Item(Token, found));
            Notify(player, run);
        }
    }

    public override void Close(Player player, EventRun run) => Assets.Set(player, Amount.Item(Token, 0));

    public override IMessage Describe(Player player, EventRun run) => new ActvTmplExchangeNtf
    {
        actvID = run.Id,
        contentID = run.Row.ContentId,
        limits = [.. Offers(run).Select(offer => new ActvExchangeLimits { cfgID = offer.Id, cnt = (int)TimesOf(player, run, offer) })],
        cfgs = [.. Offers(run).Select(offer => new ActvExchangeCfg
        {
            cfgID = offer.Id,
            needItems = offer.Needitem.ToRecords(),
            exchangeItems = offer.Changeitem.ToRecords(),
            limit = offer.Limit,
        })],
    };

    static long TimesOf(Player player, EventRun run, CActvExchange offer) => ProgressOf(player, run).Counts.GetValueOrDefault(offer.Id);

    ErrCode TryExchange(Player player, EventRun run, ActvExchangeReq request, out CActvExchange? offer)
    {
        offer = Offers(run).FirstOrDefault(candidate => candidate.Id == request.exchangeCfgID);
        if (offer == null || request.times is < 1 or > MaxExchangesAtOnce) return ErrCodeWrongParam;
        if (offer.Limit > 0 && TimesOf(player, run, offer) + request.times > offer.Limit) return ErrCodeShopBuyLimitErr;

        return Assets.TryPay(player, offer.Needitem.Times(request.times));
    }

    IEnumerable<CActvExchange> Offers(EventRun run) => Tables.All<CActvExchange>().Where(offer => offer.ContentId == run.Row.ContentId);
}
