namespace UI;

/// <summary>The city as a tab shows it: behind the main screen, and the back key leads away from it.</summary>
public abstract class CityScene : SceneUI
{
    public override int SortingLayer => CustomSortingLayer.SceneUI;

    public override ESortingOrder SortingOrder { get; set; } = ESortingOrder.MainCity;

    public override bool LFullScreen => true;

    public override bool SyncLoad => true;

    public override void Pop() => MainTabs.Return();
}
