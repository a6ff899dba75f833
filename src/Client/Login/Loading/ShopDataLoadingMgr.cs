namespace Logic;

/// <summary>
/// Continues the login when the player's record, the scenes and the city's skins are loaded. Waits at most five seconds for the skins.
/// </summary>
public sealed class ShopDataLoadingMgr : SessionIns<ShopDataLoadingMgr>
{
    const float SkinWaitSeconds = 5;

    bool hasContinued;

    /// <summary>Called when the player's record arrives, which can happen several times in a session.</summary>
    public void InitData()
    {
        if (!hasContinued) LoadingModuleMgr.I.LoadScene(AwaitSkins);
    }

    void AwaitSkins()
    {
        NTimer.CountDown(SkinWaitSeconds, Release);
        ShopSkinMgr.I.InitData(Release);
    }

    void Release()
    {
        if (hasContinued) return;

        hasContinued = true;
        EventMgr.FireEvent(TEventType.PlayerInfoReceived);
    }
}
