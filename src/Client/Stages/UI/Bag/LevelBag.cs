using Dizi.Game.Sprite.Fight;
using Dizi.UIComponent;

namespace Dizi.UI;

/// <summary>The bag of the level screen. Here soldiers also merge and can be sent home, and labels show which ones fit together.</summary>
public sealed class LevelBag : FormationBag
{
    const float LevelUpRise = 80;
    const float DrawButtonScale = 1.2f;

    /// <summary>Seconds until two soldiers on the board have become one.</summary>
    const float MergeTime = .8f;

    readonly SceneObject mergeButton, mergeAllButton, recycleButton, drawButton;
    readonly Animation tent;

    /// <summary>Lifts the name of who has just merged over his cell.</summary>
    readonly Animation levelUpAnim;
    readonly FormationCellUI levelUpAnimCell;

    /// <summary>The labels of those with whom the held soldier could merge.</summary>
    readonly List<FormationCellUI> armyFormationCells = [];

    /// <summary>The labels of the pairs that are pointed out while nobody is held.</summary>
    readonly List<FormationCellUI> armyFocusCells = [];

    int draggingArmyId;

    /// <summary>The card that the server has been asked to place.</summary>
    Card? sent;

    /// <summary>The army id of who has merged and is still to be celebrated; 0 for none.</summary>
    int toCelebrate;
    float mergedAt;

    /// <summary>Waits for the server's answer, after the player has let all merge.</summary>
    MergeShow? merging;

    public LevelBag(SceneObject window) : base(window, "Root/power/Text")
    {
        mergeButton = Node("Buttons/Content/Button1");
        recycleButton = Node("Buttons/Content/Button4");
        mergeAllButton = root.Child("Root/Battle/MergeAll");
        drawButton = root.Child("Root/Battle/DrawCard");
        tent = root.Get<Animation>("Root/Battle/Barracks/Img");
        levelUpAnim = root.Get<Animation>("Root/CloneRoot/LevelIconAnim");
        levelUpAnimCell = new FormationCellUI(levelUpAnim.SceneObject.Child("LevelIcon"));
        levelUpAnim.SceneObject.Get<AnimationEndEventHandler>().SetEndAction(_ => OnLevelUpAnimEnd());
        mergeButton.OnClick(ClickAutoMerge, ReasonAgainstMerging);
        mergeAllButton.OnClick(AutoMerge, ReasonAgainstMerging);

        var rules = Node("Buttons/Content/Rules");
        rules.Active = true;
        rules.OnClick(() => WndMgr.Show<UIMergeSoldierHint>());
    }

    /// <summary>The first stage is about the soldiers who are there.</summary>
    public override bool TakesFreeCells => base.TakesFreeCells && drawButton.Active;

    protected override bool AllowsMerging => true;

    /// <summary>False also while a hero of the enemies is announced before the fight.</summary>
    bool IsPreparing => IsOpen || root.Child("Root/Battle").Active;

    public override void Attach()
    {
        base.Attach();
        Formation.OnFormationComposed += OnFormationComposed;
        Formation.OnBagChanged += ShowNextSteps;
        EventMgr.RegisterEvent(TEventType.LevelSoliderMergeSuccess, OnLevelSoliderMergeSuccess, this);
        EventMgr.RegisterEvent(TEventType.EnableSoliderIdleFocus, OnEnableSoliderIdleFocus, this);
        EventMgr.RegisterEvent(TEventType.DisableSoliderIdleFocus, HideIdleFocusArmyCell, this);
        MessageMgr.RegisterMsg<MergeInfoNtf>(this, OnMergeInfoNtf);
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
        HideIdleFocusArmyCell();
    }

