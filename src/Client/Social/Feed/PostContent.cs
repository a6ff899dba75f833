using Translations = System.Collections.Generic.Dictionary<string, string>;

namespace Skeln.Social;

public enum PostContentType
{
    [Name("text")] TextType,
    [Name("image")] ImageType,
    [Name("audio")] AudioType,
    [Name("video")] VideoType,
    [Name("userdefined")] UserdefinedType,
}

/// <summary>Wire format of a post or comment, as JSON. Of the contents, only the one for its type is set.</summary>
public sealed class PostContent
{
    public string? contentTypeInString;
    public PostContentType contentTypeInEnum;
    public string? meta;
    public TextContent? textContent;
    public ImageContent? imageContent;
    public AudioContent? audioContent;
    public VideoContent? videoContent;
    public UserDefinedContent? userDefinedContent;
}

[AttributeUsage(AttributeTargets.Class)]
public sealed class PostContentAttribute(string postContentType) : Attribute
{
    public string PostContentType => postContentType;
}

public abstract class PostContentBase;

[PostContent("text")]
public sealed class TextContent : PostContentBase
{
    public string? content;
    public Translations? contentTranslated;
}

[PostContent("image")]
public sealed class ImageContent : PostContentBase
{
    public string? mediaUrl;
    public string? title;
    public Translations? titleTranslated;
}

[PostContent("audio")]
public sealed class AudioContent : PostContentBase
{
    public string? mediaUrl;
    public Translations? mediaUrlTranslated;
    public string? content;
    public Translations? contentTranslated;
}

[PostContent("video")]
public sealed class VideoContent : PostContentBase
{
    public string? mediaUrl;
}

[PostContent("userdefined")]
public sealed class UserDefinedContent : PostContentBase
{
    public string? data;
}
