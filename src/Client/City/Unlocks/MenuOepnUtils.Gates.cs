using BuildingTechData = Dizi.Game.Data.BuildingTechData;
using HeroGameData = Dizi.Game.Data.HeroGameData;

namespace UI.Utils;

public static partial class MenuOepnUtils
{
    /// <summary>Stage in the rows of features that aren't in the game yet.</summary>
    const int UnreachableStage = 9999;

    /// <summary>
    /// For these keys, the special value is a technology row, whose level the player must have reached. None of them has one in the
    /// table.
    /// </summary>
    static readonly HashSet<string> techUnlockKeyList =
    [
        "Unlock_Queue3", "Unlock_Queue4", "Unlock_Queue5", "Unlock_LoggingCamps", "Unlock_CrystalOre", "City_Castle",
        "Unlock_City_Wall_Appoint_East", "Unlock_City_Wall_Appoint_West", "Unlock_City_Wall_Appoint_South",
        "Unlock_City_Wall_Appoint_North",
    ];

    /// <summary>If the row names an era, only the era counts. Otherwise, all of the row's other conditions must be met.</summary>
    public static bool CheckFuncCfgOpenState(CUnlockConfig config, bool isShowFalseTips, bool isFirst)
    {
        try
        {
            bool isOpen = config.ChapterId > 0 ? HasReached(CurrentEra, config.ChapterId, isFirst) : AreConditionsMet(config, isFirst);
            if (!isOpen && isShowFalseTips) ShowLockTip(config, isFirst);
            return isOpen;
        }
        catch (Exception error)
        {
            D.Error($"Exception in CheckFuncOpenState : {error.Message}");
            return false;
        }
    }

    /// <summary>
    /// The condition that unlocks a closed feature, such as an era or a stage, as worded in its toast. Empty if there is no text for it.
    /// </summary>
    public static string GetUnlockHint(string funKey) => RowOf(funKey) is { } row ? TipOf(row, isFirst: false) ?? "" : "";

    /// <summary>The reason why the feature can't be used yet, to be shown by its buttons. Null once it is open.</summary>
    public static string? GetLockReason(string funKey)
    {
        const string notOpenYet = "Common_not_open_yet";
        if (RowOf(funKey) is not { } row) return notOpenYet;
        if (CheckFuncCfgOpenState(row, isShowFalseTips: false, isFirst: false)) return null;

        return IsNeverOpen(row) ? notOpenYet : TipOf(row, isFirst: false) ?? notOpenYet;
    }

    static bool IsNeverOpen(CUnlockConfig row) => row is { ChapterId: <= 0, Level: >= UnreachableStage };

    static bool HasReached(int own, float required, bool exactly) => exactly ? own == required : own >= required;

    static bool AreConditionsMet(CUnlockConfig row, bool isFirst) =>
        IsStageReached(row, isFirst) && IsCityLevelReached(row, isFirst) && TimeUntilOpen(row) <= 0 && IsSpecialConditionMet(row);

    static bool IsStageReached(CUnlockConfig row, bool isFirst) =>
        row.Level <= 0 || HasReached(LevelGameData.I.CurrGameLevel, row.Level + 1, isFirst);

    static bool IsCityLevelReached(CUnlockConfig row, bool isFirst) =>
        row.Hq <= 0 || HasReached(LSkill.I.GetMainCityLevel(), row.Hq, isFirst);

    /// <summary>Milliseconds until the server is old enough. 0 or less once it is.</summary>
    static long TimeUntilOpen(CUnlockConfig row)
    {
        if (row.Servicedays <= 0) return 0;

        long opensAt = GameTime.ServerOpenTime + (long)(row.Servicedays * TimeSpan.MillisecondsPerDay);
        return opensAt - GameTime.Time;
    }

    static bool IsSpecialConditionMet(CUnlockConfig row) => row.Val <= 0 || row.Constant switch
    {
        "Drangon_open_chapter" => row.Val < ChapterTaskGameData.I.mChapterQuestInfo?.curChapterID,
        "Draw_ExtraModeOpen" => row.Val <= HeroGameData.I.GoldNumCha,
        "Unlock_build_Queue3" => row.Val <= VipGameData.I.curVipLevel,
        var key => !techUnlockKeyList.Contains(key) || HasTech((int)row.Val),
    };

    /// <summary>Whether a technology has reached the row's level. Unknown rows and technologies don't keep anything closed.</summary>
    static bool HasTech(int rowId)
    {
        if (BuildingTechData.I.GetBuildingTechCfgByID(rowId) is not { } row) return true;
        if (BuildingTechData.I.GetBuildingTechByID(rowId) is not { } tech) return true;

        return tech.CurLevel >= row.Level;
    }

    static void ShowLockTip(CUnlockConfig row, bool isFirst)
    {
        if (IsNeverOpen(row))
            FloatTips.FloatNotOpenYet();
        else if (TipOf(row, isFirst) is { } tip)
            FloatTips.FloatMsg(tip);
    }

    /// <summary>Null if there is no text for the row's condition.</summary>
    static string? TipOf(CUnlockConfig row, bool isFirst)
    {
        string eraKey = row.Tips is null or "" or "0" ? "Receive_Unlock_tips_Common" : row.Tips;
        if (row.ChapterId > 0) return LocalizationMgr.Format(eraKey, CChapterReward.EraName((int)row.ChapterId));

        long wait = TimeUntilOpen(row);
        if (wait > 0) return WaitText(wait);
        if (!IsCityLevelReached(row, isFirst)) return LocalizationMgr.Format("Open_hq", row.Hq);
        if (!IsStageReached(row, isFirst)) return LocalizationMgr.Format("DIZI_37", row.Level);

        return row.Constant switch
        {
            "Drangon_open_chapter" => LocalizationMgr.Format("Open_dragon_chapter", row.Val),
            "Draw_ExtraModeOpen" => LocalizationMgr.Format("Open_draw_extra_mode", row.Val),
            "Unlock_build_Queue3" => LocalizationMgr.Format("Vip_gift_desc", row.Val),
            "City_Castle" => LocalizationMgr.Get("Barrack_Conscription_Text_15"),
            _ => null,
        };
    }

    public static string WaitText(long milliseconds)
    {
        UIHelper.GetFormatTime(milliseconds, out int days, out int hours, out int minutes, out int seconds);
        if (days > 0) return LocalizationMgr.Format("Open_servicedays_day", days);
        if (hours > 0) return LocalizationMgr.Format("Open_servicedays_hour", hours);
        return minutes > 0
            ? LocalizationMgr.Format("Open_servicedays_min", minutes)
            : LocalizationMgr.Format("Open_servicedays_sec", seconds);
    }
}
