namespace UI;

/// <summary>The overview's research section, with a row for each queue.</summary>
sealed class UIOverview_BuildingTech : OverviewSection
{
    public UIOverview_BuildingTech(SceneObject root, UIOverview overview) : base(root, overview, OverviewKind.BuildingTech)
    {
        foreach (var (i, item) in Items.Index())
        {
            item.BtnGo.OnClick(() => TaskUtils.JumpToEra(UIEra.eEraWidgetType.Tech));
            item.BtnSpeed!.OnClick(() => SpeedUp(i));
        }
    }

    /// <summary>False once everything has been researched.</summary>
    public override bool HasFreeQueue => Research.Techs.HasFreeQueue() && !Research.Techs.IsComplete();

    protected override void Show(int index, UIOverviewItem item)
    {
        var tech = GetRunningTech(index);
        ShowQueue(item, tech?.EndStamp ?? 0, tech?.FullTime ?? 0);
        item.BtnSpeed!.Active = item.BarTime!.SceneObject.Active;
        if (item.TextFree.SceneObject.Active) item.TextFree.Value = LocalizationMgr.Get(FreeQueueKey());
    }

    /// <summary>Text key for a free queue. If there is nothing to research, it suggests refining instead, if that is possible.</summary>
    static string FreeQueueKey()
    {
        if (Research.Techs.HasLevelToResearch()) return "Overview_free";

        return Research.Techs.HasTechToRefine() ? "Tech_to_refine" : "Tech_nothing_to_do";
    }

    static Dizi.Game.Data.BuildingTechInfo? GetRunningTech(int queue)
    {
        var running = Research.Techs.GetTechLevelUpInfo(queue);
        return running is { endStamp: not 0, techTp: not 0 } ? Research.Of(running.techTp) : null;
    }

    void SpeedUp(int queue)
    {
        if (GetRunningTech(queue) is { } tech) tech.OpenSpeedUp();
        Overview.CloseWnd();
    }
}
