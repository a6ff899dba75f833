using AltarData = Game.Data.HeroGameData.alterData;
using Slot = Game.Data.HeroGameData.alterData.slotInfo;

namespace UI;

/// <summary>
/// The altar. It raises the heroes in its slots to the lowest level of the five highest other heroes or, once unsealed, to its own level.
/// </summary>
sealed class HeroAltarPage(SceneObject root) : WindowPart<UIHeroMainPop>(root)
{
    const int P1_ONE_ROW_COUNT = 5;

    [PopupField("TopBG1")] AltarLeaders leaders;
    [PopupField("TopBG2")] AltarLevel level;
    [PopupField("ListBG/TopImg/DescText")] Text rule;
    [PopupField("ListBG/TopImg/NumBg/NumText")] Text slotsTaken;
    [PopupField("ListBG/TopImg/NumBg/UI_chaoweishuzishuaxin/UI_chaoweishuzishuaxin")] ParticleSystem slotsEffect;
    [PopupField("ListBG/Scroll")] ExpandCircularScrollView slotScroll;

    /// <summary>Slot for the hero who was chosen last. It looks empty until the server has answered.</summary>
    int pendingSlot;

    /// <summary>Explains which level the heroes in the altar get.</summary>
    public static string Rule => LocalizationMgr.Get(IsUnsealed ? "Altar_Rule2" : "Altar_Rule1");

    static AltarData Altar => HeroGameData.I.AlterData;

    /// <summary>Whether the altar has its own level, which can be bought.</summary>
    static bool IsUnsealed => Altar.secondType;

    static bool CanUnseal => !IsUnsealed && AltarLeaders.AreAtMaxLevel;

    bool IsPageVisible => Window.IsTabSelected(ShowTabIndex.TAB_1);

    /// <summary>The currently visible items. The list reuses them for other slots when it scrolls.</summary>
    UIHeroMain_Page1_HeroItem[] VisibleItems => slotScroll.SceneObject.AllBelow<UIHeroMain_Page1_HeroItem>();

    /// <summary>Refreshes the page. After this, the altar has no red dot until the game is restarted.</summary>
    public void UpdatePage1()
    {
        HeroGameData.I.MarkEnteredAlter();
        slotScroll.ShowCells<UIHeroMain_Page1_HeroItem>(
            Altar.Places, P1_ONE_ROW_COUNT, (item, index) => item.initItem(index, SlotAt(index), OnClickAltarItemCallBack));
        UpdateAltarSlotNumTxt();
        UpdateAltarTopPl();
        if (!IsUnsealed) GuideConfig.DoTriigerGuide(TriggerGuideEnum.FirstEnterHeroAltar, 0);
    }

    /// <summary>Called when the tab is clicked while its page is open. Unseals the altar if possible, or else explains it.</summary>
    public void HandleTab1BtnClick()
    {
        if (CanUnseal)
            MessageMgr.Send(new HeroAltarChangeStatusReq());
        else
            Explain();
    }

    protected override void OnLoad() => rootObj.Child("HelpBtn").OnClick(Explain);

    protected override void OnShown() => Every(1, UpdatePage1Time);

    static void Explain() => UIMsgBox.Explain("Symbiosis_Altar_Tips");

    /// <summary>The item for a slot; null if the slot is out of view.</summary>
    UIHeroMain_Page1_HeroItem? ItemAt(int place) => Array.Find(VisibleItems, item => item.Place == place);

    static Slot? SlotAt(int index) => index < Altar.slotList.Count ? Altar.slotList[index] : null;

    void UpdatePage1Time()
    {
        if (!IsPageVisible) return;

        foreach (var item in VisibleItems) item.UpdateTime();
    }

    void UpdateAltarSlotNumTxt() =>
        slotsTaken.Value = $"{UIHelper.Colored($"{Altar.slotList.Count(slot => slot.heroId > 0)}", "gain")}/{Altar.slotList.Count}";

