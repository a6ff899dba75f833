using Skeln.Social;
using Translations = System.Collections.Generic.Dictionary<string, string>;

namespace Logic;

public enum SocialContentType { TextType, ImageType, AudioType, VideoType, UserdefinedType }

/// <summary>Content written by a player in the chat or the feed. Only the field for its type is set.</summary>
public sealed class SocialContent
{
    public SocialContentType contentType { get; init; }

    /// <summary>JSON data about the sender.</summary>
    public string? meta { get; init; }

    public TextSocialContent? textContent { get; init; }
    public ImageSocialContent? imageContent { get; init; }
    public AudioSocialContent? audioContent { get; init; }
    public VideoSocialContent? videoContent { get; init; }
    public UserDefinedSocialContent? userDefinedContent { get; init; }
}

// Translations are by language code.
public sealed record TextSocialContent(string? content, Translations? contentTranslated);
public sealed record ImageSocialContent(string? mediaUrl, string? title, Translations? titleTranslated);
public sealed record AudioSocialContent(
    string? mediaUrl, Translations? mediaUrlTranslated, string? content, Translations? contentTranslated);
public sealed record VideoSocialContent(string? mediaUrl);

/// <param name="data">Shared game content; see <see cref="CustomContent"/>.</param>
public sealed record UserDefinedSocialContent(string? data);

public static class SocialContentHelper
{
    public static SocialContent? CreateSocialContent(Payload? payload) => payload == null ? null : new()
    {
        contentType = (SocialContentType)payload.payloadTypeInEnum,
        meta = payload.meta,
        textContent = payload.textPayloadValue is { } text ? new(text.content, text.contentTranslated) : null,
        imageContent = payload.imagePayloadValue is { } image ? new(image.mediaUrl, image.title, image.titleTranslated) : null,
        audioContent = payload.audioPayloadValue is { } audio
            ? new(audio.mediaUrl, audio.mediaUrlTranslated, audio.content, audio.contentTranslated)
            : null,
        videoContent = payload.videoPayloadValue is { } video ? new(video.mediaUrl) : null,
        userDefinedContent = payload.userDefinedPayloadValue is { } custom ? new(custom.data) : null,
    };

    public static SocialContent? CreateSocialContent(PostContent? post) => post == null ? null : new()
    {
        contentType = (SocialContentType)post.contentTypeInEnum,
        meta = post.meta,
        textContent = post.textContent is { } text ? new(text.content, text.contentTranslated) : null,
        imageContent = post.imageContent is { } image ? new(image.mediaUrl, image.title, image.titleTranslated) : null,
        audioContent = post.audioContent is { } audio
            ? new(audio.mediaUrl, audio.mediaUrlTranslated, audio.content, audio.contentTranslated)
            : null,
        videoContent = post.videoContent is { } video ? new(video.mediaUrl) : null,
        userDefinedContent = post.userDefinedContent is { } custom ? new(custom.data) : null,
    };
}
