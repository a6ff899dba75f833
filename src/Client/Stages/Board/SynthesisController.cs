using Dizi.Game.Data;
using Dizi.Game.Sprite;
using Dizi.Game.Utils;

namespace Dizi;

/// <summary>
/// Lets the player drag a soldier or hero, and moves, swaps, merges, returns or sells them, depending on where they are dropped.
/// </summary>
public sealed class SynthesisController
{
    const float LiftHeight = .8f;
    const int NoCell = TBaseArmyFormation.NoPosition;

    readonly List<SceneObject> hits = [];
    readonly PartnerMarks partners = new();

    /// <summary>Cell of the soldier or hero that is being pressed or dragged.</summary>
    TBaseArmyFormation? lifted;

    /// <summary>Unlocked cell below the dragged soldier or hero.</summary>
    TBaseArmyFormation? hovered;

    /// <summary>Whether the board reacts to input.</summary>
    bool isOpen;

    bool isDragging;

    /// <summary>Position of a press on a free cell.</summary>
    Vector2? freeCellPress;

    public IFormationOperateBag? OperateBag { get; set; }

    /// <summary>Whether a soldier or hero is being pressed or dragged.</summary>
    public bool IsActorDraging => lifted?.formationSceneObject != null;

    /// <summary>
    /// Cell of the soldier or hero that is being pressed or dragged or, if there is none, that is under the pointer. Null for neither.
    /// </summary>
    public TBaseArmyFormation? ActiveCell => lifted ?? PickOccupied(Input.Pointer);

    static FormationGameData Camp => FormationGameData.I;
    static TerrainMgr Terrain => TerrainMgr.I;
    static IInputHandleData? Rules => InputHandleDataLocator.I.Current;
    static bool CanMerge => Rules?.AllowMergingSoldier() == true;

    public void OnOpenSynthesisTouch()
    {
        isOpen = true;
        FrameUpdateMgr.RegisterRenderingUpdate(this, ShowPartners);
        Terrain.ShowGrid();
        Terrain.RefreshIdleFocus();
    }

    public void OnCloseSynthesisTouch()
    {
        isOpen = false;
        partners.Reset();
        OperateBag?.OnHovered(null);
        CancelDrag();
        Terrain.HideGrid();
        Terrain.HideAllIdleFocus();
    }

    /// <summary>Returns a dragged soldier or hero to their cell.</summary>
    public void CancelDrag()
    {
        if (lifted is not { } cell) return;

        if (hovered != null) Terrain.SetHighlightEnable(hovered.posId, false);
        lifted = null;
        hovered = null;
        isDragging = false;
        ShowPicked(cell, isPicked: false);
        Terrain.SetAddEnable(cell.posId, cell.armyId == 0);
        cell.SetActive(true);
        cell.formationSceneObject.Alive?.Transform.LocalPosition = cell.CenterPosition with { Y = Camp.GetFormationPos(cell.posId) };
        OperateBag?.OnCatchCanceled();
    }

    public void OnClickDown(GestureData gesture)
    {
        if (!isOpen) return;

        CancelDrag();
        freeCellPress = null;

        // A second finger only ends the drag of the first one.
        if (gesture.Finger != 0 || Rules is not { } rules) return;

        // Listeners may now hide something that covers the board, so check the rules afterwards.
        EventMgr.FireEvent(TEventType.BoardTouched);
        if (!rules.IsResponseClickHandle()) return;

        if (PickOccupied(gesture.Position) is { } cell)
            Lift(cell);
        else if (IsFreeCellAt(gesture.Position))
            freeCellPress = gesture.Position;
    }

    void Lift(TBaseArmyFormation cell)
    {
        lifted = cell;
        hovered = cell;
        partners.Reset();
        cell.formationSceneObject!.Transform.LocalPosition = cell.CenterPosition with { Y = LiftHeight };
        ShowPicked(cell, isPicked: true);
        OperateBag?.OnBeginCatch(cell);
        ShowUnlessOverBag(cell, NoCell, cell.posId);
        Terrain.HideAllIdleFocus();
        GameAudio.PlayAudio(AudioID.UIGeneric);
    }

