namespace UI;

/// <summary>
/// Updates the progress bar of a fortress or flag between the server's records. While the building is planned or under construction, the
/// text alternates between the remaining time and the progress. Call <see cref="Tick"/> once per second.
/// </summary>
public sealed class TerritoryBuildingStateTimer(Slider timeSlider, Text timeText)
{
    const int SecondsPerText = 6;
    const float FadeSeconds = 1;

    ITerritoryBuilding? building;
    int seconds;
    bool isToggled;

    /// <summary>Whether the building is planned or under construction. The bar then shows the progress.</summary>
    public bool IsUnfinished => IsPlanned || building?.state == FortStateBuilding;

    bool IsPlanned => building?.IsPlanned == true;

    /// <summary>The text of a planned building starts with the time, that of one under construction with the progress.</summary>
    bool ShowsBuildTime => IsPlanned != isToggled;

    /// <summary>Keeps the previous record if the new one is null.</summary>
    public void RefreshData(ITerritoryBuilding? record)
    {
        building = record ?? building;
        RefreshBuildTime();
    }

    public void Tick()
    {
        if (timeSlider.Alive == null || building == null) return;

        if (IsUnfinished && ++seconds >= SecondsPerText)
        {
            seconds = 0;
            isToggled = !isToggled;
            Fade(to: IsPlanned ? 0 : .1f);
            NTimer.CountDown(FadeSeconds, () =>
            {
                RefreshBuildTime();
                Fade(to: 1);
            });
        }
        else
        {
            RefreshBuildTime();
        }
    }

    /// <summary>Call this when the building is no longer shown. The text then starts from the beginning for the next one.</summary>
    public void StopTimer()
    {
        seconds = 0;
        isToggled = false;
        if (timeText.Alive != null) Fade(to: 1);
    }

    void RefreshBuildTime()
    {
        if (timeSlider.Alive == null || building is not { Cfg: { } row }) return;

        var progress = building.CalcProgress();
        timeSlider.Value = progress.Share;
        timeText.Value = IsUnfinished && ShowsBuildTime && progress.Left > 0
            ? UIHelper.GetFormatTime(progress.Left)
            : $"{progress.Value}/{row.Durability}";
    }

    void Fade(float to)
    {
        if (timeText.Alive is { } text)
            UIActionMgr.RunAction(text.SceneObject, new AlphaAllTo(to, FadeSeconds));
    }
}
