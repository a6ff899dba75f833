namespace Dizi.UI;

/// <summary>Two themes for the field, each with an enlarged view.</summary>
public sealed class UITheme : SettingWindow
{
    /// <summary>Number of the theme that <see cref="UIThemeItem"/> shows: 1 or 2.</summary>
    public static int _itemNumber { get; private set; }

    protected override void OnLoad()
    {
        Bind("Root/BG/View/Item1/Tip", () => ShowDetail(1));
        Bind("Root/BG/View/Item2/Tip", () => ShowDetail(2));
        Bind("Root/BG/View/Item2", () => ShowDetail(2));
    }

    static void ShowDetail(int number)
    {
        _itemNumber = number;
        ShellWindows.Open<UIThemeItem>();
    }
}

/// <summary>Enlarged view of a theme.</summary>
public sealed class UIThemeItem : SettingWindow
{
    [PopupField("Root/Img")] Image picture;
    [PopupField("Root/Text")] Text caption;

    protected override void OnShown()
    {
        var (sprite, key) = UITheme._itemNumber == 2 ? ("BG_detail02", "Theme_frost_detail") : ("BG_detail03", "Theme_plain");
        UICmpTools.SetImage(picture, "SettingSpriteBGAtlas", sprite);
        caption.Value = LocalizationMgr.Get(key);
    }
}
