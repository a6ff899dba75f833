using Game.Sprite.Fight;
using static Logic.SkillQualityEnum;
using static Logic.SkillTypeEnum;

namespace Game.Fight.Skill;

// The soldiers' skills: their types, icons and colours, the price of upgrades, and the soldier levels that they add.
public static partial class SkillUtils
{
    const int NoKey = -1;

    /// <summary><see cref="MetaConfig.Skill_Quality_ID_Group"/> contains the tags of the four qualities, then their frames.</summary>
    const int FirstFrameIndex = 4;

    public static readonly Color GREEN_SKILL_COLOR = Color.Parse("56B341");
    public static readonly Color BLUE_SKILL_COLOR = Color.Parse("386FAD");
    public static readonly Color PURPLE_SKILL_COLOR = Color.Parse("7D17E1");
    public static readonly Color ORANGE_SKILL_COLOR = Color.Parse("C87838");
    public static readonly Color GREEN_SKILL_BORDER_COLOR = Color.Parse("47CF57");
    public static readonly Color BLUE_SKILL_BORDER_COLOR = Color.Parse("4095FF");
    public static readonly Color PURPLE_SKILL_BORDER_COLOR = Color.Parse("CD54FF");
    public static readonly Color ORANGE_SKILL_BORDER_COLOR = Color.Parse("E7751A");

    /// <summary>Whether an equipped skill increases the level of soldiers of its type. Nothing sets this, so skills never do.</summary>
    public static bool addLevelSwtich { get; set; }

    public static int GetSkillID(int type, int level) => 10000 + 100 * type + level;

    /// <summary>Returns the id of the row for that level, or for the maximum level of skills if that is lower.</summary>
    public static int GetSkillMetaID(int type, int level) => GetSkillID(type, Math.Min(level, LSkill.I.SKILL_LEVEL_LMT));

    /// <summary>Returns 0 if the type isn't one of the four soldier types.</summary>
    public static int GetSkillTypeByEnum(SkillTypeEnum type) => type is >= ARCHER and <= TOX ? (int)type : 0;

    public static SkillTypeEnum GetSkillTypeByID(int cfgID)
    {
        if (CH<CR8Skill>.I(cfgID) is { } row) return (SkillTypeEnum)row.Category;

        D.Log("cfg is null");
        return NONE;
    }

    public static int GetSkillCate(int id)
    {
        if (CH<CR8Skill>.I(id) is { } row) return row.Category;

        D.Log("<color=red>GetSkillCate拿不到id为{0}的技能表数据</color>", id);
        return (int)NONE;
    }

    /// <summary>Returns the category and quality of the skill that an item grants. False if it doesn't grant any.</summary>
    public static bool GetTypeByItem(int itemID, out int key1, out int key2)
    {
        key1 = 1;
        key2 = 1;
        if (CH<CItem>.I(itemID)?.CategoryParamEffect(0) is not { Typ: AssetType.Acquire_skill } effect) return false;
        if (CH<CR8Skill>.I(effect.Id) is not { } row) return false;

        key1 = row.Category;
        key2 = row.Quality;
        return true;
    }

    public static Color GetSkillQualityColor(CR8Skill skill) => (SkillQualityEnum)skill.Quality switch
    {
        GREEN => GREEN_SKILL_COLOR,
        PURPLE => PURPLE_SKILL_COLOR,
        ORANGE => ORANGE_SKILL_COLOR,
        _ => BLUE_SKILL_COLOR,
    };

    public static Color GetSkillBorderQualityColor(CR8Skill skill) => (SkillQualityEnum)skill.Quality switch
    {
        GREEN => GREEN_SKILL_BORDER_COLOR,
        BLUE => BLUE_SKILL_BORDER_COLOR,
        PURPLE => PURPLE_SKILL_BORDER_COLOR,
        ORANGE => ORANGE_SKILL_BORDER_COLOR,
        _ => BLUE_SKILL_COLOR,
    };

    /// <summary>Icon of the skill's soldier type; -1 if there is none.</summary>
    public static int GetDisplayKeyBySkill(CR8Skill? skill) => (SkillTypeEnum?)skill?.Category switch
    {
        ARCHER => MetaConfig.skill_enhance_soldier_type[3],
        FIRE_MAGE => MetaConfig.skill_enhance_soldier_type[1],
        ICE_MAGE => MetaConfig.skill_enhance_soldier_type[2],
        TOX => MetaConfig.skill_enhance_soldier_type[0],
        _ => NoKey,
    };

    /// <summary>The frame of a skill that is equipped; -1 if its quality is unknown.</summary>
    public static int GetSkillEquipingBorderDispKey(CR8Skill skill) =>
        TagIndex(skill) is { } place ? MetaConfig.Skill_Quality_ID_Group[FirstFrameIndex + place] : NoKey;

    /// <summary>The tag on a skill that is equipped; -1 if its quality is unknown.</summary>
    public static int GetSkillEquipingTagDispKey(CR8Skill skill) =>
        TagIndex(skill) is { } place ? MetaConfig.Skill_Quality_ID_Group[place] : NoKey;

