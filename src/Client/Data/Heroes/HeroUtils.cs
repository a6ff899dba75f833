using static Game.Config.HeroConst;

namespace Game.Utils;

public enum HeroType { Green = 1, Blue, Purple, Orange, Red, Gold }

/// <summary>How heroes are shown: pictures and colours by quality, stars and skill texts.</summary>
public static partial class HeroUtils
{
    const int StarsPerRow = 5;

    /// <summary>The hero's quality, but orange for rarer heroes.</summary>
    public static HeroType ColorOf(CR8Hero row) => (HeroType)Math.Min(row.HeroType, (int)HeroType.Orange);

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

    /// <summary>Text colour for a light background.</summary>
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

    /// <summary>
    /// Shows up to five stars. For more, the widget switches to the next of its rows "Star1" to "Star3" and starts at one again.
    /// </summary>
    public static void SetHeroStarItem(SceneObject starBG, int star)
    {
        if (star is < 1 or > MAX_STAR_LV) return;

        var (shownRow, lastStar) = Math.DivRem(star - 1, StarsPerRow);
        for (int row = 0; row < MAX_STAR_LV / StarsPerRow; row++)
            starBG.FindChild($"Star{row + 1}")?.Active = row == shownRow;
        if (starBG.Find<UIGrid>($"Star{shownRow + 1}") is not { } grid) return;

        grid.Clear();
        for (int i = 0; i <= lastStar; i++) grid.AddItem<UIGridItem>();
    }

    /// <param name="numColorStr">Colour of the numbers as six hex digits; null for the normal text colour.</param>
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

    static string Figure(float value, int valueType, string? color)
    {
        string figure = PlayerBuffHelper.Written(value, valueType);
        return string.IsNullOrEmpty(color) ? figure : $"<color=#{color}>{figure}</color>";
    }
}
