namespace Skeln;

/// <summary>A player of a channel. Uses the clock to decide when a sound is over, so it behaves the same without a sound device.</summary>
sealed class AudioObject
{
    const float FullVolumeDistance = 15, SilentDistance = 80;

    static int playCount;

    readonly string name;
    readonly SceneObject home;
    AudioSource audioSource;
    float startTime;

    /// <summary>Duration in seconds; negative if the sound loops.</summary>
    float time;

    public AudioObject(string name, SceneObject home)
    {
        this.name = name;
        this.home = home;
        audioSource = CreateSource();
    }

    /// <summary>Id of the current playback. Ids are never reused, so a late stop can't affect the next sound.</summary>
    public int ID { get; private set; }

    public SoundRequest Request { get; private set; }

    /// <summary>Recreated if it was destroyed along with the object it was attached to.</summary>
    public AudioSource Source => audioSource = audioSource.Alive ?? CreateSource();

    public float Progress => (Clock.RealTime - startTime) / time;
    public bool IsOver => audioSource == null || (time >= 0 && startTime + time < Clock.RealTime);

    public void Play(Sound clip, in SoundRequest request)
    {
        ID = ++playCount;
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

    AudioSource CreateSource()
    {
        var source = new SceneObject(name, home).Add<AudioSource>();
        source.Near = FullVolumeDistance;
        source.Far = SilentDistance;
        return source;
    }
}

readonly record struct SoundRequest(
    string Path, float Time, float Volume, float Speed, int Priority, AudioPlayMode Mode, bool Is3D, SceneObject? Parent);
