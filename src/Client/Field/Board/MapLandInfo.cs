using Game.Effect;
using Game.Sprite;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Map.MapLand;

public enum MapLandType { LAND_TOWER = 1, LAND_SOLDIER, LAND_DESTORY }

public enum MapLandStatusType { NONE, LOCK, OPEN, SOLDIER }

/// <summary>
/// A plot of the merge field. Towers and merge plots show their object's first child while they are unlocked, and the second while locked.
/// </summary>
public sealed class MapLandInfo(MapLandType type, int id, Transform? tran)
{
    public MapLandType landType => type;

    public int landId => id;

    public Transform? landTran => tran;

    public MapLandStatusType landStatusType { get; set; } = MapLandStatusType.OPEN;

    public SpriteData? landSoldierData { get; private set; }

    /// <summary>The hint on an empty tower that a soldier can be placed there.</summary>
    public EffectInfo? emptyTowerEffect { get; private set; }

    public bool IsHaveSoldier() => landSoldierData != null;

    /// <summary>Sets the soldier on this plot; null if it is now empty. Does nothing if the plot is locked.</summary>
    public void UpdateSoldier(SpriteData? data)
    {
        if (landStatusType == MapLandStatusType.LOCK) return;

        data?.MapLandInfo = this;
        landSoldierData = data;
        landStatusType = data != null ? MapLandStatusType.SOLDIER : MapLandStatusType.OPEN;
        UpdateHint();
    }

    /// <summary>Shows the hint if this is an empty tower, and removes it otherwise.</summary>
    public void UpdateHint()
    {
        bool isEmptyTower = type == MapLandType.LAND_TOWER && landStatusType == MapLandStatusType.OPEN;
        if (isEmptyTower && LevelGameData.I.CurrGameLevel > 0)
            ShowHint();
        else
            RemoveHint();
    }

    public void RemoveHint()
    {
        emptyTowerEffect?.HideAndDestory();
        emptyTowerEffect = null;
    }

    /// <summary>Returns the world position for a soldier on this plot.</summary>
    public Vector3 GetLandPos()
    {
        if (tran.Alive is not { } land) return default;

        return (land.SceneObject.Find<Transform>("SetPoint") ?? land).Position;
    }

    /// <summary>Makes the plot bounce and leaves fly up when a soldier lands on it.</summary>
    public void PlayLanding()
    {
        if (tran.Alive is not { SceneObject: var land }) return;

        var motion = land.Get<Animation>();
        motion.Stop();
        motion.Play("map_wood");
        var splash = land.Get<ParticleSystem>("Splash");
        splash.SceneObject.Active = true;
        splash.Play();
    }

    /// <summary>Unlocks or locks the plot. A soldier who stands on it remains there.</summary>
    public void SetOpen(bool isOpen)
    {
        if (isOpen)
            landStatusType = IsHaveSoldier() ? MapLandStatusType.SOLDIER : MapLandStatusType.OPEN;
        else
            landStatusType = MapLandStatusType.LOCK;
        ShowOpenState(isOpen);
    }

    public void ShowOpenState(bool isOpen)
    {
        if (tran.Alive?.SceneObject.Children is not [var open, var locked, ..]) return;

        open.Active = isOpen;
        locked.Active = !isOpen;
    }

    void ShowHint()
    {
        if (emptyTowerEffect != null) return;

        emptyTowerEffect = EffectManager.I.GetIdleEffectInfo(EffectConst.MAP_TA_ZHIYIN);
        emptyTowerEffect.PlayEffect(GetLandPos(), autoDestory: false);
    }
}
