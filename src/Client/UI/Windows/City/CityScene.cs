namespace UI;

/// <summary>Base class for the city tab's scenes. They are shown behind the main screen, and the back key leaves them.</summary>
public abstract class CityScene : SceneUI
{
    public override int SortingLayer => CustomSortingLayer.SceneUI;

    public override ESortingOrder SortingOrder { get; set; } = ESortingOrder.MainCity;

    public override bool LFullScreen => true;

    public override bool SyncLoad => true;

    public override void Pop() => MainTabs.Return();
}
