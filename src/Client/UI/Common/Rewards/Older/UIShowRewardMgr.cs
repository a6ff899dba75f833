namespace UI;

/// <summary>Creates the window <see cref="UIShowReward"/> and passes rewards to it.</summary>
public sealed class UIShowRewardMgr : SessionIns<UIShowRewardMgr>
{
    UIShowReward? uiShowReward;

    public void Init() => uiShowReward = WndMgr.AddProxy<UIShowReward>();

    public void DeInit()
    {
        WndMgr.RemoveProxy(nameof(UIShowReward));
        uiShowReward = null;
    }

    public void ShowReward(List<TypIDVal>? rewards)
    {
        if (rewards is [var only])
            ShowOneReward(only);
        else if (rewards?.Count > 1)
            ShowFourReward(rewards);
    }

    public void ShowOneReward(TypIDVal reward) => uiShowReward?.ShowOneReward(reward);

    public void ShowFourReward(List<TypIDVal> rewards) => uiShowReward?.ShowFourReward(rewards);
}
