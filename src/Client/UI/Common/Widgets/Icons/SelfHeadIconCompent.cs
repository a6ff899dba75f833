namespace UI;

/// <summary>Makes a portrait show the player, without any code in its window.</summary>
public sealed class SelfHeadIconCompent : Component
{
    SelfIconWidget? widget;

    public SelfIconWidget SelfIconWidget => widget ??= new(SceneObject);

    protected override void OnEnable() => SelfIconWidget.RefreshData();

    protected override void OnDestroy() => widget?.Destroy();
}
