namespace UI;

public sealed class UIVipData : PopupData
{
    /// <summary>Level to show first. If it doesn't exist, the player's own is shown.</summary>
    public int gotoVipLv = -1;
}

/// <summary>The VIP levels with their benefits, free gifts and packs.</summary>
[Popup("Vip/UIVip", Level = UIWidgetType.WT_Layer)]
public sealed class UIVip : HistoricPopupLayer
{
    const int CheapestDailyPack = 102001;

    [PopupField("Root/Top")] VipLevelWidget ownLevel;
    [PopupField("Root/Top/Left/Badge")] Image badge;
    [PopupField("Root/Top/Left/Button")] BtnDescWidget vipStoreBtn;
    [PopupField("Root/Middle/Title/Text")] Text propTitle;
    [PopupField("Root/Middle/ScrollView")] SkelnLoopListView loopListView;
    [PopupField("Root/All")] VipLadder ladder;
    [PopupField("Root/Middle/Arrow/LeftArrow")] SceneObject lastObj;
    [PopupField("Root/Middle/Arrow/RightArrow")] SceneObject nextObj;
    [PopupField("Root/Buttom/DailyGift")] VipRewardWidget freeWidget;
    [PopupField("Root/Buttom/SpecificGift")] VipRewardWidget giftWidget;

    VipData curVipData = null!;

    public override bool LFullScreen => true;

    static VipGameData Vip => VipGameData.I;

    bool IsOwn => curVipData.vipLv == Vip.curVipLevel;

    GiftItemData? Gift => GiftGameData.I.GetPeriodGiftData(curVipData.vipInfoCfg.Gift, GiftTypeEnum.Vip);

    string FreeLabel => LocalizationMgr.Get(IsOwn && curVipData.isGetFree ? "Vip_free_reward_btn_claimed" : "Vip_free_reward_btn_claim");

    /// <summary>Returns to the player's own level.</summary>
    public void FlushVip() => Show(Vip.GetVipDataBuyLevel(Vip.curVipLevel)!);

