using BuildingTechData = Dizi.Game.Data.BuildingTechData;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Left_Top/BuildBtn")] public HudResearch Research;
}

/// <summary>
/// A button with the number of research queues in use. If one is free and something can be researched, there is a red dot.
/// </summary>
public sealed class HudResearch(SceneObject root) : HudPart(root)
{
    (int Busy, int Open) shownQueues = (-1, -1);

    public override void OnSecond() => ShowQueues();

    protected override void OnLoad() => rootObj.OnClick(() =>
    {
        PopupManager.I.ShowDialog<UIBuildingTechQueue>(new UIBuildingTechQueue.CreateData { TechTypeID = 0 });
        Hud.CloseMenu();
    });

    protected override void OnShown() => ShowQueues();

    void ShowQueues()
    {
        rootObj.Active = IsOpen("Unlock_build_Show");
        if (!rootObj.Active) return;

        var techs = BuildingTechData.I;
        var queues = (Busy: techs.BusyQueueCount, Open: techs.CountQueues());
        if (shownQueues != queues) Hud.Controls.TextBuild.Value = $"{queues.Busy} / {queues.Open}";
        shownQueues = queues;
        Hud.Controls.GoRedBuild.Active = techs.CanUpLevel() != null;
    }
}
