namespace UI;

/// <summary>
/// A cell that shows a reward, or the owned and required amounts. If the player has too few, a click shows how to get more.
/// </summary>
public class CommonItem : UIGridItem
{
    public Image? bg, icon;
    public Text? num;
    public SceneObject? addGo;

    public bool vmUseFramelessIcon;

    /// <summary>Whether a click explains what the item is.</summary>
    public bool showTip = true;

    /// <summary>Whether the picture may be loaded asynchronously.</summary>
    public bool @async = true;

    /// <summary>If false, the item is shown as a plain reward.</summary>
    public bool showAdd = true;

    /// <summary>The monsters that drop the item, as an index in the map's search.</summary>
    public int SearchEnmyIndex;

    long owned;

    public ItemData? mData { get; private set; }

    public override void InitData(object? data) => InitData(data as ItemData, null, null);

    /// <summary>Shows an item or currency. The map and the list can replace the amounts that the player has.</summary>
    public void InitData(ItemData? data, IReadOnlyDictionary<int, Logic.ItemData>? itemMap, IEnumerable<Asset>? vmAsset)
    {
        mData = data;
        owned = data?.Typ switch
        {
            AssetType.Item => itemMap?.GetValueOrDefault(data.Id)?.Count ?? PlayerAssetsMgr.I.GetItemCountByID(data.Id),
            AssetType.Vm when vmAsset != null => vmAsset.FirstOrDefault(asset => asset.ID == data.Id)?.val ?? 0,
            AssetType.Vm => PlayerAssetsMgr.I.GetVMCount(data.Id),
            _ => 0,
        };
        RefreshData(showAdd, refreshIcon: true);
    }

    /// <param name="isNeeded">Whether to show the owned and required amounts instead of a plain reward.</param>
    public void RefreshData(bool isNeeded, bool refreshIcon = true)
    {
        if (mData?.HasData() != true) return;

        var look = RewardLook.Of(mData.Typ, mData.Id);
        if (refreshIcon) ShowPictures(mData, look);
        SetFrameEffect(look.Glows, look.Quality);

        bool isCost = isNeeded && mData.Typ is AssetType.Item or AssetType.Vm;
        addGo.Alive?.Active = isCost && owned < mData.Val;
        num.Alive?.Value = isCost ? CostText(mData.Val) : RewardText(mData.Val);
    }

    public void SetFrameEffect(bool isEffectShow, int quality) => UIHelper.SetItemEffect(SceneObject, isEffectShow, quality);

    public void ShowTip()
    {
        if (showTip && mData?.HasData() == true) RewardLook.Of(mData.Typ, mData.Id).ShowTip(Transform);
    }

    /// <summary>Shows how to get more.</summary>
    public virtual void AddRes()
    {
        switch (mData?.Typ)
        {
            case AssetType.Item when CH<CItem>.I(mData.Id) is { } item:
                ItemStoreMgr.I.OpenGetPropPop(item, mData.Val, SearchEnmyIndex);
                break;
            case AssetType.Vm when CH<CVm>.I(mData.Id) != null:
                bool isSupplied = CheckNeedResoucrPop(mData);
                int price = mData.Id == ConfigID.VM_Diamond ? mData.Val : 0;
                if (!isSupplied) ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND, price);
                break;
        }
    }

    /// <summary>For gold, food, wood and crystal, opens the supply dialog and returns true.</summary>
    public bool CheckNeedResoucrPop(ItemData record) => PlayerAssetsMgr.I.CheckNeedResoucrPop(record);

    /// <summary>Makes the reward fly to where it is kept, if the main screen is visible.</summary>
    public virtual void Fly()
    {
        if (UIMainPopup.I?.IsShow != true || mData == null || icon == null) return;

        var window = WndMgr.GetProxy<UIObjectFly>();
        switch (mData.Typ)
        {
            case AssetType.Item: window?.FlyItemEffect(new(mData.Id, mData.Val), icon.Transform); break;
            case AssetType.Vm: window?.FlyCurrency(mData.Id, mData.Val, icon.Transform); break;
            case AssetType.DragonExp: FlyToDragon(icon.SceneObject, mData.Val); break;
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        SceneObject.AddListener(EventTriggerType.Click, (_, _) => OnClick());
        addGo.OnClick(AddRes);
    }

    void OnClick()
    {
        if (showAdd && addGo.Alive?.Active == true)
            AddRes();
        else
            ShowTip();
    }

    string CostText(int needed)
    {
        string stock = UIHelper.Colored(ResourceUtils.GetResourceShowStr(owned), owned < needed ? "bad" : "good");
        return $"{stock}/{ResourceUtils.GetResourceShowStr(needed)}";
    }

    static string RewardText(int amount) => (amount < 1 ? "" : "X") + ResourceUtils.GetResourceShowStr(amount);

    void ShowPictures(ItemData data, RewardLook look)
    {
        if (vmUseFramelessIcon && data.Typ == AssetType.Vm && CH<CVm>.I(data.Id) is { } currency)
            look = look with { Icon = currency.FramelessIcon };
        look.ShowFrame(bg);
        look.ShowIcon(icon, @async);
        if (SceneObject.FindChild("Time") is not { } tag) return;

        tag.Active = look.Tag != "";
        tag.Get<Text>("Text").Value = look.Tag;
    }

    void FlyToDragon(SceneObject model, int amount)
    {
        if (UIDailyTask.DragonLevelPosition is not { } place) return;

        var flight = new UICommonFlyData
        {
            startpos = UIHelper.CenterOf(Transform),
            endpos = place,
            template = model,
            num = amount,
        };
        WndMgr.Show<UICommonFly>(flight);
    }

    public sealed class ItemData(string typ, int id, int val)
    {
        /// <summary>The type of a reward, for example "item", "vm" or "dragonexp".</summary>
        public string Typ = typ;
        public int Id = id, Val = val;

        public ItemData() : this("", 0, 0) { }
        public ItemData(TypIDVal record) : this(record.typ, record.ID, int.CreateSaturating(record.val)) { }
        public ItemData(CValTypId_isi cell) : this(cell.Typ, cell.Id, cell.Val) { }
        public ItemData(CTypNumId_sii cell) : this(cell.Typ, cell.Id, cell.Num) { }
        public ItemData(ItemData other) : this(other.Typ, other.Id, other.Val) { }

        public bool HasData() => Typ != "";
    }
}
