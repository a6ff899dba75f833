using Cfg.Helper;

namespace Cfg.G;

/// <summary>Texts of rows in the player's language. A key without a text is shown as it is.</summary>
public static class RowTexts
{
    extension(INamedRow row)
    {
        public string Name => LocalizationMgr.Get(row.NameKey);
    }

    extension(IDescribedRow row)
    {
        public string Description => LocalizationMgr.Get(row.DescriptionKey);
    }

    extension(CChapterReward)
    {
        /// <summary>Returns the number if the era has no row.</summary>
        public static string EraName(int era) => CH<CChapterReward>.I(era) is { } row ? LocalizationMgr.Get(row.ChapterName) : $"{era}";
    }

    extension(CUnlockConfig)
    {
        /// <summary>The city level, the era or the stage that opens a feature; empty when none does.</summary>
        public static string GetUnlockStringByKey(string key) => CUnlockConfig.GetUnlockConfigByKey(key) switch
        {
            { Hq: not 0 } rule => $"Lv.{rule.Hq}",
            { ChapterId: not 0 } rule => CChapterReward.EraName((int)rule.ChapterId),
            { Level: not 0 } rule => LocalizationMgr.Format("stage_title", rule.Level + 1),
            _ => "",
        };
    }

    extension(CValTypOpId_issi condition)
    {
        /// <summary>Text shown while the condition isn't met.</summary>
        public string DisplayText =>
            condition.Typ == AssetType.Building && CfgBuildingHelper.GetBuildingConfig(condition.Id, 1) is { } building
                ? LocalizationMgr.Format("LC_BUILDING_upgrade_to_build_more", building.Name, condition.Val)
                : LocalizationMgr.Get("LC_BUILDING_build_requirement_not_meet");
    }
}
