using SkiaSharp;

namespace Platform;

/// <summary>
/// An animated WebP or GIF picture, shown once as a film, with the sound of the same name beside it. It goes by the real clock, as sounds
/// do. While somebody looks at one frame, the next is drawn in the background.
/// </summary>
public sealed class Video : Texture
{
    /// <summary>The largest file that is taken from the web.</summary>
    const int MostBytes = 8 << 20;

    /// <summary>In seconds, for a frame that doesn't say how long it lasts.</summary>
    const double UsualLength = .1;

    readonly SKCodec codec;
    readonly SKCodecFrameInfo[] frames;

    /// <summary>The second in which each frame is over.</summary>
    readonly double[] ends;

    readonly AudioSource speaker;
    Sound? sound;

    /// <summary>While it plays, the second of the real clock at which it stood at 0. While it is paused, its own time.</summary>
    double start;

    /// <summary>The drawing of a frame in the background. Until it is done, nobody else may touch the canvas and its frame.</summary>
    Task drawing = Task.CompletedTask;

    /// <summary>The pixels of the frame that was drawn last, rows from the top.</summary>
    readonly byte[] canvas;

    /// <summary>The frame on the canvas; -1 for none.</summary>
    int drawn = -1;

    /// <summary>The frame in sight; -1 for none.</summary>
    int shown = -1;

    Video(SKCodec codec, AudioSource speaker) : base(codec.Info.Width, codec.Info.Height)
    {
        this.codec = codec;
        this.speaker = speaker;
        frames = codec.FrameInfo;
        canvas = new byte[4 * Width * Height];
        ends = new double[frames.Length];
        double end = 0;
        for (int i = 0; i < ends.Length; i++)
        {
            end += frames[i].Duration > 0 ? frames[i].Duration / 1000d : UsualLength;
            ends[i] = end;
        }
    }

    /// <summary>In seconds.</summary>
    public float Duration => (float)ends[^1];

    /// <summary>In seconds, from 0 to <see cref="Duration"/>. Setting it takes the sound along.</summary>
    public float Time
    {
        get => Math.Min((float)(IsPlaying ? Clock.ExactRealTime - start : start), Duration);
        set
        {
            float time = Math.Clamp(value, 0, Duration);
            start = IsPlaying ? Clock.ExactRealTime - time : time;
            if (sound == null) return;

            speaker.Sound = sound;
            if (IsPlaying)
                speaker.Play(from: time);
            else
                speaker.Stop();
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

    /// <summary>Loads a film from content, or from the web if the path is an address there. It waits at its beginning.</summary>
    /// <exception cref="LoadingException">It can't be had, or it is no film.</exception>
    public static async Task<Video> Load(string path, AudioSource speaker)
    {
        bool isWeb = path.Contains("://");
        byte[]? file = isWeb ? await Download(path) : (await Content.LoadAsync<TextAsset>(path))?.Bytes;
        var video = file == null ? null : await Web.Run(() => Task.FromResult(Open(file, speaker)));
        if (video == null) throw new LoadingException("there is no animated picture, or a giant one");

        video.sound = isWeb ? await DownloadSound(path) : await Content.LoadAsync<Sound>(Path.ChangeExtension(path, ".ogg"));

        // A sound that is still being read would begin late.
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

    internal override void Vanish()
    {
        IsPlaying = false;
        drawing.ContinueWith(_ => codec.Dispose(), TaskScheduler.Default);
        base.Vanish();
    }

    static async Task<byte[]> Download(string address) => (await Web.Get(address, timeout: 60, mostBytes: MostBytes))!.Bytes;

    /// <summary>The sound is a .wav file there: a crafted .ogg file could have its library fill the memory.</summary>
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
        if (codec is { FrameCount: > 1 } && Math.Max(codec.Info.Width, codec.Info.Height) <= PhotoFile.LargestSide)
        {
            var video = new Video(codec, speaker);
            if (video.Draw(0)) return video;
        }

        codec?.Dispose();
        return null;
    }

    /// <summary>Shows what is drawn once it is due, and has the next frame drawn. A slow machine leaves some out.</summary>
    void ShowDueFrame()
    {
        if (!drawing.IsCompleted) return;

        int index = Array.BinarySearch(ends, Time);
        int due = Math.Min(index < 0 ? ~index : index + 1, ends.Length - 1);
        if (drawn != shown && drawn <= due)
        {
            for (int row = 0; row < Height; row++)
                SetPixels(0, Height - 1 - row, Width, 1, canvas.AsSpan(4 * Width * row));
            shown = drawn;
        }

        int next = shown == due ? due + 1 : due;
        if (next != drawn && next < ends.Length) drawing = Task.Run(() => Draw(next));
    }

    /// <summary>Most frames hold only what changes, so what this one builds on is drawn first. A broken one is drawn in part.</summary>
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

    /// <summary>The frame and all that the canvas lacks for it, in the order in which they are to be drawn.</summary>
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
