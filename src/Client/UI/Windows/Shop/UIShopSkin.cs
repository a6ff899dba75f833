namespace UI;

public sealed class UIShopSkinData : PopupData
{
    public ShopSkinEnum tab = ShopSkinEnum.externalEraSkin;

    /// <summary>The skin to show first; 0 for the one in use.</summary>
    public int subIndex;
}

/// <summary>The looks of the city: the chosen one large above, all others below. A broad page shows both kinds of them at once.</summary>
[Popup("Shop/UIShopSkin")]
public sealed class UIShopSkin : HistoricPopupLayer
{
    const int SkinsInRow = 3;

    static readonly ShopSkinEnum[] tabBars = [ShopSkinEnum.externalEraSkin, ShopSkinEnum.externalEventSkin];

    [PopupField("Root/Top")] UISkinInfoWidget skinInfo;
    [PopupField("Root/ScrollView1")] SkelnLoopListView list;
    [PopupField("Root/ScrollView2")] SkelnLoopListView second;
    [PopupField("Root/Tab/tabs")] SceneObject tabs;
    [PopupField("Root/Titles")] SceneObject titles;
    [PopupField("Root/TopResource")] TopResourceWidget topResource;

    ShopSkinEnum shownTab;
    ShopSkinData? chosen;

    public override bool LFullScreen => true;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Fields").OnClick(() => PopupManager.I.ShowLayer<UnlockSkinByLevel>());
        foreach (var (place, node) in tabs.Children.Index())
        {
            var tab = node.Get<SkelnTab>();
            tab.SetTabClickEvent(() => ShowTab(tabBars[place], 0));
        }
    }

    protected override void OnPreShown()
    {
        topResource.SetData();
        var data = InitData as UIShopSkinData ?? new();
        ShowTab(tabBars.Contains(data.tab) ? data.tab : tabBars[0], data.subIndex);
    }

    protected override void OnHidden() => topResource.Clear();

    void ShowTab(ShopSkinEnum kind, int skinId)
    {
        shownTab = kind;
        List<ShopSkinData> skins = [.. (Columns.IsBroad(sceneObject) ? tabBars : [kind]).SelectMany(ShopSkinMgr.I.GetSkinDatas)];
        chosen = skins.FirstOrDefault(skin => skin.id == skinId)
            ?? skins.FirstOrDefault(skin => skin.IsServerSelectSkin()) ?? skins.FirstOrDefault();
        foreach (var (place, node) in tabs.Children.Index()) node.Get<SkelnTab>().On = tabBars[place] == kind;
        Refresh(fromStart: true);
    }

    void Choose(ShopSkinData skin)
    {
        chosen = skin;
        Refresh(fromStart: false);
    }

    void Refresh(bool fromStart)
    {
        if (chosen != null) ShopSkinMgr.I.See(chosen);
        skinInfo.SetData(chosen);
        ShowDots();
        bool isBroad = Columns.IsBroad(sceneObject);
        second.SceneObject.Active = isBroad;
        Fill(list, isBroad ? tabBars[0] : shownTab, fromStart);
        if (isBroad) Fill(second, tabBars[1], fromStart);
    }

    void Fill(SkelnLoopListView list, ShopSkinEnum kind, bool fromStart)
    {
        var rows = ShopSkinMgr.I.GetSkinDatas(kind).Chunk(SkinsInRow).ToList();
        list.SetRows(rows, root => new SkinRow(root), (row, entry) => row.SetData(entry, chosen, Choose), fromStart);
    }

    [PopupEvent(TEventType.ScreenArranged)]
    [PopupEvent(TEventType.RefreshSkin)]
    void OnSkinChanged() => Refresh(fromStart: false);

    [PopupEvent(TEventType.RefreshSkinRed)]
    void ShowDots()
    {
        foreach (var names in new[] { tabs, titles })
        {
            foreach (var (place, node) in names.Children.Index())
                new RedWidget(node.Child("Red")).SetData(ShopSkinMgr.I.GetRed(tabBars[place]), showCount: false);
        }
    }
}

/// <summary>Three skins side by side.</summary>
sealed class SkinRow(SceneObject root) : UIWidgetBase(root)
{
    readonly List<SkinBoxWidget> cells = [.. root.Children.Select(node => new SkinBoxWidget(node))];

    public void SetData(ShopSkinData[] skins, ShopSkinData? chosen, Action<ShopSkinData> onClick)
    {
        foreach (var (place, cell) in cells.Index())
        {
            cell.SetRootVisible(place < skins.Length);
            if (place < skins.Length)
                cell.SetData(skins[place], skins[place] == chosen, () => onClick(skins[place]));
        }
    }
}

