namespace Logic;

// Checks whether the player can pay, and shows how to get what is missing.
public sealed partial class PlayerAssetsMgr
{
    /// <summary>Cached, so that a check of a price allocates less memory.</summary>
    Func<CValTypId_isi, bool>? isShort;

    /// <summary>
    /// Returns the type of the first currency or item that the player doesn't have enough of, or "" if there is none. Other types are
    /// ignored.
    /// </summary>
    public string HaveAssets(IEnumerable<CValTypId_isi>? lst) => lst?.FirstOrDefault(isShort ??= IsShort)?.Typ ?? "";

    /// <inheritdoc cref="HaveAssets(IEnumerable{CValTypId_isi})"/>
    public string HaveAssets(IEnumerable<CommonItem.ItemData>? lst) => HaveAssets(lst?.Select(ToCost));

    public bool EasyCheckCostRess(CValTypId_isi costAsset) => GetAssetCountByTypID(costAsset.Typ, costAsset.Id) >= costAsset.Val;

    /// <summary>Copies of the currencies and items, on which <see cref="CalAssets"/> can try out a series of payments.</summary>
    public void GetCurAssetAndItem(out Dictionary<int, ItemData> items, out List<Asset> currencies)
    {
        items = itemMap.ToDictionary(entry => entry.Key, held => new ItemData(held.Key, held.Value.Count));
        currencies =
        [
            .. GetAssetListByTyp(AssetType.Vm).Select(asset => new Asset { typ = asset.typ, ID = asset.ID, val = asset.val }),
        ];
    }

    /// <summary>
    /// The type of the first currency or item that the copies can't cover, or "". A currency that they don't contain counts as paid.
    /// </summary>
    public string HaveAssets(IEnumerable<CValTypId_isi> lst, Dictionary<int, ItemData> items, List<Asset> currencies)
    {
        return lst.FirstOrDefault(IsMissing)?.Typ ?? "";

        bool IsMissing(CValTypId_isi cost) => cost.Typ switch
        {
            AssetType.Vm => currencies.Exists(asset => asset.ID == cost.Id && asset.val < cost.Val),
            AssetType.Item => CountOf(cost.Id) < cost.Val,
            _ => false,
        };

        long CountOf(int id) => items.GetValueOrDefault(id)?.Count ?? (IsEraItem(id) ? CurrentEra : 0);
    }

    /// <summary>Subtracts a cost from the copies, even if that makes them negative.</summary>
    public void CalAssets(IEnumerable<CValTypId_isi> lst, Dictionary<int, ItemData> items, List<Asset> currencies)
    {
        foreach (var cost in lst)
        {
            if (cost.Typ == AssetType.Vm) currencies.Find(asset => asset.ID == cost.Id)?.val -= cost.Val;
            if (cost.Typ == AssetType.Item) items.GetValueOrDefault(cost.Id)?.Count -= cost.Val;
        }
    }

