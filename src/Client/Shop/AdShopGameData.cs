namespace Game.Data;

/// <summary>
/// The offers that a video pays for. No videos are played here, so every window that asks for one finds none and hides it.
/// </summary>
public sealed class AdShopGameData : SessionIns<AdShopGameData>
{
    const int NoGroup = -999;

    /// <summary>What the device remembers of a row.</summary>
    const int RowLocked = 1, RowNew = -1, RowSeen = -2;

    readonly Dictionary<int, AdShopData> adShopData = [];

    public void InitData()
    {
        adShopData.Clear();
        foreach (var row in CH<CADShopGroup>.RawList()) adShopData[row.Id] = new(row);
    }

    /// <summary>None, as long as adverts are off.</summary>
    public AdShopData? GetAdGroupData(int groupId) => AreAdvertsOn ? adShopData.GetValueOrDefault(groupId) : null;

    /// <summary>Only tests turn them on, to try the windows.</summary>
    internal bool AreAdvertsOn { get; set; }

    public bool CheckAdError(int groupId) => adShopData.ContainsKey(groupId);

    public int GetGroupId(int adShopId) => CH<CADShop>.I(adShopId)?.Group ?? NoGroup;

    /// <summary>What the page of free gifts lists, in the order in which it opens.</summary>
    public IReadOnlyList<CADShop> GetAdShopPanelData() =>
        [.. CH<CADShop>.RawList().Where(row => row.MonthCard == 1).OrderBy(row => row.Openlevel)];

    /// <summary>Notes on this device which rows have opened, up to the first that the player has seen.</summary>
    public void NoteOpenRows()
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
