/*
 * Decides which offers are shown on the current tab and opens them on a click. InitGiftButtons
 * must run first, as it creates the widgets that the refresh methods use without a null check.
 * After that SetIceBtnShow is the central refresh: tab changes, level changes, purchases and shop
 * events all end there, and it also rebuilds the shortcut list and the first-purchase picture.
 * Clicks that go through OpenOffer are ignored until the tutorial is done.
 */
using Game.Data;
using static UI.MainMenuConst;

namespace UI;

// The upper right corner: the shop, gifts and events.
public sealed partial class UIMainPopup
{
    const int KingTreasureActivity = 1000009, FirstIceGift = 2100001, IcebreakingGiftType = 12, FreeHeroAdGroup = 7;

    /// <summary>What the device remembers of a row of the advert shop.</summary>
    const int AdRowLocked = 1, AdRowNew = -1, AdRowSeen = -2;

    [PopupField("content/Right_Top/Shop/Img")] Animation shopWiggle;

    BtnIconWidget shopWidget = null!;
    TimeBtnWidget popGiftBtn = null!;
    GiftShortcutList giftShortcuts = null!;
    /// <summary>
    /// Kept in a field because the timer call takes it by ref.
    /// </summary>
    NTimer.Timer? shopWiggleTimer;

    /// <summary>
    /// Without an era the count is null, and null &gt; 0 is false.
    /// </summary>
    static bool HasEraGifts => Era?.GetEraGiftCanBuy().Count > 0;

    /// <summary>
    /// An activity that exists but is not visible is treated like a missing one.
    /// </summary>
    static Activity? KingTreasure => ActivityMgr.I.GetActivityByCfgId(KingTreasureActivity) is { Visible: true } activity ? activity : null;

    public override void Refresh() => shopWidget.SetData(ShortAmount(ConfigID.VM_Gold));

    /// <summary>Shows the gift buttons that have something to offer on this tab.</summary>
    public void SetIceBtnShow()
    {
        bool onWorld = curBtnKey == WORLD;
        bool hasIceGift = IcebreakingMgr.I.CheckHasIceGift() && IsOpen("HUD_first_top_up_gift") && PopGiftMgr.I.hasPopGift();
        // False when there is no activity at all, so a missing one is not taken for a closed one.
        bool isKingClosed = KingTreasure?.Brief.CurrentState == ActivityState.Close;

        mWidget.BtnShop.Active = curBtnKey is CITY or TRAIN && IsOpen("Unlock_Shop_1");
        mWidget.BtnIceBreak.Active = !onWorld && hasIceGift;
        mWidget.BtnFalshSale.Active = !onWorld && curBtnKey != TRAIN && IsOpen("Unlock_Limited_Time_1");
        mWidget.BtnEraGift.Active = !onWorld && HasEraGifts;
        // On the world map the two buttons exclude each other: a running activity shows this one,
        // a closed one shows BtnActv, and a missing or invisible one shows neither.
        mWidget.BtnKingTreasure.Active = onWorld && KingTreasure != null && !isKingClosed && IsOpen("FuncActivityOpenLV");
        mWidget.BtnActv.Active = onWorld && isKingClosed;

        BuildGiftShortcutList();
        ChangeIceBreakIcon();
    }

    /// <inheritdoc cref="SetIceBtnShow"/>
    public void CheckAdShopMonthcardVisible() => SetIceBtnShow();

    /// <summary>Shows the counters and the gift buttons of this tab.</summary>
    public void RefreshSomeNodeVis()
    {
        // The two counters never show together: the world map has its own, and the other also
        // gives way while the content is hidden.
        m_rssObj.Active = childrenActive && curBtnKey != WORLD;
        m_ResourceObj.Active = curBtnKey == WORLD;
        SetIceBtnShow();
    }

    public void BuildGiftShortcutList() => giftShortcuts.Rebuild();

    /// <summary>The first-purchase button changes its picture once the first gift is bought.</summary>
    public void ChangeIceBreakIcon()
    {
        bool isBought = GameData.I.GiftData.CheckIsBuyHistory(FirstIceGift);
        mWidget.BtnIceBreak.Child("0").Active = !isBought;
        mWidget.BtnIceBreak.Child("1").Active = isBought;
    }

    public void SetPopGiftTime(GiftItemData? gift)
    {
        // Null leaves the button and its running time untouched. The callback asks for the next
        // gift to show.
        if (gift != null) popGiftBtn.SetData(0, gift.GetInvalidTime(), () => PopGiftMgr.I.CheckPopGiftShow(out _));
    }

    /// <summary>Notes on this device which rows of the advert shop have opened, up to the first that the player has seen.</summary>
    public void FlushAdShopRedPoint()
    {
        var shop = GameData.I.AdShopData;
        foreach (var row in shop.GetAdShopPanelData())
        {
            string key = $"{row.Id}";
            // Ends the whole pass, not just this row: once a row is seen or lacks its group, the
            // later rows keep their stored notes. The order of the rows therefore matters.
            if (shop.GetAdGroupData(shop.GetGroupId(row.Id)) == null || GamePlayerPrefs.GetInt(key) == AdRowSeen) return;

            // The common month card opens every row at once. Without it, a best level of 10 leaves
            // a row that opens at 12 locked, while one that opens at 10 is noted as new.
            bool isLocked = !MonthCardMgr.I.GetHavaCard(MonthCardEnum.Common) && GameData.I.UnlockData.MaxLevel < row.Openlevel;
            GamePlayerPrefs.Set(key, isLocked ? AdRowLocked : AdRowNew);
        }
    }

