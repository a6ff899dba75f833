using Dizi.Game.Utils;
using Dizi.UIComponent;
using HeroGameData = Game.Data.HeroGameData;

namespace Dizi.UI;

// A dragged soldier or hero is shown as a card above the open bag, and as a figure above the battlefield.
public partial class FormationBag
{
    const float HeldHeight = .8f;
    const float LiftedFromScale = .85f;
    const int LiftSound = 8;

    /// <summary>Position id for anything that isn't on the board.</summary>
    protected const int NoCell = TBaseArmyFormation.NoPosition;

    /// <summary>The data of a card when it was clicked or lifted, since the list may be refilled afterwards.</summary>
    protected readonly record struct Card(int Index, long Id, int ArmyId)
    {
        public bool IsHero => Id != ArmyId;

        public static Card Of(UIDrag drag) => new(drag.Index, drag.Id, drag.ArmyId);
    }

    protected readonly FormationCellUI _catchingFormationCell;
    readonly SceneObject cloneIconRoot;
    readonly List<SceneObject> hits = [];
    SceneObject? cloneObj;

    /// <summary>Figure of the card that is being dragged. Only visible above the battlefield.</summary>
    TBaseArmyFormation? preview;

    /// <summary>The cell under the card that is being dragged.</summary>
    int hoveredPos = NoCell;

    /// <summary>The card that is being dragged out of the list.</summary>
    protected Card? Lifted { get; private set; }

    protected virtual bool AllowsMerging => false;

    public void FormationBagClick(UIDrag drag)
    {
        // The cards slide across the camp's button, so a second click on that button could hit one of them.
        if (!opened.AcceptsClicks) return;

        var card = Card.Of(drag);
        string? refusal = GetHeroRefusal(card);
        refusal ??= Formation.HasFormationEmpty() ? GetHeroSlotRefusal(card) : LocalizationMgr.Get("Level_No_Vacancies");
        if (refusal != null)
        {
            BoardFeedback.ShowRefusal(refusal);
        }
        else if (Formation.TryBagToFormationEmpty(card.Id))
        {
            // Otherwise, a double click would send the card twice or, if the answer has already refilled the list, the card that has
            // replaced it.
            drag.Enabled = false;
            Input.ConsumeClick();
            OnPlaceRequested(card);
        }
    }

    public void FormationBagEnterDragMode(UIDrag drag)
    {
        var card = Card.Of(drag);
        if ((GetHeroRefusal(card) ?? GetHeroSlotRefusal(card)) is { } refusal)
        {
            BoardFeedback.ShowRefusal(refusal);
            return;
        }

        Lifted = card;
        GameAudio.PlayAudioInQ5R8(LiftSound);
        ShowFloatingCard(card.Id, card.ArmyId, Input.Pointer);
        if (!card.IsHero) OnSoldierDragStarted(card.ArmyId, fromPos: NoCell);
        UpdateList();
    }

    public void FormationBagDrag(Vector2 pointer)
    {
        if (Lifted is not { } card) return;

        if (UIObjectAt(pointer) != null)
        {
            preview?.SetActive(false);
            _catchingFormationCell.Hide();
            ShowFloatingCard(card.Id, card.ArmyId, pointer);
            Hover(NoCell);
        }
        else
        {
            int pos = BoardCellAt(pointer);
            cloneObj.Alive?.Active = false;
            ShowPreview(card.Id, pointer);
            ShowNameOver(pos);
            Hover(pos);
        }
    }

    public void FormationBagDragEnd(Vector2 pointer)
    {
        if (Lifted is not { } card) return;

        int pos = BoardCellAt(pointer);
        if (UIObjectAt(pointer).Alive is { } target)
        {
            GameAudio.PlayAudioInQ5R8(AudioID.BattlePrepareTroopsDrop);
            OnDropInBag(card, target);
        }
        else if (pos != NoCell && Formation.BagToFormation(card.Id, pos, disableCompose: !AllowsMerging))
        {
            TerrainMgr.I.SetAddEnable(pos, false);
            OnPlaceRequested(card);
        }
        else
        {
            BoardFeedback.ShowRefusal();
        }
    }

    public void FormationBagExitDragMode()
    {
        Hover(NoCell);
        preview?.Dispose();
        preview = null;
        Lifted = null;
        OnCatchCanceled();
    }

    public void OnHovered(TBaseArmyFormation? army)
    {
        _catchingFormationCell.Unlink();
        if (army == null) return;

        _catchingFormationCell.Link(army, idleFocus: false);
        _catchingFormationCell.Show();
    }

    public void OnBeginCatch(TBaseArmyFormation army)
    {
        _catchingFormationCell.Link(army, idleFocus: false);
        if (!army.IsHero) OnSoldierDragStarted(army.armyId, army.posId);
        UpdateList();
    }

    public bool OnCatching(TBaseArmyFormation army, int lastPos, int curPos)
    {
        if (_catchingFormationCell.Army == null) return false;

        if (lastPos != curPos) UpdateMergeableArmiesTween(lastPos, curPos);
        if (UIObjectAt(Input.Pointer) == null)
        {
            ShowNameOver(curPos);
            cloneObj.Alive?.Active = false;
            return false;
        }

        // The card is part of the bag. While that is closed, keep showing the figure.
        if (!IsOpen) return false;

        _catchingFormationCell.Hide();
        ShowFloatingCard(army.id, army.armyId, Input.Pointer);
        return true;
    }

