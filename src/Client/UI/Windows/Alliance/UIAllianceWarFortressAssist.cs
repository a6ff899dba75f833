namespace UI;

public sealed class UIAllianceWarFortressAssistData : MapEntityPopupData;

/// <summary>Line-ups in an alliance's fortress or flag.</summary>
[Popup("AllianceFortress/UIAllianceFortressTeamList")]
public sealed class UIAllianceWarFortressAssist : GarrisonWindow<long>
{
    [PopupField("Root")] MapEntityPart thing;
    [PopupField("Root/Top/State")] Text state;
    [PopupField("Root/Top/Slider")] Slider slider;
    [PopupField("Root/Top/Slider/Text")] Text sliderText;
    [PopupField("Root/Add/BG/UniformText/txt1")] Text sendText;

    TerritoryBuildingStateTimer timer = null!;

    EntityInfo? Entity => thing.Entity;

    protected override MarchArgs? Order => Entity == null ? null : new() { targetId = thing.Id, act = MarchActOccupy };

    /// <summary>Enemies inside are attacked, so they don't take up any room.</summary>
    protected override bool IsFull
    {
        get
        {
            if (Entity?.BuildingInfo is not { Cfg: { } row } building) return false;

            bool hasFoes = building.troops.Exists(troop => IsFoe(LMapEntityManager.I.GetEntityInfo(troop)));
            return building.troops.Count >= row.DefenseMember && !hasFoes;
        }
    }

    protected override IReadOnlyList<long> Entries => Entity?.BuildingInfo?.troops ?? [];

    protected override void OnLoad()
    {
        base.OnLoad();
        timer = new(slider, sliderText);
    }

    protected override void OnShown()
    {
        Refresh();
        Every(1, timer.Tick);
    }

    protected override void OnHidden() => timer.StopTimer();

    protected override void Fill(SceneObject row, long troop, int place)
    {
        ShowTroop(row, troop);
        row.Child("CloseBtn").OnClick(() => ConfirmRecall(troop, Hide));
    }

    public override void Refresh()
    {
        if (Entity is not { BuildingInfo: { Cfg: { } row } building } entity) return;

        title.Value = $"{LocalizationMgr.Get(row.Name)} Lv.{row.Level}";
        TerritoryPicture.Show(picture, row, entity.owner?.ID ?? 0);
        state.Value = $"{building.GetState()}  {building.troops.Count}/{row.DefenseMember}";
        sendText.Value = building.SendButtonText;
        timer.RefreshData(building);
        timer.Tick();
        ShowEntries();
    }
}
