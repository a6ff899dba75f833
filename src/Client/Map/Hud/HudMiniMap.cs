using Skeln.Map;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/WorldMiniMap")] public HudMiniMap MiniMap;
}

/// <summary>
/// A map of the whole world, shown while the camera is very high. Shows the camera's view and the cities of the player and their allies.
/// Touching it moves the camera.
/// </summary>
public sealed class HudMiniMap(SceneObject root) : HudPart(root)
{
    /// <summary>Size of the world relative to the picture, which also includes the surrounding sea.</summary>
    const float World_MiniMap_Scale = .8f;

    const string MinHeightLevel = "lod_8";

    /// <summary>Position in tall windows: below the list of troops.</summary>
    static readonly Vector2 belowTroops = new(308, -484);

    /// <summary>Position over the parchment: in place of the player's portrait. Further down, it would cover some areas.</summary>
    static readonly Vector2 inCorner = new(158, -158);

    [PopupField("")] Animation motion;
    [PopupField("bg")] RectTransform bgTran;
    [PopupField("camBorder")] RectTransform camBorderImgTran;
    [PopupField("touchArea")] SceneObject touchArea;
    [PopupField("mapMarkings")] SceneObject mapMarkings;
    [PopupField("mapMarkingTemplates/marking_entity")] SceneObject markingEntity;

    readonly Dictionary<long, MainWorldMiniMapMarkingComp> entityMapMarkings = [];

    /// <summary>The points from <see cref="CameraTools.GetPlaneCorners"/>.</summary>
    readonly Vector3[] mapCameraCorners = new Vector3[5];

    bool isShown;

    static Vector2 MapSize => MapMgr.GetMapSize();

    Vector2 BgSize => bgTran.Rect.Size;

    public override void OnTabSelected() => UpdateVisibility(glides: false);

    /// <summary>Restores the mini map after a full-screen window, if it is still needed.</summary>
    public override void OnContentToggled(bool isBack)
    {
        if (isBack) rootObj.Active = isShown;
    }

    public override void OnUpdate(float deltaTime)
    {
        UpdateVisibility(glides: true);
        if (!Screen.IsWide) rootObj.RectTransform.AnchoredPosition = Hud.paperMap ? inCorner : belowTroops;
        if (isShown && CameraTools.GetPlaneCorners(MapMgr.MapCamera!, mapCameraCorners)) UpdateCamBorder();
    }

    public override void OnSecond()
    {
        if (isShown) UpdateEntityMapMarkings();
    }

    protected override void OnLoad()
    {
        touchArea.AddListener(EventTriggerType.Down, MoveCameraToUIPos);
        touchArea.AddListener(EventTriggerType.Drag, MoveCameraToUIPos);
    }

    void UpdateVisibility(bool glides)
    {
        bool isOnMap = !Hud.isCity && Tab == WORLD && MapMgr.IsLoaded();
        bool isWanted = isOnMap && MapCameraMgr.currentCameraHeight >= MapCameraMgr.GetCameraHeight(MinHeightLevel);
        if (isShown == isWanted) return;

        isShown = isWanted;
        if (isWanted || !glides) rootObj.Active = isWanted;
        if (rootObj.Active) motion.Play(isWanted ? "open" : "close");
        if (isWanted) UpdateEntityMapMarkings();
    }

    void UpdateCamBorder()
    {
        var bottomLeft = mapCameraCorners[0];
        var topRight = mapCameraCorners[3];
        var middle = mapCameraCorners[4];

        camBorderImgTran.AnchoredPosition = MapPos2UIPos(middle);
        camBorderImgTran.Size = BgSize * World_MiniMap_Scale * (topRight - bottomLeft).XZ / MapSize;
    }

    Vector2 MapPos2UIPos(Vector3 mapPos) => BgSize * World_MiniMap_Scale * (mapPos.XZ / MapSize - new Vector2(.5f));

    Vector2 UIPos2MapPos(Vector2 uiPos) => MapSize * (uiPos / (BgSize * World_MiniMap_Scale) + new Vector2(.5f));

    void MoveCameraToUIPos(SceneObject area, PointerData touch)
    {
        if (!bgTran.ScreenToLocal(touch.Position, GameInstance.UICamera, out var place)) return;

        var target = UIPos2MapPos(place);
        MapCameraMgr.MoveCameraToTargetLookAtInstantly(target.X, target.Y);
    }

    /// <summary>Marks the cities of the player and their allies. If an ally leads the alliance, highlights their city.</summary>
    void UpdateEntityMapMarkings()
    {
        long mine = LPlayer.I.MainCityID;
        var allies = LAllianceAllyCity.I.AllyCityData.Values.Where(ally => ally.ID != mine);
        EntityInfo[] cities = [.. allies.Append(LMapEntityManager.I.GetEntityInfo(mine)).OfType<EntityInfo>()];
        foreach (var city in cities) Mark(city, isMine: city.ID == mine);

        long[] removedIds = [.. entityMapMarkings.Keys.Except(cities.Select(city => city.ID))];
        foreach (long id in removedIds)
        {
            entityMapMarkings[id].SceneObject.Destroy();
            entityMapMarkings.Remove(id);
        }
    }

    void Mark(EntityInfo city, bool isMine)
    {
        if (!entityMapMarkings.TryGetValue(city.ID, out var marking))
            entityMapMarkings[city.ID] = marking = NewMarking();

        var layer = mapMarkings.Child(isMine ? "layer_player" : "layer_union");
        bool isLeader = !isMine && city.owner?.ID == LAllianceMgr.I.GetUnionLeaderId();
        marking.Show(layer, MapPos2UIPos(city.Position), isLeader);
    }

    MainWorldMiniMapMarkingComp NewMarking()
    {
        var marking = markingEntity.Clone(mapMarkings);
        marking.Active = true;
        return marking.Get<MainWorldMiniMapMarkingComp>();
    }
}

/// <summary>A dot on the mini map.</summary>
public sealed class MainWorldMiniMapMarkingComp : Component
{
    public RectTransform? m_RectTran;
    public Image? m_IconImage;

    public void Show(SceneObject layer, Vector2 place, bool isLeader)
    {
        SceneObject.SetParent(layer, keepPlace: false);
        if (isLeader) SceneObject.SiblingIndex = int.MaxValue; // In front of the other members, whose cities are often close.
        m_RectTran!.AnchoredPosition = place;
        m_IconImage!.Picture = ResourceMgr.LoadSprite(isLeader ? "Art/map/dot_purple" : "Art/map/dot");
    }
}