    /// <summary>Points to the button that draws soldiers, while nobody waits in the camp.</summary>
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
        HideMergeableArmiesInfo();
        base.OnCatchCanceled();
    }

    /// <summary>Takes away the name of who has just merged; over a fight it would stand on the wrong place.</summary>
    public void OnLevelUpAnimEnd() => levelUpAnim.SceneObject.Active = false;

    /// <summary>Celebrates a merge once it has been seen on the board, but never while the player drags or reads.</summary>
    public void OnUpdate()
    {
        if (toCelebrate == 0 || Clock.Time < mergedAt + MergeTime) return;
        if (InputMgr.I.SynthesisCtrl.IsActorDraging || UIGuid.HaveWakeGuid()) return;

        if (InputHandleDataLocator.IsOnTop<UILevel>() && IsPreparing) Celebrate();
    }

    /// <summary>Celebrates before a fight that the player begins right after the merge. False if nobody is to be celebrated.</summary>
    public bool CelebrateNow()
    {
        if (toCelebrate == 0 || UIGuid.HaveWakeGuid()) return false;

        Celebrate();
        return true;
    }

    /// <summary>
    /// Lets all merge for a player who uses the keys. False when there is no merge to do. Soldiers in the camp may have been put aside, so
    /// it asks before it touches them.
    /// </summary>
    public bool MergeWhoWaits()
    {
        if (!root.Child("Root/Battle").Active || Formation.CountMerges() == 0) return false;

        if (Formation.GetFormationBagSoldierCount() == 0)
            AutoMerge();
        else
            ClickAutoMerge();
        return true;
    }

    protected override void RefreshFormationChanged()
    {
        HideMergeableArmiesInfo();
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

    protected override void OnSoldierHeld(int armyId, int fromPos)
    {
        draggingArmyId = armyId;
        recycleButton.Active = IsOpen && !IsHeroPage;
        TerrainMgr.I.SetMergeableMatricesSelectEff(armyId, fromPos, isShow: true);
        ShowMergeableArmiesInfo(armyId, fromPos);
    }

    protected override bool IsLabelled(int pos) => armyFormationCells.Exists(label => label.Army?.posId == pos);

    protected override void UpdateMergeableArmiesTween(int lastPos, int curPos)
    {
        foreach (var label in armyFormationCells)
        {
            if (label.Army?.posId == lastPos) label.StopTweenLevelUp();
            if (label.Army?.posId == curPos) label.StartTweenLevelUp();
        }
    }

    protected override void OnDropInBag(Card card, SceneObject target)
    {
        if (card.IsHero) return;

        if (IsRecycleTarget(target))
            ConfirmBagRecyleSoldier(card.ArmyId);
        else if (IsOnItsLike(card, target))
            Formation.MergeInBag(card.ArmyId);
    }

    protected override void OnSent(Card card) => sent = card;

    protected override bool IsRecycleTarget(SceneObject? target) => recycleButton.Holds(target);

    /// <summary>Whether the target belongs to another card of the same soldier.</summary>
    static bool IsOnItsLike(Card card, SceneObject target) =>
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

    void ShowMergeAll()
    {
        // On the first stage only who has put somebody into the camp needs it, and after a loss he is led to it.
        mergeAllButton.Active = MenuOepnUtils.IsPassFirstGameLevel || Formation.GetFormationBagSoldierCount() > 0;
        int merges = Formation.CountMerges();
        mergeAllButton.Child("Count").Active = merges > 0;
        mergeAllButton.Get<Text>("Count/Text").Value = $"{merges}";
    }

    /// <summary>Makes the tent on the camp's button beat while a soldier waits there and the board has room.</summary>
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

    /// <summary>Merging all is refused when it would change nothing, and while it is being done.</summary>
    static Reason? ReasonAgainstMerging()
    {
        if (MessageMgr.Owes(typeof(CampAutoComposeAck))) return "";
        if (Formation.CanMergeAuto(out int era, out int level)) return null;
        if (Formation.AreCalledBack || Formation.CanPlaceSoldier() || Formation.IsStrengthInCamp()) return null;

        return new Reason("", () => BoardFeedback.Refuse(WhyNobodyMerges(era, level)));
    }

    static string WhyNobodyMerges(int neededEra, int level) => neededEra < 1 || level < 1
        ? LocalizationMgr.Get("Army_Warehouse_text6")
        : LocalizationMgr.Format("Age_UnlockTips_ArmyStar", CChapterReward.EraName(neededEra), level);

    void ClickAutoMerge()
    {
        int merges = Formation.CountMerges();
        if (merges > 0)
        {
            Confirm(LocalizationMgr.Format("Army_Warehouse_text8", merges), AutoMerge);
            return;
        }

        // There is nothing to ask: the strongest only take their places, and nobody is lost.
        AutoMerge();
    }

    void AutoMerge()
    {
        AudioMgr.Instance.PlaySound(GameAudioID.compound_succeend);
        merging = new();
        MessageMgr.Send(new CampAutoComposeReq());
    }

    void OnAllMerged(CampAutoComposeAck answer)
    {
        merging?.Play();
        merging = null;
    }

    void OnFormationComposed(int posId)
    {
        BoardEffects.PlayOnCell("map_compose_y", posId);

        // A merge of two cells has played this at the drop already.
        if (sent is { } card && Formation.GetMatrixByPosId(posId)?.armyId == card.ArmyId + 1)
            TerrainMgr.I.ShowMergeAnim(posId, card.ArmyId, card.ArmyId + 1);
        sent = null;
    }

    /// <summary>Notes whom to celebrate: of several kinds at a new best level the highest, and among equals the last.</summary>
    void OnMergeInfoNtf(MergeInfoNtf notice)
    {
        var (kind, level) = notice.IDList.OrderBy(entry => entry.Value).LastOrDefault();
        if (kind == 0 || level == 0 || SceneBattleManager.I.IsFighting || UIGuid.HaveWakeGuid()) return;

        toCelebrate = kind * ArmyConfig.IdsPerKind + level;
        mergedAt = Clock.Time;
    }

    void Celebrate()
    {
        WndMgr.Show<UISoldierMaxUpgrade>(new UISoldierMaxUpgrade.CreateData { CurID = toCelebrate, LastID = toCelebrate - 1 });
        toCelebrate = 0;
    }

    static void Unlink(List<FormationCellUI> labels) => labels.ForEach(label => label.Unlink());

    void Link(List<FormationCellUI> labels, IEnumerable<TBaseArmyFormation> cells, bool idleFocus)
    {
        Unlink(labels);
        foreach (var (index, cell) in cells.Index())
        {
            if (index == labels.Count) labels.Add(_catchingFormationCell.Clone());
            labels[index].Link(cell, idleFocus);
            labels[index].Show();
        }
    }

    void ShowMergeableArmiesInfo(int armyId, int excludePosId) =>
        Link(armyFormationCells, Formation.EnumerateMergeableArmies(armyId, excludePosId), idleFocus: false);

    void HideMergeableArmiesInfo() => Unlink(armyFormationCells);

    void HideIdleFocusArmyCell() => Unlink(armyFocusCells);

    void OnEnableSoliderIdleFocus(List<int> places) =>
        Link(armyFocusCells, places.Select(pos => Formation.GetFormation()[pos]), idleFocus: true);

    void OnLevelSoliderMergeSuccess(int posId, int armyId)
    {
        if (TerrainMgr.I.GetPhalanx(posId) is not { } tile) return;

        levelUpAnim.SceneObject.Active = true;
        levelUpAnim.RectTransform.AnchoredPosition =
            UIHelper.WordToScenePoint(root.RectTransform, tile.root.Transform.Position) + new Vector2(0, LevelUpRise);
        levelUpAnimCell.UpdateArmyInfo(armyId, idleFocus: false);
        levelUpAnim.Stop();
        levelUpAnim.Play("ui_level_levelupAnim");
    }
}
