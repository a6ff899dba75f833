namespace UI;

/// <summary>Page with the areas held by the alliance, and the player's share of their gold.</summary>
sealed class TerritoryAreas(SceneObject root) : WindowPart<UIAllianceWarTerritoryList>(root)
{
    [PopupField("Top/Title")] Text count;
    [PopupField("NoHaveBtn")] SceneObject findButton;
    [PopupField("Template/Item")] SceneObject rowTemplate;
    [PopupField("Scroll View/Viewport/Content")] SceneObject list;

    readonly Dictionary<int, UIAllianceWarTerritoryInfo> rows = [];

    static AllianceWarGameData War => AllianceGameData.I.AllianceWarData;

    [PopupEvent(TEventType.AllianceWarAreaInfoUpdate)]
    [PopupEvent(TEventType.AllianceWarCentralCityInfoAck)]
    [PopupEvent(TEventType.AllianceWarAreaGiveUp)]
    [PopupEvent(TEventType.AllianceWarAreaRobbed)]
    [PopupEvent(TEventType.RankListAck)]
    public void Refresh()
    {
        var areas = War.OwnerCentralCityList;
        count.Value = LocalizationMgr.Format("Union_War_Territory_Text", areas.Count, MetaConfig.UnionWarBuildingNum);
        findButton.Active = areas.Count == 0;
        ShowGoldShare(areas.Sum(area => area.storedGold));
        ListAreas(areas);
    }

    protected override void OnLoad()
    {
        rootObj.Child("Top/Title/TipBtn").OnClick(() => UIActivityRules.Explain("Alliance_Land_Areas", "Union_War_Building_Rules"));
        findButton.OnClick(FindArea);
    }

    protected override void OnShown() => Every(1, () =>
    {
        foreach (var row in rows.Values) row.UpdateStoreGold();
    });

    void ListAreas(List<CentralCityInfo> areas)
    {
        foreach (int removedId in rows.Keys.Where(id => !areas.Exists(area => area.cfgID == id)).ToArray())
        {
            rows[removedId].Root.Destroy();
            rows.Remove(removedId);
        }

        foreach (var area in areas)
        {
            var row = rows.GetOrAdd(area.cfgID, _ => new(rowTemplate.Clone(list), Window.ShowMap));
            row.UpdateShowInfo(area);
        }
    }

    /// <summary>Shows the gold stored in all areas, and the player's share of it as a percentage and an amount.</summary>
    void ShowGoldShare(long stored)
    {
        float share = RankNewMgr.I.GetSelfPointPercentage();
        string[] totals = [UIStringUtils.ExchangeValue(stored), $"{share * 100:F1}%", UIStringUtils.ExchangeValue((long)(share * stored))];
        for (int item = 0; item < totals.Length; item++)
            rootObj.Get<Text>($"Top/Reward/Item{item + 1}/Num").Value = totals[item];
    }

    /// <summary>Moves the camera to the area nearest to the player's city, then opens its window.</summary>
    void FindArea()
    {
        if (LRandomMapBuilding.I.cityNearWarBuilding is not { IntPos: var (x, z) }) return;

        MainTabs.GoTo(WORLD, () => RMap.JumpToEntity(x, z, Open), Window.ShowMap);

        void Open()
        {
            if (War.GetCentralCityInfoByPos(x, z) is { } building) PopupManager.I.ShowPanel<UIAllianceWarBuilding>(building);
        }
    }
}
