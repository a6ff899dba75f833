using Game.Sprite;
using static Game.Map.MapLand.MapLandType;

namespace Game.Map;

public enum DestroyLandType { Idle = 1, Enter, Exit, DestroySoldir }

// What the hand would do where it is: the land under it, the reach from a tower, the mouth of the land that buys.
public sealed partial class MapOperation
{
    /// <summary>How long after a sale the land is ready again.</summary>
    const float ReadySeconds = .8f;

    /// <summary>How long after a sale its coins still fly.</summary>
    const float RestSeconds = 2;

    NTimer.Timer? destroyLandTimer;
    DestroyLandType destroyType;

    void PlaySelectEffect(MapLandInfo? land)
    {
        // Over a locked land the mark stays where it was.
        if (land == hovered || land is { landStatusType: MapLandStatusType.LOCK }) return;

        // The land that buys has no mark: it opens its mouth, and the mark stays where it was.
        if (land is { landType: LAND_DESTORY })
        {
            hovered = land;
            PlayDestroyLandEffect(DestroyLandType.Enter);
            return;
        }

        DestroySelectEffect();
        hovered = land;
        if (land == null) return;

        dragEffect.PlayEffect(land.GetLandPos(), autoDestory: false);
        if (land.landType != LAND_TOWER) return;

        dragTower.PlayEffect(land.GetLandPos(), autoDestory: false);
        dragTower.Tran.Alive?.LocalScale = Vector3.One * lifted!.Data.GetUnits(SpriteConfig.SPRITE_ATK_RANGE);
    }

    void DestroySelectEffect()
    {
        hovered = null;
        dragEffect.ShowObjActivity(false);
        dragTower.ShowObjActivity(false);
        if (destroyType == DestroyLandType.Enter) PlayDestroyLandEffect(DestroyLandType.Exit);
    }

    /// <summary>Gives the land that buys one of its four looks. After leaving and after a sale it comes to rest by itself.</summary>
    void PlayDestroyLandEffect(DestroyLandType type)
    {
        NTimer.SafeDestroy(ref destroyLandTimer);
        destroyType = type;
        GameInstance.DestroyIdleEffect.Alive?.Active = type == DestroyLandType.Idle;
        GameInstance.DestroyEnterEffect.Alive?.Active = type == DestroyLandType.Enter;
        GameInstance.DestroyExitEffect.Alive?.Active = type == DestroyLandType.Exit;
        GameInstance.DestroySoldierEffect.Alive?.Active = type == DestroyLandType.DestroySoldir;
        if (type is DestroyLandType.Exit or DestroyLandType.DestroySoldir)
            NTimer.CountDownNoPool(ref destroyLandTimer, ReadySeconds, ComeToRest);
    }

    void ComeToRest()
    {
        GameInstance.DestroyIdleEffect.Alive?.Active = true;
        NTimer.SafeDestroy(ref destroyLandTimer);
        NTimer.CountDownNoPool(ref destroyLandTimer, RestSeconds - ReadySeconds, () => PlayDestroyLandEffect(DestroyLandType.Idle));
    }
}
