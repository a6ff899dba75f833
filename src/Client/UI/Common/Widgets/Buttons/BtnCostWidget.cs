namespace UI;

/// <summary>
/// A button with a price, which is red while the player can't pay. If it is in diamonds, gold or an item, a click then shows how to get
/// more. Set the action before the price, since a new action replaces that behaviour.
/// </summary>
public class BtnCostWidget(SceneObject? root) : BaseBtnWidget(root)
{
    protected Text? costText, descText;
    protected Image? costIcon;

    bool resEnough = true;
    (Func<bool> CanPay, Action GetMore)? offer;

    /// <summary>Returns true if the price is checked and the player can pay it.</summary>
    /// <param name="useCounter">Whether to show the amount in short form. Diamonds always are.</param>
    public bool SetData(VMData? vmData, string folder = "Common", bool checkMoney = true, bool useCounter = true)
    {
        if (vmData is not { Cfg: { } row, Count: var price }) return false;

        bool inShort = useCounter || row.Id == ConfigID.VM_Diamond;
        costText.Alive?.Value = inShort ? UIStringUtils.ExchangeValue(price) : UIStringUtils.ExchangeCostValue(price);
        UIHelper.SetImage(costIcon, row.DisplayKey, folder, asyncMode: false);
        if (!checkMoney) return false;

        resEnough = Check(() => PlayerAssetsMgr.I.GetVMCount(row.Id) >= price, GetOffer(row.Id, price));
        return resEnough;
    }

    /// <summary>True when the price is checked and the player can pay it.</summary>
    public bool SetData(ItemData? itemData, string folder = "NewItem", bool checkEnough = true)
    {
        if (itemData is not { Cfg: { } row, Count: var price }) return false;

        costText.Alive?.Value = $"{price}";
        UIHelper.SetImage(costIcon, row.StandardIcon, folder, asyncMode: false);
        return checkEnough && Check(() => PlayerAssetsMgr.I.GetItemCountByID(row.Id) >= price, GetMore);

        void GetMore()
        {
            HidePanel();
            ItemStoreMgr.I.OpenGetPropPop(row, int.CreateSaturating(price));
        }
    }

    /// <summary>Shows the total price for the given number of purchases.</summary>
    public void SetData(VMData? vmData, int count)
    {
        if (vmData?.Cfg != null) SetData(new VMData(vmData.Cfg.Id, vmData.Count * count));
    }

    /// <summary>Shows the price under a caption.</summary>
    public void SetData(VMData? vMData, string desc)
    {
        SetData(vMData, folder: "Common");
        SetDesc(desc);
    }

    /// <summary>Sets the caption over the price.</summary>
    public void SetDesc(string desc) => descText.Alive?.Value = desc;

    public override void SetBtnClickCallBack(Action<object[]>? clickCallBack, bool isEnable = true, params object[] paramList)
    {
        offer = null;
        base.SetBtnClickCallBack(clickCallBack, isEnable, paramList);
    }

    /// <summary>Whether the player had enough currency at the last check.</summary>
    public bool GetCostEnough() => resEnough;

    public SceneObject? GetIcon() => costIcon.Alive?.SceneObject;

    /// <summary>Closes the popups used for purchases.</summary>
    public static void HidePanel()
    {
        PopupManager.I.ClosePopup<UIMsgPop>();
        PopupManager.I.ClosePopup<UIBuyItemPop>();
        PopupManager.I.ClosePopup<UIBuyGoldPop>();
    }

    public static bool IsVmDataEqual(VMData? d1, VMData? d2) => IsSame((d1?.Cfg?.Id, d1?.Count), (d2?.Cfg?.Id, d2?.Count));

    public static bool IsItemDataEqual(ItemData? d1, ItemData? d2) => IsSame((d1?.Cfg?.Id, d1?.Count), (d2?.Cfg?.Id, d2?.Count));

    /// <summary>Always true, since the price alone may make a click show how to get more.</summary>
    protected override bool AcceptsClicks => true;

    protected override void OnClick()
    {
        if (offer is { } currentOffer && !currentOffer.CanPay())
            currentOffer.GetMore();
        else
            base.OnClick();
    }

    protected override void OnInit()
    {
        costText = FindFirst<Text>("Layout/Text", "Cost");
        costIcon = FindFirst<Image>("Layout/Icon", "Layout/Text/Icon", "Icon", "Cost/Icon");
        descText = GetComponent<Text>("Text");
    }

    static Action? GetOffer(int currency, long price) => currency switch
    {
        ConfigID.VM_Diamond => () => Offer(GameCurrencyEnum.CURRENCY_DIAMOND, price),
        ConfigID.VM_Gold => () => Offer(GameCurrencyEnum.CURRENCY_GOLD, price - PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Gold)),
        ConfigID.VM_Silver => () => FloatTips.FloatKey("Union_Store_No_Money"),
        _ => null,
    };

    static void Offer(GameCurrencyEnum currency, long needed)
    {
        HidePanel();
        ItemStoreMgr.I.OpenGetAssetPop(currency, int.CreateSaturating(needed));
    }

    static bool IsSame((int? Row, long? Count) one, (int? Row, long? Count) other) => one.Row != null && one == other;

    /// <summary>Returns true if the player can pay. The price's colour is updated when the player's assets change.</summary>
    bool Check(Func<bool> canPay, Action? getMore)
    {
        offer = getMore == null ? null : (canPay, getMore);
        ShortageColor.Show(costText, () => !canPay());
        bool enough = canPay();
        if (!enough && getMore != null) SetButtonScale(true);
        return enough;
    }
}
