namespace Logic;

public enum ShopSkinEnum { None, externalEraSkin, externalEventSkin, internalSkin = 4 }

[Later("Shop")]
public sealed class ShopSkinData(int id)
{
    public CR8Sence? cfg => CH<CR8Sence>.I(id);

    public int GetMaxCityPreview() => cfg?.CastlePreview ?? 0;
}
