using Game.Effect;
using Game.Level;
using Game.Sprite;
using Game.Sprite.Fight;
using static Game.Map.MapLand.MapLandType;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Map;

/// <summary>
/// Dragging soldiers in the merge field. Depending on where a soldier is dropped, it is merged, swapped, moved, placed on a tower or sold;
/// if none of that is possible, it returns to its plot. The other files of this class contain the markers and automatic merging.
/// </summary>
public sealed partial class MapOperation
{
    /// <summary>How far the model of a dragged soldier is raised.</summary>
    const float LiftHeight = .25f;

    const int PrimaryFinger = 0;

    static readonly int lands = Layers.Mask("subgrade");
    static readonly int home = Layers.Mask("home");

    readonly List<SceneObject> hits = [];
    readonly EffectInfo dragEffect = EffectManager.I.GetIdleEffectInfo(EffectConst.UI_SELECT);
    readonly EffectInfo dragTower = EffectManager.I.GetIdleEffectInfo(EffectConst.MAP_SELECCT);

    /// <summary>The soldier being dragged.</summary>
    TSoldier? draggedSoldier;

    /// <summary>The plot below the soldier being dragged; null if there is none. Doesn't change over a locked plot.</summary>
    MapLandInfo? hoveredLand;

    /// <summary>Whether the touch started on the egg. The egg reacts if it also ends there.</summary>
    bool clickEgg;

    public MapOperation()
    {
        Gestures.TouchStart += OnPress;
        Gestures.TouchHeld += OnHold;
        Gestures.TouchUp += OnRelease;
        UIInput.Beneath += ReachAt;
        FrameUpdateMgr.RegisterLateUpdate(this, _ => StartAutoMergen());
        EventMgr.RegisterEvent(TEventType.FieldCovered, (bool isCovered) => { canDrag = !isCovered; }, this);
        EventMgr.RegisterEvent(TEventType.ReconnectInfoPanel, (bool isShown) => { canDrag = !isShown; }, this);
        PlayDestroyLandEffect(DestroyLandType.Idle);
    }

    /// <summary>Whether the field responds to touches. Setting this to false also ends dragging.</summary>
    public bool canDrag
    {
        get;
        set
        {
            field = value;
            if (!value) CancelDrag();
        }
    } = true;

    /// <summary>Whether the next soldier moved to a free tower starts the wave.</summary>
    public bool isFirstGameTime { get; set; }

    public TSoldier? DragingActor => draggedSoldier;

    /// <summary>Handles dragging heroes.</summary>
    public FightGestureMgr Heroes { get; } = new();

    static MapGameData Map => MapGameData.I;

    static PlayerSoldier Soldiers => GameLevelManager.I.Soldier!;

    public void Dispose()
    {
        Gestures.TouchStart -= OnPress;
        Gestures.TouchHeld -= OnHold;
        Gestures.TouchUp -= OnRelease;
        UIInput.Beneath -= ReachAt;
        FrameUpdateMgr.UnregisterLateUpdate(this);
        EventMgr.UnregisterEvent(this);
        ClearAutoMergeData();
        NTimer.SafeDestroy(ref destroyLandTimer);

        // The soldier may be reused the next time the field is opened.
        draggedSoldier?.FightComp.UpdateCanFight(true);
        draggedSoldier = null;
        dragEffect.HideAndDestory();
        dragTower.HideAndDestory();
    }

    /// <summary>Whether there is a UI element at this position.</summary>
    public bool OverUI(Vector2 position)
    {
        UIInput.FindHits(position, hits);
        return hits.Count > 0;
    }

    /// <summary>Drops the hero being dragged, and returns a soldier to its plot.</summary>
    public void CancelDrag()
    {
        Heroes.Drop();
        if (draggedSoldier is not { } soldier) return;

        EndDragBackOrigin(soldier);
        ReleaseSoldier(soldier);
    }

