using Dizi.Game.Data;
using Dizi.Game.Sprite.Fight;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi;

/// <summary>The visible board: a tray with a tile for each cell. Methods have no effect on a cell without a tile.</summary>
public sealed class TerrainMgr : SessionIns<TerrainMgr>
{
    const string TemplateFolder = "Assets/q5/Q5Dizi/ResourceRoot/Template/Formation/Terrain/";
    const string FocusTemplate = "Assets/q5/Effects/Templates/Map/map_compose_shengjitishi.template";
    const int IdleFocusCount = 4;
    const float MinAddMarkAlpha = .2f;

    readonly List<TerrainItem> tiles = [];
    readonly List<SceneObject> idleFocusList = [];
    SceneObject? tray;
    bool isGridVisible;
    bool isIdleFocusEnabled = true;

    /// <summary>
    /// Seconds since the marks on empty cells started to fade out. They fade in again after one second, and the cycle restarts after two.
    /// </summary>
    float pulseTime;

    /// <summary>Whether the outer cells are shown. Each of them still has to be unlocked.</summary>
    public static bool IsWholeBoardOpen => MenuOepnUtils.CheckFuncOpenState("Unlock_battleground_grid");

    static SceneObject Root => GameInstance.TerrainPhanlanxBGRootTran.SceneObject;
    static FormationGameData Camp => FormationGameData.I;

    /// <summary>Creates the tiles if they don't exist yet. The board is hidden at first.</summary>
    public void Init()
    {
        if (tray == null)
        {
            LoadAndSetAllPhalanxBG();
            LoadIdleFocus();
        }

        foreach (var (posId, level) in Camp.GetFormationUnlockLv().Index()) SetLockLevelText(posId, level);
        HideGrid();
        FrameUpdateMgr.RegisterRenderingUpdate(this, FadeAddSprite);
    }

    public TerrainItem? GetPhalanx(int posId) => tray == null ? null : tiles.ElementAtOrDefault(posId);

    public void ShowGrid()
    {
        if (tray == null) return;

        bool isWhole = IsWholeBoardOpen;
        foreach (var tile in tiles) tile.root.Active = isWhole || !tile.OutRange5X5;
        tray.Child("Whole").Active = isWhole;
        tray.Child("Inner").Active = !isWhole;
        ShowLocks();
        isGridVisible = true;
        Root.Active = true;
    }

    public void HideGrid()
    {
        isGridVisible = false;
        Root.Active = false;
        if (tray == null) return;

        foreach (var tile in tiles)
        {
            tile.EndMerge();

            // The effect is played whenever it becomes active, even if that is because the board is shown.
            tile.comOnceEff.Active = false;
        }
    }

    /// <summary>Shows which cells are locked. Those that will be unlocked next also say when.</summary>
    public void ShowLocks()
    {
        int next = Camp.GetNextUnlockLv(LevelGameData.I.CurrGameLevel, LevelGameData.I.CurrEra);
        foreach (var cell in Camp.GetFormation())
        {
            SetUnLockVisible(cell.posId, cell.isUnLock, next);
            SetAddEnable(cell.posId, cell is { isUnLock: true, armyId: 0 });
        }
    }

    public void SetLockLevelText(int posId, int level) => GetPhalanx(posId)?.scriptGridLevel.SetUnlockLevel(level);

    /// <param name="showUnlockLevel">The label of a locked tile is only shown if it has this value.</param>
    public void SetUnLockVisible(int posId, bool isUnLock, int showUnlockLevel)
    {
        if (GetPhalanx(posId) is not { } tile) return;

        tile.unLockObj.Active = isUnLock;
        tile.lockObj.Active = !isUnLock;
        tile.scriptGridLevel.SceneObject.Active = showUnlockLevel > 0 && showUnlockLevel == tile.scriptGridLevel.GetUnlockLevel();
    }

    public void SetAddEnable(int posId, bool isShow) => GetPhalanx(posId)?.add.Active = isShow;
    public void SetHighlightEnable(int posId, bool isShow) => GetPhalanx(posId)?.highlight.Active = isShow;
    public void SetSelectEffEnable(int posId, bool isShow) => GetPhalanx(posId)?.selectEff.Active = isShow;

