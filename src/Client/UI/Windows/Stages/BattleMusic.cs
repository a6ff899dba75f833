namespace Dizi.UI;

/// <summary>Sounds for the start of a fight and for its pauses.</summary>
sealed class BattleMusic
{
    const float MusicDelay = .8f;

    Tween? bgMusicSeq;

    public void PlayBattleBgm()
    {
        AudioManager.Instance.Alive?.StopAll();
        AudioMgr.Instance.Pause(GameAudioID.music_bg_main);
        AudioMgr.Instance.PlaySound(GameAudioID.ui_button_battle);
        Cancel();
        bgMusicSeq = Tween.Pause(MusicDelay).OnEnd(Resume);
    }

    public void Pause()
    {
        Cancel();
        AudioMgr.Instance.Pause(GameAudioID.music_bg_stage);
        AudioMgr.Instance.PlaySound(GameAudioID.ui_panel_common_open);
    }

    public void Resume() => AudioMgr.Instance.PlayBgm(GameAudioID.music_bg_stage);

    /// <summary>Cancels the music if it hasn't started yet.</summary>
    public void Cancel() => bgMusicSeq?.Kill();
}
