namespace UI;

/// <summary>The chosen second tab is the level-up button. The holder applies the answers; here they are only shown.</summary>
sealed class HeroLevelUp(SceneObject root) : WindowPart<UIHeroMainPop>(root)
{
    /// <summary>What the button does for a hero. Each is a face of that name.</summary>
    enum Step { Upgrade, Reborn, LevelMax, Symbiont, SymbiontRemove, InAltar }

    readonly HoldingTip holdingTip = new("ToldOfHoldingForLevels", "Hero_hold_to_level");

    [PopupField("Selected")] Image tab2BtnImg;

    /// <summary>Whether the player has opened no other window since he asked for a preview.</summary>
    Func<bool> isStillThere = () => true;

    static bool IsRebirthAsked =>
        PopupManager.I.IsOnTop<UIHeroRebornSkillLvUp>() || PopupManager.I.IsOnTop<UIHeroRebornDetails>();

    /// <summary>Why the shown hero can't rise. Until the page is open, the button is a tab that can always be used.</summary>
    public Reason? ReasonAgainst
    {
        get
        {
            if (!Window.IsOn(ShowTabIndex.TAB_2) || Window.GetCurHeroData() is not { } hero) return null;

            return StepOf(hero) switch
            {
                Step.InAltar => "Altar_Cant_Levelup_Tips",
                Step.LevelMax => new Reason("", () => ExplainTopLevel(hero)),
                _ => null,
            };
        }
    }

    /// <summary>Whether a long press buys another level. It ends where the button does something else, or experience is short.</summary>
    bool CanBuyLevel
    {
        get
        {
            bool isUpgrade = Window.IsOn(ShowTabIndex.TAB_2) && Window.GetCurHeroData() is { } hero && StepOf(hero) == Step.Upgrade;

            // Requests also hold a window that is still loading.
            bool isMoreOffered = PopupManager.I.Requests.Any(open => open.ClassType == typeof(UIComplementPop));
            return isUpgrade && !isMoreOffered;
        }
    }

    public void SetBtns(HeroData hero)
    {
        var faces = tab2BtnImg.SceneObject;
        var step = StepOf(hero);
        foreach (var face in Enum.GetValues<Step>()) faces.Child($"{face}").Active = face == step;
        faces.Child("redPoint").Active = hero.CheckShowGreenLvUpArrow();

        var price = faces.Get<Text>("Upgrade/Coin");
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
            case Step.Reborn when !IsRebirthAsked:
                AskForLevel(hero, preview: true);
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

    /// <summary>Called when the player has got or spent something: the next level may be within his means, or no longer.</summary>
    [PopupEvent(TEventType.RefreshAssetAck)]
    void OnAssetsChanged()
    {
        if (Window.GetCurHeroData() is { } hero) SetBtns(hero);
    }

    void ExplainTopLevel(HeroData hero)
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
            new(LocalizationMgr.Get("Searching_Gather_Text_4"), () => GoOn(tab)) { TakesEnter = true },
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
            AskForLevel(hero, preview: false);
        else
            HeroSupply.OnGoHerpExpAccess();
    }

    void AskForLevel(HeroData hero, bool preview)
    {
        // The button waits for its own clicks, but not when it is held right after one.
        if (MessageMgr.Owes(typeof(HeroLvlUpAck))) return;

        isStillThere = MainTabs.Watch();
        MessageMgr.Send(new HeroLvlUpReq { heroID = hero.HeroId, preview = preview, upLv = hero.Level + 1 });
    }

    void OnHeroLevelUpAck(HeroLvlUpAck answer)
    {
        if (answer is not { errCode: ErrCodeSuccess, hero: { } record }) return;

        if (answer.preview)
        {
            // Meanwhile the player may have turned to another hero or page.
            if (isStillThere() && record.heroId == UIHeroMainPop.ShownHero && Window.IsOn(ShowTabIndex.TAB_2))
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
        if (IsRebirthAsked || HeroGameData.I.GetHeroById(record.heroId) is not { HeroCfg: not null } owned)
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
