namespace Skeln.UI;

/// <summary>The text of every window. With a key it follows the player's language, until code gives it a value.</summary>
[Tag("text")]
public class SkelnText : Text
{
    const char PaperSun = '☀';

    /// <summary>Shows a backslash and an n in a plain text as they are.</summary>
    public bool dontConvertLineFeed;

    string raw = "", escaped = "";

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
            if (Key != "") return EscapeOnce(LocalizationMgr.GetUIString(Key));
            return dontConvertLineFeed ? base.Value : EscapeOnce(base.Value);
        }

        set
        {
            Key = "";
            base.Value = value;
        }
    }

    /// <summary>Turns the two characters by which tables write a line break into a real one.</summary>
    public static string Escape(string text) => text.Replace("\\n", "\n");

    /// <summary>Shows the key's text in the present language, without keeping the key.</summary>
    public void SetKeyText(string key) => Value = LocalizationMgr.GetUIString(key);

    public void SetAsDefaultKeyText()
    {
        if (Key != "") SetKeyText(Key);
    }

    public bool HaveLink() => SceneObject.FindChild("Underline") != null;

    /// <summary>The play credit has a picture of its own.</summary>
    protected override Picture? PictureOf(char sign) => sign == PaperSun ? ResourceMgr.LoadSprite("Art/icon/paper_sun") : null;

    // Layout and drawing read the value again and again.
    string EscapeOnce(string text)
    {
        if (!ReferenceEquals(text, raw))
        {
            raw = text;
            escaped = Escape(text);
        }

        return escaped;
    }
}
