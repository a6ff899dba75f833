using System.Reflection;
using System.Text.Json;
using Translations = System.Collections.Generic.Dictionary<string, string>;

namespace Skeln.Social;

/// <summary>Converts the content of posts to and from JSON. Translations are by language code.</summary>
public static class PostContentHelper
{
    static readonly JsonSerializerOptions options = new() { IncludeFields = true };

    /// <summary>Returns -1 for an unknown name.</summary>
    public static PostContentType GetEnumOfPostType(string? postType) => Enum.ParseUsingNameAttrib<PostContentType>(postType);

    public static TextContent CreateTextContent(string? text, Translations? textTranslated = null) =>
        new() { content = text ?? "", contentTranslated = textTranslated };

    public static ImageContent CreateImageContent(string? mediaUrl, string? title, Translations? titleTranslated = null) =>
        new() { mediaUrl = mediaUrl, title = title, titleTranslated = titleTranslated };

    public static AudioContent CreateAudioContent(
        string? mediaUrl, Translations? mediaUrlTranslated = null, string? text = null, Translations? textTranslated = null) =>
        new() { mediaUrl = mediaUrl, mediaUrlTranslated = mediaUrlTranslated, content = text, contentTranslated = textTranslated };

    public static VideoContent CreateVideoContent(string? mediaUrl) => new() { mediaUrl = mediaUrl };
    public static UserDefinedContent CreateUserDefinedContent(string? data) => new() { data = data };

    public static string CreatePostContent(PostContentBase postContent, string? meta)
    {
        string type = postContent.GetType().GetCustomAttribute<PostContentAttribute>()!.PostContentType;
        var post = new PostContent
        {
            contentTypeInString = type,
            contentTypeInEnum = GetEnumOfPostType(type),
            meta = meta,
            textContent = postContent as TextContent,
            imageContent = postContent as ImageContent,
            audioContent = postContent as AudioContent,
            videoContent = postContent as VideoContent,
            userDefinedContent = postContent as UserDefinedContent,
        };
        return JsonSerializer.Serialize(post, options);
    }

    /// <summary>Uses the name of the type, not its number. If the text isn't a valid post, logs this and returns null.</summary>
    public static PostContent? DeserializePostContent(string? serializedPostContent)
    {
        try
        {
            var post = JsonSerializer.Deserialize<PostContent>(serializedPostContent ?? "", options)
                ?? throw new JsonException("The post is null.");
            post.contentTypeInEnum = GetEnumOfPostType(post.contentTypeInString);
            return post;
        }
        catch (Exception e) when (e is JsonException or ArgumentException)
        {
            D.Error("Deserialize PostContent fail! error message is {0} ", e);
            return null;
        }
    }
}
