namespace Dizi.UI;

// Merging all at a click, and what is shown of every merge.
public sealed partial class LevelBag
{
    const float LevelUpRise = 80;

    readonly MergeCelebration celebration = new();
    readonly SceneObject mergeAllButton;

    /// <summary>Lifts the name of the soldier who has just merged over his cell.</summary>
    readonly Animation levelUpAnim;
    readonly FormationCellUI levelUpAnimCell;

    /// <summary>Waits for the server's answer, after the player has let all merge.</summary>
    MergeShow? merging;

    /// <summary>Takes away the name of the soldier who has just merged; over a fight it would stand on the wrong place.</summary>
    public void OnLevelUpAnimEnd() => levelUpAnim.SceneObject.Active = false;

    /// <summary>Celebrates a merge once it has been seen on the board, but never while the player drags or reads.</summary>
    public void OnUpdate()
    {
        if (!celebration.IsDue || InputMgr.I.SynthesisCtrl.IsActorDraging) return;

        if (WndMgr.IsOnTop<UILevel>() && IsPreparing) celebration.Begin();
    }

    /// <summary>Celebrates before a fight that the player begins right after the merge. False if nobody is to be celebrated.</summary>
    public bool CelebrateNow() => celebration.Begin();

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

    void ShowMergeAll()
    {
        // On the first stage only a player who has put somebody into the camp needs it, and after a loss he is led to it.
        mergeAllButton.Active = MenuOepnUtils.IsPassFirstGameLevel || Formation.GetFormationBagSoldierCount() > 0;
        int merges = Formation.CountMerges();
        mergeAllButton.Child("Count").Active = merges > 0;
        mergeAllButton.Get<Text>("Count/Text").Value = $"{merges}";
    }

    /// <summary>Merging all is refused when it would change nothing, and while it is being done.</summary>
    static Reason? ReasonAgainstMerging()
    {
        if (Reason.WhileOwed<CampAutoComposeAck>() is { } wait) return wait;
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
