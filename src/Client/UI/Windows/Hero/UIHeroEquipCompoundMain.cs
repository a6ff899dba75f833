namespace UI;

public sealed class UIHeroEquipCompoundMainData : PopupData
{
    /// <summary>The piece whose recipe is selected first.</summary>
    public int equipCfgId = -1;
}

/// <summary>The smithy, which combines identical pieces of equipment into a better one.</summary>
[Popup("Hero/UIHeroEquipCompoundMain")]
public sealed class UIHeroEquipCompoundMain : HistoricPopupLayer
{
    const int RecipesPerRow = 5;

    static readonly int[] tabs = [1, 2, 3];

    [PopupField("Root/Content")] SceneObject content;
    [PopupField("Root/Content/ListBG/Scroll")] ExpandCircularScrollView list;
    [PopupField("Root/Content/NumItem/Input")] InputField input;
    [PopupField("Root/Content/CompoundBtn")] SceneObject forgeButton;

    List<Recipe> recipes = [];
    Recipe chosen;
    int shownTab = 1;

    /// <summary>Number of pieces to make.</summary>
    int number;

    public override int PanelId { get; set; } = 60;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;
    public override bool PopBackEnabled => true;
    public override bool IsSeeThrough => Screen.IsWide;

    /// <summary>Called when the player is sent to a recipe while the smithy is already open.</summary>
    protected internal override void OnDataUpdated(object? data) => ShowRequested();

    protected override void OnLoad()
    {
        content.Child("HelpBtn").OnClick(() => UIMsgBox.Explain("Hero_Equ_Tips"));
        content.Child("NumItem/AddBtn")
            .OnEachClick(() => SetQuantity(number + 1), unless: () => number >= chosen.AffordableCount ? "Shop_slider_desc_02" : null);
        content.Child("NumItem/DecBtn").OnEachClick(() => SetQuantity(number - 1), unless: () => number < 2 ? "Shop_slider_desc_01" : null);
        content.Child("LeftItem")
            .OnClick(() => PopupManager.I.ShowPanel<UIHeroEquipTips>(new UIHeroEquipTipsData { equipId = chosen.Cost.Id }));
        content.Child("RightItem").OnClick(ShowProduct);
        input.Check = InputField.OnlyDigits;
        input.Ended = OnInputEnded;
        forgeButton.OnClick(OnClickCompoundBtn, unless: Reason.WhilePending<HeroEquipComposeAck>);
        foreach (int tab in tabs) ButtonOf(tab).OnClick(() => SelectTab(tab));
    }

    protected override void OnShown()
    {
        ShowRequested();
        GuideConfig.DoTriigerGuide(TriggerGuideEnum.FirstEnterSmithy, 0);
    }

    void ShowRequested()
    {
        int targetId = (Data as UIHeroEquipCompoundMainData)?.equipCfgId ?? -1;
        var thatMakeIt = Recipe.All.Where(recipe => recipe.Goal.Id == targetId && recipe.Product is { Id: > 0, IsGroup: false });
        var ofFirstTab = Recipe.All.Where(recipe => recipe.Tab == tabs[0]);
        var start = thatMakeIt.Concat(ofFirstTab).First();
        ShowTab(start.Tab, start);
    }

    SceneObject ButtonOf(int tab) => content.Child($"MenuRoot/Menu/Btn{tab}");

    void SelectTab(int tab)
    {
        GameAudio.PlayAudioInQ5R8(AudioID.UIGeneric);
        if (tab == shownTab)
            ButtonOf(tab).Get<Animation>().PlayClick();
        else
            ShowTab(tab, Recipe.All.First(recipe => recipe.Tab == tab));
    }

    void ShowTab(int tab, Recipe chosenRecipe)
    {
        if (tab != shownTab) ButtonOf(shownTab).Get<Animation>().PlayDeselect();
        ButtonOf(tab).Get<Animation>().PlaySelect();
        shownTab = tab;
        recipes = [.. Recipe.All.Where(recipe => recipe.Tab == tab)];
        chosen = chosenRecipe;

        list.ShowCells<UIHeroEquipCompoundMain_Item>(
            recipes.Count, RecipesPerRow, (item, index) => item.Show(recipes[index], recipes[index] == chosen, Choose));
        UpdateTopInfo();
        ShowRedDots();
    }

