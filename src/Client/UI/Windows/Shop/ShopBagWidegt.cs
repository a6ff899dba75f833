namespace UI;

/// <summary>
/// A page of the shop: a list at the top, and below it the selected item, its quantity and the possible actions. A wide window shows the
/// lists of both pages, with the item selected in either beside them.
/// </summary>
public abstract class ShopBagWidegt(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Buttom/Slider")] protected ShopBagBarWidget amount;
    [PopupField("Buttom/Button")] protected BtnCostWidget buyButton;
    [PopupField("Buttom/MergeBtn")] protected BtnDescWidget mergeButton;
    [PopupField("Buttom/UsedBtn")] protected BtnDescWidget useButton;

    [PopupField("ScrollView")] SkelnLoopListView list;
    [PopupField("Empty")] SceneObject emptySign;
    [PopupField("Buttom")] SceneObject details;
    [PopupField("Buttom/Title")] Text title;
    [PopupField("Buttom/ScrollView/Viewport/Content/Info")] Text description;
    [PopupField("Buttom/Picture")] ItemNewWidget picture;
    [PopupField("Buttom/item_di")] SceneObject income;
    [PopupField("Buttom/None")] Text hint;

    List<ShopBagData> entries = [];

    ShopShelves shelves = null!;
    ShopShelf shelf;

    /// <summary>Null while nothing is chosen.</summary>
    protected ShopBagData? selectData { get; private set; }

    /// <summary>Called when the player selects something on this page.</summary>
    public Action? Selected { get; set; }

    public bool IsEmpty => entries is [];

    /// <summary>
    /// Refreshes the page. Keeps the selected item if it still exists, and the selected quantity if the total number hasn't changed.
    /// </summary>
    public override bool SetData()
    {
        var chosen = selectData;
        int count = amount.Count;
        Fill(chosen?.Cfg, resetPos: false);

        bool isUntouched = chosen != null && (selectData?.Cfg, selectData?.Count) == (chosen.Cfg, chosen.Count);
        if (isUntouched) amount.SetData(amount.MaxCount, count);
        return true;
    }

    /// <summary>Opens the page, scrolled to its start or end.</summary>
    public void Open(CItem? chosen = null, bool atEnd = false)
    {
        Fill(chosen, resetPos: true);
        if (atEnd) list.MovePanelToItemIndex(Math.Max(0, list.ItemTotalCount - 1));
    }

    /// <summary>Shows this page's selected item, or hides it and clears the selection.</summary>
    public void SetInFront(bool isInFront)
    {
        details.Active = isInFront;
        if (!isInFront && selectData != null) Choose(null);
    }

    protected abstract List<ShopBagData> FindEntries();

    /// <summary>Sets the size and position of this page's list.</summary>
    protected abstract ShopShelf PlaceList(ShopShelves shelves, int count);

    /// <summary>Text key of the hint shown if nothing is selected.</summary>
    protected abstract string HintKey(bool isEmpty);

    protected virtual string Describe(ShopBagData entry) => entry.itemData.GetShowDesc();

    /// <summary>
    /// Shows the buttons and the maximum quantity for the selected entry. Doesn't hide anything that stays visible, since the player may be
    /// typing there.
    /// </summary>
    protected abstract void ShowActions(ShopBagData entry);

    /// <summary>Updates the buttons that depend on the selected quantity.</summary>
    protected virtual void OnAmountChanged(ShopBagData entry) { }

    /// <summary>Called when the other shelf has changed, which may leave more room for this one, or less.</summary>
    protected void SyncWithOtherShelf()
    {
        if (rootObj.IsActiveInScene && PlaceList(shelves, entries.Count) != shelf) SetData();
    }

    protected override void OnInit()
    {
        shelves = new(rootObj, list);
        amount.Changed = ShowAmount;
        HideActions();
    }

    void Fill(CItem? chosen, bool resetPos)
    {
        entries = FindEntries();
        FillShelf(resetPos);

        // If the last item of a kind has just been used, don't select another, or a second click would use that one.
        bool choosesFirst = resetPos && Screen.IsWide;
        var next = entries.Find(entry => entry.Cfg == chosen);
        if (next == null && choosesFirst) next = entries.FirstOrDefault();
        Choose(next);
    }

    /// <summary>Fills the rows of the list. If it has a minimum number of rows, adds empty ones at the end.</summary>
    void FillShelf(bool resetPos)
    {
        shelf = PlaceList(shelves, entries.Count);
        var rows = entries.Chunk(shelf.CellsPerRow).ToList();
        while (rows.Count < shelf.Rows) rows.Add([]);

        int places = shelf.Rows > 0 ? shelf.CellsPerRow : 0;
        list.SetRows(rows, row => new Row(row, Take), (row, inRow) => row.SetData(inRow, places), resetPos);
        emptySign.Active = rows is [];
    }

    void Take(ShopBagData entry)
    {
        // Income items only make sense once the chest that collects the income is unlocked.
        bool isUnlocked = entry.Cfg.Class != ShopBagData.IncomeHours
            || MenuOepnUtils.CheckFuncOpenState("Unlock_Chest_Show", isShowFalseTips: true);
        if (!isUnlocked) return;

        Selected?.Invoke();
        Choose(entry);
    }

    void Choose(ShopBagData? entry)
    {
        foreach (var other in entries) other.IsSelect = other == entry;
        selectData = entry;
        list.RefreshAllShownItem();
        ShowSelected();
    }

    void ShowSelected()
    {
        bool isChosen = selectData != null;
        hint.SceneObject.Active = !isChosen;
        hint.Value = LocalizationMgr.Get(HintKey(entries is []));
        title.SceneObject.Active = isChosen;
        description.SceneObject.Active = isChosen;
        picture.SetRootVisible(isChosen);
        income.Active = false;
        if (selectData is not { } entry)
        {
            HideActions();
            return;
        }

        title.Value = entry.itemData.GetShowName();
        title.Color = UIHelper.GetColorByQuality(entry.Cfg.Quality, isDark: true);
        description.Value = Describe(entry);
        picture.SetData(entry.itemData);
        picture.SetCountVis(false);
        ShowActions(entry);
        ShowAmount();
    }

    void HideActions()
    {
        foreach (var control in new UIWidgetBase[] { amount, buyButton, mergeButton, useButton })
            control.SetRootVisible(false);
    }

    void ShowAmount()
    {
        if (selectData == null) return;

        ShowIncome(selectData);
        OnAmountChanged(selectData);
    }

    void ShowIncome(ShopBagData entry)
    {
        var gain = entry.GetIncome(amount.Count);
        income.Active = gain != null;
        if (gain is not var (currency, sum)) return;

        UIHelper.SetImage(income.Get<Image>("item"), currency.StandardIcon, "NewItem");
        income.Get<Text>("num").Value = UIStringUtils.ExchangeValue(sum);
    }

    /// <summary>A row of the list, with several items side by side.</summary>
    sealed class Row(SceneObject root, Action<ShopBagData> onChosen) : UIWidgetBase(root)
    {
        [PopupField("Slots")] SceneObject slots;

        readonly List<BagItemNewWidget> cells = [];

        public void SetData(ShopBagData[] entries, int places)
        {
            slots.Active = places > 0;
            foreach (var (place, slot) in slots.Children.Index()) slot.Active = place < places;
            UIHelper.FillSlots(cells, entries, (cell, entry) =>
            {
                cell.SetData(entry);
                cell.SetBtnClickCallBack(() => onChosen(entry));
            });
        }

        protected override void OnInit() =>
            cells.AddRange(rootObj.Children.Where(child => child != slots).Select(cell => new BagItemNewWidget(cell)));
    }
}
