using Guide;
using UIComponent;
using HeroGameData = Game.Data.HeroGameData;
using Slot = Game.Data.HeroGameData.alterData.slotInfo;

namespace UI;

// The first page: heroes on the altar borrow its level.
public sealed partial class UIHeroMainPop
{
    const int P1_ONE_ROW_COUNT = 5;
    const float CostShift = 200;

    [PopupField("Root/Page1")] SceneObject pageRoot1;
    [PopupField("Root/Page1/TopBG1")] SceneObject p1TopBg1;
    [PopupField("Root/Page1/TopBG2")] SceneObject p1TopBg2;
    [PopupField("Root/Page1/ListBG/Scroll")] ExpandCircularScrollView p1HeroScrollViewPro;
    [PopupField("Root/Page1/ListBG/TopImg/NumBg/UI_chaoweishuzishuaxin/UI_chaoweishuzishuaxin")] ParticleSystem p1SlotNumEffect;

    readonly Dictionary<int, UIHeroMain_Page1_HeroItem> altarItems = [];
    List<int> takenOff = [];
    long leadersPower;

    static Game.Data.HeroGameData.alterData Altar => Heroes.AlterData;

    static int AltarPlaces => (int)MetaConfig.Altar_Num_Max + (Altar.secondType ? (int)MetaConfig.Altar_Second_Num : 0);

    /// <summary>The highest level that the unsealed altar can have now.</summary>
    static int AltarCap
    {
        get
        {
            const int levelsPerTopHero = 5;
            int topHeroes = Heroes.GetHaveHeroList().Count(hero => hero.isOpenAwake());
            return HeroConst.MAX_BASE_LV + Math.Min(CH<CR8HeroResonance>.RawList().Count, levelsPerTopHero * topHeroes);
        }
    }

    static bool CanUnseal => !Altar.secondType && Heroes.GetLvTop5HeroIdList().Take(AltarLeaders).Select(Heroes.GetHeroById)
        .Count(leader => leader?.isOpenAwake() == true && leader.IsLevelMax()) == AltarLeaders;

    /// <summary>What the five strongest are worth together.</summary>
    static long GetTop5HeroTotalPower() =>
        Heroes.GetAllHeroDataList(Game.Data.HeroSortType.POWER).Take(AltarLeaders).Sum(hero => hero.Power);

    static Slot? SlotAt(int index) => index < Altar.slotList.Count ? Altar.slotList[index] : null;

    void LoadAltar()
    {
        p1TopBg2.Child("LvUpBtn").OnClick(OnClickAltarLevelUpBtn);
        p1TopBg1.Child("CposClickNode").OnClick(() => FloatTips.FloatKey("Symbiosis_Altar_Leveltips"));
        pageRoot1.Child("HelpBtn").OnClick(() => UIMsgBox.Push(
            EMsgBoxType.one_nc, LocalizationMgr.Get("MAIL_mail_pop_up_title"), LocalizationMgr.Get("Symbiosis_Altar_Tips"),
            new(LocalizationMgr.Get("LC_MENU_confirm_cap"))));
    }

    void RegisterAltarEvents()
    {
        EventMgr.RegisterEvent(TEventType.OnUIHeroSymbiontAltarSelectOk, (long hero, int place) => PlaceHero(hero, place), this);
        EventMgr.RegisterEvent(
            TEventType.OnUIHeroSymbiontAltarSelectRemoveOk, (long hero, int place, bool undress) => TakeOut(hero, place, undress), this);
        EventMgr.RegisterEvent(TEventType.OnUIHeroSymbiontAltarAddHeroAck, OnPlaced, this);
        EventMgr.RegisterEvent(TEventType.OnUIHeroSymbiontAltarRemoveHeroAck, OnTakenOut, this);
        EventMgr.RegisterEvent(TEventType.OnUIHeroSymbiontAltarBuySlot, OnPlaceBought, this);
        EventMgr.RegisterEvent(TEventType.OnUIHeroSymbiontAltarClearCdAck, (int place) => RefreshPlace(place), this);
        EventMgr.RegisterEvent(TEventType.OnUIHeroSymbiontAltarInfoNtf, OnAltarChanged, this);
        EventMgr.RegisterEvent(TEventType.OnUIHeroSymbiontAltarLevelUp, OnAltarRisen, this);
    }

    void OnAltarChanged()
    {
        if (curTabIndex == ShowTabIndex.TAB_1) UpdatePage1();
    }

