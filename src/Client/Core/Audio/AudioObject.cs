namespace Skeln;

/// <summary>One of a channel's players. It counts as finished by the clock, so that all goes the same without a sound device.</summary>
sealed class AudioObject
{
    const float FullVolumeDistance = 15, SilentDistance = 80;

    static int plays;

    readonly string name;
    readonly SceneObject home;
    AudioSource audioSource;
    float startTime;

    /// <summary>Seconds; below 0 it loops.</summary>
    float time;

    public AudioObject(string name, SceneObject home)
    {
        this.name = name;
        this.home = home;
        audioSource = MakeSource();
    }

    /// <summary>The number of what it plays now. No two plays share one, so stopping a sound late can't hit the next.</summary>
    public int ID { get; private set; }

    public SoundRequest Request { get; private set; }

    /// <summary>Made anew if it was destroyed together with what it was attached to.</summary>
    public AudioSource Source => audioSource = audioSource.Alive ?? MakeSource();

    public float Progress => (Clock.RealTime - startTime) / time;
    public bool IsOver => audioSource == null || (time >= 0 && startTime + time < Clock.RealTime);

    public void Play(Sound clip, in SoundRequest request)
    {
        ID = ++plays;
        Request = request;
        time = request.Time == 0 ? clip.Length : request.Time;

        var source = Source;
        source.SceneObject.SetParent(request.Parent.Alive ?? home);
        source.Transform.LocalPosition = Vector3.Zero;
        source.Sound = clip;
        source.Pitch = request.Speed;
        source.Loop = time < 0;
        source.Spatial = request.Is3D;
        Restart();
    }

    public void Restart()
    {
        startTime = Clock.RealTime;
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
        source.Near = FullVolumeDistance;
        source.Far = SilentDistance;
        return source;
    }
}

readonly record struct SoundRequest(
    string Path, float Time, float Volume, float Speed, int Priority, AudioPlayMode Mode, bool Is3D, SceneObject? Parent);
