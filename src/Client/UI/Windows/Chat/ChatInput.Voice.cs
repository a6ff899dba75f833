namespace UI;

// Voice messages, recorded while the player holds the button beside the row.
public sealed partial class ChatInput
{
    /// <summary>Minimum length in seconds. Shorter recordings aren't sent.</summary>
    const float ShortestRecording = .5f;

    float recordingSince;
    Tween? recordingEnd;

    public Action<byte[]> SendingVoice { get; set; } = _ => { };

    /// <summary>Called when a recording starts (true) or ends (false).</summary>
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
    /// Discards the recording when the row is hidden, since the hidden button never receives the release.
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

    /// <summary>
    /// Shows whether recording is on. At the maximum length, the sign goes off, although the button may still be held down.
    /// </summary>
    void ShowRecording(bool isOn)
    {
        recordingEnd?.Kill();
        Recording(isOn);
        if (isOn) recordingEnd = rootObj.After(AudioRecorder.MaxRecordTime, () => Recording(false));
    }
}
