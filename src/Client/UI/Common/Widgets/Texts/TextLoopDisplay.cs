namespace UI;

/// <summary>Shows several texts in turn on its label, with a fade between them.</summary>
public sealed class TextLoopDisplay : Component
{
    const float FadeSeconds = 1.2f, HoldSeconds = 2;

    List<string> textList = [];
    int displayIndex = -1;
    Routine? playSeq;

    Text Label => SceneObject.Get<Text>();

    /// <summary>Unless <paramref name="refresh"/> is set, continues from the current position.</summary>
    public void RefreshList(IEnumerable<string> textList, bool refresh = false)
    {
        this.textList = [.. textList];
        Label.BestFit = true;
        if (refresh || displayIndex == -1 || this.textList.Count < 2)
        {
            Kill();
            Show(0);
        }

        if (this.textList.Count > 1 && IsRunning) playSeq ??= StartRoutine(Round());
    }

    public void Kill()
    {
        playSeq?.Stop();
        playSeq = null;
        Tween.KillAll(this);
        TextAlphaController.SetAlpha(Label, 1);
    }

    protected override void OnDisable() => Kill();

    void Show(int index)
    {
        displayIndex = index < textList.Count ? index : 0;
        Label.Value = textList.ElementAtOrDefault(displayIndex) ?? "";
    }

    IEnumerator Round()
    {
        var label = Label;
        while (true)
        {
            yield return Tween.Run(this, FadeSeconds, share => TextAlphaController.SetAlpha(label, 1 - share));
            Show(displayIndex + 1);
            yield return Tween.Run(this, FadeSeconds, share => TextAlphaController.SetAlpha(label, share));
            yield return Wait.Seconds(HoldSeconds);
        }
    }
}