    void Choose(Recipe recipe)
    {
        if (recipe == chosen) return;

        chosen = recipe;
        RefreshItems();
        UpdateTopInfo();
        if (!recipe.IsOpen) FloatTips.FloatMsg(recipe.LockText);
    }

    void RefreshItems()
    {
        foreach (var item in list.SceneObject.AllBelow<UIHeroEquipCompoundMain_Item>())
            item.Show(item.Recipe, item.Recipe == chosen, Choose);
    }

    void UpdateTopInfo()
    {
        forgeButton.Active = chosen.IsOpen;
        content.Child("LockDescText").Active = !chosen.IsOpen;
        content.Child("LockImg").Active = !chosen.IsOpen;
        content.Get<Text>("LockDescText").Value = chosen.IsOpen ? "" : chosen.LockText;
        SetQuantity(chosen.AffordableCount);
    }

    /// <summary>Sets how many to make. The minimum is one, even if nothing can be made.</summary>
    void SetQuantity(int quantity)
    {
        number = Math.Max(1, Math.Min(quantity, chosen.AffordableCount));
        UpdateNumText();
    }

    void UpdateNumText()
    {
        UIHeroNewUtils.SetHeroEquipItemData(content.Child("LeftItem/HeroEquipItem"), chosen.Cost.Id, $"{chosen.Owned}/{chosen.Cost.Val}");
        UIHeroNewUtils.SetHeroEquipItemData(
            content.Child("RightItem/HeroEquipItem"), chosen.Product.Id, $"{Math.Min(number, chosen.AffordableCount)}");
        input.Value = $"{number}";
    }

    void OnInputEnded(string text)
    {
        if (int.TryParse(text.Trim(), out int quantity))
            SetQuantity(quantity);
        else
            UpdateNumText();
    }

    void ShowRedDots()
    {
        foreach (int tab in tabs)
        {
            bool isWorthIt = Recipe.All.Any(recipe => recipe.Tab == tab && recipe.ShouldShowDot);
            ButtonOf(tab).Child("Defualt/redPoint").Active = isWorthIt && tab != shownTab;
            ButtonOf(tab).Child("Selected/redPoint").Active = isWorthIt && tab == shownTab;
        }
    }

    void ShowProduct()
    {
        var (id, isGroup) = chosen.Product;
        if (id > 0)
            PopupManager.I.ShowPanel<UIHeroEquipTips>(new UIHeroEquipTipsData { equipId = id, isRewardGroup = isGroup });
    }

    void OnClickCompoundBtn()
    {
        if (chosen.AffordableCount < 1)
        {
            HeroSupply.OnGoEquipAccess(chosen.Goal.Id);
            return;
        }

        var forged = chosen;
        MessageMgr.Ask(new HeroEquipComposeReq { ID = forged.Row.Id, count = number }, answer => OnForged(answer, forged));
    }

    /// <summary>Called when the player's assets have changed, which may include equipment, or when the castle may have grown.</summary>
    [PopupEvent(TEventType.RefreshAssetAck)]
    [PopupEvent(TEventType.UpdateAllTechList)]
    void OnPiecesChanged()
    {
        if (!input.IsFocused) SetQuantity(number);
        RefreshItems();
        ShowRedDots();
    }

    /// <summary>Shows the new pieces. The player may have left the smithy in the meantime, or selected another recipe.</summary>
    void OnForged(HeroEquipComposeAck answer, Recipe forged)
    {
        if (answer.err != ErrCodeSuccess) return;

        PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = answer.assets });
        if (chosen == forged) UpdateTopInfo();
    }
}

/// <summary>A product of the smithy, with the number that the player owns.</summary>
public sealed class UIHeroEquipCompoundMain_Item : UIGridItem
{
    public SceneObject itemRoot, glowImg, redIcon;

    internal Recipe Recipe { get; private set; }

    internal void Show(Recipe recipe, bool isChosen, Action<Recipe> onClick)
    {
        Recipe = recipe;
        long owned = recipe.IsOpen ? PlayerAssetsMgr.I.GetItemCountByID(recipe.Goal.Id) : 0;
        UIHeroNewUtils.SetHeroEquipItemData(itemRoot.Child("HeroEquipItem"), recipe.Product.Id, owned > 0 ? $"X{owned}" : "");
        itemRoot.OnClick(() => onClick(recipe));
        glowImg.Active = isChosen;
        redIcon.Active = recipe.ShouldShowDot;
    }
}
