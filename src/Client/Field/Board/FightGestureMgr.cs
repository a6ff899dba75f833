using Game.Fight.Buff;
using Game.Level;
using Game.Sprite;

namespace Game.Map;

/// <summary>
/// What the player's hand does to heroes and to ice. Where it puts a hero down he goes on fighting, and there he comes back to.
/// <see cref="MapOperation"/> tells it what the finger does, so that a hero and a soldier are never lifted together.
/// </summary>
public sealed class FightGestureMgr
{
    /// <summary>A finger so near to the middle of a hero means him. In pixels of a screen of 1080 x 1920.</summary>
    const float Reach = 62;

    const float ScreenHeight = 1920;

    /// <summary>What of him the finger aims at.</summary>
    static readonly Vector3 middle = new(0, .45f, 0);

    Vector3 startPos;

    /// <summary>The hero in the hand.</summary>
    public THero? DragingActor { get; private set; }

    /// <summary>Called when the player taps a tower: takes a piece of its ice away. False if there is none.</summary>
    public static bool ClickTower(MapLandInfo land)
    {
        if (IceOn(land) is not { } ice) return false;

        ice.HpChange(-MetaConfig.FreezeManualDmg);
        return true;
    }

    public static Buff_115? IceOn(MapLandInfo land)
    {
        if (land is not { landType: MapLandType.LAND_TOWER, landSoldierData: { } data }) return null;

        var soldier = GameLevelManager.I.Soldier?.GetSoldierDataByID(data.Id);
        return soldier?.FightComp.BuffData.FindBuff(BuffTypeEnum.IceFrozen) as Buff_115;
    }

    public bool PickUp(Vector2 finger)
    {
        if (NearestTo(finger) is not { } nearest) return false;

        DragingActor = nearest;
        startPos = nearest.WorldPos;
        nearest.NavMoveComp.Enable(false);
        nearest.HeroIdle(HeroIdleEnum.Drag);
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_MENTION);
        return true;
    }

    /// <summary>The hero whom a finger there would take.</summary>
    public static THero? NearestTo(Vector2 finger)
    {
        if (GameLevelManager.I.Hero is not { } heroes || GameInstance.MainCamera.Alive is not { } camera)
            return null;

        var nearest = heroes.GetHeroList().MinBy(Distance);
        return nearest != null && Distance(nearest) <= Reach ? nearest : null;

        float Distance(THero hero) =>
            Vector2.Distance(camera.WorldToScreen(hero.WorldPos + middle).XY, finger) * ScreenHeight / Screen.Height;
    }

    public void Carry(Vector2 finger)
    {
        if (DragingActor is { } hero) hero.MoveComp.Warp(MapOperation.GroundAt(finger));
    }

    /// <summary>Puts the hero down. Beside the grass he goes back to where he was lifted.</summary>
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

    /// <summary>Called when a hero leaves the field, which he may do out of the player's hand.</summary>
    public void Forget(THero hero)
    {
        if (DragingActor == hero) DragingActor = null;
    }
}
