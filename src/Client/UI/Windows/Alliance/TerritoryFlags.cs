namespace UI;

/// <summary>Page with the alliance's flags, and a button to place another.</summary>
sealed class TerritoryFlags(SceneObject root) : WindowPart<UIAllianceWarTerritoryList>(root)
{
    const string Page = "PageFlag/";

    [PopupField(Page + "Top/Title")] Text count;
    [PopupField(Page + "ScrollView")] ScrollViewPro list;
    [PopupField(Page + "Empty/Text")] Text noFlags;
    [PopupField(Page + "Cost")] SceneObject price;

    readonly Dictionary<SceneObject, UIAllianceWarTerritoryFlagInfo> rows = [];

    static LAllianceTerritoryBuilding Territory => LAllianceTerritoryBuilding.I;

    /// <summary>Text key of the reason why the player may not place another flag; null if they may. Ignores the price.</summary>
    static string? ReasonNotToPlaceFlag
    {
        get
        {
            if (Territory.MaxFlagsCount == 0) return "Alliance_Territory_No_Fort_Flag_Desc";
            if (Territory.Flags.Count >= Territory.MaxFlagsCount) return "Union_territory_flag_limit_desc";
            if (CUnionTerritory.FlagCfg is not { } row) return "Union_territory_flag_limit_desc";
            if (!TerritoryUtils.IsLargeEnoughFor(row)) return "ErrCodeUnionFortCannotBuild";

            bool mayBuild = LAllianceMgr.I.HavePermission(TerritoryUtils.BuildPermissionFor(row));
            return mayBuild ? null : "Union_territory_build_permission_limit_desc";
        }
    }

    /// <summary>Shows the flags and the number that the fortresses allow.</summary>
    [PopupEvent(TEventType.UnionFlagsInfo)]
    [PopupEvent(TEventType.UnionFortsInfo)]
    [PopupEvent(TEventType.UnionFortsInfoDel)]
    [PopupEvent(TEventType.AllianceInfoChange)]
    public void Refresh()
    {
        var flags = Territory.Flags;
        int maxCount = Territory.MaxFlagsCount;
        count.Value = $"{LocalizationMgr.Get("Union_territory_label_2")} {flags.Count}/{maxCount}";
        price.Active = flags.Count < maxCount && CUnionTerritory.FlagCfg != null;
        if (price.Active) TerritoryPrice.Show(price.Get<Text>("Have"), CUnionTerritory.FlagCfg!);

        noFlags.SceneObject.Parent!.Active = flags is [];
        noFlags.Value = LocalizationMgr.Get(maxCount == 0 ? "Alliance_Territory_No_Fort_Flag_Desc" : "Common_nothing_here");
        list.SetRows(flags, FillRow, resetPos: false);
    }

    protected override void OnLoad()
    {
        rootObj.Child(Page + "Add").OnClick(
            () => TerritoryUtils.GoToBuild(CUnionTerritory.FlagCfg!, Window.ShowMap), unless: () => ReasonNotToPlaceFlag);
        rootObj.Child(Page + "Top/Title/TipBtn").OnClick(() => UIAllianceWarTerritoryList.ExplainKind(UnionTerritoryType.Flag));
    }

    protected override void OnShown() => Every(1, () =>
    {
        foreach (var row in rows.Values) row.ShowProgress();
    });

    protected override void OnHidden()
    {
        foreach (var row in rows.Values) row.Clear();
    }

    void FillRow(SceneObject cell, FlagInfo flag) =>
        rows.GetOrAdd(cell, root => new(root, Window.ShowMap)).UpdateShowInfo(flag);
}
