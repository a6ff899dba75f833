using System.Text.Json;
using Game.Config;

namespace LocalServer;

/// <summary>
/// The mail service, which gives a client access to its character's boxes over HTTP. Titles and contents are encoded messages in Base64.
/// </summary>
sealed class MailServiceFeature(
    PeopleFeature people, MailFeature mail, SignInFeature signIn, AllianceMailFeature alliances, FileFeature files)
{
    public const string Root = "/plorn/Mail";

    const int PageSize = 20;
    const int MaxTitleLength = 100, MaxTextLength = 2000;

    static readonly MailBoxType[] boxes = [.. Enum.GetValues<MailBoxType>().Where(box => box != MailBoxTypeErr)];

    [Route($"{Root}/")]
    public object Serve(WebCall call) => signIn.AsCharacter(call, player =>
        $"{call.Method} {call.Path[Root.Length..]}" switch
        {
            "GET /info" => new { },
            "GET /login" or "GET /mail/polling" => Count(player),
            "GET /mail/list/detail" or "GET /mail/list/brief" => List(player, call),
            "GET /mail/group/list" => new { mail_group_list = Array.Empty<string>() },
            "PUT /mail/read" => Change(player, call["nmid"], letter => letter.isRead |= call["mark_read"] != "false"),
            "PUT /mail/read/mark" => Change(player, call["nmid_list"], letter => letter.isRead = true),
            "PUT /mail/move" => Move(player, call),
            "PUT /mail/copy" => new { }, // There are no groups to copy from.
            "DELETE /mail" => Delete(player, FindLetters(player, call["nmid_list"])),
            "DELETE /mail/box" => DeleteBox(player, call),
            "POST /new/mail" => Write(player, call["payload"]),
            _ => new WebAnswer(404),
        });

    /// <summary>Counts the letters in all boxes, because the client treats a missing box as empty.</summary>
    static object Count(Player player) => new
    {
        box_info = boxes.Select(box =>
        {
            var letters = player.Mailbox.In(box);
            return new { box = (int)box, total = letters.Count, unread = letters.Count(letter => !letter.isRead) };
        }),
    };

    /// <summary>
    /// Returns the page of letters just before or after the one that the call specifies as the start, newest first. For older letters, 0
    /// starts with the newest.
    /// </summary>
    object List(Player player, WebCall call)
    {
        long start = NumberIn(call, "start_nmid");
        var letters = player.Mailbox.In((MailBoxType)NumberIn(call, "box_id"));
        bool wantsNewer = call["direction"] == "true";
        var page = wantsNewer
            ? letters.Where(letter => letter.mailID > start).TakeLast(PageSize)
            : letters.Where(letter => start == 0 || letter.mailID < start).Take(PageSize);
        return new { info = page.Select(Describe) };
    }

    object Describe(Mail letter)
    {
        if (letter.title.icon is { } head) head.customHead = files.WithCurrentAddresses(head.customHead);
        string title = Pack(letter.title);
        return new
        {
            @base = new
            {
                nmid = letter.mailID,
                flags = FlagsOf(letter),
                type = 1,
                box_id = (int)letter.boxID,
                relation_id = 0,
                create_time = letter.createdAt,
                head = new { from = Pack(letter.from), to = "", subject = title },
            },
            brief = title,
            body = Pack(letter.content),
            attr = letter.haveAttachment ? "1" : "",
            extdata = "",
        };
    }

    static int FlagsOf(Mail letter)
    {
        const int read = 1, starred = 2, shared = 4, claimed = 8;
        return (letter.isRead ? read : 0)
            | (letter.isStar ? starred : 0)
            | (letter.isShared ? shared : 0)
            | (letter.isGetAttachment ? claimed : 0);
    }

    object Change(Player player, string ids, Action<Mail> change)
    {
        FindLetters(player, ids).ForEach(change);
        player.Raise(new MailboxChanged());
        return new { };
    }

    object Move(Player player, WebCall call)
    {
        var target = (MailBoxType)NumberIn(call, "box_id");
        if (!boxes.Contains(target)) return Refusal(ErrCodeWrongParam);

        return Change(player, call["nmid_list"], letter =>
        {
            letter.isStar = target == MailBoxTypeCollect;
            letter.boxID = target;
        });
    }

    object DeleteBox(Player player, WebCall call)
    {
        bool sparesUnread = call["reserve_unread_or_attachment_unfetched"] == "True";
        var letters = player.Mailbox.In((MailBoxType)NumberIn(call, "box_id"));
        return Delete(player, letters.FindAll(letter => letter.isRead || !sparesUnread));
    }

    /// <summary>Letters with unclaimed gifts are kept.</summary>
    static object Delete(Player player, List<Mail> letters)
    {
        foreach (var letter in letters.Where(letter => letter.isGetAttachment || !letter.haveAttachment))
            player.Mailbox.Letters.Remove(letter);
        player.Raise(new MailboxChanged());
        return new { };
    }

    /// <summary>Takes only the box, the texts and the receivers from the player. The server determines the sender and the time.</summary>
    object Write(Player player, string payload)
    {
        if (ReadPayload(payload) is not var (receivers, box, title, text)) return Refusal(ErrCodeWrongParam);
        if (receivers is [] || receivers.Count > MetaConfig.FriendMaxNum) return Refusal(ErrCodeMailNilReceivers);
        if (string.IsNullOrWhiteSpace(title) || string.IsNullOrWhiteSpace(text)) return Refusal(ErrCodeMailNilContent);
        if (title.Length > MaxTitleLength || text.Length > MaxTextLength) return Refusal(ErrCodeWrongParam);

        // Players can write to personal boxes and to that of their alliance, and keep copies in their own box of sent letters.
        bool isCopy = box == MailBoxTypeSent && receivers.TrueForAll(id => id == player.Id);
        bool isForAlliance = box == MailBoxTypeUnion;
        if (!isCopy && !isForAlliance && box != MailBoxTypePersonal)
            return Refusal(ErrCodeWrongParam);

        Person?[] found = [.. receivers.Distinct().Select(people.FindPerson)];
        if (found.Contains(null)) return Refusal(ErrCodePlayerNotFound);
        if (isForAlliance && alliances.TryCountLetter(player, receivers).Fails(out var err)) return Refusal(err);

        var writer = player.Describe().unifyInfo;
        foreach (var receiver in found.OfType<Person>())
        {
            if (receiver.Player is not { } reader)
            {
                // Neighbours don't answer letters that go to the whole alliance.
                if (!isForAlliance) player.Raise(new WrittenToNeighbour(receiver.Id, title, text));
                continue;
            }

            var letter = MailFeature.PersonalLetter(writer, title, text);
            letter.boxID = box;
            if (isForAlliance) letter.from.typ = MailAddrType.MailAddrUnion;
            letter.isRead = isCopy;
            mail.Deliver(reader, letter);
        }

        return new { };
    }

    static (List<long> Receivers, MailBoxType Box, string Title, string Text)? ReadPayload(string payload)
    {
        try
        {
            var json = JsonDocument.Parse(payload).RootElement;
            var letter = json.GetProperty("mail");
            var title = Messages.Parse<MailTitle>(letter.GetProperty("brief").GetBytesFromBase64());
            var body = Messages.Parse<MailModules>(letter.GetProperty("body").GetBytesFromBase64());
            return (
                [.. json.GetProperty("receivers").EnumerateArray().Select(receiver => receiver.GetProperty("id").GetInt64())],
                (MailBoxType)letter.GetProperty("base").GetProperty("box_id").GetInt32(),
                title.subhead?.fallbackText ?? "",
                body.items.FirstOrDefault()?.text?.fallbackText ?? "");
        }
        catch (Exception fault) when (fault is JsonException
            or KeyNotFoundException or InvalidOperationException or FormatException or InvalidProtocolBufferException)
        {
            return null;
        }
    }

    static List<Mail> FindLetters(Player player, string ids)
    {
        string[] chosen = ids.Split(',');
        return player.Mailbox.Letters.FindAll(letter => chosen.Contains($"{letter.mailID}"));
    }

    static object Refusal(ErrCode code) => new { err = (int)code };

    static long NumberIn(WebCall call, string field) => long.TryParse(call[field], out long number) ? number : 0;

    static string Pack(IMessage message) => Convert.ToBase64String(message.ToBytes());
}
