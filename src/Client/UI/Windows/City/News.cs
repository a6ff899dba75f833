using Dizi.Game.Data;

namespace UI;

/// <summary>One line of what has happened while the player was away, and where it leads.</summary>
/// <param name="Icon">The name of a picture, or a display key.</param>
/// <param name="Time">In server milliseconds; 0 when it doesn't matter.</param>
sealed record News(string Icon, string Text, Action Open, long Time = 0)
{
    const long Day = TimeSpan.MillisecondsPerDay;

    const int Most = 4;

    /// <summary>Letters about fights for buildings of the alliance.</summary>
    const int BuildingHeld = 17111617, BuildingLost = 17111618;

    /// <summary>Where those letters name the building among their arguments: after who came, and where.</summary>
    const int PlaceOfName = 2;

    const int ThroneWon = 17111671;

    /// <summary>Boxes of letters, the most pressing first: fights, what the alliance has been through, the harvest, all else.</summary>
    static readonly MailBoxType[] boxes =
        [MailBoxTypePersonal, MailBoxTypeUnion, MailBoxTypeReport, MailBoxTypeFoldReport, MailBoxTypeSystem];

    /// <summary>Nobody should look for the enemy of last month. What is from today needs no date.</summary>
    public string Age => Time != 0 && GameTime.Time - Time >= Day ? UIHelper.Ago(Time) : "";

    /// <summary>
    /// The most important lines. Letters of the same kind share one, and so do all that bring gifts, but each building of the alliance has
    /// its own.
    /// </summary>
    public static List<News> Since(long time)
    {
        var unread = boxes.Select(LMail.I.GetMailBoxCacheController).SelectMany(box => box?.Mails ?? [])
            .Where(letter => !letter.isRead && letter.Head.createdAt >= time && IsWorthTelling(letter))
            .ToLookup(letter => letter.HasGiftsWaiting);
        News[] gains = [.. Gains([.. unread[true]])];

        // What the alliance has lost comes first. Letters fill what the others leave, and at least half.
        News[] past = [.. Homecoming.I.Past.Take(Most / 2).Select(OfPast)];
        int room = Math.Max(Most / 2, Most - past.Length - gains.Length);
        return [.. past.Concat(Letters(unread[false]).Take(room)).Concat(gains).Take(Most)];
    }

    /// <summary>What the player has won, or can fetch.</summary>
    static IEnumerable<News> Gains(IReadOnlyList<MailData> gifted)
    {
        if (gifted.Count > 0) yield return OfPrizes(gifted);

        var researched = Homecoming.I.Researched;
        if (researched.Count > 0) yield return OfResearch(researched);

        int gifts = AllianceGiftGameData.I.TotalRedPoint;
        if (gifts > 0 && LPlayer.I.IsPlayerInUnion())
            yield return new("icon/gift", LocalizationMgr.Format("Away_gifts", gifts), OpenAllianceGifts);
    }

    /// <summary>A line for each sender or kind of letter, lost buildings first.</summary>
    static IEnumerable<News> Letters(IEnumerable<MailData> unread) => unread
        .GroupBy(letter => (Kind: letter.IsFromPlayer ? -letter.from.id : letter.title.mailCfgID, Building: BuildingIn(letter)))
        .OrderByDescending(alike => alike.Key.Kind == BuildingLost)
        .Select(OfLetters);

    /// <summary>
    /// Buildings and the throne don't matter to who has left the alliance, nor does a throne that it has lost since. It is fought for every
    /// other day, and only the end of that is news.
    /// </summary>
    static bool IsWorthTelling(MailData letter)
    {
        string building = BuildingIn(letter);
        if (!LPlayer.I.IsPlayerInUnion()) return building == "" && letter.title.mailCfgID != ThroneWon;
        if (letter.title.mailCfgID == ThroneWon) return letter.Head.createdAt > Homecoming.I.ThroneLostAt;

        return building != TableSet.Current.All<CKingWarBuilding>()[0].Name;
    }

    static News OfPast(PastNews news) => new("icon/flag", MailFormatter.FormatMailText(news.words, news.text), () =>
    {
        Homecoming.I.Forget(news);
        MainTabs.GoToPlace(news.place.Units.X, news.place.Units.Z);
    }, news.time);

    static News OfResearch(IReadOnlyList<BuildingTechInfo> techs) =>
        new("icon/book", AndMore(LocalizationMgr.Format("Reminder_research", techs[0].Name), techs.Count), () =>
        {
            foreach (var tech in techs) Homecoming.I.Forget(tech);
            TaskUtils.JumpToEra(UIEra.eEraWidgetType.Tech);
        });

    static News OfPrizes(IReadOnlyList<MailData> letters)
    {
        var first = OfLetters(letters);
        return letters.Count == 1 ? first : first with { Text = LocalizationMgr.Format("Away_prizes", letters.Count), Time = 0 };
    }

    static News OfLetters(IEnumerable<MailData> alike)
    {
        var newest = alike.MaxBy(letter => letter.Head.createdAt)!;
        return new(
            $"{newest.icon}", AndMore(MailFormatter.TitleInList(newest), alike.Count()),
            () => PopupManager.I.ShowLayer<UIMail>(new UIMaillData { openMailData = newest }), newest.Head.createdAt);
    }

    static string AndMore(string first, int count) => count == 1 ? first : LocalizationMgr.Format("Away_more", first, count - 1);

    static string BuildingIn(MailData letter) => letter.title.mailCfgID is BuildingHeld or BuildingLost
        ? letter.title.headline.args.ElementAtOrDefault(PlaceOfName)?.strv ?? ""
        : "";

    static void OpenAllianceGifts() => MainTabs.GoTo(ALLIANCE, () => PopupManager.I.ShowLayer<UIAllianceGift>());
}
