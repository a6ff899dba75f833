namespace UI;

public sealed class UISearchData : PopupData
{
    public SearchTargetType SearchType;

    /// <summary>Index of the kind to search for; -1 for the previous one.</summary>
    public int SearchIndex = -1;
}

/// <summary>Template references of the search.</summary>
public sealed class UISearch : Component
{
    public SceneObject BtnClose, BtnEnergy, BtnClarion, GoUnlock, GoLock;
    public SceneObject BtnLockTech, BtnGo, BtnReduce, BtnAdd;
    public Text TxtTitle, TxtLockTech, TxtLevel, TxtLv;
    public Slider SliderLevel;
}

/// <summary>Finds monsters, resources and rally targets near the player's city by kind and level.</summary>
[Popup("Map/ui4105Search")]
[OverTab(WORLD)]
public sealed class UISearchPopup : HistoricPopup
{
    const string Panel = "CentreOther/Animation/";
    const string Caption = Panel + "Popup1/Unlock/LVSlider/AttackableTitle";

    static readonly Dictionary<SearchTargetType, string> titles = new()
    {
        [SearchTargetType.ST_Monster] = "Searching_Title_Monster",
        [SearchTargetType.ST_Resource] = "Searching_Title_Gather",
        [SearchTargetType.ST_Gather] = "Searching_Title_Rally",
    };

    /// <summary>Icons of the resources, by group.</summary>
    static readonly string[] goods = ["gold", "food", "wood", "crystal"];

    [PopupField("")] UISearch view;
    [PopupField(Panel + "Desc")] Text description;
    [PopupField(Caption)] Text levelCaption;
    [PopupField(Caption + "/Attackable")] Text maxLevelText;
    [PopupField(Panel + "Tab/View/Content")] SceneObject tabs;

    bool isSearchBlocked;

    /// <summary>Whether the slider's range and value are being set. Its changes in between must not be stored.</summary>
    bool isShowing;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;

    /// <summary>No overlay, so that the main tab below stays clickable. Clicking it starts the search.</summary>
    public override PopupOverlayType OverlayType => PopupOverlayType.None;

    static LSearch Search => LSearch.I;
    static SearchData Kinds => Search.SearchDataList[(int)Search.Type];
    static SearchItem Chosen => Search.CurrItem!;

    /// <summary>The cells for choosing a kind. The tab of rally targets has none.</summary>
    IReadOnlyList<SceneObject> Cells =>
        sceneObject.FindChild($"{Panel}Page/Scroll{(int)Search.Type}/SearchBar/Grid") is { } grid ? [.. grid.Children] : [];

    /// <summary>
    /// Searches, or says why the kind is still locked. Also called by the main tab, which stays clickable even when the window's own button
    /// is hidden because the kind is locked.
    /// </summary>
    public void PublicSearchClick()
    {
        if (isSearchBlocked || !IsOpen(Chosen.Data, saysWhy: true)) return;

        // Use the level shown: a victory may have selected the next one in the meantime.
        Search.SearchLevel = (int)view.SliderLevel.Value;
        Search.TrySearch(fromWindow: true);
    }

    protected override void OnLoad()
    {
        view.BtnClose.OnClick(() => Close());
        view.BtnGo.OnClick(() => MenuOepnUtils.GoToUnlock(UnlockTechOf(Chosen.Data)));
        view.BtnReduce.OnEachClick(LowerLevel);
        view.BtnAdd.OnEachClick(RaiseLevel);
        view.SliderLevel.Changed += _ => OnLevelChanged();
        sceneObject.Child(Panel + "Popup1/Unlock/Button/BtnSearch").OnClick(PublicSearchClick);
        view.BtnEnergy.OnClick(() => PhysicalPowerMgr.OfferPurchase(MetaConfig.EnergyIteam));
        view.BtnClarion.OnClick(() => PhysicalPowerMgr.OfferPurchase(MetaConfig.Item_Clarion));
        foreach (var type in titles.Keys) tabs.Child($"tab{(int)type}").OnClick(() => SwitchTo(type));
    }

    protected override void OnShown()
    {
        base.OnShown();
        var request = Data as UISearchData;
        var type = request?.SearchType ?? Search.Type;
        if (!titles.ContainsKey(type)) type = SearchTargetType.ST_Monster;
        Search.Type = type;
        if (request is { SearchIndex: >= 0 }) Search.Choose = request.SearchIndex;

        tabs.Get<Toggle>($"tab{(int)type}").On = true;
        ShowTab();
    }

    protected override void OnHidden() => GameAudio.PlayAudio(AudioID.SearchClose);

    [PopupEvent(TEventType.WildMapSearchLock)]
    void OnLock() => isSearchBlocked = true;

    [PopupEvent(TEventType.WildMapSearchUnlock)]
    void OnUnlock() => isSearchBlocked = false;

    [PopupEvent(TEventType.WildMapSearchBeginJump)]
    void OnJump() => Close();

