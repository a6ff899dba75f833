namespace UI;

/// <summary>Template references of the window.</summary>
public sealed class UIEraGift_Obj : Component
{
    public SceneObject BtnClose, BtnAIHelper, TopRes;
    public SceneObject BtnLeft, BtnRight, TabLayout;
    public SceneObject GoContent;
    public ScrollArea TopBarTab;
    public SkelnTabGroup TopTabGroup;
}

/// <summary>Template references to an era tab's name, for the selected and the unselected state.</summary>
public sealed class UIEraGift_TopLabObj : Component
{
    public Text TitleOn, TitleOff;
}

/// <summary>Template references of a pack.</summary>
public sealed class UIEraGift_WidgetObj : Component
{
    public Text Text_GiftName, Text_BuyLimit;
    public SceneObject RewardRoot;
    public SceneObject Btn_Left, Btn_Right;

    public SceneObject Btn_Buy, DiscountRoot;
    public Text Text_PrizeNow, Text_PrizeBefore, DiscountText;
}

/// <summary>Packs for each era. An era has a tab as long as some of its packs are left.</summary>
[Popup("EraGift/UI_age_shop")]
public sealed class UIEraGift : HistoricPopupLayer
{
    [PopupField("")] UIEraGift_Obj widget;
    [PopupField("Root/TopResource")] TopResourceWidget topResBar;

    readonly Dictionary<(string Look, int Place), EraGift_GiftWidget> giftWidgetDic = [];
    int eraIndex, giftIndex;

    public override bool LFullScreen => true;

    static List<EraInfo.GiftCanBuy> Offers => TaskGameData.I.EraTaskData?.GetEraGiftCanBuy() ?? [];

    public void ShowLeftGift() => FreshGift(giftIndex - 1);

    public void ShowRightGift() => FreshGift(giftIndex + 1);

    protected override void OnLoad()
    {
        widget.BtnClose.OnClick(() => Close());
        widget.BtnLeft.OnEachClick(() => SelectEra(eraIndex - 1));
        widget.BtnRight.OnEachClick(() => SelectEra(eraIndex + 1));
        widget.GoContent.OnSwipe(step => !Columns.IsBroad(sceneObject) && FreshGift(giftIndex + step));
        widget.BtnAIHelper.Active = AIhelpService.Instance.IsOpen;
        widget.BtnAIHelper.OnClick(() => AIhelpService.Instance.ShowFAQs());
    }

    protected override void OnPreShown()
    {
        topResBar.SetData();
        SetAIHelperTip();
        ShowLatestEra();
    }

    protected override void OnHidden() => topResBar.Clear();

    protected override void OnDestroyed()
    {
        foreach (var pack in giftWidgetDic.Values) pack.Destroy();
    }

    [PopupEvent(TEventType.EraBuyGiftNtf)]
    void ShowLatestEra()
    {
        var offers = Offers;
        if (offers is [])
        {
            Close();
            return;
        }

        UIHelper.FillList(widget.TabLayout, offers.Count, (node, index) => ShowTab(node, index, offers[index].EraID));
        SelectEra(offers.Count - 1);
    }

    void ShowTab(SceneObject node, int index, int era)
    {
        string name = LocalizationMgr.Get(CH<CChapterReward>.I(era)?.ChapterName) ?? "";
        var labels = node.Get<UIEraGift_TopLabObj>();
        labels.TitleOn.Value = name;
        labels.TitleOff.Value = name;
        node.Get<SkelnTab>().SetTabClickEvent(() =>
        {
            if (index != eraIndex) SelectEra(index);
        });
    }

    /// <summary>Shows the number of unread answers from customer support.</summary>
    [PopupEvent(TEventType.AIHelpTip)]
    void SetAIHelperTip()
    {
        int answers = AIhelpService.Instance.UnReadMessageCount;
        var dot = widget.BtnAIHelper.Child("Tip");
        dot.Active = answers > 0;
        dot.Get<Text>("Text").Value = $"{answers}";
    }

