namespace Game.Data;

[Later("Shop")]
public sealed class AdShopGameData
{
    public AdShopData? GetAdGroupData(int groupId) => null;
}
