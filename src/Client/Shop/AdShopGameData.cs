namespace Game.Data;

[Later("Shop")]
public sealed class AdShopGameData : SessionIns<AdShopGameData>
{
    public AdShopData? GetAdGroupData(int groupId) => null;
    public IReadOnlyList<CADShop> GetAdShopPanelData() => [];
    public int GetGroupId(int adShopId) => 0;
}
