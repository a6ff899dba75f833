using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Unicode;
using Translations = System.Collections.Generic.Dictionary<string, string>;

namespace Plorn.Chat;

public enum PayloadType
{
    TextType, ImageType, AudioType, VideoType, UserdefinedType,

    // These come from the chat service only.
    MailType, ChatType,
}

/// <summary>What a message holds. The names of all fields are the wire format, and only the slot of its kind is filled.</summary>
public sealed class Payload
{
    static readonly JsonSerializerOptions format = new() { IncludeFields = true, Encoder = JavaScriptEncoder.Create(UnicodeRanges.All) };

    public string? payloadTypeInString;
    public PayloadType payloadTypeInEnum;

    /// <summary>Free text of the sender's program; the game's is a JSON object that says who speaks.</summary>
    public string? meta;

    public TextPayloadVal? textPayloadValue;
    public ImagePayloadVal? imagePayloadValue;
    public AudioPayloadVal? audioPayloadValue;
    public VideoPayloadVal? videoPayloadValue;
    public UserDefinedPayloadVal? userDefinedPayloadValue;
    public MailAnnouncePayloadValue? mailAnnouncePayloadValue;
    public string source = "player";

    public string ToJson() => JsonSerializer.Serialize(this, format);

    /// <summary>Null for what is no payload.</summary>
    public static Payload? Read(string json) => Read<Payload>(json);

    /// <summary>Builds in the background what reads and stores messages, or the first one would hold up its frame for that.</summary>
    internal static void Prepare() => Task.Run(() =>
    {
        var said = new ChatMessage { payload = new() { textPayloadValue = PayloadHelper.CreateTextPayloadValue("") } };
        Read<SessionInfo>(Write(new SessionInfo { latestMessage = said }));
    });

    /// <summary>Records that hold payloads are stored in the same format.</summary>
    internal static string Write<T>(T record) => JsonSerializer.Serialize(record, format);

    internal static T? Read<T>(string json) where T : class
    {
        try
        {
            return JsonSerializer.Deserialize<T>(json, format);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}

public abstract class PayloadValueBase(PayloadType type, string name)
{
    public string payloadTypeInString = name;
    public PayloadType payloadTypeInEnum = type;
}

public sealed class TextPayloadVal() : PayloadValueBase(PayloadType.TextType, "text")
{
    public string? content;
    public string? sourceLanguage;

    /// <summary>The translations by language code.</summary>
    public Translations? contentTranslated;
}

public sealed class ImagePayloadVal() : PayloadValueBase(PayloadType.ImageType, "image")
{
    public string? mediaUrl;
    public string? title;
    public Translations? titleTranslated;
}

public sealed class AudioPayloadVal() : PayloadValueBase(PayloadType.AudioType, "audio")
{
    public string? mediaUrl;
    public Translations? mediaUrlTranslated;

    /// <summary>The spoken words.</summary>
    public string? content;

    public Translations? contentTranslated;
}

public sealed class VideoPayloadVal() : PayloadValueBase(PayloadType.VideoType, "video")
{
    public string? mediaUrl;
}

public sealed class UserDefinedPayloadVal() : PayloadValueBase(PayloadType.UserdefinedType, "userdefined")
{
    public string? data;
}

/// <summary>News about letters, which travel by the chat too.</summary>
public sealed class MailAnnouncePayloadValue() : PayloadValueBase(PayloadType.MailType, "mail")
{
    public const string NewMailToUser = "NewMailToUser";
    public const string NewMailToGroup = "NewMailToGroup";
    public const string GroupMemberAdd = "MailGroupMemberAdd";
    public const string GroupMemberLeave = "MailGroupMemberLeave";

    public string? message_type;
    public string? message_id;
    public string? game_id;
    public string? present_mail_group_jid;
    public string? leave_mail_group_jid;
    public string? need_copy_mail_group_region_id;
    public int need_copy_mail_group_type;
    public long need_copy_mail_group_id;
}

public static class PayloadHelper
{
    public static Payload CreatePayload(PayloadValueBase value, string? meta) => new()
    {
        payloadTypeInString = value.payloadTypeInString,
        payloadTypeInEnum = value.payloadTypeInEnum,
        meta = meta,
        textPayloadValue = value as TextPayloadVal,
        imagePayloadValue = value as ImagePayloadVal,
        audioPayloadValue = value as AudioPayloadVal,
        videoPayloadValue = value as VideoPayloadVal,
        userDefinedPayloadValue = value as UserDefinedPayloadVal,
    };

    public static TextPayloadVal CreateTextPayloadValue(string? content, Translations? contentTranslated = null) =>
        new() { content = content ?? "", contentTranslated = contentTranslated };

    public static ImagePayloadVal CreateImagePayloadValue(string mediaUrl, string? title = null, Translations? titleTranslated = null) =>
        new() { mediaUrl = mediaUrl, title = title, titleTranslated = titleTranslated };

    public static AudioPayloadVal CreateAudioPayloadValue(
        string mediaUrl, Translations? mediaUrlTranslated = null, string? content = null, Translations? contentTranslated = null) =>
        new() { mediaUrl = mediaUrl, mediaUrlTranslated = mediaUrlTranslated, content = content, contentTranslated = contentTranslated };

    public static VideoPayloadVal CreateVideoPayloadValue(string mediaUrl) => new() { mediaUrl = mediaUrl };

    public static UserDefinedPayloadVal CreateUserDefinedPayloadValue(string data) => new() { data = data };
}
