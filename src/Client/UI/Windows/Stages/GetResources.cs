namespace Dizi.UI;

/// <summary>Overlay for the loot of defeated enemies, which floats up from where they fell. Its labels are reused.</summary>
public sealed class GetResources : UIBase
{
    const float LabelTime = 1;

    /// <summary>In UI units, like the size of a label.</summary>
    const float LabelRise = 150;

    static readonly Vector2 labelSize = new(130, 44);

    readonly Stack<SceneObject> spare = [];

    public override string assetPath => "GetResources/UIGetResources";
    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted;
    public override bool IsDiziPanel => true;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;
    public override int SortingLayer => CustomSortingLayer.SceneUI;

    /// <summary>Otherwise, labels would be lost if several enemies fell while the template was loading.</summary>
    public override bool SyncLoad => true;

    public void UpdateData(Vector3 coinPos, float coinNum)
    {
        var pool = sceneObject.Child("Pool");
        var label = spare.TryPop(out var used) ? used : sceneObject.Child("Root").Clone(pool);
        var start = FindFreePosition(coinPos, pool);

        label.Get<Text>("CoinNum").Value = $"+{coinNum}";
        label.Active = true;
        UpdateLabel(label, start, 0);
        Tween.Run(sceneObject, LabelTime, share => UpdateLabel(label, start, share)).Ease(Ease.InQuad).OnEnd(() => PutAway(label));
    }

    protected internal override void OnDataUpdated(object? data)
    {
        if (data is UIGetResourceInitData loot) UpdateData(loot.pot_World, loot.coin_Num);
    }

    protected override void OnShown() => OnDataUpdated(InitData);

    /// <summary>
    /// Returns the position of the defeated enemy, moved up until no other label overlaps it. Two adjacent numbers would look like one.
    /// </summary>
    static Vector2 FindFreePosition(Vector3 dropPosition, SceneObject pool)
    {
        var place = Vector2.Zero;
        if (GameInstance.MainCamera.Alive is { } camera)
            pool.RectTransform.ScreenToLocal(camera.WorldToScreen(dropPosition).XY, GameInstance.UICamera, out place);

        while (pool.Children.Any(other => other.Active && Overlaps(other.RectTransform.AnchoredPosition, place)))
            place.Y += labelSize.Y;
        return place;
    }

    static bool Overlaps(Vector2 one, Vector2 other)
    {
        var gap = Vector2.Abs(one - other);
        return gap.X < labelSize.X && gap.Y < labelSize.Y;
    }

    static void UpdateLabel(SceneObject label, Vector2 start, float share)
    {
        label.RectTransform.AnchoredPosition = start + new Vector2(0, LabelRise * share);
        label.Get<CanvasGroup>().Alpha = Math.Min(1, 2 * (1 - share));
    }

    void PutAway(SceneObject label)
    {
        label.Active = false;
        spare.Push(label);
    }
}

public sealed class UIGetResourceInitData : UIData
{
    public Vector3 pot_World;
    public float coin_Num;
}
