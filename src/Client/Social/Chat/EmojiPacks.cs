using System.Text.RegularExpressions;

namespace UI;

/// <summary>The pictures among the words. In a text they stand as tags such as [1#wave], which name the pack and the picture.</summary>
public static partial class EmojiPacks
{
    /// <summary>The game's own.</summary>
    public const int Custom = 1;

    /// <summary>The first character that means nothing in any script.</summary>
    const char FirstTyped = '\uE000';

    const string CustomPack = "custom_emoji1";
    const string Folder = "Assets/q5/Q5R7/Res/UI/Emoji/";

    static HashSet<string>? device;

    /// <summary>The game's own emoji in the order of the drawer.</summary>
    public static IReadOnlyList<SpriteInforGroup> Pictures => Load(CustomPack).ListSpriteGroup;

    /// <summary>The emoji of the device's keyboard that the game can draw, by their first code points.</summary>
    static HashSet<string> Device => device ??= [.. Load("device").ListSpriteGroup.Select(emoji => emoji.Tag)];

    public static string TagOf(string name) => $"[{Custom}#{name}]";

    /// <summary>The text as it stands in a field: each picture is a single character, which <see cref="PictureOf"/> knows.</summary>
    public static string ToTyped(string text) => CustomTag().Replace(text, tag =>
    {
        int place = Load(CustomPack).ListSpriteGroup.FindIndex(picture => picture.Tag == tag.Groups[1].Value);
        return place < 0 ? tag.Value : $"{(char)(FirstTyped + place)}";
    });

    /// <summary>The reverse of <see cref="ToTyped"/>.</summary>
    public static string FromTyped(string text)
    {
        return string.Concat(text.Select(Write));

        static string Write(char letter)
        {
            var picture = Pictures.ElementAtOrDefault(letter - FirstTyped);
            return picture == null ? $"{letter}" : TagOf(picture.Tag);
        }
    }

    public static Picture? PictureOf(char typed) => Pictures.ElementAtOrDefault(typed - FirstTyped)?.Sprite;

    /// <summary>Gives each emoji of which the game has a picture its tag. All else is written as it was.</summary>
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
