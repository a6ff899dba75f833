namespace Public;

public static partial class UIHelper
{
    const string Placeholder = "Art/ui/missing.svg", PlaceholderLabel = "MissingId";
    const string IconAtlas = ResourceDict.Q5R8_UI_ATLAS + "/CommonIcon/";

    static readonly HashSet<string> reportedKeys = [];

    /// <summary>Cached paths of the pictures for display keys, since list rows need the same ones repeatedly.</summary>
    static readonly Dictionary<(int Key, string Folder), string> knownPaths = [];

    /// <summary>Shows the asset at a path, which may be a short name such as "icon/gold".</summary>
    public static void SetImage(Image? image, string assetPath, bool useNaticeSize = false, bool asyncMode = true) =>
        SetImageAt(image, assetPath, assetPath, useNaticeSize, asyncMode);

    public static void SetImage(Image? image, int displayKey, bool useNaticeSize = false) =>
        SetImageAt(image, ResourceDict.GetProxyAssetPath(ProxyAssetType.Icon, displayKey), $"{displayKey}", useNaticeSize, asyncMode: true);

    public static void SetImage(Image? image, int displayKey, string folder, bool useNaticeSize = false, bool asyncMode = true)
    {
        if (image != null && PathOf(displayKey, folder) is { } path)
            ShowPicture(image, path, useNaticeSize, asyncMode);
        else
            SetImage(image, $"{displayKey}", folder, useNaticeSize, asyncMode);
    }

    public static void SetImage(Image? image, string displayKey, string folder, bool useNaticeSize = false, bool asyncMode = true) =>
        SetImageAt(image, ProxyPath(displayKey, folder), displayKey, useNaticeSize, asyncMode);

    /// <summary>Shows the player's city: the selected skin, or the castle of the current era.</summary>
    public static void SetCastle(Image image, bool useNaticeSize = false, bool asyncMode = true)
    {
        if (ShopSkinMgr.I.GetSelectSkinData(ShopSkinEnum.externalEraSkin) is { } worn)
            SetImage(image, worn.GetMaxCityPreview(), "Skin", useNaticeSize, asyncMode);
        else if (CH<CChapterReward>.I(UIEra.Eras.curID) is { } era)
            SetImage(image, era.Icon, UIEra.FOLDER_CASTLEICON, useNaticeSize, asyncMode);
    }

    /// <summary>Shows the picture of a key, and activates <paramref name="obj"/>.</summary>
    public static void SetImage(
        SceneObject? obj, Image? image, int displayKey, string folder, bool useNaticeSize = false, bool asyncMode = true) =>
        SetImage(obj, image, $"{displayKey}", folder, useNaticeSize, asyncMode);

    /// <summary>Shows the picture of a key, and activates <paramref name="obj"/>.</summary>
    public static void SetImage(
        SceneObject? obj, Image? image, string displayKey, string folder, bool useNaticeSize = false, bool asyncMode = true)
    {
        if (obj == null) return;

        SetImage(image, displayKey, folder, useNaticeSize, asyncMode);
        obj.Active = true;
    }

    /// <summary>
    /// Shows the picture at the path. If there is none, and the key stands for a colour, colours the image. Otherwise shows another picture
    /// with that key, or a placeholder with the key written on it.
    /// </summary>
    public static void SetImageAt(Image? image, string path, string key, bool useNaticeSize, bool asyncMode)
    {
        if (image == null) return;

        if (Locate(path, key) is { } found)
            ShowPicture(image, found, useNaticeSize, asyncMode);
        else if (PaperColors.TryGetValue(key, out string? color))
            SetPaper(image, color);
        else
            SetPlaceholder(image, Path.GetFileNameWithoutExtension(key));
    }

    /// <summary>Shows a placeholder for something without a row or a picture, with its id.</summary>
    public static void SetPlaceholder(Image? image, string id)
    {
        if (image == null) return;
        if (reportedKeys.Add(id)) Log.Warning($"No picture for \"{id}\" at {image.SceneObject.Path}");

        ResourceMgr.LoadImage(image, Placeholder);
        var label = image.SceneObject.Find<Text>(PlaceholderLabel).Alive ?? AddPlaceholderLabel(image.SceneObject);
        label.SceneObject.Active = true;
        label.Value = id;
    }

