namespace Game.Data;

/// <summary>Offers that are paid for by watching videos. They are turned off, since the game doesn't play any.</summary>
public sealed class AdShopGameData : SessionIns<AdShopGameData>
{
    const int NoGroup = -999;

    /// <summary>States of a row, as stored on the device. Nothing marks rows as seen yet.</summary>
    const int RowLocked = 1, RowNew = -1, RowSeen = -2;

    readonly Dictionary<int, AdShopData> adShopData = [];

    public void InitData()
    {
        adShopData.Clear();
        foreach (var row in CH<CADShopGroup>.RawList()) adShopData[row.Id] = new(row);
    }

    /// <summary>Always null while adverts are off.</summary>
    public AdShopData? GetAdGroupData(int groupId) => AreAdsEnabled ? adShopData.GetValueOrDefault(groupId) : null;

    /// <summary>Only tests turn them on, to try the windows.</summary>
    internal bool AreAdsEnabled { get; set; }

    public bool CheckAdError(int groupId) => adShopData.ContainsKey(groupId);

    public int GetGroupId(int adShopId) => CH<CADShop>.I(adShopId)?.Group ?? NoGroup;

    /// <summary>The rows on the page of free gifts, in the order in which they are unlocked.</summary>
    public IReadOnlyList<CADShop> GetAdShopPanelData() =>
        [.. CH<CADShop>.RawList().Where(row => row.MonthCard == 1).OrderBy(row => row.Openlevel)];

    /// <summary>Stores on the device which rows are unlocked. Has no effect while adverts are off.</summary>
    public void SaveUnlockedRows()
    {
        foreach (var row in GetAdShopPanelData())
        {
            string key = $"{row.Id}";
            if (GetAdGroupData(GetGroupId(row.Id)) == null || GamePlayerPrefs.GetInt(key) == RowSeen) return;

            GamePlayerPrefs.Set(key, row.IsLocked ? RowLocked : RowNew);
        }
    }

    public void UpdateAdShopData(AdGoods goods) => adShopData.GetValueOrDefault(goods.CfgID)?.SyncAdShopData(goods.Limit, goods.Timestamp);
}
