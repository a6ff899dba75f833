using Choice = Game.Data.HeroGameData.awakeData;

namespace UI;

/// <summary>Buys a star for one hero by spending others. The player first selects who gets it, then who is spent.</summary>
sealed partial class HeroStarPage(SceneObject root) : WindowPart<UIHeroMainPop>(root)
{
    const int MaxPerRow = 5;

    /// <summary>Width of the list on a wide page, including the gap before it.</summary>
    const float ShelfWidth = 688;

    [PopupField("TopLeft")] SceneObject namePlate;
    [PopupField("PreviewBtn")] SceneObject previewButton;
    [PopupField("ListBG/CostNode")] StarCosts costs;
    [PopupField("ListBG/OneKeyStarUpBtn")] SceneObject planButton;
    [PopupField("ListBG/Tips_di")] SceneObject hint;
    [PopupField("ListBG/HeroSkeletal")] SceneObject figure;
    [PopupField("ListBG/Scroll")] ExpandCircularScrollView list;
    [PopupField("Shelf")] SceneObject shelf;
    [PopupField("ShelfTitle")] SceneObject shelfTitle;

    List<Choice> choices = [];
    List<HeroGameData.oneKeyStarUpItemInfo> starPlan = [];
    bool planIsForLowStars;
    int cardsPerRow = MaxPerRow;

    /// <summary>The hero who gets the star, and those selected to be spent so far. Empty until a hero is selected.</summary>
    public Choice Chosen { get; private set; } = new();

    /// <summary>Rebuilds the list of heroes and clears the selection.</summary>
    public void UpdatePage4()
    {
        Chosen = new();
        choices = HeroGameData.I.GetAwakeRoleArr();
        flyingCard.Active = false;
        ListHeroes();
        UpdateAwakeInfo();
        GuideConfig.DoTriigerGuide(TriggerGuideEnum.FirstEnterHeroUpStar, 0);
    }

    /// <summary>Selects the hero who gets the star.</summary>
    public void SetUpStarMainHeroChoose(HeroData heroObj)
    {
        if (!ChoiceOf(heroObj).IsEmpty) Choose(heroObj);
    }

    /// <summary>Marks a hero's role for the selected star, on a card of this list or of the roster.</summary>
    /// <param name="dot">Red dot for heroes who can get a star.</param>
    internal void Mark(HeroData hero, SceneObject card, SceneObject dot)
    {
        var own = ChoiceOf(hero);
        dot.Active = Chosen.IsEmpty && own is { canselect: true, canawake: true };

        var mark = StarMarks.Of(hero, own, Chosen);
        string why = Chosen.IsEmpty && hero.HasMaxStars ? LocalizationMgr.Get("Hero_Star_Max3") : "";
        StarMarks.Show(card, mark, why);
    }

    protected override void OnLoad()
    {
        rootObj.Child("HelpBtn").OnClick(() => UIMsgBox.Explain("Hero_Starup_Tips"));
        previewButton.OnClick(() =>
            PopupManager.I.ShowPanel<UIHeroUpStarPreview>(new UIHeroUpStarPreviewData { heroId = Chosen.mainHid }));
        planButton.OnClick(() => PopupManager.I.ShowPanel<UIHeroOneKeyUpStar>(
            new UIHeroOneKeyUpStarData { upStarList = starPlan, isOneKeyUpStar = planIsForLowStars }));
        costs.Rising.OnClick(ResetChoice);
        costs.onRemoved = RemoveMaterial;
    }

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnScreenLayoutChanged()
    {
        if (Window.IsTabSelected(ShowTabIndex.TAB_4)) ListHeroes();
    }

    void ListHeroes()
    {
        // If the roster is beside a wide page, the player selects heroes there.
        bool hasShelf = !Columns.IsBroad(rootObj) || Window.Roster == null;
        ShowShelf(hasShelf);
        if (!hasShelf) return;

        cardsPerRow = list.SceneObject.Get<LargeWhenFew>().Fit(MaxPerRow, choices.Count);

        // Keep the current list: the hidden list is still rearranged with the window, even after heroes have been spent.
        var listed = choices;
        list.ShowCells<UIHeroMain_Page4_HeroItem>(listed.Count, cardsPerRow, (item, index) => item.Show(this, listed[index]));
    }

