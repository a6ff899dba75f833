using Dizi.Game.Data;

namespace UI;

/// <summary>A piece of news for a returning player, with a link to the matching window.</summary>
/// <param name="Icon">Name of a picture, or a display key.</param>
/// <param name="Time">In milliseconds of server time; 0 if the time doesn't matter.</param>
sealed record News(string Icon, string Text, Action Open, long Time = 0)
{
    const long Day = TimeSpan.MillisecondsPerDay;

    /// <summary>How long ago it happened. Empty if it was less than a day ago, or if the time doesn't matter.</summary>
    public string Age => Time != 0 && GameTime.Time - Time >= Day ? UIHelper.FormatTimeAgo(Time) : "";

    public static News FromPastNews(PastNews news) => new("icon/flag", MailFormatter.FormatMailText(news.words, news.text), () =>
    {
        AbsenceReport.I.MarkRead(news);
        MainTabs.GoToPosition(news.place.Units.X, news.place.Units.Z);
    }, news.time);

    public static News FromResearch(IReadOnlyList<BuildingTechInfo> techs) =>
        new("icon/book", AppendCount(LocalizationMgr.Format("Reminder_research", techs[0].Name), techs.Count), () =>
        {
            foreach (var tech in techs) AbsenceReport.I.MarkRead(tech);
            TaskUtils.JumpToEra(UIEra.eEraWidgetType.Tech);
        });

    public static News FromPrizes(IReadOnlyList<MailData> letters)
    {
        var first = FromLetters(letters);
        return letters.Count == 1 ? first : first with { Text = LocalizationMgr.Format("Away_prizes", letters.Count), Time = 0 };
    }

    public static News FromLetters(IEnumerable<MailData> letters)
    {
        var newest = letters.MaxBy(letter => letter.Head.createdAt)!;
        return new(
            $"{newest.icon}", AppendCount(MailFormatter.GetListTitle(newest), letters.Count()),
            () => PopupManager.I.ShowLayer<UIMail>(new UIMaillData { openMailData = newest }), newest.Head.createdAt);
    }

    public static News FromAllianceGifts(int count) =>
        new("icon/gift", LocalizationMgr.Format("Away_gifts", count), OpenAllianceGifts);

    static string AppendCount(string first, int count) => count == 1 ? first : LocalizationMgr.Format("Away_more", first, count - 1);

    static void OpenAllianceGifts() => MainTabs.GoTo(ALLIANCE, AllianceNavigation.OpenGifts);
}
