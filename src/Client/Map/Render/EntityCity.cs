using Skeln.Map;

namespace Render;

/// <summary>
/// A player's city: from near its castle within the wall, from afar a sign, and from very far only the signs of the player's own and of
/// allied cities.
/// </summary>
public sealed class EntityCity(long id) : Entity(id)
{
    const int Near = 1, Icon = 2;
    const int FarthestLodOfStrangers = 8;
    const int ShieldSound = 15220017, ClickSound = 15220030, AmbientSound = 15220041;

    /// <summary>Buildings are so many cells wide, and a cell so many units.</summary>
    public const float GridCellSize = .5f;

    /// <summary>The highest level of the map at which the town itself is seen.</summary>
    internal const int FarthestNearLod = 3;

    readonly EntityLodControl<EntityCity> lodControl = new();
    readonly List<RBuildingDyMonkeyNPC> people = [];
    BuildingSelectionMarker? selection;

    public bool IsPlayerSelfOwned => EntityInfo?.IsPlayerSelfOwned == true;

    /// <summary>Of the ground that nobody else can take.</summary>
    public int GroundRadius => LMapEntityManager.I.GetOccupyRadius(EntityInfo);

    /// <summary>Null until the city has been seen from near.</summary>
    public RBuildingGuildhall? MainBuilding { get; private set; }

    /// <inheritdoc cref="MainBuilding"/>
    public RBuildingWall? Wall { get; private set; }

    public override bool IsHitBy(Vector3 ground) =>
        lodControl.CurrentState?.IsHitBy(ground) ?? false;

    /// <summary>From near it opens what can be done here; from afar the camera comes down to it.</summary>
    public override void OnClick()
    {
        GameAudio.PlayAudio(ClickSound);
        if (lodControl.CurrentState is not EntityCityLod1)
            RMap.JumpIntoTargetPosition(Position.X, Position.Z, null, forceMoving: false);
        else
            RMap.LookAt(Position, () => OpenWindow(Id, IsPlayerSelfOwned));
    }

    public override void OnLodChange(int lod, float cameraHeight)
    {
        bool isOurs = EntityInfo is { IsPlayerSelfOwned: true } or { IsAlly: true };
        lodControl.ChangeToLod(lod switch
        {
            <= FarthestNearLod => Near,
            <= FarthestLodOfStrangers => Icon,
            _ => isOurs ? Icon : EntityLodControl<EntityCity>.Nothing,
        });
        Wall?.ShowFire(lod <= FarthestNearLod);
    }

    /// <summary>Marks the town's ground while its window is open: green for the player's own, blue for allies, red for all others.</summary>
    public void ShowSelected(bool selected)
    {
        selection.Alive?.SceneObject.Destroy();
        selection = null;
        if (!selected || Wall?.AnchorEffect.Alive is not { } ground) return;

        selection = BuildingSelectionMarker.Load();
        selection.AttachMarkerToBuilding(ground.Transform, 2 * GroundRadius);
        selection.SetGroundColor(IsPlayerSelfOwned ? PlacedObject.Allowed : EntityInfo is { IsAlly: true } ? Theme.Color("blue") : PlacedObject.Refused, keepAlpha: true);
        selection.ShowGround();
        selection.ShowMarker();
    }

    internal static void OpenWindow(long id, bool isOwn)
    {
        var place = new UIPopMovingBaseData { EntityId = id };
        if (isOwn)
            WndMgr.Show<UIPlayerSelfCity>(place);
        else
            WndMgr.Show<UIPlayerOtherCityPopup>(place);
    }

    protected override void OnLoad()
    {
        Position = EntityInfo?.Position ?? default;
        lodControl.AddLodState(Near, new EntityCityLod1(this));
        lodControl.AddLodState(Icon, new EntityCityLod2(this));
        UIMapWidgets.Instance.AddWidget(this, isForce: IsPlayerSelfOwned);
        if (IsPlayerSelfOwned) EventMgr.RegisterEvent(TEventType.ActiveShieldSucceed, () => PlayAudio(ShieldSound), this);
    }

    protected override void OnRefresh(EntityInfo info)
    {
        Position = info.Position;
        OnLodChange(MapMgr.CurrentLod, MapCameraMgr.currentCameraHeight);
        lodControl.Refresh();
    }

    protected override void OnDestroy()
    {
        EventMgr.UnregisterEvent(this);
        UIMapWidgets.Instance.RemoveWidget(Id);
        ShowSelected(false);
        lodControl.Destroy();
        MainBuilding?.Destroy();
        Wall?.Destroy();
        foreach (var person in people) person.Destroy();
    }

    /// <summary>The record of the city says all that its buildings need, so they stand there at once.</summary>
    internal void ShowBuildings(bool shown)
    {
        if (shown)
        {
            Wall ??= new RBuildingWall(this);
            MainBuilding ??= new RBuildingGuildhall(this);
            Wall.Refresh();
            MainBuilding.Refresh();
        }

        Wall?.SetActive(shown);
        MainBuilding?.SetActive(shown);
        if (!IsPlayerSelfOwned) return;

        while (shown && people.Count < RBuildingDyMonkeyNPC.Count) people.Add(new(this, people.Count));
        foreach (var person in people) person.OnCityScaleChange(up: !shown);
        ClearAllAudios();
        if (shown) PlayAudio(AmbientSound);
        EventMgr.FireEvent(TEventType.PlayerCityDownScale, !shown);
    }
}

/// <summary>The city from near: what can be seen is its buildings.</summary>
sealed class EntityCityLod1(EntityCity city) : EntityLodState<EntityCity>(city, 1, isShowFilter: false)
{
    /// <summary>Of the town's picture.</summary>
    static readonly Vector2 size = new(6.7f, 5.5f);

    public override bool IsHitBy(Vector3 ground) => Covers(ground, size, feet: 1.6f);

    public override void Refresh()
    {
        base.Refresh();
        Owner.ShowBuildings(true);
    }

    protected override void OnExited() => Owner.ShowBuildings(false);
}

/// <summary>The city's sign.</summary>
sealed class EntityCityLod2(EntityCity city) : EntityLodState<EntityCity>(city, 2, isShowFilter: true)
{
    public override string AssetPath => "Assets/q5/Res/Map/EntityLod/CityLod-1.template";

    public override bool IsHitBy(Vector3 ground) => IsSignHitBy(ground);

    public override void Refresh()
    {
        base.Refresh();
        Actor?.Model.Alive?.FindBelow<OwnerPicture>(inactive: true)?.Show(MapOwner.FromAfar(Owner.EntityInfo));
    }

    protected override void OnLoaded() => Refresh();
}
