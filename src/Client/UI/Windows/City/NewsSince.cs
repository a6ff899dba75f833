using Dizi.Game.Data;

namespace UI;

/// <summary>One line of what has happened while the player was away, and where it leads.</summary>
/// <param name="Icon">Of a picture or a display key.</param>
sealed record News(string Icon, string Text, Action Open)
{
    const int Most = 4;

    /// <summary>Reports of fights for buildings of the alliance. They name the building after who came, and where.</summary>
    const int BuildingHeld = 17111617, BuildingLost = 17111618, PlaceOfName = 2;

    /// <summary>Boxes of letters, the most pressing first: fights, what the alliance has been through, the harvest, all else.</summary>
    static readonly MailBoxType[] boxes =
    [
        MailBoxType.MailBoxTypePersonal, MailBoxType.MailBoxTypeUnion, MailBoxType.MailBoxTypeReport, MailBoxType.MailBoxTypeFoldReport,
        MailBoxType.MailBoxTypeSystem,
    ];

    /// <summary>The most important lines. Letters of the same kind share one, but each building of the alliance has its own.</summary>
    public static List<News> Since(long time)
    {
        List<News> news = [.. Homecoming.I.Researched.Select(OfResearch)];
        if (AllianceGiftGameData.I.TotalRedPoint is > 0 and var gifts && LPlayer.I.IsPlayerInUnion())
            news.Add(new("icon/gift", LocalizationMgr.Format("Away_gifts", gifts), OpenAllianceGifts));

        var letters = boxes.Select(LMail.I.GetMailBoxCacheController).SelectMany(box => box?.Mails ?? [])
            .Where(letter => !letter.isRead && letter.Head.createdAt >= time)
            .GroupBy(letter => (Kind: letter.IsFromPlayer ? -letter.from.id : letter.title.mailCfgID, BuildingIn(letter)))
            .OrderByDescending(alike => alike.Key.Kind == BuildingLost)
            .Select(OfLetters)
            .ToList();

        // What the alliance has lost comes first. Letters fill what the others leave, and at least half.
        News[] past = [.. Homecoming.I.Past.Take(Most / 2).Select(OfPast)];
        int room = Math.Max(Most / 2, Most - past.Length - news.Count);
        return [.. past.Concat(letters.Take(room)).Concat(news).Take(Most)];
    }

    static News OfPast(PastNews news) => new("icon/flag", MailFormatter.FormatMailText(news.words, news.text), () =>
    {
        Homecoming.I.Forget(news);
        PosText.FlyTo(news.place.X / 1000, news.place.Z / 1000);
    });

    static News OfResearch(BuildingTechInfo tech) => new("icon/book", LocalizationMgr.Format("Reminder_research", tech.Name), () =>
    {
        Homecoming.I.Forget(tech);
        TaskUtils.JumpToEra(UIEra.eEraWidgetType.Tech);
    });

    static News OfLetters(IEnumerable<MailData> alike)
    {
        var newest = alike.MaxBy(letter => letter.Head.createdAt)!;
        int others = alike.Count() - 1;
        string title = MailFormatter.TitleInList(newest);
        return new(
            $"{newest.icon}", others == 0 ? title : LocalizationMgr.Format("Away_more", title, others),
            () => PopupManager.I.ShowLayer<UIMail>(new UIMaillData { openMailData = newest }));
    }

    static string BuildingIn(MailData letter) => letter.title.mailCfgID is BuildingHeld or BuildingLost
        ? letter.title.headline.args.ElementAtOrDefault(PlaceOfName)?.strv ?? ""
        : "";

    static void OpenAllianceGifts() => MainTabs.GoTo(ALLIANCE, () => PopupManager.I.ShowLayer<UIAllianceGift>());
}
