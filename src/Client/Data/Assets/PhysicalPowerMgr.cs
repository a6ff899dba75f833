namespace Logic;

/// <summary>
/// Buying energy or a rally horn for gold, at a price that rises with each purchase. The item's id says which of the two.
/// </summary>
public sealed class PhysicalPowerMgr : SessionIns<PhysicalPowerMgr>
{
    int buyNum;
    int price;

    /// <summary>How many purchases are allowed.</summary>
    public int DataCount { get; private set; }

    /// <summary>Whether a purchase waits for its answer. The next one has another price.</summary>
    public static bool IsBuying => MessageMgr.Owes(typeof(AddPhyPowerBuyAck)) || MessageMgr.Owes(typeof(RallyHornAddAck));

    public void GetPowerBuyNum(int id, OnReceiveFunc func) =>
        MessageMgr.Send(IsHorn(id) ? new RallyHornBuyTimesReq() : new GetPhyPowerBuyReq(), func);

    public void PowerBuy(int id, OnReceiveFunc func) => MessageMgr.Send(IsHorn(id) ? new RallyHornAddReq() : new AddPhyPowerBuyReq(), func);

    /// <summary>Takes the number of purchases made, as an answer gave it.</summary>
    public void setBuyNum(int val, int id)
    {
        List<(int Num, int Price)> prices = IsHorn(id)
            ? CH<CR8Power2Buy>.RawList().ConvertAll(row => (row.Num, row.Price))
            : CH<CR8PowerBuy>.RawList().ConvertAll(row => (row.Num, row.Price));
        buyNum = val;
        DataCount = prices.Count;
        price = prices.FirstOrDefault(row => row.Num == val + 1, prices.LastOrDefault()).Price;
    }

    public int getBuyNum() => buyNum;

    /// <summary>The price of the next purchase. After the last one it stays.</summary>
    public int GetPrice() => price;

    public bool CanBuyPhysicalPower() => buyNum < DataCount;

    public string GetTitle(int id) => LocalizationMgr.Get(IsHorn(id) ? "Rallyhorn_recovery_title" : "System_Aprecovery_Txet_1");

    /// <summary>A format for the amount that is bought.</summary>
    public string GetDesc(int id) => LocalizationMgr.Get(IsHorn(id) ? "Rallyhorn_recovery_desc" : "System_Aprecovery_Txet_2");

    /// <param name="kind">Stamina, or the horns for rallies.</param>
    public static bool Lacks(long needed, int kind = ConfigID.Player_Action)
    {
        PlayerAssetsMgr.I.GetShowItem(kind, out long held, out _);
        return held < needed;
    }

    /// <summary>Whether the player has that much stamina. If not, he is offered some.</summary>
    public static bool HasStaminaOrOffer(long needed)
    {
        bool isLacking = Lacks(needed);
        if (isLacking) Offer(MetaConfig.EnergyIteam);
        return !isLacking;
    }

    /// <param name="item">The item's id.</param>
    public static void Offer(float item) =>
        PopupManager.I.ShowPanel<UIPhysicalPowerPop>(new UIPowerItemData { item = CH<CItem>.I((int)item) });

    static bool IsHorn(int id) => id == (int)MetaConfig.Item_Clarion;
}