    /// <summary>Ends a click. A drag is handled by <see cref="OnDragEnd"/> instead.</summary>
    public void OnClickUp(GestureData gesture)
    {
        if (!isOpen || isDragging) return;

        CancelDrag();
        Terrain.RefreshIdleFocus();
        if (freeCellPress is { } press && !UIInput.IsDrag(press, gesture.Position))
            OperateBag?.OnFreeCellClicked();
        freeCellPress = null;
    }

    /// <summary>
    /// Returns what the mouse could do there: drag a soldier, or click on a free cell. Only checks this, without any effect.
    /// </summary>
    public Reach ReachAt(Vector2 point, SceneObject? over)
    {
        if (!isOpen || over != null || Rules?.IsResponseDragHandle() != true) return Hand.None;
        if (PickOccupied(point) is { } cell)
            return new Reach(Hand.Open, cell.formationSceneObject);

        return IsFreeCellAt(point) ? Hand.Click : Hand.None;
    }

    public void OnDragStart(GestureData gesture) => isDragging = IsActorDraging && Rules?.IsResponseDragHandle() == true;

    public void OnDrag(GestureData gesture)
    {
        if (!isDragging || lifted is not { } cell || cell.formationSceneObject == null) return;

        var ray = GameInstance.MainCamera!.RayAt(Input.Pointer);
        if (ray.Intersects(new Plane(Vector3.UnitY, -LiftHeight), out float distance))
            cell.formationSceneObject.Transform.Position = ray.At(distance);
        Terrain.SetAddEnable(cell.posId, true);

        var under = PickFormation(LayerUtils.CLICK_TERRAIN_RAY_LAYER);
        int lastPos = hovered?.posId ?? NoCell;
        Hover(under is { isUnLock: true } ? under : null);
        ShowUnlessOverBag(cell, lastPos, under?.posId ?? NoCell);
    }

    public void OnDragEnd(GestureData gesture)
    {
        if (!isDragging || lifted is not { } cell) return;

        // The dragged cell is hidden while the finger is on the open bag, so a cell below that doesn't count.
        var target = cell.formationSceneObject.Alive?.Active == true ? PickFormation(LayerUtils.CLICK_TERRAIN_RAY_LAYER) : null;
        bool putBag = false;
        bool recycle = false;
        int armyId = 0;
        long id = 0;
        if (target is null) OperateBag?.OnPutDown(cell, out putBag, out recycle, out armyId, out id);
        CancelDrag();
        if (cell.armyId == 0) return;

        if (target != null)
            DropOnCell(cell, target);
        else if (!cell.IsHero && armyId > 0 && id == armyId)
            DropOnCard(cell, armyId);
        else if (putBag)
            Camp.FormationToBag(cell.posId);
        else if (recycle)
            ConfirmFormationRecyleSoldier(cell);
        else
            MoveBackToOriginSite(cell);
        Terrain.RefreshIdleFocus();
    }

    void ShowPartners(float seconds)
    {
        if (isOpen && !IsActorDraging) partners.FollowPointer(OperateBag);
    }

    bool IsFreeCellAt(Vector2 point)
    {
        if (OperateBag?.AcceptsFreeCells != true) return false;
        if (PickFormation(LayerUtils.CLICK_TERRAIN_RAY_LAYER, point) is not { isUnLock: true, armyId: 0 }) return false;

        UIInput.FindHits(point, hits);
        return hits.Count == 0;
    }

    static void DropOnCell(TBaseArmyFormation cell, TBaseArmyFormation target)
    {
        int from = cell.posId;
        int to = target.posId;
        if (!target.isUnLock || target == cell)
        {
            if (!target.isUnLock) BoardFeedback.ShowRefusal();
            MoveBackToOriginSite(cell);
            return;
        }

        GameAudio.PlayAudioInQ5R8(AudioID.BattlePrepareTroopsDrop);
        if (target.armyId != cell.armyId)
        {
            Camp.ExchangeMatrixByPosId(from, to);
            BoardFeedback.Land(to);
            if (target.armyId != 0) BoardFeedback.Land(from);
        }
        else if (CanMerge && Camp.CanMergeArmyTruely(cell.armyId))
        {
            Synthesis(cell, target);
        }
        else
        {
            BoardFeedback.Land(from);
        }

        Terrain.SetAddEnable(from, Camp.GetFormation()[from].armyId == 0);
        Terrain.SetAddEnable(to, false);
    }

