using System.Diagnostics.CodeAnalysis;
using Game.Level;

namespace Logic;

/// <summary>
/// Offers that open automatically when something has been unlocked, and once per day after that. They open one second after the player
/// switches to the tab of the city or the battle. The server could also announce offers, but never does.
/// </summary>
public sealed class PopGiftMgr : SessionIns<PopGiftMgr>
{
    /// <summary>In seconds.</summary>
    const float Pause = 1;

    /// <summary>The tabs of the city and the battle, on which offers can open.</summary>
    static readonly string[] tabsWithOffers = ["Skill", "Train"];

    /// <summary>
    /// Display periods of the offers. Always empty, since the server doesn't send any, so offers can be shown at any time.
    /// </summary>
    readonly Dictionary<int, GiftTimeLimitData> windows = [];

    UIGiftPopupData? popData;
    NTimer.Timer? timer;

    public void InitData()
    {
        MessageMgr.RegisterMsg<GiftTimeLimitDataNtf>(this, OnGiftPopNtf);
        EventMgr.RegisterEvent(TEventType.OnSwitchMainUI, (string tab) => OnSwitchUI(tab), this);
    }

    /// <summary>The first pack for sale of each available offer, by priority.</summary>
    public static List<(CR8GiftPackage Package, GiftItemData Gift)> FindOffers() =>
    [
        .. from package in I.getDataList()
           where package.UnlockId == 0 || MenuOepnUtils.CheckFuncIdOpenState(package.UnlockId, isShowFalseTips: false)
           let gift = FirstForSale(package)
           where gift != null && I.isValid(gift.CfgId) && !IsOwned(gift)
           select (package, gift),
    ];

    static GiftItemData? FirstForSale(CR8GiftPackage package) =>
        package.GiftId.Select(id => GiftGameData.I.GetPeriodGiftData(id)).FirstOrDefault(gift => gift is { IsSoldOut: false });

    public List<CR8GiftPackage> getDataList() => [.. CH<CR8GiftPackage>.RawList().OrderBy(row => row.Priority)];

    public void SyncData(GiftTimeLimitData window) => windows[window.id] = window;

    public bool isValid(int id) =>
        !windows.TryGetValue(id, out var window) || (GameTime.Time > window.start * 1000 && GameTime.Time < window.end * 1000);

    /// <summary>Whether any of the offers can be bought now.</summary>
    public bool hasPopGift() => FindOffers() is not [];

    /// <summary>The current limited pack, if there is one: the first that can be bought and hasn't expired.</summary>
    public bool CheckPopGiftShow([NotNullWhen(true)] out GiftItemData? gift)
    {
        gift = CommonGiftMgr.I.GetCommonGiftDatas().Find(pack => pack.GetInvalidTime() > GameTime.Time);
        return gift != null;
    }

    protected override void OnSessionEnd() => NTimer.SafeDestroy(ref timer);

    /// <summary>Whether the player already has the card. They could renew it, but renewals aren't offered here.</summary>
    static bool IsOwned(GiftItemData gift) => gift.Type == GiftTypeEnum.MonthCard && MonthCardMgr.I.GetHavaCard(MonthCardEnum.Common);

    void OnGiftPopNtf(GiftTimeLimitDataNtf notice)
    {
        SyncData(notice.data);
        popData = new() { PopId = notice.data.id };
    }

    void OnSwitchUI(string tab)
    {
        if (!tabsWithOffers.Contains(tab) || AbsenceReport.I.IsFollowingNews) return;

        if (!AutoOpenMgr.I.IsCoolingDown) popData ??= CheckUnlock();
        if (popData != null && timer == null) NTimer.CountDownNoPool(ref timer, Pause, Show);
    }

    void Show()
    {
        NTimer.SafeDestroy(ref timer);

        // Clicking the battle again opens the board and, in the merge field, that button draws soldiers. An offer must not interrupt that.
        bool isOnBoard = WndMgr.IsUIShow<Dizi.UI.UILevel>() || FieldVisit.I.IsOn;
        bool isBusy = isOnBoard || UIGuid.HaveWakeGuid() || PopupManager.I.AnyPopup;
        if (popData == null || isBusy) return;

        PopupManager.I.ShowPanel<UIGiftPopupPop>(popData);
        popData = null;
    }

    /// <summary>
    /// Finds an offer to show. Each is shown when its feature is unlocked, and once per day after that, unless it has been bought.
    /// </summary>
    static UIGiftPopupData? CheckUnlock()
    {
        foreach (var (package, _) in FindOffers())
        {
            if (package.UnlockId != 0 && AutoOpenMgr.I.TryOpen(package.Id, max: 1))
                return new() { PopId = package.Id };
        }

        return null;
    }
}