/// <summary>A skin to choose.</summary>
public sealed class SkinBoxWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Icon")] Image icon;
    [PopupField("Text")] Text skinName;
    [PopupField("TopText")] SceneObject timeTag;
    [PopupField("TopText/Text")] TimeUpdateText timeLeft;
    [PopupField("Select")] SceneObject select;
    [PopupField("Gray")] SceneObject cover;
    [PopupField("Green")] SceneObject green;
    [PopupField("Unactivated")] SceneObject locked;
    [PopupField("Red")] RedWidget red;

    public void SetData(ShopSkinData skin, bool isChosen, Action onClick)
    {
        UIHelper.SetImage(icon, skin.GetMinPreview(), "Skin");
        skinName.Value = skin.GetName();
        timeTag.Active = skin.isHas || skin.isLent;
        timeLeft.InitEndTime(skin.invalidTime, defaultText: skin switch
        {
            { isHas: false } => SCommon.Seconds2D(ShopSkinMgr.I.DaysOfLoan(skin.id) * TimeSpan.SecondsPerDay),
            { invalidTime: < 0 } => LocalizationMgr.Get("Have_Skin_Tips"),
            _ => "",
        });
        select.Active = isChosen;
        green.Active = skin.IsServerSelectSkin();
        cover.Active = !green.Active;
        locked.Active = !skin.isHas && !skin.isLent;
        red.SetData(skin.isNew);
        rootObj.OnClick(onClick);
    }

    protected override void OnInit() => timeLeft.Format = left => SCommon.SkinSeconds2DHMS(left / 1000);
}

/// <summary>A skin with all that it brings, and the button to use it or to get it.</summary>
public sealed class UISkinInfoWidget(SceneObject root) : UIWidgetBase(root)
{
    static readonly string[] plates = ["BG_Green", "BG_Blue", "BG_Purple", "BG_Orange"];

    [PopupField("CastleImg")] Image scenery;
    [PopupField("CastleImg/Icon")] Image castle;
    [PopupField("Desc/Title")] SceneObject title;
    [PopupField("Desc/Title/Text")] Text skinName;
    [PopupField("Desc/Content/property1")] SceneObject owned;
    [PopupField("Desc/Content/property2")] SceneObject used;
    [PopupField("Button")] BtnDescWidget button;

    public void SetData(ShopSkinData? skin)
    {
        if (skin == null) return;

        UIHelper.SetImage(scenery, skin.GetMaxPreview(), "Skin");
        UIHelper.SetImage(castle, skin.GetMaxCityPreview(), "Skin");
        skinName.Value = skin.GetName();
        foreach (var (place, plate) in plates.Index())
            title.Child(plate).Active = place + 1 == skin.cfg?.TittleColour;
        ShowGains(owned, "Title1", "Skin_own_buff_desc", skin.GetOwnAttrs(), firstLine: 1);
        ShowGains(used, "Title2", "Skin_use_buff_desc", skin.GetUseAttrs(), firstLine: 4);

        button.SetRootVisible(!skin.IsServerSelectSkin());
        if (!skin.isHas && !skin.isLent && skin.GetSkinGift() is { } pack)
            button.SetPrice(pack, skin.GetBtnDesc());
        else
            button.SetData(skin.GetBtnDesc());
        button.SetRedData(false);
        button.SetBtnClickCallBack(() => Use(skin), unless: () => skin.isHas || skin.isLent ? null : skin.WhyNotSold);
    }

    /// <summary>Fills a block of a title and three lines, and hides it when there is nothing to tell.</summary>
    internal static void ShowGains(SceneObject block, string titleNode, string key, List<string> gains, int firstLine)
    {
        const int lines = 3;
        block.Active = gains is not [];
        block.Get<Text>($"{titleNode}/Text").Value = LocalizationMgr.Get(key);
        for (int i = 0; i < lines; i++)
        {
            var line = block.Child($"Text{firstLine + i}");
            line.Active = i < gains.Count;
            line.Get<Text>("Text").Value = gains.ElementAtOrDefault(i) ?? "";
        }
    }

    static void Use(ShopSkinData skin)
    {
        if (skin.isHas)
        {
            ShopSkinMgr.I.ChangeSkinReq(skin);
            return;
        }
        if (ShopSkinMgr.I.FindLoan(skin.id) is { } item)
        {
            ShopSkinMgr.I.Borrow(item);
            return;
        }

        switch (skin.GetSkinGetType())
        {
            case eSkinGetType.GiftBuy:
                GiftMgr.I.Buy(skin.GetSkinGift()!);
                break;

            case eSkinGetType.Event:
                ActivityMgr.ShowOrSayClosed(skin.cfg!.GetParam);
                break;

            case eSkinGetType.LevelUnlock:
                TaskUtils.ShowChapter();
                break;

            case eSkinGetType.EraUnlock:
                TaskUtils.JumpToEra(UIEra.eEraWidgetType.Era);
                break;

            case eSkinGetType.Arena:
                HeroGameData.ShowSeasonPrizes();
                break;

            case eSkinGetType.MonthCard:
                ShopMgr.I.OpenGiftPanel(ShopTabEnum.MonthCard);
                break;

            default:
                FloatTips.FloatKey("Skin_manage_tips_03");
                break;
        }
    }
}