    /// <summary>Returns the mouse cursor for this position, which shows whether there is an object to pick up or click.</summary>
    Reach ReachAt(Vector2 point, SceneObject? over)
    {
        if (!canDrag || over != null) return Hand.None;
        if (FightGestureMgr.FindHeroAt(point) is { } hero) return new(Hand.Open, hero.LoadedModel);
        if (LandAt(point) is not { } land) return HitsLayers(point, home) ? Hand.Click : Hand.None;
        if (land.landStatusType == MapLandStatusType.LOCK || FightGestureMgr.FindIce(land) != null) return Hand.Click;

        return FindMovableSoldier(land) is { } soldier ? new Reach(Hand.Open, soldier.LoadedModel) : Hand.None;
    }

    void OnPress(GestureData touch)
    {
        clickEgg = false;
        if (touch.Finger != PrimaryFinger || !canDrag || OverUI(touch.Position)) return;

        CloseUnlockInfo();
        if (Heroes.PickUp(touch.Position)) return;

        if (LandAt(touch.Position) is not { } land)
        {
            clickEgg = HitsLayers(touch.Position, home);
            return;
        }

        if (land.landStatusType == MapLandStatusType.LOCK)
            ShowUnlockInfo(land);
        else
            ClickSoldierLand(land);
    }

    void OnHold(GestureData touch)
    {
        if (touch.Finger != PrimaryFinger) return;

        Heroes.Drag(touch.Position);
        DragSoldier(touch.Position);
    }

    void OnRelease(GestureData touch)
    {
        if (touch.Finger != PrimaryFinger) return;

        if (clickEgg && HitsLayers(touch.Position, home)) GameInstance.Home.Alive?.PlayEggClick();
        clickEgg = false;
        Heroes.Drop();
        EndDragSoldier(touch.Position);
    }

    static void ShowUnlockInfo(MapLandInfo land) =>
        WndMgr.Show<UnLockTipsPanel>(new UnLockInfo { pos = land.GetLandPos(), landId = land.landId, landType = land.landType });

    static void CloseUnlockInfo() => WndMgr.Hide<UnLockTipsPanel>();

    void ClickSoldierLand(MapLandInfo land)
    {
        if (FightGestureMgr.ClickTower(land)) return;

        EventMgr.FireEvent(TEventType.HideTriggerGuide, "");
        if (land.IsHaveSoldier())
            PickUpSoldier(land);
        else if (land.landType == LAND_TOWER)
            PlayEmptyTower(land);
    }

    void DragSoldier(Vector2 finger)
    {
        if (draggedSoldier is not { } soldier) return;

        soldier.MoveComp.Warp(GetMousePos(soldier, finger));
        soldier.LoadedModel.Alive?.Transform.LocalPosition = new(0, LiftHeight, 0);
        PlaySelectEffect(LandAt(finger));
    }

    void EndDragSoldier(Vector2 finger)
    {
        if (draggedSoldier is not { } soldier) return;

        // A soldier dropped on a UI element returns to its plot.
        var origin = soldier.Data.MapLandInfo!;
        var target = OverUI(finger) ? null : LandAt(finger);
        bool isElsewhere = target != origin && target is not { landStatusType: MapLandStatusType.LOCK };
        if (target == null || !isElsewhere || !PassGuide(origin, target))
            EndDragBackOrigin(soldier);
        else if (target.landType == LAND_DESTORY)
            DestroySoldier(soldier);
        else
            EndDragSoldierOrTowerLand(soldier, target);
        ReleaseSoldier(soldier);
    }

