using BuildingTechData = Dizi.Game.Data.BuildingTechData;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Left_Top/BuildBtn")] public HudResearch Research;
}

/// <summary>The button that counts the busy research queues. A free one with something to research gets a dot.</summary>
public sealed class HudResearch(SceneObject root) : HudPart(root)
{
    static readonly string[] buildQueueKeys = ["Unlock_build_Queue1", "Unlock_build_Queue2", "Unlock_build_Queue3"];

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

        var (busy, open) = CountQueues();
        if (shownQueues != (busy, open)) Hud.Controls.TextBuild.Value = $"{busy} / {open}";
        shownQueues = (busy, open);
        Hud.Controls.GoRedBuild.Active = busy < open && BuildingTechData.I.CanUpLevel() != null;
    }

    static (int Busy, int Open) CountQueues()
    {
        int busy = 0;
        int open = 0;
        foreach (string key in buildQueueKeys)
        {
            if (!IsOpen(key)) continue;

            bool isBusy = BuildingTechData.I.GetTechLevelUpInfo(open) is { endStamp: not 0, techTp: not 0 };
            if (isBusy) busy++;
            open++;
        }

        return (busy, open);
    }
}
