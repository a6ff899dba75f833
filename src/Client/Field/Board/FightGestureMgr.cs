using Game.Fight.Buff;
using Game.Level;
using Game.Sprite;

namespace Game.Map;

/// <summary>
/// Dragging heroes and breaking ice. A hero fights on where the player drops them, and returns there for each new level.
/// <see cref="MapOperation"/> forwards the touches, so that a hero and a soldier are never picked up together.
/// </summary>
public sealed class FightGestureMgr
{
    /// <summary>Maximum distance between the touch and the middle of a hero, in units of a screen that is 1920 high.</summary>
    const float Reach = 62;

    const float ScreenHeight = 1920;

    /// <summary>Offset from a hero's feet to the middle of the body.</summary>
    static readonly Vector3 middle = new(0, .45f, 0);

    Vector3 startPos;

    /// <summary>The hero being dragged; null if there is none.</summary>
    public THero? DragingActor { get; private set; }

    /// <summary>Damages the ice on the plot that the player has pressed. Returns false if there is none.</summary>
    public static bool ClickTower(MapLandInfo land)
    {
        if (FindIce(land) is not { } ice) return false;

        ice.HpChange(-MetaConfig.FreezeManualDmg);
        return true;
    }

    public static Buff_115? FindIce(MapLandInfo land)
    {
        if (land is not { landType: MapLandType.LAND_TOWER, landSoldierData: { } data }) return null;

        var soldier = GameLevelManager.I.Soldier?.GetSoldierDataByID(data.Id);
        return soldier?.FightComp.BuffData.FindBuff(BuffTypeEnum.IceFrozen) as Buff_115;
    }

    public bool PickUp(Vector2 finger)
    {
        if (FindHeroAt(finger) is not { } nearest) return false;

        DragingActor = nearest;
        startPos = nearest.WorldPos;
        nearest.NavMoveComp.Enable(false);
        nearest.HeroIdle(HeroIdleEnum.Drag);
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_MENTION);
        return true;
    }

    /// <summary>Returns the hero that a touch at this position would pick up.</summary>
    public static THero? FindHeroAt(Vector2 finger)
    {
        if (GameLevelManager.I.Hero is not { } heroes || GameInstance.MainCamera.Alive is not { } camera)
            return null;

        var nearest = heroes.GetHeroList().MinBy(Distance);
        return nearest != null && Distance(nearest) <= Reach ? nearest : null;

        float Distance(THero hero) =>
            Vector2.Distance(camera.WorldToScreen(hero.WorldPos + middle).XY, finger) * ScreenHeight / Screen.Height;
    }

    public void Drag(Vector2 finger)
    {
        if (DragingActor is { } hero) hero.MoveComp.Warp(MapOperation.GroundAt(finger));
    }

    /// <summary>Drops the hero. If the ground isn't walkable there, the hero returns to where they were picked up.</summary>
    public void Drop()
    {
        if (DragingActor is not { } hero) return;

        DragingActor = null;
        if (!NavMeshMoveComp.IsInNavMesh(hero.WorldPos, out var place)) place = startPos;

        hero.NavMoveComp.SetMoveTargetPos(place, warp: true);
        if (!hero.Data.IsDie) hero.SetLevelObjVisible(false);
        FightHeroData.I.UpdateBornPos(hero.Data.SpriteId, place);
        hero.PlayMotion("soldier_move");
        Effect.EffectManager.I.GetIdleEffectInfo(EffectConst.MAP_SOLDIER_MOVE).PlayEffect(hero, place);
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_SHELVE_1);
    }

    /// <summary>Ends the drag if the player is dragging this hero.</summary>
    public void OnHeroLeft(THero hero)
    {
        if (DragingActor == hero) DragingActor = null;
    }
}
