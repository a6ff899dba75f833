using SkiaSharp;

namespace Platform;

/// <summary>
/// An animated WebP or GIF picture, played once as a film, together with the sound of the same name. Like sounds, it follows the real
/// clock. While one frame is shown, the next is decoded in the background.
/// </summary>
public sealed class Video : Texture
{
    /// <summary>Maximum size of a downloaded file.</summary>
    const int MaxBytes = 8 << 20;

    /// <summary>In seconds, for frames without a duration.</summary>
    const double DefaultFrameDuration = .1;

    readonly SKCodec codec;
    readonly SKCodecFrameInfo[] frames;

    /// <summary>The end of each frame, in seconds.</summary>
    readonly double[] ends;

    readonly AudioSource audioSource;
    Sound? sound;

    /// <summary>While playing, the real time at which the film was at 0. While paused, its current time.</summary>
    double start;

    /// <summary>
    /// Decodes a frame in the background. Until it is done, <see cref="canvas"/> and <see cref="drawn"/> must not be used.
    /// </summary>
    Task decoding = Task.CompletedTask;

    /// <summary>The pixels of the last decoded frame, with the top row first.</summary>
    readonly byte[] canvas;

    /// <summary>The frame on the canvas; -1 for none.</summary>
    int drawn = -1;

    /// <summary>The visible frame; -1 if there is none.</summary>
    int shown = -1;

    Video(SKCodec codec, AudioSource speaker) : base(codec.Info.Width, codec.Info.Height)
    {
        this.codec = codec;
        this.audioSource = speaker;
        frames = codec.FrameInfo;
        canvas = new byte[4 * Width * Height];
        ends = new double[frames.Length];
        double end = 0;
        for (int i = 0; i < ends.Length; i++)
        {
            end += frames[i].Duration > 0 ? frames[i].Duration / 1000d : DefaultFrameDuration;
            ends[i] = end;
        }
    }

    /// <summary>In seconds.</summary>
    public float Duration => (float)ends[^1];

    /// <summary>In seconds, from 0 to <see cref="Duration"/>. Setting it also moves the sound.</summary>
    public float Time
    {
        get => Math.Min((float)(IsPlaying ? Clock.ExactRealTime - start : start), Duration);
        set
        {
            float time = Math.Clamp(value, 0, Duration);
            start = IsPlaying ? Clock.ExactRealTime - time : time;
            if (sound == null) return;

            audioSource.Sound = sound;
            if (IsPlaying)
                audioSource.Play(from: time);
            else
                audioSource.Stop();
        }
    }

    public bool IsPlaying
    {
        get;
        set
        {
            if (field == value) return;

            float time = Time;
            field = value;
            Time = time;
        }
    }

    /// <summary>Loads a film from the content, or from the web if the path is a URL. It is paused at its beginning.</summary>
    /// <exception cref="LoadingException">The file can't be loaded or isn't an animated picture.</exception>
    public static async Task<Video> Load(string path, AudioSource speaker)
    {
        bool isWeb = path.Contains("://");
        byte[]? file = isWeb ? await Download(path) : (await Content.LoadAsync<TextAsset>(path))?.Bytes;
        var video = file == null ? null : await Web.Run(() => Task.FromResult(Open(file, speaker)));
        if (video == null) throw new LoadingException("the animated picture is missing or too large");

        video.sound = isWeb ? await DownloadSound(path) : await Content.LoadAsync<Sound>(Path.ChangeExtension(path, ".ogg"));

        // Wait for the sound to be decoded, as it would otherwise start late.
        await Wait.Until(() => video.sound is not { Samples: null });
        return video;
    }

    public override void GetPixels(Span<byte> rgba)
    {
        ShowDueFrame();
        base.GetPixels(rgba);
    }

    private protected override void UploadChanges(bool fresh)
    {
        ShowDueFrame();
        base.UploadChanges(fresh);
    }

    internal override void ReleaseResources()
    {
        IsPlaying = false;
        decoding.ContinueWith(_ => codec.Dispose(), TaskScheduler.Default);
        base.ReleaseResources();
    }

    static async Task<byte[]> Download(string address) => (await Web.Get(address, timeout: 60, maxBytes: MaxBytes))!.Bytes;

    /// <summary>Only accepts .wav files, because decoding a malicious .ogg file could fill the memory.</summary>
    static async Task<Sound?> DownloadSound(string video)
    {
        string[] parts = video.Split('?', 2);
        parts[0] = Path.ChangeExtension(parts[0], ".wav");
        try
        {
            return Sound.Read(await Download(string.Join('?', parts)), ".wav");
        }
        catch (LoadingException)
        {
            return null;
        }
    }

    static Video? Open(byte[] file, AudioSource speaker)
    {
        using var data = SKData.CreateCopy(file);
        var codec = SKCodec.Create(data);
        if (codec is { FrameCount: > 1 } && Math.Max(codec.Info.Width, codec.Info.Height) <= PhotoFile.MaxSide)
        {
            var video = new Video(codec, speaker);
            if (video.Draw(0)) return video;
        }

        codec?.Dispose();
        return null;
    }

    /// <summary>Shows the decoded frame once it is due, and starts decoding the next one. A slow machine skips some frames.</summary>
    void ShowDueFrame()
    {
        if (!decoding.IsCompleted) return;

        int index = Array.BinarySearch(ends, Time);
        int due = Math.Min(index < 0 ? ~index : index + 1, ends.Length - 1);
        if (drawn != shown && drawn <= due)
        {
            for (int row = 0; row < Height; row++)
                SetPixels(0, Height - 1 - row, Width, 1, canvas.AsSpan(4 * Width * row));
            shown = drawn;
        }

        int next = shown == due ? due + 1 : due;
        if (next != drawn && next < ends.Length) decoding = Task.Run(() => Draw(next));
    }

    /// <summary>
    /// Decodes a frame, and first those that it is based on, as most frames only contain changes. A broken frame may be incomplete.
    /// </summary>
    unsafe bool Draw(int frame)
    {
        var result = SKCodecResult.Success;
        var format = new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        foreach (int next in MissingUpTo(frame))
        {
            if (IsDestroyed) return false;

            int basis = frames[next].RequiredFrame < 0 ? -1 : drawn;
            fixed (byte* first = canvas) result = codec.GetPixels(format, (nint)first, new SKCodecOptions(next, basis));
            drawn = next;
        }

        return result == SKCodecResult.Success;
    }

    /// <summary>The frames needed to bring the canvas to the given one, in decoding order.</summary>
    Stack<int> MissingUpTo(int frame)
    {
        Stack<int> missing = [];
        int next = frame;
        while (next >= 0 && next != drawn)
        {
            missing.Push(next);
            next = BuildsOnCanvas(next) ? drawn : frames[next].RequiredFrame;
        }

        return missing;
    }

    bool BuildsOnCanvas(int frame)
    {
        int basis = frames[frame].RequiredFrame;
        bool isOnTheWay = basis >= 0 && drawn >= basis && drawn < frame;
        return isOnTheWay && frames[drawn].DisposalMethod != SKCodecAnimationDisposalMethod.RestorePrevious;
    }
}
