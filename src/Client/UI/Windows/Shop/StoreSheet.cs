namespace UI;

public sealed class StoreSheetData : PopupData
{
    readonly TaskCompletionSource<BillingAnswer<StorePurchase>> answer = new();

    /// <summary>A text key.</summary>
    public required string Name { get; init; }

    public required string Picture { get; init; }
    public required string Price { get; init; }
    public required string Credit { get; init; }

    /// <summary>The credit is enough for the price.</summary>
    public required bool IsCovered { get; init; }

    /// <summary>Pays.</summary>
    public required Func<Task<BillingAnswer<StorePurchase>>> Take { get; init; }

    public Task<BillingAnswer<StorePurchase>> Answer => answer.Task;

    public void End(BillingAnswer<StorePurchase> how) => answer.TrySetResult(how);
}

/// <summary>The store's sheet. It belongs to the store, not to the game: it can pay, but not grant anything.</summary>
[Popup("Shop/StoreSheet")]
public sealed class StoreSheet : BasePopup
{
    [PopupField("Root/Picture")] Image picture;
    [PopupField("Root/Name")] Text itemName;
    [PopupField("Root/Price")] Text price;
    [PopupField("Root/Credit")] Text credit;
    [PopupField("Root/Note")] Text note;
    [PopupField("Root/Buttons/TakeBtn")] SceneObject takeButton;

    bool isPaying;

    /// <summary>While the store takes the payment, nobody can say no any more.</summary>
    public override bool PopBackEnabled => !isPaying;

    StoreSheetData Offer => (StoreSheetData)Data!;

    protected override void OnStart()
    {
        takeButton.OnClick(Pay);
        sceneObject.Child("Root/Buttons/CancelBtn").OnClick(() =>
        {
            if (!isPaying) Close();
        });
    }

    protected override void OnDataReady()
    {
        isPaying = false;
        takeButton.Active = true;
        UIHelper.SetImage(picture, Offer.Picture);
        itemName.Value = LocalizationMgr.Get(Offer.Name);
        price.Value = Offer.Price;
        LackColor.Show(price, !Offer.IsCovered);
        credit.Value = Offer.Credit;
        note.Value = LocalizationMgr.Get("Store_note");

        // The game has asked the player to wait, and now the store waits for an answer.
        FloatTips.I.Destroy();
    }

    /// <summary>What is being paid for ends when it is paid.</summary>
    protected override void OnCloseStart()
    {
        if (!isPaying) Offer.End(new(BillingResponseCode.USER_CANCELED, "Not now"));
    }

    async void Pay()
    {
        if (isPaying) return;

        isPaying = true;
        var offer = Offer;
        var answer = await offer.Take();

        // The sheet was closed meanwhile.
        if (Data != offer)
        {
            offer.End(answer);
            return;
        }

        isPaying = false;
        if (answer.Code == BillingResponseCode.ERROR)
        {
            note.Value = LocalizationMgr.Get("Store_no_credit");
            takeButton.Active = false;
            return;
        }

        Offer.End(answer);
        Close();
    }
}
