namespace UI;

/// <summary>The second tab, which turns into the level-up button once its page is open. The answers are applied elsewhere; this part only
/// shows them.</summary>
sealed class HeroLevelUp(SceneObject root) : WindowPart<UIHeroMainPop>(root)
{
    /// <summary>Action of the button for a hero. The button has a child node of the same name for each.</summary>
    enum Step { Upgrade, Reborn, LevelMax, Symbiont, SymbiontRemove, InAltar }

    readonly HoldingTip holdingTip = new("ToldOfHoldingForLevels", "Hero_hold_to_level");

    [PopupField("Selected")] Image tab2BtnImg;

    /// <summary>Whether the player is still in the same place as when the last request was sent.</summary>
    Func<bool> isStillThere = () => true;

    static bool IsRebirthPromptOpen =>
        PopupManager.I.IsOnTop<UIHeroRebornSkillLvUp>() || PopupManager.I.IsOnTop<UIHeroRebornDetails>();

    /// <summary>Why the button can't be used. Always null until the page is open, since the button is only a tab until then.</summary>
    public Reason? ReasonAgainst
    {
        get
        {
            if (!Window.IsTabSelected(ShowTabIndex.TAB_2) || Window.GetCurHeroData() is not { } hero) return null;

            return StepOf(hero) switch
            {
                Step.InAltar => "Altar_Cant_Levelup_Tips",
                Step.LevelMax => new Reason("", () => ExplainMaxLevel(hero)),
                _ => null,
            };
        }
    }

    /// <summary>
    /// Whether holding the button buys another level. False if it has a different action, or while ways to get more experience are offered.
    /// </summary>
    bool CanBuyLevel
    {
        get
        {
            bool isUpgrade = Window.IsTabSelected(ShowTabIndex.TAB_2) && Window.GetCurHeroData() is { } hero
                && StepOf(hero) == Step.Upgrade;

            // The list of requests includes windows that are still loading.
            bool isMoreOffered = PopupManager.I.Requests.Any(open => open.ClassType == typeof(UIComplementPop));
            return isUpgrade && !isMoreOffered;
        }
    }

    public void SetBtns(HeroData hero)
    {
        var button = tab2BtnImg.SceneObject;
        var step = StepOf(hero);
        foreach (var option in Enum.GetValues<Step>()) button.Child($"{option}").Active = option == step;
        button.Child("redPoint").Active = hero.CheckShowGreenLvUpArrow();

        var price = button.Get<Text>("Upgrade/Coin");
        price.Value = UIStringUtils.ExchangeValue(CostOf(hero)?.Val ?? 0);
        price.Color = Theme.Color(CanPay(hero) ? "ink" : "bad");
    }

    public void HandleTab2BtnClick()
    {
        if (Window.GetCurHeroData() is not { } hero) return;

        switch (StepOf(hero))
        {
            case Step.Symbiont:
                PopupManager.I.ShowPanel<UIHeroSymbiontMain>(new UIHeroSymbiontMainData { heroUniqueId = hero.HeroId });
                break;
            case Step.SymbiontRemove:
                PopupManager.I.ShowPanel<UIHeroSymbiontMainRemove>(new UIHeroSymbiontMainRemoveData { heroUniqueId = hero.HeroId });
                break;
            case Step.Reborn when !IsRebirthPromptOpen:
                RequestLevelUp(hero, preview: true);
                break;
            case Step.Upgrade:
                if (CanPay(hero)) holdingTip.CountClick();
                BuyLevel(hero);
                break;
        }
    }

    protected override void OnLoad()
    {
        UIHeroSymbiontMainRemove.ShowPrice(tab2BtnImg.SceneObject.Get<Text>("SymbiontRemove/Img/NumText"));
        rootObj.OnHold(isAgain =>
        {
            if (isAgain)
                BuyLevel(Window.GetCurHeroData()!);
            else
                Window.OnClickSwitchTab(ShowTabIndex.TAB_2);
        }, until: () => !CanBuyLevel);
    }

    protected override void OnShown() => MessageMgr.RegisterMsg<HeroLvlUpAck>(this, OnHeroLevelUpAck);

    static Step StepOf(HeroData hero) => hero switch
    {
        { IsSymbiont: true, SymbiontMajor: < 1 } => Step.Symbiont,
        { IsSymbiont: true } => Step.SymbiontRemove,
        _ when hero.isInAltar() => Step.InAltar,
        _ when hero.IsLevelMax() => Step.LevelMax,
        _ => hero.IsCanReborn() ? Step.Reborn : Step.Upgrade,
    };

