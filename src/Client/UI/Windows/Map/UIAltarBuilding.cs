namespace UI;

public sealed class UIAltarBuildingData : MapEntityPopupData;

/// <summary>An altar, with the alliance that holds it and the bonus that it gives.</summary>
[Popup("Map/UIAltarBuilding")]
[OverTab(WORLD, ClosesOn = CloseTriggers.TabClicked)]
public sealed class UIAltarBuilding : HistoricPopup
{
    const string Top = "Root/BG/Top/";
    const string Content = "Root/BG/Content/";

    [PopupField("Root/BG/Top")] MapEntityPart thing;
    [PopupField(Top + "InfoBtn")] SceneObject aboutButton;
    [PopupField(Top + "Name/Level/NameText")] Text altarName;
    [PopupField(Content + "Icon/Img")] RawImage picture;
    [PopupField(Content + "Alliance/Name")] Text holder;
    [PopupField(Content + "Alliance/IconAllianceSymbol_q5")] SceneObject flag;
    [PopupField(Content + "Reward/Attrack/Icon")] Image bonusIcon;
    [PopupField(Content + "Reward/Attrack/Name")] Text bonus;

    public override bool PopBackEnabled => true;
    public override PopupOverlayType OverlayType => PopupOverlayType.None;

    ClientAltarInfo? Altar => thing.Entity?.ClientAltar;

    protected override void OnLoad() => aboutButton.OnClick(() =>
    {
        if (Altar?.BuildingCfg is { } row)
            UIActivityRules.Explain(row.Name, row.Desc);
    });

    protected override void OnShown() => Refresh();

    public override void Refresh()
    {
        if (Altar is not { BuildingCfg: { } row } altar) return;

        altarName.Value = LocalizationMgr.Get(row.Name);
        if (row.DisplayKey != 0) UIHelper.SetRawImage(picture, row.DisplayKey, "Altar");
        if (row.PropertyIcon != 0) UIHelper.SetImage(bonusIcon, row.PropertyIcon, "Item");
        bonus.Value = altar.AltarEffect;

        var alliance = altar.union;
        flag.Active = alliance is { flag: not 0 };
        if (flag.Active) UIHelper.SetAllianceFlag(flag, alliance!.flag);
        holder.Value = AllianceWarGameData.NameOf(alliance);
    }
}
