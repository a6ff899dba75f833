using static Game.Config.HeroConst;

namespace Game.Utils;

public enum HeroType { Green = 1, Blue, Purple, Orange, Red, Gold }

/// <summary>How heroes are shown: pictures and colours by quality, stars, skill texts, and the way to get one.</summary>
public static partial class HeroUtils
{
    const int StarsInRow = 5;

    /// <summary>The tavern's name among the functions that open by and by.</summary>
    const string TavernKey = "City_Tavern";

    /// <summary>The text for a hero who can't be had anywhere.</summary>
    const string NowhereKey = "ChapterQuest_Text6";

    // Where a hero can be had, as the column Access names it.
    const int FromTavern = 1;
    const int FromCommander = 2;
    const int FromFirstGifts = 3;
    const int FromSignIn = 4;
    const int FromGifts = 5;
    const int FromChests = 6;
    const int FromNowhere = 7;

    public static int GetHightLightByType(HeroType type) => type switch
    {
        HeroType.Blue => HIGHT_LIGHT_BLUE,
        HeroType.Purple => HIGHT_LIGHT_PUBPLE,
        HeroType.Orange => HIGHT_LIGHT_ORANGE,
        _ => HIGHT_LIGHT_GREEN,
    };

    public static int GetAttackBgByType(HeroType type) => type switch
    {
        HeroType.Blue => ATTACK_BG_BLUE,
        HeroType.Purple => ATTACK_BG_PURPLE,
        HeroType.Orange => ATTACK_BG_ORANGE,
        HeroType.Red => ATTACK_BG_RED,
        _ => ATTACK_BG_GREEN,
    };

    public static int GetTitleBgWithHeroType(HeroType heroType) => heroType switch
    {
        HeroType.Blue => HERO_SHOWVIEW_TITLEBG_BLUE,
        HeroType.Purple => HERO_SHOWVIEW_TITLEBG_PURPLE,
        HeroType.Orange => HERO_SHOWVIEW_TITLEBG_ORANGE,
        _ => HERO_SHOWVIEW_TITLEBG_GREEN,
    };

    public static Color GetColorByType(HeroType heroType) => heroType switch
    {
        HeroType.Blue => ColorConst.HERO_BLUE_TEXT,
        HeroType.Purple => ColorConst.HERO_PURPLE_TEXT,
        HeroType.Orange => ColorConst.HERO_ORANGE_TEXT,
        _ => ColorConst.HERO_GREEN_TEXT,
    };

    /// <summary>The colour for letters on a light ground.</summary>
    public static Color GetTitleColorByType(HeroType heroType) => heroType switch
    {
        HeroType.Blue => ColorConst.HERO_BLUE_TITLE,
        HeroType.Purple => ColorConst.HERO_PURPLE_TITLE,
        HeroType.Orange => ColorConst.HERO_ORANGE_TITLE,
        _ => ColorConst.HERO_GREEN_TITLE,
    };

    public static int GetHeroAttributeByAttribute(int attribute) => attribute switch
    {
        2 => HERO_ATTRIBUTE_2,
        3 => HERO_ATTRIBUTE_3,
        4 => HERO_ATTRIBUTE_4,
        _ => HERO_ATTRIBUTE_1,
    };

    public static Color GetEquipNameColorByQuality(int quality)
    {
        var (red, green, blue) = quality switch
        {
            2 => (49, 87, 145),
            3 => (102, 22, 126),
            4 => (125, 59, 22),
            5 => (126, 22, 22),
            6 => (126, 81, 22),
            _ => (22, 126, 37),
        };
        return new Color(red / 256f, green / 256f, blue / 256f, 1);
    }

    public static string GetGradeStrByQuality(int quality) => GRADE_ARR.ElementAtOrDefault(quality) ?? "C";

    public static int GetHeroQualityByStarLv(int starLv) => starLv switch
    {
        < 2 => 1,
        2 => 2,
        < 5 => 3,
        < 8 => 4,
        < 10 => 5,
        _ => 6,
    };

    /// <summary>The key of the text for a <see cref="LineupState"/>.</summary>
    public static string GetLineUpState(int state) => (LineupState)state switch
    {
        LineupStateErr or LineupStateDefender => "Troops_Setting_Status1",
        LineupStateOutCity => "Troops_Setting_Status3",
        LineupStateCamp => "Troop_Status_Stationing",
        _ => "",
    };