    /// <summary>
    /// Shows how to get the first currency or item that the player doesn't have enough of, if any. For currencies that have no dialog of
    /// their own, it offers diamonds.
    /// </summary>
    /// <param name="searchType">The monsters to search for if an item is missing, as an index in the map's search.</param>
    public void HaveAssetsToGO(IEnumerable<CValTypId_isi> lst, int searchType = 0)
    {
        if (lst.FirstOrDefault(IsShort) is not { } missing) return;

        if (missing.Typ == AssetType.Item)
        {
            if (CH<CItem>.I(missing.Id) is { } row)
                ItemStoreMgr.I.OpenGetPropPop(row, missing.Val, searchType);
        }
        else if (!CheckNeedResoucrPop(missing))
        {
            ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND, missing.Id == ConfigID.VM_Diamond ? missing.Val : 0);
        }
    }

    /// <inheritdoc cref="HaveAssetsToGO(IEnumerable{CValTypId_isi}, int)"/>
    public void HaveAssetsToGO(IEnumerable<CommonItem.ItemData> lst, int searchType = 0) => HaveAssetsToGO(lst.Select(ToCost), searchType);

    /// <summary>Opens the supply dialog if it offers the currency, which must be gold, food, wood or crystal.</summary>
    public bool CheckNeedResoucrPop(CValTypId_isi need)
    {
        if (!IsResource(need.Id)) return false;

        PopupManager.I.ShowDialog<UIMainResourceSupplyPop>(new UIMainResourcePopData { needList = [need] });
        return true;
    }

    /// <inheritdoc cref="CheckNeedResoucrPop(CValTypId_isi)"/>
    public bool CheckNeedResoucrPop(CommonItem.ItemData mData) =>
        CheckNeedResoucrPop(new CValTypId_isi { Typ = AssetType.Vm, Id = mData.Id, Val = mData.Val });

    /// <summary>The amounts of gold, food, wood and crystal that the player lacks for the given needs.</summary>
    public IEnumerable<(int Id, long Missing)> Shortfalls(IEnumerable<CValTypId_isi> needs) => needs
        .Where(need => IsResource(need.Id))
        .Select(need => (need.Id, Missing: need.Val - GetVMCount(need.Id)))
        .Where(need => need.Missing > 0);

    /// <summary>Returns true if the player has enough of all resources in the cost.</summary>
    /// <param name="rssCostList">The missing amounts of the resources that the player doesn't have enough of.</param>
    /// <param name="rssCostTotal">The full cost in the same resources.</param>
    public bool CheckCostRss(
        IEnumerable<CValTypId_isi> costAsset, out List<CValTypId_isi> rssCostList, out List<CValTypId_isi> rssCostTotal)
    {
        rssCostTotal = [.. costAsset.Where(cost => cost.Typ == AssetType.Rss && !EasyCheckCostRess(cost))];
        rssCostList = rssCostTotal.ConvertAll(cost =>
            new CValTypId_isi { Typ = cost.Typ, Id = cost.Id, Val = (int)(cost.Val - GetRssCountByID(cost.Id)) });
        return rssCostTotal.Count == 0;
    }

    /// <inheritdoc cref="CheckCostRss(IEnumerable{CValTypId_isi}, out List{CValTypId_isi}, out List{CValTypId_isi})"/>
    public bool CheckCostRss(
        IEnumerable<PublicFunc.RssConsume> costAsset, out List<CValTypId_isi> rssCostList, out List<CValTypId_isi> rssCostTotal) =>
        CheckCostRss(costAsset.Select(cost => cost.ToCValTypId()), out rssCostList, out rssCostTotal);

    /// <summary>
    /// Invokes the callback immediately if the price is 0 or null. Otherwise, the player must be able to pay it, and confirm.
    /// </summary>
    public void CostGold(PriceInfo? price, Action? callback, string? costTips = null)
    {
        if (price is null or { val: 0 })
        {
            callback?.Invoke();
        }
        else if (GetAssetCountByTypID(price.typ, price.id) < price.val)
        {
            PopupManager.I.ShowPanel<UIGoldLack>();
        }
        else
        {
            string question = string.IsNullOrEmpty(costTips) ? LocalizationMgr.Get("LC_MENU_immidiately_complete_confirm") : costTips;
            UIMsgBox.Push(EMsgBoxType.one, "", question, new(LocalizationMgr.Get("MENU_confirm_cap"), callback));
        }
    }

    static bool IsResource(int id) => id is ConfigID.VM_Gold or ConfigID.VM_Corn or ConfigID.VM_Wood or ConfigID.VM_Crystal;

    bool IsShort(CValTypId_isi cost) => cost.Typ switch
    {
        AssetType.Vm => GetVMCount(cost.Id) < cost.Val,
        AssetType.Item => GetItemCountByID(cost.Id) < cost.Val,
        _ => false,
    };

    static CValTypId_isi ToCost(CommonItem.ItemData entry) => new() { Typ = entry.Typ, Id = entry.Id, Val = entry.Val };
}
