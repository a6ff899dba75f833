namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Right_Top")] public HudGifts Gifts;

    public override void Refresh() => Gifts.ShowGold();

    /// <inheritdoc cref="HudGifts.SetIceBtnShow"/>
    public void SetIceBtnShow() => Gifts.SetIceBtnShow();

    /// <inheritdoc cref="HudGifts.ChangeIceBreakIcon"/>
    public void ChangeIceBreakIcon() => Gifts.ChangeIceBreakIcon();

    public void SetPopGiftTime(GiftItemData? gift) => Gifts.SetPopGiftTime(gift);

    /// <inheritdoc cref="AdShopGameData.SaveUnlockedRows"/>
    public void FlushAdShopRedPoint() => AdShopGameData.I.SaveUnlockedRows();
}

/// <summary>The upper right corner: the shop and its gifts.</summary>
public sealed class HudGifts(SceneObject root) : HudPart(root)
{
    const int FirstIceGift = 2100001;

    [PopupField("Shop/Img")] Animation shopWiggle;
    [PopupField("Shop/Red")] RedWidget shopRed;

    BtnIconWidget shopWidget = null!;
    TimeBtnWidget popGiftBtn = null!;
    GiftShortcutList giftShortcuts = null!;
    NTimer.Timer? shopWiggleTimer;

    static bool HasEraGifts => TaskGameData.I.EraTaskData?.GetEraGiftCanBuy().Count > 0;

    public void ShowGold() => shopWidget.SetData(PlayerAssetsMgr.I.GetShortVMCount(ConfigID.VM_Gold));

    /// <summary>Shows this tab's gift buttons that have an offer. The shop and the flash sale only need to be unlocked.</summary>
    [PopupEvent(TEventType.EraLevelUpAck)]
    [PopupEvent(TEventType.EraBuyGiftNtf)]
    [PopupEvent(TEventType.ShopRed)]
    [PopupEvent(TEventType.OnNestGuardDailyTreauseTimesNtf)]
    [PopupEvent(TEventType.ScreenLayoutChanged)]
    public void SetIceBtnShow()
    {
        giftShortcuts.StopRotation();
        bool onWorld = Tab == WORLD;
        bool hasIceGift = IcebreakingMgr.I.CheckHasIceGift() && IsOpen("HUD_first_top_up_gift") && PopGiftMgr.I.hasPopGift();

        Hud.Controls.BtnShop.Active = Tab is CITY or TRAIN && IsOpen("Unlock_Shop_1");
        Hud.Controls.BtnIceBreak.Active = !onWorld && hasIceGift;
        Hud.Controls.BtnFalshSale.Active = !onWorld && Tab != TRAIN && IsOpen("Unlock_Limited_Time_1");
        Hud.Controls.BtnEraGift.Active = !onWorld && HasEraGifts;

        shopRed.SetData(GiftTabs.CountDots(), showCount: false);
        BuildGiftShortcutList();
        ChangeIceBreakIcon();
    }

    public void BuildGiftShortcutList() => giftShortcuts.Rebuild();

    /// <summary>The first-purchase button changes its picture once the first gift is bought.</summary>
    public void ChangeIceBreakIcon()
    {
        bool isBought = GiftGameData.I.CheckIsBuyHistory(FirstIceGift);
        Hud.Controls.BtnIceBreak.Child("0").Active = !isBought;
        Hud.Controls.BtnIceBreak.Child("1").Active = isBought;
    }

    /// <summary>Counts down to the end of this pack, and then to the end of the next one.</summary>
    public void SetPopGiftTime(GiftItemData? gift)
    {
        if (gift != null) popGiftBtn.SetData(0, gift.GetInvalidTime(), CountDownToPack);
    }

    public override void OnTabSelected() => SetIceBtnShow();

    public override void OnUpdate(float deltaTime) => giftShortcuts.Step(deltaTime);

    public override void Clear()
    {
        NTimer.SafeDestroy(ref shopWiggleTimer);
        popGiftBtn?.Destroy();
    }

