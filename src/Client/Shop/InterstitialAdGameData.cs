namespace Game.Data;

/// <summary>
/// Decides at the end of a level whether a full-screen advert is due. This client doesn't have any adverts, so none is ever shown.
/// </summary>
public sealed class InterstitialAdGameData : SessionIns<InterstitialAdGameData>
{
    /// <summary>No adverts are shown while one of these windows is open.</summary>
    static readonly Type[] noAdWindows = [typeof(UIAllianceMain), typeof(UIAllianceWel_q5), typeof(UIPlayerMain), typeof(UIPlayerCityBuff)];

    NTimer.Timer? cooldownTimer;

    /// <summary>Whether enough time has passed since the login or the last advert.</summary>
    bool isCooldownOver;

    /// <summary>Whether an advert is due, but can't be shown because of a window or the map.</summary>
    public bool waitingUIPlayAD { get; private set; }

    public void Init()
    {
        StartTime();
        EventMgr.RegisterEvent(TEventType.HideUI, OnWindowHidden, this);
    }

    public void StartTime()
    {
        isCooldownOver = false;
        NTimer.CountDownNoPool(ref cooldownTimer, MetaConfig.fullwaittime, () => isCooldownOver = true);
    }

    public void OnInterstitialClosed() => StartTime();

    /// <summary>Called when a level has ended, and when a window has closed while an advert is due.</summary>
    public void ShowAd()
    {
        bool isDue = !MonthCardMgr.I.GetHavaCard(MonthCardEnum.Common) && (CanShowAd() || waitingUIPlayAD);
        waitingUIPlayAD = isDue && !CanShowAdbyUI();
    }

    public bool CanShowAd()
    {
        int level = LevelGameData.I.CurrGameLevel + 1;
        return isCooldownOver && level >= MetaConfig.fullopenstage && level % MetaConfig.fullstage == 0;
    }

    public bool CanShowAdbyUI() =>
        WorldSwitchMgr.I.ShowWorldType == WorldTypeEnum.CITY
        && !WndMgr.IsUIShow<UIChat>()
        && !Array.Exists(noAdWindows, window => PopupManager.I.FindPopup(window) != null);

    protected override void OnSessionEnd() => NTimer.SafeDestroy(ref cooldownTimer);

    void OnWindowHidden()
    {
        if (waitingUIPlayAD) ShowAd();
    }
}