    void UpdatePage1()
    {
        Heroes.MarkEnteredAlter();
        altarItems.Clear();
        p1HeroScrollViewPro.ShowCells<UIHeroMain_Page1_HeroItem>(AltarPlaces, P1_ONE_ROW_COUNT, (item, index) =>
        {
            altarItems[index] = item;
            item.initItem(index, SlotAt(index), OnClickAltarItemCallBack);
        });
        UpdateAltarSlotNumTxt();
        UpdateAltarTopPl();
        if (!Altar.secondType) GuideConfig.DoTriigerGuide(TriggerGuideEnum.FirstEnterHeroAltar, 0);
    }

    void UpdatePage1Time()
    {
        if (curTabIndex != ShowTabIndex.TAB_1) return;

        foreach (var item in altarItems.Values) item.Alive?.UpdateTime();
    }

    void UpdateAltarSlotNumTxt() => pageRoot1.Get<Text>("ListBG/TopImg/NumBg/NumText").Value =
        $"<color=#63FE36>{Altar.slotList.Count(slot => slot.heroId > 0)}</color>/{Altar.slotList.Count}";

    void UpdateAltarTopPl()
    {
        bool isUnsealed = Altar.secondType;
        p1TopBg1.Active = !isUnsealed;
        p1TopBg2.Active = isUnsealed;
        pageRoot1.Get<Text>("ListBG/TopImg/DescText").Value = LocalizationMgr.Get(isUnsealed ? "Altar_Rule2" : "Altar_Rule1");
        ButtonOf(ShowTabIndex.TAB_1).Get<Text>("Selected/Text").Value = LocalizationMgr.Get(CanUnseal ? "Altar_Unseal" : "Hero_altar");
        topResBar2.Show(experience: isUnsealed, sealStones: true);
        topResBar2.UpdateResBar();

        if (isUnsealed)
            ShowAltarLevel();
        else
            ShowLeaders();
    }

    /// <summary>The lowest level, which counts, stands first.</summary>
    void ShowLeaders()
    {
        const int nobody = 999;
        var leaders = Heroes.GetLvTop5HeroIdList().Select(Heroes.GetHeroById).OrderBy(hero => hero?.Level ?? nobody).ToList();
        for (int place = 1; place <= AltarLeaders; place++)
        {
            var leader = leaders.ElementAtOrDefault(place - 1);
            var stand = p1TopBg1.Child($"HeroSkeletal_{place}");
            var badge = p1TopBg1.Child($"TextBg_{place}");
            p1TopBg1.Child($"DefaultHero_{place}").Active = leader == null;
            HeroFigure.Show(stand, leader?.HeroCfg, leader?.HeroCfg?.BustIcon);
            badge.Active = leader != null;
            badge.Get<Text>("Text").Value = UIHeroNewUtils.LevelText(leader?.Level ?? 0);
        }
    }

    void ShowAltarLevel()
    {
        p1TopBg2.Get<Text>("LevelItem/Text2").Value = $"<color=#63FE36>{HeroConst.MAX_BASE_LV + Altar.alterLv}</color>/{AltarCap}";
        p1TopBg2.Get<Text>("PowerItem/PowerLeft").Value = UIStringUtils.ExchangeCostValue(GetTop5HeroTotalPower());

        var costs = CH<CR8HeroResonance>.I(Altar.alterLv + 1)?.Cost ?? [];
        for (int i = 0; i < 2; i++)
        {
            var item = p1TopBg2.Child($"CostItem{i + 1}");
            item.Active = i < costs.Count;
            if (!item.Active) continue;

            long owned = PlayerAssetsMgr.I.GetAssetCountByTypID(costs[i].Typ, costs[i].Id);
            string color = owned < costs[i].Val ? "E90E0E" : "63FE36";
            item.RectTransform.AnchoredPosition =
                item.RectTransform.AnchoredPosition with { X = costs.Count < 2 ? 0 : i == 0 ? -CostShift : CostShift };
            UIHelper.SetImage(item.Get<Image>("Icon"), RewardLook.Of(costs[i].Typ, costs[i].Id).Icon!, "NewItem");
            item.Get<Text>("Text").Value =
                $"<color=#{color}>{UIStringUtils.ExchangeValue(owned)}</color>/{UIStringUtils.ExchangeValue(costs[i].Val)}";
        }
    }

    void OnClickAltarItemCallBack(int index)
    {
        if (SlotAt(index) is not { } slot)
        {
            if (index == Altar.slotList.Count) OfferPlace();
            else FloatTips.FloatKey("Symbiosis_Altar_Unlocktips");
            return;
        }

        long rest = slot.cdEndTime - GameTime.Time / 1000;
        if (slot.heroId > 0)
            PopupManager.I.ShowPanel<UIHeroMainPage1HeroRemove>(
                new UIHeroMainPage1HeroRemoveData { slotPos = index, heroUniqueId = slot.heroId, originLv = slot.originLevel });
        else if (rest <= 0)
            PopupManager.I.ShowPanel<UIHeroMainPage1HeroSelect>(new UIHeroMainPage1HeroSelectData { slotPos = index });
        else
            DoSpeedUpSlotCd(index, (long)(MetaConfig.Altar_Cooldown_Diamondnum * ((rest + 59) / 60)));
    }

