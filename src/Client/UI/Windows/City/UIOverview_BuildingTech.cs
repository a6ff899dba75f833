namespace UI;

/// <summary>The overview's lines about research, one for each queue.</summary>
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

    /// <summary>After the last research the queues rest for good, which is no news.</summary>
    public override bool HasFreeQueue => Research.Techs.HasFreeQueue() && !Research.Techs.IsComplete();

    protected override void Show(int index, UIOverviewItem item)
    {
        var tech = RunningIn(index);
        ShowQueue(item, tech?.EndStamp ?? 0, tech?.FullTime ?? 0);
        item.BtnSpeed!.Active = item.BarTime!.SceneObject.Active;
        if (item.TextFree.SceneObject.Active) item.TextFree.Value = LocalizationMgr.Get(WorkKey());
    }

    /// <summary>What a free queue could do.</summary>
    static string WorkKey()
    {
        if (Research.Techs.HasStepToTake()) return "Overview_free";

        return Research.Techs.HasSomethingToRefine() ? "Tech_to_refine" : "Tech_nothing_to_do";
    }

    static Dizi.Game.Data.BuildingTechInfo? RunningIn(int queue)
    {
        var running = Research.Techs.GetTechLevelUpInfo(queue);
        return running is { endStamp: not 0, techTp: not 0 } ? Research.Of(running.techTp) : null;
    }

    void SpeedUp(int queue)
    {
        if (RunningIn(queue) is { } tech) tech.OpenSpeedUp();
        Overview.CloseWnd();
    }
}
