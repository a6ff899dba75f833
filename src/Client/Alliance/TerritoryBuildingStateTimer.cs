namespace UI;

/// <summary>
/// Keeps the bar of a fortress or flag going between the server's records. While it is to be built or being built, its text tells by turns
/// how long that takes and how much of it stands. Call <see cref="Tick"/> once a second.
/// </summary>
public sealed class TerritoryBuildingStateTimer(Slider timeSlider, Text timeText)
{
    const int SecondsOfEach = 6;
    const float FadeSeconds = 1;

    ITerritoryBuilding? building;
    int seconds;
    bool isTurned;

    /// <summary>Whether the building is planned or being built. The bar then says how far it is.</summary>
    public bool IsUnfinished => IsPlanned || building?.state == FortStateBuilding;

    bool IsPlanned => building?.IsPlanned == true;

    /// <summary>A plan begins with the time that it takes, a building site with how much of it stands.</summary>
    bool ShowsBuildTime => IsPlanned != isTurned;

    /// <summary>Nothing changes when there is no record.</summary>
    public void RefreshData(ITerritoryBuilding? record)
    {
        building = record ?? building;
        RefreshBuildTime();
    }

    public void Tick()
    {
        if (timeSlider.Alive == null || building == null) return;

        if (IsUnfinished && ++seconds >= SecondsOfEach)
        {
            seconds = 0;
            isTurned = !isTurned;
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

    /// <summary>Stops turning the text, so that the next building begins anew.</summary>
    public void StopTimer()
    {
        seconds = 0;
        isTurned = false;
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
