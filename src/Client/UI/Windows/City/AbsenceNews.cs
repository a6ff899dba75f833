namespace UI;

/// <summary>Selects the most important news for a returning player.</summary>
static class AbsenceNews
{
    const int MaxLines = 4;

    /// <summary>Letters about fights for the alliance's buildings.</summary>
    const int BuildingHeld = 17111617, BuildingLost = 17111618;

    /// <summary>Index of the building's name among those letters' arguments, after the attacker and the location.</summary>
    const int NameArgumentIndex = 2;

    const int ThroneWon = 17111671, PositionGranted = 17111674, Crowned = 17111675;

    /// <summary>
    /// Mailboxes in the order of the news: letters from players, alliance events, reports about other players, reports about gathering and
    /// monsters, everything else.
    /// </summary>
    static readonly MailBoxType[] boxes =
        [MailBoxTypePersonal, MailBoxTypeUnion, MailBoxTypeReport, MailBoxTypeFoldReport, MailBoxTypeSystem];

    /// <summary>Text key of the throne's name, as used in letters. The throne is the first row; its towers follow.</summary>
    static string Throne => TableSet.Current.All<CKingWarBuilding>()[0].Name;

    /// <summary>Events on the map come first, then letters, then rewards and finished research.</summary>
    /// <param name="time">Start of the absence, in milliseconds of server time.</param>
    public static List<News> Since(long time)
    {
        var letters = UnreadSince(time).ToLookup(letter => letter.HasUnclaimedGifts);
        News[] events = [.. AbsenceReport.I.Past.Take(MaxLines / 2).Select(News.FromPastNews)];
        News[] gains = [.. Gains([.. letters[true]])];

        // Letters fill the space left by the others, but get at least half of the lines.
        int room = Math.Max(MaxLines / 2, MaxLines - events.Length - gains.Length);
        return [.. events.Concat(FromLetters(letters[false]).Take(room)).Concat(gains).Take(MaxLines)];
    }

    static IEnumerable<MailData> UnreadSince(long time) => boxes
        .SelectMany(box => LMail.I.GetMailBoxCacheController(box)?.Mails ?? [])
        .Where(letter => !letter.isRead && letter.Head.createdAt >= time && IsRelevant(letter));

    /// <summary>False for letters that no longer matter, and for those about single fights for the throne.</summary>
    static bool IsRelevant(MailData letter)
    {
        int post = LPlayer.I.ThroneWarPositionId;
        if (letter.title.mailCfgID == Crowned) return post == MetaConfig.KingWar_King_ID;
        if (letter.title.mailCfgID == PositionGranted) return post != 0;

        string building = BuildingIn(letter);
        if (!LPlayer.I.IsPlayerInUnion()) return building == "" && letter.title.mailCfgID != ThroneWon;
        if (letter.title.mailCfgID == ThroneWon) return letter.Head.createdAt > AbsenceReport.I.ThroneLostAt;

        return building != Throne;
    }

    /// <summary>Finished research, and gifts that the player can claim. All letters with gifts share one line.</summary>
    static IEnumerable<News> Gains(IReadOnlyList<MailData> gifted)
    {
        if (gifted.Count > 0) yield return News.FromPrizes(gifted);

        var researched = AbsenceReport.I.Researched;
        if (researched.Count > 0) yield return News.FromResearch(researched);

        int gifts = AllianceGiftGameData.I.TotalRedPoint;
        if (gifts > 0 && LPlayer.I.IsPlayerInUnion()) yield return News.FromAllianceGifts(gifts);
    }

    /// <summary>Combines similar letters into one line each. Lost buildings come first.</summary>
    static IEnumerable<News> FromLetters(IEnumerable<MailData> letters) => letters
        .GroupBy(LetterGroupKey.Of)
        .OrderByDescending(group => group.Key.Kind == BuildingLost)
        .Select(News.FromLetters);

    static string BuildingIn(MailData letter) => letter.title.mailCfgID is BuildingHeld or BuildingLost
        ? letter.title.headline.args.ElementAtOrDefault(NameArgumentIndex)?.strv ?? ""
        : "";

    /// <summary>
    /// Key for combining similar letters: the player who wrote them or, for automatic ones, their type and the alliance's building.
    /// </summary>
    readonly record struct LetterGroupKey(long SenderId, int Kind, string Building)
    {
        public static LetterGroupKey Of(MailData letter) =>
            letter.IsFromPlayer ? new(letter.from.id, 0, "") : new(0, letter.title.mailCfgID, BuildingIn(letter));
    }
}
