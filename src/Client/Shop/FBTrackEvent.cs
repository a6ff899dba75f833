namespace Logic;

[Later("Shop")]
public sealed class FBTrackEvent : Ins<FBTrackEvent>
{
    public void Init() { }
    public void ActivateApp(bool paused) { }
}
