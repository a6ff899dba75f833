namespace Public;

/// <summary>Shows heroes on cards. This replaces the card's click handler, so set that afterwards.</summary>
public static class UIHeroNewUtils
{
    public static HeroNewWidget GetHeroNew(SceneObject? heroObj) => new(heroObj);
    public static HeroCommonItemWidget GetHeroItem(SceneObject? heroObj) => new(heroObj);
    public static HeroTroopWidget GetHeroTroopNew(SceneObject? heroObj) => new(heroObj);
    public static HeroEmptyWidget GetHeroEmptyNew(SceneObject? heroObj) => new(heroObj);

    public static void SetHeroItemData(SceneObject? heroObj, HeroData? heroData, string lvTxtStr = "") =>
        GetHeroItem(heroObj).SetData(heroData, lvTxtStr);

    /// <summary>Shows a hero with the level and stars that they have when they join.</summary>
    public static void SetHeroItemData(SceneObject? heroObj, int heroCfgId) => GetHeroItem(heroObj).SetData(heroCfgId);

    public static void SetHeroEquipItemData(SceneObject? itemNode, int equipCfgId, string numStr = "") =>
        new HeroEquipItemWidget(itemNode).SetData(equipCfgId, numStr);

    public static void SetData(SceneObject? heroObj, HeroData? heroData) => GetHeroNew(heroObj).SetData(heroData);

    public static void SetData(SceneObject? heroObj, cspb.HeroData? heroData) => GetHeroNew(heroObj).SetData(heroData);

    public static void SetData(SceneObject? heroObj, int cfgId, int level, int star) => GetHeroNew(heroObj).SetData(cfgId, level, star);

    public static void SetData(SceneObject? heroObj, int quality, string iconDiaplayKey, string level, int attribute, int star) =>
        GetHeroNew(heroObj).SetData(quality, iconDiaplayKey, level, attribute, star);

    public static void SetGreyData(SceneObject? heroObj, HeroData heroData)
    {
        var card = GetHeroTroopNew(heroObj);
        card.SetGreyData(heroData);
        card.SetTroopStats(linupId: -1, count: -1, heroData.Power);
    }

    public static void SetData(SceneObject? heroObj, HeroData? heroData, int count, int lineupId, long power) =>
        GetHeroTroopNew(heroObj).SetData(heroData, lineupId, count, power);

    public static void SetData(SceneObject? heroObj, cspb.HeroData? heroData, int count, int lineupId, long power) =>
        GetHeroTroopNew(heroObj).SetData(heroData, lineupId, count, power);

    public static void SetData(
        SceneObject? heroObj, int quality, string iconDiaplayKey, string level, int attribute, int star, int count, int lineupId,
        long power)
    {
        var card = GetHeroTroopNew(heroObj);
        card.SetData(quality, iconDiaplayKey, level, attribute, star);
        card.SetTroopStats(lineupId, count, power);
    }

    public static void SetData(SceneObject? heroObj, HeroEmptyEnum heroEmptyEnum, HeroData? heroData = null) =>
        Occupied(heroObj, heroEmptyEnum)?.SetData(heroData);

    public static void SetData(SceneObject? heroObj, HeroEmptyEnum heroEmptyEnum, cspb.HeroData? heroData) =>
        Occupied(heroObj, heroEmptyEnum)?.SetData(heroData);

    public static void SetData(
        SceneObject? heroObj, HeroEmptyEnum heroEmptyEnum, int quality, string iconDiaplayKey, string level, int attribute, int star) =>
        Occupied(heroObj, heroEmptyEnum)?.SetData(quality, iconDiaplayKey, level, attribute, star);

    internal static string LevelText(int level) => LocalizationMgr.Format("MAIL_radar_player_level", level);

    internal static void SetSoldierKind(Image? image, int kind)
    {
        image.Alive?.SceneObject.Active = kind > 0;
        if (kind > 0)
            UIHelper.SetImage(image, UIHelper.GetHeroAbilityByKey(kind), "Attribute", asyncMode: false);
    }

    /// <summary>Shows the grade by the badge's colour, and by letters on a label "Text" or as a picture "Ico".</summary>
    internal static void SetGrade(SceneObject? badge, int grade)
    {
        if (badge == null) return;

        badge.Active = grade > 0;
        UIHelper.SetQualityPaper(badge.Find<Image>(), grade);
        UIHelper.SetText(badge, "Text", HeroConst.GRADE_ARR[grade]);
        UIHelper.SetImage(badge.Find<Image>("Ico"), UIHelper.GetHeroGradeQualityKey(grade), "Quality", asyncMode: false);
    }

    /// <summary>Shows the state of the slot. Returns its card if it contains a hero, otherwise null.</summary>
    static HeroNewWidget? Occupied(SceneObject? heroObj, HeroEmptyEnum state)
    {
        var place = GetHeroEmptyNew(heroObj);
        place.SetData(state);
        return state == HeroEmptyEnum.Show ? place : null;
    }
}