    /// <summary>Every five stars the widget changes to the next of its rows "Star1" to "Star3" and starts again at one.</summary>
    public static void SetHeroStarItem(SceneObject starBG, int star)
    {
        if (star is < 1 or > MAX_STAR_LV) return;

        var (shownRow, lastStar) = Math.DivRem(star - 1, StarsInRow);
        for (int row = 0; row < MAX_STAR_LV / StarsInRow; row++)
            starBG.FindChild($"Star{row + 1}")?.Active = row == shownRow;
        if (starBG.Find<UIGrid>($"Star{shownRow + 1}") is not { } grid) return;

        grid.Clear();
        for (int i = 0; i <= lastStar; i++) grid.AddItem<UIGridItem>();
    }

    /// <param name="numColorStr">Six hex digits for the numbers, or nothing.</param>
    public static string GetActiveSkillDesc(int skillId, string? numColorStr = null)
    {
        if (CH<CArmySkill>.I(skillId) is not { } skill) return "";

        var figures = skill.Value.Select((value, i) => Figure(value, skill.ValueType.ElementAtOrDefault(i), numColorStr));
        return LocalizationMgr.Format(skill.Desc, [.. figures]);
    }

    /// <inheritdoc cref="GetActiveSkillDesc"/>
    public static string GetPasstiveSkillDesc(int skillId, string? numColorStr = null)
    {
        if (CH<CR8HeroPassiveSkill>.I(skillId) is not { } skill) return "";

        var property = CH<CBuffProperty>.I(skill.BuffPropertyId);
        string? pattern = skill.Desc == "" ? property?.Name : skill.Desc;
        return LocalizationMgr.Format(pattern, Figure(skill.Value, property?.ValueType ?? 0, numColorStr));
    }

    public static int GetHeroDrawIconId(CR8Hero heroCfg) => ConvertUtils.GetIntFromString(heroCfg.BustIcon.FirstOrDefault());

    public static SceneObject? GetHeroSkeletalTemplate(CR8Hero heroCfg) => GetHeroSkeletalTemplate(heroCfg.BustIcon.FirstOrDefault());

    public static SceneObject? GetHeroSkeletalTemplate(string? path) => ResourceMgr.LoadSceneObject(path);

    /// <summary>Reads "(x,y,z)".</summary>
    public static Vector3 Parse(string vector3) =>
        new([.. vector3.Replace("(", "").Replace(")", "").Split(',').Select(part => float.Parse(part))]);

    /// <summary>False, and a toast that says what opens it, while the tavern is closed.</summary>
    public static bool OpenTavern()
    {
        bool isOpen = MenuOepnUtils.CheckFuncOpenState(TavernKey, isShowFalseTips: true);
        if (isOpen)
            PopupManager.I.ShowLayer<UIHero_Upgrade_RecruitHero>(new UIHero_Upgrade_RecruitHeroData { isGoToHero = false });
        return isOpen;
    }

    /// <summary>Why the player can't go and get the hero yet; null if he can.</summary>
    public static string? WhyOutOfReach(CR8Hero? heroCfg) => heroCfg?.Access switch
    {
        FromTavern => MenuOepnUtils.WhyClosed(TavernKey),
        FromNowhere => NowhereKey,
        _ => null,
    };

    /// <summary>Opens the place where the hero can be had; false if it is closed or unknown.</summary>
    public static bool GetHero(CR8Hero heroCfg)
    {
        switch (heroCfg.Access)
        {
            case FromTavern: return OpenTavern();
            case FromCommander: return ActivityMgr.ShowOrSayClosed(ActivityID.Commander);
            case FromFirstGifts: return ShowShop(ShopTabEnum.IceBreak);
            case FromSignIn: return ActivityMgr.ShowOrSayClosed(ActivityID.SignIn, 1000101);
            case FromGifts: return ShowShop(ShopTabEnum.CommonGift);
            case FromChests: return ShowShop(ShopTabEnum.Treasure);
            case FromNowhere:
                FloatTips.FloatMsg(LocalizationMgr.GetUIString(NowhereKey));
                return true;
            default:
                D.Error("主要获取途径尚未实现{0}", heroCfg.Access);
                PopupManager.I.ShowLayer<UIHero_Upgrade_RecruitHero>();
                return false;
        }
    }

    static bool ShowShop(ShopTabEnum tab)
    {
        TaskUtils.JumpShop(tab, isScrollEnd: false);
        return true;
    }

    static string Figure(float value, int valueType, string? color)
    {
        string figure = valueType == 0 ? FormattableString.Invariant($"{value}") : FormattableString.Invariant($"{value / 100}%");
        return string.IsNullOrEmpty(color) ? figure : $"<color=#{color}>{figure}</color>";
    }
}