    /// <summary>Shows or hides the effect of a merge. Showing it always plays it from the start.</summary>
    public void SetComOnveEffEnable(int posId, bool isShow)
    {
        if (GetPhalanx(posId) is not { } tile) return;

        tile.comOnceEff.Active = false;
        tile.comOnceEff.Active = isShow;
    }

    /// <summary>Marks the cells that a soldier could merge with, where the screen allows merges.</summary>
    public void SetMergeableMatricesSelectEff(int armyId, int excludePosId, bool isShow)
    {
        foreach (var cell in Camp.GetFormation()) SetSelectEffEnable(cell.posId, false);
        if (!isShow || armyId == 0 || InputHandleDataLocator.I.Current?.AllowMergingSoldier() != true) return;

        foreach (var cell in Camp.EnumerateMergeableArmies(armyId, excludePosId))
            SetSelectEffEnable(cell.posId, true);
    }

    public void ShowMergeAnim(int posId, int baseID, int resultID)
    {
        if (GetPhalanx(posId) is not { } tile) return;

        if (isGridVisible) tile.PlayMerge(Camp.GetFormation()[posId], baseID, resultID);
        EventMgr.FireEvent(TEventType.LevelSoliderMergeSuccess, posId, resultID);
    }

    /// <summary>Points at up to two pairs that could be merged.</summary>
    public void RefreshIdleFocus()
    {
        bool isSeen = isGridVisible && tray != null;
        if (!isSeen || !isIdleFocusEnabled || SceneBattleManager.I.IsBoardInUse) return;

        List<int> cells = [];
        Camp.FillIdleFocusMergeList(cells, IdleFocusCount);
        foreach (var (i, mark) in idleFocusList.Index())
        {
            mark.Active = i < cells.Count;
            if (mark.Active) mark.Transform.LocalPosition = tiles[cells[i]].root.Transform.LocalPosition;
        }

        EventMgr.FireEvent(TEventType.EnableSoliderIdleFocus, cells);
    }

    public void HideAllIdleFocus()
    {
        foreach (var mark in idleFocusList) mark.Alive?.Active = false;
        EventMgr.FireEvent(TEventType.DisableSoliderIdleFocus);
    }

    /// <summary>Enabling this only takes effect at the next call of <see cref="RefreshIdleFocus"/>.</summary>
    public void EnableIdleFocus(bool enable)
    {
        isIdleFocusEnabled = enable;
        if (!enable) HideAllIdleFocus();
    }

    protected override void OnSessionEnd()
    {
        foreach (var part in tiles.Select(tile => tile.root).Concat(idleFocusList).Append(tray))
            part.Alive?.Destroy();
    }

    void LoadAndSetAllPhalanxBG()
    {
        tiles.Clear();
        foreach (var cell in Camp.GetFormation())
        {
            var tile = PlaceTemplate(TemplateFolder + "TerrainPhalanxBG.template", $"{cell.posId}", cell.CenterPosition);
            tile.Child("UnLock/Dark").Active = int.IsOddInteger(cell.posId);
            tiles.Add(new TerrainItem(tile, cell.posId));
        }

        tray = PlaceTemplate(TemplateFolder + "Tray.template", "Tray", Camp.GetFormation()[tiles.Count / 2].CenterPosition);
    }

    void LoadIdleFocus()
    {
        idleFocusList.Clear();
        while (idleFocusList.Count < IdleFocusCount)
            idleFocusList.Add(PlaceTemplate(FocusTemplate, "map_compose_focus", default));
    }

    static SceneObject PlaceTemplate(string template, string name, Vector3 place)
    {
        var copy = Content.Load<SceneObject>(template)!.Clone(Root);
        copy.Name = name;
        copy.Transform.LocalPosition = place;
        return copy;
    }

    void FadeAddSprite(float seconds)
    {
        if (!isGridVisible || tray == null) return;

        pulseTime = (pulseTime + seconds) % 2;
        float alpha = float.Lerp(MinAddMarkAlpha, 1, Math.Abs(pulseTime - 1));
        foreach (var tile in tiles)
            tile.AddSpriteRenderer.Color = tile.AddSpriteRenderer.Color with { A = alpha };
    }
}
