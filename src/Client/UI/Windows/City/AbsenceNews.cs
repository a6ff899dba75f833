namespace UI;

/// <summary>Chooses what a player who was away should know first.</summary>
static class AbsenceNews
{
    const int MostLines = 4;

    /// <summary>Letters about fights for buildings of the alliance.</summary>
    const int BuildingHeld = 17111617, BuildingLost = 17111618;

    /// <summary>Where those letters name the building among their arguments: after who came, and where.</summary>
    const int PlaceOfName = 2;

    const int ThroneWon = 17111671, PostGiven = 17111674, Crowned = 17111675;

    /// <summary>Boxes of letters, the most pressing first: fights, what the alliance has been through, the harvest, all else.</summary>
    static readonly MailBoxType[] boxes =
        [MailBoxTypePersonal, MailBoxTypeUnion, MailBoxTypeReport, MailBoxTypeFoldReport, MailBoxTypeSystem];

    /// <summary>The throne's name in letters. Its row stands before those of the towers around it.</summary>
    static string Throne => TableSet.Current.All<CKingWarBuilding>()[0].Name;

    /// <summary>What the alliance has lost comes first, then letters, then gains.</summary>
    /// <param name="time">When the absence began, in server milliseconds.</param>
    public static List<News> Since(long time)
    {
        var letters = UnreadSince(time).ToLookup(letter => letter.HasGiftsWaiting);
        News[] losses = [.. Homecoming.I.Past.Take(MostLines / 2).Select(News.OfPast)];
        News[] gains = [.. Gains([.. letters[true]])];

        // Letters fill what the others leave, and at least half.
        int room = Math.Max(MostLines / 2, MostLines - losses.Length - gains.Length);
        return [.. losses.Concat(OfLetters(letters[false]).Take(room)).Concat(gains).Take(MostLines)];
    }

    static IEnumerable<MailData> UnreadSince(long time) => boxes
        .SelectMany(box => LMail.I.GetMailBoxCacheController(box)?.Mails ?? [])
        .Where(letter => !letter.isRead && letter.Head.createdAt >= time && IsWorthTelling(letter));

    /// <summary>
    /// Buildings and the throne don't matter to a player who has left the alliance, nor do a throne that it has lost since and a place at
    /// the court that he no longer has. The throne is fought for every other day, and only the end of that is news.
    /// </summary>
    static bool IsWorthTelling(MailData letter)
    {
        int post = LPlayer.I.ThroneWarPositionId;
        if (letter.title.mailCfgID == Crowned) return post == MetaConfig.KingWar_King_ID;
        if (letter.title.mailCfgID == PostGiven) return post != 0;

        string building = BuildingIn(letter);
        if (!LPlayer.I.IsPlayerInUnion()) return building == "" && letter.title.mailCfgID != ThroneWon;
        if (letter.title.mailCfgID == ThroneWon) return letter.Head.createdAt > Homecoming.I.ThroneLostAt;

        return building != Throne;
    }

    /// <summary>What the player has won, or can fetch. All letters that bring gifts share a line.</summary>
    static IEnumerable<News> Gains(IReadOnlyList<MailData> gifted)
    {
        if (gifted.Count > 0) yield return News.OfPrizes(gifted);

        var researched = Homecoming.I.Researched;
        if (researched.Count > 0) yield return News.OfResearch(researched);

        int gifts = AllianceGiftGameData.I.TotalRedPoint;
        if (gifts > 0 && LPlayer.I.IsPlayerInUnion()) yield return News.OfAllianceGifts(gifts);
    }

    /// <summary>A line for all letters that are alike, lost buildings first.</summary>
    static IEnumerable<News> OfLetters(IEnumerable<MailData> letters) => letters
        .GroupBy(Likeness.Of)
        .OrderByDescending(alike => alike.Key.Kind == BuildingLost)
        .Select(News.OfLetters);

    static string BuildingIn(MailData letter) => letter.title.mailCfgID is BuildingHeld or BuildingLost
        ? letter.title.headline.args.ElementAtOrDefault(PlaceOfName)?.strv ?? ""
        : "";

    /// <summary>
    /// What alike letters have in common: the player who wrote them, or else their kind and the building of the alliance.
    /// </summary>
    readonly record struct Likeness(long Writer, int Kind, string Building)
    {
        public static Likeness Of(MailData letter) =>
            letter.IsFromPlayer ? new(letter.from.id, 0, "") : new(0, letter.title.mailCfgID, BuildingIn(letter));
    }
}
