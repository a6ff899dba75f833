using Game.Map;
using Game.Map.Path;

namespace Game.Config;

// Scene objects of the battles and the merge field.
public static partial class GameInstance
{
    /// <summary>The camera of the battles and of the merge field.</summary>
    public static Camera? MainCamera => field = field.Alive ?? Scenes.FindTagged("DiziCamera")?.Find<Camera>();

    public static Transform? MainCameraTran => MainCamera.Alive?.Transform;

    public static Transform SelfSpriteRootTran => field = field.Alive ?? new SceneObject("SelfSpriteRoot").Transform;

    public static Transform SelfHeroSpriteRootTran => field = field.Alive ?? new SceneObject("SelfHeroSpriteRoot").Transform;

    public static Transform EnemySpriteRootTran => field = field.Alive ?? new SceneObject("EnemySpriteRoot").Transform;

    public static Transform EffectRootTran => field = field.Alive ?? new SceneObject("EffectSpriteRoot").Transform;

    // Parts of the merge field; null while it isn't loaded.
    public static PathWay? PathWay => Field.Alive?.pathWay;
    public static Transform? CapturePointTran => Field.Alive?.capturePoint;
    public static Transform? SpawnPointTran => Field.Alive?.spawnPoint;
    public static List<SceneObject>? SoldierBornLandList => Field.Alive?.soldierBornLand;
    public static List<SceneObject>? TowerLandList => Field.Alive?.towerLand;
    public static MapDoor? Door => Field.Alive?.door;
    public static MapHome? Home => Field.Alive?.home;

    /// <summary>The "shark", a tent. Soldiers who are dropped on it are sold.</summary>
    public static Transform? SharkTran => Field.Alive?.shark;

    public static SceneObject? DestroyIdleEffect => SharkEffect(1);
    public static SceneObject? DestroyEnterEffect => SharkEffect(2);
    public static SceneObject? DestroySoldierEffect => SharkEffect(3);
    public static SceneObject? DestroyExitEffect => SharkEffect(4);

    static MapInfo? Field => MapManager.I.MapInfo_;

    static SceneObject? SharkEffect(int number) => SharkTran.Alive?.SceneObject.FindChild($"destroy_land1/map_destroy_0{number}");
}
