namespace UI;

public sealed class UITreasureDetailData : PopupData
{
    /// <summary>The kinds of chests or hero pools, each with its own tab.</summary>
    public List<TreasureDetailData> detailDatas = [];

    public TreasureTypeEnum openTab;
}

/// <summary>Possible contents of chests or hero draws, as icons or as a list with all probabilities.</summary>
[OverTab(HERO)]
[Beside(typeof(UIGiftPop), typeof(UIVip))]
[Popup("Shop/UIRewardPreview")]
public sealed class UITreasureDetail : HistoricPopup
{
    const int ItemsPerRow = 4;

    [PopupField("Root/Tabs")] SceneObject tabs;
    [PopupField("Root/RewardList")] SkelnLoopListView iconList;
    [PopupField("Root/DescList")] SkelnLoopListView descList;
    [PopupField("Root/ListIcon")] SceneObject chancesButton;
    [PopupField("Root/DescIcon")] SceneObject iconsButton;

    TreasureDetailData shown = null!;
    bool isIconList;

    public override bool PopBackEnabled => true;

    UITreasureDetailData Details => (UITreasureDetailData)InitData!;

    protected override void OnLoad()
    {
        chancesButton.OnClick(() => Show(shown, asIcons: false));
        iconsButton.OnClick(() => Show(shown, asIcons: true));
    }

    protected override void OnPreShown()
    {
        UIHelper.FillList(tabs, Details.detailDatas, (node, kind) =>
        {
            var tab = node.Get<SkelnTab>();
            string name = LocalizationMgr.Get(kind.TypeName);
            tab.UpdateTabText(name, name);
            tab.SetTabClickEvent(() => Show(kind, isIconList));
        });

        // New tabs may be copies of a selected one, which they then deselect. So select the right tab after all have been created.
        int open = Details.detailDatas.FindIndex(kind => kind.Type == Details.openTab);
        tabs.Children[open].Get<SkelnTab>().On = true;
        Show(Details.detailDatas[open], asIcons: true);
    }

    void Show(TreasureDetailData kind, bool asIcons)
    {
        shown = kind;
        isIconList = asIcons;
        iconList.SceneObject.Active = asIcons;
        chancesButton.Active = asIcons;
        descList.SceneObject.Active = !asIcons;
        iconsButton.Active = !asIcons;
        if (asIcons)
            ShowIcons();
        else
            ShowChances();
    }

    void ShowIcons()
    {
        var rows = shown.Icons.Chunk(ItemsPerRow).ToList();
        iconList.SetRows(rows, (row, entries) => UIHelper.FillSlots(row.Children, entries, ShowItem));
    }

    static void ShowItem(SceneObject cell, CR8ProbabilityTipsIcon entry)
    {
        var hero = CH<CItem>.I(entry.ItemID) is { } item ? HeroIn(item) : CH<CR8Hero>.I(entry.ItemID);
        cell.Child("Item").Active = hero == null;
        cell.Child("Hero").Active = hero != null;
        cell.Get<Text>("TextPro").Value = entry.DetailPro;
        if (hero == null)
        {
            UIItemNewUtils.SetData(
                cell.Child("Item"), new TypIDVal { typ = Cfg.AssetType.Item, ID = entry.ItemID, val = 1 }, needCount: false);
            return;
        }

        UIHeroNewUtils.SetHeroItemData(cell.Child("Hero"), HeroGameData.I.GenVirtualHeroData(hero.Id, 1));
        cell.Child("Hero").OnClick(() => PopupManager.I.ShowPanel<HeroInfoPreview>(new HeroInfoPreviewData { heroCfgId = hero.Id }));
    }

    static CR8Hero? HeroIn(CItem item) =>
        item.CategoryParam?.Effect is [{ Typ: "acquire_hero" } effect, ..] ? CH<CR8Hero>.I(effect.Id) : null;

    /// <summary>Lists all probabilities. Lines without one are headings.</summary>
    void ShowChances()
    {
        List<(string Key, string Chance)> lines =
        [
            ("Odd_desc_001", ""),
            .. shown.Totals.Select(row => (row.TotalDes, row.TotalPro)),
            ("Odd_desc_002", ""),
            .. shown.Details.Select(row => (row.DetailDes, row.DetailPro)),
        ];
        descList.SetRows(lines, (row, line) =>
        {
            var (key, chance) = line;
            string text = LocalizationMgr.Get(key) ?? "";
            row.Child("Heading").Active = chance == "";
            row.Child("Line").Active = chance != "";
            row.Get<Text>("Heading/Title").Value = text;
            row.Get<Text>("Line/Name").Value = text;
            row.Get<Text>("Line/Percent").Value = chance;
        });
    }
}
