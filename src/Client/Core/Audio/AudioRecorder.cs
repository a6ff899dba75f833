using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;

/// <summary>A mono voice message, sampled at <see cref="AudioRecorder.SamplingFrequency"/>.</summary>
public sealed record VoiceClip(float[] Samples);

/// <summary>Records and plays voice messages, which ignore the music and sound settings.</summary>
public static class AudioRecorder
{
    public const int SamplingFrequency = 12000;

    /// <summary>In seconds. Every recording has this length, padded with silence.</summary>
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

    /// <summary>Starts a recording and ends any current one. Returns false if this machine can't record.</summary>
    public static bool TryStartRecording()
    {
        EndRecording();
        var clip = new VoiceClip(new float[MaxRecordTime * SamplingFrequency]);
        microphone = Microphone.Start(clip.Samples, SamplingFrequency);
        if (microphone == null) return false;

        lastRecording = clip;
        return true;
    }

    /// <summary>Returns the last recording, or null if there is none.</summary>
    public static VoiceClip? EndRecording()
    {
        microphone?.Dispose();
        microphone = null;
        return lastRecording;
    }

    /// <summary>Returns the samples as little-endian floats, without a header.</summary>
    [return: NotNullIfNotNull(nameof(clip))]
    public static byte[]? AudioClipToByteArray(VoiceClip? clip) =>
        clip == null ? null : MemoryMarshal.AsBytes(clip.Samples.AsSpan()).ToArray();

    /// <summary>Drops trailing bytes that don't form a whole sample.</summary>
    public static VoiceClip ByteArrayToAudioClip(byte[] bytes) => new(MemoryMarshal.Cast<byte, float>(bytes.AsSpan()).ToArray());

    /// <summary>Whether the samples can be a voice message. Other files could play as loud noise.</summary>
    public static bool IsVoice(VoiceClip clip) =>
        clip.Samples.Length is > 0 and <= MaxRecordTime * SamplingFrequency
            && Array.TrueForAll(clip.Samples, sample => Math.Abs(sample) <= 1);

    /// <summary>Plays a voice message, and stops the current one.</summary>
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
