namespace Public;

public static partial class UIHelper
{
    public enum QualityEnum { None, Quality_Green, Quality_Bule, Quality_Purple, Quality_Orange, Quality_Red, Quality_Gold }

    public enum QualityImgSourceEnum { IconBg1 = 1, ShopDrawCard, AdShopItemBg, HeroEquip }

    /// <summary>Used for all currencies, since they have no quality.</summary>
    public const int vmQuality = (int)QualityEnum.Quality_Orange;
    public const int unionGiftQuality = (int)QualityEnum.Quality_Green;

    /// <summary>The fill of a progress bar.</summary>
    public const int BarKey = 16500010;

    /// <summary>The fill of a progress bar that is full.</summary>
    public const int FullBarKey = 16500007;

    const string TavernAtlas = ResourceDict.Q5R8_UI_ATLAS + "/Tavern_recruitment/";
    const int MaxLevelStars = 4;

    static readonly string[] qualityPapers = ["none", "green", "blue", "purple", "orange", "red", "gold"];

    /// <summary>Frames and backgrounds aren't pictures. Their display keys stand for colours of the theme.</summary>
    static Dictionary<string, string> PaperColors => field ??= ListPaperColors();

    /// <summary>Gives a frame the colour of a quality.</summary>
    public static void SetQualityPaper(Image? image, int quality) =>
        SetPaper(image, qualityPapers.ElementAtOrDefault(quality) ?? qualityPapers[0]);

    public static Color GetColorByQuality(int quality, bool isDark = false) => quality switch
    {
        1 => isDark ? GameColor.dark_green : GameColor.green,
        2 => isDark ? GameColor.dark_blue : GameColor.blue,
        3 => isDark ? GameColor.dark_purple : GameColor.purple,
        5 when isDark => GameColor.dark_red,
        _ => isDark ? GameColor.dark_golden : GameColor.golden,
    };

    /// <summary>
    /// Returns the value for a quality. The values start with quality 1; <paramref name="other"/> is used for all others.
    /// </summary>
    internal static T Pick<T>(int quality, T other, params ReadOnlySpan<T> values) =>
        quality >= 1 && quality <= values.Length ? values[quality - 1] : other;

    public static Color GetTipColorByQuality(int quality) =>
        Pick(quality, other: GameColor.tip_gray, GameColor.tip_green, GameColor.tip_blue, GameColor.tip_purple, GameColor.tip_golden);

    public static Color GetQualityColor(int quality) =>
        Color.Parse(Pick(quality, other: "FFFFFF", "FFFFFF", "51FF70", "009AFF", "F169FF", "FFBF00"));

    public static Color GetArmyRarityColor(int rarity) =>
        Color.Parse(Pick(rarity, other: "00000000", "2E9A2F7F", "4A7ED97F", "932AB27F", "BF57137F"));

    public static int GetDisplayKeyByQuality(int quality, QualityImgSourceEnum source) => source switch
    {
        QualityImgSourceEnum.IconBg1 => Pick(quality, other: 16400004, 16400001, 16400000, 16400003, 16400002),
        QualityImgSourceEnum.ShopDrawCard => Pick(quality, other: 164000015, 164000012, 164000013, 164000014),
        QualityImgSourceEnum.AdShopItemBg => Pick(quality, other: 16600000, 16700000, 16700001, 16700002, 16700003),
        QualityImgSourceEnum.HeroEquip => Pick(quality, other: 16600000, 16400001, 16400000, 16400003, 16400002, 16400004, 16400005),
        _ => 0,
    };

    public static int GetBagQuelity(int quality) => Pick(quality, other: 16500002, 16500001, 16500000, 16500003, 16500002, 16500004);
    public static int GetLongQualityBG(int quality) => Pick(quality, other: 16700003, 16700000, 16700001, 16700002);
    public static string GetLongQualityBGNew(int quality) => $"card_{Pick(quality, other: 16700007, 16700004, 16700005, 16700006)}";
    public static string GetNameBgByQuality(int quality) => $"{TavernAtlas}5_{TavernCard(quality)}.png";
    public static string GetNameBgByQualityBig(int quality) => $"{TavernAtlas}ui_card_bg_{TavernCard(quality)}.png";

    public static string GetArmyRarityImagePath(int rarity) =>
        Pick(rarity, other: null, "Green", "Blue", "Purple", "Orange") is { } color ? "Level/ui_level_headFrame" + color : "";

    public static bool IsOrangeCard(CArmy cfg) => cfg.Rarity > 4;

    public static string GetHeroGradeQualityKey(int quality, string ext = "") => $"UI_Icon_HeroGrade_{Grade(quality)}{ext}";
    public static string GetHeroGradeQualityBgKey(int quality) => "UI_Img_HeroGradeBg_" + Grade(quality);
    public static string GetHeroFrameBgKey(int quality) => "UI_Img_HeroFrameBg_" + Grade(quality);
    public static string GetHeroUpStarFrameBgKey(int quality) => "UI_HeroUpStar_Bg_" + Grade(quality);
    public static string GetHeroEquipNameFrameBgKey(int quality) => "UI_Img_HeroEquipNameBg_" + Grade(quality);
    public static string GetHeroEquipNumBgQualityKey(int quality) => "UI_Img_HeroEquipNumBg_" + Grade(quality);
    public static string GetHeroStarBgQualityKey(int quality, int type) => $"UI_Img_HeroStarBg{(type == 1 ? 1 : 2)}_{Grade(quality)}";
    public static string GetHeroAttrIconBgKey(int index) => $"UI_Icon_HeroAttr{index}";
    public static string GetHeroAbilityByKey(int ability) => $"UI_Icon_so{ability}";
    public static string GetAttributeDisplayKey(int attribute) => GetHeroAbilityByKey(attribute);

