namespace Logic;

/// <summary>Continues the login, only once, when the player's record, the scenes and the city's skins are loaded.</summary>
public sealed class ShopDataLoadingMgr : SessionIns<ShopDataLoadingMgr>
{
    const float SkinWaitSeconds = 5;

    /// <summary>Whether the login has been continued.</summary>
    bool isJump;

    /// <summary>Called when the player's record arrives, which can happen several times in a session.</summary>
    public void InitData()
    {
        if (!isJump) LoadingModuleMgr.I.LoadScene(AwaitSkins);
    }

    void AwaitSkins()
    {
        NTimer.CountDown(SkinWaitSeconds, Release);
        ShopSkinMgr.I.InitData(Release);
    }

    void Release()
    {
        if (isJump) return;

        isJump = true;
        EventMgr.FireEvent(TEventType.PlayerInfoReceived);
    }
}