    void SelectEra(int index)
    {
        if (index < 0 || index >= Offers.Count) return;

        eraIndex = index;
        foreach (var (place, tab) in widget.TabLayout.Children.Index())
            tab.Get<SkelnTab>().On = place == index;
        widget.BtnLeft.Active = index > 0;
        widget.BtnRight.Active = index < Offers.Count - 1;
        ScrollToTab(widget.TabLayout.Children[index].Get<SkelnTab>());
        FreshGift(0);
    }

    void ScrollToTab(SkelnTab tab)
    {
        var strip = widget.TopBarTab;
        strip.Content.LayoutNow();
        float place = UIHelper.GetTargetLabHorPos(tab, strip, widget.TabLayout.Get<LayoutGroup>());
        strip.Normalized = strip.Normalized with { X = place };
    }

    /// <summary>Shows one of the era's packs, or all of them on a wide page. Returns false if there is no pack at that index.</summary>
    bool FreshGift(int index)
    {
        var packs = Offers[eraIndex].GiftBGInfo;
        if (index < 0 || index >= packs.Count) return false;

        giftIndex = index;
        foreach (var other in giftWidgetDic.Values) other.SetRootVisible(false);
        if (Columns.IsBroad(sceneObject))
        {
            foreach (var (place, pack) in packs.Index())
                GetGiftWidget(pack.BG, place).InitGiftView(pack, nowIndex: 0, maxCount: 1);
        }
        else
        {
            GetGiftWidget(packs[index].BG, 0).InitGiftView(packs[index], index, packs.Count);
        }

        return true;
    }

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnScreenLayoutChanged() => FreshGift(giftIndex);

    /// <summary>Returns the widget for a pack's design, each of which has its own template.</summary>
    EraGift_GiftWidget GetGiftWidget(string bg, int place)
    {
        if (giftWidgetDic.TryGetValue((bg, place), out var existing)) return existing;

        var root = ResourceMgr.LoadSceneObject(ResourceDict.UIWndQ5R8($"EraGift/{bg}"))!;
        root.SetParent(widget.GoContent, keepPlace: false);

        var created = new EraGift_GiftWidget(root, this);
        giftWidgetDic[(bg, place)] = created;
        return created;
    }
}

/// <summary>A pack of an era.</summary>
public sealed class EraGift_GiftWidget(SceneObject root, UIEraGift panel) : UIWidgetBase(root)
{
    const string NoOriginalPrice = "0";

    public void InitGiftView(EraInfo.GiftBG data, int nowIndex, int maxCount)
    {
        if (GiftGameData.I.GetPeriodGiftData(data.ID) is not { } gift)
        {
            SetRootVisible(false);
            return;
        }

        SetRootVisible(true);
        var obj = rootObj.Get<UIEraGift_WidgetObj>();
        obj.Btn_Left.Active = nowIndex > 0;
        obj.Btn_Left.OnEachClick(panel.ShowLeftGift);
        obj.Btn_Right.Active = nowIndex < maxCount - 1;
        obj.Btn_Right.OnEachClick(panel.ShowRightGift);

        obj.Text_GiftName.Value = LocalizationMgr.Get(data.Title);
        var rewards = gift.GetReward(includeFirst: true);
        UIHelper.FillList(obj.RewardRoot, rewards, (cell, reward) => UIItemNewUtils.SetData(cell, reward));
        ShowOffer(obj, data, gift);
    }

    static void ShowOffer(UIEraGift_WidgetObj obj, EraInfo.GiftBG data, GiftItemData gift)
    {
        obj.Text_BuyLimit.Value = LocalizationMgr.Format("Shop_DailyLimited_desc_02", gift.GetBuyLimit() - gift.GetBuyCount());
        obj.DiscountRoot.Active = gift.RewardRoi > 0;
        obj.DiscountText.Value = gift.GetPercentDesc();

        ShortageColor.ShowPrice(obj.Text_PrizeNow, gift);
        obj.Text_PrizeBefore.SceneObject.Active = data.OriPriceID != NoOriginalPrice;
        obj.Text_PrizeBefore.Value = GiftItemData.PriceOf(data.OriPriceID);
        obj.Btn_Buy.OnClick(() => GiftMgr.I.Buy(gift));
    }
}
