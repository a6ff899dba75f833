namespace Script.Logo;

public sealed partial class LogoLoading
{
    public Text loadingTipsText;

    bool isShowLoadingTipsActive;
    float showLoadingTipsTime;

    /// <summary>Whether the tips rotate. They come from a table, so not before the resources are settled.</summary>
    public static void LoadingTipsActive(bool active)
    {
        if (ins == null || ins.isShowLoadingTipsActive == active) return;

        ins.isShowLoadingTipsActive = active;
        ins.ShowRandomLoadingTips();
    }

    void RotateTips()
    {
        if (isShowLoadingTipsActive && Clock.Time >= showLoadingTipsTime + MetaConfig.Loading_Tips_Time)
            ShowRandomLoadingTips();
    }

    void ShowRandomLoadingTips()
    {
        showLoadingTipsTime = Clock.Time;
        if (DrawTip() is { } tip) loadingTipsText.Value = LocalizationMgr.Get(tip.DisplayKey);
    }

    static CLoadingTips? DrawTip()
    {
        var tips = CH<CLoadingTips>.RawList();
        int rest = Dice.Between(0, tips.Sum(tip => tip.Weight));
        foreach (var tip in tips)
        {
            rest -= tip.Weight;
            if (rest < 0) return tip;
        }

        // A table without weights keeps to its first row.
        return tips.FirstOrDefault();
    }
}
