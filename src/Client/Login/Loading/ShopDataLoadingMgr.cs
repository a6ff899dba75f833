namespace Logic;

/// <summary>Lets the login go on, once: when the player's record, the scenes and the city's skins are there.</summary>
public sealed class ShopDataLoadingMgr : SessionIns<ShopDataLoadingMgr>
{
    const float SkinWaitSeconds = 5;

    /// <summary>The login has gone on.</summary>
    bool isJump;

    /// <summary>Called when the player's record comes, which may happen again in a session.</summary>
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
