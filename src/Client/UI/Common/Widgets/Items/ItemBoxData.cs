namespace UI;

/// <summary>An item or a currency, with the picture and the texts of its cell.</summary>
public sealed class ItemBoxData
{
    public int itemId;
    public int quality;
    public string count;

    public int iconDisplayKey;
    public string standardIcon;

    /// <summary>Null for currencies and unknown items.</summary>
    public CItem? itemCfg;

    public string detailProbability = "";

    /// <summary>Sets the count to the amount that the player owns.</summary>
    public ItemBoxData(int itemId, string probability = "")
    {
        itemCfg = CH<CItem>.I(itemId);
        this.itemId = itemId;
        detailProbability = probability;
        count = $"{PlayerAssetsMgr.I.GetItemCountByID(itemId)}";
        quality = itemCfg?.Quality ?? 0;
        iconDisplayKey = itemCfg?.Icon ?? itemId;
        standardIcon = itemCfg?.StandardIcon ?? $"item {itemId}";
    }

    public ItemBoxData(VMData vm)
    {
        quality = UIHelper.vmQuality;
        iconDisplayKey = vm.GetIconDisPlayKey();
        standardIcon = vm.GetStandIcon();
        count = vm.Cfg?.Id == ConfigID.VM_Gold ? UIStringUtils.ExchangeValue(vm.Count) : $"{vm.Count}";
    }
}
