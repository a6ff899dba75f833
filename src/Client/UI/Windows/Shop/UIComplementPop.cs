namespace UI;

/// <summary>Shows what the player is missing, and lists ways to get more. The caller defines what each way does.</summary>
[Popup("Public/GiftPop/UIComplementPop")]
[OverTab(HERO)]
public sealed partial class UIComplementPop : HistoricPopup
{
    /// <summary>Number of rows that are visible without scrolling. The half row hints that there are more.</summary>
    const float MaxVisibleRows = 4.5f;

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

    /// <summary>The missing item. For a currency, the amount is left out, so the rows don't offer to buy exactly what is missing.</summary>
    CommonItem.ItemData? Need => SubjectOf(Offer).Thing is { Typ: AssetType.Vm } currency ? currency : Offer?.needData;

    protected override void OnShown()
    {
        RefreshItemData();
        ShowOptions();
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

    /// <summary>Closes the window as soon as the player has enough diamonds, so that they can go back and pay.</summary>
    [PopupEvent(TEventType.RefreshAssetAck)]
    void OnAssetsChanged()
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
        var (titleKey, item) = SubjectOf(Offer);
        title.Value = LocalizationMgr.Get(titleKey);
        propItem.SceneObject.Parent!.Active = item != null;
        if (item == null) return;

        propItem.InitData(item);
        ShowWords(item);
        countText.Value = CountOf(item);

        // The amount is unknown if the window was opened by a button without a price.
        if (Offer is { popShowEnum: UIComplementPopEnum.Diamond, needData: { Val: > 0 } price })
            nameText.Value += $"  {CountOf(price)}";

        bool isCounted = Offer?.popShowEnum == UIComplementPopEnum.Item;
        countText.SceneObject.Active = isCounted;
        showItemDes.SceneObject.Active = !isCounted;
    }

    void ShowWords(CommonItem.ItemData item)
    {
        var look = RewardLook.Of(item.Typ, item.Id);
        var currency = item.Typ == AssetType.Vm ? CH<CVm>.I(item.Id) : null;
        nameText.Value = currency == null ? look.Name : LocalizationMgr.Get(currency.ClassName);
        showItemDes.Value = currency == null ? look.Description : LocalizationMgr.Get(currency.ShowName);
    }

    /// <summary>Text with the player's amount and the required one.</summary>
    static string CountOf(CommonItem.ItemData item)
    {
        long owned = PlayerAssetsMgr.I.GetAssetCountByTypID(item.Typ, item.Id);
        string ownedText = owned < item.Val ? UIHelper.Colored($"{owned}", "bad") : $"{owned}";
        return item.Val > 0 ? $"{ownedText}/{item.Val}" : $"{owned}";
    }

    /// <summary>Lists the ways. Called again when packs may have changed.</summary>
    [PopupEvent(TEventType.CommonGiftRefresh)]
    void ShowOptions()
    {
        var ways = Offer?.datas ?? [];
        itemGrid.Clear();
        foreach (var way in ways) itemGrid.AddItem<UIComplementPopItem>().InitEnumData(way, Need);

        var list = scrollView.SceneObject.RectTransform;
        list.Size = list.Size with { Y = Math.Min(ways.Count, MaxVisibleRows) * RowPitch };
        scrollView.Vertical = ways.Count > MaxVisibleRows;
        scrollView.Content.AnchoredPosition = Vector2.Zero;
    }

    /// <summary>Called when an item has been used. Removes its row if none are left.</summary>
    [PopupEvent(TEventType.UseItemAck)]
    void OnUseItemAck(UseItemAck answer)
    {
        if (!sceneObject.IsActiveInScene) return;

        if (answer.gainedItems is not [])
            PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = answer.gainedItems });
        Offer?.datas.RemoveAll(IsUsedUp);
        ShowOptions();
    }

    static bool IsUsedUp(ComplementPopData way) => way is ComplementPopItemCostItemData stock && !stock.costItemList.Exists(IsOwned);

    static bool IsOwned(ItemData item) => PlayerAssetsMgr.I.GetItemCountByID(item.ConfigID) > 0;
}
