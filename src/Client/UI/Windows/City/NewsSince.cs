using Game.Data;

namespace UI;

/// <summary>One line of what has happened while the player was away, and where it leads.</summary>
/// <param name="Icon">Of a picture or a display key.</param>
sealed record News(string Icon, string Text, Action Open)
{
    const int Most = 4;

    /// <summary>Boxes of letters, the most pressing first: fights, what the alliance has been through, the harvest, all else.</summary>
    static readonly MailBoxType[] boxes =
    [
        MailBoxType.MailBoxTypePersonal, MailBoxType.MailBoxTypeUnion, MailBoxType.MailBoxTypeReport, MailBoxType.MailBoxTypeFoldReport,
        MailBoxType.MailBoxTypeSystem,
    ];

    /// <summary>The most important lines. Letters of the same kind share one.</summary>
    public static List<News> Since(long time)
    {
        List<News> news = [.. Homecoming.I.Researched.Select(OfResearch)];
        if (AllianceGiftGameData.I.TotalRedPoint is > 0 and var gifts && LPlayer.I.IsPlayerInUnion())
            news.Add(new("icon/gift", LocalizationMgr.Format("Away_gifts", gifts), OpenAllianceGifts));

        var letters = boxes.Select(LMail.I.GetMailBoxCacheController).SelectMany(box => box?.Mails ?? [])
            .Where(letter => !letter.isRead && letter.Head.createdAt >= time)
            .GroupBy(letter => letter.IsFromPlayer ? -letter.from.id : letter.title.mailCfgID)
            .Select(OfLetters)
            .ToList();

        // Letters fill what the others leave, and at least half.
        int room = Math.Max(Most / 2, Most - news.Count);
        return [.. letters.Take(room).Concat(news).Take(Most)];
    }

    static News OfResearch(Dizi.Game.Data.BuildingTechInfo tech) => new(
        "icon/book", LocalizationMgr.Format("Reminder_research", tech.Name), () => TaskUtils.JumpToEra(UIEra.eEraWidgetType.Tech));

    static News OfLetters(IEnumerable<MailData> alike)
    {
        var newest = alike.MaxBy(letter => letter.Head.createdAt)!;
        int others = alike.Count() - 1;
        string title = MailFormatter.TitleInList(newest);
        return new(
            $"{newest.icon}", others == 0 ? title : LocalizationMgr.Format("Away_more", title, others),
            () => PopupManager.I.ShowLayer<UIMail>(new UIMaillData { openMailData = newest }));
    }

    static void OpenAllianceGifts() => MainTabs.GoTo(ALLIANCE, () => PopupManager.I.ShowLayer<UIAllianceGift>());
}
