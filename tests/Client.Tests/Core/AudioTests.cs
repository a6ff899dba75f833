using static Skeln.AudioChannelType;

namespace Client.Tests;

public class AudioTests
{
    const AudioChannelType Menus = AudioChannelType.UI;
    const string Click = "Assets/q5/Res/Audio/click.ogg", Win = "Assets/q5/Res/Audio/win.ogg", Lose = "Assets/q5/Res/Audio/lose.ogg";

    [Fact]
    public void A_full_channel_refuses_equal_priority_and_stops_the_oldest_lower_one() => WithAudio(audio =>
    {
        int[] priorities = [1, 0, 0, 1, 1, 0, 1, 1, 1];

        int[] plays = [.. priorities.Select(priority => audio.Play(Menus, Click, priority: priority))];

        Assert.Equal([5, 8], Enumerable.Range(0, plays.Length).Where(turn => plays[turn] == AudioManager.NotPlayed));
        Assert.Equal([0, 3, 4, 6, 7], audio.Channel(Menus).Playing.Select(player => Array.IndexOf(plays, player.ID)));
        Assert.NotEqual(AudioManager.NotPlayed, audio.Play(LOADING, Click));
    });

    [Fact]
    public void Stopping_a_finished_sound_stops_no_other() => WithAudio(audio =>
    {
        int[] over = [.. Enumerable.Range(0, 5).Select(_ => audio.Play(Menus, Click))];
        Stage.Pass(1);
        for (int i = 0; i < 5; i++) audio.Play(Menus, Win, time: -1);

        Array.ForEach(over, audio.Stop);

        Assert.Equal(5, audio.Channel(Menus).Playing.Count);
    });

    [Fact]
    public void Sounds_end_after_their_duration_but_loops_continue() => WithAudio(audio =>
    {
        audio.Play(Menus, Click);
        audio.Pause(audio.Play(Menus, Click, time: 2));
        int loop = audio.Play(Menus, Click, time: -1);
        Assert.Equal(-1, audio.Play(Menus, "no/such.ogg"));

        Stage.Pass(1);
        Assert.Equal(2, audio.Channel(Menus).Playing.Count);
        Stage.Pass(1.1f);
        Assert.Equal(loop, Assert.Single(audio.Channel(Menus).Playing).ID);
        audio.Pause(loop);
        audio.Stop(loop);
        Assert.Empty(audio.Channel(Menus).Playing);
    });

    [Theory]
    [InlineData(AudioPlayMode.Unique, .5f)]
    [InlineData(AudioPlayMode.Preemptive, 0)]
    public void A_sound_already_playing_continues_or_restarts_by_its_play_mode(AudioPlayMode mode, float progress) => WithAudio(audio =>
    {
        int id = audio.Play(Menus, Win, time: 2, playMode: mode);
        Stage.Pass(1);

        Assert.Equal(id, audio.Play(Menus, Win, time: 2, playMode: mode));
        Assert.Equal(progress, Assert.Single(audio.Channel(Menus).Playing).Progress, .02);
    });

    [Fact]
    public void A_fade_out_affects_only_its_last_second_and_spares_the_named_channels() => WithAudio(audio =>
    {
        audio.Play(AudioChannelType.CITY, Win, time: -1, volume: .8f);
        audio.Play(Menus, Win, time: -1);
        audio.StopOtherAudioChannel(3, Menus);

        Stage.Pass(1.9f);
        Assert.Equal([.8f], Volumes(audio, AudioChannelType.CITY));
        Stage.Pass(.6f);
        Assert.Equal(.4f, Volumes(audio, AudioChannelType.CITY).Single(), .03);
        Stage.Pass(.6f);
        Assert.Empty(Volumes(audio, AudioChannelType.CITY));
        Assert.Equal([1], Volumes(audio, Menus));
    });

    [Fact]
    public void The_music_switch_silences_only_music_and_is_remembered() => WithAudio(audio =>
    {
        audio.Play(Menus, Win, playMode: AudioPlayMode.Unique);
        audio.Play(Menus, Click);

        audio.OnValidate(isSound: false, 0);

        Assert.Equal([0, 1], Volumes(audio, Menus));
        AudioManager.Initialize();
        Assert.Equal((0, 1), (AudioManager.Instance!.GetMusicSetting(), AudioManager.Instance.GetSoundSetting()));
    });

