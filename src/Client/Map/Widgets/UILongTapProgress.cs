using Skeln.Map;

namespace UI;

/// <summary>Ring that fills up while the player holds a finger on free ground.</summary>
public sealed class UILongTapProgress : SpecialSortingUI
{
    [PopupField("CentreOther")] RectTransform trans;
    [PopupField("CentreOther/FillRing")] Image fillRing;

    public override string assetPath => "Map/ui4116LongTapProgress";
    public override bool SyncLoad => true;
    public override int SortingLayer => CustomSortingLayer.SceneEffect;
    public override WindowTraits Traits => WindowTraits.Uncounted | WindowTraits.NeverTop;

    public void ShowAt(Vector3 worldPosition)
    {
        Show();
        SetProgress(0);
        if (canvas.Alive is { } screen && MapMgr.MapCamera.Alive is { } camera)
            trans.AnchoredPosition = UIHelper.WorldToUIPoint(screen, worldPosition, camera);
    }

    /// <param name="progress">1 is a full ring.</param>
    public void SetProgress(float progress) => fillRing.Fill = progress;
}