    void PickUpSoldier(MapLandInfo land)
    {
        if (FindMovableSoldier(land) is not { } soldier) return;

        draggedSoldier = soldier;
        soldier.StopMotion();
        soldier.FightComp.UpdateCanFight(false);
        Map.PlayPrompt(land.landSoldierData!, land);
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_MENTION);
    }

    static TSoldier? FindMovableSoldier(MapLandInfo land)
    {
        if (land.landSoldierData is not { IsUseAutoMerage: false } data) return null;

        var soldier = Soldiers.GetSoldierDataByID(data.Id);
        return soldier is { FightComp.CanDrag: true } ? soldier : null;
    }

    void ReleaseSoldier(TSoldier soldier)
    {
        draggedSoldier = null;
        soldier.LoadedModel.Alive?.Transform.LocalPosition = default;
        soldier.FightComp.UpdateCanFight(true);
        Map.StopAnim();
        DestroySelectEffect();
    }

    void EndDragSoldierOrTowerLand(TSoldier soldier, MapLandInfo target)
    {
        if (target.landSoldierData == null)
            ChangeSoldierByEndDrag(soldier, target);
        else if (FindMovableSoldier(target) is { } other)
            ExchangeOrSynthesis(soldier, other);
        else
            EndDragBackOrigin(soldier);
    }

    static void ExchangeOrSynthesis(TSoldier soldier, TSoldier other)
    {
        if (other.Data.SpriteId == soldier.Data.SpriteId)
            ComposeSoldier(soldier, other);
        else
            SwapSoldiers(soldier, other);
    }

    /// <summary>Merges a soldier into a matching one. The result stands where the second one stood.</summary>
    static void ComposeSoldier(TSoldier soldier, TSoldier other)
    {
        LAdventure.I.Process.OnComposeSoldierMap(soldier.Data.SpriteSubType, 1);
        if (NextOf(soldier.Data) is not { } next)
        {
            EndDragBackOrigin(soldier);
            return;
        }

        if (!CheckCanCompose(next))
        {
            EndDragBackOrigin(soldier);
            FieldHints.ShowLimitHint();
            return;
        }

        PlayDropSound();
        Merge(soldier, other, next);
    }

    /// <summary>Moves the soldier to a free plot. The first one placed on a tower starts the wave.</summary>
    void ChangeSoldierByEndDrag(TSoldier soldier, MapLandInfo target)
    {
        PlayDropSound();
        Map.UpdateMapLandInfo(soldier.Data.MapLandInfo, null);
        MoveTo(soldier, target);
        if (target.landType != LAND_TOWER || !isFirstGameTime) return;

        isFirstGameTime = false;
        FightManager.I.StartLevelFight();
    }

    static void SwapSoldiers(TSoldier soldier, TSoldier other)
    {
        PlayDropSound();
        SwapLands(soldier, other);
    }

    static void EndDragBackOrigin(TSoldier soldier)
    {
        PlayDropSound();
        MoveTo(soldier, soldier.Data.MapLandInfo!);
    }

    static void PlayDropSound() => GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_SHELVE_1);

    /// <summary>Sells a soldier for part of the current price of a new one. If possible, the next one drawn is of another kind.</summary>
    void DestroySoldier(TSoldier sold)
    {
        int refund = (int)(MetaConfig.Seller_Soldier_Money * Soldiers.Opensheet!.TrainMoney);
        Soldiers.RemoveSolider = sold.Data.SpriteSubType;
        LAdventure.I.Process.OnSellSoldier(sold.Data.SpriteId, sold.Data.Level, refund);
        CurrencyGameData.I.TotalGold += refund;
        Map.UpdateMapLandInfo(sold.Data.MapLandInfo, null);

        Soldiers.Sell(sold, Map.SharkLandInfo);
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_DESTORY);
        PlayDestroyLandEffect(DestroyLandType.DestroySoldir);
        EventMgr.FireEvent(TEventType.Gold_Fly, Map.SharkLandInfo.GetLandPos(), refund);
    }

    /// <summary>Moves the best waiting soldier to the tower that was tapped.</summary>
    void PlayEmptyTower(MapLandInfo tower)
    {
        if (Map.MapComposeInfo.GetLevelMaxSoldier()?.landSoldierData is { } data && Soldiers.GetSoldierDataByID(data.Id) is { } soldier)
            ChangeSoldierByEndDrag(soldier, tower);
    }

    /// <summary>Whether the castle's level allows soldiers of that level.</summary>
    static bool CheckCanCompose(CR8Soldier next) => next.SoldierLevel <= FightManager.I.ComposeLevel();

    static CR8Soldier? NextOf(SpriteData data) => CH<CR8Soldier>.I(CH<CR8Soldier>.I(data.SpriteId)?.SoldierNextID ?? 0);

    /// <summary>Removes the first soldier and raises the second to the next level.</summary>
    static void Merge(TSoldier removed, TSoldier risen, CR8Soldier next)
    {
        Map.UpdateMapLandInfo(removed.Data.MapLandInfo, null);
        LAdventure.I.Process.OnComposeSoldier(1);
        Soldiers.Remove(removed);

        var land = risen.Data.MapLandInfo!;
        SpritePropUtils.UpdateSoldierData(risen.Data, next, land, next.SoldierLevel);
        risen.ResetSelectInfo(land.GetLandPos());
        risen.NewResetLevel(next.SoldierLevel);
        risen.PlayMotion("soldier_bron");
        EffectManager.I.GetIdleEffectInfo(EffectConst.MAP_COMPOSE).PlayEffect(risen, land.GetLandPos());
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_SUCCESS);
    }

    static void SwapLands(TSoldier soldier, TSoldier other)
    {
        var origin = soldier.Data.MapLandInfo!;
        MoveTo(soldier, other.Data.MapLandInfo!);
        MoveTo(other, origin);
    }

    static void MoveTo(TSoldier soldier, MapLandInfo land)
    {
        Map.UpdateMapLandInfo(land, soldier.Data);
        soldier.ResetSelectInfo(land.GetLandPos());
        soldier.PlayMotion("soldier_move");
        PlayMoveEffect(EffectConst.MAP_SOLDIER_MOVE, soldier, land);
        PlaySceneEffect(soldier, land);
    }

    /// <summary>Plays the effects of the player's skin for the field, if it has any.</summary>
    static void PlaySceneEffect(TSoldier soldier, MapLandInfo land)
    {
        foreach (int effect in ShopSkinMgr.I.GetSelectSkinData(ShopSkinEnum.internalSkin)?.SoliderEffects ?? [])
            PlayMoveEffect(effect, soldier, land);
    }

    static void PlayMoveEffect(int effect, TSoldier soldier, MapLandInfo land) =>
        EffectManager.I.GetIdleEffectInfo(effect).PlayEffect(soldier, land.GetLandPos());

    /// <summary>Returns false if a guide demands a different move. The right one completes the guide's step.</summary>
    static bool PassGuide(MapLandInfo origin, MapLandInfo target)
    {
        if (!GuideMgr.I.GuideConditionOK(target.landTran!.Position, origin.landTran!.Position))
            return false;

        GuideMgr.I.UpdateGuideInfo(null, GuideTypeEnum.SwipUIGuide);
        return true;
    }

    static bool HitsLayers(Vector2 screenPoint, int layers) =>
        GameInstance.MainCamera.Alive is { } camera && Physics.Cast(camera.RayAt(screenPoint), out _, mask: layers);

    static MapLandInfo? LandAt(Vector2 screenPoint)
    {
        if (GameInstance.MainCamera.Alive is not { } camera || !Physics.Cast(camera.RayAt(screenPoint), out var hit, mask: lands))
            return null;

        return Map.GetMapData(hit.SceneObject, Map.GetMapType(hit.SceneObject));
    }

    /// <summary>Returns the point on the ground at this screen position.</summary>
    internal static Vector3 GroundAt(Vector2 screenPoint)
    {
        var ray = GameInstance.MainCamera!.RayAt(screenPoint);
        return ray.At(-ray.Origin.Y / ray.Direction.Y);
    }

    /// <summary>Returns the world position at this point of the screen, at the dragged soldier's current depth.</summary>
    static Vector3 GetMousePos(TSoldier soldier, Vector2 screenPoint)
    {
        var ray = GameInstance.MainCamera!.RayAt(screenPoint);
        var forward = GameInstance.MainCameraTran!.Forward;
        float depth = Vector3.Dot(soldier.WorldPos - ray.Origin, forward);
        return ray.At(depth / Vector3.Dot(ray.Direction, forward));
    }
}
