namespace LocalServer;

/// <summary>
/// A ranking of who wins the most stages during the event, regardless of where they start. After the last stage, winning it again counts.
/// </summary>
sealed class StageRankingEventFeature(
    TableSet tables, EventCalendarFeature calendar, AssetFeature assets, HeroFeature heroes, EventRaceFeature races)
    : EventOfKind(tables, calendar, assets, heroes)
{
    /// <summary>Content id of the rewards for the ranking.</summary>
    const int RankingContentId = 101;

    const int MaxShown = 100;

    /// <summary>Number of stages that an active neighbour wins during the event.</summary>
    const int ActiveScore = 35;

    public override EventKind Kind => EventKind.StageRanking;

    public override bool ShowsDeeds(EventRun run, int day, Deed deed) => deed == Deed.StagesWon;

    public override IMessage Describe(Player player, EventRun run)
    {
        var places = Standings(run);
        return new ActvTmplRankNtf
        {
            actvID = run.Id,
            rankRewards = races.Prizes(RankingContentId),
            items = races.Shown(places, MaxShown),
            selfScore = WonBy(player, run),
            selfPos = EventRaceFeature.RankOf(player, places),
        };
    }

    public override void Close(Player player, EventRun run)
    {
        int place = EventRaceFeature.RankOf(player, Standings(run));
        races.Award(player, run, place, races.PrizeOf(RankingContentId, place));
    }

    static long WonBy(Player player, EventRun run) => player.Sections.Peek<EventBook>().Runs[run.Id].TotalOf(Deed.StagesWon);

    List<RacePlace> Standings(EventRun run)
    {
        var race = new Contest($"stages {run.Id}", run.Start, run.Days, ActiveScore);

        // Players can look up a neighbour's stage. The neighbour can't have won more stages than that.
        return races.Standings(
            run, player => WonBy(player, run), (neighbour, time) => Math.Min(neighbour.ScoreAt(race, time), neighbour.StageAt(time) - 1));
    }
}
