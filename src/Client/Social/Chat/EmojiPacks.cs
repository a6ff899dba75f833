using System.Text.RegularExpressions;

namespace UI;

/// <summary>
/// Emoji in text. The game's own are stored as tags such as [1#wave], which contain the pack and the name of the picture.
/// </summary>
public static partial class EmojiPacks
{
    /// <summary>The pack of the game's own emoji.</summary>
    public const int Custom = 1;

    /// <summary>First character of the Unicode private use area.</summary>
    const char FirstPrivateChar = '\uE000';

    const string CustomPack = "custom_emoji1";
    const string Folder = "Assets/q5/Q5R7/Res/UI/Emoji/";

    static HashSet<string>? device;

    /// <summary>The game's own emoji, in the order of the emoji picker.</summary>
    public static IReadOnlyList<SpriteInforGroup> Pictures => Load(CustomPack).ListSpriteGroup;

    /// <summary>Standard emoji for which the game has a picture, by their first code point.</summary>
    static HashSet<string> Device => device ??= [.. Load("device").ListSpriteGroup.Select(emoji => emoji.Tag)];

    public static string TagOf(string name) => $"[{Custom}#{name}]";

    /// <summary>
    /// Converts a text for an input field, where each of the game's own emoji is a single character; see <see cref="PictureOf"/>.
    /// </summary>
    public static string ToInputText(string text) => CustomTag().Replace(text, tag =>
    {
        int place = Load(CustomPack).ListSpriteGroup.FindIndex(picture => picture.Tag == tag.Groups[1].Value);
        return place < 0 ? tag.Value : $"{(char)(FirstPrivateChar + place)}";
    });

    /// <summary>The reverse of <see cref="ToInputText"/>.</summary>
    public static string FromInputText(string text)
    {
        return string.Concat(text.Select(Write));

        static string Write(char letter)
        {
            var picture = Pictures.ElementAtOrDefault(letter - FirstPrivateChar);
            return picture == null ? $"{letter}" : TagOf(picture.Tag);
        }
    }

    public static Picture? PictureOf(char typed) => Pictures.ElementAtOrDefault(typed - FirstPrivateChar)?.Sprite;

    /// <summary>Converts standard emoji to tags if the game has a picture for them. The others remain unchanged.</summary>
    public static string Draw(string text) => DeviceTag().Replace(Foundation.ReplaceEmojiInStringWithTag(text, "[0#", "]"), tag =>
    {
        string[] points = tag.Groups[1].Value.Split('_');
        return Device.Contains(points[0])
            ? $"[0#{points[0]}]"
            : string.Concat(points.Select(point => char.ConvertFromUtf32(Convert.ToInt32(point, 16))));
    });

    static SkelnSpriteAsset Load(string pack) => Content.Load<SkelnSpriteAsset>($"{Folder}{pack}.asset")!;

    [GeneratedRegex(@"\[1#(\w+)\]")]
    private static partial Regex CustomTag();

    [GeneratedRegex(@"\[0#([0-9A-F]{2,6}(?:_[0-9A-F]{2,6})*)\]")]
    private static partial Regex DeviceTag();
}