    void UpdateAltarTopPl()
    {
        leaders.SetRootVisible(!IsUnsealed);
        level.SetRootVisible(IsUnsealed);
        rule.Value = Rule;
        Window.ButtonOf(ShowTabIndex.TAB_1).Get<Text>("Selected/Text").Value =
            LocalizationMgr.Get(CanUnseal ? "Altar_Unseal" : "Hero_altar");
        Window.topResBar2.Show(experience: IsUnsealed, sealStones: true);
        Window.topResBar2.UpdateResBar();

        if (IsUnsealed)
            level.Show();
        else
            leaders.Show();
    }

    void OnClickAltarItemCallBack(int index)
    {
        if (SlotAt(index) is not { } slot)
        {
            if (index == Altar.slotList.Count)
                OfferSlot();
            else
                FloatTips.FloatKey("Symbiosis_Altar_Unlocktips");
            return;
        }

        long secondsOfRest = slot.cdEndTime - GameTime.Time / 1000;
        if (slot.heroId > 0)
            ConfirmRemove(slot, index);
        else if (secondsOfRest <= 0)
            OfferHeroes(index);
        else
            DoSpeedUpSlotCd(index, TableSet.AltarCooldownPrice(secondsOfRest));
    }

    void OfferHeroes(int place)
    {
        if (place == pendingSlot && MessageMgr.IsAnswerPending(typeof(HeroAltarAddHeroAck))) return;

        PopupManager.I.ShowPanel<UIHeroMainPage1HeroSelect>(new UIHeroMainPage1HeroSelectData { slotPos = place });
    }

    static void ConfirmRemove(Slot slot, int index)
    {
        if (MessageMgr.IsAnswerPending(typeof(HeroAltarRemoveHeroAck))) return;

        PopupManager.I.ShowPanel<UIHeroMainPage1HeroRemove>(
            new UIHeroMainPage1HeroRemoveData { slotPos = index, heroUniqueId = slot.heroId, originLv = slot.originLevel });
    }

    static void DoSpeedUpSlotCd(int index, long price)
    {
        Ask(LocalizationMgr.Format("Altar_cooldown_Tittle", price), "Player_infos_avatar_btn_01", Pay);

        void Pay()
        {
            if (PlayerAssetsMgr.I.HasDiamonds(price))
            {
                MessageMgr.Send(new HeroAltarClearCDReq { Pos = index });
                return;
            }

            FloatTips.FloatKey("Map_Teleport_Noitem");
            HeroSupply.OfferDiamonds(price);
        }
    }

    /// <summary>
    /// Offers another slot for seal stones or, if the player has too few, for diamonds. Diamonds have to be confirmed a second time, unless
    /// the player has turned that off.
    /// </summary>
    static void OfferSlot()
    {
        var stones = MetaConfig.Altar_Buy_Cost1[0];
        var diamonds = MetaConfig.Altar_Buy_Cost2[0];
        long ownedStones = PlayerAssetsMgr.I.GetAssetCountByTypID(stones.Typ, stones.Id);
        bool paysStones = ownedStones >= stones.Val;
        string question = paysStones
            ? LocalizationMgr.Format("Altar_Cost1", stones.Val)
            : LocalizationMgr.Format("Altar_Cost2", ownedStones, stones.Val, diamonds.Val);

        Ask(question, "MENU_buy_cap", paysStones ? Buy : ConfirmDiamonds);

        void ConfirmDiamonds() => UIHelper.OpenConfirmPop(
            PayDiamonds, title: LocalizationMgr.Get("Buying_Confirm_Tips_Title"),
            content: LocalizationMgr.Format("Buying_Confirm_Tips_Content", diamonds.Val), openComfirmBtn: true);

        void PayDiamonds()
        {
            if (PlayerAssetsMgr.I.GetAssetCountByTypID(diamonds.Typ, diamonds.Id) >= diamonds.Val)
                Buy();
            else
                HeroSupply.OfferDiamonds(diamonds.Val);
        }

        static void Buy() => MessageMgr.Send(new HeroAltarBuySlotReq());
    }

    static void Ask(string question, string agreeKey, Action onAgreed) => UIMsgBox.Push(
        EMsgBoxType.two_nc, LocalizationMgr.Get("MAIL_mail_pop_up_title"), question,
        new(LocalizationMgr.Get("PLAYER_settings_btn_cancel")), new(LocalizationMgr.Get(agreeKey), onAgreed), ButtonColorGroup.BlueGlod);