    [Fact]
    public void An_audio_player_destroyed_with_its_parent_is_replaced() => WithAudio(audio =>
    {
        var troop = new SceneObject("troop");
        audio.Play(LOADING, Win, time: -1, is3DAudio: true, parent: troop);
        troop.Destroy();
        Stage.Step(2);

        Assert.NotEqual(AudioManager.NotPlayed, audio.Play(LOADING, Win));
        Assert.True(audio.Channel(LOADING).Playing[0].Source.IsPlaying);
    });

    [Fact]
    public void Heroes_speak_their_lines_in_turn_and_repeat_an_interrupted_one() => WithAudio(audio =>
    {
        TableSet.Current = TestTables.Of(
            new CR8Hero { Id = 1, Voice = [1, 0, 99, 2] },
            new CAudioDizi { Id = 1, AudioPath = Win, Time = 2 },
            new CAudioDizi { Id = 2, AudioPath = Lose, Time = 2 });

        var spoken = new[] { .5f, 3, 3, 0 }.Select(seconds =>
        {
            audio.PlayHeroVoice(1);
            string path = Assert.Single(audio.Channel(Menus).Playing).Request.Path;
            Stage.Pass(seconds);
            return path;
        });

        Assert.Equal([Win, Win, Lose, Win], spoken.ToArray());
    });

    [Fact]
    public void A_row_says_how_its_sound_is_played() => WithAudio(audio =>
    {
        TableSet.Current = TestTables.Of(new CAudioList { Id = 5, Asset = "win.ogg", Scene = 3, Typ = 1, Mode = 1, VolScale = .8f });

        Assert.True(GameAudio.PlayAudio(5, .5f) > 0);
        Assert.Equal(new(Win, 0, .4f, 1, 0, AudioPlayMode.Unique, true, null), audio.Channel(AudioChannelType.WORLD).Playing[0].Request);
        Assert.Equal(0, GameAudio.PlayAudio(6));
        Assert.Single(Stage.TakeErrors());
    });

    [Fact]
    public void Every_named_sound_has_a_row_and_every_row_a_file() => Stage.Run(() =>
    {
        var tables = TestTables.Shipped();
        var named = new[] { typeof(AudioID), typeof(AudioConst) }.SelectMany(type => type.GetFields());
        var files = tables.All<CAudioList>().Select(row => row.Asset).Concat(tables.All<CAudioDizi>().Select(row => row.AudioPath));

        Assert.All(named.Select(field => field.GetValue(null)).OfType<int>(), id => Assert.NotNull(tables.Find<CAudioList>(id)));
        Assert.All(files.Distinct(), file => Assert.True(ResourceMgr.LoadResource<Sound>(file).Alive?.Length > .05f));
    });

    [Fact]
    public void A_voice_message_is_sent_as_raw_floats() => Stage.Run(() =>
    {
        byte[] bytes = AudioRecorder.AudioClipToByteArray(new VoiceClip([1, -.5f]));
        var received = AudioRecorder.ByteArrayToAudioClip([.. bytes, 7]);

        AudioRecorder.PlayAudio(received);

        Assert.Equal([0, 0, 0x80, 0x3F, 0, 0, 0, 0xBF], bytes);
        Assert.Equal([1, -.5f], received.Samples);
        Assert.True(AudioRecorder.AudioSource.IsPlaying);
    });

    [Theory]
    [InlineData(1, true)]
    [InlineData(-1, true)]
    [InlineData(1e30f, false)]
    [InlineData(float.NaN, false)]
    public void A_recording_with_out_of_range_samples_is_rejected(float sample, bool isVoice) =>
        Assert.Equal(isVoice, AudioRecorder.IsVoice(new([0, sample])));

    static float[] Volumes(AudioManager audio, AudioChannelType channel) =>
        [.. audio.Channel(channel).Playing.Select(player => player.Source.Volume)];

    static void WithAudio(Action<AudioManager> test) => Modules.Run(() =>
    {
        AudioManager.Initialize();
        test(AudioManager.Instance!);
    });
}
