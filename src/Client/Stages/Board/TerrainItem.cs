namespace Dizi;

/// <summary>The tile under one cell of the board, with its marks and effects.</summary>
public sealed class TerrainItem(SceneObject tile, int posId)
{
    const int InnerRows = 5;

    readonly List<TBaseArmyFormation> previews = [];
    TBaseArmyFormation? merged;

    public SceneObject root => tile;
    public int index => posId;

    /// <summary>Marks the cell as free.</summary>
    public SceneObject add { get; } = tile.Child("Add");

    public SpriteRenderer AddSpriteRenderer { get; } = tile.Get<SpriteRenderer>("Add");
    public SceneObject highlight { get; } = tile.Child("HighLight");

    /// <summary>Shown if the soldier that is being dragged, or is under the mouse, could merge here.</summary>
    public SceneObject selectEff { get; } = tile.Child("map_compose_loop");

    public SceneObject comOnceEff { get; } = tile.Child("map_compose_once");
    public SceneObject unLockObj { get; } = tile.Child("UnLock");
    public SceneObject lockObj { get; } = tile.Child("Lock");
    public SceneObject mergeAnim { get; } = tile.Child("MergeNode");
    public TerrainGridLevel scriptGridLevel { get; } = tile.Child("Lock").FindBelow<TerrainGridLevel>(inactive: true)!;

    /// <summary>Whether the tile is in the last two rows or on a side. Such tiles are hidden at first.</summary>
    public bool OutRange5X5
    {
        get
        {
            var (row, col) = Math.DivRem(posId, ArmyConfig.PlayerArmyColCellNum);
            return row >= InnerRows || col is 0 or > InnerRows;
        }
    }

    /// <summary>Shows two previews of the old card that merge into one of the new card. The real cell is hidden in the meantime.</summary>
    public void PlayMerge(TBaseArmyFormation cell, int baseID, int resultID)
    {
        EndMerge();
        merged = cell;
        cell.SetActive(false);
        AddPreview("BaseNode1", baseID);
        AddPreview("BaseNode2", baseID);
        AddPreview("ResultNode", resultID);
        mergeAnim.Get<AnimationEndEventHandler>().SetEndAction(_ =>
        {
            EndMerge();
            TerrainMgr.I.RefreshIdleFocus();
        });
        mergeAnim.Active = true;
    }

    public void EndMerge()
    {
        mergeAnim.Active = false;
        merged?.SetActive(true);
        merged = null;
        foreach (var preview in previews) preview.Dispose();
        previews.Clear();
    }

    void AddPreview(string node, int armyId)
    {
        var preview = new TBaseArmyFormation(armyId, TBaseArmyFormation.NoPosition, isDeploy: false);
        preview.CreatTemporaryActor();
        preview.formationSceneObject!.SetParent(mergeAnim.Child(node), keepPlace: false);
        preview.formationSceneObject.Transform.ResetLocal();
        previews.Add(preview);
    }
}
