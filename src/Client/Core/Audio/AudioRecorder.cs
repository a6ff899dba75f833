using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;

/// <summary>One channel of a voice message, at <see cref="AudioRecorder.SamplingFrequency"/>.</summary>
public sealed record VoiceClip(float[] Samples);

/// <summary>Records and plays voice messages. They are heard whatever the music and sound switches say.</summary>
public static class AudioRecorder
{
    public const int SamplingFrequency = 12000;

    /// <summary>In seconds. Every recording is this long, with silence after the speech.</summary>
    public const int MaxRecordTime = 10;

    static Microphone? microphone;
    static VoiceClip? lastRecording;
    static AudioSource? audioSource;

    public static AudioSource AudioSource
    {
        get
        {
            if (audioSource != null) return audioSource;

            var root = new SceneObject("audioSourceRoot");
            root.KeepOnLoad();
            return audioSource = root.Add<AudioSource>();
        }
    }

    public static bool IsRecording => microphone != null;

    /// <summary>Ends a recording that runs. False when this machine can't record.</summary>
    public static bool TryStartRecording()
    {
        EndRecording();
        var clip = new VoiceClip(new float[MaxRecordTime * SamplingFrequency]);
        microphone = Microphone.Start(clip.Samples, SamplingFrequency);
        if (microphone == null) return false;

        lastRecording = clip;
        return true;
    }

    /// <summary>The last recording; null if there never was one.</summary>
    public static VoiceClip? EndRecording()
    {
        microphone?.Dispose();
        microphone = null;
        return lastRecording;
    }

    /// <summary>The samples as little-endian floats, without a header.</summary>
    [return: NotNullIfNotNull(nameof(clip))]
    public static byte[]? AudioClipToByteArray(VoiceClip? clip) =>
        clip == null ? null : MemoryMarshal.AsBytes(clip.Samples.AsSpan()).ToArray();

    /// <summary>Bytes that make no whole sample are dropped.</summary>
    public static VoiceClip ByteArrayToAudioClip(byte[] bytes) => new(MemoryMarshal.Cast<byte, float>(bytes.AsSpan()).ToArray());

    /// <summary>Whether these can be the samples of a voice message. Any other file would be played as a din.</summary>
    public static bool IsVoice(VoiceClip clip) =>
        clip.Samples.Length is > 0 and <= MaxRecordTime * SamplingFrequency
            && Array.TrueForAll(clip.Samples, sample => Math.Abs(sample) <= 1);

    /// <summary>Cuts the message that is playing.</summary>
    public static void PlayAudio(VoiceClip? clip)
    {
        if (clip == null) return;

        var source = AudioSource;
        source.Stop();
        source.Sound.Alive?.Destroy();
        source.Sound = new Sound(clip.Samples, SamplingFrequency) { Name = "RecordClip" };
        source.Mute = false;
        source.Loop = false;
        source.Play();
    }
}
