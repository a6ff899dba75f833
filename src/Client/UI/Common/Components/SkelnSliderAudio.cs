namespace UI;

/// <summary>Beside a slider: a sound whenever one move of the drag changes it by more than the interval.</summary>
public sealed class SkelnSliderAudio : Component
{
    public float interval = 1;
    public string audioAssetPath = "";

    protected override void OnStart()
    {
        var slider = SceneObject.Get<SkelnSlider>();
        float before = slider.Value;
        slider.onDrag += () =>
        {
            if (Math.Abs(slider.Value - before) > interval)
                AudioManager.Instance.Alive?.PlayPreemptive(AudioChannelType.UI, audioAssetPath, 0, .4f);
            before = slider.Value;
        };
    }
}
