using System.Diagnostics.CodeAnalysis;
using Game.Level;

namespace Logic;

/// <summary>
/// Offers that open by themselves when something has just been unlocked, a second after the player turns to his city or army.
/// </summary>
public sealed class PopGiftMgr : SessionIns<PopGiftMgr>
{
    /// <summary>In seconds.</summary>
    const float Pause = 1;

    /// <summary>The tabs of the city and the army, at which an offer may open.</summary>
    static readonly string[] tabsWithOffers = ["Skill", "Train"];

    /// <summary>When each offer may be shown. Those without a record always may.</summary>
    readonly Dictionary<int, GiftTimeLimitData> windows = [];

    UIGiftPopupData? popData;
    NTimer.Timer? timer;

    public void InitData()
    {
        MessageMgr.RegisterMsg<GiftTimeLimitDataNtf>(this, OnGiftPopNtf);
        EventMgr.RegisterEvent(TEventType.OnSwitchMainUI, (string tab) => OnSwitchUI(tab), this);
    }

    /// <summary>What the player may buy now, in the order of the packages.</summary>
    public static List<(CR8GiftPackage Package, GiftItemData Gift)> FindOffers() =>
    [
        .. from package in I.getDataList()
           where package.UnlockId == 0 || MenuOepnUtils.CheckFuncIdOpenState(package.UnlockId, isShowFalseTips: false)
           let gift = FirstForSale(package)
           where gift != null && I.isValid(gift.CfgId) && !IsHeld(gift)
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

    /// <summary>The pack of the moment, if there is one: the first that can be bought and has an end.</summary>
    public bool CheckPopGiftShow([NotNullWhen(true)] out GiftItemData? gift)
    {
        gift = CommonGiftMgr.I.GetCommonGiftDatas().Find(pack => pack.GetInvalidTime() > GameTime.Time);
        return gift != null;
    }

    protected override void OnSessionEnd() => NTimer.SafeDestroy(ref timer);

    /// <summary>Whether the player has the card already. It can be renewed, but that is no offer.</summary>
    static bool IsHeld(GiftItemData gift) => gift.Type == GiftTypeEnum.MonthCard && MonthCardMgr.I.GetHavaCard(MonthCardEnum.Common);

    void OnGiftPopNtf(GiftTimeLimitDataNtf notice)
    {
        SyncData(notice.data);
        popData = new() { PopId = notice.data.id };
    }

    void OnSwitchUI(string tab)
    {
        if (!tabsWithOffers.Contains(tab) || Homecoming.I.GoesOn) return;

        if (!AutoOpenMgr.I.IsResting) popData ??= CheckUnlock();
        if (popData != null && timer == null) NTimer.CountDownNoPool(ref timer, Pause, Show);
    }

    void Show()
    {
        NTimer.SafeDestroy(ref timer);

        // A second click on the battle leads to the board, and in the merge field that button draws soldiers. No offer belongs there.
        bool isFighting = WndMgr.IsUIShow<Dizi.UI.UILevel>() || FieldVisit.I.IsOn;
        bool isBusy = isFighting || UIGuid.HaveWakeGuid() || PopupManager.I.AnyPopup;
        if (popData == null || isBusy) return;

        PopupManager.I.ShowPanel<UIGiftPopupPop>(popData);
        popData = null;
    }

    /// <summary>Each offer shows itself when its own key has opened, and later once a day. What is already bought is no offer.</summary>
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
