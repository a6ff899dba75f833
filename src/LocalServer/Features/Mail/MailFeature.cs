using Game.Config;

namespace LocalServer;

/// <summary>Everybody's letters. All areas write through <see cref="Send"/>; what a letter brings is claimed here, and only once.</summary>
sealed class MailFeature(World world, TableSet tables, HeroFeature heroes)
{
    /// <summary>The template of what one person writes to another.</summary>
    public const int PersonalTemplate = 17111201;

    /// <summary>The parts of a letter that hold its text, and what can be claimed with it.</summary>
    public const int TextModule = 17131001, RewardModule = 17131002;

    /// <summary>The buttons that lead to the story of a fight.</summary>
    public const int StoryModule = 17131029;

    const int MostPersonalLetters = 300;

    /// <summary>
    /// Leaves a letter for a player, who may be away. The template gives its box and its texts, and the arguments fill all of these.
    /// </summary>
    /// <param name="rewards">What the player can claim with it.</param>
    /// <param name="report">Further parts, in the order in which they are shown.</param>
    public void Send(
        Player receiver, int template, IEnumerable<LetterArg>? args = null, IEnumerable<Amount>? rewards = null,
        params IEnumerable<MailModule> report)
    {
        var words = new MailText { args = [.. (args ?? []).Select(arg => arg.Value)] };
        List<MailModule> content = [.. report];

        // A report speaks the text of its template itself; what only leads to a story leaves it to the letter.
        bool speaksItself = content.Exists(module => module.mailModuleCfgID != StoryModule);
        var row = tables.Get<CMail>(template);
        bool hasWords = row.LcContent?.Txt is { Length: > 0 };
        if (hasWords && !speaksItself) content.Insert(0, new() { mailModuleCfgID = TextModule, text = words });

        var gifts = Amount.Sum(rewards ?? []);
        if (gifts is not []) content.Add(new() { mailModuleCfgID = RewardModule, reward = new() { attachment = [.. gifts] } });

        Deliver(receiver, new Mail
        {
            boxID = (MailBoxType)row.Box,
            from = new MailAddr { typ = MailAddrType.MailAddrSyc },
            title = new MailTitle
            {
                mailCfgID = template,
                headline = words,
                subhead = words,
                icon = new Icon { iconType = MailIconType.MailIconMail },
            },
            content = new MailModules { items = content },
        });
    }

    /// <summary>Sends what a player hasn't claimed himself, if there is anything.</summary>
    /// <param name="source">What has brought it, for the letter's texts.</param>
    public void SendUnclaimed(Player receiver, LetterArg source, IEnumerable<Amount> prizes)
    {
        var goods = Amount.Sum(prizes);
        if (goods is not []) Send(receiver, EventFeature.UnclaimedLetter, [source], goods);
    }

    /// <summary>What one person writes to another, still to be delivered.</summary>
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

        static MailText WordsOf(LetterArg words) => new() { args = [words.Value], fallbackText = words.Value.strv };
    }

    /// <summary>
    /// Puts a finished letter into its box, under an id of its own and with the time of what it tells. Blocked players write in vain.
    /// </summary>
    public void Deliver(Player receiver, Mail letter)
    {
        if (letter.from.typ == MailAddrType.MailAddrPlayer && receiver.HasBlocked(letter.from.id)) return;

        letter.mailID = world.Shared.Get<MailIds>().Next(receiver.NowMilliseconds);
        letter.createdAt = world.Moment;
        letter.haveAttachment = GiftsOf(letter).Any();
        receiver.Mailbox.Letters.Add(letter);

        // A player who is away can't throw away what others fill the box with.
        var personal = receiver.Mailbox.Letters.FindAll(other => other.title.mailCfgID == PersonalTemplate && !other.isStar);
        if (personal.Count > MostPersonalLetters) receiver.Mailbox.Letters.Remove(personal[0]);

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

    /// <summary>Claims the gifts of a whole box, and marks all its letters as read.</summary>
    public GetAttachmentAllAck ClaimAll(Player player, GetAttachmentAllReq request)
    {
        var box = player.Mailbox.In(request.boxID);
        var full = box.FindAll(HasGiftsWaiting);
        foreach (var letter in box) letter.isRead = true;
        Claim(player, full);
        return new() { boxID = request.boxID, num = full.Count };
    }

    /// <summary>
    /// Letters expire only now, since at any other time the list would change under the player's hand. Those that he keeps stay, and so do
    /// those whose gifts he hasn't claimed: he may have been away for as long as letters last.
    /// </summary>
    public void OnLoggedIn(Player player, LoggedIn _)
    {
        var letters = player.Mailbox.Letters;
        letters.RemoveAll(letter => !letter.isStar && !HasGiftsWaiting(letter) && IsExpired(letter, player.Now));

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

    /// <summary>What a letter tells may be older than the letter itself, whose id says when it has come.</summary>
    bool IsExpired(Mail letter, DateTimeOffset now)
    {
        int days = tables.Find<CMail>(letter.title.mailCfgID)?.Lifetime ?? 0;
        var arrival = DateTimeOffset.FromUnixTimeMilliseconds(letter.mailID);
        return days > 0 && now >= arrival.AddDays(days);
    }

    static bool HasGiftsWaiting(Mail letter) => letter is { haveAttachment: true, isGetAttachment: false };

    static IEnumerable<Amount> GiftsOf(Mail letter) => letter.content.items
        .Where(module => module.mailModuleCfgID == RewardModule)
        .SelectMany(module => module.reward.attachment)
        .Select(gift => (Amount)gift);
}

/// <summary>A letter has come, gone or changed its state: the moment to tell the client to look.</summary>
sealed record MailboxChanged : PlayerEvent;

/// <summary>
/// Numbers the letters by the clock, so that no id comes twice, not even at a server that was made anew: clients keep letters by their ids.
/// </summary>
sealed class MailIds
{
    long last;

    public long Next(long nowMilliseconds) => last = Math.Max(last + 1, nowMilliseconds);
}

[SavedApart]
sealed class Mailbox
{
    /// <summary>The oldest first.</summary>
    public List<Mail> Letters { get; } = [];

    public Mail? Find(long id) => Letters.Find(letter => letter.mailID == id);

    /// <summary>The newest first.</summary>
    public List<Mail> In(MailBoxType box) => [.. Letters.Where(letter => letter.boxID == box).OrderByDescending(letter => letter.mailID)];
}

static class MailboxSection
{
    extension(Player player)
    {
        public Mailbox Mailbox => player.Section<Mailbox>();
    }
}
