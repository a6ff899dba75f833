namespace LocalServer;

/// <summary>Who wins the most stages while it lasts, from wherever he stands. After the last stage its repetitions count.</summary>
sealed class StageRankingEventFeature(
    TableSet tables, EventCalendarFeature calendar, AssetFeature assets, HeroFeature heroes, EventRaceFeature races)
    : EventOfKind(tables, calendar, assets, heroes)
{
    /// <summary>The content with the prizes for the places.</summary>
    const int Prizes = 101;

    const int MostShown = 100;

    /// <summary>What an active player wins in a week, between this event's own stage and the last.</summary>
    const int ActiveScore = 35;

    public override EventKind Kind => EventKind.StageRanking;

    public override bool ShowsDeeds(EventRun run, int day, Deed deed) => deed == Deed.StagesWon;

    public override IMessage Describe(Player player, EventRun run)
    {
        var places = Places(run);
        return new ActvTmplRankNtf
        {
            actvID = run.Id,
            rankRewards = races.Prizes(Prizes),
            items = races.Shown(places, MostShown),
            selfScore = WonBy(player, run),
            selfPos = EventRaceFeature.PlaceOf(player, places),
        };
    }

    public override void Close(Player player, EventRun run)
    {
        int place = EventRaceFeature.PlaceOf(player, Places(run));
        races.Award(player, run, place, races.PrizeOf(Prizes, place));
    }

    static long WonBy(Player player, EventRun run) => player.Sections.Peek<EventBook>().Runs[run.Id].InAll(Deed.StagesWon);

    List<RacePlace> Places(EventRun run)
    {
        var race = new Contest($"stages {run.Id}", run.Start, run.Days, ActiveScore);

        // Whoever looks a neighbour up reads his stage. He can't have won more than lie before it.
        return races.Places(
            run, player => WonBy(player, run), (neighbour, time) => Math.Min(neighbour.ScoreAt(race, time), neighbour.StageAt(time) - 1));
    }
}
