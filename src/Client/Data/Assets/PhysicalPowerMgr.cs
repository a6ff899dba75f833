namespace Logic;

/// <summary>Buys stamina or rally horns for diamonds, depending on the item's id. The price rises with each purchase of the day.</summary>
public sealed class PhysicalPowerMgr : SessionIns<PhysicalPowerMgr>
{
    int buyNum;
    int price;

    /// <summary>The item that the number of purchases and the price belong to; 0 until the server has sent them.</summary>
    int pricedItem;

    /// <summary>How many purchases are allowed.</summary>
    public int DataCount { get; private set; }

    /// <summary>Whether a purchase is waiting for its answer. The next one will have a different price.</summary>
    public static bool IsBuying =>
        MessageMgr.IsAnswerPending(typeof(AddPhyPowerBuyAck)) || MessageMgr.IsAnswerPending(typeof(RallyHornAddAck));

    /// <summary>Whether the price of the next purchase is known.</summary>
    public bool IsPriceKnown(int id) => pricedItem == id;

    /// <summary>Requests the price of the next purchase. It rises with each purchase, and is reset every day.</summary>
    /// <param name="onReceived">Called when the price has arrived.</param>
    public void GetPowerBuyNum(int id, Action onReceived)
    {
        pricedItem = 0;
        if (IsHorn(id))
            MessageMgr.Ask(new RallyHornBuyTimesReq(), answer => Take(ErrCodeSuccess, answer.times));
        else
            MessageMgr.Ask(new GetPhyPowerBuyReq(), answer => Take(answer.errCode, answer.Times));

        void Take(ErrCode error, int times)
        {
            if (error != ErrCodeSuccess) return;

            setBuyNum(times, id);
            onReceived();
        }
    }

    /// <param name="answered">Called with whether the purchase succeeded. If so, the next price is already known.</param>
    public void PowerBuy(int id, Action<bool> answered)
    {
        if (IsHorn(id))
            MessageMgr.Ask(new RallyHornAddReq(), answer => Take(answer.err, answer.times));
        else
            MessageMgr.Ask(new AddPhyPowerBuyReq(), answer => Take(answer.errCode, answer.Times));

        void Take(ErrCode error, int times)
        {
            bool isBought = error == ErrCodeSuccess;
            if (isBought) setBuyNum(times, id);
            answered(isBought);
        }
    }

    /// <summary>Stores the number of purchases from an answer, and looks up the next price.</summary>
    public void setBuyNum(int val, int id)
    {
        List<(int Num, int Price)> prices = IsHorn(id)
            ? CH<CR8Power2Buy>.RawList().ConvertAll(row => (row.Num, row.Price))
            : CH<CR8PowerBuy>.RawList().ConvertAll(row => (row.Num, row.Price));
        pricedItem = id;
        buyNum = val;
        DataCount = prices.Count;
        price = prices.FirstOrDefault(row => row.Num == val + 1, prices.LastOrDefault()).Price;
    }

    public int getBuyNum() => buyNum;

    /// <summary>The price of the next purchase. After the last one, it stays the same.</summary>
    public int GetPrice() => price;

    public bool CanBuyPhysicalPower() => buyNum < DataCount;

    public string GetTitle(int id) => LocalizationMgr.Get(IsHorn(id) ? "Rallyhorn_recovery_title" : "System_Aprecovery_Txet_1");

    /// <summary>A format for the amount that is bought.</summary>
    public string GetDesc(int id) => LocalizationMgr.Get(IsHorn(id) ? "Rallyhorn_recovery_desc" : "System_Aprecovery_Txet_2");

    /// <param name="kind">Stamina, or the horns for rallies.</param>
    public static bool Lacks(long needed, int kind = ConfigID.Player_Action)
    {
        PlayerAssetsMgr.I.GetShowItem(kind, out long owned, out _);
        return owned < needed;
    }

    /// <summary>Whether the player has the given amount of stamina. If not, offers to sell them some.</summary>
    public static bool EnsureStamina(long needed)
    {
        bool isLacking = Lacks(needed);
        if (isLacking) OfferPurchase(MetaConfig.EnergyIteam);
        return !isLacking;
    }

    /// <param name="item">The item's id.</param>
    public static void OfferPurchase(float item) =>
        PopupManager.I.ShowPanel<UIPhysicalPowerPop>(new UIPowerItemData { item = CH<CItem>.I((int)item) });

    static bool IsHorn(int id) => id == (int)MetaConfig.Item_Clarion;
}
