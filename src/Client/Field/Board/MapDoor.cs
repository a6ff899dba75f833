namespace Game.Map;

/// <summary>The monsters' tent at the start of the path. It counts as open while a wave comes out.</summary>
public sealed class MapDoor : Component
{
    public Animation doorAnim;

    /// <summary>Off while the door is open.</summary>
    public ParticleSystem glow;

    bool isOpen;

    public void PlayOpenDoorAnim() => Turn(open: true, "open", AudioConst.SOUND_SCENE_OPEN);

    public void PlayCloseDoorAnim() => Turn(open: false, "close", AudioConst.SOUND_SCENE_CLOSE);

    void Turn(bool open, string clip, int sound)
    {
        if (isOpen == open) return;

        isOpen = open;
        doorAnim.Stop();
        doorAnim.Play(clip);
        glow.Emitting = !open;
        if (MainTabs.IsAtBoard) GameAudio.PlayAudioInQ5R8(sound);
    }
}
