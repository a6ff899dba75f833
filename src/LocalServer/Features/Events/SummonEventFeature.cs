namespace LocalServer;

/// <summary>An event in which players get a gift for each of the first monsters that they defeat on the map each day.</summary>
sealed class SummonEventFeature(TableSet tables, EventCalendarFeature calendar, AssetFeature assets, HeroFeature heroes, MailFeature mail)
    : EventOfKind(tables, calendar, assets, heroes)
{
    const int GiftsPerDay = 5;
    const int GiftLetter = 17111654;

    public override EventKind Kind => EventKind.Summon;

    public void OnDeed(Player player, DeedDone done)
    {
        if (done.Deed != Deed.Monsters) return;

        foreach (var run in Running(player))
        {
            var progress = ProgressOf(player, run);
            int today = run.DayOf(player);
            if (progress.Counts.GetValueOrDefault(today) >= GiftsPerDay) continue;

            progress.Count(today);
            mail.Send(
                player, GiftLetter, [LetterArg.Text(run.Row.LcTitle), progress.Counts[today], GiftsPerDay], [.. run.Row.LcDisplayReward]);
        }
    }

    public override IMessage Describe(Player player, EventRun run) => new ActvTmplSummonMonsterNtf { actvID = run.Id };
}
