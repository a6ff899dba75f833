namespace Dizi.UI;

// Merges all soldiers at a click, and shows the results of merges on the board.
public sealed partial class LevelBag
{
    const float LevelUpRise = 80;

    readonly MergeCelebration celebration = new();
    readonly SceneObject mergeAllButton;

    /// <summary>Makes the name of a soldier who has just merged rise above their cell.</summary>
    readonly Animation levelUpAnim;
    readonly FormationCellUI levelUpAnimCell;

    /// <summary>Set after the player has merged all soldiers, until the server answers.</summary>
    MergeAnimation? merging;

    /// <summary>Hides the name of the soldier who has just merged. During a fight, it would be in the wrong place.</summary>
    public void OnLevelUpAnimEnd() => levelUpAnim.SceneObject.Active = false;

    /// <summary>Celebrates a merge once it has been seen on the board.</summary>
    public void OnUpdate()
    {
        if (!celebration.IsDue || InputMgr.I.SynthesisCtrl.IsActorDraging) return;

        if (WndMgr.IsOnTop<UILevel>() && IsPreparing) celebration.Begin();
    }

    /// <summary>Celebrates immediately, since the player is about to start a fight. Returns false if nothing is celebrated.</summary>
    public bool CelebrateNow() => celebration.Begin();

    /// <summary>
    /// Merges all soldiers for a player who uses the keyboard. Returns false if that isn't possible. The player may have put soldiers into
    /// the camp on purpose, so if there are any, this asks first.
    /// </summary>
    public bool TryMergeAll()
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
        // At the first stage, the button isn't needed until the player has lost, or has soldiers in the camp.
        mergeAllButton.Active =
            MenuOepnUtils.IsPassFirstGameLevel || LossAdvice.HasLost || Formation.GetFormationBagSoldierCount() > 0;
        int merges = Formation.CountMerges();
        mergeAllButton.Child("Count").Active = merges > 0;
        mergeAllButton.Get<Text>("Count/Text").Value = $"{merges}";
    }

    /// <summary>
    /// Returns the reason why merging all soldiers isn't possible: it wouldn't change anything, or the last request hasn't been answered.
    /// </summary>
    static Reason? ReasonNotToMerge()
    {
        if (Reason.WhilePending<CampAutoComposeAck>() is { } reason) return reason;
        if (Formation.CanMergeAuto(out int era, out int level)) return null;
        if (Formation.HasRecalledAll || Formation.CanPlaceSoldier() || Formation.CanStrengthenFromCamp()) return null;

        return new Reason("", () => BoardFeedback.ShowRefusal(GetMergeRefusal(era, level)));
    }

    static string GetMergeRefusal(int neededEra, int level) => neededEra < 1 || level < 1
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

        // This needs no confirmation: the strongest soldiers are only moved to the board, and none are lost.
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

        // After a merge of two cells, this has already been played when the soldier was dropped.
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
