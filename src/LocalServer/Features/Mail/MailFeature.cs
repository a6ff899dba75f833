using Game.Config;

namespace LocalServer;

/// <summary>
/// All letters. Features send theirs through <see cref="Send"/>, and those from one person to another through <see cref="Deliver"/>. Gifts
/// are claimed here, once per letter.
/// </summary>
sealed class MailFeature(World world, TableSet tables, HeroFeature heroes)
{
    /// <summary>Template of letters from one person to another.</summary>
    public const int PersonalTemplate = 17111201;

    /// <summary>The modules of a letter for its text and for its gifts.</summary>
    public const int TextModule = 17131001, RewardModule = 17131002;

    /// <summary>The module with the buttons for the detailed log and the bonuses of a fight.</summary>
    public const int StoryModule = 17131029;

    const int MaxPersonalLetters = 300;

    /// <summary>
    /// Sends a letter to a player, who may be offline. The template determines the box and the texts, and the arguments fill the
    /// placeholders in all texts.
    /// </summary>
    /// <param name="rewards">What the player can claim with the letter.</param>
    /// <param name="report">Additional modules, in the order in which they are shown.</param>
    public void Send(
        Player receiver, int template, IEnumerable<LetterArg>? args = null, IEnumerable<Amount>? rewards = null,
        params IEnumerable<MailModule> report)
    {
        var text = new MailText { args = [.. (args ?? []).Select(arg => arg.Value)] };
        List<MailModule> content = [.. report];

        // Report modules show the text of their template themselves. The buttons for a fight don't, so that needs a text module.
        bool speaksItself = content.Exists(module => module.mailModuleCfgID != StoryModule);
        var row = tables.Get<CMail>(template);
        bool hasWords = row.LcContent?.Txt is { Length: > 0 };
        if (hasWords && !speaksItself) content.Insert(0, new() { mailModuleCfgID = TextModule, text = text });

        var gifts = Amount.Sum(rewards ?? []);
        if (gifts is not []) content.Add(new() { mailModuleCfgID = RewardModule, reward = new() { attachment = [.. gifts] } });

        Deliver(receiver, new Mail
        {
            boxID = (MailBoxType)row.Box,
            from = new MailAddr { typ = MailAddrType.MailAddrSyc },
            title = new MailTitle
            {
                mailCfgID = template,
                headline = text,
                subhead = text,
                icon = new Icon { iconType = MailIconType.MailIconMail },
            },
            content = new MailModules { items = content },
        });
    }

    /// <summary>Sends rewards that a player hasn't claimed, if there are any.</summary>
    /// <param name="source">Where the rewards came from, as named in the letter.</param>
    public void SendUnclaimed(Player receiver, LetterArg source, IEnumerable<Amount> prizes)
    {
        var goods = Amount.Sum(prizes);
        if (goods is not []) Send(receiver, EventFeature.UnclaimedLetter, [source], goods);
    }

    /// <summary>Creates a letter from one person to another, without delivering it.</summary>
    public static Mail PersonalLetter(UnifyPlayerInfo writer, LetterArg title, LetterArg text)
    {
        var head = writer.head;
        return new()
        {
            boxID = MailBoxTypePersonal,
            from = new() { typ = MailAddrType.MailAddrPlayer, id = writer.ID },
            title = new()
            {
                mailCfgID = PersonalTemplate,
                headline = new() { args = [LetterArg.Alliance(writer.unionNickName).Value, ((LetterArg)head.name).Value] },
                subhead = WordsOf(title),
                icon = head.ToIcon(MailIconType.MailIconMail),
            },
            content = new() { items = [new() { mailModuleCfgID = TextModule, text = WordsOf(text) }] },
        };

        static MailText WordsOf(LetterArg arg) => new() { args = [arg.Value], fallbackText = arg.Value.strv };
    }

