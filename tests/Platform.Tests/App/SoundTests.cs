/*
 * Checks sound at two levels. AudioSource is tested in a stage, where passing time decides whether
 * it still plays, and Voice is tested alone by letting it mix into an array and comparing the
 * samples. Voice.MixInto returns whether the voice goes on, and successive calls continue where
 * the last one stopped. The remaining tests read sound files and compare their length with their
 * samples.
 */
namespace Platform.Tests;

public sealed class SoundTests
{
    [Fact]
    public void A_sound_ends_by_real_time_and_can_be_paused() => Stage.Run(() =>
    {
        var source = new SceneObject("speaker").Add<AudioSource>();
        // 8,000 samples at 8,000 per second last one second. The source plays for .5 + .4 s, then
        // passes its end at 1.1 s; the 2 s of pause don't count.
        source.Sound = new(new float[8000], rate: 8000);
        Clock.Scale = 0;
        source.Play();
        Stage.Pass(.5f);

        source.Pause();
        Stage.Pass(2);
        source.Resume();
        Stage.Pass(.4f);
        Assert.True(source.IsPlaying);

        Stage.Pass(.2f);
        Assert.False(source.IsPlaying);
    });

    /// <summary>
    /// Full volume up to Near, silence from Far, linear between: at 47.5 it is (80 - 47.5) / (80 -
    /// 15) = .5, times the volume .8.
    /// </summary>
    [Theory]
    [InlineData(10, .8f)]
    [InlineData(47.5f, .4f)]
    [InlineData(90, 0)]
    public void A_spatial_sound_fades_with_the_listeners_distance(float distance, float loudness) => Stage.Run(() =>
    {
        new SceneObject("ear").Add<AudioListener>().Transform.Position = new(distance, 0, 0);
        var source = new SceneObject("speaker").Add<AudioSource>();
        source.Spatial = true;
        source.Near = 15;
        source.Far = 80;
        source.Volume = .8f;

        Assert.Equal(loudness, source.EffectiveVolume, .001f);
    });

    /// <summary>
    /// At twice the rate, every second output lies halfway between two samples. After the last
    /// sample, a single pass holds its value (.5, .5), while a loop blends towards the first one
    /// (.5, .25, 0).
    /// </summary>
    [Theory]
    [InlineData(false, new[] { 0, .25f, .5f, .5f, 0, 0 })]
    [InlineData(true, new[] { 0, .25f, .5f, .25f, 0, .25f })]
    public void A_sound_is_resampled_to_the_rate_of_the_device(bool loop, float[] expected)
    {
        var output = new Vector2[6];

        bool goesOn = new Voice(new([0, 1], rate: 100)) { Volume = .5f, Loop = loop }.MixInto(output, rate: 200);

        Assert.Equal(expected, output.Select(sample => MathF.Round(sample.Y, 3)));
        Assert.Equal(loop, goesOn);
    }

    [Fact]
    public void Stopped_music_fades_out_instead_of_clicking()
    {
        var voice = new Voice(new([1], rate: 1000)) { Volume = 1, Loop = true };
        var output = new Vector2[200];
        Assert.True(voice.MixInto(output.AsSpan(0, 100), rate: 1000));

        voice.Stopped = true;

        Assert.False(voice.MixInto(output.AsSpan(100), rate: 1000));
        // The pairs overlap the two calls, so the seam is checked too. The level may never rise
        // nor fall by more than .051 per sample, so the fade takes at least 20 samples.
        Assert.All(output.Zip(output.Skip(1)), pair => Assert.InRange(pair.First.X - pair.Second.X, 0, .051f));
        Assert.Equal((1, 0), (output[0].X, output[^1].X));
    }

    [Fact]
    public void The_length_of_a_file_is_known_without_a_device_and_a_broken_one_is_rejected()
    {
        // 8 bits, two channels, 8,000 samples per second.
        byte[] head = Convert.FromHexString("52494646641F000057415645666D74201000000001000200401F0000803E00000200080064617461401F0000");

        // 8,000 bytes / 2 channels / 8,000 per second = .5 s.
        Assert.Equal(.5f, Sound.Read([.. head, .. new byte[8000]], ".wav")!.Length);
        Assert.Null(Sound.Read([1, 2, 3], ".ogg"));
    }

    [Fact]
    public void An_ogg_file_has_its_stated_length_and_is_silent_until_decoded() => Stage.Run(() =>
    {
        var sound = Content.Load<Sound>("Assets/q5/Res/Audio/chest")!;
        var voice = new Voice(sound) { Volume = 1, Loop = true };

        // A voice without samples yet must report that it goes on, or the mixer would drop it
        // before decoding ends.
        Assert.True(voice.MixInto(new Vector2[100], sound.Rate));
        Stage.Until(() => sound.Samples != null);

        // Samples holds the channels together, so the division gives the count per channel. One
        // sample of rounding is allowed.
        Assert.Equal(sound.Length * sound.Rate, sound.Samples!.Length / sound.Channels, 1f);
        var heard = new Vector2[sound.Rate / 2];
        // The same voice is used again: it has to pick up the samples that arrived after it was
        // created.
        voice.MixInto(heard, sound.Rate);
        Assert.Contains(heard, sample => sample.Length() > .05f);
    });
}
