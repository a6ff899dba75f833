using Game.Data;
using Guide;

namespace Game.Map;

/// <summary>The board of the level game.</summary>
public sealed class MapManager : SessionIns<MapManager>
{
    int _bgmId;

    [Later("Board")] public MapInfo? MapInfo_ => null;

    [Later("Board")] public void Init() { }
    [Later("Board")] public void CanDragOnMap(bool canDrag) { }
    [Later("Board")] public void ShowEggHp(int hp) { }
    [Later("Board")] public void ShowEgg(bool isCracked) { }

    /// <summary>The tutorial counts as done once the server has named a stage that the player has reached.</summary>
    /// <param name="active">Starts the board's own tutorial.</param>
    public void MapOperationIsFirstInGame(bool active)
    {
        GuideMgr.I.IsGuideDone = GameData.I.UnlockData.MaxLevel > 0;
        if (active && UIMainPopup.I is { IsLoaded: true }) GuideMgr.I.InitGuideInfo();
    }

    /// <summary>The music of the current stage takes the place of all other.</summary>
    public void PlayLevelBgm()
    {
        AudioManager.Instance.Alive?.StopOtherAudioChannel(AudioConst.AUDIO_CHANNEL_LERP_TIME, AudioChannelType.UI, AudioChannelType.CITY);
        GameAudio.StopAudio(_bgmId);
        _bgmId = GameAudio.PlayAudioInQ5R8(GameData.I.LevelData.IsBossGameLevel ? AudioConst.BOSS_LEVEL_AUDIO : AudioConst.SIMPLE_LEVEL_AUDIO);
    }
}
