using Skeln.Map;

namespace UI;

public sealed class UIMapPopupArgs : UIData
{
    /// <summary>World position of the spot.</summary>
    public Vector3 position;
}

/// <summary>Actions for an empty spot on the map: march there, share it with the alliance, move the city there, or bookmark it.</summary>
[OverTab(WORLD, ClosesOn = CloseTriggers.TabCovered | CloseTriggers.TabClicked)]
public sealed class UIMapPopup : SpecialSortingUI
{
    const string Ring = "Assets/q5/Res/Effect/template/Selected_ring.template";
    const string Unnamed = "Coordinate_Record_Empty";

    [PopupField("Root")] RectTransform rootNode;

    [PopupField("Root/Land")] SceneObject land;
    [PopupField("Root/Land/Text")] Text landOwner;

    int effectId;

    public override string assetPath => "Map/ui4110MapPopup";
    public override int SortingLayer => CustomSortingLayer.SceneEffect;
    public override int PlanDistance => 300;
    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    Vector3 Place => (InitData as UIMapPopupArgs)?.position ?? default;

    protected override void OnLoad()
    {
        Bind("SendTroop", OnSendTroopClick);
        Bind("Share", OnShareClick, unless: () => LPlayer.I.IsPlayerInUnion() ? null : "UNION_not_joined_union");
        Bind("Teleport", OnTeleportClick);
        Bind("Mark", OnMarkClick);
    }

    protected override void OnShown()
    {
        effectId = EffectMgr.LoadEffect(Ring, Place);
        rootNode.SceneObject.Active = false;
        if (IsNeedMoveCamera())
            RMap.FlyTo(Place, Open);
        else
            Open();
    }

    /// <summary>Keeps the window above its spot, and closes it when the spot leaves the screen.</summary>
    protected override void Update(float deltaTime)
    {
        rootNode.AnchoredPosition = GetScreenPosition();
        if (!canvas!.RectTransform.Rect.Contains(rootNode.AnchoredPosition)) CloseSelf();
    }

    protected override void OnHidden(bool isClearAll)
    {
        MapMgr.ZoomChangeEvent -= OnZoomChanged;
        EffectMgr.DestroyEffect(effectId);
    }

    /// <summary>
    /// Whether the spot is so close to the screen's edge that the window's buttons would overlap those of the main screen.
    /// </summary>
    bool IsNeedMoveCamera()
    {
        const float reachOfButtons = 280, sidebar = 140, troopsAtTop = 300;

        var point = GetScreenPosition();
        var rim = canvas!.RectTransform.Rect.Size / 2 - new Vector2(reachOfButtons);
        bool isAtSide = MathF.Abs(point.X) > rim.X - sidebar;
        bool isAtTop = point.Y > rim.Y - troopsAtTop;
        bool isAtBottom = point.Y < -MetaConfig.Map_Click_AutoOffset[1];
        return isAtSide || isAtTop || isAtBottom;
    }

    /// <summary>Shows the buttons. From now on, zooming closes the window.</summary>
    void Open()
    {
        if (!IsShow) return;

        ShowOwner();
        rootNode.AnchoredPosition = GetScreenPosition();
        rootNode.SceneObject.Active = true;
        MapMgr.ZoomChangeEvent += OnZoomChanged;
        UpdateEnable = true;
    }

    /// <summary>Shows the land's owner, if it has one.</summary>
    void ShowOwner()
    {
        land.Active = false;
        LandOwners.I.Ask(Place, owner =>
        {
            land.Active = true;
            landOwner.Value = ColorText.FormatColorText(owner.Name, ColorText.WHITE, ColorText.MapBlue, owner.Tag);
        });
    }

    Vector2 GetScreenPosition() => UIHelper.WorldToUIPoint(canvas!, Place, MapMgr.MapCamera!);

    void OnZoomChanged(float zoom) => CloseSelf();

    void Bind(string button, Action<Vector3> action, Func<Reason?>? unless = null) => rootNode.SceneObject.Child(button).OnClick(() =>
    {
        var place = Place;
        CloseSelf();
        action(place);
    }, unless);

    static void OnSendTroopClick(Vector3 place) => MarchOrders.Give(new MarchArgs { targetPosition = place, act = MarchActMove });

    static void OnShareClick(Vector3 place)
    {
        var (x, _, z) = Formula.WorldToSharePosition(place);
        UIChatHelper.ShareCoordinateToAllianceChannel(
            Unnamed, level: 0, ShareDataTypeEnum.Pos, LocalizationMgr.Get(Unnamed), x, z);
    }

    /// <summary>Asks the server whether this is the land of the player's alliance. The answer starts moving the city there.</summary>
    static void OnTeleportClick(Vector3 place)
    {
        // The server uses thousandths of a unit.
        var coord = new Coord { X = (int)place.X * 1000, Z = (int)place.Z * 1000 };
        MessageMgr.Send(new CoordIsUnionAreaReq { coord = coord });
    }

    static void OnMarkClick(Vector3 place) => UIFavoritesTipsPanel.Show((int)place.X, (int)place.Z, LocalizationMgr.Get(Unnamed));
}
