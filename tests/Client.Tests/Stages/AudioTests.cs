using static Dizi.GameAudioID;

namespace Dizi.Tests;

public sealed class AudioTests
{
    static void Run(Action<AudioMgr> test) => Stage.Run(() =>
    {
        AudioMgr.Initialize("Audio");
        test(AudioMgr.Instance);
    });

    [Fact]
    public void The_same_sound_plays_at_most_five_times_at_once() => Run(audio =>
    {
        int[] plays = [.. Enumerable.Range(0, 6).Select(_ => audio.PlaySound(ui_button_click))];
        Assert.Equal([5], Enumerable.Range(0, plays.Length).Where(turn => plays[turn] == AudioManager.NotPlayed));

        Stage.Pass(2);
        Assert.True(audio.PlaySound(ui_button_click) > 0);
    });

    [Fact]
    public void Pausing_stops_the_latest_instance_of_a_sound_and_stopping_stops_all() => Run(audio =>
    {
        int[] plays = [audio.PlaySound(ui_toggle), audio.PlaySound(ui_toggle), audio.PlaySound(ui_toggle)];
        audio.PlaySound(ui_button_click);

        audio.Pause(ui_toggle);
        Assert.Equal((2, plays[1]), (audio.GetPlayingSourceInsCount(ui_toggle), audio.GetMusicPlayId(ui_toggle)));
        audio.Stop(ui_toggle);
        Assert.Equal((0, 1), (audio.GetPlayingSourceInsCount(ui_toggle), audio.GetPlayingSourceInsCount(ui_button_click)));
    });

    [Fact]
    public void Only_one_music_track_plays_at_a_time_and_it_follows_the_stored_setting() => Run(audio =>
    {
        (int, int) Tracks() => (audio.GetPlayingSourceInsCount(music_bg_main), audio.GetPlayingSourceInsCount(music_bg_stage));

        audio.PlayBgm(music_bg_main);
        Assert.Equal(audio.PlayBgm(music_bg_stage), audio.PlayBgm(music_bg_stage));
        Assert.Equal((0, 1), Tracks());

        audio.IsPlayMusic = false;
        audio.PlayBgm(music_bg_main);
        Assert.Equal((0, 0), Tracks());

        AudioMgr.Initialize("Second start");
        Assert.False(AudioMgr.Instance.IsPlayMusic);
        Assert.True(AudioMgr.Instance.IsPlaySound);

        audio.IsPlayMusic = true;
        Assert.Equal((1, 0), Tracks());
    });
}
