namespace Skeln;

/// <summary>One of a channel's players. It counts as finished by the clock, so that all goes the same without a sound device.</summary>
sealed class AudioObject
{
    const float FullVolumeDistance = 15, SilentDistance = 80;

    static int plays;

    readonly string name;
    readonly SceneObject home;
    AudioSource m_AudioSource;
    float StartTime, m_Time;

    public AudioObject(string name, SceneObject home)
    {
        (this.name, this.home) = (name, home);
        m_AudioSource = MakeSource();
    }

    /// <summary>Of what it plays now. No two plays share one, so who stops a sound late can't hit the next.</summary>
    public int ID { get; private set; }

    public SoundRequest Request { get; private set; }

    /// <summary>Made anew if it was destroyed together with what it was attached to.</summary>
    public AudioSource Source => m_AudioSource = m_AudioSource.Alive ?? MakeSource();

    public float Progress => (Clock.RealTime - StartTime) / m_Time;
    public bool IsOver => m_AudioSource == null || (m_Time >= 0 && StartTime + m_Time < Clock.RealTime);

    public void Play(Sound clip, in SoundRequest request)
    {
        (ID, Request) = (++plays, request);
        m_Time = request.Time == 0 ? clip.Length : request.Time;

        var source = Source;
        source.SceneObject.SetParent(request.Parent.Alive ?? home);
        source.Transform.LocalPosition = Vector3.Zero;
        (source.Sound, source.Pitch, source.Loop, source.Spatial) = (clip, request.Speed, m_Time < 0, request.Is3D);
        Restart();
    }

    public void Restart()
    {
        StartTime = Clock.RealTime;
        Source.Play();
    }

    public void Stop()
    {
        Source.Stop();
        Source.Sound = null;
        Source.SceneObject.SetParent(home);
    }

    AudioSource MakeSource()
    {
        var source = new SceneObject(name, home).Add<AudioSource>();
        (source.Near, source.Far) = (FullVolumeDistance, SilentDistance);
        return source;
    }
}

readonly record struct SoundRequest(
    string Path, float Time, float Volume, float Speed, int Priority, AudioPlayMode Mode, bool Is3D, SceneObject? Parent);
