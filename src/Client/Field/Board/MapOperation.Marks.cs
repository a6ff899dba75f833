using Game.Sprite;
using static Game.Map.MapLand.MapLandType;

namespace Game.Map;

public enum DestroyLandType { Idle = 1, Enter, Exit, DestroySoldir }

// Markers while dragging a soldier: the plot below the pointer, the range from a tower, and the tent where soldiers are sold.
public sealed partial class MapOperation
{
    /// <summary>Delay until the tent is shown as idle again after a sale, or after the soldier was dragged away.</summary>
    const float ReadySeconds = .8f;

    /// <summary>Delay until the effect of the sale or of dragging away is hidden.</summary>
    const float RestSeconds = 2;

    NTimer.Timer? destroyLandTimer;
    DestroyLandType destroyType;

    void PlaySelectEffect(MapLandInfo? land)
    {
        // The marker doesn't move to a locked plot.
        if (land == hoveredLand || land is { landStatusType: MapLandStatusType.LOCK }) return;

        // The tent grows instead of being marked. The marker remains on the previous plot.
        if (land is { landType: LAND_DESTORY })
        {
            hoveredLand = land;
            PlayDestroyLandEffect(DestroyLandType.Enter);
            return;
        }

        DestroySelectEffect();
        hoveredLand = land;
        if (land == null) return;

        dragEffect.PlayEffect(land.GetLandPos(), autoDestory: false);
        if (land.landType != LAND_TOWER) return;

        dragTower.PlayEffect(land.GetLandPos(), autoDestory: false);
        dragTower.Tran.Alive?.LocalScale = Vector3.One * draggedSoldier!.Data.GetUnits(SpriteConfig.SPRITE_ATK_RANGE);
    }

    void DestroySelectEffect()
    {
        hoveredLand = null;
        dragEffect.ShowObjActivity(false);
        dragTower.ShowObjActivity(false);
        if (destroyType == DestroyLandType.Enter) PlayDestroyLandEffect(DestroyLandType.Exit);
    }

    /// <summary>Shows one of the tent's four states. Returns to the idle one after a sale or when the soldier is dragged away.</summary>
    void PlayDestroyLandEffect(DestroyLandType type)
    {
        NTimer.SafeDestroy(ref destroyLandTimer);
        destroyType = type;
        GameInstance.DestroyIdleEffect.Alive?.Active = type == DestroyLandType.Idle;
        GameInstance.DestroyEnterEffect.Alive?.Active = type == DestroyLandType.Enter;
        GameInstance.DestroyExitEffect.Alive?.Active = type == DestroyLandType.Exit;
        GameInstance.DestroySoldierEffect.Alive?.Active = type == DestroyLandType.DestroySoldir;
        if (type is DestroyLandType.Exit or DestroyLandType.DestroySoldir)
            NTimer.CountDownNoPool(ref destroyLandTimer, ReadySeconds, StartIdleEffect);
    }

    void StartIdleEffect()
    {
        GameInstance.DestroyIdleEffect.Alive?.Active = true;
        NTimer.SafeDestroy(ref destroyLandTimer);
        NTimer.CountDownNoPool(ref destroyLandTimer, RestSeconds - ReadySeconds, () => PlayDestroyLandEffect(DestroyLandType.Idle));
    }
}
