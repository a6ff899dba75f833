using Skeln.Map;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/ShowFilter")] public HudFilter Filter;
}

/// <summary>A drawer with the filter for objects on the map. Only available at the level of detail where monsters are icons.</summary>
public sealed class HudFilter(SceneObject root) : HudPart(root), IMapLodChangeHandler
{
    const int IconsLod = 4;

    [PopupField("EntityFilter")] SceneObject entityFilterObj;
    [PopupField("EntityFilter")] Animator anim;
    [PopupField("EntityFilter/ButtomBtn")] SceneObject entityFilterAnimBtn;
    [PopupField("EntityFilter/Tab/tabs")] SkelnTabGroup entityTabGroup;
    [PopupField("EntityFilter/Grid")] SceneObject entityFilterGridTran;

    bool isAnimOpen;

    /// <summary>Whether the open drawer covers the middle of a narrow window.</summary>
    public bool CoversCenter => isAnimOpen && entityFilterObj.Active && !Screen.IsWide;

    public void OnLodChange(int lod, float cameraHeight) => UpdateVisibility(lod);

    public override void OnTabSelected() => UpdateVisibility(MapMgr.CurrentLod);

    protected override void OnLoad()
    {
        // The drawer is shown and hidden depending on the camera height, but must remain open or closed.
        anim.KeepsState = true;

        // Skip the closing animation at the start.
        anim.Step(1);
        entityFilterAnimBtn.OnClick(ToggleDrawer);
        foreach (var tab in entityTabGroup.SceneObject.AllBelow<SkelnTab>(inactive: true))
        {
            int page = int.Parse(tab.TabTag);
            string name = LocalizationMgr.Get($"MapUnit_Page_{page}");
            tab.UpdateTabText(name, name);
            tab.AddTabClickEvent(() => ShowPage(page));
        }

        ShowPage(1);
    }

    protected override void OnShown() => MapLodChangeRegistry.Register(this);

    protected override void OnHidden() => MapLodChangeRegistry.Unregister(this);

    void UpdateVisibility(int lod) => entityFilterObj.Active = !Hud.isCity && lod == IconsLod;

    void ToggleDrawer()
    {
        isAnimOpen = !isAnimOpen;
        anim.Play(isAnimOpen ? "UI_MainEntityFilter_Open" : "UI_MainEntityFilter_Close");
    }

    void ShowPage(int page)
    {
        var kinds = LMapEntityShowFilter.I.GetMapEntityShowFilterGroup(page);
        UIHelper.FillSlots(entityFilterGridTran.Children, kinds, Show);
    }

    static void Show(SceneObject card, CR8MapUnitGroup kind)
    {
        card.Get<Image>("Icon").Picture = ResourceMgr.LoadSprite($"Art/map/{kind.Icon}");
        card.Get<Toggle>("Check").Show(
            LMapEntityShowFilter.I.GetMapEntityShowFilter(kind.Id),
            isOn => LMapEntityShowFilter.I.UpdateMapEntityShowFilter(kind.Id, isOn));
    }
}