    public static int GetHeroStarBgByQuality(int quality) => Pick(
        quality, other: HeroConst.ATTACK_BG_GREEN, HeroConst.ATTACK_BG_GREEN, HeroConst.ATTACK_BG_BLUE, HeroConst.ATTACK_BG_PURPLE,
        HeroConst.ATTACK_BG_ORANGE, HeroConst.ATTACK_BG_RED);

    /// <summary>Shows a soldier's level: up to four stars, then a number.</summary>
    public static void SetArmyLevel(Transform? lvTrans, int lv)
    {
        if (lvTrans == null) return;

        var badge = lvTrans.SceneObject;
        badge.FindChild("num")?.Active = lv > MaxLevelStars;
        SetText(badge, "num/text", $"{lv}");
        var stars = badge.FindChild("star");
        if (stars == null) return;

        stars.Active = lv <= MaxLevelStars;
        for (int i = 0; i < stars.Children.Count; i++) stars.Children[i].Active = i < lv;
    }

    /// <summary>Returns the number of the tavern's card. The tavern has its own order: green, orange, purple, blue.</summary>
    static int TavernCard(int quality)
    {
        const int green = 1, orange = 2, purple = 3, blue = 4;
        return Pick(quality, other: orange, green, blue, purple);
    }

    static string Grade(int quality) => HeroConst.GRADE_ARR[quality];

    static void SetPaper(Image? image, string color)
    {
        if (image == null) return;

        if (image.Picture == null)
            image.Picture = Theme.Paper("slot", color);
        else
            Theme.Recolor(image, color);
    }

    static Dictionary<string, string> ListPaperColors()
    {
        Dictionary<string, string> colors = new() { [$"{FullBarKey}"] = "gold", [$"{BarKey}"] = "moss", ["16600000"] = "none" };

        // Higher qualities share keys with lower ones, and so does "none". The first one to use a key determines its colour.
        foreach (int quality in (int[])[1, 2, 3, 4, 5, 6, 0])
        {
            foreach (string key in PaperKeys(quality))
                colors.TryAdd(key, qualityPapers[quality]);
        }

        colors.Remove("");
        return colors;
    }

    static IEnumerable<string> PaperKeys(int quality)
    {
        string[] names =
        [
            GetLongQualityBGNew(quality), GetNameBgByQuality(quality), GetNameBgByQualityBig(quality), GetArmyRarityImagePath(quality),
            GetHeroGradeQualityBgKey(quality), GetHeroFrameBgKey(quality), GetHeroUpStarFrameBgKey(quality),
            GetHeroEquipNameFrameBgKey(quality), GetHeroEquipNumBgQualityKey(quality),
            GetHeroStarBgQualityKey(quality, 1), GetHeroStarBgQualityKey(quality, 2),
        ];
        int[] numbers =
        [
            .. Enum.GetValues<QualityImgSourceEnum>().Select(source => GetDisplayKeyByQuality(quality, source)),
            GetBagQuelity(quality), GetLongQualityBG(quality), GetHeroStarBgByQuality(quality),
            UIQualityTools.GetGiftBgQualityBg(quality), UIQualityTools.GetCommonGiftButtomQualityBg(quality),
            UIQualityTools.GetQualityCard(quality), UIQualityTools.GetAdEventQuality(quality),
            UIQualityTools.GetAdEventQuality1(quality), UIQualityTools.GetAdEventQuality2(quality),
            UIQualityTools.GetCalendarActColor(quality),
        ];
        return names.Concat(numbers.Select(number => $"{number}"));
    }

    /// <summary>
    /// The colours of names. Those starting with dark_ are for dark backgrounds, those starting with tip_ for light ones.
    /// </summary>
    public static class GameColor
    {
        public static readonly Color Red = Color.Parse("FF0000"), Yellow = Color.Parse("E1E12D"), Grey = Color.Parse("969696");
        public static readonly Color Normal = Color.White, white = Color.White, dark_white = Color.White;
        public static readonly Color black = Color.Black, dark_black = Color.Black;

        public static readonly Color green = Color.Parse("47CF57"), dark_green = Color.Parse("9BFF96");
        public static readonly Color blue = Color.Parse("4095FF"), dark_blue = Color.Parse("9ECAFF");
        public static readonly Color purple = Color.Parse("CD54FF"), dark_purple = Color.Parse("FF96FD");
        public static readonly Color golden = Color.Parse("FFD231"), dark_golden = Color.Parse("FFD231");
        public static readonly Color red = Color.Parse("E71A1A"), dark_red = Color.Parse("F95F5F");

        public static readonly Color tip_green = Color.Parse("167E25"), tip_blue = Color.Parse("1358BE");
        public static readonly Color tip_purple = Color.Parse("9B0AC3"), tip_golden = Color.Parse("CE870B");
        public static readonly Color tip_gray = Color.Parse("404040");
    }
}