    protected internal override void OnDataUpdated(object? data) => FlushVip();

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Top/TipBtn").OnClick(ShowHelp);
        lastObj.OnEachClick(() => Page(-1));
        nextObj.OnEachClick(() => Page(1));
        vipStoreBtn.SetData(LocalizationMgr.Get("Vip_store_btn"));
        vipStoreBtn.SetBtnClickCallBack(OpenStore);
    }

    protected override void OnPreShown()
    {
        int requestedLevel = (InitData as UIVipData)?.gotoVipLv ?? -1;
        Show(Vip.GetVipDataBuyLevel(requestedLevel) ?? Vip.GetVipDataBuyLevel(Vip.curVipLevel)!);
    }

    /// <summary>Shows the player's new level after an increase. Otherwise keeps the level that they are looking at.</summary>
    [PopupEvent(TEventType.VipInfoChanged)]
    void OnVipInfoChanged(int levelBefore)
    {
        if (Vip.curVipLevel > levelBefore)
            FlushVip();
        else
            Show(curVipData);
    }

    void OpenStore()
    {
        if (LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Vip_store))
            VipManager.I.OpenVipStore(Context);
        else
            FloatTips.FloatKey("DIZI_30");
    }

    void ShowHelp()
    {
        if (GiftGameData.I.GetPeriodGiftData(CheapestDailyPack) is not { } pack) return;

        UIBubbleTipsMgr.I.ShowTip(
            "", LocalizationMgr.Format("Vip_exp_desc_1", pack.GetPrice()), 0, sceneObject.Child("Root/Top/TipBtn/Icon").Transform);
    }

    void Page(int step)
    {
        if (Vip.GetVipDataBuyLevel(curVipData.vipLv + step) is { } level) Show(level);
    }

    void Show(VipData level)
    {
        curVipData = level;
        ownLevel.SetData();
        UIHelper.SetImage(badge, $"shop/vip_{Vip.curVipLevel}");
        propTitle.Value = LocalizationMgr.Format("Vip_property_title", level.vipLv);
        loopListView.SetRows(level.propList, (row, line) =>
        {
            row.Get<Text>("Text").Value = line.title;
            row.Get<Text>("Text/New").Value = line.isNew ? LocalizationMgr.Get("Skill_label_new") : "";
            row.Get<Text>("Num").Value = line.value;
        });
        lastObj.Active = Vip.GetVipDataBuyLevel(level.vipLv - 1) != null;
        nextObj.Active = Vip.GetVipDataBuyLevel(level.vipLv + 1) != null;
        ShowPage();
    }

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void ShowPage()
    {
        ShowGifts();
        ShowMore();
    }

    /// <summary>On a wide page, also shows all levels and the contents of the gifts.</summary>
    void ShowMore()
    {
        bool isBroad = Columns.IsBroad(sceneObject);
        var level = curVipData;
        ladder.SetRootVisible(isBroad);
        if (isBroad) ladder.SetData(level, Show);
        giftWidget.ShowContents(isBroad ? Gift?.GetReward(includeFirst: true) : null);
        freeWidget.ShowContents(null);
        if (!isBroad) return;

        ShopMgr.I.OnMakeRewardReq(level.vipInfoCfg.Reward, rewards =>
        {
            if (IsShow && level == curVipData && Columns.IsBroad(sceneObject))
                freeWidget.ShowContents(rewards);
        });
    }

    void ShowGifts()
    {
        bool areOpen = LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Vip_reward_gift);
        freeWidget.SetRootVisible(areOpen);
        giftWidget.SetRootVisible(areOpen);
        if (!areOpen) return;

        OfferFreeGift();
        OfferPack();
    }

    void OfferFreeGift()
    {
        bool canTake = IsOwn && !curVipData.isGetFree;
        freeWidget.SetData(
            name: LocalizationMgr.Get("Vip_free_reward_title"),
            label: FreeLabel,
            canPress: canTake,
            needRed: canTake,
            locked: GetFreeGiftRefusal(),
            onTake: VipManager.I.VipFreeRewardAckReq,
            onLook: ShowFreeGift);
    }

    void OfferPack()
    {
        var gift = Gift;
        bool isOffered = gift is { IsSoldOut: false };
        giftWidget.SetData(
            name: gift?.GetName() ?? LocalizationMgr.Get("Gift_vip_name"),
            label: gift?.GetPriceStr() ?? LocalizationMgr.Get("Vip_gift_btn_none"),
            canPress: isOffered,
            needRed: false,
            locked: GetPackRefusal(gift),
            onTake: () => GiftMgr.I.Buy(gift!),
            onLook: ShowPack,
            pack: gift);
    }

    /// <summary>
    /// Text that says why this level's free gift isn't available; null for the player's own level.
    /// </summary>
    string? GetFreeGiftRefusal() =>
        IsOwn ? null
        : curVipData.vipLv > Vip.curVipLevel ? LocalizationMgr.Format("Vip_free_reward_desc", curVipData.vipLv)
        : LocalizationMgr.Format("Vip_free_reward_with", Vip.curVipLevel);

    string? GetPackRefusal(GiftItemData? gift) =>
        Vip.curVipLevel < curVipData.vipLv ? LocalizationMgr.Format("Vip_gift_desc", curVipData.vipLv)
        : gift == null ? LocalizationMgr.Get("Vip_gift_tip_2")
        : null;

    void ShowFreeGift()
    {
        var level = curVipData;
        ShopMgr.I.OnMakeRewardReq(level.vipInfoCfg.Reward, rewards =>
        {
            if (!IsShow || level != curVipData) return;

            PopupManager.I.ShowPanel<UICommonGiftPop>(new UICommonGiftPopData
            {
                title = LocalizationMgr.Get("Vip_free_reward_title"),
                rewards = rewards,
                btnStr = FreeLabel,
                btnVisible = !level.isGetFree,
                showBtn = IsOwn,
                btnAction = VipManager.I.VipFreeRewardAckReq,
            });
        });
    }

    void ShowPack()
    {
        if (Gift is { } gift)
        {
            CommonGiftMgr.I.OpenCommonGiftDetail(gift, btnOpen: Vip.curVipLevel >= curVipData.vipLv);
            return;
        }

        PopupManager.I.ClosePopup<UICommonGiftPop>();
        FloatTips.FloatKey("Vip_gift_tip_2");
    }

    [PopupEvent(TEventType.VipFreeRewardAck)]
    void OnFreeGiftClaimed()
    {
        if (PopupManager.I.FindPopup<UICommonGiftPop>() is { Pack: null } freeGift) freeGift.Close();
        ShowGifts();
    }
}
