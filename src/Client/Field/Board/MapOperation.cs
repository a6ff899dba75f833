using Game.Effect;
using Game.Level;
using Game.Sprite;
using Game.Sprite.Fight;
using static Game.Map.MapLand.MapLandType;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Map;

/// <summary>
/// The player's hand on the field. It lifts a soldier, and where it lets go the soldier is merged, exchanged, moved, put on a tower or
/// sold. Whatever can't be done sends the soldier back. Its other files mark the lands, and merge by itself.
/// </summary>
public sealed partial class MapOperation
{
    /// <summary>A lifted soldier hangs so high over its shadow.</summary>
    const float LiftHeight = .25f;

    const int OwnFinger = 0;

    static readonly int lands = Layers.Mask("subgrade");
    static readonly int home = Layers.Mask("home");

    readonly List<SceneObject> hits = [];
    readonly EffectInfo dragEffect = EffectManager.I.GetIdleEffectInfo(EffectConst.UI_SELECT);
    readonly EffectInfo dragTower = EffectManager.I.GetIdleEffectInfo(EffectConst.MAP_SELECCT);

    /// <summary>The soldier in the hand.</summary>
    TSoldier? lifted;

    /// <summary>The land that the soldier comes from.</summary>
    MapLandInfo? selectMapData;

    /// <summary>The land under the soldier, which is marked.</summary>
    MapLandInfo? hovered;

    /// <summary>Whether the press was on the egg, which answers when the finger leaves it there.</summary>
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

    /// <summary>Off while a window or a guide covers the field.</summary>
    public bool canDrag
    {
        get;
        set
        {
            field = value;
            if (!value) CancelDrag();
        }
    } = true;

    /// <summary>True until the first soldier on a tower starts the wave.</summary>
    public bool isFirstGameTime { get; set; }

    public TSoldier? DragingActor => lifted;

