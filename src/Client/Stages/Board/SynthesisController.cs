using Dizi.Game.Data;
using Dizi.Game.Sprite;
using Dizi.Game.Utils;

namespace Dizi;

/// <summary>Lifts a cell under the finger, and moves, swaps, merges, returns or sells it where it is dropped.</summary>
public sealed class SynthesisController
{
    const float LiftHeight = .8f;
    const int NoCell = TBaseArmyFormation.NoPosition;

    readonly List<SceneObject> hits = [];
    readonly PartnerMarks partners = new();

    /// <summary>The cell whose soldier or hero hangs on the pointer.</summary>
    TBaseArmyFormation? lifted;

    /// <summary>The cell over which he hangs.</summary>
    TBaseArmyFormation? hovered;

    /// <summary>The board takes touches.</summary>
    bool isOpen;

    bool isDragging;

    /// <summary>Where a press has met a free cell.</summary>
    Vector2? freePress;

    public IFormationOperateBag? OperateBag { get; set; }

    /// <summary>A cell is lifted, so the finger is not the camera's.</summary>
    public bool IsActorDraging => lifted?.formationSceneObject != null;

    /// <summary>The cell whose soldier or hero is lifted, or else under the pointer. Null for nobody.</summary>
    public TBaseArmyFormation? Pointed => lifted ?? PickTaken(Input.Pointer);

    static FormationGameData Camp => FormationGameData.I;
    static TerrainMgr Terrain => TerrainMgr.I;
    static IInputHandleData? Rules => InputHandleDataLocator.I.Current;
    static bool MayMerge => Rules?.AllowMergingSoldier() == true;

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
        partners.Forget();
        OperateBag?.OnPointedAt(null);
        CancelDrag();
        Terrain.HideGrid();
        Terrain.HideAllIdleFocus();
    }

    /// <summary>Puts a lifted cell back.</summary>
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
        freePress = null;

        // A second finger only puts back the one whom the first has lifted.
        if (gesture.Finger != 0 || Rules is not { } rules) return;

        // Whoever hears of the press may hide what lies over the board, so the question comes after.
        EventMgr.FireEvent(TEventType.BoardTouched);
        if (!rules.IsResponseClickHandle()) return;

        if (PickTaken(gesture.Position) is { } cell)
            Lift(cell);
        else if (IsFreeCellAt(gesture.Position))
            freePress = gesture.Position;
    }

    void Lift(TBaseArmyFormation cell)
    {
        lifted = cell;
        hovered = cell;
        partners.Forget();
        cell.formationSceneObject!.Transform.LocalPosition = cell.CenterPosition with { Y = LiftHeight };
        ShowPicked(cell, isPicked: true);
        OperateBag?.OnBeginCatch(cell);
        ShowUnlessOverBag(cell, NoCell, cell.posId);
        Terrain.HideAllIdleFocus();
        GameAudio.PlayAudio(AudioID.UIGeneric);
    }

    /// <summary>Ends a click. After a drag <see cref="OnDragEnd"/> does the work, whichever of the two comes first.</summary>
    public void OnClickUp(GestureData gesture)
    {
        if (!isOpen || isDragging) return;

        CancelDrag();
        Terrain.RefreshIdleFocus();
        if (freePress is { } press && !UIInput.IsDrag(press, gesture.Position))
            OperateBag?.OnFreeCellClicked();
        freePress = null;
    }

    /// <summary>Whether the mouse could pick somebody up there, or bring somebody. To look is no touch yet.</summary>
    public Reach ReachAt(Vector2 point, SceneObject? over)
    {
        if (!isOpen || over != null || Rules?.IsResponseDragHandle() != true) return Hand.None;
        if (PickTaken(point) is { } cell)
            return new Reach(Hand.Open, cell.formationSceneObject);

        return IsFreeCellAt(point) ? Hand.Click : Hand.None;
    }

    public void OnDragStart(GestureData gesture) => isDragging = IsActorDraging && Rules?.IsResponseDragHandle() == true;

    public void OnDrag(GestureData gesture)
    {
        if (!isDragging || lifted is not { } cell || cell.formationSceneObject == null) return;

        var ray = GameInstance.MainCamera!.RayAt(Input.Pointer);
        if (ray.Meets(new Plane(Vector3.UnitY, -LiftHeight), out float distance))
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

        // The bag's panel may lie over the board, and hides the lifted cell while the finger is on it.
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
        if (OperateBag?.TakesFreeCells != true) return false;
        if (PickFormation(LayerUtils.CLICK_TERRAIN_RAY_LAYER, point) is not { isUnLock: true, armyId: 0 }) return false;

        UIInput.Hits(point, hits);
        return hits.Count == 0;
    }

    static void DropOnCell(TBaseArmyFormation cell, TBaseArmyFormation target)
    {
        int from = cell.posId;
        int to = target.posId;
        if (!target.isUnLock || target == cell)
        {
            if (!target.isUnLock) BoardFeedback.Refuse();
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
        else if (MayMerge && Camp.CanMergeArmyTruely(cell.armyId))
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
    /// Merges a soldier of the board with the card on which he was dropped. If the pair has to wait for that, he goes back; where nothing
    /// merges, he simply goes into the bag.
    /// </summary>
    static void DropOnCard(TBaseArmyFormation cell, int armyId)
    {
        if (!MayMerge)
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
            FormationGameData.TellThatOneMustStay();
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
                // The soldier leaves with the answer, which may be a refusal, or never come.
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

    /// <summary>The cell of the soldier or hero who is seen there; null for nobody.</summary>
    static TBaseArmyFormation? PickTaken(Vector2 point)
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
