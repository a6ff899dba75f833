namespace UI;

public sealed class UIFavoritesTipsData : PopupData
{
    /// <summary>Coordinates in whole map units.</summary>
    public int x, z;

    /// <summary>The proposed name.</summary>
    public string desc = "";
}

/// <summary>Bookmarks a location on the map with a name and a type.</summary>
[Popup("Map/UICollectTips")]
public sealed class UIFavoritesTipsPanel : BasePopup
{
    [PopupField("Root/Desc")] Text place;
    [PopupField("Root/Input")] InputField input;
    [PopupField("Root/Button")] SceneObject saveButton;
    [PopupField("Root/Tab")] SkelnTabGroup tabs;

    CoordsType curSelectType;

    public override bool PopBackEnabled => true;

    UIFavoritesTipsData Request => (UIFavoritesTipsData)Data!;

    public static void Show(int x, int z, string desc) =>
        PopupManager.I.ShowPanel<UIFavoritesTipsPanel>(new UIFavoritesTipsData { x = x, z = z, desc = desc });

    protected override void OnStart()
    {
        saveButton.OnClick(OnConfirmClick);
        input.Limit = MetaConfig.CoordinateRecordsWordNum;

        // The tabs are in the order of the types, which start at 1.
        foreach (var (index, tab) in tabs.SceneObject.AllBelow<SkelnTab>(inactive: true).Index())
            tab.AddTabClickEvent(() => curSelectType = (CoordsType)(index + 1));
    }

    protected override void OnDataReady()
    {
        curSelectType = CoordsTypeSpecial;
        tabs.TurnTabOn(tabs.SceneObject.AllBelow<SkelnTab>(inactive: true).First());
        input.Value = Request.desc;
        place.Value = LocalizationMgr.Format("Share_chatdes_2", $"X:{Request.x} Y:{Request.z}");
    }

    void OnConfirmClick()
    {
        var request = Request;
        LFavorites.I.ReqCoordsFavoritesMark(request.x, request.z, input.Value, curSelectType, onSaved: () =>
        {
            FloatTips.FloatKey("Coordinate_Record_Success");

            // The player may already be bookmarking another location.
            if (Data == request) Close();
        });
    }
}
