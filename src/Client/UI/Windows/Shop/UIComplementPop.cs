namespace UI;

/// <summary>Names what the player lacks, and lists the ways to get more. What a way does is up to whoever opened it.</summary>
[Popup("Public/GiftPop/UIComplementPop")]
[OverTab(HERO)]
public sealed partial class UIComplementPop : HistoricPopup
{
    /// <summary>Beyond this many rows the list scrolls, and shows half of the next.</summary>
    const float MostRowsInSight = 4.5f;

    const float RowPitch = 184;

    [PopupField("Root/BG/TitleBar/Title/TitleText")] Text title;
    [PopupField("Root/BG/Banner/Prop/Name")] Text nameText;
    [PopupField("Root/BG/Banner/Prop/Num")] Text countText;
    [PopupField("Root/BG/Banner/Prop/Des")] Text showItemDes;
    [PopupField("Root/BG/Banner/Prop/Item")] CommonItem propItem;
    [PopupField("Root/BG/ScrollView")] ScrollArea scrollView;
    [PopupField("Root/BG/ScrollView/Viewport/Content")] UIGrid itemGrid;

    public override bool PopBackEnabled => true;

    UIComplementPopData? Offer => Data as UIComplementPopData;

    /// <summary>A currency is shown without an amount, so its rows offer no purchase of just what is missing.</summary>
    CommonItem.ItemData? Need => SubjectOf(Offer).Thing is { Typ: AssetType.Vm } currency ? currency : Offer?.needData;

    protected override void OnShown()
    {
        RefreshItemData();
        ShowWays();
    }

    static (string Title, CommonItem.ItemData? Thing) SubjectOf(UIComplementPopData? offer) => offer?.popShowEnum switch
    {
        UIComplementPopEnum.Queue => ("Troop_Add_Title", null),
        UIComplementPopEnum.Coin => ("Quick_Access_Coins", Currency(ConfigID.VM_Gold)),
        UIComplementPopEnum.Silver => ("Union_Coins_Supply_Title", Currency(CfgConst.AllianceCoinId)),
        UIComplementPopEnum.Food => ("Barrack_Conscription_Text_14", Currency(ConfigID.VM_Corn)),
        UIComplementPopEnum.Diamond => ("Quick_Access_Gems", Currency(ConfigID.VM_Diamond)),
        UIComplementPopEnum.Item => ("Quick_Access_Items", offer.needData),
        UIComplementPopEnum.Hero => ("Hero_Supply_Title", Item(8000001)),
        UIComplementPopEnum.HeroEquip => ("Quick_Access_Items", Item(8000002)),
        UIComplementPopEnum.HeroExp => ("Quick_Access_Items", Currency(ConfigID.VM_HeroExp)),
        UIComplementPopEnum.HeroRebornStone => ("Quick_Access_Items", Item(HeroSupply.RebirthStone)),
        UIComplementPopEnum.HeroBagExpand => ("Hero_Backpack_max1", Item(8000003)),
        UIComplementPopEnum.ArenaTicket => ("Arena_Get_Ticket", Item(20010003)),
        _ => ("Quick_Access_Btn1", null),
    };

    static CommonItem.ItemData Currency(int id) => new() { Typ = AssetType.Vm, Id = id };

    static CommonItem.ItemData Item(int id) => new() { Typ = AssetType.Item, Id = id };

    /// <summary>Closes the window as soon as the player has the diamonds for a price, so that he can go back and pay it.</summary>
    [PopupEvent(TEventType.RefreshAssetAck)]
    void OnAssets()
    {
        bool canPay = Offer is { popShowEnum: UIComplementPopEnum.Diamond, needData: { } price }
            && PlayerAssetsMgr.I.HasDiamonds(price.Val);
        if (canPay)
            Close();
        else
            RefreshItemData();
    }

    void RefreshItemData()
    {
        var (titleKey, thing) = SubjectOf(Offer);
        title.Value = LocalizationMgr.Get(titleKey);
        propItem.SceneObject.Parent!.Active = thing != null;
        if (thing == null) return;

        propItem.InitData(thing);
        ShowWords(thing);
        countText.Value = CountOf(thing);

        // Some buttons that cost diamonds bear no price.
        if (Offer is { popShowEnum: UIComplementPopEnum.Diamond, needData: { Val: > 0 } price })
            nameText.Value += $"  {CountOf(price)}";

        bool isCounted = Offer?.popShowEnum == UIComplementPopEnum.Item;
        countText.SceneObject.Active = isCounted;
        showItemDes.SceneObject.Active = !isCounted;
    }

    void ShowWords(CommonItem.ItemData thing)
    {
        var look = RewardLook.Of(thing.Typ, thing.Id);
        var currency = thing.Typ == AssetType.Vm ? CH<CVm>.I(thing.Id) : null;
        nameText.Value = currency == null ? look.Name : LocalizationMgr.Get(currency.ClassName);
        showItemDes.Value = currency == null ? look.Description : LocalizationMgr.Get(currency.ShowName);
    }

    /// <summary>How many the player has, of how many he needs.</summary>
    static string CountOf(CommonItem.ItemData thing)
    {
        long owned = PlayerAssetsMgr.I.GetAssetCountByTypID(thing.Typ, thing.Id);
        string ownedText = owned < thing.Val ? UIHelper.Colored($"{owned}", "bad") : $"{owned}";
        return thing.Val > 0 ? $"{ownedText}/{thing.Val}" : $"{owned}";
    }

    /// <summary>Called anew when a pack has been bought: the next one may hold less.</summary>
    [PopupEvent(TEventType.CommonGiftRefresh)]
    void ShowWays()
    {
        var ways = Offer?.datas ?? [];
        itemGrid.Clear();
        foreach (var way in ways) itemGrid.AddItem<UIComplementPopItem>().InitEnumData(way, Need);

        var list = scrollView.SceneObject.RectTransform;
        list.Size = list.Size with { Y = Math.Min(ways.Count, MostRowsInSight) * RowPitch };
        scrollView.Vertical = ways.Count > MostRowsInSight;
        scrollView.Content.AnchoredPosition = Vector2.Zero;
    }

    /// <summary>Called when an item has been used. One that is used up is no way any more.</summary>
    [PopupEvent(TEventType.UseItemAck)]
    void OnUseItemAck(UseItemAck answer)
    {
        if (!sceneObject.IsActiveInScene) return;

        if (answer.gainedItems is not [])
            PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = answer.gainedItems });
        Offer?.datas.RemoveAll(IsUsedUp);
        ShowWays();
    }

    static bool IsUsedUp(ComplementPopData way) => way is ComplementPopItemCostItemData stock && !stock.costItemList.Exists(IsOwned);

    static bool IsOwned(ItemData item) => PlayerAssetsMgr.I.GetItemCountByID(item.ConfigID) > 0;
}