    [PopupEvent(TEventType.OnUIHeroSymbiontAltarSelectOk)]
    void PlaceHero(long heroId, int place)
    {
        if (heroId < 1) return;

        pendingSlot = place;
        MessageMgr.Send(new HeroAltarAddHeroReq { HeroID = heroId, Pos = place });
    }

    [PopupEvent(TEventType.OnUIHeroSymbiontAltarSelectRemoveOk)]
    void RemoveHero(long heroId, int place, bool undress)
    {
        if (heroId < 1) return;

        List<int> worn = undress ? HeroGameData.I.GetHeroById(heroId)?.Equips.FindAll(id => id > 0) ?? [] : [];
        MessageMgr.SendOnce(new HeroAltarRemoveHeroReq { Pos = place, needUnWear = undress }, answer =>
        {
            if (answer.err == ErrCodeSuccess && worn is not []) ShowUnequipped(worn);
        });
    }

    static void ShowUnequipped(List<int> worn)
    {
        var pieces = worn.ConvertAll(id => new TypIDVal { typ = AssetType.Item, ID = id, val = 1 });
        PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = pieces, isShowBag = true });
    }

    [PopupEvent(TEventType.OnUIHeroSymbiontAltarAddHeroAck)]
    void OnHeroPlaced(long heroId, int place, int ownLevel, long oldPower)
    {
        RefreshSlot(place);
        slotsEffect.Play();
        if (!IsPageVisible) return;

        PopupManager.I.ShowPanel<UIHeroMainPage1HeroLevelUp>(new UIHeroMainPage1HeroLevelUpData
        {
            heroUniqueId = heroId,
            heroOriginLv = ownLevel,
            oldPower = oldPower,
            callFn = () => ItemAt(place).Alive?.PlayLvUpEffect(),
        });
    }

    [PopupEvent(TEventType.OnUIHeroSymbiontAltarRemoveHeroAck)]
    void OnHeroRemoved(long heroId, int place)
    {
        RefreshSlot(place);
        slotsEffect.Play();
    }

    [PopupEvent(TEventType.OnUIHeroSymbiontAltarBuySlot)]
    void OnSlotBought(int place)
    {
        ItemAt(place).Alive?.PlaySlotUnlockAnim(() => slotsEffect.Play(), () => RefreshSlot(place));
        ItemAt(place + 1).Alive?.Refresh();
        UpdateAltarSlotNumTxt();
    }

    [PopupEvent(TEventType.OnUIHeroSymbiontAltarClearCdAck)]
    void RefreshSlot(int place)
    {
        ItemAt(place).Alive?.initItem(place, SlotAt(place), OnClickAltarItemCallBack);
        UpdateAltarSlotNumTxt();
        RefreshLevel();
        foreach (var item in VisibleItems) item.ResetAddIconAnim();
    }

    [PopupEvent(TEventType.OnUIHeroSymbiontAltarInfoNtf)]
    void OnAltarChanged()
    {
        if (IsPageVisible) UpdatePage1();
    }

    /// <summary>Called when heroes or their line-ups may have changed.</summary>
    [PopupEvent(TEventType.RefreshHeroData)]
    void OnHeroesChanged()
    {
        if (!IsPageVisible) return;

        foreach (var item in VisibleItems) item.Refresh();
    }

    [PopupEvent(TEventType.OnUIHeroSymbiontAltarLevelUp)]
    void OnAltarUpgraded()
    {
        if (!IsPageVisible) return;

        UpdateAltarTopPl();
        foreach (var item in VisibleItems)
        {
            item.Refresh();
            item.PlayLvUpEffect();
        }

        Window.PowerChange.Play(level.PowerBefore, AltarLevel.GetTop5HeroTotalPower());
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void RefreshLevel()
    {
        if (IsPageVisible && IsUnsealed) level.Show();
    }

    [PopupEvent(TEventType.HeroLevelUpComplete)]
    static void StartUnsealGuide()
    {
        if (HeroGameData.IsAltarOpen && CanUnseal)
            GuideConfig.DoTriigerGuide(TriggerGuideEnum.UnlockHeroAltarSecondStage, 0);
    }
}
