namespace UI;

public sealed class UIAltarBuildingData : PopupData
{
    public long entityId;
}

/// <summary>An altar: which alliance holds it, and what that brings.</summary>
[Popup("Map/UIAltarBuilding")]
[OverTab(WORLD, Until = Until.TabClicked)]
public sealed class UIAltarBuilding : BasePopup
{
    const string Top = "Root/BG/Top/", Content = "Root/BG/Content/";

    [PopupField(Top + "ShareBtn")] SceneObject shareButton;
    [PopupField(Top + "StarBtn")] SceneObject saveButton;
    [PopupField(Top + "InfoBtn")] SceneObject aboutButton;
    [PopupField(Top + "Name/Level/NameText")] Text altarName;
    [PopupField(Content + "Icon/Img")] RawImage picture;
    [PopupField(Content + "Alliance/Name")] Text holder;
    [PopupField(Content + "Alliance/IconAllianceSymbol_q5")] SceneObject flag;
    [PopupField(Content + "Reward/Attrack/Icon")] Image bonusIcon;
    [PopupField(Content + "Reward/Attrack/Name")] Text bonus;

    AllianceShare share = null!;

    public override bool PopBackEnabled => true;
    public override PopupOverlayType OverlayType => PopupOverlayType.None;

    long EntityId => (Data as UIAltarBuildingData)?.entityId ?? 0;

    EntityInfo? Entity => LMapEntityManager.I.GetEntityInfo(EntityId);

    CUnionWarBuilding? Row => Entity?.ClientAltar?.BuildingCfg;

    protected override void OnStart()
    {
        share = new(Share, () => Close());
        shareButton.OnClick(share.Click);
        saveButton.OnClick(Save);
        aboutButton.OnClick(() =>
        {
            if (Row is { } row) PopupManager.I.ShowDialog<UIActivityRules>(new UIActivityRuleData { title = row.Name, rules = row.Desc });
        });
    }

    protected override void OnDataReady() => Show();

    [PopupEvent(TEventType.ChatGetAllUnionCustomRooms)]
    void OnRoomsKnown() => share.OnRoomsKnown();

    [PopupEvent(TEventType.EntityUpdate)]
    void OnEntityUpdate(EntityInfo entity)
    {
        if (entity.ID == EntityId) Show();
    }

    void Show()
    {
        if (Entity?.ClientAltar is not { } altar || Row is not { } row) return;

        altarName.Value = LocalizationMgr.Get(row.Name);
        if (row.DisplayKey != 0) UIHelper.SetRawImage(picture, row.DisplayKey, "Altar");
        if (row.PropertyIcon != 0) UIHelper.SetImage(bonusIcon, row.PropertyIcon, "Item");
        bonus.Value = altar.AltarEffect;

        var alliance = altar.union;
        flag.Active = alliance is { flag: not 0 };
        if (flag.Active) UIHelper.SetAllianceFlag(flag, alliance!.flag);
        holder.Value = alliance is { unionID: > 0 }
            ? ColorText.FormatColorText(alliance.name, "FFFFFFFF", "4095ff", $"[{alliance.nickName}] ")
            : LocalizationMgr.Get("Player_infos_file_null");
    }

    void Share()
    {
        if (Entity is not { } altar || Row is not { } row) return;

        var (x, _, z) = Formula.WorldToSharePosition(altar.Position);
        UIChatHelper.ShareCoordinateToAllianceChannel(row.Name, 0, ShareDataTypeEnum.FavoritesPos, LocalizationMgr.Get(row.Name), x, z);
    }

    void Save()
    {
        if (Entity is not { } altar || Row is not { } row) return;

        var (x, _, z) = Formula.WorldToSharePosition(altar.Position);
        UIFavoritesTipsPanel.Show(x, z, LocalizationMgr.Get(row.Name));
    }
}
