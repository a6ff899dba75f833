namespace UI;

/// <summary>Plays a sound of its own at each press, even on a disabled button.</summary>
public sealed class ClickAudio : Component, IPressHandler
{
    public string audioAsset = "";

    public void OnPointerDown(PointerData data)
    {
        if (audioAsset != "") AudioManager.Instance.Alive?.Play(AudioChannelType.UI, audioAsset, time: 1);
    }

    public void OnPointerUp(PointerData data) { }
}