    static void DoSpeedUpSlotCd(int index, long price) => UIMsgBox.Push(
        EMsgBoxType.two_nc, LocalizationMgr.Get("MAIL_mail_pop_up_title"), LocalizationMgr.Format("Altar_cooldown_Tittle", price),
        new(LocalizationMgr.Get("PLAYER_settings_btn_cancel")), new(LocalizationMgr.Get("Player_infos_avatar_btn_01"), () =>
        {
            if (PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Diamond) < price)
                FloatTips.FloatKey("Map_Teleport_Noitem");
            else
                MessageMgr.Send(new HeroAltarClearCDReq { Pos = index });
        }), ButtonColorGroup.BlueGlod);

    /// <summary>For seal stones, or for diamonds when those are short.</summary>
    static void OfferPlace()
    {
        var (stones, diamonds) = (MetaConfig.Altar_Buy_Cost1[0], MetaConfig.Altar_Buy_Cost2[0]);
        long ownedStones = PlayerAssetsMgr.I.GetAssetCountByTypID(stones.Typ, stones.Id);
        bool paysStones = ownedStones >= stones.Val;
        string question = paysStones
            ? LocalizationMgr.Format("Altar_Cost1", stones.Val)
            : LocalizationMgr.Format("Altar_Cost2", ownedStones, stones.Val, diamonds.Val);
        bool canPay = paysStones || PlayerAssetsMgr.I.GetAssetCountByTypID(diamonds.Typ, diamonds.Id) >= diamonds.Val;

        UIMsgBox.Push(
            EMsgBoxType.two_nc, LocalizationMgr.Get("MAIL_mail_pop_up_title"), question,
            new(LocalizationMgr.Get("PLAYER_settings_btn_cancel")),
            new(LocalizationMgr.Get("MENU_buy_cap"), canPay ? Buy : HeroSupply.OfferDiamonds),
            ButtonColorGroup.BlueGlod);

        static void Buy() => MessageMgr.Send(new HeroAltarBuySlotReq());
    }

    static void PlaceHero(long heroId, int place)
    {
        if (heroId > 0) MessageMgr.Send(new HeroAltarAddHeroReq { HeroID = heroId, Pos = place });
    }

    void TakeOut(long heroId, int place, bool undress)
    {
        if (heroId < 1) return;

        takenOff = undress ? Heroes.GetHeroById(heroId)?.Equips.FindAll(id => id > 0) ?? [] : [];
        MessageMgr.Send(new HeroAltarRemoveHeroReq { Pos = place, needUnWear = undress });
    }

    void OnPlaced(long heroId, int place, int ownLevel, long oldPower)
    {
        RefreshPlace(place);
        p1SlotNumEffect.Play();
        PopupManager.I.ShowPanel<UIHeroMainPage1HeroLevelUp>(new UIHeroMainPage1HeroLevelUpData
        {
            heroUniqueId = heroId,
            heroOriginLv = ownLevel,
            oldPower = oldPower,
            callFn = () => altarItems.GetValueOrDefault(place).Alive?.PlayLvUpEffect(),
        });
    }

    void OnTakenOut(long heroId, int place)
    {
        RefreshPlace(place);
        p1SlotNumEffect.Play();
        if (takenOff is []) return;

        var pieces = takenOff.ConvertAll(id => new TypIDVal { typ = Cfg.AssetType.Item, ID = id, val = 1 });
        PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = pieces, isShowBag = true });
    }

    void OnPlaceBought(int place)
    {
        altarItems.GetValueOrDefault(place).Alive?.PlaySlotUnlockAnim(() => p1SlotNumEffect.Play(), () => RefreshPlace(place));
        altarItems.GetValueOrDefault(place + 1).Alive?.Refresh();
        UpdateAltarSlotNumTxt();
    }

    void RefreshPlace(int place)
    {
        altarItems.GetValueOrDefault(place).Alive?.initItem(place, SlotAt(place), OnClickAltarItemCallBack);
        UpdateAltarSlotNumTxt();
        foreach (var item in altarItems.Values) item.Alive?.ResetAddIconAnim();
    }

    void OnClickAltarLevelUpBtn()
    {
        var costs = CH<CR8HeroResonance>.I(Altar.alterLv + 1)?.Cost;
        if (costs == null || HeroConst.MAX_BASE_LV + Altar.alterLv >= AltarCap)
        {
            FloatTips.FloatKey("Altar_Rule3");
            return;
        }

        if (costs.Find(cost => PlayerAssetsMgr.I.GetAssetCountByTypID(cost.Typ, cost.Id) < cost.Val) is { } missing)
        {
            HeroSupply.OfferMore(missing.Id);
            return;
        }

        leadersPower = GetTop5HeroTotalPower();
        MessageMgr.Send(new HeroAltarUpgradeReq());
    }

    void OnAltarRisen()
    {
        if (curTabIndex != ShowTabIndex.TAB_1) return;

        UpdateAltarTopPl();
        foreach (var item in altarItems.Values)
        {
            item.Alive?.Refresh();
            item.Alive?.PlayLvUpEffect();
        }
        powerChange.Play(leadersPower, GetTop5HeroTotalPower());
    }

    void HandleTab1BtnClick()
    {
        if (CanUnseal) MessageMgr.Send(new HeroAltarChangeStatusReq());
    }
}

