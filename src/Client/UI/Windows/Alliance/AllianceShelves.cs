namespace UI;

/// <summary>The alliance shop's daily or weekly shelves, with a countdown to the next restock.</summary>
public sealed class AllianceShelves(SkelnLoopListView list, Text countdown)
{
    const int GoodsPerRow = 4;
    const int HeaderHeight = 80, RowHeight = 360;

    /// <summary>Milliseconds before new goods are requested again, in case a request is lost with the connection.</summary>
    const long RequestInterval = 5_000;

    UnionShopType period = UnionShopType.Day;
    long nextRequest;

    static AllianceShopGameData Shop => AllianceShopGameData.I;

    long End => period == UnionShopType.Day ? Shop.allianceShopDaliyEndTime : Shop.allianceWeekEndTime;

    public void Show(UnionShopType chosen)
    {
        period = chosen;
        Fill(fromStart: true);
        OnSecond();
    }

    /// <summary>Called when goods or technologies have changed.</summary>
    public void Refresh() => Fill(fromStart: false);

    /// <summary>Shows the time left, and requests new goods when it has run out.</summary>
    public void OnSecond()
    {
        if (End == 0) return;

        long left = End - GameTime.Time;
        countdown.Value =
            LocalizationMgr.Format("Union_Store_Countdown_Text", UIHelper.GetFormatTime(left, useDay: period != UnionShopType.Day));
        if (left <= 0) RequestNewGoods();
    }

    void Fill(bool fromStart)
    {
        List<AllianceShopData> shelves = [.. (Shop.allianceShopShowData.GetValueOrDefault(period) ?? []).OrderBy(shelf => shelf.storage)];
        list.SetRows(shelves, FillShelf, fromStart);
    }

    void RequestNewGoods()
    {
        if (GameTime.Time < nextRequest) return;

        nextRequest = GameTime.Time + RequestInterval;
        AllianceShopMgr.I.OpenAllianceShop();
    }

    static void FillShelf(SceneObject row, AllianceShopData shelf)
    {
        string missing = MissingTechText(shelf);
        row.Get<Text>("Title/Title").Value = shelf.storageDesc;
        row.Get<Image>("Items").Enabled = !shelf.isUnLock;
        var condition = row.Get<Text>("Items/UnopenText");
        condition.SceneObject.Active = !shelf.isUnLock;
        condition.Value = missing;

        AllianceShopItemData[] goods = [.. shelf.shopDataList];
        SetHeight(row, goods.Length);
        UIHelper.FillList(row.Child("Items/Grid"), goods, (cell, item) => new AllianceShopItemWidget(cell).SetData(item, missing));
    }

    static void SetHeight(SceneObject row, int goods)
    {
        int goodsRows = (goods + GoodsPerRow - 1) / GoodsPerRow;
        float height = HeaderHeight + RowHeight * goodsRows;
        foreach (var rect in (RectTransform[])[row.Child("Items").RectTransform, row.RectTransform])
            rect.Size = rect.Size with { Y = height };
    }

    /// <summary>Text that names the technology needed for the shelf; empty if the alliance has it.</summary>
    static string MissingTechText(AllianceShopData shelf)
    {
        if (shelf.isUnLock || CH<CUnionTech>.I(shelf.Cfg.Condition) is not { } tech) return "";

        string techAndLevel = LocalizationMgr.Format("Union_Tech_Condition_Text", LocalizationMgr.Get(tech.Name), tech.Level);
        return LocalizationMgr.Format("Union_Store_Condition_Text", techAndLevel);
    }
}
