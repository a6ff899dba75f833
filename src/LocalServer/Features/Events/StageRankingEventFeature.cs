namespace LocalServer;

/// <summary>Who comes furthest on the road.</summary>
sealed class StageRankingEventFeature(
    TableSet tables, EventCalendarFeature calendar, AssetFeature assets, HeroFeature heroes, EventRaceFeature races, MailFeature mail)
    : EventOfKind(tables, calendar, assets, heroes)
{
    const int Prizes = 101, MostShown = 100;

    public override EventKind Kind => EventKind.StageRanking;

    public override IMessage Describe(Player player, EventRun run)
    {
        var places = Places(run);
        return new ActvTmplRankNtf
        {
            actvID = run.Id,
            rankRewards = races.Prizes(Prizes),
            items = races.Shown(places, MostShown),
            selfScore = StagesOf(player),
            selfPos = EventRaceFeature.PlaceOf(player, places),
        };
    }

    public override void Close(Player player, EventRun run)
    {
        int place = EventRaceFeature.PlaceOf(player, Places(run));
        races.Award(player, run, place, races.PrizeOf(Prizes, place), mail);
    }

    /// <summary>The last stage can be won again, which brings nobody further.</summary>
    static long StagesOf(Player player) => Math.Min(player.Progress.Stage - 1, Neighbour.LastStage);

    List<RacePlace> Places(EventRun run) => races.Places(run, StagesOf, (neighbour, time) => neighbour.StageAt(time));
}