    static CValTypId_isi? CostOf(HeroData hero) => CH<CR8HeroLv>.I(hero.Level)?.UpGradeCost.FirstOrDefault();

    static bool CanPay(HeroData hero) =>
        CostOf(hero) is not { } cost || PlayerAssetsMgr.I.GetAssetCountByTypID(cost.Typ, cost.Id) >= cost.Val;

    /// <summary>Called when the player's assets have changed, which may affect whether they can pay for the next level.</summary>
    [PopupEvent(TEventType.RefreshAssetAck)]
    void OnAssetsChanged()
    {
        if (Window.GetCurHeroData() is { } hero) SetBtns(hero);
    }

    void ExplainMaxLevel(HeroData hero)
    {
        bool isAltarUnsealed = HeroGameData.I.AlterData.secondType && HeroGameData.IsAltarOpen;
        bool altarGoesOn = isAltarUnsealed && hero.MaxStarLv >= CH<CR8HeroEvolution>.RawList().Count;
        if (hero.HeroCfg?.StarRating < hero.MaxStarLv)
            Offer("Hero_Level_Starmax", ShowTabIndex.TAB_4);
        else if (altarGoesOn)
            Offer("Hero_LevelMax_Tips2", ShowTabIndex.TAB_1);
        else
            FloatTips.FloatKey("Hero_Level_Finmax");

        void Offer(string key, ShowTabIndex tab) => UIMsgBox.Push(
            EMsgBoxType.two_nc, LocalizationMgr.Get("Hero_High_Quality_Title"), LocalizationMgr.Get(key),
            new(LocalizationMgr.Get("MENU_cancel_cap")),
            new(LocalizationMgr.Get("Searching_Gather_Text_4"), () => GoOn(tab)) { AcceptsEnter = true },
            ButtonColorGroup.BlueGlod);

        void GoOn(ShowTabIndex tab)
        {
            Window.GoToTab(tab);
            if (tab == ShowTabIndex.TAB_4) Window.Stars.SetUpStarMainHeroChoose(hero);
        }
    }

    void BuyLevel(HeroData hero)
    {
        if (CanPay(hero))
            RequestLevelUp(hero, preview: false);
        else
            HeroSupply.OnGoHerpExpAccess();
    }

    void RequestLevelUp(HeroData hero, bool preview)
    {
        // The button blocks further clicks until the answer, but not if it is held right after a click.
        if (MessageMgr.IsAnswerPending(typeof(HeroLvlUpAck))) return;

        isStillThere = MainTabs.Watch();
        MessageMgr.Send(new HeroLvlUpReq { heroID = hero.HeroId, preview = preview, upLv = hero.Level + 1 });
    }

    void OnHeroLevelUpAck(HeroLvlUpAck answer)
    {
        if (answer is not { errCode: ErrCodeSuccess, hero: { } record }) return;

        if (answer.preview)
        {
            // The player may have switched to another hero or page in the meantime.
            if (isStillThere() && record.heroId == UIHeroMainPop.ShownHeroId && Window.IsTabSelected(ShowTabIndex.TAB_2))
                ShowRebirthPreview(record);
        }
        else if (HeroGameData.I.GetHeroById(record.heroId)?.Before?.IsCanReborn() == true)
        {
            PopupManager.I.ClosePopup<UIHeroRebornSkillLvUp>();
            PopupManager.I.ClosePopup<UIHeroRebornDetails>();
            PopupManager.I.ShowPanel<UIHeroRebornSucc>(new UIHeroRebornSuccData { servHeroData = record });
        }
        else
        {
            EventMgr.FireEvent(TEventType.HeroLevelUpComplete, record.heroId);
        }
    }

    static void ShowRebirthPreview(cspb.HeroData record)
    {
        if (IsRebirthPromptOpen || HeroGameData.I.GetHeroById(record.heroId) is not { HeroCfg: not null } owned)
            return;
        if (!owned.IsCanReborn())
        {
            D.Error($"LEVELUP ERROR , IsCanReborn false , lv = {record.level}");
            return;
        }

        var reborn = new HeroData(record);
        if (RisingSkills.Between(owned, reborn.Level) is not [])
            PopupManager.I.ShowPanel<UIHeroRebornSkillLvUp>(new UIHeroRebornSkillLvUpData { virtualHeroData = reborn });
        else
            PopupManager.I.ShowPanel<UIHeroRebornDetails>(new UIHeroRebornDetailsData { virtualHeroData = reborn });
    }
}
