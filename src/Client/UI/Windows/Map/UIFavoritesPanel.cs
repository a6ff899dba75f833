namespace UI;

/// <summary>
/// The player's bookmarked locations on the map, all of them or by type. Each can be visited, shared with the alliance or deleted.
/// </summary>
[Popup("Map/UICollectList")]
public sealed class UIFavoritesPanel() : ListPopup<CoordsFav>("Root/BattleReport", "Root/Empty")
{
    [PopupField("Root/Tab")] SkelnTabGroup tabs;

    CoordsType curSelectType;
    float lastDeletion;

    public override bool PopBackEnabled => true;

    protected override IReadOnlyList<CoordsFav> Entries
    {
        get
        {
            bool showsAll = curSelectType == CoordsTypeNone;
            return [.. LFavorites.I.All.Where(place => showsAll || place.typ == curSelectType).OrderBy(place => place.id)];
        }
    }

    public static void Show() => PopupManager.I.ShowPanel<UIFavoritesPanel>();

    protected override void OnLoad()
    {
        foreach (var (place, tab) in tabs.SceneObject.AllBelow<SkelnTab>(inactive: true).Index())
            tab.AddTabClickEvent(() => Select((CoordsType)place));
    }

    protected override void OnPreShown()
    {
        curSelectType = CoordsTypeNone;
        tabs.TurnTabOn(tabs.SceneObject.AllBelow<SkelnTab>(inactive: true).First());
        base.OnPreShown();
    }

    protected override void Ask() => LFavorites.I.ReqCoordsFavorites();

    protected override void Fill(SceneObject row, CoordsFav place, int number) => row.Get<UIFavoritesItem>().Init(
        $"({place.coord.X},{place.coord.Z})", place.desc, place.typ, () => Delete(place), () => Share(place), () => Go(place));

    [PopupEvent(TEventType.CoordsFavoritesAck)]
    [PopupEvent(TEventType.CoordsFavoritesMarkAck)]
    void OnFavoritesChanged() => ShowEntries();

    [PopupEvent(TEventType.CoordsFavoritesDelAck)]
    void OnCoordsFavoritesDelAck(CoordsFavoritesDelAck answer)
    {
        ShowEntries();
        if (answer.err == ErrCodeSuccess) FloatTips.FloatKey("Coordinate_Record_Delete");
    }

    void Select(CoordsType type)
    {
        curSelectType = type;
        ShowEntries(fromStart: true);
    }

    /// <summary>Deletes a location. Ignores the second click of a double click, since the next location moves up.</summary>
    void Delete(CoordsFav place)
    {
        if (UIHelper.CheckClick(ref lastDeletion)) LFavorites.I.ReqCoordsFavoritesDel(place.id);
    }

    static void Share(CoordsFav place)
    {
        const string name = "Coordinate_Record_Saved";
        UIChatHelper.ShareCoordinateToAllianceChannel(
            name, level: 0, ShareDataTypeEnum.FavoritesPos, LocalizationMgr.Get(name), place.coord.X, place.coord.Z);
    }

    static void Go(CoordsFav place) => MainTabs.GoToPosition(place.coord.X, place.coord.Z, leaving: PopupManager.I.ClearAllDeepUI);
}

/// <summary>A bookmarked location in the list, with its template references.</summary>
public sealed class UIFavoritesItem : Component
{
    /// <summary>One icon per type of location, in the order of the types.</summary>
    public List<SceneObject> coordsTypeIcons = [];

    public Text descTxt, posTxt;
    public SceneObject delBtn, shareBtn, goBtn;

    public void Init(string pos, string desc, CoordsType type, Action delClick, Action shareClick, Action goClick)
    {
        posTxt.Value = pos;
        descTxt.Value = UIHelper.PlainName(desc);
        foreach (var (place, icon) in coordsTypeIcons.Index()) icon.Active = place + 1 == (int)type;

        delBtn.OnClick(delClick);
        shareBtn.OnClick(shareClick, unless: () => LPlayer.I.IsPlayerInUnion() ? null : "UNION_not_joined_union");
        goBtn.OnClick(goClick);
        posTxt.SceneObject.OnClick(goClick);
    }
}