    /// <summary>Price in diamonds for the missing gold and items.</summary>
    public static long GetSkillUpgradeDiamondCount(long leftCoin, long leftItem, int itemID) =>
        GetSkillUpgradeDiamondCoinCost(leftCoin) + GetSkillUpgradeDiamondItemCost(leftItem, itemID);

    public static long GetSkillUpgradeDiamondCoinCost(long leftCoin) => Math.Abs((long)MathF.Ceiling(MetaConfig.GoldVlaue * leftCoin));

    /// <summary>-1 for an unknown item.</summary>
    public static long GetSkillUpgradeDiamondItemCost(long leftItem, int itemID) =>
        CH<CItem>.I(itemID) is { } item ? (long)MathF.Ceiling(Math.Abs(item.Value * leftItem)) : -1;

    public static bool CanUpgradeSkill(int cfgID) => CH<CR8Skill>.I(cfgID) is { } skill && CanUpgradeSkill(skill, out _);

    /// <param name="errMsg">Message that tells the player what is missing.</param>
    public static bool CanUpgradeSkill(CR8Skill skill, out string errMsg)
    {
        errMsg = "";
        if (!CanUpgradeSkillByGold(skill))
            errMsg = LocalizationMgr.GetUIString("ERRCODE_assetcountcoin");
        else if (!CanUpgradeSkillByItem(skill))
            errMsg = LocalizationMgr.GetUIString("Map_Teleport_Noitem");

        return errMsg == "";
    }

    /// <summary>Gold is the second part of the price, which may be missing. False if there is no price at all.</summary>
    public static bool CanUpgradeSkillByGold(CR8Skill? skill) => skill?.UpgradeCost switch
    {
        [_] => true,
        [_, var gold, ..] => CurrencyGameData.I.TotalGold >= gold.Val,
        _ => false,
    };

    public static bool CanUpgradeSkillByItem(CR8Skill skill)
    {
        if (skill.UpgradeCost is not [var price, ..]) return false;

        return PlayerAssetsMgr.I.GetItemByID(price.Id) is { } owned && owned.Count >= price.Val;
    }

    /// <summary>The level displayed on a soldier.</summary>
    public static int CalcSkillUpSoldierLevelByType(int soldierType, int level) =>
        addLevelSwtich && SkillGameData.I.GetEquipedSkill(soldierType) is { } equipped
            ? CalcSkillUpSoldierLevel(equipped.Meta, equipped.Skill.level, level, isNeedSoldierUpLevel: true)
            : level;

    /// <summary>The level used to calculate a soldier's damage.</summary>
    public static int CalcSkillUpSoldierLevelByHurt(int soldierType, int level)
    {
        if (!addLevelSwtich) return level;

        return SkillGameData.I.GetEquipedSkill(soldierType) is { } equipped
            ? CalcSkillUpSoldierLevel(equipped.Meta, equipped.Skill.level, level, isNeedSoldierUpLevel: false)
            : FightManager.I.TrainLevel;
    }

    /// <summary>Adds the levels from a soldier's skill.</summary>
    /// <param name="isNeedSoldierUpLevel">
    /// Whether to add them to the soldier's own level. Otherwise they are added to the castle's merge level, which they can double at most.
    /// </param>
    public static int CalcSkillUpSoldierLevel(CR8Skill? skill, int skillLevel, int level, bool isNeedSoldierUpLevel)
    {
        if (skill is not { Quality: >= 1 } || !LSwitchMgr.I.IsFunctionOpen(SwitchConfig.SKILL_ENHANCE_SOLDIER_LEVEL))
            return level;

        int bonus = skillLevel * (int)GetSkillUpGradeFac(skill);
        int trained = FightManager.I.TrainLevel;
        return isNeedSoldierUpLevel ? level + bonus : trained + Math.Min(trained, bonus);
    }

    /// <summary>Soldier levels gained per level of the skill.</summary>
    public static float GetSkillUpGradeFac(CR8Skill skill) =>
        MetaConfig.skill_quality_enhance_soldier_level.ElementAtOrDefault(skill.Quality - 1);

    /// <summary>
    /// Returns the level that the skill of the next lower quality must reach before this one can be upgraded; 0 if nothing prevents it.
    /// </summary>
    public static int CanUpgradeSkillByConfig(CR8Skill skill)
    {
        var skills = SkillGameData.I;
        if (skill.Quality is < 2 or > 4 || skills.GetSkillByCate(skill.Category, skill.Quality - 1) is not { } lower)
            return 0;

        var existing = skills.GetSkillByCate(skill.Category, skill.Quality);
        int own = existing?.Skill.level ?? 0;
        if (existing is { IsLocked: true }) own--;

        int needed = MetaConfig.UpgradeRestrictions[skill.Quality - 2] * (own + 1);
        return lower.Skill.level < needed ? needed : 0;
    }

    /// <summary>Index of the skill's quality in <see cref="MetaConfig.Skill_Quality_ID_Group"/>.</summary>
    static int? TagIndex(CR8Skill skill) => (SkillQualityEnum)skill.Quality switch
    {
        GREEN => 2,
        BLUE => 0,
        PURPLE => 3,
        ORANGE => 1,
        _ => null,
    };
}
