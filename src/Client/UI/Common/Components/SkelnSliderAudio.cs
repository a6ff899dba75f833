namespace UI;

/// <summary>Plays a sound whenever a drag changes the slider on the same node by more than the interval in one step.</summary>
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
