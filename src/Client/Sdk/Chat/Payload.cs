using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Unicode;
using Translations = System.Collections.Generic.Dictionary<string, string>;

namespace Plorn.Chat;

public enum PayloadType
{
    TextType, ImageType, AudioType, VideoType, UserdefinedType,

    // Only sent by the chat service itself
    MailType, ChatType,
}

/// <summary>Contents of a message. The field names are part of the wire format. Only the field for the payload's type is set.</summary>
public sealed class Payload
{
    static readonly JsonSerializerOptions format = new() { IncludeFields = true, Encoder = JavaScriptEncoder.Create(UnicodeRanges.All) };

    public string? payloadTypeInString;
    public PayloadType payloadTypeInEnum;

    /// <summary>Free text from the sender's client. The game uses a JSON object that describes the sender.</summary>
    public string? meta;

    public TextPayloadVal? textPayloadValue;
    public ImagePayloadVal? imagePayloadValue;
    public AudioPayloadVal? audioPayloadValue;
    public VideoPayloadVal? videoPayloadValue;
    public UserDefinedPayloadVal? userDefinedPayloadValue;
    public MailAnnouncePayloadValue? mailAnnouncePayloadValue;
    public string source = "player";

    public string ToJson() => JsonSerializer.Serialize(this, format);

    /// <summary>Returns null if the text isn't a payload.</summary>
    public static Payload? Read(string json) => Read<Payload>(json);

    /// <summary>Initialises the serializers in the background, so that the first message doesn't delay its frame.</summary>
    internal static void Prepare() => Task.Run(() =>
    {
        var said = new ChatMessage { payload = new() { textPayloadValue = PayloadHelper.CreateTextPayloadValue("") } };
        Read<SessionInfo>(Write(new SessionInfo { latestMessage = said }));
    });

    /// <summary>Records that contain payloads are stored in the same format.</summary>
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

    /// <summary>Transcript of the voice message.</summary>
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

/// <summary>A notice about letters, sent through the chat.</summary>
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