    static void Synthesis(TBaseArmyFormation cell, TBaseArmyFormation target)
    {
        int armyId = cell.armyId;
        Camp.SynthesisMatrix(cell.posId, target.posId);
        Terrain.ShowMergeAnim(target.posId, armyId, target.armyId);
        Terrain.SetComOnveEffEnable(target.posId, true);
        AudioMgr.Instance.PlaySound(GameAudioID.compound_succeend);
    }

    static void MoveBackToOriginSite(TBaseArmyFormation cell)
    {
        GameAudio.PlayAudioInQ5R8(AudioID.BattlePrepareTroopsDrop);
        BoardFeedback.Land(cell.posId);
    }

    /// <summary>
    /// Merges a soldier from the board with the card on which they were dropped. If the two can't merge, the soldier returns to their
    /// cell. If the screen doesn't allow merging, they are put into the bag.
    /// </summary>
    static void DropOnCard(TBaseArmyFormation cell, int armyId)
    {
        if (!CanMerge)
            Camp.FormationToBag(cell.posId);
        else if (!Camp.CanMergeArmyTruely(armyId))
            MoveBackToOriginSite(cell);
        else if (Camp.FormationToBagMerge(cell.posId, armyId) != BagMergeResult.Success)
            Camp.FormationToBag(cell.posId);
    }

    static void ConfirmFormationRecyleSoldier(TBaseArmyFormation cell)
    {
        if (Camp.GetFormationCount() < 2)
        {
            FormationGameData.ShowLastUnitRefusal();
            return;
        }

        cell.SetActive(false);
        WndMgr.Show<UIResBox>(new UIResBoxData
        {
            Desc = LocalizationMgr.Get("Army_Warehouse_text12"),
            NumRes = cell.cfg!.RecycleMoney,
            OnCancel = () => cell.SetActive(true),
            OnConfirm = () =>
            {
                // The soldier is only removed when the server answers. It may refuse, or never answer.
                cell.SetActive(true);
                Camp.FormationRecyleSoldier(cell.posId);
            },
        });
    }

    void Hover(TBaseArmyFormation? cell)
    {
        if (cell == hovered) return;

        if (hovered != null && hovered != lifted)
            Terrain.SetHighlightEnable(hovered.posId, false);
        if (cell != null) Terrain.SetHighlightEnable(cell.posId, true);
        hovered = cell;
        AudioMgr.Instance.PlaySound(GameAudioID.ui_button_click);
    }

    void ShowUnlessOverBag(TBaseArmyFormation cell, int lastPos, int curPos) =>
        cell.SetActive(OperateBag?.OnCatching(cell, lastPos, curPos) != true);

    static void ShowPicked(TBaseArmyFormation cell, bool isPicked)
    {
        Terrain.SetHighlightEnable(cell.posId, isPicked);
        Terrain.SetMergeableMatricesSelectEff(cell.armyId, cell.posId, isPicked);
        if (cell.FindFirstActiveActorInArmyFormation() is not THero hero) return;

        hero.HeroHpComp.UpdateInfo();
        hero.HeroHpComp.ShowInfo(isPicked);
    }

    /// <summary>Returns the cell of the soldier or hero at that point of the screen; null if there is none.</summary>
    static TBaseArmyFormation? PickOccupied(Vector2 point)
    {
        var cell = PickFormation(LayerUtils.CLICK_FORMATION_RAY_LAYER, point);
        return cell is { armyId: not 0 } ? cell : null;
    }

    static TBaseArmyFormation? PickFormation(int layers) => PickFormation(layers, Input.Pointer);

    /// <summary>Cells and tiles are named by their position id.</summary>
    internal static TBaseArmyFormation? PickFormation(int layers, Vector2 point)
    {
        var hit = LayerUtils.GetSceneObjectByRaycast(GameInstance.MainCamera!, point, layers);
        return int.TryParse(hit.Alive?.Name, out int posId) ? Camp.GetMatrixByPosId(posId) : null;
    }
}
