using Dizi.UIComponent;

namespace Dizi.UI;

/// <summary>The bag of the stage's screen. Here, soldiers can also be merged and sold, and labels show which ones match.</summary>
public sealed partial class LevelBag : FormationBag
{
    const float DrawButtonScale = 1.2f;

    readonly SceneObject recycleButton, drawButton;
    readonly Animation tent;

    /// <summary>Labels of the soldiers that the dragged one could merge with.</summary>
    readonly CellLabels partnerLabels;

    /// <summary>Labels of the pairs that are highlighted while nothing is being dragged.</summary>
    readonly CellLabels focusLabels;

    int draggingArmyId;

    /// <summary>The card that the server has been asked to place.</summary>
    Card? sent;

    public LevelBag(SceneObject window) : base(window, "Root/power/Text")
    {
        recycleButton = Node("Buttons/Content/Button4");
        mergeAllButton = root.Child("Root/Battle/MergeAll");
        drawButton = root.Child("Root/Battle/DrawCard");
        tent = root.Get<Animation>("Root/Battle/Barracks/Img");
        levelUpAnim = root.Get<Animation>("Root/CloneRoot/LevelIconAnim");
        levelUpAnimCell = new FormationCellUI(levelUpAnim.SceneObject.Child("LevelIcon"));
        levelUpAnim.SceneObject.Get<AnimationEndEventHandler>().SetEndAction(_ => OnLevelUpAnimEnd());
        partnerLabels = new CellLabels(_catchingFormationCell);
        focusLabels = new CellLabels(_catchingFormationCell);

        Node("Buttons/Content/Button1").OnClick(ClickAutoMerge, ReasonNotToMerge);
        mergeAllButton.OnClick(AutoMerge, ReasonNotToMerge);

        var rules = Node("Buttons/Content/Rules");
        rules.Active = true;
        rules.OnClick(() => WndMgr.Show<UIMergeSoldierHint>());
    }

    /// <summary>Also false until the first stage has been won, since no soldiers can be drawn before.</summary>
    public override bool AcceptsFreeCells => base.AcceptsFreeCells && drawButton.Active;

    protected override bool AllowsMerging => true;

    /// <summary>Also false while an enemy hero is introduced before the fight.</summary>
    bool IsPreparing => IsOpen || root.Child("Root/Battle").Active;

    public override void Attach()
    {
        base.Attach();
        Formation.OnFormationComposed += OnFormationComposed;
        Formation.OnBagChanged += ShowNextSteps;
        EventMgr.RegisterEvent(TEventType.LevelSoliderMergeSuccess, OnLevelSoliderMergeSuccess, this);
        EventMgr.RegisterEvent(TEventType.EnableSoliderIdleFocus, OnEnableSoliderIdleFocus, this);
        EventMgr.RegisterEvent(TEventType.DisableSoliderIdleFocus, focusLabels.Hide, this);
        MessageMgr.RegisterMsg<MergeInfoNtf>(this, celebration.Note);
        MessageMgr.RegisterMsg<CampAutoComposeAck>(this, OnAllMerged);
        ShowNextSteps();
    }

    public override void Detach()
    {
        base.Detach();
        Formation.OnFormationComposed -= OnFormationComposed;
        Formation.OnBagChanged -= ShowNextSteps;
        MessageMgr.UnregisterMsg(this);
        OnLevelUpAnimEnd();
        focusLabels.Hide();
    }

    /// <summary>If there are no units to place, draws attention to the button for drawing soldiers.</summary>
    public override void OnFreeCellClicked()
    {
        if (Formation.CanPlaceSoldier() || GameLevelMgr.I.CheckHaveHeroCanPutOnTeam())
        {
            base.OnFreeCellClicked();
            return;
        }

        BoardFeedback.Pop(drawButton.Transform, DrawButtonScale);
        FloatTips.FloatKey("Formation_cell_free");
    }

    public override void OnCatchCanceled()
    {
        TerrainMgr.I.SetMergeableMatricesSelectEff(draggingArmyId, NoCell, isShow: false);
        draggingArmyId = 0;
        recycleButton.Active = false;
        partnerLabels.Hide();
        base.OnCatchCanceled();
    }

    protected override void RefreshFormationChanged()
    {
        partnerLabels.Hide();
        base.RefreshFormationChanged();
        ShowNextSteps();

        // Whether a card has a partner depends on the board too.
        UpdateList();
    }

    protected override void OnFormationDeploy(int posId)
    {
        base.OnFormationDeploy(posId);
        if (sent is { } card && card.Id == Formation.GetMatrixByPosId(posId)?.armyId)
            LocateArmy(Math.Min(card.Index, _soldiers.Count - 1));
        sent = null;
    }

    protected override void ShowArmyCell(SceneObject card, int armyId, int index)
    {
        bool canMerge = index >= 0 && Formation.CanMerge(armyId);
        UIItemUtils.SetArmy(card, armyId, canMerge);
        card.Child("mergeable").Active = canMerge && armyId == draggingArmyId && index != Lifted?.Index;
    }

    protected override void OnSoldierDragStarted(int armyId, int fromPos)
    {
        draggingArmyId = armyId;
        recycleButton.Active = IsOpen && !IsHeroPage;
        TerrainMgr.I.SetMergeableMatricesSelectEff(armyId, fromPos, isShow: true);
        partnerLabels.Show(Formation.EnumerateMergeableArmies(armyId, fromPos), idleFocus: false);
    }

    protected override bool IsLabelled(int pos) => partnerLabels.At(pos) != null;

    protected override void UpdateMergeableArmiesTween(int lastPos, int curPos)
    {
        partnerLabels.At(lastPos)?.StopTweenLevelUp();
        partnerLabels.At(curPos)?.StartTweenLevelUp();
    }

    protected override void OnDropInBag(Card card, SceneObject target)
    {
        if (card.IsHero) return;

        if (IsRecycleTarget(target))
            ConfirmBagRecyleSoldier(card.ArmyId);
        else if (IsOnSameSoldier(card, target))
            Formation.MergeInBag(card.ArmyId);
    }

    protected override void OnPlaceRequested(Card card) => sent = card;

    protected override bool IsRecycleTarget(SceneObject? target) => recycleButton.Contains(target);

    /// <summary>Whether the target belongs to another card of the same soldier.</summary>
    static bool IsOnSameSoldier(Card card, SceneObject target) =>
        target.FindAbove<UIDrag>() is { } other && other.Id == card.Id && Card.Of(other).Index != card.Index;

    static void ConfirmBagRecyleSoldier(int armyId) => WndMgr.Show<UIResBox>(new UIResBoxData
    {
        Desc = LocalizationMgr.Get("Army_Warehouse_text12"),
        NumRes = CH<CArmy>.I(armyId)!.RecycleMoney,
        OnConfirm = () => Formation.CampRecycleSoldier(armyId),
    });

    void ShowNextSteps()
    {
        ShowMergeAll();
        ShowTent();
    }

    /// <summary>Makes the tent on the camp's button pulse while there is a soldier in the camp, and room for them on the board.</summary>
    void ShowTent()
    {
        tent.PlayOnEnable = Formation.CanPlaceSoldier();
        if (tent.PlayOnEnable)
        {
            tent.Play();
            return;
        }

        tent.Stop();
        tent.Transform.LocalScale = Vector3.One;
    }

    void OnEnableSoliderIdleFocus(List<int> places) =>
        focusLabels.Show(places.Select(pos => Formation.GetFormation()[pos]), idleFocus: true);
}