    static void OpenMonthCard(MonthCardEnum card)
    {
        if (IsTutorialDone) MonthCardMgr.I.OpenMonthCardPop(card);
    }

    static void OpenKingTreasure()
    {
        // False means the activity could not be shown, and the player gets a toast instead of a
        // silent click.
        if (!UIActivityMain.ShowActivityByCfgId(KingTreasureActivity)) FloatTips.FloatKey("Skin_manage_tips_01");
    }

    static void RefreshFreeHeroDraws()
    {
        // Without data for the group, the player's stored draws stay as they are.
        if (GameData.I.AdShopData.GetAdGroupData(FreeHeroAdGroup) is not { } adverts) return;

        LPlayer.I.HeroFreeTimes = adverts.GetAdLeftTime();
        // The interval is scaled by 1000 to match the time stamp: 300 adds 300000. The long factor
        // keeps an int interval from overflowing.
        LPlayer.I.HeroFreeNormalDrawCradRemainTime = adverts.GetLastTimeStamp() + adverts.GetInterValTime() * 1000L;
    }

    void InitGiftButtons()
    {
        shopWidget = new BtnIconWidget(mWidget.BtnShop);
        shopWidget.SetBtnClickCallBack(() => OpenOffer(() => ShopMgr.I.OpenGiftPanel(ShopTabEnum.None)));
        mWidget.BtnIceBreak.OnClick(() => OpenOffer(() => PopupManager.I.ShowPanel<UIGiftPopupPop>()));
        mWidget.BtnKingTreasure.OnClick(() => OpenOffer(OpenKingTreasure));
        mWidget.BtnEraGift.OnClick(OnClickEraGift);
        mWidget.BtnActv.OnClick(() => UIActivityMain.Open(null));
        mWidget.BtnFalshSale.OnClick(OnBtnFlashSaleClick);
        rightTopBtnCont.Child("ShopBtns/AdShop").OnClick(() => OpenMonthCard(MonthCardEnum.Common));
        rightTopBtnCont.Child("MonthCard").OnClick(() => OpenMonthCard(MonthCardEnum.Common));
        rightTopBtnCont.Child("AdShop").OnClick(() => OpenMonthCard(MonthCardEnum.Ad));

        // Needed before the first SetIceBtnShow, which rebuilds this list.
        giftShortcuts = new GiftShortcutList(mWidget.GoGiftList, mWidget.BtnGiftFold, mWidget.BtnGiftUnfold);
        popGiftBtn = new TimeBtnWidget(mWidget.BtnLimit);
        popGiftBtn.SetBtnClickCallBack(() => ShopMgr.I.OpenGiftPanel(ShopTabEnum.Limited));
        // Comes last, when the button for the timed gift exists and can be filled.
        PopGiftMgr.I.CheckPopGiftShow(out _);
    }

    void RegisterEventOnUIMainClick()
    {
        On(TEventType.RefreshSkinRed, OnRefreshSkinRed);
        MessageMgr.RegisterMsg<GetSecondLoginAwardAck>(this, OnSecondLoginAward);
    }

    /// <summary>The shop's picture calls for the player now and then.</summary>
    void SetShopAnim() => NTimer.TickNoPool(ref shopWiggleTimer, NTimer.INF, MetaConfig.HUD_Shop_Btn_Animation_Show_Time, () =>
    {
        // A tick is skipped while the shop button, or something above it, is hidden; the timer
        // itself runs on.
        if (shopWiggle.SceneObject.IsActiveInScene) shopWiggle.Play("UI_main_shop");
    });

    void OpenOffer(Action open)
    {
        if (!IsTutorialDone) return;

        // The offer opens before the menu closes and the guide's hint is told to go.
        open();
        LeaveMenuAndGuide();
    }

    void OnBtnFlashSaleClick()
    {
        ShopMgr.I.OpenGiftPanel(ShopTabEnum.FlashSale);
        CloseMenu();
    }

    void OnClickEraGift()
    {
        // The gifts may have run out since the button was last refreshed, so they are checked
        // again; with none left the click only removes the button.
        if (HasEraGifts)
            PopupManager.I.ShowLayer<UIEraGift>();
        else
            mWidget.BtnEraGift.Active = false;
    }

    void OnSecondLoginAward(GetSecondLoginAwardAck answer)
    {
        if (answer.err != ErrCode.ErrCodeSuccess)
        {
            FloatTips.FloatKey("ErrCodeUnionGiftCfgNotExist");
            return;
        }

        // The gift goes before the refresh, so that the buttons are worked out from data without
        // it.
        GameData.I.GiftData.RemoveGiftData(IcebreakingGiftType);
        SetIceBtnShow();
        FloatTips.FloatKey("Gift_monthcard_btn_02");
    }

    void OnShopModuleRefresh(object[]? args)
    {
        // Events without a module in first place are ignored.
        if (args is not [ShopModuleEnum module, ..]) return;

        if (module is ShopModuleEnum.MonthCard or ShopModuleEnum.Icebreaking or ShopModuleEnum.AdShop) SetAutoImg();
        // The growth fund changes only the buttons. The advert shop passes all three checks and so
        // also renews the free hero draws.
        if (module is ShopModuleEnum.MonthCard or ShopModuleEnum.Icebreaking or ShopModuleEnum.AdShop or ShopModuleEnum.GrowthFund) SetIceBtnShow();
        if (module == ShopModuleEnum.AdShop) RefreshFreeHeroDraws();
    }
}