    public virtual void OnCatchCanceled()
    {
        _catchingFormationCell.Unlink();
        CleanCloneCell();
        UpdateList();
    }

    public void OnPutDown(TBaseArmyFormation army, out bool putBag, out bool recycle, out int armyId, out long id)
    {
        var target = UIObjectAt(Input.Pointer);
        recycle = IsRecycleTarget(target);
        putBag = !recycle && _barracksInfoObj.Contains(target);

        armyId = 0;
        id = 0;
        if (target.Alive?.FindAbove<UIDrag>() is { } card && card.ArmyId == army.armyId)
        {
            armyId = card.ArmyId;
            id = card.Id;
        }
    }

    /// <summary>Called when the player picks up a soldier.</summary>
    /// <param name="fromPos">The soldier's cell; <see cref="NoCell"/> for a card.</param>
    protected virtual void OnSoldierDragStarted(int armyId, int fromPos) { }

    /// <summary>Whether that cell has a label with the name of the soldier that is being dragged.</summary>
    protected virtual bool IsLabelled(int pos) => false;

    /// <summary>Called when the dragged card or soldier moves to another cell, or to <see cref="NoCell"/>.</summary>
    protected virtual void UpdateMergeableArmiesTween(int lastPos, int curPos) { }

    protected virtual void OnDropInBag(Card card, SceneObject target) { }

    /// <summary>Called when the server has been asked to place the card.</summary>
    protected virtual void OnPlaceRequested(Card card) { }

    protected virtual bool IsRecycleTarget(SceneObject? target) => false;

    static string? GetHeroRefusal(Card card)
    {
        if (!card.IsHero) return null;
        if (HeroGameData.I.GetHeroById(card.Id) is { } hero && IsPartnerPlaced(hero)) return LocalizationMgr.Get("Symbiotic_Marching_Tips");

        bool isPlaced = Formation.GetFormation().Any(cell => cell.IsHero && cell.armyId == card.ArmyId);
        return isPlaced ? LocalizationMgr.Get("Level_Hero_Repeat") : null;
    }

    static string? GetHeroSlotRefusal(Card card)
    {
        int places = MenuOepnUtils.GetFormationUnlockHeroCountAndOutLevel(out int nextEra);
        if (!card.IsHero || Formation.GetHeroCountFormation() < places) return null;

        return nextEra < 1
            ? LocalizationMgr.Format("Level_HeroMax", places)
            : LocalizationMgr.Format("level_Hero_Unlock2", CChapterReward.EraName(nextEra), places + 1);
    }

    static int BoardCellAt(Vector2 pointer) =>
        SynthesisController.PickFormation(LayerUtils.CLICK_TERRAIN_RAY_LAYER, pointer)?.posId ?? NoCell;

    SceneObject? UIObjectAt(Vector2 pointer)
    {
        UIInput.FindHits(pointer, hits, root.Get<Canvas>());
        return hits is [var top, ..] ? top : null;
    }

    void ShowFloatingCard(long id, int armyId, Vector2 pointer)
    {
        if (cloneObj == null) cloneObj = CreateFloatingCard(id, armyId);
        cloneObj.Active = true;
        if (cloneIconRoot.RectTransform.ScreenToLocal(pointer, root.Get<Canvas>().EventCamera, out var place))
            cloneObj.Transform.LocalPosition = new(place, 0);
    }

    SceneObject CreateFloatingCard(long id, int armyId)
    {
        var hero = HeroGameData.I.GetHeroById(id);
        var list = hero != null ? heroList : soldierList;
        var card = list.m_CellSceneObject!.Clone(cloneIconRoot);
        card.RectTransform.Pivot = new(.5f);

        if (hero != null)
            ShowHeroCell(card, hero);
        else
            ShowArmyCell(card, armyId, index: -1);

        foreach (var graphic in card.AllBelow<Graphic>(inactive: true)) graphic.Touchable = false;
        BoardFeedback.Pop(card.Transform, LiftedFromScale);
        return card;
    }

    void CleanCloneCell()
    {
        cloneObj.Alive?.Destroy();
        cloneObj = null;
    }

    void ShowPreview(long id, Vector2 pointer)
    {
        bool isNew = preview == null;
        preview ??= new TBaseArmyFormation(id, TBaseArmyFormation.NoPosition, isDeploy: false);
        preview.CreatTemporaryActor(isNew);
        preview.SetActive(true);
        if (isNew) _catchingFormationCell.Link(preview, idleFocus: false);

        var ray = GameInstance.MainCamera!.RayAt(pointer);
        if (ray.Intersects(new Plane(Vector3.UnitY, -HeldHeight), out float distance))
            preview.formationSceneObject!.Transform.Position = ray.At(distance);
    }

    /// <summary>Shows the name of the dragged card or soldier, unless the cell below has a label with the same name.</summary>
    void ShowNameOver(int pos)
    {
        if (IsLabelled(pos))
            _catchingFormationCell.Hide();
        else
            _catchingFormationCell.Show();
    }

    void Hover(int pos)
    {
        if (pos == hoveredPos) return;

        TerrainMgr.I.SetHighlightEnable(hoveredPos, false);
        TerrainMgr.I.SetHighlightEnable(pos, Formation.GetMatrixByPosId(pos)?.isUnLock == true);
        UpdateMergeableArmiesTween(hoveredPos, pos);
        hoveredPos = pos;
    }
}
