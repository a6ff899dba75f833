namespace Script.Logo;

public sealed partial class LogoLoading
{
    public Text loadingTipsText;

    bool isShowLoadingTipsActive;
    float showLoadingTipsTime;

    /// <summary>Starts or stops the rotation of random tips. They come from a table, so only start once the resources are ready.</summary>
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
        if (PickTip() is { } tip) loadingTipsText.Value = LocalizationMgr.Get(tip.DisplayKey);
    }

    static CLoadingTips? PickTip()
    {
        var tips = CH<CLoadingTips>.RawList();
        int rest = Dice.Between(0, tips.Sum(tip => tip.Weight));
        foreach (var tip in tips)
        {
            rest -= tip.Weight;
            if (rest < 0) return tip;
        }

        // Without any weights in the table, use the first row.
        return tips.FirstOrDefault();
    }
}
