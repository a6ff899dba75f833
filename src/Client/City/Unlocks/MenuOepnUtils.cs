using System.Runtime.CompilerServices;

namespace UI.Utils;

/// <summary>Determines which features are open, from the rows of the unlock table and the player's current state.</summary>
public static partial class MenuOepnUtils
{
    const int HeroSlotsConfig = 535;

    public static bool UnionInviteState => CheckFuncOpenState("UnionPushUnlockStage");
    public static bool UnlockUnionRallyState => CheckFuncOpenState("UnlockUnionRally");
    public static string? RallyLockReason => GetLockReason("UnlockUnionRally");
    public static bool HeroTryEventState => CheckFuncOpenState("EventsOpenStage");
    public static bool OpenWorldAndTechState => CheckFuncOpenState("OpenWorldAndTech");
    public static bool AutoMergeOpenState => CheckFuncOpenState("OpenComPoseLevel");

    public static bool ActivityCenterOpenState => IsOpenAfterTutorial("FuncActivityOpenLV");
    public static bool ActivityPsssLevelOpenState => IsOpenAfterTutorial("ActNewSerRankOpenLV");
    public static bool ActivitySevenDayOpenState => IsOpenAfterTutorial("UnlockSevenDayActivity");
    public static bool PlayerHeadOpenState => IsOpenAfterTutorial("UnlockPlayerProfile");
    public static bool CityOpenState => IsOpenAfterTutorial("OpenCity");
    public static bool ALllianceOpenState => IsOpenAfterTutorial("UnlockUnionBtn");
    public static bool WorldOpenState => IsOpenAfterTutorial("UnlockWorldBtn");
    public static bool EmailOpenState => IsOpenAfterTutorial("UnlockMailBtn");
    public static bool ChatOpenState => IsOpenAfterTutorial("UnlockChatBtn");
    public static bool ShopOpenState => IsOpenAfterTutorial("Unlock_Shop_1");
    public static bool MonthCardOpenState => ShopOpenState;
    public static bool MercenaryOpenState => CheckMercenaryOpenState();
    public static bool HeroOpenState => CheckHeroOpenState(isShowTips: false);
    public static bool TroopOpenState => GuideMgr.I.IsGuideDone && LevelGameData.I.CanToDoByGameLevel(MetaConfig.UnlockTroopsBtn);
    public static bool IsPassFirstGameLevel => LevelGameData.I.CurrGameLevel > 1;

    /// <summary>A key without a row counts as closed, and is logged.</summary>
    /// <param name="isShowFalseTips">Whether to tell the player what unlocks the feature, if it is closed.</param>
    /// <param name="isFirst">Whether to return true only at the exact stage, city level or era that unlocks the feature.</param>
    public static bool CheckFuncOpenState(string funKey, bool isShowFalseTips = false, bool isFirst = false) =>
        RowOf(funKey) is { } row && CheckFuncCfgOpenState(row, isShowFalseTips, isFirst);

    public static bool CheckFuncOpenState(int funId, bool isShowFalseTips) => CheckFuncIdOpenState(funId, isShowFalseTips);

    public static bool CheckFuncIdOpenState(int id, bool isShowFalseTips)
    {
        if (CH<CUnlockConfig>.I(id) is { } row)
            return CheckFuncCfgOpenState(row, isShowFalseTips, isFirst: false);

        D.Error($"ERROR id in CheckFuncOpenState : {id}");
        return false;
    }

    public static bool CheckMercenaryOpenState() => IsOpenAfterTutorial("Mercenary_System_OpenLevel");

    /// <summary>Whether heroes are unlocked. Buying certain packs unlocks them ahead of the usual stage.</summary>
    public static bool CheckHeroOpenState(bool isShowTips)
    {
        const string key = "Hero_System_OpenLevel";
        if (!GuideMgr.I.IsGuideDone) return false;

        return HeroGiftMgr.I.GetIsBuyHero() || IcebreakingMgr.I.CheckIsGetIceGift() || CheckFuncOpenState(key, isShowTips);
    }

    /// <summary>The stage that must be won to unlock the feature.</summary>
    public static int GetFuncOpenGameLevel(string funKey) => (int)(RowOf(funKey)?.Level ?? 0);

    public static int GetFuncOpenCityLv(string funKey) => (int)(RowOf(funKey)?.Hq ?? 0);

    public static int GetFuncOpenSpecialVal(string funKey) => (int)(RowOf(funKey)?.Val ?? 0);

    public static int GetFuncOpenChapterId(string funKey) => (int)(RowOf(funKey)?.ChapterId ?? 0);

    /// <summary>The city level, era or stage that the row requires, as a caption. Empty if it requires none.</summary>
    public static string GetFuncOpenStr(int id) => CUnlockConfig.GetUnlockStringByKey(CH<CUnlockConfig>.I(id)?.Constant ?? "");

    /// <summary>Number of heroes that can be in the formation in the current era.</summary>
    public static int GetFormationUnlockHeroCount() => GetFormationUnlockHeroCountAndOutLevel(out _);

    /// <param name="nextLevel">The era that unlocks the next place; 0 if all are unlocked.</param>
    public static int GetFormationUnlockHeroCountAndOutLevel(out int nextLevel)
    {
        IReadOnlyList<int> eras = CH<CR8Config>.I(HeroSlotsConfig)?.Array ?? [];
        int open = 0;
        while (open < eras.Count && eras[open] <= CurrentEra) open++;

        nextLevel = open < eras.Count ? eras[open] : 0;
        return open;
    }

    static int CurrentEra => TaskGameData.I.EraTaskData?.curID ?? 0;

    static bool IsOpenAfterTutorial(string key) => GuideMgr.I.IsGuideDone && CheckFuncOpenState(key);

    static CUnlockConfig? RowOf(string key, [CallerMemberName] string asker = "")
    {
        var row = CUnlockConfig.GetUnlockConfigByKey(key);
        if (row == null) D.Error($"ERROR Key in {asker} : {key}");
        return row;
    }
}
