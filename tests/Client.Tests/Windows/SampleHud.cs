namespace Client.Tests;

// The examples of docs/windows.md that belong to the main screen. Its class has a part here only to be built.

public sealed partial class UIMainPopup
{
    [PopupField("content/Left_Top/Harvest")] public HudHarvest Harvest = null!;

    public void ShowHarvest(int sheaves) => Harvest.Show(sheaves);
}

/// <summary>Counts the sheaves on the tabs that have fields.</summary>
public sealed class HudHarvest(SceneObject root) : HudPart(root)
{
    [PopupField("Text")] Text label = null!;

    public void Show(int sheaves) => label.Value = $"{sheaves}";

    public override void OnTab() => rootObj.Active = Tab is CITY or WORLD;

    protected override void OnLoad() => rootObj.OnClick(() => PopupManager.I.ShowPanel<UIHarvest>());

    [PopupEvent(TEventType.GameLevelChange)]
    void OnStageWon() => Show(0);
}

[OverTab(WORLD)]
[Popup("Samples/Note")]
public sealed class UIHarvest : BasePopup;
