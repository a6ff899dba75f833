namespace Game.Data;

[Later("Shop")]
public sealed class GiftGameData : SessionIns<GiftGameData>
{
    public bool CheckIsBuyHistory(int giftId) => false;
    public GiftItemData? GetPeriodGiftData(int giftId, GiftTypeEnum type) => null;
    public void RemoveGiftData(int giftType) { }
}

[Later("Shop")]
public sealed class GiftItemData
{
    public long GetInvalidTime() => 0;
    public List<TypIDVal> GetReward(bool includeFirst) => [];
    public string GetDesc() => "";
    public string GetPercentDesc() => "";
    public string GetPrice() => "";
}

public enum GiftTypeEnum { Coin = 9, Diamond, Vip = 20 }
