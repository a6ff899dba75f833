namespace Render;

/// <summary>
/// Plays sounds by their row in <see cref="CAudioList"/>. Returns the id of the playback; 0, with an error in the log, if the row doesn't
/// exist; or -1 if the sound isn't played for another reason.
/// </summary>
public static partial class GameAudio
{
    /// <summary>Looks for the row's asset in the audio folder, unless it is a full path.</summary>
    public static int PlayAudio(int id, SceneObject? attachNode = null) => PlayRow(id, 1, attachNode);

    /// <param name="volume">Multiplied by the volume of the row.</param>
    public static int PlayAudio(int id, float volume) => PlayRow(id, volume, null);

    /// <inheritdoc cref="PlayAudio(int, SceneObject)"/>
    public static int PlayAudioInQ5R8(int id, SceneObject? attachNode = null) => PlayRow(id, 1, attachNode);

    /// <summary>Plays a sound that has no row.</summary>
    public static int PlayAudio(AudioChannelType channelType, string assetPath, float time = 0, float volume = 1, bool is3DAudio = false) =>
        AudioManager.Instance.Alive?.Play(channelType, assetPath, time, volume, is3DAudio: is3DAudio) ?? AudioManager.NotPlayed;

    public static void StopAudio(int audioId) => AudioManager.Instance.Alive?.Stop(audioId);

    public static void PauseAudio(int id, bool pause)
    {
        if (pause)
            AudioManager.Instance.Alive?.Pause(id);
        else
            AudioManager.Instance.Alive?.UnPause(id);
    }

    /// <summary>Plays a random one of the listed rows ("12,13") for an effect timeline. The other parameters are ignored.</summary>
    public static void ActSoundPlayEvent(string? soundCfgIdStr, bool is3D, float volume)
    {
        string[] ids = soundCfgIdStr?.Split(',', StringSplitOptions.RemoveEmptyEntries) ?? [];
        if (ids.Length == 0) return;

        string drawn = ids[Dice.Between(0, ids.Length)];
        PlayAudioInQ5R8(ConvertUtils.GetIntFromString(drawn));
    }

    static int PlayRow(int id, float volume, SceneObject? attachNode)
    {
        var manager = AudioManager.Instance;
        if (manager == null) return AudioManager.NotPlayed;
        if (CH<CAudioList>.I(id) is not { } row)
        {
            Log.Error($"{id}配置为空 CAudioList");
            return 0;
        }

        string path = row.Asset.StartsWith("Assets/", StringComparison.Ordinal) ? row.Asset : $"{ResourceDict.Audio}/{row.Asset}";
        return manager.Play(
            (AudioChannelType)row.Scene, path, row.Time, row.VolScale * volume, speed: 1, row.Priority, (AudioPlayMode)row.Typ,
            is3DAudio: row.Mode == 1, attachNode);
    }
}
