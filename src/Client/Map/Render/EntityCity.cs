using Skeln.Map;

namespace Render;

/// <summary>
/// A player's city. From close up it shows the castle inside its wall, from further away a sign. From very far away, only the player's own
/// city and those of allies keep their signs.
/// </summary>
public sealed class EntityCity(long id) : EntityWithSign(id, MaxNearLod)
{
    const int MaxStrangerLod = 8;

    /// <summary>The width of a cell in units. Buildings are measured in cells.</summary>
    public const float GridCellSize = .5f;

    /// <summary>The highest level of the map at which the city itself is visible.</summary>
    internal const int MaxNearLod = 3;

    readonly List<RBuildingDyMonkeyNPC> people = [];
    BuildingSelectionMarker? selection;
    int wind = AudioManager.NotPlayed;

    public bool IsPlayerSelfOwned => EntityInfo?.IsPlayerSelfOwned == true;

    /// <summary>The radius of the ground that the city occupies.</summary>
    public int GroundRadius => LMapEntityManager.I.GetOccupyRadius(EntityInfo);

    /// <summary>Null until the city has been visible from close up.</summary>
    public RBuildingGuildhall? MainBuilding { get; private set; }

    /// <inheritdoc cref="MainBuilding"/>
    public RBuildingWall? Wall { get; private set; }

    /// <summary>From close up, the city's buildings are shown instead of a single model.</summary>
    internal override string NearModel => "";

    internal override string FarModel => $"{Signs}CityLod-1.template";

    internal override TapArea Body => new(Width: 6.7f, Height: 5.5f, Feet: 1.6f);

    internal override string ClothColor => MapOwner.ForFarView(EntityInfo);

    internal override SceneObject? Picture => IsNearViewShown ? MainBuilding?.AnchorEffect : base.Picture;

    protected override bool HasFarWidget => IsPlayerSelfOwned;

    protected override int LastLod => EntityInfo is { IsPlayerSelfOwned: true } or { IsAlly: true } ? int.MaxValue : MaxStrangerLod;

    /// <summary>From close up, a click opens the available actions. From further away, it moves the camera down to the city.</summary>
    public override void OnClick()
    {
        if (IsNearViewShown)
        {
            base.OnClick();
            return;
        }

        GameAudio.PlayAudio(AudioID.MapUnitClick);
        RMap.FlyTo(Position);
    }

    public override void OnLodChange(int lod, float cameraHeight)
    {
        base.OnLodChange(lod, cameraHeight);
        Wall?.ShowFire(IsNearViewShown);
    }

    public override void OnMapShown()
    {
        if (IsNearViewShown) PlayWindSound();
    }

    /// <summary>
    /// Marks the city's ground while its window is open: green for the player's own city, blue for allies, red for all others.
    /// </summary>
    public void ShowSelected(bool selected)
    {
        selection.Alive?.SceneObject.Destroy();
        selection = null;
        if (!selected || Wall?.AnchorEffect.Alive is not { } ground) return;

        var color = EntityInfo switch
        {
            { IsPlayerSelfOwned: true } => PlacedObject.Allowed,
            { IsAlly: true } => Theme.Color("blue"),
            _ => PlacedObject.Refused,
        };

        selection = BuildingSelectionMarker.Load();
        selection.AttachMarkerToBuilding(ground.Transform, 2 * GroundRadius);
        selection.SetGroundColor(color, keepAlpha: true);
        selection.ShowGround();
        selection.ShowMarker();
    }

    protected override void OpenWindow(EntityInfo info)
    {
        var place = new UIPopMovingBaseData { EntityId = Id };
        if (info.IsPlayerSelfOwned)
            WndMgr.Show<UIPlayerSelfCity>(place);
        else
            WndMgr.Show<UIPlayerOtherCityPopup>(place);
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        if (IsPlayerSelfOwned)
            EventMgr.RegisterEvent(TEventType.ActiveShieldSucceed, () => GameAudio.PlayAudio(AudioID.CityShieldOn), this);
        else
            EventMgr.RegisterEvent(TEventType.MainCitySkillLevelUp, () => Wall?.Refresh(), this);
    }

    /// <summary>
    /// Also updates the level of detail: cities of other alliances aren't visible from as far away, and the alliance may have changed.
    /// </summary>
    protected override void OnRefresh(EntityInfo info)
    {
        OnLodChange(MapMgr.CurrentLod, MapCameraMgr.currentCameraHeight);
        base.OnRefresh(info);
    }

    protected override void OnDestroy()
    {
        EventMgr.UnregisterEvent(this);
        ShowSelected(false);
        base.OnDestroy();
        MainBuilding?.Destroy();
        Wall?.Destroy();
        foreach (var person in people) person.Destroy();
    }

    internal override void RefreshNearView()
    {
        Wall ??= new RBuildingWall(this);
        MainBuilding ??= new RBuildingGuildhall(this);
        Wall.Refresh();
        MainBuilding.Refresh();
        PlayWindSound();
    }

    internal override void ShowNearView(bool shown)
    {
        Wall?.SetActive(shown);
        MainBuilding?.SetActive(shown);
        MainBuilding?.ToggleBuildingEffect(shown);
        if (!IsPlayerSelfOwned) return;

        ShowPeople(shown);
        if (!shown) StopAudio(wind);
        EventMgr.FireEvent(TEventType.PlayerCityDownScale, !shown);
    }

    /// <summary>The people are created when they are first visible.</summary>
    void ShowPeople(bool shown)
    {
        if (shown)
        {
            while (people.Count < RBuildingDyMonkeyNPC.Count)
                people.Add(new(this, people.Count));
        }

        foreach (var person in people) person.OnCityScaleChange(up: !shown);
    }

    /// <summary>Can be called repeatedly: if the wind is already playing, it continues.</summary>
    void PlayWindSound()
    {
        if (IsPlayerSelfOwned) wind = PlayAudio(AudioID.CityAMB);
    }
}
