namespace Dizi.UI;

/// <summary>The sound of a fight's start and of its pauses.</summary>
sealed class BattleMusic
{
    const float MusicAfterJingle = .8f;

    Tween? bgMusicSeq;

    public void PlayBattleBgm()
    {
        AudioManager.Instance.Alive?.StopAll();
        AudioMgr.Instance.Pause(GameAudioID.music_bg_main);
        AudioMgr.Instance.PlaySound(GameAudioID.ui_button_battle);
        Cancel();
        bgMusicSeq = Tween.Pause(MusicAfterJingle).OnEnd(Resume);
    }

    public void Pause()
    {
        Cancel();
        AudioMgr.Instance.Pause(GameAudioID.music_bg_stage);
        AudioMgr.Instance.PlaySound(GameAudioID.ui_panel_common_open);
    }

    public void Resume() => AudioMgr.Instance.PlayBgm(GameAudioID.music_bg_stage);

    /// <summary>Keeps music from beginning that still waits for the jingle's end.</summary>
    public void Cancel() => bgMusicSeq?.Kill();
}
