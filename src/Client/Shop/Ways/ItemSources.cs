using Game.Level;

namespace Logic;

/// <summary>Leads to places where the player can get items: on the map, and in the alliance.</summary>
static class ItemSources
{
    /// <summary>Searches for monsters of a type. At first, shows the player the button for the search instead.</summary>
    public static void FindMonsters(int searchEnemyIndex)
    {
        if (!MenuOepnUtils.CheckFuncOpenState("UnlockWorldBtn", isShowFalseTips: true)) return;

        FieldVisit.I.RunAfterLeaving(() =>
        {
            MainTabs.CloseWindows();
            var hints = PlayerTriggerPrefMgr.I;
            int shown = hints.Get(hints.ClickSearchTimesSaveKey);
            if (shown >= MetaConfig.NewFunctionGuidelines)
            {
                MainTabs.GoTo(WORLD, () => LSearch.I.SearchMonster(searchEnemyIndex));
                return;
            }

            hints.Save(hints.ClickSearchTimesSaveKey, shown + 1);
            PointAtSearch(searchEnemyIndex);
        });
    }

    public static void FindResourcePoints() => Search(TaskUtils.MapSearch.Resources);

    public static void FindRallies()
    {
        if (LPlayer.I.IsPlayerInUnion())
            Search(TaskUtils.MapSearch.RallyTargets);
        else if (MenuOepnUtils.CheckFuncOpenState("RallyBtnUnlockStage", isShowFalseTips: true))
            FindAlliance();
    }

    public static void OpenAllianceShop()
    {
        if (LPlayer.I.IsPlayerInUnion())
        {
            PopupManager.I.ClearAllPanel();
            AllianceShopMgr.I.OpenAllianceShop();
        }
        else
        {
            FindAlliance();
        }
    }

    /// <summary>Points at the button for the map's search, and makes the search start with these monsters.</summary>
    static void PointAtSearch(int searchEnemyIndex)
    {
        TaskUtils.JumpToWorld(TaskUtils.MapSearch.None);
        LSearch.I.Type = SearchTargetType.ST_Monster;
        LSearch.I.Choose = searchEnemyIndex;

        var search = new UIGuidItem
        {
            UIName = nameof(UIMainPopup),
            UIItem = "content/MenuRoot/Menu/World",
            Dialogue = "Search_button_hint",
            DialogueOffset = new(0, 220, 0),
            figherOffset = new(-40, 60, 0),
            startDelay = 1,
            slide = true,
        };
        UIGuid.StartGuid(new UIGuidData { guidItems = [search] }, forceGuid: true);
    }

    /// <param name="target">One of <see cref="TaskUtils.MapSearch"/>.</param>
    static void Search(int target)
    {
        if (!MenuOepnUtils.CheckFuncOpenState("RallyBtnUnlockStage", isShowFalseTips: true)) return;

        FieldVisit.I.RunAfterLeaving(() =>
        {
            MainTabs.CloseWindows();
            TaskUtils.JumpToWorld(target);
        });
    }

    static void FindAlliance()
    {
        if (!MenuOepnUtils.CheckFuncOpenState("UnlockUnionBtn", isShowFalseTips: true)) return;

        MainTabs.CloseWindows();
        MainTabs.Switch(ALLIANCE);
    }
}
