namespace Game.Data;

[Later("Shop")]
public sealed class GiftGameData
{
    public bool CheckIsBuyHistory(int giftId) => false;
    public GiftItemData? GetPeriodGiftData(int giftId, GiftTypeEnum type) => null;
}

[Later("Shop")]
public sealed class GiftItemData;

public enum GiftTypeEnum { Vip = 20 }
