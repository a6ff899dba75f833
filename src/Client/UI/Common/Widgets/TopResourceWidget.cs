using static Logic.GameCurrencyEnum;

namespace UI;

/// <summary>
/// The player's gold and diamonds at the top of a window. Kept up to date from when it is shown until it is cleared.
/// </summary>
public class TopResourceWidget(SceneObject? root) : UIWidgetBase(root)
{
    /// <summary>All widgets that are being kept up to date, the latest last.</summary>
    static readonly List<TopResourceWidget> activeWidgets = [];

    [PopupField("FlyRoot", mandatory: false)] SceneObject? flyRoot;
    [PopupField("FlyRoot/ui_baoxiang_jinbi", mandatory: false)] SceneObject? flyCoinObj;
    [PopupField("FlyRoot/ui_baoxiang_zuanshi_loop", mandatory: false)] SceneObject? flyDiamondObj;

    BtnCostWidget? coinWidget, diamondWidget;
    Action? jumpCoinCallBack, jumpDiamondCallBack;

    /// <summary>
    /// Returns the icon on the visible counter for that currency, or on the last one shown if there are several. Null if there is none. On
    /// a wide screen, some templates hide their counters by scaling them to 0.
    /// </summary>
    public static Transform? FindVisibleIcon(int currency)
    {
        if (CounterOf(currency) is not { } type) return null;

        return activeWidgets.Select(widget => widget.GetFlyEndPos(type)).LastOrDefault(IsIconVisible);

        static bool IsIconVisible(Transform? icon) => icon.Alive is { WorldScale.X: > 0 } shown && shown.SceneObject.IsActiveInScene;
    }

    /// <summary>Returns null for currencies without a counter. Only gold and diamonds have one.</summary>
    internal static GameCurrencyEnum? CounterOf(int currency) => currency switch
    {
        ConfigID.VM_Gold => CURRENCY_GOLD,
        ConfigID.VM_Diamond => CURRENCY_DIAMOND,
        _ => null,
    };

    public override bool SetData()
    {
        SetData(null);
        return true;
    }

    /// <summary>Null shows the player's own amount. Any other amount stays until the player's assets change.</summary>
    public void SetData(VMData? coinData, VMData? diamondData = null)
    {
        OnShow();
        Show(coinData, diamondData);
    }

    public override void OnShow()
    {
        Clear();
        activeWidgets.Add(this);
        ToastPlacement.AlwaysClear.Add(rootObj);
        EventMgr.RegisterEvent(TEventType.RefreshAssetAck, () => Show(null, null), this);
    }

    public override void Clear()
    {
        activeWidgets.Remove(this);
        ToastPlacement.AlwaysClear.Remove(rootObj);
        EventMgr.UnregisterEvent(TEventType.RefreshAssetAck, this);
    }

    /// <summary>Sets what a click on a counter does before it shows how to get more.</summary>
    public void SetJumpCallBack(Action? coinCallBack, Action? diamondCallBack)
    {
        jumpCoinCallBack = coinCallBack;
        jumpDiamondCallBack = diamondCallBack;
    }

    public void OverrideClickDiamond(Action<object[]>? clickDiamondAddNew, bool isUseOldAction = false) =>
        diamondWidget?.SetBtnClickCallBack(args =>
        {
            clickDiamondAddNew?.Invoke(args);
            if (isUseOldAction) GetMore(CURRENCY_DIAMOND);
        });

    public SceneObject? GetFlyObj(GameCurrencyEnum type) => type == CURRENCY_GOLD ? flyCoinObj : flyDiamondObj;

    public Transform? GetFlyEndPos(GameCurrencyEnum type)
    {
        var counter = type == CURRENCY_GOLD ? coinWidget : diamondWidget;
        return counter?.GetIcon().Alive?.Transform;
    }

    public Transform? GetFlyRoot() => flyRoot.Alive?.Transform;

    protected override void OnInit()
    {
        coinWidget = Counter("Coin", CURRENCY_GOLD);
        diamondWidget = Counter("Diamond", CURRENCY_DIAMOND);
        flyCoinObj.Alive?.Active = false;
        flyDiamondObj.Alive?.Active = false;
    }

    static VMData Owned(int id) => new(id, PlayerAssetsMgr.I.GetVMCount(id));

    BtnCostWidget Counter(string path, GameCurrencyEnum currency)
    {
        var counter = new BtnCostWidget(GetChild(path));
        counter.SetBtnClickCallBack(() => GetMore(currency));
        return counter;
    }

    void Show(VMData? gold, VMData? diamonds)
    {
        coinWidget?.SetData(gold ?? Owned(ConfigID.VM_Gold), checkMoney: false);
        diamondWidget?.SetData(diamonds ?? Owned(ConfigID.VM_Diamond), checkMoney: false);
    }

    void GetMore(GameCurrencyEnum currency)
    {
        var jump = currency == CURRENCY_GOLD ? jumpCoinCallBack : jumpDiamondCallBack;
        jump?.Invoke();
        ItemStoreMgr.I.OpenGetAssetPop(currency);
    }
}
