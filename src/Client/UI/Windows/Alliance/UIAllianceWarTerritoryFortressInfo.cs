namespace UI;

/// <summary>Row of a kind of fortress, with its requirements or the state of the alliance's own fortress.</summary>
public sealed class UIAllianceWarTerritoryFortressInfo : TerritoryBuildingRow
{
    readonly CUnionTerritory cfg;
    readonly SceneObject buildButton;

    public UIAllianceWarTerritoryFortressInfo(SceneObject root, CUnionTerritory cfg, Action leave) : base(root, leave)
    {
        this.cfg = cfg;
        buildButton = root.Child("Item/BuildBtn");
        buildButton.OnClick(
            () => TerritoryUtils.GoToBuild(cfg, leave),
            unless: () => TerritoryUtils.IsLargeEnoughFor(cfg) ? RankRefusal : "ErrCodeUnionFortCannotBuild");
        root.Child("Item/GoBtn").OnClick(OpenOnMap);
        if (cfg.PreviewAsset > 0)
            UIHelper.SetRawImage(root.Get<RawImage>("Item/Left/Icon"), cfg.PreviewAsset, TerritoryPicture.Folder);

        ShowGains();
    }

    protected override ITerritoryBuilding? Building => LAllianceTerritoryBuilding.I.TryGetFortInfoByCfgId(cfg.Id);
    protected override AlliancePermissionEnum Right => AlliancePermissionEnum.UnionAuthorityCreateFort;

    public void Refresh()
    {
        Show(cfg);
        bool isMissing = Building == null;
        Root.Child("Item/TipText").Active = isMissing;
        ShowRequirements();

        buildButton.Active = isMissing;
        Root.Child("Item/Cost").Active = isMissing;
        TerritoryPrice.Show(Root.Get<Text>("Item/Cost/Have"), cfg);
        Root.Child("Item/GoBtn").Active = Building is { state: not FortStateBuilding };
        Root.Get<Text>("Item/GoBtn/UniformText/txt1").Value = Building?.SendButtonText ?? "";
    }

    /// <summary>Shows the fortress's bonuses and, if there is room, the number of flags that it allows.</summary>
    void ShowGains()
    {
        const int lines = 3;
        List<(string Title, string Gain)> gains =
        [
            .. cfg.Property.Select(id => CH<CUnionTerritoryProperty>.I(id)).OfType<CUnionTerritoryProperty>().Select(GainOf),
            (LocalizationMgr.Get("Union_territory_label_2"), $"+{cfg.Flag}"),
        ];
        UIHelper.FillSlots(UIHelper.NumberedNodes(Root, "Item/Right/Desc", lines), gains, (line, entry) =>
        {
            line.Get<Text>("Title").Value = entry.Title;
            line.Get<Text>("Text").Value = entry.Gain;
        });
    }

    static (string Title, string Gain) GainOf(CUnionTerritoryProperty bonus)
    {
        float share = PlayerBuffHelper.GetRealPropValue(bonus.BuffPropertyId, bonus.Value);
        return (LocalizationMgr.Get(bonus.Desc), $"{share * 100:0.#}%");
    }

    /// <summary>Shows the alliance's members and power, compared with what the fortress requires.</summary>
    void ShowRequirements()
    {
        LAllianceMgr.I.GetUnionMemberNum(out int members, out _);
        ShowRequirement("Member", $"{members}/{cfg.BuildMember}", members < cfg.BuildMember);

        long power = LAllianceMgr.I.GetUnionPower();
        string powerText = UIStringUtils.ExchangeValue(power);
        string needed = UIStringUtils.ExchangeValue((long)cfg.BuildPower);
        ShowRequirement("Text", $"{powerText}/{needed}", power < cfg.BuildPower);

        bool isMet = TerritoryUtils.IsLargeEnoughFor(cfg);
        Root.Child("Item/TipText/Text/HaveFortress").Active = isMet;
        Root.Child("Item/TipText/Text/NoFortress").Active = !isMet;
    }

    void ShowRequirement(string name, string amounts, bool isLacking)
    {
        var label = Root.Get<Text>("Item/TipText/" + name);
        label.Value = amounts;
        ShortageColor.Show(label, isLacking);
    }
}