    public static void SetRawImage(RawImage? rawImage, int displayKey) => SetRawImage(rawImage, displayKey, "");

    public static void SetRawImage(RawImage? rawImage, int displayKey, string folder) => SetRawImage(rawImage, $"{displayKey}", folder);

    public static void SetRawImage(RawImage? rawImage, string displayKey, string folder) =>
        SetDynamicRawImage(rawImage, Locate(ProxyPath(displayKey, folder), displayKey) ?? Placeholder);

    /// <summary>Shows a picture, a texture or the picture of a template, once it has loaded.</summary>
    public static void SetDynamicImage(Image? image, string? path)
    {
        if (!string.IsNullOrEmpty(path)) SetImage(image, path);
    }

    public static void SetDynamicRawImage(RawImage? rawImage, string? path)
    {
        if (rawImage != null && !string.IsNullOrEmpty(path))
            ResourceMgr.LoadRawImage(rawImage, path, asyncMode: true);
    }

    /// <summary>1 to 4: gold, food, wood, crystal.</summary>
    public static Picture? GetResourceIcon(int idx) => ResourceMgr.LoadResource<Picture>(idx switch
    {
        1 => IconAtlas + "icon_gold.png",
        2 => IconAtlas + "ui_map_corn_icon.png",
        3 => IconAtlas + "ui_map_wood_icon.png",
        4 => IconAtlas + "ui_map_diamond_icon.png",
        _ => null,
    });

    /// <inheritdoc cref="GetResourceIcon"/>
    public static Picture? GetResourceBannerImage(int idx)
    {
        // The banners are numbered in another order: gold, crystal, food, wood.
        int? banner = idx switch { 1 => 1, 2 => 3, 3 => 4, 4 => 2, _ => null };
        return banner == null ? null : ResourceMgr.LoadResource<Picture>($"{ResourceDict.UI_TEXTURE}/UI_Resource_banner{banner}.png");
    }

    public static void SetSpriteGrey(Graphic? image) => image.Alive?.Grey = true;

    public static void SetSpriteNormal(Graphic? image) => image.Alive?.Grey = false;

    static string ProxyPath(string key, string folder) =>
        ResourceDict.GetProxyAssetPath(folder == "" ? ProxyAssetType.Icon : ProxyAssetType.Q5_Icon, key, folder);

    static void ShowPicture(Image image, string path, bool useNaticeSize, bool asyncMode)
    {
        image.SceneObject.FindChild(PlaceholderLabel)?.Active = false;
        ResourceMgr.LoadImage(image, path, useNaticeSize, asyncMode);
    }

    /// <inheritdoc cref="Locate"/>
    static string? PathOf(int displayKey, string folder)
    {
        if (knownPaths.TryGetValue((displayKey, folder), out string? cached)) return cached;

        string key = $"{displayKey}";
        string? found = Locate(ProxyPath(key, folder), key);
        if (found != null) knownPaths[(displayKey, folder)] = found;
        return found;
    }

    /// <summary>Returns null if the key has no picture. If it stands for a colour, only a picture at exactly this path counts.</summary>
    static string? Locate(string path, string key)
    {
        if (ResourceMgr.Exists(path)) return path;
        if (PaperColors.ContainsKey(key)) return null;

        string plain = ProxyPath(key, "");
        if (ResourceMgr.Exists(plain)) return plain;

        string art = $"Art/{key}.svg";
        return ResourceMgr.Exists(art) ? art : null;
    }

    static Text AddPlaceholderLabel(SceneObject image)
    {
        var node = new SceneObject(PlaceholderLabel, image) { Layer = image.Layer };
        node.RectTransform.Place(new Placement { Insets = new(-8, 0, -8, 0) });
        var label = node.Add<SkelnText>();
        label.FontSize = 22;
        label.Align = TextAlign.Top;
        label.BestFit = true;
        label.Wrap = false;
        label.Color = Theme.Color("cream");
        var outline = node.Add<Outline>();
        outline.Color = Theme.Color("ink");
        outline.Distance = new(1.5f, -1.5f);
        return label;
    }
}