    /// <summary>The player's hand while it holds a hero.</summary>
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
        ClearAutoMerageData();
        NTimer.SafeDestroy(ref destroyLandTimer);
        lifted = null;
        dragEffect.HideAndDestory();
        dragTower.HideAndDestory();
    }

    /// <summary>Whether the interface lies over that point.</summary>
    public bool OverUI(Vector2 position)
    {
        UIInput.Hits(position, hits);
        return hits.Count > 0;
    }

    /// <summary>Puts the soldier in the hand back on its land.</summary>
    public void CancelDrag()
    {
        Heroes.Drop();
        if (lifted == null) return;

        EndDragBackOrigin();
        LetGo();
    }

    /// <summary>Says what the mouse can do there: pick somebody up, or click a place.</summary>
    Reach ReachAt(Vector2 point, SceneObject? over)
    {
        if (!canDrag || over != null) return Hand.None;
        if (FightGestureMgr.NearestTo(point) is { } hero) return new(Hand.Open, hero.LoadedModel);
        if (LandAt(point) is not { } land) return Reaches(point, home) ? Hand.Click : Hand.None;
        if (land.landStatusType == MapLandStatusType.LOCK || FightGestureMgr.IceOn(land) != null) return Hand.Click;

        return MovableOn(land) is { } soldier ? new Reach(Hand.Open, soldier.LoadedModel) : Hand.None;
    }

    void OnPress(GestureData touch)
    {
        clickEgg = false;
        if (touch.Finger != OwnFinger || !canDrag || OverUI(touch.Position)) return;

        CloseUnlockInfo();
        if (Heroes.PickUp(touch.Position)) return;

        if (LandAt(touch.Position) is not { } land)
        {
            clickEgg = Reaches(touch.Position, home);
            return;
        }

        if (land.landStatusType == MapLandStatusType.LOCK)
            ShowUnlockInfo(land);
        else
            ClickSoldierLand(land);
    }

    void OnHold(GestureData touch)
    {
        if (touch.Finger != OwnFinger) return;

        Heroes.Carry(touch.Position);
        DragSoldier(touch.Position);
    }

    void OnRelease(GestureData touch)
    {
        if (touch.Finger != OwnFinger) return;

        if (clickEgg && Reaches(touch.Position, home)) GameInstance.Home.Alive?.PlayEggClick();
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
            Lift(land);
        else if (land.landType == LAND_TOWER)
            PlayEmptyTower(land);
    }

    void DragSoldier(Vector2 finger)
    {
        if (lifted is not { } soldier) return;

        soldier.MoveComp.Warp(GetMousePos(soldier, finger));
        soldier.LoadedModel.Alive?.Transform.LocalPosition = new(0, LiftHeight, 0);
        PlaySelectEffect(LandAt(finger));
    }

    void EndDragSoldier(Vector2 finger)
    {
        if (lifted == null) return;

        // Whatever lies over the field catches what is dropped on it.
        var target = OverUI(finger) ? null : LandAt(finger);
        bool isElsewhere = target != selectMapData && target is not { landStatusType: MapLandStatusType.LOCK };
        if (target == null || !isElsewhere || !PassGuide(target))
            EndDragBackOrigin();
        else if (target.landType == LAND_DESTORY)
            DestorySoldier();
        else
            EndDragSoldierOrTowerLand(target);
        LetGo();
    }

    void Lift(MapLandInfo land)
    {
        if (MovableOn(land) is not { } soldier) return;

        lifted = soldier;
        selectMapData = land;
        soldier.StopMotion();
        soldier.FightComp.UpdateCanFight(false);
        Map.PlayPrompt(land.landSoldierData!, land);
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_MENTION);
    }

    static TSoldier? MovableOn(MapLandInfo land)
    {
        if (land.landSoldierData is not { IsUseAutoMerage: false } data) return null;

        var soldier = Soldiers.GetSoldierDataByID(data.Id);
        return soldier is { FightComp.CanDrag: true } ? soldier : null;
    }

    void LetGo()
    {
        lifted!.LoadedModel.Alive?.Transform.LocalPosition = default;
        lifted.FightComp.UpdateCanFight(true);
        lifted = null;
        selectMapData = null;
        Map.StopAnim();
        DestorySelectEffect();
    }

    void EndDragSoldierOrTowerLand(MapLandInfo target)
    {
        if (target.landSoldierData == null)
        {
            ChangeSoldierByEndDrag(target);
            return;
        }

        if (MovableOn(target) != null)
            ExchangeOrSynthesis(target);
        else
            EndDragBackOrigin();
    }

    void ExchangeOrSynthesis(MapLandInfo target)
    {
        if (target.landSoldierData!.SpriteId == lifted!.Data.SpriteId)
            ComposeSoldier(target);
        else
            ExchangeWith(target);
    }

    /// <summary>Makes a better soldier of two equal ones, where the second stood.</summary>
    void ComposeSoldier(MapLandInfo target)
    {
        var soldier = lifted!;
        LAdventure.I.Process.OnComposeSoldierMap(soldier.Data.SpriteSubType, 1);
        if (NextOf(soldier.Data) is not { } next)
        {
            EndDragBackOrigin();
            return;
        }

        if (!CheckCanCompose(next))
        {
            EndDragBackOrigin();
            ShowHowToRaiseTheLimit();
            return;
        }

        PlayPutDown();
        Map.UpdateMapLandInfo(selectMapData, null);
        Merge(soldier, Soldiers.GetSoldierDataByID(target.landSoldierData!.Id)!, next, target);
    }

    void ChangeSoldierByEndDrag(MapLandInfo target)
    {
        PlayPutDown();
        Map.UpdateMapLandInfo(selectMapData, null);
        MoveTo(lifted!, target);
        if (target.landType != LAND_TOWER || !isFirstGameTime) return;

        isFirstGameTime = false;
        FightManager.I.StartLevelFight();
    }

    void ExchangeWith(MapLandInfo target)
    {
        var other = Soldiers.GetSoldierDataByID(target.landSoldierData!.Id)!;
        var origin = selectMapData!;
        PlayPutDown();
        MoveTo(lifted!, target);
        MoveTo(other, origin);
    }

    void EndDragBackOrigin()
    {
        PlayPutDown();
        MoveTo(lifted!, selectMapData!);
    }

    static void PlayPutDown() => GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_SHELVE_1);

    /// <summary>Sells the soldier for half of what one costs. His kind isn't drawn the next time.</summary>
    void DestorySoldier()
    {
        var sold = lifted!;
        int refund = (int)(MetaConfig.Seller_Soldier_Money * Soldiers.Opensheet!.TrainMoney);
        Soldiers.RemoveSolider = sold.Data.SpriteSubType;
        LAdventure.I.Process.OnSellSoldier(sold.Data.SpriteId, sold.Data.Level, refund);
        CurrencyGameData.I.TotalGold += refund;
        Map.UpdateMapLandInfo(selectMapData, null);

        Soldiers.Sell(sold, Map.SharkLandInfo);
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_DESTORY);
        PlayDestroyLandEffect(DestroyLandType.DestroySoldir);
        EventMgr.FireEvent(TEventType.Gold_Fly, Map.SharkLandInfo.GetLandPos(), refund);
    }

    /// <summary>Puts the best soldier who waits on the tapped tower.</summary>
    void PlayEmptyTower(MapLandInfo tower)
    {
        if (Map.MapComposeInfo.GetLevelMaxSoldier() is not { landSoldierData: { } data } land) return;
        if (Soldiers.GetSoldierDataByID(data.Id) is not { } soldier) return;

        selectMapData = land;
        lifted = soldier;
        ChangeSoldierByEndDrag(tower);
        lifted = null;
        selectMapData = null;
    }

    /// <summary>Whether the castle is high enough for soldiers of that level.</summary>
    static bool CheckCanCompose(CR8Soldier next) => next.SoldierLevel <= FightManager.I.ComposeLevel();

    static CR8Soldier? NextOf(SpriteData data) => CH<CR8Soldier>.I(CH<CR8Soldier>.I(data.SpriteId)?.SoldierNextID ?? 0);

    /// <summary>The first soldier goes into the second, who rises.</summary>
    static void Merge(TSoldier gone, TSoldier risen, CR8Soldier next, MapLandInfo land)
    {
        LAdventure.I.Process.OnComposeSoldier(1);
        Soldiers.Remove(gone);

        SpritePropUtils.UpdateSoldierData(risen.Data, next, land, next.SoldierLevel);
        risen.ResetSelectInfo(land.GetLandPos());
        risen.NewResetLevel(next.SoldierLevel);
        risen.PlayMotion("soldier_bron");
        EffectManager.I.GetIdleEffectInfo(EffectConst.MAP_COMPOSE).PlayEffect(risen, land.GetLandPos());
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_SUCCESS);
    }

    static void MoveTo(TSoldier soldier, MapLandInfo land)
    {
        Map.UpdateMapLandInfo(land, soldier.Data);
        soldier.ResetSelectInfo(land.GetLandPos());
        soldier.PlayMotion("soldier_move");
        PlayMoveEffect(EffectConst.MAP_SOLDIER_MOVE, soldier, land);
        PlaySceneEffect(soldier, land);
    }

    /// <summary>Lets the ground answer a soldier's move, if the chosen look of the field has effects for that.</summary>
    static void PlaySceneEffect(TSoldier soldier, MapLandInfo land)
    {
        foreach (int effect in ShopSkinMgr.I.GetSelectSkinData(ShopSkinEnum.internalSkin)?.SoliderEffects ?? [])
            PlayMoveEffect(effect, soldier, land);
    }

    static void PlayMoveEffect(int effect, TSoldier soldier, MapLandInfo land) =>
        EffectManager.I.GetIdleEffectInfo(effect).PlayEffect(soldier, land.GetLandPos());

    /// <summary>The first time the limit is told and the castle pointed out, later the window opens that raises it.</summary>
    static void ShowHowToRaiseTheLimit()
    {
        var hints = PlayerTriggerPrefMgr.I;
        int shown = hints.Get(hints.ClickMAPOPGUIDSaveKey);
        if (shown >= MetaConfig.NewFunctionGuidelines)
        {
            TaskUtils.JumpToEra(UIEra.eEraWidgetType.Tech);
            return;
        }

        FloatTips.FloatMsg(LocalizationMgr.Format("Field_merge_limit", FightManager.I.ComposeLevel()));
        if (!MenuOepnUtils.CheckFuncOpenState("OpenCity")) return;

        hints.Save(hints.ClickMAPOPGUIDSaveKey, shown + 1);
        UIGuid.StartGuid(new UIGuidData
        {
            guidItems =
            [
                new() { UIName = nameof(UIMainPopup), UIItem = "content/MenuRoot/Menu/Skill" },
                new() { UIName = nameof(UIMainCity), UIItem = "Root/BuildingClickNode/BuildingTouch_1" },
            ],
        });
    }

    /// <summary>False where a guide asks for another place. The right one ends its step.</summary>
    bool PassGuide(MapLandInfo target)
    {
        if (!GuideMgr.I.GuideConditionOK(target.landTran!.Position, selectMapData!.landTran!.Position))
            return false;

        GuideMgr.I.UpdateGuideInfo(null, GuideTypeEnum.SwipUIGuide);
        return true;
    }

    static bool Reaches(Vector2 screenPoint, int layers) =>
        GameInstance.MainCamera.Alive is { } camera && Physics.Cast(camera.RayAt(screenPoint), out _, mask: layers);

    static MapLandInfo? LandAt(Vector2 screenPoint)
    {
        if (GameInstance.MainCamera.Alive is not { } camera || !Physics.Cast(camera.RayAt(screenPoint), out var hit, mask: lands))
            return null;

        return Map.GetMapData(hit.SceneObject, Map.GetMapType(hit.SceneObject));
    }

    /// <summary>The point of the grass under a finger.</summary>
    internal static Vector3 GroundAt(Vector2 screenPoint)
    {
        var ray = GameInstance.MainCamera!.RayAt(screenPoint);
        return ray.At(-ray.Origin.Y / ray.Direction.Y);
    }

    /// <summary>The soldier keeps its distance from the camera.</summary>
    static Vector3 GetMousePos(TSoldier soldier, Vector2 screenPoint)
    {
        var ray = GameInstance.MainCamera!.RayAt(screenPoint);
        var forward = GameInstance.MainCameraTran!.Forward;
        float depth = Vector3.Dot(soldier.WorldPos - ray.Origin, forward);
        return ray.At(depth / Vector3.Dot(ray.Direction, forward));
    }
}
