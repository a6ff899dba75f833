namespace Skeln.UI;

/// <summary>With a key, the text follows the player's language until code sets a value.</summary>
[Tag("text")]
public class SkelnText : Text
{
    const char PaperSun = '☀';

    /// <summary>
    /// Whether to show a backslash followed by an n literally instead of as a line break. Has no effect while there is a key.
    /// </summary>
    public bool dontConvertLineFeed;

    string raw = "", converted = "";

    public string Key
    {
        get;
        set
        {
            if (field == value) return;

            field = value;
            MarkDirty(layout: true);
        }
    } = "";

    public override string Value
    {
        get
        {
            if (Key != "") return ConvertOnce(LocalizationMgr.GetUIString(Key));
            return dontConvertLineFeed ? base.Value : ConvertOnce(base.Value);
        }

        set
        {
            Key = "";
            base.Value = value;
        }
    }

    /// <summary>Replaces the two characters that stand for a line break in tables with a real one.</summary>
    public static string Escape(string text) => text.Replace("\\n", "\n");

    /// <summary>Shows the text of a key in the current language, but doesn't keep the key.</summary>
    public void SetKeyText(string key) => Value = LocalizationMgr.GetUIString(key);

    public void SetAsDefaultKeyText()
    {
        if (Key != "") SetKeyText(Key);
    }

    public bool HaveLink() => SceneObject.FindChild("Underline") != null;

    /// <summary>Draws the sign for paper suns as a picture.</summary>
    protected override Picture? PictureOf(char sign) => sign == PaperSun ? ResourceMgr.LoadSprite("Art/icon/paper_sun") : null;

    // Cached, since layout and drawing read the value repeatedly.
    string ConvertOnce(string text)
    {
        if (!ReferenceEquals(text, raw))
        {
            raw = text;
            converted = Escape(text);
        }

        return converted;
    }
}
