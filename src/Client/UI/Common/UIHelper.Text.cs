using System.Text;

namespace Public;

public static partial class UIHelper
{
    const char CHS_START = '\u4E00', CHS_END = '\u9FBB';

    // Width of characters, relative to a lower-case Latin letter.
    const float CHS_LEN = 1.6f;
    const float EmojiByteLen = 1.6f;
    const float UPPER_CASE = 1.3f;

    /// <summary>The width of letters as narrow as an "i".</summary>
    const float I_LIKE = .425f;

    const string UnderlineName = "Underline";

    /// <summary>Joins a name and its value or explanation with a colon, as written in the player's language.</summary>
    public static string Pair(string name, object value) => LocalizationMgr.Format("Common_pair", name, value);

    /// <summary>Puts words that follow others in brackets, with a space before them if the language uses one.</summary>
    public static string Aside(string text) => LocalizationMgr.Format("Common_aside", text);

    public static string PerHour(string amount) => LocalizationMgr.Format("Idle_rate", amount);

    public static bool IsChineseLetter(char testChar) => testChar is >= CHS_START and <= CHS_END;

    public static float GetDisplayLength(char character) => character switch
    {
        't' or 'i' or 'l' or 'j' or '1' => I_LIKE,
        >= 'A' and <= 'Z' => UPPER_CASE,
        >= CHS_START and <= CHS_END => CHS_LEN,
        _ => Encoding.UTF8.GetByteCount([character]),
    };

    /// <summary>Returns true if the text had to be shortened. An emoji code in square brackets counts as one character.</summary>
    public static bool LimitStringWithDisplayLength(string? source, float displayLen, out string? limitedStr)
    {
        limitedStr = source;
        if (source == null || displayLen < 0) return false;

        float width = 0;
        for (int i = 0; i < source.Length;)
        {
            int codeEnd = source[i] == '[' ? source.IndexOf(']', i) : -1;
            width += codeEnd < 0 ? GetDisplayLength(source[i]) : EmojiByteLen;
            if (width > displayLen)
            {
                bool isWithinCharacter = i > 0 && char.IsLowSurrogate(source[i]);
                limitedStr = source[..(isWithinCharacter ? i - 1 : i)];
                return true;
            }

            i = Math.Max(i, codeEnd) + 1;
        }

        return false;
    }

    /// <summary>Also returns true if there are too few bytes, but no caller sets a minimum.</summary>
    public static bool ExceedByteLimitWithUTF8Encoding(string? source, int max, int min = 0)
    {
        bool areLimitsSound = min >= 0 && max >= min;
        if (source == null || !areLimitsSound) return false;

        int bytes = Encoding.UTF8.GetByteCount(source);
        return bytes < min || bytes > max;
    }

    /// <summary>Puts an alliance's tag in front of the name of the alliance or a member. Without a tag, returns just the name.</summary>
    /// <param name="tagColor">Hexadecimal digits, if the tag has its own colour.</param>
    /// <param name="isApart">Whether to put a space between them.</param>
    public static string Tagged(string? tag, string? name, string? tagColor = null, bool isApart = false)
    {
        string gap = isApart ? " " : "";
        return string.IsNullOrEmpty(tag) ? name ?? ""
            : string.IsNullOrEmpty(tagColor) ? $"[{tag}]{gap}{name}"
            : $"<color=#{tagColor}>[{tag}]</color>{gap}{name}";
    }

    public static string FormatAllianceNickName(string fullName, string? nickName) =>
        nickName == "" ? LocalizationMgr.Get("LC_UNION_no_union_1") + fullName : Tagged(nickName, fullName);

    /// <summary>Wraps a text in the tags of a theme colour.</summary>
    public static string Colored(string text, string color) => UIStringUtils.GetColorStr(Theme.Color(color), text);

    /// <summary>Underlines the label.</summary>
    public static void CreateLink(Text? text)
    {
        if (text != null) CreateLink(text, text.Color, bAcceptRaycast: false);
    }

    public static void CreateLink(Text? text, Color linkColor, bool bAcceptRaycast, float btmOffset = 0)
    {
        if (text == null) return;

        if (text.SceneObject.FindChild(UnderlineName) == null)
        {
            var node = new SceneObject(UnderlineName, text.SceneObject) { Layer = text.SceneObject.Layer };
            node.RectTransform.Place(new Placement { Insets = Vector4.Zero });

            // The alignments are numbered from left to right, row by row, so this aligns the pivot with the text. The line is stretched
            // from there.
            node.RectTransform.Pivot = new((int)text.Align % 3 / 2f, .5f);
            var line = node.Add<SkelnText>();
            line.Font = text.Font;
            line.FontSize = text.FontSize;
            line.Align = text.Align;
            line.Wrap = false;
        }

        ResetLink(text, linkColor, bAcceptRaycast, btmOffset);
    }

    /// <summary>Makes the line as long as the label's text, and lowers it by the offset in world units.</summary>
    public static void SetLink(Text? text, Text underline, Color linkColor, bool acceptRaycast, float btnOffset = 0)
    {
        if (text == null) return;

        float stroke = underline.Measure("_", Vector2.Zero).Size.X;
        underline.Value = new('_', Math.Max(1, (int)MathF.Round(text.PreferredWidth / stroke)));
        underline.Transform.LocalScale = new(text.PreferredWidth / underline.PreferredWidth, 1, 1);
        underline.Touchable = acceptRaycast;
        underline.Color = linkColor;
        underline.RectTransform.AnchoredPosition = new(0, btnOffset == 0 ? 0 : -btnOffset / text.Transform.WorldScale.Y);
    }

    /// <summary>Fits the line to a link whose text has changed.</summary>
    public static void ResetLink(Text? text, Color linkColor, bool bAcceptRaycast, float btnOffset = 0)
    {
        var underline = text.Alive?.SceneObject.Find<Text>(UnderlineName);
        if (underline != null) SetLink(text, underline, linkColor, bAcceptRaycast, btnOffset);
    }

    public static Material? TextFlowMat() => ResourceMgr.LoadMaterial(ResourceDict.Q5R8_Materials + "/TextFlow.mat");

    /// <summary>Makes a light move across the text, if that is enabled for the player's server.</summary>
    public static void SetTextFlow(Text? text)
    {
        if (text != null && LSwitchMgr.I.IsFunctionOpen(SwitchConfig.BattlePassTextFlow)) text.Material = TextFlowMat();
    }

    public static void ClearTextFlow(Text? text) => text.Alive?.Material = null;
}
