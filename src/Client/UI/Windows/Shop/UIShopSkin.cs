namespace UI;

public sealed class UIShopSkinData : PopupData
{
    public ShopSkinEnum tab = ShopSkinEnum.externalEraSkin;

    /// <summary>Id of the skin to show first; 0 for the one in use or, if that isn't listed, the first.</summary>
    public int subIndex;
}

/// <summary>The city's skins, with an enlarged view of the selected one. A wide page shows both kinds at once.</summary>
[Popup("Shop/UIShopSkin")]
public sealed class UIShopSkin : HistoricPopupLayer
{
    const int SkinsPerRow = 3;

    static readonly ShopSkinEnum[] tabBars = [ShopSkinEnum.externalEraSkin, ShopSkinEnum.externalEventSkin];

    [PopupField("Root/Top")] UISkinInfoWidget skinInfo;
    [PopupField("Root/ScrollView1")] SkelnLoopListView list;

    /// <summary>List for the second kind of skins, on a wide page.</summary>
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
        ShopSkinEnum[] shownKinds = Columns.IsBroad(sceneObject) ? tabBars : [kind];
        var skins = shownKinds.SelectMany(ShopSkinMgr.I.GetSkinDatas).ToList();
        chosen = skins.FirstOrDefault(skin => skin.id == skinId)
            ?? skins.FirstOrDefault(skin => skin.IsServerSelectSkin())
            ?? skins.FirstOrDefault();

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
        if (chosen != null) ShopSkinMgr.I.MarkSeen(chosen);
        skinInfo.SetData(chosen);
        ShowDots();
        bool isBroad = Columns.IsBroad(sceneObject);
        second.SceneObject.Active = isBroad;
        Fill(list, isBroad ? tabBars[0] : shownTab, fromStart);
        if (isBroad) Fill(second, tabBars[1], fromStart);
    }

    void Fill(SkelnLoopListView view, ShopSkinEnum kind, bool fromStart)
    {
        var rows = ShopSkinMgr.I.GetSkinDatas(kind).Chunk(SkinsPerRow).ToList();
        view.SetRows(rows, root => new SkinRow(root), (row, entry) => row.SetData(entry, chosen, Choose), fromStart);
    }

    [PopupEvent(TEventType.ScreenLayoutChanged)]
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
        UIHelper.FillSlots(cells, skins, (cell, skin) => cell.SetData(skin, skin == chosen, () => onClick(skin)));
    }
}

/// <summary>A skin in the list.</summary>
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
        timeTag.Active = skin.IsUsable;
        timeLeft.InitEndTime(skin.invalidTime, defaultText: DurationTextOf(skin));

        select.Active = isChosen;
        green.Active = skin.IsServerSelectSkin();
        cover.Active = !green.Active;
        locked.Active = !skin.IsUsable;
        red.SetData(skin.isNew);
        rootObj.OnClick(onClick);
    }

    protected override void OnInit() => timeLeft.Format = left => SCommon.SkinSeconds2DHMS(left / 1000);

    /// <summary>Text for a skin without a countdown: how long it can be borrowed, or that the player owns it permanently.</summary>
    static string DurationTextOf(ShopSkinData skin) => skin switch
    {
        { isHas: false } => SCommon.Seconds2D(ShopSkinMgr.I.LoanDaysOf(skin.id) * TimeSpan.SecondsPerDay),
        { invalidTime: < 0 } => LocalizationMgr.Get("Have_Skin_Tips"),
        _ => "",
    };
}