    /// <summary>Shows or hides the page's own list. If it is hidden on a wide page, the figure gets its space.</summary>
    void ShowShelf(bool shown)
    {
        list.SceneObject.Active = shown;
        shelfTitle.Active = shown;
        shelf.Active = shown;
        if (Columns.IsBroad(rootObj))
            rootObj.RectTransform.OffsetMax = rootObj.RectTransform.OffsetMax with { X = shown ? 0 : ShelfWidth };
    }

    void UpdateAwakeInfo()
    {
        var hero = HeroGameData.I.GetHeroById(Chosen.mainHid);
        bool hasChoice = hero?.HeroCfg != null;
        ShowPlan(isWanted: !hasChoice);
        hint.Active = !hasChoice;
        previewButton.Active = hasChoice;
        namePlate.Active = hasChoice;
        costs.SetRootVisible(hasChoice);
        Window.StarUp.ShowButtonState(hasChoice);

        HeroFigure.Show(figure, hero?.HeroCfg, hero?.HeroCfg?.BustIcon3);
        if (hero is { HeroCfg: { } row })
        {
            ShowName(hero, row);
            costs.Show(hero, row, Chosen);
        }

        foreach (var item in list.SceneObject.AllBelow<UIHeroMain_Page4_HeroItem>()) item.UpdateMarks(this);
        EventMgr.FireEvent(TEventType.OpenEntryChanged);
    }

    /// <summary>Requirements of the hero's next star; empty for heroes who aren't listed, such as symbionts.</summary>
    Choice ChoiceOf(HeroData hero) => choices.Find(each => each.mainHid == hero.HeroId);

    /// <summary>Shows or hides the button for buying many stars at once, which is only available while no hero is selected.</summary>
    void ShowPlan(bool isWanted)
    {
        if (isWanted) starPlan = HeroGameData.I.MakeOneKeyStarUpList(out planIsForLowStars);
        planButton.Active = isWanted && starPlan is not [];
        planButton.Get<Text>("Text").Value = LocalizationMgr.Get(planIsForLowStars ? "Hero_Starup_All" : "Hero_4Starup_All");
    }

    void ShowName(HeroData hero, CR8Hero row)
    {
        var plate = namePlate.Child("NameBg");
        plate.Get<Text>("NameText").Value = $"{UIHeroNewUtils.LevelText(hero.Level)} {LocalizationMgr.Get(row.Name)}";
        UIHeroNewUtils.SetGrade(plate.Child("GradeIcon"), row.HeroLetter);
        UIHeroNewUtils.SetSoldierKind(plate.Get<Image>("SoldierTypeIcon"), row.SoldiersType);
        HeroUtils.SetHeroStarItem(plate.Child("StarBG"), hero.StarLv);
    }

    /// <summary>
    /// Rebuilds the list if it no longer matches the player's heroes, for example after a reconnect. New heroes alone don't interrupt a
    /// selection.
    /// </summary>
    [PopupEvent(TEventType.RefreshHeroData)]
    void OnHeroesChanged()
    {
        if (!Window.IsTabSelected(ShowTabIndex.TAB_4)) return;

        bool isOutdated = choices.Exists(each => HeroGameData.I.GetHeroById(each.mainHid)?.ModelId != each.mainRid);
        bool hasNewcomer = Chosen.IsEmpty && HeroGameData.I.GetAwakeRoleArr().Count > choices.Count;
        if (isOutdated || hasNewcomer) UpdatePage4();
    }

    [PopupEvent(TEventType.HeroUpStarComplete)]
    void OnHeroUpStarComplete()
    {
        if (Window.IsTabSelected(ShowTabIndex.TAB_4)) UpdatePage4();
        Window.UpdateTabsRedPoint();
    }

    [PopupEvent(TEventType.OnUIHeroOneKeyUpStar)]
    void OnUIHeroOneKeyUpStar(List<TypIDVal> gains, List<HeroData> risen)
    {
        PopupManager.I.ClosePopup<UIHeroOneKeyUpStar>();
        if (gains is not [])
            PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = gains, heroes = risen });
        OnHeroUpStarComplete();
    }
}
