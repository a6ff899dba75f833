namespace UI;

/// <summary>Progress bar for the training in the barracks.</summary>
sealed class TrainingBar(Slider bar, Text timeLeft, Text trained)
{
    public void Refresh()
    {
        var barracks = LEvolution.I;
        bar.SceneObject.Active = barracks.TimeLeft > 0;
        if (barracks.TimeLeft == 0) return;

        bar.Value = barracks.Progress;
        timeLeft.Value = UIHelper.GetFormatTime(barracks.TimeLeft);
        trained.Value = $"{barracks.TrainedCount} / {barracks.produceNum}";
    }
}