    [PopupEvent(TEventType.SearchNoResult)]
    void OnNothingFound() => Close();

    void SwitchTo(SearchTargetType type)
    {
        Search.Type = type;
        ShowTab();
    }

    void ShowTab()
    {
        var type = Search.Type;
        view.TxtTitle.Value = LocalizationMgr.Get(titles[type]);
        levelCaption.SceneObject.Active = type == SearchTargetType.ST_Monster;
        levelCaption.Value = LocalizationMgr.Get("NPC_npc_barbarian_locked");
        view.BtnEnergy.Active = type == SearchTargetType.ST_Monster;
        view.BtnClarion.Active = type == SearchTargetType.ST_Gather;

        foreach (var (place, cell) in Cells.Index())
        {
            cell.Active = place < Kinds.items.Count;
            if (!cell.Active) continue;

            ShowKind(cell, Kinds.items[place].Data);
            cell.OnClick(() => Choose(place));
        }

        Choose(Search.Choose);
    }

    static void ShowKind(SceneObject cell, CR8Search row)
    {
        cell.Get<Text>("Item/Text").Value = row.Name;
        cell.Child("Lock").Active = !IsOpen(row);

        var band = CH<CR8NpcTroopClass>.I(row.SearchId);
        UIHeroNewUtils.SetSoldierKind(cell.Get<Image>("Item/Attribute"), band?.NPCType ?? 0);

        var icon = cell.Get<Image>("Item/Icon");
        if (LeaderOf(band) is { } hero)
            icon.Picture = ResourceMgr.LoadSprite($"Art/{hero.BattleIcon}");
        else if (CH<CR8Gather>.I(row.SearchId) is { } point)
            icon.Picture = ResourceMgr.LoadSprite($"Art/item/{goods[(point.Group - 1) % goods.Length]}_3");
    }

    static CR8Hero? LeaderOf(CR8NpcTroopClass? band) =>
        band?.LeaderComposition is [var leader, ..] ? CH<CR8Hero>.I(leader.Id) : null;

    static int UnlockTechOf(CR8Search row) => CH<CR8Gather>.I(row.SearchId)?.UnlockTech ?? 0;

    static bool IsOpen(CR8Search row, bool saysWhy = false) =>
        UnlockTechOf(row) == 0 || MenuOepnUtils.CheckFuncOpenState(UnlockTechOf(row), saysWhy);

    void Choose(int place)
    {
        foreach (var (other, cell) in Cells.Index()) cell.Child("Selected").Active = other == place;

        Search.SelectKind(place);
        UpdateLockState(Chosen.Data);
        description.Value = Chosen.Data.Description;
        maxLevelText.Value = $"{Chosen.MaxLevel}";
        ShowLevels();
    }

    /// <summary>Shows the levels of an unlocked kind, or says how to unlock it.</summary>
    void UpdateLockState(CR8Search row)
    {
        bool isOpen = IsOpen(row);
        view.GoUnlock.Active = isOpen;
        view.GoLock.Active = !isOpen;
        if (isOpen) return;

        string when = MenuOepnUtils.GetFuncOpenStr(UnlockTechOf(row));
        view.TxtLockTech.Value = LocalizationMgr.Format("Searching_Gather_Text_Common", when);
    }

    void ShowLevels()
    {
        isShowing = true;
        view.SliderLevel.Max = Chosen.MaxLevel;
        view.SliderLevel.Min = Chosen.MinLevel;
        view.SliderLevel.Value = Search.SearchLevel;
        isShowing = false;
        OnLevelChanged();
    }

    void RaiseLevel()
    {
        int next = (int)view.SliderLevel.Value + 1;
        if (next > view.SliderLevel.Max) ShowLockReason(next);
        view.SliderLevel.Value++;
    }

    /// <summary>Says that a level is too high or, for rally targets, whether a stage or the chronicle unlocks it.</summary>
    static void ShowLockReason(int level)
    {
        bool opensLater = Search.Type == SearchTargetType.ST_Gather && level <= TableSet.MaxRallyLevel;
        if (!opensLater)
            FloatTips.FloatKey("Shop_slider_desc_02");
        else if (level > TableSet.RallyLevelAt(LevelGameData.I.CurrGameLevel))
            FloatTips.FloatMsg(LocalizationMgr.Format("Chronicle_Unlock_Dragon_Nest", level, TableSet.RallyStageOf(level)));
        else
            FloatTips.FloatMsg(LocalizationMgr.Format("Chronicle_Unlock_Level", level));
    }

    void LowerLevel()
    {
        if (view.SliderLevel.Value <= view.SliderLevel.Min) FloatTips.FloatKey("Shop_slider_desc_01");
        view.SliderLevel.Value--;
    }

    void OnLevelChanged()
    {
        if (isShowing) return;

        int level = (int)view.SliderLevel.Value;
        Search.SelectLevel(level);
        view.TxtLevel.Value = $"{LocalizationMgr.Get("MENU_level")} {level}";
    }
}
