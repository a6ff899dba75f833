namespace UI;

public sealed class StoreSheetData : PopupData
{
    readonly TaskCompletionSource<BillingAnswer<StorePurchase>> answer = new();

    public required StoreOffer Offer { get; init; }

    /// <summary>Returns the current version of the same offer.</summary>
    public required Func<Task<BillingAnswer<StoreOffer>>> ReloadOffer { get; init; }

    /// <summary>Performs the payment.</summary>
    public required Func<Task<BillingAnswer<StorePurchase>>> Take { get; init; }

    public Task<BillingAnswer<StorePurchase>> Result => answer.Task;

    public void End(BillingAnswer<StorePurchase> how) => answer.TrySetResult(how);
}

/// <summary>
/// The store's confirmation of a purchase, with the contents, the price and the remaining balance. It can take the payment, but not deliver
/// anything.
/// </summary>
[Popup("Shop/StoreSheet")]
public sealed class StoreSheet : BasePopup
{
    [PopupField("Root/Title/TitleText")] Text packName;
    [PopupField("Root/Picture")] Image picture;
    [PopupField("Root/Words")] Text words;
    [PopupField("Root/Goods")] SceneObject goods;
    [PopupField("Root/Suns/Held/Count")] Text held;
    [PopupField("Root/Suns/Price/Count")] Text price;
    [PopupField("Root/Suns/Left")] SceneObject left;
    [PopupField("Root/Suns/Missing")] SceneObject missing;
    [PopupField("Root/Wait")] Text wait;
    [PopupField("Root/Buttons/TakeBtn")] SceneObject buyButton;
    [PopupField("Root/Buttons/LaterBtn")] SceneObject laterButton;

    bool isPaying;

    public override bool PopBackEnabled => !isPaying;

    StoreSheetData Request => (StoreSheetData)Data!;

    protected override void OnStart() => buyButton.OnClick(Pay, unless: () => isPaying ? "pay_tip_6" : null);

    protected override void OnDataReady()
    {
        isPaying = false;
        Show(Request.Offer);

        // Remove the game's waiting notice, since the store is now waiting for the player.
        FloatTips.I.Destroy();
    }

    /// <summary>Treats closing the window as a refusal, unless a payment is in progress. Its result then answers the question.</summary>
    protected override void OnCloseStart()
    {
        if (!isPaying) Request.End(new(BillingResponseCode.USER_CANCELED, "Not now"));
    }

    void Show(StoreOffer offer)
    {
        ShowPack(offer);
        ShowSuns(offer);
        ShowWaitTime(offer);
        Every(1, () => ShowWaitTime(offer));
    }

    void ShowPack(StoreOffer offer)
    {
        var pack = GiftGameData.I.GetPeriodGiftData(offer.Pack);
        packName.Value = LocalizationMgr.Get(offer.Name);
        UIHelper.SetImage(picture, offer.Picture);
        words.Value = pack?.GetDesc() ?? "";
        words.SceneObject.Active = words.Value != "";

        var contents = pack == null ? [] : GiftMgr.ContentsOf(pack);
        goods.Active = contents.Count > 0;
        UIHelper.FillList(goods, contents, (cell, reward) => UIItemNewUtils.SetData(cell, reward));
    }

    /// <summary>Shows the player's balance, the pack's price, and how much is left or missing after the purchase.</summary>
    void ShowSuns(StoreOffer offer)
    {
        int rest = offer.Suns - offer.Price;
        held.Value = $"{offer.Suns}";
        price.Value = $"{offer.Price}";
        foreach (var count in (SceneObject[])[left, missing])
            count.Get<Text>("Count").Value = $"{Math.Abs(rest)}";

        bool isEnough = rest >= 0;
        left.Active = isEnough;
        buyButton.Active = isEnough;
        missing.Active = !isEnough;
        laterButton.Active = !isEnough;
        wait.SceneObject.Active = !isEnough;
    }

    void ShowWaitTime(StoreOffer offer) =>
        wait.Value = LocalizationMgr.Format("Store_enough_in", UIHelper.FormatWaitingTime(offer.AffordableAt - GameTime.Time));

    /// <summary>Shows the current version of the offer.</summary>
    [PopupEvent(TEventType.CommonGiftRefresh)]
    async void RefreshOffer()
    {
        var question = Request;
        if (await question.ReloadOffer() is { Items: [var offer] } && Data == question) Show(offer);
    }

    async void Pay()
    {
        isPaying = true;
        var question = Request;
        var answer = await question.Take();

        // The window has been closed in the meantime.
        if (Data != question)
        {
            question.End(answer);
            return;
        }

        isPaying = false;
        if (answer.Code == BillingResponseCode.ERROR)
        {
            RefreshOffer();
            return;
        }

        question.End(answer);
        Close();
    }
}