    /// <summary>
    /// Puts a finished letter into its box, with a new id and the time of the event that it reports. Letters from people whom the receiver
    /// has blocked are dropped.
    /// </summary>
    public void Deliver(Player receiver, Mail letter)
    {
        if (receiver.HasBlocked(letter.from.id)) return;

        letter.mailID = world.Shared.Get<MailIds>().Next(receiver.NowMilliseconds);
        letter.createdAt = world.Moment;
        letter.haveAttachment = GiftsOf(letter).Any();
        receiver.Mailbox.Letters.Add(letter);

        // Players who are offline can't delete letters, so limit what others can fill the box with.
        var personal = receiver.Mailbox.Letters.FindAll(other => other.title.mailCfgID == PersonalTemplate && !other.isStar);
        if (personal.Count > MaxPersonalLetters) receiver.Mailbox.Letters.Remove(personal[0]);

        receiver.Raise(new MailboxChanged());
    }

    public GetAttachmentAck Claim(Player player, GetAttachmentReq request)
    {
        if (player.Mailbox.Find(request.mailID) is not { } letter) return ErrCodeMailNotFound;
        if (!letter.haveAttachment) return ErrCodeMailNoAttachment;
        if (letter.isGetAttachment) return ErrCodeMailAlreadyCollected;

        Claim(player, [letter]);
        return new() { mailIds = [letter.mailID] };
    }

    /// <summary>Claims the gifts of all letters in a box, and marks all of them as read.</summary>
    public GetAttachmentAllAck ClaimAll(Player player, GetAttachmentAllReq request)
    {
        var box = player.Mailbox.In(request.boxID);
        var full = box.FindAll(HasUnclaimedGifts);
        foreach (var letter in box) letter.isRead = true;
        Claim(player, full);
        return new() { boxID = request.boxID, num = full.Count };
    }

    /// <summary>
    /// Removes expired letters, and the oldest reports if there are too many. Letters that the player has kept don't expire, and neither do
    /// those with unclaimed gifts.
    /// </summary>
    public void OnLoggedIn(Player player, LoggedIn _)
    {
        var letters = player.Mailbox.Letters;
        letters.RemoveAll(letter => !letter.isStar && !HasUnclaimedGifts(letter) && IsExpired(letter, player.Now));

        foreach (var box in new[] { MailBoxTypeReport, MailBoxTypeFoldReport })
        {
            foreach (var old in player.Mailbox.In(box).Skip((int)MetaConfig.BattleReportSavingNum))
                letters.Remove(old);
        }
    }

    void Claim(Player player, List<Mail> letters)
    {
        foreach (var letter in letters)
        {
            letter.isRead = true;
            letter.isGetAttachment = true;
        }

        heroes.GrantGifts(player, [.. letters.SelectMany(GiftsOf)]);
        player.Raise(new MailboxChanged());
    }

    /// <summary>Uses the letter's id, which contains its time of arrival. The event that it reports may be older.</summary>
    bool IsExpired(Mail letter, DateTimeOffset now)
    {
        int days = tables.Find<CMail>(letter.title.mailCfgID)?.Lifetime ?? 0;
        var arrival = DateTimeOffset.FromUnixTimeMilliseconds(letter.mailID);
        return days > 0 && now >= arrival.AddDays(days);
    }

    static bool HasUnclaimedGifts(Mail letter) => letter is { haveAttachment: true, isGetAttachment: false };

    static IEnumerable<Amount> GiftsOf(Mail letter) => letter.content.items
        .Where(module => module.mailModuleCfgID == RewardModule)
        .SelectMany(module => module.reward.attachment)
        .Select(gift => (Amount)gift);
}

/// <summary>A letter has arrived, was removed or has changed its state, so the client should check its mail.</summary>
sealed record MailboxChanged : PlayerEvent;

/// <summary>
/// Assigns letter ids from the clock, so that they don't start again if the server's data is deleted: clients store letters by id.
/// </summary>
sealed class MailIds
{
    long last;

    public long Next(long nowMilliseconds) => last = Math.Max(last + 1, nowMilliseconds);
}

[SavedApart]
sealed class Mailbox
{
    /// <summary>Oldest first.</summary>
    public List<Mail> Letters { get; } = [];

    public Mail? Find(long id) => Letters.Find(letter => letter.mailID == id);

    /// <summary>Newest first.</summary>
    public List<Mail> In(MailBoxType box) => [.. Letters.Where(letter => letter.boxID == box).OrderByDescending(letter => letter.mailID)];
}

static class MailboxSection
{
    extension(Player player)
    {
        public Mailbox Mailbox => player.Section<Mailbox>();
    }
}
