using Skeln.Map;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/WorldMiniMap")] public HudMiniMap MiniMap;
}

/// <summary>
/// The whole world in small while the camera stands so high that cities are only signs: what it sees, the player's city and the allies'. A
/// touch leads there.
/// </summary>
public sealed class HudMiniMap(SceneObject root) : HudPart(root)
{
    /// <summary>How much of the picture the world fills, with the sea around it.</summary>
    const float World_MiniMap_Scale = .8f;

    const string LowestHeight = "lod_8";

    /// <summary>Where the small map lies in a tall window: below the troops that are out.</summary>
    static readonly Vector2 belowTroops = new(308, -484);

    /// <summary>Where it lies over the drawn world: in the place of the player's head. Further down it would hide some areas.</summary>
    static readonly Vector2 inCorner = new(158, -158);

    [PopupField("")] Animation motion;
    [PopupField("bg")] RectTransform bgTran;
    [PopupField("camBorder")] RectTransform camBorderImgTran;
    [PopupField("touchArea")] SceneObject touchArea;
    [PopupField("mapMarkings")] SceneObject mapMarkings;
    [PopupField("mapMarkingTemplates/marking_entity")] SceneObject markingEntity;

    readonly Dictionary<long, MainWorldMiniMapMarkingComp> entityMapMarkings = [];

    /// <inheritdoc cref="CameraTools.GetPlaneCorners"/>
    readonly Vector3[] mapCameraCorners = new Vector3[5];

    bool isShown;

    static Vector2 MapSize => MapMgr.GetMapSize();

    Vector2 BgSize => bgTran.Rect.Size;

    public override void OnTab() => ShowOrHide(glides: false);

    /// <summary>After a full screen all comes back that had made way for it, though the player may have left the map since.</summary>
    public override void OnContent(bool isBack)
    {
        if (isBack) rootObj.Active = isShown;
    }

    public override void OnUpdate(float deltaTime)
    {
        ShowOrHide(glides: true);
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

    void ShowOrHide(bool glides)
    {
        bool isOnMap = !Hud.isCity && Tab == WORLD && MapMgr.IsLoaded();
        bool isWanted = isOnMap && MapCameraMgr.currentCameraHeight >= MapCameraMgr.GetCameraHeight(LowestHeight);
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

    /// <summary>Marks the player's city and the allies', of which the leader's stands out.</summary>
    void UpdateEntityMapMarkings()
    {
        long mine = LPlayer.I.MainCityID;
        var allies = LAllianceAllyCity.I.AllyCityData.Values.Where(ally => ally.ID != mine);
        EntityInfo[] cities = [.. allies.Append(LMapEntityManager.I.GetEntityInfo(mine)).OfType<EntityInfo>()];
        foreach (var city in cities) Mark(city, isMine: city.ID == mine);

        long[] gone = [.. entityMapMarkings.Keys.Except(cities.Select(city => city.ID))];
        foreach (long id in gone)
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

/// <summary>A dot on the small map.</summary>
public sealed class MainWorldMiniMapMarkingComp : Component
{
    public RectTransform? m_RectTran;
    public Image? m_IconImage;

    public void Show(SceneObject layer, Vector2 place, bool isLeader)
    {
        SceneObject.SetParent(layer, keepPlace: false);
        if (isLeader) SceneObject.SiblingIndex = int.MaxValue; // Above the other members, who often live close by.
        m_RectTran!.AnchoredPosition = place;
        m_IconImage!.Picture = ResourceMgr.LoadSprite(isLeader ? "Art/map/dot_purple" : "Art/map/dot");
    }
}
