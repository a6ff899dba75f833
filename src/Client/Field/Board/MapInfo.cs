using Game.Map.Path;

namespace Game.Map;

/// <summary>Hands out what the template of the field consists of.</summary>
public sealed class MapInfo : Component
{
    public PathWay pathWay;

    /// <summary>Where monsters line up, out of sight.</summary>
    public Transform spawnPoint;

    /// <summary>Where monsters want to go.</summary>
    public Transform capturePoint;

    /// <summary>The places for merging, in the order in which they open.</summary>
    public List<SceneObject> soldierBornLand = [];
    public List<SceneObject> towerLand = [];

    /// <summary>Where soldiers are sold.</summary>
    public Transform shark;

    public MapDoor door;
    public MapHome home;
    public Transform[] heroBornPoss = [];

    /// <summary>Along the road, where fire falls from above.</summary>
    public Transform[] effectPoints = [];

    public Transform MapBattleCenter;

    /// <summary>Where the camera stands.</summary>
    public Transform view;

    public Dizi.LevelDecSpriteGroup scenery;

    /// <summary>The pictures of places and towers, as the template has them.</summary>
    readonly Dictionary<SpriteRenderer, Picture?> ownPictures = [];

    protected override void OnCreate()
    {
        ShowLook();
        EventMgr.RegisterEvent(TEventType.RefreshSkin, ShowLook, this);
    }

    protected override void OnDestroy() => EventMgr.UnregisterEvent(this);

    /// <summary>Shows the look that the player has chosen: a land, and perhaps pictures for places and towers.</summary>
    void ShowLook()
    {
        scenery.ShowLand(LevelGameData.I.CurrGameLevel);
        var look = ShopSkinMgr.I.GetSelectSkinData(ShopSkinEnum.internalSkin)?.cfg;
        Dress(soldierBornLand, look?.Zone2 ?? 0);
        Dress(towerLand, look?.Zone4 ?? 0);
    }

    /// <param name="displayKey">0 for their own picture.</param>
    void Dress(List<SceneObject> places, int displayKey)
    {
        foreach (var place in places)
        {
            var ground = place.Children[0].FindBelow<SpriteRenderer>(inactive: true)!;
            ownPictures.TryAdd(ground, ground.Picture);
            ground.Picture = displayKey > 0
                ? ResourceMgr.LoadSprite(ResourceDict.GetProxyAssetPath(ProxyAssetType.Q5_Icon, displayKey, "Skin"))
                : ownPictures[ground];
        }
    }
}
