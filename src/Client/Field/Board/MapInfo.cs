using Game.Map.Path;

namespace Game.Map;

/// <summary>References to the parts of the merge field's template.</summary>
public sealed class MapInfo : Component
{
    public PathWay pathWay;

    /// <summary>Where monsters are created, behind the door.</summary>
    public Transform spawnPoint;

    /// <summary>The home, where the monsters are heading.</summary>
    public Transform capturePoint;

    /// <summary>The merge plots, in the order in which they are unlocked.</summary>
    public List<SceneObject> soldierBornLand = [];
    public List<SceneObject> towerLand = [];

    /// <summary>The tent where soldiers are sold.</summary>
    public Transform shark;

    public MapDoor door;
    public MapHome home;
    public Transform[] heroBornPoss = [];

    /// <summary>Points along the path where fire can fall from the sky.</summary>
    public Transform[] effectPoints = [];

    public Transform MapBattleCenter;

    /// <summary>Direction of the camera, and its position unless the screen is wide.</summary>
    public Transform view;

    public Dizi.LevelDecSpriteGroup scenery;

    /// <summary>The original pictures of the plots, from the template.</summary>
    readonly Dictionary<SpriteRenderer, Picture?> ownPictures = [];

    protected override void OnCreate()
    {
        ApplySkin();
        EventMgr.RegisterEvent(TEventType.RefreshSkin, ApplySkin, this);
    }

    protected override void OnDestroy() => EventMgr.UnregisterEvent(this);

    /// <summary>
    /// Applies the player's skin: the land, the plots and the towers. If the skin has no land, shows that of the player's stage.
    /// </summary>
    void ApplySkin()
    {
        scenery.ShowLand(LevelGameData.I.CurrGameLevel);
        var skin = ShopSkinMgr.I.GetSelectSkinData(ShopSkinEnum.internalSkin)?.cfg;
        ApplyPictures(soldierBornLand, skin?.Zone2 ?? 0);
        ApplyPictures(towerLand, skin?.Zone4 ?? 0);
    }

    /// <param name="displayKey">Picture from the skin; 0 for the original pictures.</param>
    void ApplyPictures(List<SceneObject> places, int displayKey)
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