/// <summary>A place on the altar: taken, free, resting, next to be opened, or closed.</summary>
public sealed class UIHeroMain_Page1_HeroItem : UIGridItem
{
    const float EffectSeconds = 1.5f, UnlockSeconds = 1.2f, AfterUnlock = .1f;

    public SceneObject itemRoot = null!, heroItem = null!, lockStatusItem1 = null!, lockStatusItem2 = null!, emptyStatusItem = null!;
    public SceneObject cdTimeStatusItem = null!, maxLvStatus = null!, marchStatus = null!, lvUpEffect = null!;

    int slotIndex;
    Slot? slot;
    Tween? quence;

    internal long HeroId => slot?.heroId ?? 0;

    long RestLeft => (slot?.cdEndTime ?? 0) - GameTime.Time / 1000;
    bool HasHero => slot is { heroId: > 0 };

    internal void initItem(int slotIndex, Slot? shown, Action<int> callFn)
    {
        (this.slotIndex, slot) = (slotIndex, shown);
        EndEffect();
        itemRoot.OnClick(() =>
        {
            if (marchStatus.IsActiveInScene)
                FloatTips.FloatKey("Altar_Marching_Defensive");
            else
                callFn(this.slotIndex);
        });
        Refresh();
    }

    public void Refresh()
    {
        bool isOpen = slot != null, rests = isOpen && !HasHero && RestLeft > 0;
        bool isNext = !isOpen && slotIndex == HeroGameData.I.AlterData.slotList.Count;
        heroItem.Active = HasHero;
        lockStatusItem1.Active = isNext;
        lockStatusItem2.Active = !isOpen && !isNext;
        emptyStatusItem.Active = isOpen && !HasHero && !rests;
        cdTimeStatusItem.Active = rests;
        lockStatusItem1.Child("BG").Active = true;
        lockStatusItem1.Child("Lock").Active = false;

        var hero = HeroGameData.I.GetHeroById(slot?.heroId ?? 0);
        if (hero != null) UIHeroNewUtils.SetHeroItemData(heroItem, hero);
        marchStatus.Active = hero?.isOutCityMarch() == true;
        maxLvStatus.Active = hero is { MaxStarLv: < TableSet.TopStarRating }
            && hero.Level == CH<CR8HeroEvolution>.I(hero.MaxStarLv)?.Limited;
        ShowRest();
    }

    /// <summary>Once a second.</summary>
    public void UpdateTime()
    {
        if (!cdTimeStatusItem.Active) return;

        if (RestLeft > 0)
            ShowRest();
        else
            Refresh();
    }

    /// <summary>Lets all free places beat together.</summary>
    public void ResetAddIconAnim()
    {
        if (emptyStatusItem.IsActiveInScene) emptyStatusItem.Get<Animator>("AddIcon").Play("beat");
    }

    public void PlayLvUpEffect()
    {
        if (!HasHero) return;

        EndEffect();
        lvUpEffect.Active = true;
        quence = Tween.Pause(EffectSeconds).OnEnd(EndEffect);
    }

    public void PlaySlotUnlockAnim(Action callFn1, Action callFn2)
    {
        EndEffect();
        lockStatusItem1.Child("BG").Active = false;
        lockStatusItem1.Child("Lock").Active = true;
        lockStatusItem1.Get<Animator>("Lock/UI_suo_xulie_01").Play("open");
        quence = Tween.Chain(Tween.Pause(UnlockSeconds).OnEnd(callFn1), Tween.Pause(AfterUnlock).OnEnd(callFn2));
    }

    void ShowRest()
    {
        if (RestLeft > 0) cdTimeStatusItem.Get<Text>("Text").Value = UIStringUtils.SecondsToFormatTimeHHMMSS(RestLeft);
    }

    void EndEffect()
    {
        quence?.Kill();
        lvUpEffect.Alive?.Active = false;
    }
}
