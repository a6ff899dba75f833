namespace UI;

// Voice messages, recorded while the player holds the microphone button.
public sealed partial class ChatInput
{
    /// <summary>Minimum length in seconds. Shorter recordings aren't sent.</summary>
    const float MinRecordingSeconds = .5f;

    float recordingStart;
    Tween? recordingTimeout;

    public Action<byte[]> SendingVoice { get; set; } = _ => { };

    /// <summary>Called when a recording starts (true) or ends (false).</summary>
    public Action<bool> RecordingChanged { get; set; } = _ => { };

    void Record()
    {
        if (!EnsureCanWrite(() => { })) return;

        recordingStart = Clock.RealTime;
        if (AudioRecorder.TryStartRecording())
            ShowRecording(true);
        else
            FloatTips.FloatKey("Chat_no_microphone");
    }

    /// <summary>Discards the current recording, if any. Call this before hiding the row, whose button then misses the release.</summary>
    public void CancelRecording()
    {
        if (!AudioRecorder.IsRecording) return;

        ShowRecording(false);
        AudioRecorder.EndRecording();
    }

    void FinishRecording()
    {
        if (!AudioRecorder.IsRecording) return;

        ShowRecording(false);
        var sound = AudioRecorder.AudioClipToByteArray(AudioRecorder.EndRecording());
        if (Clock.RealTime - recordingStart < MinRecordingSeconds)
            FloatTips.FloatKey("Chat_voice_hold");
        else if (sound != null)
            SendingVoice(sound);
    }

    /// <summary>
    /// Shows whether recording is on. At the maximum length, the sign goes off, although the button may still be held down.
    /// </summary>
    void ShowRecording(bool isOn)
    {
        recordingTimeout?.Kill();
        RecordingChanged(isOn);
        if (isOn) recordingTimeout = rootObj.After(AudioRecorder.MaxRecordTime, () => RecordingChanged(false));
    }
}