    protected override void OnLoad()
    {
        var controls = Hud.Controls;
        shopWidget = new BtnIconWidget(controls.BtnShop);
        shopWidget.SetBtnClickCallBack(() => OpenOffer(() => ShopMgr.I.OpenGiftPanel(ShopTabEnum.None)));
        controls.BtnIceBreak.OnClick(() => OpenOffer(() => PopupManager.I.ShowPanel<UIGiftPopupPop>()));
        controls.BtnEraGift.OnClick(OnClickEraGift);
        controls.BtnFalshSale.OnClick(OnBtnFlashSaleClick);
        rootObj.Child("ShopBtns/AdShop").OnClick(() => OpenMonthCard(MonthCardEnum.Common));
        rootObj.Child("MonthCard").OnClick(() => OpenMonthCard(MonthCardEnum.Common));
        rootObj.Child("AdShop").OnClick(() => OpenMonthCard(MonthCardEnum.Ad));

        giftShortcuts = new GiftShortcutList(controls.GoGiftList, controls.BtnGiftFold, controls.BtnGiftUnfold);
        popGiftBtn = new TimeBtnWidget(controls.BtnLimit);
        popGiftBtn.SetBtnClickCallBack(() => ShopMgr.I.OpenGiftPanel(ShopTabEnum.Limited));

        SetIceBtnShow();
        SetShopAnim();
    }

    protected override void OnShown()
    {
        MessageMgr.RegisterMsg<GetSecondLoginAwardAck>(this, OnSecondLoginAward, silentRefusal: true);
        CountDownToPack();
    }

    [PopupEvent(TEventType.CommonGiftRefresh)]
    void CountDownToPack()
    {
        if (PopGiftMgr.I.CheckPopGiftShow(out var gift)) SetPopGiftTime(gift);
    }

    static void OpenMonthCard(MonthCardEnum card)
    {
        if (!IsTutorialDone) return;

        ShopBIMgr.SendOpenMonthlyCardBI();
        MonthCardMgr.I.OpenMonthCardPop(card);
    }

    /// <summary>Moves the shop's icon at regular intervals, to attract the player's attention.</summary>
    void SetShopAnim() => NTimer.TickNoPool(ref shopWiggleTimer, NTimer.INF, MetaConfig.HUD_Shop_Btn_Animation_Show_Time, () =>
    {
        if (shopWiggle.SceneObject.IsActiveInScene) shopWiggle.Play("UI_main_shop");
    });

    void OpenOffer(Action open)
    {
        if (!IsTutorialDone) return;

        open();
        LeaveMenuAndGuide();
    }

    void OnBtnFlashSaleClick()
    {
        ShopMgr.I.OpenGiftPanel(ShopTabEnum.FlashSale);
        Hud.CloseMenu();
    }

    void OnClickEraGift()
    {
        if (HasEraGifts)
            PopupManager.I.ShowLayer<UIEraGift>();
        else
            Hud.Controls.BtnEraGift.Active = false;
    }

    void OnSecondLoginAward(GetSecondLoginAwardAck answer)
    {
        if (answer.err != ErrCodeSuccess)
        {
            FloatTips.FloatKey("ErrCodeUnionGiftCfgNotExist");
            return;
        }

        GiftGameData.I.RemoveGiftData((int)GiftTypeEnum.Icebreaking);
        SetIceBtnShow();
        FloatTips.FloatKey("Gift_monthcard_btn_02");
    }

    [PopupEvent(TEventType.GameLevelChange)]
    void OnGameLevelChange()
    {
        SetIceBtnShow();
        AdShopGameData.I.SaveUnlockedRows();
    }

    [PopupEvent(TEventType.ShopModuleRefresh)]
    void OnShopModuleRefresh(ShopModuleEnum module)
    {
        if (module is ShopModuleEnum.MonthCard or ShopModuleEnum.Icebreaking or ShopModuleEnum.AdShop or ShopModuleEnum.GrowthFund)
            SetIceBtnShow();
    }
}
