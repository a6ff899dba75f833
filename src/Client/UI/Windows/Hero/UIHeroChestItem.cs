namespace UI;

/// <summary>A chest that can be opened after a waiting time, or earlier for a price that depends on the time left.</summary>
public sealed class UIHeroChestItem(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Title/txt")] Text title;
    [PopupField("ChestEmpty")] SceneObject empty;
    [PopupField("Chest")] SceneObject chest;
    [PopupField("TimeCount")] SceneObject countdown;
    [PopupField("TimeCount/Text")] Text timeLeft;
    [PopupField("BtnContent/Lab")] SceneObject noneLabel;
    [PopupField("BtnContent/OpenBtn")] SceneObject openButton;
    [PopupField("BtnContent/OpenBtn/Title_waitting")] SceneObject priceTag;
    [PopupField("BtnContent/OpenBtn/Title_waitting/Text")] Text price;
    [PopupField("BtnContent/OpenBtn/Title_nowaitting")] SceneObject freeLabel;

    RedWidget count = null!;
    TreasureBoxInfo box = new();

    bool IsWaiting => GameTime.Time < box.openTime;

    bool IsHeroChest => IsForHeroes(box.ID);

    int Currency => IsHeroChest ? ConfigID.VM_Diamond : ConfigID.VM_Gold;

    long Cost => TableSet.TimedChestPrice(IsHeroChest, box.openTime - GameTime.Time);

    public static bool IsForHeroes(int chestId) => CH<CItem>.I(chestId)?.Class.Contains("Hero") == true;

    /// <param name="usualId">Id of the chest if the server doesn't specify one.</param>
    public void Show(TreasureBoxInfo info, int usualId)
    {
        box = info;
        if (box.ID == 0) box.ID = usualId;

        title.Value = LocalizationMgr.Get(CH<CItem>.I(box.ID)?.ShowName ?? "");
        count.SetData(box.count, showCount: box.count > 1);

        bool isEmpty = box.count == 0;
        empty.Active = isEmpty;
        noneLabel.Active = isEmpty;
        chest.Active = !isEmpty;
        openButton.Active = !isEmpty;
        ShowTime();
    }

    public void ShowTime()
    {
        bool isWaiting = IsWaiting && box.count > 0;
        priceTag.Active = isWaiting;
        countdown.Active = isWaiting;
        freeLabel.Active = !isWaiting;
        if (!isWaiting) return;

        timeLeft.Value = UIStringUtils.CommonFormatTime(box.openTime - GameTime.Time);
        price.Value = UIStringUtils.ExchangeValue(Cost);
        ShortageColor.Show(price, PlayerAssetsMgr.I.GetVMCount(Currency) < Cost);
    }

    protected override void OnInit()
    {
        count = new(GetChild("Chest/Red"));
        openButton.OnClick(Open, unless: Reason.WhilePending<TreasureBoxOpenAck>);
        rootObj.Child("Title/InfoBtn").OnClick(ShowContents);
    }

    void Open()
    {
        // Shortly before the time is up, the price is rounded down to 0, so there is nothing to confirm.
        long cost = IsWaiting ? Cost : 0;
        if (cost == 0)
        {
            Send();
            return;
        }

        long missing = cost - PlayerAssetsMgr.I.GetVMCount(Currency);
        if (missing <= 0)
            ConfirmPay(cost);
        else if (IsHeroChest)
            ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND, (int)cost);
        else
            ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_GOLD, int.CreateSaturating(missing));
    }

    void ConfirmPay(long cost)
    {
        string key = IsHeroChest ? "Altar_cooldown_Tittle" : "Time_Treasure_Opennow";
        string question = LocalizationMgr.Format(key, UIStringUtils.ExchangeValue(cost));
        UIMsgBox.Ask(LocalizationMgr.Get("MAIL_mail_pop_up_title"), question, Send);
    }

    void Send() => MessageMgr.Ask(new TreasureBoxOpenReq { ID = box.ID }, UIHeroChest.OnOpened);

    void ShowContents()
    {
        if (CH<CItem>.I(box.ID) is not { CategoryParam: { } content } item) return;

        UIBubbleTipsMgr.I.ShowTip(
            LocalizationMgr.Get(item.ShowName), LocalizationMgr.Get(item.ShowDesc), item.Quality,
            rootObj.Child("Title/InfoBtn").Transform,
            content.Effect.ConvertAll(part => new TypIDVal { typ = part.Typ, ID = IdOf(part), val = part.Val }));
    }

    static int IdOf(CValTypIdArg1_isif part) =>
        part.Typ == ConfigID.soldierTyp ? TableSet.Current.SoldierInChest(part.Id, LevelGameData.I.CurrGameLevel) : part.Id;
}
