namespace Client.Tests;

// The examples of docs/windows.md for the main screen. Its class is only declared here so that they compile.

public sealed partial class UIMainPopup
{
    [PopupField("content/Left_Top/Harvest")] public HudHarvest Harvest = null!;

    public void ShowHarvest(int sheaves) => Harvest.Show(sheaves);
}

/// <summary>Shows the number of sheaves on the tabs with fields.</summary>
public sealed class HudHarvest(SceneObject root) : HudPart(root)
{
    [PopupField("Text")] Text label = null!;

    public void Show(int sheaves) => label.Value = $"{sheaves}";

    public override void OnTabSelected() => rootObj.Active = Tab is CITY or WORLD;

    protected override void OnLoad() => rootObj.OnClick(() => PopupManager.I.ShowPanel<UIHarvest>());

    [PopupEvent(TEventType.GameLevelChange)]
    void OnStageWon() => Show(0);
}

[OverTab(WORLD)]
[Popup("Samples/Note")]
public sealed class UIHarvest : BasePopup;
