namespace Skeln.UI;

/// <summary>Decodes one video at a time, with its sound.</summary>
public interface IVideoDecoder
{
    /// <summary>Starts loading and calls back with the video, or with null when it isn't available.</summary>
    void Prepare(string url, AudioSource speaker, Action<IVideo?> onPrepared);
}

/// <summary>A video that is ready to play. Times are seconds.</summary>
public interface IVideo : IDisposable
{
    /// <summary>Shows the picture at <see cref="Time"/>, until the video is disposed of.</summary>
    Texture Texture { get; }

    float Duration { get; }

    float Time { get; set; }

    bool IsPlaying { get; set; }
}

/// <summary>This program ships no decoder.</summary>
public sealed class NoVideoDecoder : IVideoDecoder
{
    public void Prepare(string url, AudioSource speaker, Action<IVideo?> onPrepared) => onPrepared(null);
}

/// <summary>
/// Plays a video into the raw image beside it, which is hidden while there is none. One that isn't available finishes at once, so
/// nobody waits for it.
/// </summary>
public sealed class SkelnVideoPlayer : Component
{
    const float EndMargin = .1f;

    public Action? OnPlayStart, OnPlayPause, OnResume, OnFinish;

    /// <summary>It stays after its end, and its last picture with it.</summary>
    IVideo? video;
    bool isInited;
    int requests;

    public static IVideoDecoder Decoder { get; set; } = new NoVideoDecoder();

    RawImage Screen => SceneObject.Get<RawImage>();

    AudioSource Speaker => SceneObject.GetOrAdd<AudioSource>();

    /// <summary>Starts over, whatever is playing.</summary>
    public void Play(string url)
    {
        Release();
        int request = requests;
        Decoder.Prepare(url, Speaker, prepared =>
        {
            if (request == requests)
                Begin(prepared, url);
            else
                prepared?.Dispose();
        });
    }

    public bool Paused() => isInited && !video!.IsPlaying;

    public void Pause()
    {
        if (video is not { IsPlaying: true }) return;

        video.IsPlaying = false;
        OnPlayPause?.Invoke();
    }

    public void Resume()
    {
        if (!Paused()) return;

        video!.IsPlaying = true;
        OnResume?.Invoke();
    }

    public void Stop()
    {
        if (video is { IsPlaying: true }) Finish();
    }

    public void SetAudioValue(float volume) => Speaker.Volume = volume;

    public float GetAudioValue() => Speaker.Volume;

    /// <summary>Changes nothing before the video is ready.</summary>
    public void SetVideoTime(float seconds) => video?.Time = Math.Max(0, seconds);

    public void SetVideoTimeOffset(float offset) => SetVideoTime(GetVideoTime() + offset);

    public float GetVideoTime() => video?.Time ?? 0;

    public float GetVideoDuration() => video?.Duration ?? 0;

    public void SetOnStartListener(Action action) => OnPlayStart = action;

    public void SetOnPauseListener(Action action) => OnPlayPause = action;

    public void SetOnFinishListener(Action action) => OnFinish = action;

    protected override void OnCreate() => Screen.Enabled = false;

    protected override void OnUpdate()
    {
        if (isInited && video!.Time >= video.Duration - EndMargin) Finish();
    }

    protected override void OnDisable() => Release();

    void Begin(IVideo? prepared, string url)
    {
        video = prepared;
        if (video == null)
        {
            Log.Warning($"Video not available: {url}");
            Finish();
            return;
        }

        isInited = true;
        video.IsPlaying = true;
        (Screen.Texture, Screen.Enabled) = (video.Texture, true);
        OnPlayStart?.Invoke();
    }

    void Finish()
    {
        isInited = false;
        video?.IsPlaying = false;
        OnFinish?.Invoke();
    }

    void Release()
    {
        requests++;
        video?.Dispose();
        Screen.Enabled = false;
        (video, isInited) = (null, false);
    }
}
