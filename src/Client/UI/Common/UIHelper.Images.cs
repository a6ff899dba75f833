namespace Public;

public static partial class UIHelper
{
    const string Placeholder = "Art/ui/missing.svg", PlaceholderLabel = "MissingId";
    const string IconAtlas = ResourceDict.Q5R8_UI_ATLAS + "/CommonIcon/";
    const int TextFlowSwitch = 9;

    static readonly HashSet<string> reportedKeys = [];

    /// <summary>Where the pictures of display keys are: rows of lists ask for the same ones again and again.</summary>
    static readonly Dictionary<(int Key, string Folder), string> knownPlaces = [];

    /// <summary>Shows the asset at a path. A short name such as "icon/gold" serves too.</summary>
    public static void SetImage(Image? image, string assetPath, bool useNaticeSize = false, bool asyncMode = true) =>
        SetImageAt(image, assetPath, assetPath, useNaticeSize, asyncMode);

    public static void SetImage(Image? image, int displayKey, bool useNaticeSize = false) =>
        SetImageAt(image, ResourceDict.GetProxyAssetPath(ProxyAssetType.Icon, displayKey), $"{displayKey}", useNaticeSize, asyncMode: true);

    public static void SetImage(Image? image, int displayKey, string folder, bool useNaticeSize = false, bool asyncMode = true)
    {
        if (image != null && PlaceOf(displayKey, folder) is { } path)
            ShowPicture(image, path, useNaticeSize, asyncMode);
        else
            SetImage(image, $"{displayKey}", folder, useNaticeSize, asyncMode);
    }

    public static void SetImage(Image? image, string displayKey, string folder, bool useNaticeSize = false, bool asyncMode = true) =>
        SetImageAt(image, ProxyPath(displayKey, folder), displayKey, useNaticeSize, asyncMode);

    /// <summary>Shows the player's city: the skin that he has chosen, or the castle of his era.</summary>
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
    /// Shows the picture at the path, else the one that the key has outside any folder, else the placeholder with the key written on it.
    /// The key of a quality frame colours the image's paper instead.
    /// </summary>
    public static void SetImageAt(Image? image, string path, string key, bool useNaticeSize, bool asyncMode)
    {
        if (image == null) return;

        // Some keys name a frame's colour and, below a folder, a picture.
        if (PaperColors.TryGetValue(key, out string? color) && !ResourceMgr.Exists(path))
        {
            SetPaper(image, color);
        }
        else if (Locate(path, key) is { } found)
        {
            ShowPicture(image, found, useNaticeSize, asyncMode);
        }
        else
        {
            SetPlaceholder(image, Path.GetFileNameWithoutExtension(key));
        }
    }

    /// <summary>Stands in for a thing that has no row or no picture, and says which.</summary>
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

    public static void SetHeadFrame(SceneObject? go, int headId, int frameId)
    {
        SetFrame(go, frameId);
        SetHead(go, headId);
    }

    /// <summary>-1 leaves the frame as it is.</summary>
    public static void SetFrame(SceneObject? go, int frameId)
    {
        if (frameId == -1) return;

        SetImage(GetComponent<Image>(go, "Frame"), CH<CAvatarFrame>.I(frameId)?.DisplayKey ?? ConfigID.DEFAULT_FRAMEDK, "PlayerHead");
    }

    public static void SetHead(SceneObject? go, int headId)
    {
        var icon = GetComponent<Image>(go, "Icon").Alive ?? GetComponent<Image>(go, "Mask/Icon");
        if (icon == null) return;

        SetImage(icon, CH<CPlayerAvatar>.I(headId)?.DisplayKey ?? ConfigID.DEFAULT_HEADDK, "PlayerHead");
        icon.Color = icon.Color with { A = 1 };
    }

    /// <summary>0 is the realm's flag; a number without a row shows none.</summary>
    public static void SetNation(Image flag, int nation)
    {
        var row = CH<CNationFlag>.I(nation);
        flag.SceneObject.Active = row != null;
        if (row != null) SetImage(flag, row.DisplayKey, "Flag");
    }

    public static void SetAllianceFlag(SceneObject? flagRoot, UnionFlagInfo flagInfo)
    {
        LAllianceMgr.I.GetUnionFlagDisplayInfo(flagInfo, out int cloth, out _, out int sign, out _);
        ShowFlag(flagRoot, cloth, sign);
    }

    /// <summary>Takes the flag in the packed form in which it travels.</summary>
    public static void SetAllianceFlag(SceneObject? flagRoot, uint flagInfo)
    {
        LAllianceMgr.I.GetUnionFlagDisplayInfo(flagInfo, out int cloth, out _, out int sign, out _);
        ShowFlag(flagRoot, cloth, sign);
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

    public static Material? TextFlowMat() => ResourceMgr.LoadMaterial(ResourceDict.Q5R8_Materials + "/TextFlow.mat");

    /// <summary>Lets a light run over the text, where the server has switched that on.</summary>
    public static void SetTextFlow(Text? text)
    {
        if (text != null && LSwitchMgr.I.IsFunctionOpen(TextFlowSwitch)) text.Material = TextFlowMat();
    }

    public static void ClearTextFlow(Text? text) => text.Alive?.Material = null;

    /// <summary>"x1.5K"; a loss stands as it is.</summary>
    public static string AmountText(long val, long minUnit = 0) =>
        val < 0 ? $"{val}" : "x" + ResourceUtils.GetResourceShowStr(val, 1, minUnit);

    static string ProxyPath(string key, string folder) =>
        ResourceDict.GetProxyAssetPath(folder == "" ? ProxyAssetType.Icon : ProxyAssetType.Q5_Icon, key, folder);

    static void ShowPicture(Image image, string path, bool useNaticeSize, bool asyncMode)
    {
        image.SceneObject.FindChild(PlaceholderLabel)?.Active = false;
        ResourceMgr.LoadImage(image, path, useNaticeSize, asyncMode);
    }

    /// <summary>Null for a colour's key, and for one without a picture.</summary>
    static string? PlaceOf(int displayKey, string folder)
    {
        if (knownPlaces.TryGetValue((displayKey, folder), out string? known)) return known;

        string key = $"{displayKey}";
        string path = ProxyPath(key, folder);
        bool isColor = PaperColors.ContainsKey(key) && !ResourceMgr.Exists(path);
        string? found = isColor ? null : Locate(path, key);
        if (found != null) knownPlaces[(displayKey, folder)] = found;
        return found;
    }

    static string? Locate(string path, string key)
    {
        if (ResourceMgr.Exists(path)) return path;

        string plain = ProxyPath(key, "");
        if (ResourceMgr.Exists(plain)) return plain;

        string art = $"Art/{key}.svg";
        return ResourceMgr.Exists(art) ? art : null;
    }

    // Without its tables a flag keeps the cloth and sign of its template.
    static void ShowFlag(SceneObject? flagRoot, int cloth, int sign)
    {
        if (cloth != 0) SetImage(GetComponent<Image>(flagRoot, "Bg"), cloth, "Alliance");
        if (sign != 0) SetImage(GetComponent<Image>(flagRoot, "Symbol1"), sign, "Alliance");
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
