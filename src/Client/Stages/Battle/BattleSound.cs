using Dizi.Game.Sprite.Fight;

namespace Dizi;

/// <summary>The sounds of a fight. Many units strike at once, so only a few copies of each may play.</summary>
public static class BattleSound
{
    public const int None = -1;

    public static bool CanPlay(int id)
    {
        if (id <= 0 || SceneBattleManager.I.IsBackgroundBattle || AudioMgr.Instance == null) return false;

        return AudioMgr.Instance.GetPlayingSourceInsCount(id) < GameConfig.BATTLE_SOUND_FX_SOURCE_PLAYING_MAX_INS;
    }

    /// <summary>Returns an id for <see cref="Stop"/>, even if nothing is played.</summary>
    public static int Play(int id) => CanPlay(id) ? AudioMgr.Instance.PlaySound(id) : None;

    public static void Stop(int playId)
    {
        if (playId != None) AudioMgr.Instance.Alive?.StopIns(playId);
    }
}
