namespace UI;

// What the player says while he holds the button beside the row.
public sealed partial class ChatInput
{
    /// <summary>In seconds. A shorter press says nothing.</summary>
    const float ShortestRecording = .5f;

    float recordingSince;
    Tween? recordingEnd;

    public Action<byte[]> SendingVoice { get; set; } = _ => { };

    /// <summary>Hears whether what the player says is being recorded.</summary>
    public Action<bool> Recording { get; set; } = _ => { };

    void Record()
    {
        if (!MayWrite(() => { })) return;

        recordingSince = Clock.RealTime;
        if (AudioRecorder.TryStartRecording())
            ShowRecording(true);
        else
            FloatTips.FloatKey("Chat_no_microphone");
    }

    /// <summary>
    /// Drops what the player was saying when the row went away: the button, out of sight, never learns that it was let go.
    /// </summary>
    public void DropRecording()
    {
        if (!AudioRecorder.IsRecording) return;

        ShowRecording(false);
        AudioRecorder.EndRecording();
    }

    void EndRecord()
    {
        if (!AudioRecorder.IsRecording) return;

        ShowRecording(false);
        var sound = AudioRecorder.AudioClipToByteArray(AudioRecorder.EndRecording());
        if (Clock.RealTime - recordingSince < ShortestRecording)
            FloatTips.FloatKey("Chat_voice_hold");
        else if (sound != null)
            SendingVoice(sound);
    }

    /// <summary>Once the message is full it waits for the button to be let go, and no further word gets into it.</summary>
    void ShowRecording(bool isOn)
    {
        recordingEnd?.Kill();
        Recording(isOn);
        if (isOn) recordingEnd = rootObj.After(AudioRecorder.MaxRecordTime, () => Recording(false));
    }
}
